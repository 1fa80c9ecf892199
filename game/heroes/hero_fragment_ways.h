#pragma once
// What the fragments of a hero are for: where there are more of them, and the call that makes a hero of them.
#include "game/core/goods_ids.h"
#include "game/core/table_reader.h"
#include "game/ui/base_panel.h"
#include "game/ui/screen_tab.h"

class GoodsCost;
class Label;
class RecyclingList;
class Tile;
struct HeroData;

// When a source that is no stage gives them. "": now
std::string whenItGives(int source, GoodsId fragments);

class HerosDebrisPanelManager : public BasePanel<HerosDebrisPanelManager> {
public:
    static Global<Shared<HeroData>> role;
    void BtnOfTrunToTollge(int stage);
    DESCRIBED

private:
    struct Way {
        std::string name, text;
        ScreenTab page;
        int stage = 0;
        bool isLocked = false;
    };
    void _OnPanelShown() override;
    void fill(int index, ObjectRef row);
    void go(const Way& way);
    static Way wayOf(int source);

    Ref<Tile> HeadImage;
    Ref<Label> Name, Total, Describe;
    Ref<RecyclingList> Ways;
    std::vector<Way> ways;
};

// Enough fragments call a hero.
class CallHeroPanelManager : public BasePanel<CallHeroPanelManager> {
public:
    static Global<Shared<HeroData>> role;
    void BtnOfSure();
    DESCRIBED

private:
    void _OnPanelShown() override;

    Ref<Tile> HeadImage;
    Ref<Label> Name, Race;
    Ref<GoodsCost> Consume;
};
