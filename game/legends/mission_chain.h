#pragma once
// The missions of a legendary hero: one after the other, each asks for something that is done elsewhere in the game.
// Only what is done while a mission is the present one counts for it. `Legend.xml` has them all.
#include "engine/core/describe.h"
#include "game/core/table_reader.h"
#include "game/sdk/game_logs.h"
#include "game/ui/goods_info.h"

enum class PanelName : int;
struct EpicMissionInfo;

enum class EPIC_MISSION_TYPE { 通关 = 1, 消耗, 装备升级, 角色升星, 收集源晶, 收集卡牌, 收集变身器, 使用光之石 };
// What is to be won
enum class EPIC_MISSION_CONDITION_TYPE {
    宇宙监狱 = 1,
    蔚暝璎昙,
    能量塔,
    竞技场1v1,
    竞技场3v3,
    暄铖靖,
    通关剧情关卡,
    通关骥晗传奇剧情
};

struct EpicMissionSaveData {  // how far a player is
    enum { InProgress, Met, Finished };
    int ID = 0;  // the present mission's place in its chain, from 0
    int state = InProgress;
    int missonCount = 0;
};

// Something that was done. The condition says what exactly: a mode that was won, a quality, a level, a hero, an item.
struct MissionDeed {
    EPIC_MISSION_TYPE type;
    int condition = 0;
    int amount = 1;
    int stage = 0;  // that was won
};

class MissionChain {
public:
    struct Kind {
        int number;      // in the table
        int hero;        // whose legend it is. He grows by nothing else:
        int promotions;  // from this number on a reward isn't goods, but takes him to a level, or gives him a star
        PanelName page;
        OUTPUTTYPE output;          // as what goods are reported
        bool stopsAtLevel = false;  // a piece of equipment has to reach exactly the level that is asked for
    };
    // Whoever owns the chain keeps how far the player is.
    constexpr MissionChain(Kind kind, EpicMissionSaveData& (*progress)(), void (*save)())
        : kind(kind), progress(progress), save(save) {}

    Rows<EpicMissionInfo> missions() const;
    Shared<EpicMissionInfo> current() const { return missions().at(size_t(progress().ID)); }
    static int GetTotalMissionCount(const EpicMissionInfo& mission);

    void record(const MissionDeed& deed) const;
    int counted() const;   // of the present one: for goods and stars what he has, otherwise what he did meanwhile
    void refresh() const;  // he may have the stars already
    void meet() const;     // whatever is asked

    struct Promotion {  // one of both
        int level = 0, stars = 0;
    };
    std::optional<Promotion> promotionOf(const EpicMissionInfo& mission) const;
    bool hasThanks() const;                // a reward waits
    std::vector<GoodsInfo> claim() const;  // gives the reward, and goes on to the next mission. None: he has grown

    // What a damaged save, or one of a game with fewer missions, says
    EpicMissionSaveData corrected(EpicMissionSaveData read) const;

    const Kind kind;
    EpicMissionSaveData& (*const progress)();
    void (*const save)();
};
