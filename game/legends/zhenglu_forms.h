#pragma once
// The six forms of the mountain knight. He comes with the first. For each other one two friends lend him their
// strength, and he gains a star with it: who has three stars has three forms, in the fight too.
//     ZhengluForms::fuse(0);  // his second form, if he is ready for it and the player can pay
#include <array>

#include "game/core/table_reader.h"

struct HeroData;

struct ZhengluForms {
    static constexpr std::array zhengluDescrib{"起源", "重光", "暴炎", "疾风", "电击", "暗耀"};

    // What makes a form: number 0 the second one, and on
    struct Compound {
        std::array<const char*, 2> modelName;  // who lend him strength
        std::array<int, 2> debrisId;           // and in which fragments it lies
        int needDebrisNum, consumeMaterialNum;
        const char* animatorPanelName;
    };
    static const Compound& compound(int id);

    static Shared<HeroData> hero();
    static Shared<HeroData> row(int form);  // what it looks like and can do
    static int count();                     // how many he has; 0: he isn't the player's
    static bool IsMaterialEnough(int id);
    static bool fuse(int id);  // pays and gives; false, and nothing happens, if that isn't possible
};
