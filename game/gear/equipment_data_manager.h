#pragma once
// The equipment that no hero wears.
#include "game/core/table_reader.h"
#include "game/ui/single_mono.h"

struct EquipmentData;

class EquipmentDataManager : public SingleMono<EquipmentDataManager> {
public:
    Rows<EquipmentData> EquipmentList;
    DESCRIBE(EquipmentDataManager)
};
