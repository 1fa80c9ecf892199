#pragma once
// The heroes that the player owns, and those that fight.
#include "game/core/table_reader.h"
#include "game/ui/single_mono.h"

struct HeroData;

class RoleDataManager : public SingleMono<RoleDataManager> {
public:
    Rows<HeroData> FightRoleList{3};  // the fight team; none is an empty place
    DESCRIBE(RoleDataManager)
};
