#pragma once
// The hometown: six buildings that go on working while the player is away, and the expeditions of its three airports.
// All that takes time is kept as the moment when it began, so that any absence ends in what it must.
//     if (hometown()->AddAdvanceTask(HomeBuildingType::指挥塔, HomeTaskType::升级)) ...
#include <array>

#include "engine/core/action.h"
#include "game/core/single_mono.h"
#include "game/core/table_reader.h"
#include "game/hometown/home_records.h"
#include "game/ui/goods_info.h"

class HometownDataManager : public SingleMono<HometownDataManager> {
public:
    using Type = HomeBuildingType;

    // ---- What others are told
    static Global<Event<>> timer;                    // each frame
    static Global<Event<>> refreshInterface;         // something has changed that screens show; LivePages are told, too
    static Global<Event<Type>> createItemEvent;      // the tower or the furnace has made something
    static Global<Event<Type>> changeBuildingEvent;  // it has a level more
    static Global<Event<Type>> showIconEvent, hideIconEvent;  // something waits there, or no longer does
    static Global<Event<int>> startAirPortTask;               // an expedition has left
    bool Refresh();                                           // tells all screens

    // ---- Buildings
    HomeBuildingData& GetHomeBuildingData(Type type);
    HomeBuildingData GetHomeBuildingData(Type type, int level);  // as it would be
    HomeBuildingData& GetCurHomeBuildingData() { return GetHomeBuildingData(curHomeBuilding); }
    Type curHomeBuilding = Type::指挥塔;  // the one that the camera is on
    bool isLocked(Type type);             // the command tower is too low for it
    bool GetIconState(Type type) const;
    std::map<Type, bool>& GetBuildUnlockTips() { return needBuildTips; }  // who was opened and not yet announced
    // Now. It stands still until the server has told the time: then all that went on meanwhile is made up for. Nothing
    // begins or is paid for until then: it would seem to have begun long ago, or may be over.
    static int64_t GetTimeStamp();
    static int HavePassTime(int64_t since) { return int(GetTimeStamp() - since); }
    // Of a task that runs: the seconds until it is over, and how far it has come, from 0 to 1
    static int leftOf(const auto& task) { return std::max(0, task.durationTime - HavePassTime(task.startTime)); }
    static float partDone(const auto& task) {
        return clamp01(float(HavePassTime(task.startTime)) / float(std::max(1, task.durationTime)));
    }

    // ---- Tables
    static Shared<BuildLevel> GetBuildingLevel(Type type, int level);  // none: there is no such level
    static Shared<BuildBreak> GetBuildingBreak(Type type, int changeLv);
    static Shared<BuildQuest> GetBuildingQuestForID(int id);
    static Rows<BuildQuest> GetBuildingQuestForBuildID(Type airport);
    static const Rows<BuildCore>& GetBuildCores();

    // ---- Raising and remaking
    bool isLvlWindow = true;  // what is asked about in the window: a level, else a remake
    bool AddAdvanceTask(Type type, HomeTaskType taskType);
    AdvanceTask* HaveAdvanceTaskWithReturn(Type type);          // none runs; one whose time is up ends here
    static std::vector<int> GetSpeendList(HomeSpeedType kind);  // goods that speed it up
    // Spends so many of them, if the task still runs
    bool UsingSpeedUp(Type type, HomeSpeedType kind, int taskId, int itemId, int count);
    int timeLeft(Type type, HomeSpeedType kind, int taskId);  // seconds; 0: there is nothing to speed up
    struct SpeedUp {
        Type type = Type::指挥塔;
        HomeSpeedType kind = HomeSpeedType::建筑加速;
        int taskId = 0;  // of an expedition
        Action<> onDone;
    };
    SpeedUp speedUp;  // what the window for it is about
    void OpenSpeedUpWindow(Type type, HomeSpeedType kind, int taskId, Action<> onDone = {});

    // ---- Fuel, supplies, furnace and core boxes
    FuelPot FuelPool() const;
    int TotalFuel() const { return town.totalFuel; }
    bool CollectFuel();
    // False, and a tip: there isn't enough. It is saved with what is started by it in the same frame.
    bool UsingFuel(int num);
    void SetTotalFuel(int more);
    const TaskReward& GetBuildCCReward() const { return town.ccReward; }
    bool CheckCCRewardFilled() const;
    void ClearCCReward();                                           // the player takes the goods
    int GetSFUseFuel(int level) const { return 200 + 20 * level; }  // for a run of the furnace
    const TaskReward& GetBuildSFReward() const { return town.sfReward; }
    void StartSFTimer();
    void ClearSFReward();
    const TaskReward& GetBuildRCRewardForId(int box);
    int boxTime(int box);  // seconds, with what the cabin saves
    void SetBuildRCReward(int box, int durationTime);
    void ClearRCReward(int box);
    void moveBack(Type type, int seconds);  // for developers: what is made there began earlier

    // ---- Expeditions
    std::vector<AirPortTask>& GetAirPortTasks(Type airport);
    AirPortTask* GetAirPortTask(Type airport, int taskId);
    // Seconds, with what its airport saves
    int flightTime(const BuildQuest& quest) const;
    void LoadExpeditions(Type airport);     // draws those of the day, if it hasn't yet
    static constexpr int kResetPrice = 30;  // diamonds
    bool ResetExpeditions(Type airport);    // new ones for them; those under way stay
    bool canStartExpedition(Type airport);  // not too many are under way
    Shared<BuildQuest> CurTask;             // the one that heroes are chosen for
    std::vector<int> GetUnselectRoles();    // who is away
    void SetAirPortTaskRole(TaskRole role);
    void StartAirPortTask(int taskId);
    void EndAirPortTask(int taskId);  // its goods, or the news that it failed
    void CheckAPTaskGoing();          // marks airports where one is back

    void StartHomeTeach();
    void LoadGame();
    void SaveGame();
    void forgetAll();  // for developers

    void onCreated() override;
    void onFrame() override;
    void onPause(bool paused) override;

private:
    void work();  // all that is due by now
    void keepUpWithClock(int64_t now);
    void changed();                                  // to be saved and shown with the next frame
    void hand(const std::vector<GoodsInfo>& goods);  // over to the player
    void showReady();
    void setIcon(Type type, bool isReady);
    HomeBuildingData& building(Type type) { return buildings.at(size_t(type) - 1); }
    const HomeBuildingData& building(Type type) const { return buildings.at(size_t(type) - 1); }

    void settleFuel();
    void makeSupplies(int64_t now);
    void workFurnace(int64_t now);
    void workBoxes(int64_t now);

    AdvanceTask& advanceTask(Type type) { return town.tasks.at(size_t(type) - 1); }
    const BuildAdvance* nextStep(Type type, HomeTaskType taskType);
    void completeAdvance(Type type);
    void levelUp(Type type);
    struct Running {  // what can be sped up
        int64_t* startTime = nullptr;
        int durationTime = 0;
    };
    Running running(Type type, HomeSpeedType kind, int taskId);

    void drawExpeditions(Type airport);
    void freeLostHeroes();  // whose expedition isn't under way

    HomeSaveData town;
    std::array<HomeBuildingData, kHomeBuildings> buildings;
    std::array<bool, kHomeBuildings> isReady{};
    std::map<Type, bool> needBuildTips;
    int64_t lastSeen = 0;  // all is worked out up to then
    bool isRead = false, needsSave = false, needsRefresh = false;
    DESCRIBED
};

inline Ref<HometownDataManager> hometown() { return HometownDataManager::Instance(); }
