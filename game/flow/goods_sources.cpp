#include "game/flow/goods_sources.h"

#include <optional>
#include <span>

#include "engine/base/lists.h"
#include "engine/base/text.h"
#include "game/cards_skins/skin_month_card.h"
#include "game/cards_skins/skin_offers.h"
#include "game/cards_skins/skin_shop.h"
#include "game/core/data_manager.h"
#include "game/core/fragment_sources.h"
#include "game/core/goods_kinds.h"
#include "game/core/mdebug.h"
#include "game/core/panel_name.h"
#include "game/core/player_data_manager.h"
#include "game/core/player_prefs.h"
#include "game/events/anniversary_center_manager.h"
#include "game/events/festival_center.h"
#include "game/flow/current_play.h"
#include "game/flow/main_panel.h"
#include "game/hometown/build_data.h"
#include "game/hometown/hometown_data_manager.h"
#include "game/items/energy.h"
#include "game/items/gift_data.h"
#include "game/items/gift_data_manager.h"
#include "game/items/item_data.h"
#include "game/items/item_data_manager.h"
#include "game/items/items_manager.h"
#include "game/items/lookups.h"
#include "game/modes/plasma_tower.h"
#include "game/shop_events/charging_panel.h"
#include "game/shop_events/daily_packs.h"
#include "game/shop_events/gift_center.h"
#include "game/shop_events/growth_gift.h"
#include "game/shop_events/limited_goods.h"
#include "game/shop_events/month_cards.h"
#include "game/shop_events/pack_data.h"
#include "game/shop_events/shop_data_manager.h"
#include "game/shop_events/shop_hub.h"
#include "game/shop_events/star_shop.h"
#include "game/shop_events/value_packs.h"
#include "game/shop_events/vip_tower_sys.h"
#include "game/stages/badge_levels.h"
#include "game/stages/map_data.h"
#include "game/stages/map_data_manager.h"
#include "game/stages/success_manager.h"
#include "game/stages/w_sweep_manager.h"
#include "game/tasks/seven_day_data_manager.h"
#include "game/tasks/welfare_center.h"
#include "game/ui/screens.h"
#include "game/ui/tips_window.h"
#include "game/ui/ui_manager.h"

// A screen that gives goods, and its tab that does
struct GivingPlace {
    PanelName screen = PanelName::Null;
    int tab = 0;

    bool operator==(const GivingPlace&) const = default;
    PanelName choose() const {
        if (screen == PanelName::GiftCenter_Window) GiftCenterWindow::OnShow(GIFT_ENUM(tab));
        if (screen == PanelName::WShopPanel) WShopManager::OnShow(tab);
        if (screen == PanelName::SkinShopPanel) SkinShopManager::OnShow(tab);
        if (screen == PanelName::WelfareCenter_Window) WelfareCenterWindow::OnShow(WELFARE_ENUM(tab));
        if (screen == PanelName::ChargePanel_Window) ChargingPanel::OnShow(ChargingPanel::Tab(tab));
        return screen;
    }
};

static constexpr int kFragmentOfZhenglu = 2025;
static constexpr GivingPlace kGrowthPacks{PanelName::GiftCenter_Window, int(GIFT_ENUM::成长礼包)},
    kSmallPacks{PanelName::GiftCenter_Window, int(GIFT_ENUM::礼包136)}, kLegend{PanelName::JihanLegendFightPanel},
    kStarShop{PanelName::WShopPanel, WShopManager::StarShop},
    kSkinCard{PanelName::SkinShopPanel, SkinShopManager::MonthCard},
    kMonthCards{PanelName::GiftCenter_Window, int(GIFT_ENUM::月卡)};
struct SellingScreen {
    GoodsId goods;
    GivingPlace place;
};
static constexpr SellingScreen kSellingScreens[]{
    {AllItems::钻石, {PanelName::ChargePanel_Window}},
    {AllItems::金币, {PanelName::ChargePanel_Window, ChargingPanel::Gold}},
    {AllItems::顶级经验芯片, kGrowthPacks},
    {AllItems::终级经验芯片, kGrowthPacks},
    {AllItems::能量核心, kGrowthPacks},
    {AllItems::火花水晶, kGrowthPacks},
    {AllItems::星穹钥匙, {PanelName::BuyStarKey_Window}},
    {AllItems::星穹之源, {PanelName::BuyStarKey_Window}},
    {AllItems::寄宿宝石, {PanelName::YingcheCallPanel}},
    {AllItems::翊镝皮肤碎片, {PanelName::UniverseChaseOrdersPanel}},
    {AllItems::鸾霖琥锐水晶, kLegend},
    {AllItems::澜颢水晶, kLegend},
    {AllItems::曜翎水晶, kLegend},
    {AllItems::珺琮瑄珑水晶, kLegend},
    {AllItems::珂黎岱霓水晶, kLegend},
    {AllItems::獬钺黛水晶, kLegend},
    // Fragments of single heroes and skins
    {kFragmentOfZhenglu, kMonthCards},
    {2068, kStarShop},
    {2197, kStarShop},
    {2199, kStarShop},
    {2201, kStarShop},
    {2202, kStarShop},
    {2203, kStarShop},
    {2207, kStarShop},
    {2071, {PanelName::SevenDayPanel}},
    {2175, kSkinCard},
    {2193, kSkinCard},
};

// What only an event gives, and where it does while it runs
struct EventGoods {
    GoodsId goods;
    GivingPlace place;
    bool (*isOn)();
};
static bool isVictoryOn() { return VictoryLevelChooseManager::kMode.isOn(); }
static bool isKirinOn() { return SashenglintaoLevelManager::kMode.isOn(); }
static constexpr GivingPlace kVictory{PanelName::WelfareCenter_Window, int(WELFARE_ENUM::胜利活动)},
    kKirin{PanelName::WelfareCenter_Window, int(WELFARE_ENUM::飒晟麟韬活动)},
    kFestival{PanelName::FestivalCenter_Window}, kAnniversary{PanelName::AnniversaryCelebration_Window};
template <EnumFestivalActivity activity>
static bool isFestivalWith() {
    return FestivalActivity_CenterManager::isOn(activity);
}
static constexpr EventGoods kEventGoods[]{
    {AllItems::胜利徽章, kVictory, isVictoryOn},
    {2039, kVictory, isVictoryOn},
    {AllItems::飒晟麟韬徽章, kKirin, isKirinOn},
    {2048, kKirin, isKirinOn},
    {AllItems::圣诞袜, kFestival, isFestivalWith<EnumFestivalActivity::许愿>},
    {AllItems::金钥匙, kFestival, isFestivalWith<EnumFestivalActivity::金蛋礼盒>},
    {2067, kAnniversary, AnniversaryCenterManager::HaveActivity},
    {2176, kAnniversary, AnniversaryCenterManager::HaveActivity},
    {2198, kAnniversary, AnniversaryCenterManager::HaveActivity},
};

static bool isDrawnFrom(std::span<const int> gifts, GoodsId goods) {
    return std::ranges::any_of(gifts, [&](int id) {
        return std::ranges::any_of(GiftDataManager::Instance()->getGiftData(id)->pools(),
                                   [&](auto& pool) { return contains(pool.ids, goods); });
    });
}
static bool isInValuePacks(GoodsId goods) {
    auto packs = AllValuePromotionManager::Instance();
    return std::ranges::any_of(packs->offered(), [&](int pack) {
        return !packs->isSoldOutToday(pack) && contains(DataManager::Instance()->giftBoxData->at(pack)->Good, goods);
    });
}
static bool isInSmallPacks(GoodsId goods, bool isWaiting) {
    const Rows<GiftVIPInfo>& packs = DataManager::Instance()->giftVIPInfo;
    for (size_t i = 0; i < packs.size(); i++)
        if (contains(packs[i]->Goods1, goods) && SmallChargingManager::CheckVIP(int(i) + 1) &&
            (!isWaiting || !SmallChargingManager::isTaken(int(i) + 1)))
            return true;
    return false;
}
static bool isInStarShop(GoodsId goods) {
    const auto offers = StarShop::goods();
    for (size_t i = 0; i < offers.size(); i++)
        if (StarShop::goodsOf(*offers[i]).Type == goods && !StarShop::isSoldOut(int(i))) return true;
    return false;
}
static bool isOnShelf(const ShopData& offer) {
    auto isIt = [&](const ShopData& other) { return other.GoodsID == offer.GoodsID; };
    if (offer.ShopID == ShopData::LimitedGoods) {
        AllCommodityManager::ReadData();
        return !AllCommodityManager::MaxBuyNum(offer) &&
               std::ranges::any_of(*AllCommodityManager::LimitedGoodDataList, [&](auto& row) { return isIt(*row); });
    }
    if (offer.ShopID == ShopData::SkinFragments)
        return std::ranges::any_of(SkinOffers::GetDailyGoodsData(), isIt) && !SkinOffers::MaxBuyNum(offer);
    return offer.ShopID == ShopData::Honour;
}
// What the hometown's own buildings take
static bool isBuildingMaterial(GoodsId goods) {
    return std::ranges::any_of(*DataManager::Instance()->BuildLevelInfo,
                               [&](auto& step) { return contains(step->ItemId, goods); });
}
// Which of them makes it, or brings it from an expedition
static std::optional<HomeBuildingType> makerOf(GoodsId goods) {
    auto data = DataManager::Instance();
    for (auto& row : *data->BuildRewardInfo)
        if (contains(row->ItemId, goods)) return HomeBuildingType(row->Id);
    for (auto& row : *data->BuildCoreInfo)
        if (contains(row->ItemId, goods)) return HomeBuildingType::核心舱;
    for (auto& row : *data->BuildQuestInfo)
        for (auto* finds : {&row->Constant, &row->ItemId, &row->RareId})
            if (contains(*finds, goods)) return HomeBuildingType(row->BuildId);
    return {};
}
static bool isBroughtHome(GoodsId goods) { return makerOf(goods).has_value(); }
static bool isGivenByVip(GoodsId goods) {
    return std::ranges::any_of(VipTowerSys::VipList(), [&](const VipInfo& level) {
        auto has = [&](auto& awards) {
            return std::ranges::find(awards, int(goods), &VipAward::itemId) != awards.end();
        };
        return has(level.freeAwardList) || has(level.vipGiftList);
    });
}

static GivingPlace placeOfHonour() {
    if (isUnlocked(PanelName::WPlasmaTowerPanel)) {
        auto towers = PSTDataManager::Today();
        for (int i = 0; i < towers->GetMaxScene(); i++)
            if (towers->canEnter(i)) return {PanelName::WPlasmaTowerPanel};
    }
    return isUnlocked(PanelName::PvpSelectPanel) ? GivingPlace{PanelName::PvpSelectPanel} : GivingPlace();
}

static const SellingScreen* sellingScreen(GoodsId goods) {
    auto known = std::ranges::find(kSellingScreens, int(goods), [](auto& one) { return int(one.goods); });
    return known == std::end(kSellingScreens) ? nullptr : known;
}

// Month cards aren't there from the first day: how many points of honour the one with these goods still waits for
static int waitOfCard(GoodsId goods) {
    if (auto known = sellingScreen(goods); known && known->place == kSkinCard) return SkinMonthCard::missing();
    auto item = ItemDataManager::Instance()->getItemInfo(goods);
    const bool isInCard = goods == kFragmentOfZhenglu || (item && contains(item->SceneID, FragmentSource::kMonthCard));
    return isInCard ? MonthCardSystem::missing(1) : 0;
}

// The page that is known for them, while it has some
static GivingPlace namedPlace(GoodsId goods) {
    if (goods == int(AllItems::荣誉币)) return placeOfHonour();
    if (goods == int(AllItems::体力)) {
        const bool hasSome =
            isInSmallPacks(AllItems::低级体力回复器, true) || isInSmallPacks(AllItems::高级体力回复器, true);
        return hasSome ? kSmallPacks : GivingPlace();
    }
    auto known = sellingScreen(goods);
    if (!known) return {};
    const GivingPlace place = known->place;
    const bool hasSome = place == kGrowthPacks                      ? GrowthGift::isAnyLeft()
                         : place == kStarShop                       ? isInStarShop(goods)
                         : place.screen == PanelName::SevenDayPanel ? SevenDayDataManager::Instance()->ActivityInTime()
                                                                    : !waitOfCard(goods);
    return hasSome ? place : GivingPlace();
}

static GivingPlace placeThatGives(GoodsId goods) {
    using enum PanelName;
    static constexpr int kSummons[]{4011, 4012, 4013, 4014}, kTailor[]{4016, 4017}, kCapsules[]{4018, 4019};
    for (auto& [given, place, isOn] : kEventGoods)
        if (given == goods) return isOn() ? place : GivingPlace();
    const bool isFromHome = isUnlocked(HomeDisplayPanel) && isBroughtHome(goods);
    if (isFromHome && isBuildingMaterial(goods)) return {HomeDisplayPanel};
    for (auto& offer : DataManager::Instance()->ShopSellDatas) {
        if (offer->GoodsID != goods || !isOnShelf(*offer)) continue;
        if (offer->ShopID == ShopData::SkinFragments) return {SkinShopPanel, SkinShopManager::Fragments};
        return {WShopPanel, offer->ShopID};
    }
    if (const GivingPlace place = namedPlace(goods); place.screen != GiftCenter_Window && place.screen != Null)
        return place;
    const bool isGear = contains(std::array{GoodsKind::Equipment, GoodsKind::Device}, kindOf(goods));
    if (isGear) return {WShopPanel, WShopManager::Packs};  // boxes of it
    if (isInSmallPacks(goods, true)) return kSmallPacks;
    if (isInValuePacks(goods)) return {WShopPanel, WShopManager::Packs};
    if (isDrawnFrom(kSummons, goods)) return {WShopPanel, WShopManager::Summons};
    if (isDrawnFrom(kTailor, goods)) return {SkinShopPanel, SkinShopManager::Draw};
    if (isDrawnFrom(kCapsules, goods)) return {YingcheCallPanel};
    if (isFromHome) return {HomeDisplayPanel};
    if (isInStarShop(goods)) return kStarShop;
    if (isGivenByVip(goods)) return {VipPrivilegeShow_Window};
    auto item = ItemDataManager::Instance()->getItemInfo(goods);
    if (item && contains(item->SceneID, FragmentSource::kMonthCard) && !waitOfCard(goods)) return kMonthCards;
    return {};
}

// ---- For who looks at something and wants more of it ---------------------------------------------------------------

// Of several stages the furthest that is open.
static int stageThatDrops(int goods) {
    int found = 0;
    for (int stage = 1; stage <= PlayerData::MaxScene; stage++) {
        auto map = DataManager::Instance()->MapDatas[stage];
        if (!map || (map->DropDebrisID != goods && !contains(map->DropThingsID, goods))) continue;
        if (found && stage > PlayerDataManager::Instance()->Player.Scene) break;
        found = stage;
    }
    return found;
}

// "2-8", which opens what waits for that progress
static std::string lastStageBefore(int progress) {
    return DataManager::Instance()->MapDatas[std::max(progress - 1, 1)]->MapChapter;
}

// Nothing gives them now: when something will
static std::string whenTheyCome(GoodsId goods, int closedStage) {
    if (std::ranges::find(kEventGoods, int(goods), [](auto& one) { return int(one.goods); }) != std::end(kEventGoods))
        return "活动开始以后才会有，到时候再来看看";
    if (goods == int(AllItems::体力))
        return fillIn("体力每{0}分钟恢复1点，歇一会儿就有了", EnergysManager::PreEnergysTime / 60);
    if (goods == int(AllItems::荣誉币))
        return fillIn("通关{0}以后，去竞技场就能赢到", lastStageBefore(screenRow(PanelName::PvpSelectPanel).opensAt));
    if (closedStage) return fillIn("通关{0}以后，下一关就会掉落", lastStageBefore(closedStage));
    if (const int points = waitOfCard(goods)) return fillIn("再攒{0}点至尊值，就能开通送它的月卡", points);
    if (const int points = AllValuePromotionManager::missing(goods))
        return fillIn("再攒{0}点至尊值，商店里就会有", points);
    if (isInSmallPacks(goods, false)) return "今天的已经拿过了，明天的天天礼包里又有";
    if (isBroughtHome(goods) && !isUnlocked(PanelName::HomeDisplayPanel))
        return fillIn("通关{0}以后，家园里就有", lastStageBefore(screenRow(PanelName::HomeDisplayPanel).opensAt));
    if (ShopDataManager::getShopData(goods)) return "今天的货架上没有了，明天换了货再来看看";
    if (goods == int(AllItems::公会货币)) return "这是会长的纪念币，现在不再铸了，留着做个纪念吧";
    return "要等活动和礼包里才会有";
}

// Each elite stage gives some cores for its first victory, and none later.
static bool hasCoresInElite() {
    for (int stage = 1; stage <= PlayerData::MaxScene; stage++)
        if (!MPlayerPrefs::HasKey(SuccessManager::FristSuccess + textOf(MapDataManager::kEliteFrom + stage)))
            return true;
    return false;
}

GoodsSource GoodsSource::of(GoodsId goods) {
    if (goods == int(AllItems::羁绊之核) && hasCoresInElite()) return {"精英关卡", PanelName::TollgatePanel};
    if (kindOf(goods) == GoodsKind::Rune) return {"祈福台", PanelName::BlessPanel};
    const int stage = stageThatDrops(goods);
    const bool isClosed = stage > PlayerDataManager::Instance()->Player.Scene;
    if (!stage || isClosed)
        if (const GivingPlace place = placeThatGives(goods); place.screen != PanelName::Null)
            return {screenTitle(place.screen), place.screen, 0, place.tab};
    if (!stage) return {.later = whenTheyCome(goods, 0)};
    auto map = DataManager::Instance()->MapDatas[stage];
    return {fillIn("关卡{0} {1}", map->MapChapter, map->MapName), PanelName::WSweepPanel, stage, 0,
            isClosed ? whenTheyCome(goods, stage) : ""};
}

GoodsSource GoodsSource::forWhoLacks(GoodsId goods) {
    const GivingPlace known = namedPlace(goods);
    if (known.screen != PanelName::Null) return {screenTitle(known.screen), known.screen, 0, known.tab};
    return of(goods);
}

PanelName GoodsSource::choose() const {
    if (!stage) return GivingPlace{screen, tab}.choose();
    CurrentPlay::tollgateMode = TOLLGATE_MODE::普通;
    if (stage > PlayerDataManager::Instance()->Player.Scene) return PanelName::TollgatePanel;
    CurrentPlay::CurrentLevel = stage;
    WSweepManager::OnShow(WSweepManager::Story);
    return screen;
}

// ---- For who has too little of something ----------------------------------------------------------------------------

// "": the page that opens shows them by itself
static std::string placeToTell(const GoodsSource& source, GoodsId goods) {
    const GivingPlace place{source.screen, source.tab};
    if (place == kGrowthPacks) return "成长礼包";
    if (place == kSmallPacks) return "天天礼包";
    if (source.screen == PanelName::HomeDisplayPanel) return hometown()->GetHomeBuildingData(*makerOf(goods)).curName;
    return source.stage ? source.name : "";
}

static void hideWindows() {
    auto ui = UIManagerBase::Instances();
    for (auto& [id, panel] : OrderedMap(ui->Panel))  // hiding one may open another
        if (ui->PanelOpen(id)) ui->HidePanel(id);
}

void ItemsManager::JudgePanel(GoodsId item) {
    using enum PanelName;
    MDebug::Log("前往指定界面");
    auto ui = UIManagerBase::Instances();
    if (item == int(AllItems::羁绊之核) && hasCoresInElite()) return sayTip("通关精英关卡获得!");
    const GoodsSource source = GoodsSource::forWhoLacks(item);
    if (!source.later.empty()) sayTip(source.later);
    if (source.screen == Null) return;
    if (const std::string place = placeToTell(source, item); !place.empty())
        sayTip(fillIn("去{0}看看，那里会有{1}", place, Lookups::GetItmeName(item)));
    if (item == kFragmentOfZhenglu) ui->HidePanel(HerosAdvance_Window);  // which asks for it
    if (!ui->JudgeWindow(source.screen)) hideWindows();                  // they would lie over the page
    auto hub = MainPanelManager::Instance();
    if (item == int(AllItems::荣誉币) && hub) return hub->InterfaceJump(source.choose());
    ui->OpenPanel(source.choose());
}
