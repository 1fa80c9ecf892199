/*
 * Lights cells one by one along a list of steps and calls back once at the end. onFrame takes at
 * most one step a frame; the end of the list and an early stop both go through Finish.
 */
#include "game/events/prize_ring.h"

#include "engine/core/clock.h"
#include "engine/core/frame.h"
#include "engine/core/tween.h"
#include "game/ui/audio_manager.h"
#include "game/ui/tile.h"

DESCRIBE_TYPE(PrizeRing, fields(Cells, Skip), calls(Finish))

void PrizeRing::lay(const std::vector<GoodsInfo>& prizes) { Tile::showRow(Cells, prizes); }
void PrizeRing::rest(int cell) {
    for (int i = 0; i < size(); i++) Cells[size_t(i)]->choose(i == cell);
}

void PrizeRing::run(std::vector<Step> steps, Action<> then) {
    way = std::move(steps);
    afterwards = then;
    next = 0, pause = 0;
    Skip->show();
}

void PrizeRing::onFrame() {
    if (!isRunning() || (pause -= Clock::unscaledDelta()) > 0) return;
    if (next == way.size()) return Finish();
    const Step& step = way[next++];
    pause = step.stay;
    rest(step.cell);
    if (!step.isWon) return;
    AudioManager::Instance()->PlayButton("星星跳出");
    ObjectRef won = Cells.at(size_t(step.cell))->object();
    won->setScale(1.25f);
    scaleTo(won, {1, 1, 1}, step.stay).unscaled();
}

void PrizeRing::Finish() {
    if (!isRunning()) return;
    rest(way.back().cell);
    way.clear();
    Skip->hide();
    // The field is emptied before the call, so the callback can start a new run without losing
    // that run's action.
    std::exchange(afterwards, {})();
}
void PrizeRing::onDisabled() {
    if (!isEnding()) Finish();
}
