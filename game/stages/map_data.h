#pragma once
// Stages: what they are called, who waits there, what they give. A stage of the story has an elite form: its id plus
// 1000.
#include <array>

#include "engine/core/describe.h"
#include "game/core/thing_type.h"

struct MapData {
    int MapID = 0;
    std::string MapName, MapChapter;  // chapter: "1-1"; outside the story it only finds what is said there
    std::string MapLevel, MapDescribe;
    std::string EnemyIcon;                                 // enemies, with commas
    std::vector<int> BossID;                               // the first is the stage's face
    std::vector<int> DropThingsID, DropThingsProbability;  // percent; above 100 whole units are sure
    int DropDebrisID = 0, DropDebrisProbability = 0;       // the hero's fragments
    int CardQuality = 0, KyvexQuality = 0;                 // KyvexQuality: of all drops
    int PlayerExp = 0, RoleExp = 0, Money = 0;
    int power = 0, CurrentDropTimes = 0;
    int MaxDropTimes = 5;            // a day
    int Firstdrop = 0, DropNum = 0;  // for the first win
    std::string Scene1, Scene2, Scene3, Scene4, Scene5;
    std::vector<int> HeroId, HeroProbability;  // guests
    std::vector<int> Follow;

    std::array<std::string, 5> Scenes() const { return {Scene1, Scene2, Scene3, Scene4, Scene5}; }  // "0": no more
    DESCRIBED
};

// What a crate in a stage's scene holds.
struct SceneBox {
    int ID = 0, MapID = 0;
    std::string Scene;
    int Money = 0;
    int BoxID = 0;     // the crate's number in the scene
    int Items = 0;     // goods, coins for 0, health below
    int Droprate = 0;  // percent
    DESCRIBED
};

// Goods that a stage has dropped.
struct MapDropThings {
    int ID = 0, Num = 0, Quality = 0;
    ThingType type = ThingType::Item;
    bool operator==(const MapDropThings&) const = default;
};
