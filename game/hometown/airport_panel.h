#pragma once
// The pages of the daily errands: the board with all of them, and what a team has brought home.
#include "engine/screen/scroll.h"
#include "game/hometown/airport_missions.h"
#include "game/ui/base_panel.h"

class ErrandHeroes;
class ErrandPlaces;
class ErrandSight;
class Tile;

class AirportMissionItem : public Component {  // an errand on the board
public:
    void show(int mission, bool isChosen);
    DESCRIBED

private:
    ObjectRef selectBox, Back, Rest;
    Ref<Image> missionIcon;
    Ref<Label> mLevel, mName, mStatus;
};

class AirportPanelManager : public BasePanel<AirportPanelManager>, public AirportMissions {
public:
    void BtnOfSelectMission(int missionID);
    void BtnOfStartMission();
    void onFrame() override;
    static std::string GetStatusString(MISSION_STATE_ENUM state);
    static std::string GetButtonString(MISSION_STATE_ENUM state);
    DESCRIBED

private:
    void _OnPanelCreated() override;
    void _OnPanelShown() override;
    void begin();
    void showMissions();
    void RefreshUI();
    void SetMissionBaseUI();
    void RefreshMissionUI();
    void showTeam();
    void showTimes();
    std::vector<MISSION_STATE_ENUM> states() const;
    AirportMissionData& selected() { return airportMissionDataList->at(size_t(beselectMissionID)); }

    int beselectMissionID = 0;
    bool isTelling = false;  // what a mission has brought, once that is saved
    std::vector<MISSION_STATE_ENUM> shownStates;
    Ref<RecyclingList> Missions;
    Ref<ErrandHeroes> Heroes;
    Ref<ErrandSight> Sight;
    ObjectRef Board, Nobody, showSelectHeroInfo, showOnTheWay, showComplete, buttonMask, Finished, Start;
    Ref<Label> currentSuccessRate, currentTotalTime, currentTotalExp, currentStatusTxt, todayRemianTime, WayText;
    Ref<Box> Chance, Way;
    std::vector<ObjectRef> AtWork;  // what there is only until it is done for today
};

class AirportComleteHeroItem : public Component {  // a hero who is back
public:
    void show(const AirportResult::Hero& before, int experience);
    DESCRIBED

private:
    Ref<Tile> icon;
    Ref<Label> level, expTxt, Risen;
    Ref<Box> expSlider;
};

class AirportMissionComplete : public BasePanel<AirportMissionComplete> {
public:
    static const PanelName kPanel;
    static void OnShow(const AirportResult& result) { shown = result; }
    DESCRIBED

private:
    static Global<AirportResult> shown;
    void _OnPanelShown() override;
    void SetDebrisShow();
    std::vector<Ref<AirportComleteHeroItem>> heroInfoItem;
    std::vector<Ref<Tile>> debrisIcon;
    std::vector<ObjectRef> resultImage;  // by grade
    Ref<Label> MissionName;
    Ref<ErrandPlaces> Team;
    ObjectRef Brought;
};
