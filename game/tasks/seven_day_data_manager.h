#pragma once
// The targets of a player's first seven days. They count from the first day on which he opens their page, and all that
// he does counts for the targets of all days. Whoever lets him do something reports it when it is done:
//     SevenDayDataManager::CompleteTask(MapTypeEnum::剧情, mapId, 1);
#include "engine/base/dates.h"
#include "game/core/data_manager.h"
#include "game/tasks/seven_day_data.h"

class SevenDayDataManager : public SavedManager<SevenDayDataManager> {
public:
    static constexpr const char* saveKey = "SevenDaySaveData";
    static constexpr int kDays = 7, kLogPage = 1;  // the publisher's logs know the page by a number

    // ---- Reports
    static void CompleteTask(MapTypeEnum mapType, int mapId, int completeTimes);
    static void CompleteTask(SevenDayTaskType taskType, int completeTimes, bool isAdd);
    static void CompleteEquipTask(EquipTaskType equipTaskType, int equipStar, int completeTimes);
    static void CompleteConsumeTask(int itemID, int completeTimes);
    static void CompleteHeroTask(int heroStar, int heroLevel, int completeTimes);
    void CountHeroes();  // one has a higher level: targets that ask for what is there, whenever it came

    // ---- Days
    bool ActivityInTime();
    int CurDay();
    std::string ActivityRemainTimeString();
    void SetFirstEnter();  // from now on the days count

    // ---- Targets and rewards
    static Rows<SevenDayTask> GetTasks(int day);
    static int CurExp();  // points; they are kept when a reward is taken
    static bool canReceive(const SevenDayReward& reward) { return !reward.IsReceived && CurExp() >= reward.AwardSeven; }
    bool hasReward();
    void ReceiveTaskReward(SevenDayTask& task);
    void ReceiveReward(SevenDayReward& reward);
    static Global<Event<>> onTaskProgressChange;

    // ---- For developers: the next day, ten points, a tenth of a target, or all from the start
    void TestAddDay();
    void TestAddExp();
    void TestAddCompleteTimes(int target);
    void TestClearData();

    void Init() override;
    DESCRIBED

private:
    void count(int times, bool isAdd, const std::function<bool(const SevenDayTask&)>& fits);
    void checkDay();
    void read(const std::string& text);
    void begin();
    void save();
    bool AllRewardsReceived() const;

    int curDay = 1;  // past the last one: it is over
    bool firstEnter = false;
    DateTime curDataTime;  // the day that curDay is
};

inline Ref<SevenDayDataManager> firstWeek() { return SevenDayDataManager::Instance(); }
