#pragma once
// The season pass. Tasks and packs give experience, experience gives levels, and each level a reward: one for
// everybody, and more for whoever has unlocked the second track. The server says which season runs; the state of every
// season that was played stays in the save.
#include "engine/base/ordered_map.h"
#include "game/core/data_manager.h"
#include "game/tasks/medal_data.h"
#include "game/ui/goods_info.h"

enum class PanelName : int;

// How much of some goods the whole season gives on a track, and what of it was taken
struct MedalRewardData {
    int amount = 0, receivedCount = 0;
};

class MedalDataManager : public SavedManager<MedalDataManager> {
public:
    static constexpr int kTopLevel = 50;

    bool MedalActivityInTime = false;  // a season runs; without one nothing below means anything
    int MedalActivityPhaseIndex = 0;   // its number
    std::string medalActivityBeginTime, medalShowEndTime;
    bool OrignShow = false;  // the player has looked at it in this run

    int playerMedalLevel = 0, playerMedalExp = 0;
    int hadReceivedExp = 0;  // by tasks, in this week
    bool normalAdvance = false, superAdvance = false;
    bool medalAdvanced() const { return normalAdvance || superAdvance; }
    bool canAdvance() const { return !normalAdvance || !superAdvance; }  // each has goods of its own
    bool ReachLimit() const { return hadReceivedExp >= medalInfo->limit; }

    Shared<Medal> medalInfo;
    Rows<MedalReward> medalRewardList;
    Rows<MedalTask> medalTaskList;
    const MedalReward& playerNextMedalReward() const;  // its exp fills the player's bar
    // "id:count,...". In the goods of an unlock a third number tells whether they are handed out at once, or only
    // shown.
    static std::vector<GoodsInfo> goodsOf(const std::string& rewards, bool handedOut = false);
    OrderedMap<int, MedalRewardData> reviewOf(bool isAdvanced) const;  // by goods id

    void GetConfigs();  // asks which season runs; cheap as long as it is the same one
    void AddMedalExp(int value, bool isTask);
    std::vector<GoodsInfo> NormalAdvance();  // what comes with it
    std::vector<GoodsInfo> SuperAdvance();

    // ---- Rewards
    bool canReceive(const MedalReward& row) const;
    bool hasBonusNotReceive() const;
    int GetCurrentReceiveRewardIndex() const;     // the first row that waits
    void receive(const Rows<MedalReward>& rows);  // those that can be; gives and shows it all at once

    // ---- Tasks (medal_tasks.cpp)
    static std::string GetEventKey(const MedalTask& task);  // none: its button counts it
    static PanelName screenOf(const MedalTask& task);
    void ExcuteTaskAction(int taskId);  // counts it once
    void ResetMedalTask();              // a week begins

    // ---- For developers: the season begins anew; all that were played are forgotten, too
    void ClearMedalData();
    void ClearAllMedalData();

    static Global<Event<>> onChange;  // something above is another
    void Init() override;
    void onDestroyed() override;
    DESCRIBED

private:
    void loadSeason(int season, int type);
    void read(const std::vector<std::string>& fields);
    void SaveMedalData();
    void InitMedalTaskEvent();
    std::vector<GoodsInfo> advance(bool& unlock, const std::string& rewards);
    bool isRunning() const;                // tells the player if there is no season
    bool gainExp(int value, bool isTask);  // without saving
    void riseLevels();
    int theme = 0;            // of the loaded season
    double nextQuestion = 0;  // for the season that follows, by the real time
};

inline Ref<MedalDataManager> medals() { return MedalDataManager::Instance(); }
