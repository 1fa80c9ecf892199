#pragma once
// Those who got away from the universe prison. Three of them hang on the wall; every two hours others do. Whoever
// brings one back has the cards that he had on him.
#include "engine/base/dates.h"
#include "engine/screen/controls.h"
#include "game/core/table_reader.h"
#include "game/ui/base_panel.h"

struct CardData;
struct HeroData;
struct MapData;
class Tile;

struct WantedList {
    static constexpr int updateTime = 7200, MinMapNum = 901, MaxMapNum = 909;
    Rows<MapData> PrisonDataList;
    DateTime currentTime;  // when they were drawn

    void ReadData();  // draws others if these are out of date
    void GetRandomPrisonData();
    int secondsLeft() const;
};

// A poster with one of them. The element `WantedPoster` has all of it.
class PrisonMissionUI : public Component {
public:
    void show(const MapData& stage, const Rows<CardData>& cards);
    void tellTime(const std::string& left) { refrshTime->text = left; }
    static Shared<HeroData> bossOf(const MapData& stage);
    DESCRIBED

private:
    Ref<Label> missionName, Crime, boosName, boosName_two, boosLevel, refrshTime;
    Ref<Image> boosNature;
    ObjectRef boosStar, Model;
    std::vector<ObjectRef> bgImgs, prizeList;  // bgImgs: the walls behind those of 2, 4 and 6 stars
};

class WPrisonManager : public BasePanel<WPrisonManager> {
public:
    void OnClickWanted(int wantedCircularIndex);
    static void ChangeMission();  // others hang there at once
    void onFrame() override;

    // ---- Whether one was caught today
    static void OnSuccess();
    static int GetTodayPrison();
    static void ClearData();
    DESCRIBED

private:
    void _OnPanelShown() override;
    void show();
    WantedList wanted;
    std::vector<Rows<CardData>> RewardCardList;  // what each might have on him: a new guess each time
    std::vector<Ref<PrisonMissionUI>> prisonMissionUIList;
};
