#pragma once
// The transformation devices that no hero wears.
#include "game/core/table_reader.h"
#include "game/ui/single_mono.h"

struct KyvexsData;

class KyvexDataManager : public SingleMono<KyvexDataManager> {
public:
    Rows<KyvexsData> KyvexList;
    DESCRIBE(KyvexDataManager)
};
