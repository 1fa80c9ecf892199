#pragma once
// A hero on the field.
#include <map>

#include "engine/core/component.h"
#include "game/core/table_reader.h"

struct SkillData;

class RoleInfo : public Component {
public:
    bool haveSerialModel = false;  // he changes between several forms
    int curModel = 0;
    DESCRIBED
};

class Player : public Component {
public:
    Ref<RoleInfo> roleInfo;
    std::map<int, Rows<SkillData>> HeroSkills;  // those of each form
    DESCRIBED
};
