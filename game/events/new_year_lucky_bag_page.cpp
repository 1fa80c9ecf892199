// Lucky bags in the festival's window
#include "engine/base/text.h"
#include "game/events/new_year_lucky_bag.h"
#include "game/items/goods_grants.h"
#include "game/items/items_manager.h"
#include "game/shop_events/bundles.h"
#include "game/shop_events/once_packs.h"
#include "game/shop_events/rate_show_window.h"
#include "game/ui/live_page.h"
#include "game/ui/price_button.h"
#include "game/ui/tips_window.h"
#include "game/ui/ui_manager.h"

// OncePacks is asked under this key both when the button is shown and when the pack is taken, so
// the two must match.
static constexpr const char* kExtraBlessings = "blessings";

// Shows the blessings, the bags left today and their prices, and passes the clicks on to the
// manager. Opening a bag or taking the extra blessings ends in refresh, which reads everything
// anew.
class NewYearLuckyBag : public LivePage {
public:
    void BtnOfNormalOpen() { open(Bags::Kind::Normal); }
    void BtnOfSpecialOpen() { open(Bags::Kind::Special); }
    void BtnGetExtralBless();
    void ShowRate();
    DESCRIBE(NewYearLuckyBag, fields(CurrentTxt, normaltxt, SepcialTxt, OpenNormal, OpenSpecial, Extra),
             calls(BtnOfNormalOpen, BtnOfSpecialOpen, BtnGetExtralBless, ShowRate))

private:
    using Bags = NewYearLuckyBagManager;
    void refresh() override;
    void open(Bags::Kind kind);

    Ref<Label> CurrentTxt, normaltxt, SepcialTxt;
    Ref<PriceButton> OpenNormal, OpenSpecial;
    ObjectRef Extra;  // more blessings, once
};

void NewYearLuckyBag::refresh() {
    // It comes first so that CurrentTxt includes the blessings of the new day.
    Bags::DailyAddBless();  // a day may begin while he looks
    CurrentTxt->text = textOf(ItemsManager::Instances()->GetItems(AllItems::福气值));
    normaltxt->text = fillIn("今日剩余购买{0}次", Bags::left(Bags::Kind::Normal));
    SepcialTxt->text = fillIn("今日剩余购买{0}次", Bags::left(Bags::Kind::Special));
    OpenNormal->ask(AllItems::福气值, Bags::priceOf(Bags::Kind::Normal));
    OpenSpecial->ask(AllItems::福气值, Bags::priceOf(Bags::Kind::Special));
    Extra->setActive(!OncePacks::isTaken(kExtraBlessings));
}

void NewYearLuckyBag::open(Bags::Kind kind) {
    // Bags::open gives an empty list both when no bags are left and when blessings are too few, so
    // the limit is checked here to choose the right words.
    if (Bags::left(kind) == 0) return sayTip("已达每日限购次数!");
    const auto given = Bags::open(kind, Action<>([] { sayTip("福气值不足!"); }));
    if (!given.empty()) GoodsGrants::SetGetWindowUI(given);
    refresh();
}

void NewYearLuckyBag::BtnGetExtralBless() {
    if (!OncePacks::take(kExtraBlessings, {{int(AllItems::福气礼包), 1, 1}})) return;
    GoodsGrants::SetGetWindowUI(Bundles::Listed(AllItems::福气礼包));
    refresh();
}

// The same 11 as in bagOdds, which lists the odds of the three bags.
void NewYearLuckyBag::ShowRate() { UIManagerBase::Instances()->OpenPanel<RateShowWindow>(11); }
