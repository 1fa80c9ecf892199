#include "game/shop_events/vip_windows.h"

#include "engine/base/settings_store.h"
#include "engine/base/text.h"
#include "game/core/panel_name.h"
#include "game/flow/current_play.h"
#include "game/flow/game_manager.h"
#include "game/flow/goods_givers.h"
#include "game/flow/main_panel.h"
#include "game/heroes/get_hero.h"
#include "game/heroes/hero_data.h"
#include "game/heroes/hero_ids.h"
#include "game/items/goods_grants.h"
#include "game/items/items_manager.h"
#include "game/sdk/heart_beat_manager.h"
#include "game/shop_events/charging_panel.h"
#include "game/shop_events/once_packs.h"
#include "game/shop_events/vip_tower_sys.h"
#include "game/ui/my_extend_script.h"
#include "game/ui/price_button.h"
#include "game/ui/text_format.h"
#include "game/ui/tile.h"
#include "game/ui/tips_window.h"
#include "game/ui/ui_manager.h"

Global<int> VipPrivilegeShow::defaultLevel = -1;
Global<Action<>> VIP2TipWindow::action;

DESCRIBE_TYPE(VipHead, fields(currLevelTxt, upgradeTipTxt, vipExpSlider))
const PanelName VipPrivilegeShow::kPanel = PanelName::VipPrivilegeShow_Window;
DESCRIBE_TYPE(VipPrivilegeShow,
              fields(LevelWay, NewPrivilege, OldPrivilege, PrivilegeTitle, FreeTitle, FreeValue, GiftTitle, GiftValue,
                     GiftDiscount, OldPrivilegeTitle, GetFree, GotFreeMark, FreeMask, GotGiftMark, GiftMask, Previous,
                     NextLevel, BuyGift, FreeItems, GiftItems),
              calls(BtnOfPage, BtnOfGetFreeAward, BtnOfBuyGift, BtnOfCharge))
DESCRIBE_TYPE(VipOffer, fields(LevelWay, awardImg, Diamonds, buyVIPButton, TooLow, Taken, Privileges),
              calls(BtnOfTake, BtnOfPrivileges))
DESCRIBE_TYPE(VipTowPanel)
DESCRIBE_TYPE(VipThreePanel)
const PanelName VIP2TipWindow::kPanel = PanelName::VIP2Tip_Window;
DESCRIBE_TYPE(VIP2TipWindow, calls(BtnOfSure, BtnOfVip))

// ---- The way to the next level -------------------------------------------------------------------------------------

void VipHead::show(int vipLevel) {
    const int reached = VipTowerSys::VipLevel(), total = VipTowerSys::TotalPay();
    const VipInfo &now = VipTowerSys::GetCurrentVipInfo(), &goal = VipTowerSys::GetVipInfo(std::max(vipLevel, 1));
    currLevelTxt->text = reached ? now.vipName : "至尊0";
    const bool isThere = reached >= goal.vipId;
    upgradeTipTxt->text = isThere ? "您已经享受当前至尊特权"
                                  : fillIn("再攒<color=#FBF961>{0}</color>点至尊值，就是<color=#FBF961>{1}</color>",
                                           goal.totalMoney - total, goal.vipName);
    const float way = isThere ? 1 : float(total - now.totalMoney) / float(goal.totalMoney - now.totalMoney);
    fillTo(vipExpSlider, clamp01(way), .3f).unscaled();
}

// ---- The levels ----------------------------------------------------------------------------------------------------

static std::vector<GoodsInfo> goodsOf(const std::vector<VipAward>& awards) {
    return mapped(awards, [](auto& award) { return GoodsInfo(award.itemId, award.itemCount, 1); });
}
static void showVipAwards(const std::vector<Ref<Tile>>& tiles, const std::vector<VipAward>& awards) {
    Tile::showRow(tiles, goodsOf(awards));
}

static bool isVipAward(GoodsId goods) {
    return std::ranges::any_of(VipTowerSys::VipList(), [&](const VipInfo& level) {
        return isAmong(goodsOf(level.freeAwardList), goods) || isAmong(goodsOf(level.vipGiftList), goods);
    });
}
static const GoodsGiver vipAwards(GiverTurn::Vip, {.page = {PanelName::VipPrivilegeShow_Window}, .gives = isVipAward});

const VipInfo& VipPrivilegeShow::level() const { return VipTowerSys::GetVipInfo(std::max(vipLevel, 1)); }

void VipPrivilegeShow::_OnPanelShown() {
    const int asked = std::exchange(defaultLevel.get(), -1);
    vipLevel = std::max(asked, 0);
    showPage();
    listen(VipTowerSys::OnTotalTold, &VipPrivilegeShow::showPage);
    HeartBeatManager::CheckHeartOnStart();  // what the player has just spent may count already
}

void VipPrivilegeShow::showPage() {
    if (!vipLevel) vipLevel = VipTowerSys::VipLevel();  // which may have come to light since
    const VipInfo& info = level();
    LevelWay->show(info.vipId);
    PrivilegeTitle->text = info.vipName + "特权";
    NewPrivilege->text = info.describNew;
    OldPrivilege->text = info.describOld;
    OldPrivilegeTitle->setActive(!info.describOld.empty());

    FreeTitle->text = info.vipName + "超值奖励";
    FreeValue->text = MyExtendScript::SetDeletLine(fillIn("总价值:{0}钻石", info.awardValue));
    showVipAwards(FreeItems, info.freeAwardList);
    GiftTitle->text = info.vipName + "超值礼包";
    GiftValue->text = MyExtendScript::SetDeletLine(fillIn("总价值:{0}钻石", info.giftValue));
    GiftDiscount->text = "折扣率:" + info.giftDiscount + "折";
    showVipAwards(GiftItems, info.vipGiftList);
    BuyGift->ask(AllItems::钻石, info.giftPrice);
    showButtons();
}

void VipPrivilegeShow::showButtons() {
    const bool isOpen = vipLevel && VipTowerSys::VipLevel() >= vipLevel;
    const bool gotFree = isOpen && IsGotFreeAward(vipLevel), gotGift = isOpen && IsBuyPrivilegeGift(vipLevel);
    GetFree->setActive(isOpen && !gotFree);
    GotFreeMark->setActive(gotFree);
    BuyGift->object()->setActive(isOpen && !gotGift);
    GotGiftMark->setActive(gotGift);
    for (ObjectRef mask : {FreeMask, GiftMask}) {
        mask->setActive(!isOpen);
        mask->below<Label>(Hidden::With)->text = level().vipName + "可得";
    }
    Previous->setActive(vipLevel > 1);
    NextLevel->setActive(vipLevel < int(VipTowerSys::VipList().size()));
    const int first = firstWaiting();
    bool isLater = false;
    for (int later = vipLevel + 1; later <= VipTowerSys::VipLevel(); later++) isLater |= isWaiting(later);
    Previous->child("Dot")->setActive(first && first < vipLevel);
    NextLevel->child("Dot")->setActive(isLater);
}

void VipPrivilegeShow::BtnOfPage(int step) {
    vipLevel = std::clamp(std::max(vipLevel, 1) + step, 1, int(VipTowerSys::VipList().size()));
    showPage();
}

void VipPrivilegeShow::BtnOfGetFreeAward() {
    if (VipTowerSys::VipLevel() < 1) return sayTip("尚未成为至尊");
    if (!isWaiting(vipLevel)) return;
    SettingsStore::Group together(settings());
    SaveGotFreeAward(vipLevel);
    show(give(level().freeAwardList));
}

void VipPrivilegeShow::BtnOfBuyGift() {
    if (VipTowerSys::VipLevel() < 1) return sayTip("尚未成为至尊");
    const int bought = vipLevel;
    if (VipTowerSys::VipLevel() < bought || IsBuyPrivilegeGift(bought)) return;
    const VipInfo& info = level();
    Action<> pay(this, [this, bought, info] {
        if (IsBuyPrivilegeGift(bought) || !GoodsGrants::CanSell(goodsOf(info.vipGiftList))) return;
        Given given;
        Action<> take([&] {
            given = give(info.vipGiftList);
            SaveBuyGift(bought);
        });
        if (ItemsManager::Instances()->UseItem(AllItems::钻石, info.giftPrice, take, {}, QPayReason::购买物品,
                                               info.vipId, 1))
            show(given);
    });
    TipsWindow::Instance()->CreatPopWindow(fillIn("是否花费{0}钻石购买{1}优惠礼包？", info.giftPrice, info.vipName),
                                           pay, {}, true, true);
}

void VipPrivilegeShow::show(const Given& given) {
    showButtons();
    if (auto hub = MainPanelManager::Instance()) hub->SetRedPoint();
    Action<> greet(this, [this, hero = given.hero] {
        HidePanelSelf();
        const bool hasLegend = hero->heroID() == HeroId::峥麓;
        GetHeroWindowManager::Welcome(hero, hasLegend ? PanelName::ZhengLuMainPanel : PanelName::MainPanel);
    });
    GoodsGrants::SetGetWindowUI(given.goods, given.hero ? greet : Action<>());
}

void VipPrivilegeShow::BtnOfCharge() {
    HidePanelSelf();
    auto comeBack = [] { UIManagerBase::Instances()->OpenPanel(PanelName::VipPrivilegeShow_Window); };
    UIManagerBase::Instances()->OpenPanel<ChargingPanel>(Action<>(comeBack));
}

// ---- Offers --------------------------------------------------------------------------------------------------------

std::string VipOffer::pack() const { return "vip" + textOf(vipLevel); }
bool VipOffer::isNext() const { return vipLevel == kFirstOffer || VipTowerSys::VipLevel() + 1 >= vipLevel; }

void VipOffer::_OnPanelCreated() {
    showVipAwards(awardImg, VipTowerSys::GetVipInfo(vipLevel).freeAwardList);
    Diamonds->text = withCommas(buyDiamondCount);
}
void VipOffer::_OnPanelShown() {
    const bool isOffered = VipTowerSys::VipLevel() < vipLevel, isTaken = OncePacks::isTaken(pack());
    LevelWay->show(vipLevel);
    buyVIPButton->setActive(isOffered && !isTaken && isNext());
    TooLow->setActive(!isTaken && !isNext());
    TooLow->below<Label>(Hidden::With)->text = fillIn("至尊{0}可得{1}钻石", vipLevel - 1, withCommas(buyDiamondCount));
    Taken->setActive(isTaken);
    Privileges->setActive(!CurrentPlay::isInGame);
}

void VipOffer::BtnOfTake() {
    if (!isNext() || !OncePacks::take(pack(), {{int(AllItems::钻石), buyDiamondCount, 1}})) return;
    HidePanelSelf();
    sayTip(fillIn("收下{0}钻石！花着花着，就是{1}了", buyDiamondCount, VipTowerSys::GetVipInfo(vipLevel).vipName));
}
void VipOffer::BtnOfPrivileges() {
    HidePanelSelf();
    UIManagerBase::Instances()->OpenPanel<VipPrivilegeShow>(vipLevel);
}

// ---- The notice at the sign-in -------------------------------------------------------------------------------------

void VIP2TipWindow::BtnOfSure() {
    HidePanelSelf();
    std::exchange(action.get(), {})();
}
void VIP2TipWindow::BtnOfVip() {
    HidePanelSelf();
    UIManagerBase::Instances()->OpenPanel<VipPrivilegeShow>(2);
}
