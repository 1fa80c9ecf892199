#pragma once
// The page of a mission chain: the list of all missions, the story of one, and its hero. The element of the same name
// has all of it:
//     <MissionBoard name="Board"/>     Board->show(EpicMissionManager::chain, PanelName::SparkSelectPanel);
#include "engine/screen/widget.h"
#include "game/legends/mission_chain.h"

enum class PanelName : int;
class HeroStage;
class RecyclingList;
class Tile;

class MissionChild : public Component {  // a mission in the list
public:
    void show(const std::string& name, int place, int present);
    void choose(bool on) { select->setActive(on); }
    DESCRIBED

private:
    Ref<Label> missionName, Number;
    ObjectRef select, mask, Passed;
};

class MissionBoard : public Component {
public:
    void show(const MissionChain& chain, PanelName towers);  // where the towers stand that a mission asks for

    void BtnOfSelectMission(int place);  // not one that is still to come
    void BtnOfBeginMission();
    void BtnOfGetAward();
    DESCRIBED

private:
    void refresh();
    void fill(int place, ObjectRef row);
    void RefreshMissionInfo();
    void showReward(const EpicMissionInfo& mission);
    void handOver(const EpicMissionInfo& mission);
    PanelName wayOf(const EpicMissionInfo& mission) const;
    const EpicMissionSaveData& progress() const { return chain->progress(); }

    const MissionChain* chain = nullptr;
    PanelName towers{};
    int shown = 0;

    ObjectRef missionPanel, completePanel, startButton, getAwardButton, completedButton;
    Ref<HeroStage> Stage;
    Ref<RecyclingList> Missions;
    Ref<Label> missionName, missionInfo, missionProgress, awardNum;
    Ref<Box> Done;
    Ref<Tile> awardImage;
};
