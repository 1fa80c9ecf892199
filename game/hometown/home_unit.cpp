/*
 * Shows the facts of the hometown's current building, asking which one that is at each refresh,
 * and closes the close-up on leaving.
 */
#include "game/hometown/home_unit.h"

#include "game/hometown/building_facts.h"
#include "game/hometown/home_display_manager.h"
#include "game/hometown/hometown_data_manager.h"

DESCRIBE_TYPE(HomeUnit, fields(Facts), calls(BtnOfExitUpper))

void HomeUnit::BtnOfExitUpper() { HomeDisplayManager::Instance()->CloseUp(); }
void HomeUnit::refresh() { Facts->show(HometownDataManager::Instance()->GetCurHomeBuildingData()); }
