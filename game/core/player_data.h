#pragma once
// Who the player is and how far he has come.
#include "engine/core/describe.h"

ENUM(TOLLGATE_MODE, 普通, 精英)  // normal and elite stages

struct PlayerData {
    std::string PlayerName, icon = "name_yaoling";  // the icon is a sprite: the head image
    int Exp = 0;                                    // towards the next level
    int Scene = 1, EliteScene = 1;                  // the highest stages reached
    int Level = 1;
    int vipLevel = 0, totalPay = 0, todayPay = 0;
    int totalPower = 0;  // of the fight team, when the text was written
    static constexpr int MaxLevel = 30, MaxScene = 54;

    std::string ToString() const;                      // "name+icon+0+1+1+1+0+0+0+0"; other players' games read it too
    static PlayerData Parse(const std::string& text);  // throws if a value can't be read
    static PlayerData ParseDamaged(const std::string& text);  // such values keep their default

    DESCRIBED
};
