#pragma once
// Says what the goods in prize cells are called while one of them is pressed.
//     Tip->show(cells, drops);  // also fills the cells, and makes more if there are more goods
//     Tip->serve(cells, [this](int i) { return Lookups::GetItmeName(drops.at(i).ID); });
// An empty name says nothing.
#include "engine/screen/widget.h"
#include "game/ui/goods_cells.h"

struct MapDropThings;

class GoodsTip : public Component {
public:
    Ref<Label> Text;
    void show(std::vector<Ref<PrizeUI>>& cells, const std::vector<MapDropThings>& goods);
    void serve(const std::vector<Ref<PrizeUI>>& cells, std::function<std::string(int)> nameOf);
    void show(ObjectRef over, const std::string& name);
    DESCRIBED
};
