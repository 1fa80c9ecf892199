/*
 * Shows the packs and hands them over. HeroPack works out its content from the heroes the player
 * has and is marked as taken through OncePacks; XieyuedaiGiftWindow shows one fixed pack, whose
 * state AllValuePromotionManager knows. Each has two faces, Take and Taken, of which one is
 * active. Buying hides the window and then shows what was given.
 */
#include "game/shop_events/stage_packs.h"

#include "engine/base/lists.h"
#include "engine/base/text.h"
#include "game/heroes/hero_exceptions.h"
#include "game/heroes/hero_stage.h"
#include "game/heroes/role_data_manager.h"
#include "game/items/goods_grants.h"
#include "game/shop_events/once_packs.h"
#include "game/shop_events/value_packs.h"
#include "game/ui/tile.h"

Global<Action<>> XieyuedaiGiftWindow::onClose;
DESCRIBE_TYPE(HeroPack, fields(heroes, goods, goodsNum, stars, Stage, Gifts, Take, Taken), calls(BtnOfBuyGift))
DESCRIBE_TYPE(XieyuedaiGiftWindow, fields(Stage, Gifts, Take, Taken), calls(BtnOfBuyGift))

// ---- Heroes -------------------------------------------------------------------------------------------------------

std::vector<GoodsInfo> HeroPack::content() const {
    auto all = RoleDataManager::Instance();
    std::vector<GoodsInfo> given;
    for (int hero : heroes) {
        // A hero not yet owned is given with the pack's stars. For one who is owned there are
        // fragments instead, as many as RoleDebrisOfQuality has for that number of stars, which
        // must therefore be a valid key there.
        if (!all->IsOwnRole(hero)) given.emplace_back(hero, 1, stars);
        else
            given.emplace_back(all->FindRoleInRolelist(hero)->DebrisID, HeroExceptions::RoleDebrisOfQuality.at(stars),
                               1);
    }
    for (auto& one : goodsListed(goods, goodsNum)) given.push_back(one);
    return given;
}

void HeroPack::onEnabled() {
    // The pack needs at least one hero: at(0) throws on an empty list.
    Stage->present(*RoleDataManager::FindRoleNotClone(heroes.at(0)));
    LivePage::onEnabled();
}

void HeroPack::refresh() {
    // The panel's name tells which pack this is, so one class serves several windows.
    const bool isHad = OncePacks::isTaken(OncePacks::of(object()->above<AnyPanel>()->CurrentPanelName));
    Tile::showRow(Gifts, content());
    Take->setActive(!isHad);
    Taken->setActive(isHad);
}

void HeroPack::BtnOfBuyGift() {
    auto window = object()->above<AnyPanel>();
    // Listed before the pack is taken: afterwards its heroes would be owned, and content() would
    // name fragments in their place.
    const auto given = content();
    if (!OncePacks::take(OncePacks::of(window->CurrentPanelName), given)) return;
    window->HidePanelSelf();
    GoodsGrants::SetGetWindowUI(given);
}

// ---- The cape -----------------------------------------------------------------------------------------------------

void XieyuedaiGiftWindow::_OnPanelShown() {
    constexpr int kHero = 5018, kCape = 5120, kPack = 1;
    auto hero = RoleDataManager::Instance()->FindRoleInRolelist(kHero);
    // The cape is shown as a preview on the hero, found by its place among his skins.
    Stage->present(*RoleDataManager::Instance()->PreviewSkin(*hero, indexOf(hero->skins, kCape)));
    Tile::showRow(Gifts, AllValuePromotionManager::GetGiftGoods(kPack));
    const bool isHad = AllValuePromotionManager::Instance()->isBuyXydGift();
    Take->setActive(!isHad);
    Taken->setActive(isHad);
}
// The action is taken out before it runs, so that closing the window again doesn't repeat it.
void XieyuedaiGiftWindow::_OnPanelHidden() { std::exchange(onClose.get(), {})(); }

void XieyuedaiGiftWindow::BtnOfBuyGift() {
    if (AllValuePromotionManager::Instance()->isBuyXydGift()) return;
    const auto given = GoodsGrants::AddAllData(AllItems::獬钺黛电弧礼包, 1, kPackContents);
    HidePanelSelf();
    GoodsGrants::SetGetWindowUI(given);
}
