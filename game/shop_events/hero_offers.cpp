/*
 * Runs the offers of free heroes and the windows about 峥麓. A `HeroOffer` gives its hero or bundle
 * once, then greets him or lists the goods, and may turn into a way to his legend. The windows of
 * 峥麓 give diamonds instead, each under its own name in `OncePacks`, and choose their buttons by
 * that mark, one of them also by the level of VIP.
 */
#include "game/shop_events/hero_offers.h"

#include "engine/base/settings_store.h"
#include "engine/base/text.h"
#include "game/core/panel_name.h"
#include "game/flow/current_play.h"
#include "game/heroes/get_hero.h"
#include "game/heroes/hero_ids.h"
#include "game/heroes/hero_stage.h"
#include "game/heroes/role_data_manager.h"
#include "game/items/goods_grants.h"
#include "game/shop_events/once_packs.h"
#include "game/shop_events/vip_tower_sys.h"
#include "game/shop_events/vip_windows.h"
#include "game/ui/tips_window.h"
#include "game/ui/ui_manager.h"

DESCRIBE_TYPE(HeroOffer, fields(hero, gift, level, stars, home, Stage, Take, Taken), calls(BtnOfTake))
DESCRIBE_TYPE(HeroOfferWindow)
DESCRIBE_TYPE(GetZLWindow, fields(Stage, GetZLuButton, BuyZLuButton, Spend),
              calls(BtnOfJoinActivity, BtnOfBuyDiamondForVIP, BtnOfToVipPrivilege))
DESCRIBE_TYPE(NoZLWindow, fields(Stage, BuyZLuButton), calls(BtnOfBuyDiamondForVIP, BtnOfToVipPrivilege))
DESCRIBE_TYPE(ZHENGluGiftManager, fields(Stage, btnBuy, Taken), calls(BtnOfBuyDiamondForVIP))

// ---- Who comes for nothing ----------------------------------------------------------------------------------------

static std::string offerOf(int hero) { return "hero" + textOf(hero); }
bool HeroOffer::isTaken(int hero) { return OncePacks::isTaken(offerOf(hero)); }

void HeroOffer::onEnabled() {
    // The result is dereferenced at once, so `hero` must be set to an existing hero before the
    // page is enabled.
    Stage->present(*RoleDataManager::FindRoleNotClone(hero));
    LivePage::onEnabled();
}

// With a `home` and the hero owned, the button stays and leads there, even if this offer was never
// taken. Otherwise it gives the offer, and makes way for `Taken` once that was had.
void HeroOffer::refresh() {
    const bool leadsHome = home != PanelName::Null && RoleDataManager::Instance()->IsOwnRole(hero);
    Take->setActive(leadsHome || !isTaken(hero));
    Taken->setActive(!leadsHome && isTaken(hero));
    Take->below<Label>(Hidden::With)->text = leadsHome ? "进入任务" : "一起出发";
}

void HeroOffer::BtnOfTake() {
    auto panel = object()->above<AnyPanel>();
    auto heroes = RoleDataManager::Instance();
    // The same condition as in `refresh()`, so that the button does what its caption says.
    if (home != PanelName::Null && heroes->IsOwnRole(hero)) {
        panel->HidePanelSelf();
        return panel->ShowPanel(home);
    }
    // Lives to the end of the method, so that the mark and the goods fall into one group.
    SettingsStore::Group together(settings());
    // Passes no goods: this only sets the mark, and what the offer brings is given below.
    if (!OncePacks::take(offerOf(hero), {})) return;
    // Must be asked before the goods are given, since afterwards he is owned in either case.
    const bool isNew = !heroes->IsOwnRole(hero);
    const auto given = gift ? GoodsGrants::AddAllData(gift, 1, kPackContents)
                            : GoodsGrants::AddAllData(hero, level, kPackContents, stars);
    panel->HidePanelSelf();
    // During a game the offer is given without a window on top.
    if (CurrentPlay::isInGame) return;
    // A hero who was there already is not greeted if there are goods to list instead.
    if (isNew || given.empty()) greet();
    else GoodsGrants::SetGetWindowUI(given);
}
void HeroOffer::greet() {
    // Asked after `BtnOfTake()` has hidden its own panel, so the answer is not the offer itself.
    const PanelName below = UIManagerBase::Instances()->GetCurrentOpenPanel();
    GetHeroWindowManager::Welcome(RoleDataManager::Instance()->FindRoleInRolelist(hero), below);
}

// ---- 峥麓 ---------------------------------------------------------------------------------------------------------

static Shared<HeroData> mountainKnight() { return RoleDataManager::FindRoleNotClone(HeroId::峥麓); }
static constexpr int kDiamonds = 96;
// The tip comes only if the offer was still to be had; a second press gives and says nothing.
static void takeDiamonds(const char* offer, int count = kDiamonds) {
    if (OncePacks::take(offer, {{int(AllItems::钻石), count, 1}})) sayTip(fillIn("收下了{0}钻石", count));
}

// Three names make three offers: taking the 96 diamonds of one leaves the others open.
static constexpr const char *kInvitation = "zhengluInvites", *kAfterStage = "zhengluGift", *kOldOffer = "noZhenglu";

void GetZLWindow::_OnPanelShown() {
    Stage->present(*mountainKnight());
    // The level may rise while the window is open, and the buttons then follow.
    listen(VipTowerSys::OnVipUpgradeEvent, &GetZLWindow::JudgeZLuButtonShow);
    JudgeZLuButtonShow();
}
// Exactly one of the three shows. At level 0 it is `BuyZLuButton` until the diamonds were taken,
// then `Spend`; from level 1 it is `GetZLuButton`, taken or not.
void GetZLWindow::JudgeZLuButtonShow() {
    const bool isReached = VipTowerSys::VipLevel() > 0, isTaken = OncePacks::isTaken(kInvitation);
    GetZLuButton->setActive(isReached);
    BuyZLuButton->setActive(!isReached && !isTaken);
    Spend->setActive(!isReached && isTaken);
}

void GetZLWindow::BtnOfJoinActivity() {
    HidePanelSelf();
    ShowPanel(PanelName::ZhengLuMainPanel);
}
void GetZLWindow::BtnOfBuyDiamondForVIP() {
    takeDiamonds(kInvitation);
    // This window stays open, so the button must give way to `Spend` here.
    JudgeZLuButtonShow();
}
void GetZLWindow::BtnOfToVipPrivilege() {
    HidePanelSelf();
    ShowPanel<VipPrivilegeShow>(1);
}

void NoZLWindow::_OnPanelShown() {
    Stage->present(*mountainKnight());
    BuyZLuButton->setActive(!OncePacks::isTaken(kOldOffer));
}
void NoZLWindow::BtnOfBuyDiamondForVIP(int buyNum) {
    // 0 gives 96, while 30 gives 30.
    takeDiamonds(kOldOffer, buyNum ? buyNum : kDiamonds);
    HidePanelSelf();
}
void NoZLWindow::BtnOfToVipPrivilege() {
    HidePanelSelf();
    ShowPanel<VipPrivilegeShow>(1);
}

// Each of the three ends the offer by itself: a level of VIP, owning him, or having taken these
// diamonds.
bool ZHENGluGiftManager::isWanted() {
    return VipTowerSys::VipLevel() == 0 && !RoleDataManager::Instance()->IsOwnRole(HeroId::峥麓) &&
           !OncePacks::isTaken(kAfterStage);
}
void ZHENGluGiftManager::_OnPanelShown() {
    Stage->present(*mountainKnight());
    btnBuy->setActive(!OncePacks::isTaken(kAfterStage));
    Taken->setActive(OncePacks::isTaken(kAfterStage));
}
void ZHENGluGiftManager::BtnOfBuyDiamondForVIP() {
    takeDiamonds(kAfterStage);
    HidePanelSelf();
}
