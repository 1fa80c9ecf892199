#pragma once
// Prizes along a bar, each at the score that opens it. Pressing one that is open takes it; any says what it is.
//     <PrizeBar name="Prizes"/>     Prizes->show(65, {{.score = 20, .gives = {2, 5000, 0}}, ...}, {this, &Page::take});
#include "engine/screen/widget.h"
#include "game/ui/goods_info.h"

struct BarPrize {
    int score = 0;
    GoodsInfo gives;
    bool isTaken = false;
};

class PrizeBar : public Component {
public:
    void show(int score, const std::vector<BarPrize>& prizes, Action<int> take);  // the last one is at its end
    DESCRIBED

private:
    Ref<Box> Reached;
    ObjectRef Prizes;
};
