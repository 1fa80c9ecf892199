#pragma once
// An airport at work, content/templates/home/Airport.xml: the expeditions of its day, and the window in which heroes
// are chosen for one.
#include "engine/screen/scroll.h"
#include "game/hometown/home_records.h"
#include "game/hometown/home_unit.h"
#include "game/ui/base_panel.h"

class ErrandHeroes;
class ErrandSight;
class PriceButton;
class Tile;

class TaskUnit : public Component {  // an expedition in the list
public:
    void show(const AirPortTask& task, bool canStart);
    void BtnOfStart();
    void BtnOfSpeed();
    void BtnOfEnd();
    DESCRIBED

private:
    int ID = 0;  // its quest
    Ref<Image> taskBg, taskQuality;
    Ref<Tile> rareReward;
    Ref<Label> taskName, taskLv, taskTime, taskNeedTime;
    Ref<Box> taskProcess;
    ObjectRef startBtn, speedBtn, rewardBtn, workingPic, Done;
};

class HomeAPUnit : public HomeUnit {
public:
    void StartBtn(int id);
    void SpeedBtn(int id);
    void EndBtn(int id);
    void BtnOfReset();
    DESCRIBED

private:
    void refresh() override;
    void fill(int place, ObjectRef row);
    std::vector<AirPortTask> tasks;  // as they are shown
    Ref<RecyclingList> Tasks;
    Ref<Label> refreshTime;
    Ref<PriceButton> btnRefresh;
};

class HomeSelectedWindow : public BasePanel<HomeSelectedWindow> {
public:
    void BtnOfStartTask();
    DESCRIBED

private:
    void _OnPanelCreated() override;
    void _OnPanelShown() override;
    void CheckSuccessProb();
    float successProb = 0;
    Ref<ErrandSight> Sight;
    Ref<ErrandHeroes> Heroes;
    std::vector<Ref<Tile>> Rewards;
    Ref<Label> taskLv, taskSuccess;
    Ref<Box> Chance;
    Ref<Button> startTask;
};
