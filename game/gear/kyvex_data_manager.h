#pragma once
// The transformation devices that no hero wears.
#include "game/core/table_reader.h"
#include "game/ui/single_mono.h"

struct KyvexsData;

class KyvexDataManager : public SingleMono<KyvexDataManager> {
public:
    Rows<KyvexsData> KyvexList;
    void Add(const Shared<KyvexsData>& device, bool /*send*/) {
        if (device) KyvexList.push_back(device);
    }
    DESCRIBE(KyvexDataManager)
};
