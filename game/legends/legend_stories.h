#pragma once
// Two legendary heroes have a story: a few stages that can be won so many times a day. One page lists them, another
// stands before each fight. Both heroes share the pages; what differs is in LegendStory and in what their own panels
// add.
//     ShowPanel<YingcheReadyFightPanel>(picture, 1302, 1);
#include <vector>

#include "engine/core/shared.h"
#include "engine/screen/controls.h"
#include "game/flow/play.h"
#include "game/ui/base_panel.h"

class HeroStage;
class Tile;

struct LegendStory {
    PanelName readyPage;
    FROMTYPE kind;  // of its fights
    std::vector<int> stages;
    int (*winsLeft)();  // today
};

// A stage in the list, and who waits there.
class StoryCell : public Component {
public:
    Ref<Image> showImage;
    void show(const MapData& stage);
    void open(bool isOpen);
    DESCRIBED

private:
    Ref<Label> title, describ;
    ObjectRef Model, Lock;
    Ref<Group> Btns;
};

class StoryList : public AnyPanel {
public:
    void BtnOfSelectLevel(int place);
    void onFrame() override;
    DESCRIBED

protected:
    explicit StoryList(const LegendStory& story) : story(story) {}
    void _OnPanelCreated() override;
    void _OnPanelShown() override;
    virtual bool isOpen(int /*place*/) const { return true; }
    virtual void tellClosed(int /*place*/) {}
    virtual void enter(int place);

    const LegendStory& story;
    std::vector<Ref<StoryCell>> levels;

private:
    Ref<Label> remainNumText;
};

class StoryReady : public AnyPanel {
public:
    // What was chosen
    static Global<Sprite> rimage;
    static Global<int> mapId, index;  // index: its place in the list
    static void OnShow(Sprite picture, int stage, int place);

    void BtnOfFight();
    void BtnOfSelectHero();
    void BtnOfSwapBox(int tab);  // 0: the stage, 1: what the day's first win brings
    void onFrame() override;
    DESCRIBED

protected:
    explicit StoryReady(const LegendStory& story) : story(story) {}
    void _OnPanelShown() override;
    virtual void refresh();  // what changes with a win and with the day
    virtual int awardState() const { return 0; }

private:
    const LegendStory& story;
    int remainNum = 0, shownAward = 0;
    Shared<MapData> mapData;
    Ref<Label> missionName, Advised, missionDescrib, BossName, BossText, remainNumText;
    Ref<Image> missionShow, BossFace;
    std::vector<Ref<Tile>> awardIcon;
    Ref<HeroStage> Stage;
    ObjectRef missionInfo, completeAward;
    std::vector<ObjectRef> Lights;  // behind who waits there: as in the list
    Ref<Toggle> Menu0;
};
