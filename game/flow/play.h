#pragma once
// What is being played: who fights where, for what, and how it has ended. Whoever enters a level says it, and from then
// on everybody asks it:
//     Levels::Instance()->enter({.kind = FROMTYPE::监狱, .stage = 901, .team = team});
//     if (Play::now->isAgainstPlayers()) return;
// A fight that is tried again is a new one.
#include "engine/core/action.h"
#include "game/core/player_data.h"
#include "game/core/table_reader.h"
#include "game/stages/map_data.h"
#include "game/ui/goods_info.h"

enum class PanelName : int;
struct HeroData;
struct Opponent;
struct Victory;

// The kinds of fights. `Play` has a question for each that more than its own mode asks about.
ENUM(FROMTYPE, 普通副本, 监狱, 能量塔, 峥麓, 昀麒鹄, 胜利, 无限挑战, 暄铖靖挑战, 飒晟麟韬, 瑛澈, 骥晗, 火花试炼, 跑酷,
     警备队, 竞技场1v1, 竞技场3v3, 教学, 试招, 片头)

struct Play {
    static Global<Play> now;

    // ---- Chosen before
    FROMTYPE kind = FROMTYPE::普通副本;
    int stage = 0;  // 0: it has none
    TOLLGATE_MODE difficulty = TOLLGATE_MODE::普通;
    Rows<HeroData> team;        // none is an empty place
    bool isOnLoan = false;      // the team is: nothing that happens to heroes is saved
    Shared<HeroData> guest;     // comes to help
    Rows<HeroData> helpers;     // stay away, and lend a skill each
    Shared<Opponent> opponent;  // if it is against another player's team
    bool tellsStory = false;    // before and after it, if the player is here for the first time
    MapDropThings stake;        // what has been paid for it
    Action<> returnTry;         // gives back what else was used up for it, such as one of the day's tries
    PanelName home{};           // where it leads back to, if not to where the player came from

    // ---- What the fight brings
    std::vector<GoodsInfo> found;
    void find(int goods);  // one more of them
    int coins = 0, bossGold = 0;
    int revivals = 0, diamonds = 0;  // what the paid ones have cost
    double began = 0;                // by the device's clock, as is its end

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
    std::string title() const;               // its name; in the story with its number
    Shared<HeroData> fighter(int id) const;  // by the id of what he wears
    bool hasFallen(size_t place) const { return place < lives.size() && lives[place].left <= 0; }
    int seconds() const;    // that it took, or has taken until now
    Play again() const;     // the same is chosen
    void giveBack() const;  // all that it has cost, as it can't begin or go on

    // ---- What kind of fight it is
    bool isStory() const { return kind == FROMTYPE::普通副本; }
    bool isAgainstWorldBoss() const { return kind == FROMTYPE::暄铖靖挑战; }
    bool isPatrol() const { return kind == FROMTYPE::警备队; }  // against the clock
    bool isRun() const { return kind == FROMTYPE::跑酷; }
    bool isDuel() const { return kind == FROMTYPE::竞技场1v1; }
    bool isHonourBattle() const { return kind == FROMTYPE::竞技场3v3; }  // all three at once
    bool isAgainstPlayers() const { return isDuel() || isHonourBattle(); }
    bool isTutorial() const { return kind == FROMTYPE::教学; }
    bool isSkillShow() const { return kind == FROMTYPE::试招; }  // a hero tries his skills on straw men
    bool isFilm() const { return kind == FROMTYPE::片头; }
    bool isLeftByBackKey() const { return !isTutorial() && !isAgainstPlayers(); }
};
