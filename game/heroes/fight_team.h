#pragma once
// The three heroes whom the player takes into fights.
#include "engine/core/global.h"
#include "game/core/table_reader.h"
#include "game/flow/topic.h"

struct HeroData;

class FightTeam : public Topic<FightTeam> {
public:
    std::vector<int> ToPlayRoleID{-1, -1, -1};       // -1 is an empty place
    Rows<HeroData> ToPlayRole{3};                    // the same as heroes: the roster's own records
    std::vector<int> DemoRoleID{-1, -1, -1};         // a new player's team
    static Global<std::map<int, int>> lastPowerDic;  // each hero's power, as the player has seen it last
    Rows<HeroData> ReadToPlayList();
    void ReadTeam();  // when the heroes have been read
    void ChangeToPlayList(int pos, Shared<HeroData> role, bool showPower);
    void swapPlaces(int one, int other);  // saved at once: nobody is there twice
    void SaveToPlayList(const std::vector<int>& playList);
    bool HasFullTeam() const;  // tells the player if it isn't
    int GetTotalPower() const;
    int GetMaxTotalPower() const { return GetTotalPower(); }
    void ShowPower(const Shared<HeroData>& role = {});  // tells the player if the hero, or the team, grew stronger
};
