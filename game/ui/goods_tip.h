#pragma once
// Says what the goods in a row of prize cells are called while one of them is pressed.
//     Tip->serve(cells, [this](int i) { return Lookups::GetItmeName(drops.at(i).ID); });
// An empty name says nothing.
#include "engine/screen/widget.h"
#include "game/ui/goods_cells.h"

class GoodsTip : public Component {
public:
    Ref<Label> Text;
    void serve(const std::vector<Ref<PrizeUI>>& cells, std::function<std::string(int)> nameOf);
    void show(ObjectRef over, const std::string& name);
    DESCRIBED
};
