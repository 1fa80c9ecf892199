#include "game/shop_events/month_cards.h"

#include "engine/base/lists.h"
#include "engine/base/settings_store.h"
#include "engine/base/text.h"
#include "engine/screen/controls.h"
#include "game/core/fragment_sources.h"
#include "game/core/panel_name.h"
#include "game/core/player_prefs.h"
#include "game/core/reset_table.h"
#include "game/core/time_data_manager.h"
#include "game/flow/goods_givers.h"
#include "game/heroes/role_data_manager.h"
#include "game/items/goods_grants.h"
#include "game/items/hero_fragments.h"
#include "game/items/item_data.h"
#include "game/items/item_data_manager.h"
#include "game/shop_events/gift_record.h"
#include "game/shop_events/month_card_gift.h"
#include "game/shop_events/once_packs.h"
#include "game/ui/tips_window.h"
#include "game/ui/ui_manager.h"

DESCRIBE_TYPE(MonthCardManager, fields(Cards), calls(BtnBuyCard, BtnGetCard))
DESCRIBE_TYPE(MonthCardGift, calls(BtnOfBuy))

// ---- The cards ----------------------------------------------------------------------------------------------------

int MonthCardSystem::CalculateCardReminingTime(int card) {
    return TimeDataManager::GetDeltaTime(GiftRecord::GetBuyDate(card), TimeDataManager::NowTime());
}
bool MonthCardSystem::QueryBoolGet(int card) { return !TimeDataManager::isNewDay(GiftRecord::GetGetDate(card)); }
bool MonthCardSystem::canGet(int card) { return CalculateCardReminingTime(card) > 0 && !QueryBoolGet(card); }

static bool isTimeKnown() {
    if (!TimeDataManager::isServerTime) sayTip("时间异常，请打开网络连接并重启游戏");
    return TimeDataManager::isServerTime;
}

static std::string turnOf(int card) { return "card" + textOf(card); }

int MonthCardSystem::missing(int card) {
    return CalculateCardReminingTime(card) > 0 ? 0 : PackTurns::missing(turnOf(card));
}
bool MonthCardSystem::canBegin(int card) {
    return CalculateCardReminingTime(card) <= 0 && PackTurns::isOpen(turnOf(card));
}
bool MonthCardSystem::BuyMonthCard(int card) {
    if (!isTimeKnown() || !canBegin(card)) return false;
    GoodsGrants::SetGetWindowUI(GoodsGrants::AddAllData(card ? AllItems::碎片月卡 : AllItems::钻石月卡, 1));
    return true;
}

bool MonthCardSystem::GetMonthCard(int card, const Shared<HeroData>& whose) {
    if (!isTimeKnown() || !canGet(card)) return false;
    const GoodsInfo gift = card ? GoodsInfo(RoleDataManager::Instance()->getDebrisOfRole(*whose)->ItemID, kFragments, 0)
                                : GoodsInfo(int(AllItems::钻石), 100, 0);
    SettingsStore::Group together(settings());
    GiftRecord::SetGetDate(card);
    GoodsGrants::AddAllData(gift.Type, gift.Num, kPackContents);
    GoodsGrants::SetGetWindowUI(gift.Type, gift.Num);
    return true;
}

// ---- For who looks for fragments ----------------------------------------------------------------------------------

static bool isInCard(GoodsId goods) {
    auto item = ItemDataManager::Instance()->getItemInfo(goods);
    return item && contains(item->SceneID, FragmentSource::kMonthCard);
}
static std::string untilCard(GoodsId) { return PackTurns::after(MonthCardSystem::missing(1), "就能开通送它的月卡"); }
static const GoodsGiver fragmentCard(GiverTurn::MonthCards, {.page = tabOf<GiftCenterWindow>(GIFT_ENUM::月卡),
                                                             .gives = isInCard,
                                                             .later = untilCard});

static constexpr int kFragmentOfZhenglu = 2025;
static void leaveAdvance() { UIManagerBase::Instances()->HidePanel(PanelName::HerosAdvance_Window); }
static const GoodsGiver cardForZhenglu(GiverTurn::Gifts, {.page = tabOf<GiftCenterWindow>(GIFT_ENUM::月卡),
                                                          .gives = only({kFragmentOfZhenglu}),
                                                          .later = untilCard,
                                                          .onTheWay = leaveAdvance});

// ---- Their page ---------------------------------------------------------------------------------------------------

bool MonthCardManager::CanShowRedpoint() {
    return TimeDataManager::isServerTime && (MonthCardSystem::canGet(0) || MonthCardSystem::canGet(1));
}

static std::string timeLeft(int seconds) {
    constexpr int kMinute = 60, kHour = 60 * kMinute, kDay = 24 * kHour;
    return fillIn("{0}天{1}时{2}分{3}秒", seconds / kDay, seconds % kDay / kHour, seconds % kHour / kMinute,
                  seconds % kMinute);
}

void MonthCardManager::refresh() {
    static const std::array kGift{"<size=28>领取100个钻石</size>", "<size=25>领取20个英雄碎片</size>"};
    for (int card : {0, 1}) {
        const int left = MonthCardSystem::CalculateCardReminingTime(card);
        const bool isTaken = MonthCardSystem::QueryBoolGet(card);
        auto cell = Cards.at(size_t(card));
        auto get = cell->below("Get");
        PackTurns::show(cell->below("Begin"), cell->below("TooLow"), left > 0, turnOf(card));
        cell->below("TimeLeft")->setActive(left > 0);
        get->setActive(left > 0);
        get->get<Button>()->on = !isTaken;
        get->child("Dot")->setActive(!isTaken);
        get->below<Label>(Hidden::With)->text = isTaken ? "<size=35>已领取</size>" : kGift[size_t(card)];
        cell->below("TimeLeft")->below<Label>(Hidden::With)->text = timeLeft(left);
    }
}

void MonthCardManager::BtnBuyCard(int card) { MonthCardSystem::BuyMonthCard(card); }
void MonthCardManager::BtnGetCard(int card) {
    if (!card) return void(MonthCardSystem::GetMonthCard(card));
    UIManagerBase::Instances()->OpenPanel<GetHeroFragmentManager>(0);
}

// ---- The offer ----------------------------------------------------------------------------------------------------

static constexpr const char* RECORD_TODAY_OPEN_NUM = "mcg";
static const AtReset offersOfDay("MonthCardGift::ClearData", &MonthCardGift::ClearData);

int MonthCardGift::GetShowCount() { return MPlayerPrefs::GetInt(RECORD_TODAY_OPEN_NUM); }
void MonthCardGift::ClearData() { MPlayerPrefs::DeleteKey(RECORD_TODAY_OPEN_NUM); }
bool MonthCardGift::CanShowGift() {
    constexpr int kMost = 4;  // a day
    return TimeDataManager::isServerTime && PackTurns::isOpen(turnOf(1)) && !MonthCardSystem::HaveDebrisMonthCrad() &&
           GetShowCount() < kMost;
}

void MonthCardGift::_OnPanelShown() { MPlayerPrefs::SetInt(RECORD_TODAY_OPEN_NUM, GetShowCount() + 1); }
void MonthCardGift::BtnOfBuy() {
    if (MonthCardSystem::BuyMonthCard(1)) HidePanelSelf();
}
