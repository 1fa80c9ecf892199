#pragma once
// The screens of the trial tower: a shaft with the five places of a layer, one above the other, the window of a level,
// and who goes there.
#include "engine/screen/controls.h"
#include "game/core/table_reader.h"
#include "game/ui/base_panel.h"

class HeroChoice;
class MultiHeroCell;
class ScrollArea;
class TeamHall;
class Tile;
struct HeroData;
struct SparkLevel;

// In the place behind the screens: where the levels stand, and the camera that climbs.
class Spark3DManager : public Component {
public:
    static Ref<Spark3DManager> Instance() { return instance; }  // none outside the hub scene
    ObjectRef Eye;
    std::vector<ObjectRef> Ledges;  // from below; each holds a place for every way that it offers
    float lowest = 0, highest = 0;  // of the eye

    ObjectRef slotOf(int point, int way) const;
    void ChangePos(float height);  // 0 to 1
    void onCreated() override { instance = Ref<Spark3DManager>(this); }
    DESCRIBED

private:
    static Global<Ref<Spark3DManager>> instance;
};

// A level on its ledge
class SparkCell : public Component {
public:
    std::vector<Colour> colours;  // passed, to be played now, closed
    Ref<Box> state;
    Ref<Image> mark;
    Ref<Label> levelName;
    ObjectRef title, Needs;  // title: one can go there now

    void SetData(const SparkLevel& level);
    DESCRIBED
};

class SparkLevelPanel : public BasePanel<SparkLevelPanel> {
public:
    void EventClick(const SparkLevel& level);
    void BtnOfEnterReady();
    static void BtnOfTestAutoPass();  // the next level, without a fight
    void Return();
    void onFrame() override;
    DESCRIBED

private:
    void _OnPanelShown() override;
    void _OnPanelHidden() override;
    void Refresh();
    void RefreshEnterWindow(const SparkLevel& level);
    void keepHeight();

    Ref<ScrollArea> Path;
    Vec2 seenAt;
    float seenHigh = 0;  // 0: not yet
    ObjectRef Cell, allLevelPassUI, enterObj, LevelNeeds;
    std::vector<ObjectRef> cells;
    Ref<Label> lastTime, curLevel, LevelName, needHeroText, tipsText;
    Ref<Tile> gift;
    std::vector<Ref<Tile>> views;  // what the level may give
};

class SparkReadyPanel : public BasePanel<SparkReadyPanel> {
public:
    void ClickHeroEvent(int hero);
    void BtnOfStartFighting();
    DESCRIBED

private:
    void _OnPanelShown() override;
    void leave();  // a week begins
    void GetDataList();
    void UpdateHeroTeamView();
    void drawHero(int place, MultiHeroCell& cell);

    Ref<TeamHall> Hall;
    Ref<HeroChoice> herolist;
    Ref<Label> teamPower, LevelName, needHeroText;
    ObjectRef Start;
    Shared<SparkLevel> sparkLevel;
    Rows<HeroData> ownList, heroTeam{3};
};

// Which tower?
class SparkSelectPanel : public BasePanel<SparkSelectPanel> {
public:
    void BtnOfSelectMenu(int id);
    DESCRIBED

private:
    void _OnPanelShown() override;
    Ref<Label> Layer;
};
