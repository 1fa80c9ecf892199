#pragma once
// The honour battle: three against three. Heroes don't recover between its fights: what a fight has left of their life
// is theirs for the next one, and each may go only so often. A new day sets all of it back; Saturday and Sunday are
// one.
#include <map>
#include <vector>

#include "game/core/single_mono.h"
#include "game/core/table_reader.h"
#include "game/pvp/multi_hero_cell.h"
#include "game/pvp/rivals.h"

struct Opponent;

class MultiPVPManager : public SingleMono<MultiPVPManager> {
public:
    static constexpr const char *SAVE_ROLE_RELIVE = "mprl", *SAVE_PLAY_ROLE_LIST = "mpp", *SAVE_ROLE_HP = "mrhp",
                                *SAVE_ROLE_COUNT = "mrct", *SAVE_DAY = "mpday";
    using HeroTable = std::map<int, int>;  // by the heroes' own ids

    static Global<HeroTable> MutliPvPHp;    // the life that is left to them
    static Global<HeroTable> MutliPvPCout;  // how often they may go today

    static void ClearData();  // reads both, and sets them back if a day has begun
    static HeroTable GetRoleHP();
    static HeroTable GetRoleCount();
    static void SaveRoleHP();
    static void SaveRoleCount();
    static void SaveRoleRelive(int value);  // 1: the day's second chance was used
    static int GetRoleRelive();

    // ---- Who can go
    static constexpr int kFromLevel = 40;
    static Rows<HeroData> CheckCanUseHeros();
    static std::vector<MultiHeroData> GetMultiHeros(const Rows<HeroData>& canUse);  // reads the tables again
    static float fullLife(const HeroData& hero);                                    // with which he begins unhurt
    static float lifeLeft(const HeroData& hero);                                    // a part of it
    static void spendFight(const Rows<HeroData>& team, int fights = 1);

    // ---- The player's team for it, by places; -1 is an empty one. No place at all until he has made one.
    static std::vector<int> GetPlayRoleList();
    static void SavePlayRoleList(const std::vector<int>& heroes);

    // ---- What several of its pages show
    std::vector<UserData> Ranklist;
    Shared<Opponent> opponent;  // who has been found for the next fight
    DESCRIBED
};
