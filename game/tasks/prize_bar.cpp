/*
 * Places prize cells along a bar by score and hands the index of a pressed open prize to the
 * caller.
 */
#include "game/tasks/prize_bar.h"

#include "engine/base/text.h"
#include "engine/screen/controls.h"
#include "game/ui/cells.h"
#include "game/ui/tile.h"

DESCRIBE_TYPE(PrizeBar, fields(Reached, Prizes))

void PrizeBar::show(int score, const std::vector<BarPrize>& prizes, Action<int> take) {
    // The last prize sets the scale, so it must have the highest score: with a last score of 100,
    // 65 fills 0.65 and a prize at 50 stands halfway. An empty list has no back() to read and uses
    // 1.
    const float most = prizes.empty() ? 1.f : float(prizes.back().score);
    Reached->amount = clamp01(float(score) / most);
    const auto cells = cellsIn(Prizes, int(prizes.size()));
    for (size_t i = 0; i < prizes.size(); i++) {
        const BarPrize& prize = prizes[i];
        const bool isOpen = !prize.isTaken && score >= prize.score;
        const float at = float(prize.score) / most;
        cells[i]->setAnchors({at, .5f}, {at, .5f});
        cells[i]->below("Gift")->get<Tile>()->showGoods(prize.gives.Type, prize.gives.Num);
        cells[i]->below("Score")->get<Label>()->text = textOf(prize.score);
        cells[i]->below("Got")->setActive(prize.isTaken);
        cells[i]->below("Next")->setActive(isOpen);
        cells[i]->get<Button>()->click.only(isOpen ? Action<>(this, [take, i] { take(int(i)); }) : Action<>());
    }
}
