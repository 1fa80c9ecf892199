#pragma once
// Prizes in a ring, and a light that runs round it until it stays at what was won. Like the wheel it only shows. It
// stands on the page itself, whose child `Skip` lies over everything while the light runs: a press there ends it.
//     <Object is="LuckyDrawActivity, PrizeRing" Cells="Cell0,Cell1,..."> ... <Object name="Skip" is="Touch" .../>
//     ring->run({{.cell = 1, .stay = .05f}, {.cell = 2, .stay = .3f, .isWon = true}}, {this, &Page::showPrize});
#include "engine/core/action.h"
#include "engine/core/component.h"

class Tile;
struct GoodsInfo;

class PrizeRing : public Component {
public:
    struct Step {
        int cell;
        float stay;  // seconds, but at least a frame
        bool isWon = false;
    };
    void lay(const std::vector<GoodsInfo>& prizes);
    void rest(int cell);  // the light is there; -1: nowhere
    void run(std::vector<Step> way, Action<> afterwards);
    bool isRunning() const { return !way.empty(); }
    void Finish();  // what is still to be seen of a run
    int size() const { return int(Cells.size()); }

    void onFrame() override;
    void onDisabled() override;
    DESCRIBED

private:
    std::vector<Ref<Tile>> Cells;
    ObjectRef Skip;
    std::vector<Step> way;
    size_t next = 0;
    float pause = 0;
    Action<> afterwards;
};
