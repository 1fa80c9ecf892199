/*
 * Sells three kinds of hero packs, each had once. The windows check the mark and the turn in
 * `PackTurns`, then hand out a bundle through `GoodsGrants`; they write no mark of a purchase
 * themselves. The marks are set by `giveBrothers()`, `SaveBuy()` and `giveLastForm()`, which work
 * without any window. The member pack has a second step, in which the player fetches supplies that
 * wait for him.
 */
#include "game/shop_events/hero_packs.h"

#include "engine/base/lists.h"
#include "engine/base/settings_store.h"
#include "engine/base/text.h"
#include "game/core/panel_name.h"
#include "game/core/player_prefs.h"
#include "game/flow/main_panel.h"
#include "game/heroes/get_hero.h"
#include "game/heroes/hero_ids.h"
#include "game/heroes/hero_stage.h"
#include "game/heroes/role_data_manager.h"
#include "game/items/goods_grants.h"
#include "game/shop_events/bundles.h"
#include "game/shop_events/double_diamonds.h"
#include "game/shop_events/once_packs.h"
#include "game/tasks/welfare_center.h"
#include "game/ui/live_page.h"
#include "game/ui/tile.h"
#include "game/ui/tips_window.h"
#include "game/ui/ui_manager.h"

Global<bool> JingHuanChengjunGiftWindow::toNext;

DESCRIBE_TYPE(JingHuanChengjunGiftWindow,
              fields(ChengjunGift, JinghuanGift, BrotherGift, ChengjunMask, JinghuanMask, BrotherMask),
              calls(BtnOfBuyChengjunGift, BtnOfJinghuanGift, BtnOfBrotherGift, BtnOfExit))
DESCRIBE_TYPE(IOSLegendMemberGift,
              fields(MonthItemsID, MonthItemsNum, DayItems, buyButton, getButton, yetGetButton, offers, waitingWindow),
              calls(BtnOfBuy, BtnOfGet))
DESCRIBE_TYPE(YingcheFinalGiftPanel, fields(purchaseBtn, yetBuyBtn, Stage), calls(BtnOfPurchaseGift, BtnOfOnClose))

// ---- The brothers --------------------------------------------------------------------------------------------------

// Which of the packs were had: "1,0,1"
static constexpr const char* kBrothersHad = "jhcjgift";
// In the order of `Pack`, which is also that of the saved marks and of the window's offers and
// masks. One index serves them all.
static constexpr std::array kBrothersTurns{"chengjun", "jinghuan", "brothers"};
static constexpr const char *kMemberTurn = "member", *kLastFormTurn = "lastform";

// Missing parts count as not had and further ones are ignored, so a text of any length will do:
// "1" gives true, false, false.
static std::array<bool, 3> brothersHad() {
    std::array<bool, 3> had{};
    const auto parts = split(MPlayerPrefs::GetString(kBrothersHad), ",");
    for (size_t i = 0; i < std::min(parts.size(), had.size()); i++) had[i] = !parts[i].empty() && parts[i] != "0";
    return had;
}
// Each pack has its own mark. Having had both brothers together does not mark the single packs.
bool JingHuanGiftDataManager::CheckChengJunGift() { return brothersHad()[Chengjun]; }
bool JingHuanGiftDataManager::CheckJingHuanGift() { return brothersHad()[Jinghuan]; }
bool JingHuanGiftDataManager::CheckBrotherBuy() { return brothersHad()[Both]; }
// Needs all three marks, so "1,1,0" is not enough although both brothers are there.
bool JingHuanGiftDataManager::BuyAllGift() { return !contains(brothersHad(), false); }
// A pack counts only if it was not had and its own turn has come.
bool JingHuanGiftDataManager::isAnyOpen() {
    const auto had = brothersHad();
    for (size_t i = 0; i < had.size(); i++)
        if (!had[i] && PackTurns::isOpen(kBrothersTurns[i])) return true;
    return false;
}

static void greet(const std::vector<int>& newHeroes) {
    // Without the main panel there is no greeting, but the heroes were given all the same.
    if (newHeroes.empty() || !MainPanelManager::Instance()) return;
    auto hero = RoleDataManager::Instance()->FindRoleInRolelist(newHeroes.back());
    // Only the last new hero is passed on, with word whether there were more: for both brothers
    // that is 景桓 and true.
    GetHeroWindowManager::Welcome(hero, PanelName::MainPanel, newHeroes.size() > 1);
}

using Brothers = JingHuanGiftDataManager;
static std::vector<GoodsInfo> giveBrothers(Brothers::Pack pack, int diamonds, std::initializer_list<int> brothers) {
    constexpr int kQuality = 6, kFragments = 630;
    SettingsStore::Group together(settings());
    std::vector<GoodsInfo> given;
    Bundles::Add(given, AllItems::钻石, diamonds);
    std::vector<int> newOnes;
    for (int brother : brothers)
        if (Bundles::Unlock(given, brother, kQuality, kFragments)) newOnes.push_back(brother);
    // Read afresh and written back whole, so that the other marks stay: "1,0,0" becomes "1,0,1"
    // after the pack of both. The marks are written as the digits 0 and 1, since `brothersHad()`
    // takes only an empty part or "0" for no.
    auto had = brothersHad();
    had[pack] = true;
    MPlayerPrefs::SetString(kBrothersHad, join(mapped(had, [](bool one) { return int(one); }), ","));
    greet(newOnes);
    return given;
}
std::vector<GoodsInfo> JingHuanGiftDataManager::BuyChengjunGift() {
    return giveBrothers(Chengjun, 300, {HeroId::承钧});
}
std::vector<GoodsInfo> JingHuanGiftDataManager::BuyJinghuanGift() {
    return giveBrothers(Jinghuan, 300, {HeroId::景桓});
}
std::vector<GoodsInfo> JingHuanGiftDataManager::BtnOfBuyBrotherGift() {
    return giveBrothers(Both, 600, {HeroId::承钧, HeroId::景桓});
}

void JingHuanChengjunGiftWindow::_OnPanelShown() {
    const auto had = brothersHad();
    const std::array offers{ChengjunGift, JinghuanGift, BrotherGift}, masks{ChengjunMask, JinghuanMask, BrotherMask};
    for (size_t i = 0; i < had.size(); i++) {
        // The hint "TooLow" lies beside each offer, under the same parent.
        PackTurns::show(offers[i], offers[i]->parent()->child("TooLow"), had[i], kBrothersTurns[i]);
        masks[i]->setActive(had[i]);
    }
}

void JingHuanChengjunGiftWindow::take(Brothers::Pack pack, GoodsId bundle) {
    // Checked again at the press, so a button that still shows cannot give a pack twice or before
    // its turn.
    if (brothersHad()[pack] || !PackTurns::isOpen(kBrothersTurns[pack])) return;
    const auto given = GoodsGrants::AddAllData(bundle, 1);
    sayTip("购买成功");
    // Pages behind this window may show what has just changed, so they are refreshed before it
    // hides.
    LivePage::refreshAll();
    HidePanelSelf();
    // If a hero is being greeted by now, the list of goods is left out rather than put over him.
    if (!UIManagerBase::Instances()->PanelOpen(PanelName::GetHero)) GoodsGrants::SetGetWindowUI(given);
}
void JingHuanChengjunGiftWindow::BtnOfBuyChengjunGift() { take(Brothers::Chengjun, AllItems::承钧礼包); }
void JingHuanChengjunGiftWindow::BtnOfJinghuanGift() { take(Brothers::Jinghuan, AllItems::景桓礼包); }
void JingHuanChengjunGiftWindow::BtnOfBrotherGift() { take(Brothers::Both, AllItems::兄弟礼包); }

void JingHuanChengjunGiftWindow::BtnOfExit() {
    HidePanelSelf();
    // The exchange stands first so that it runs in any case: the wish for the sign-in is used up
    // by this exit, even if the running rebate then prevents it.
    if (!std::exchange(toNext.get(), false) || ChargeRebate::isActivityEnd() > 0) return;
    ShowPanel<WelfareCenterWindow>(WELFARE_ENUM::每月签到);
}

// ---- The member pack -----------------------------------------------------------------------------------------------

static constexpr const char *kLegendMember = "silmbgd", *kMemberGotSupplies = "silmtg", *kEverMember = "fblg";

// Supplies that still wait keep the offer alive, even when its turn is over.
bool IOSLegendMemberGift::isOffered() { return hasSupplies() || (!isBought() && PackTurns::isOpen(kMemberTurn)); }
bool IOSLegendMemberGift::isBought() { return MPlayerPrefs::HasKey(kLegendMember); }
// Deleting the last key is what makes the supplies wait, since `hasSupplies()` looks for a
// purchase without it. Buying again after `DeleteKey()` thus brings them anew.
void IOSLegendMemberGift::SaveBuy() {
    SettingsStore::Group together(settings());
    MPlayerPrefs::SetString(kLegendMember, "y");
    MPlayerPrefs::SetInt(kEverMember, 1);
    MPlayerPrefs::DeleteKey(kMemberGotSupplies);
}
void IOSLegendMemberGift::DeleteKey() {
    for (const char* key : {kLegendMember, kMemberGotSupplies, kEverMember}) MPlayerPrefs::DeleteKey(key);
}
// Only the presence of the two keys counts, not what is stored in them.
bool IOSLegendMemberGift::hasSupplies() { return isBought() && !MPlayerPrefs::HasKey(kMemberGotSupplies); }

void IOSLegendMemberGift::_OnPanelShown() {
    // The two lists belong together by index. Each needs at least as many entries as there are
    // tiles, or `at()` throws.
    for (size_t i = 0; i < DayItems.size(); i++) DayItems[i]->showGoods(MonthItemsID.at(i), MonthItemsNum.at(i));
    // Decided only when the window opens. After the supplies are fetched, `refresh()` changes the
    // buttons, and `waitingWindow` appears at the next visit.
    const bool isOver = isBought() && !hasSupplies();
    offers->setActive(!isOver);
    waitingWindow->setActive(isOver);
    refresh();
}

// Exactly one button shows: buy, then get, then the sign that all was fetched.
void IOSLegendMemberGift::refresh() {
    buyButton->setActive(!isBought());
    getButton->setActive(hasSupplies());
    yetGetButton->setActive(isBought() && !hasSupplies());
}

void IOSLegendMemberGift::BtnOfBuy() {
    if (isBought() || !PackTurns::isOpen(kMemberTurn)) return;
    const auto given = GoodsGrants::AddAllData(AllItems::会员礼包, 1);
    // Follows the grant, because the buttons depend on the marks as they are then.
    refresh();
    LivePage::refreshAll();
    GoodsGrants::SetGetWindowUI(given);
}

void IOSLegendMemberGift::BtnOfGet() {
    // No turn is asked here: whoever has bought may fetch his supplies at any time.
    if (!hasSupplies()) return;
    SettingsStore::Group together(settings());
    std::vector<GoodsInfo> given;
    for (size_t i = 0; i < MonthItemsID.size(); i++) Bundles::Add(given, MonthItemsID[i], MonthItemsNum.at(i));
    // In one group with the goods, and set before `refresh()`, which would otherwise offer them
    // again.
    MPlayerPrefs::SetString(kMemberGotSupplies, "y");
    refresh();
    GoodsGrants::SetGetWindowUI(given);
}

// ---- The last form -------------------------------------------------------------------------------------------------

static constexpr const char* kLastFormHad = "yingchefinalgift";
static bool isLastFormHad() { return MPlayerPrefs::GetInt(kLastFormHad) == 1; }
// Needs her in the list of roles, as the result is dereferenced. The form is found by its place
// among her skins, not by its id.
static Shared<HeroData> inLastForm() {
    auto heroes = RoleDataManager::Instance();
    auto hero = heroes->FindRoleInRolelist(HeroId::瑛澈);
    return heroes->PreviewSkin(*hero, indexOf(hero->skins, HeroId::瑛澈无色));
}

void YingcheFinalGiftPanel::giveLastForm() {
    constexpr int kSteps = 5;
    MPlayerPrefs::SetInt(kLastFormHad, 1);
    auto heroes = RoleDataManager::Instance();
    auto hero = heroes->FindRoleInRolelist(HeroId::瑛澈);
    const int place = indexOf(hero->skins, HeroId::瑛澈无色);
    // The form is bought first and then raised five times, all at the same place in her skins.
    heroes->BuySkin(*hero, place);
    for (int i = 0; i < kSteps; i++) heroes->SkinQualityUp(*hero, place);
}

// `IsOwnRole()` comes first, so the offer is not made to a player who lacks her.
bool YingcheFinalGiftPanel::isWanted() {
    return RoleDataManager::Instance()->IsOwnRole(HeroId::瑛澈) && !isLastFormHad() && PackTurns::isOpen(kLastFormTurn);
}

void YingcheFinalGiftPanel::_OnPanelShown() {
    Stage->present(*inLastForm());
    PackTurns::show(purchaseBtn, purchaseBtn->parent()->child("TooLow"), isLastFormHad(), kLastFormTurn);
    yetBuyBtn->setActive(isLastFormHad());
}

void YingcheFinalGiftPanel::BtnOfPurchaseGift() {
    if (isLastFormHad() || !PackTurns::isOpen(kLastFormTurn)) return;
    // A pack that was had or is not due ends silently above; only the lack of the hero is
    // explained. It must be asked before the bundle is given, as the form needs her.
    if (!RoleDataManager::Instance()->IsOwnRole(HeroId::瑛澈)) return sayTip("请先解锁瑛澈原始");
    GoodsGrants::AddAllData(AllItems::瑛澈终极礼包, 1);
    // She is shown in the new form from a preview, the same one as on this window's stage.
    GetHeroWindowManager::Welcome(inLastForm(), CurrentPanelName);
}
