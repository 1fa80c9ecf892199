/*
 * Gives the same four goods, 200 of each, from the page's boxes and from the window after a stage.
 * `OncePacks` remembers what was had, under a name for each box. The page's boxes also wait for
 * their turn in `PackTurns`; the window asks only whether its own pack was had.
 */
#include "game/shop_events/growth_gift.h"

#include "engine/base/text.h"
#include "game/flow/goods_givers.h"
#include "game/items/goods_grants.h"
#include "game/shop_events/once_packs.h"
#include "game/ui/tile.h"

DESCRIBE_TYPE(GrowthGift, fields(Boxes), calls(BtnOfBuy))
DESCRIBE_TYPE(GrowthGiftManager, fields(Gifts, Take, Taken), calls(BtnOfBuy))

static const std::vector<GoodsInfo>& growthItems() {
    static const std::vector<GoodsInfo> items{{7, 200, 1}, {8, 200, 1}, {18, 200, 1}, {19, 200, 1}};
    return items;
}
// Box 0 is "growth0" to both `OncePacks` and `PackTurns`.
static std::string growthBox(int box) { return "growth" + textOf(box); }
// Stops naming this page as a source once no box can be had now, even for goods that the boxes
// hold.
static bool isInGrowthBoxes(GoodsId goods) { return GrowthGift::isAnyLeft() && isAmong(growthItems(), goods); }
static const GoodsGiver growthBoxes(GiverTurn::Gifts, {.page = tabOf<GiftCenterWindow>(GIFT_ENUM::成长礼包),
                                                       .gives = isInGrowthBoxes,
                                                       .place = always("成长礼包")});

bool GrowthGift::isAnyLeft() {
    // Must match the number of `Boxes` on the page, which this static question cannot see.
    constexpr int kBoxes = 2;
    for (int box = 0; box < kBoxes; box++)
        if (!OncePacks::isTaken(growthBox(box)) && PackTurns::isOpen(growthBox(box))) return true;
    return false;
}

// Children are found by name, so each box needs "Gift0" to "Gift3", "Take", "TooLow" and "Got".
void GrowthGift::refresh() {
    for (size_t i = 0; i < Boxes.size(); i++) {
        const bool isHad = OncePacks::isTaken(growthBox(int(i)));
        for (size_t place = 0; place < growthItems().size(); place++)
            Boxes[i]->below("Gift" + textOf(place))->get<Tile>()->showGoods(growthItems(), place);
        PackTurns::show(Boxes[i]->below("Take"), Boxes[i]->below("TooLow"), isHad, growthBox(int(i)));
        Boxes[i]->below("Got")->setActive(isHad);
    }
}

void GrowthGift::BtnOfBuy(int box) {
    // The turn is asked first, because `take()` already gives the goods. If it refuses, nothing is
    // redrawn or announced.
    if (!PackTurns::isOpen(growthBox(box)) || !OncePacks::take(growthBox(box), growthItems())) return;
    refresh();
    GoodsGrants::SetGetWindowUI(growthItems());
}

// ---- After a stage ------------------------------------------------------------------------------------------------

void GrowthGiftManager::_OnPanelShown() {
    // The name comes from the panel, so both methods of this window must derive it the same way.
    const bool isHad = OncePacks::isTaken(OncePacks::of(CurrentPanelName));
    Tile::showRow(Gifts, growthItems());
    Take->setActive(!isHad);
    Taken->setActive(isHad);
}
void GrowthGiftManager::BtnOfBuy() {
    if (!OncePacks::take(OncePacks::of(CurrentPanelName), growthItems())) return;
    HidePanelSelf();
    GoodsGrants::SetGetWindowUI(growthItems());
}
