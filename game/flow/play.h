#pragma once
// What is being played: who fights where, for what, and how it has ended. `Levels` makes it when a level is entered,
// from what was chosen in town; from then on everybody asks it:
//     if (Play::now->isAgainstPlayers()) return;
// A fight that is tried again is a new one.
#include "game/core/panel_name.h"
#include "game/core/player_data.h"
#include "game/core/table_reader.h"
#include "game/stages/map_data.h"
#include "game/ui/goods_info.h"

struct HeroData;
struct Victory;

ENUM(GameType, UI, Tutorial, SkillShow, Normal, PVP, Guard, Other, MultiPvp, DoubleBoss, Yunqihu,
     XuanchengjingChallenge, RunMode)

// What a fight of the usual kinds is fought for.
ENUM(FROMTYPE, 普通副本, 监狱, 能量塔, 峥麓, 昀麒鹄, 胜利, 无限挑战, 暄铖靖挑战, 飒晟麟韬, 瑛澈, 骥晗, 火花试炼, 跑酷)

struct Play {
    static Global<Play> now;

    // ---- Chosen before
    GameType mode = GameType::Normal;
    FROMTYPE kind = FROMTYPE::普通副本;
    int stage = 0;
    TOLLGATE_MODE difficulty = TOLLGATE_MODE::普通;
    Rows<HeroData> team;               // none is an empty place
    bool isOnLoan = false;             // the team is: nothing that happens to heroes is saved
    Shared<HeroData> guest;            // comes to help
    MapDropThings stake;               // what it has cost
    PanelName home = PanelName::Null;  // where it leads back to, if not to where the player came from

    // ---- What the fight brings
    std::vector<GoodsInfo> found;
    void find(int goods);  // one more of them
    int coins = 0, bossGold = 0;
    int revivals = 0;
    double began = 0;  // by the device's clock, as is its end

    // ---- Its end
    struct Life {
        float left = 0, whole = 0;
    };
    std::vector<Life> lives;  // of the team, place by place
    double ended = 0;
    bool isLost = false;      // nobody stands any more; he may still call them back
    bool isBooked = false;    // what it brings and costs is counted (game/stages/victories.h)
    Shared<Victory> victory;  // none before it is won

    Shared<MapData> map() const;             // the stage
    Shared<HeroData> fighter(int id) const;  // by the id of what he wears
    bool hasFallen(size_t place) const { return place < lives.size() && lives[place].left <= 0; }
    int seconds() const;  // that it took, or has taken until now
    bool isAgainstPlayers() const { return mode == GameType::PVP || mode == GameType::MultiPvp; }
    bool isLeftByBackKey() const { return mode != GameType::Tutorial && !isAgainstPlayers(); }
    Play again() const;  // the same is chosen
};
