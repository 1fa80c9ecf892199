#include "game/flow/goods_grants.h"

#include "engine/base/lists.h"
#include "engine/base/log.h"
#include "engine/base/settings_store.h"
#include "game/cards_skins/card_data_manager.h"
#include "game/core/data_manager.h"
#include "game/core/mdebug.h"
#include "game/core/player_data_manager.h"
#include "game/flow/hero_exceptions.h"
#include "game/flow/lookups.h"
#include "game/gear/equipment_data_manager.h"
#include "game/gear/kyvex_data_manager.h"
#include "game/gear/rune_data_manager.h"
#include "game/heroes/role_data_manager.h"
#include "game/items/gift_data.h"
#include "game/items/gift_data_manager.h"
#include "game/items/item_data.h"
#include "game/items/items_manager.h"
#include "game/items/reward_window.h"
#include "game/shop_events/pack_data.h"
#include "game/shop_events/value_packs.h"
#include "game/ui/tips_window.h"
#include "game/ui/ui_manager.h"

// ---- Things that exist ---------------------------------------------------------------------------------------------

static GoodsInfo give(const Shared<HeroData>& hero, int) {
    auto heroes = RoleDataManager::Instance();
    if (!heroes->CheckRoleOwnOrNot(*hero)) {
        heroes->RoleActivation(*hero, true);
        return {hero->RoleID, 1, hero->Quality};
    }
    int fragments = HeroExceptions::RoleDebrisOfQuality.at(hero->Quality);
    ItemsManager::Instances()->AddItems(hero->DebrisID, fragments);
    return {hero->DebrisID, fragments, 0};
}
static GoodsInfo give(const Shared<ItemData>& item, int count) {
    ItemsManager::Instances()->AddItems(item->ItemID, count);
    return {item->ItemID, count, 0};
}
static GoodsInfo give(const Shared<EquipmentData>& piece, int count) {
    EquipmentDataManager::Instance()->AddToPackage(piece);
    return {piece->ID, count, piece->Quality};
}
static GoodsInfo give(const Shared<KyvexsData>& device, int count) {
    KyvexDataManager::Instance()->Add(device);
    return {device->ID, count, device->Quality};
}
static GoodsInfo give(const Shared<CardData>& card, int count) {
    CardDataManager::Instance()->AddCardToPackage(card);
    return {card->id, count, card->Quality};
}
static GoodsInfo give(const Shared<RunesData>& rune, int count) {
    RuneDataManager::Instance()->AddToPackage(rune);
    return {rune->ID, count, rune->Quality};
}
static GoodsInfo give(const Shared<GiftData>& gift, int count) {
    GiftDataManager::Instance()->AddToPackage(gift);
    return {gift->ID, count, 0};
}

template <class T>
std::vector<GoodsInfo> GoodsGrants::GetGoodsInfoList(const Rows<T>& Other, const std::vector<int>& OtherNum) {
    SettingsStore::Group together(settings());
    std::vector<GoodsInfo> given;
    for (size_t i = 0; i < Other.size(); i++) {
        given.push_back(give(Other[i], OtherNum.empty() ? 1 : OtherNum.at(i)));
        if constexpr (std::is_same_v<T, EquipmentData>) CheckEqu(Other[i]);
    }
    return given;
}
template std::vector<GoodsInfo> GoodsGrants::GetGoodsInfoList(const Rows<HeroData>&, const std::vector<int>&);
template std::vector<GoodsInfo> GoodsGrants::GetGoodsInfoList(const Rows<ItemData>&, const std::vector<int>&);
template std::vector<GoodsInfo> GoodsGrants::GetGoodsInfoList(const Rows<EquipmentData>&, const std::vector<int>&);
template std::vector<GoodsInfo> GoodsGrants::GetGoodsInfoList(const Rows<KyvexsData>&, const std::vector<int>&);
template std::vector<GoodsInfo> GoodsGrants::GetGoodsInfoList(const Rows<CardData>&, const std::vector<int>&);
template std::vector<GoodsInfo> GoodsGrants::GetGoodsInfoList(const Rows<RunesData>&, const std::vector<int>&);
template std::vector<GoodsInfo> GoodsGrants::GetGoodsInfoList(const Rows<GiftData>&, const std::vector<int>&);

// ---- Any goods, by their id ----------------------------------------------------------------------------------------

static std::vector<GoodsInfo> openPack(int id) {
    struct Pack {
        int id, number;
        bool showsFirst;  // what it says is in it before the player has it
    };
    static constexpr Pack packs[] = {{7001, 0},  {7002, 1, true},  {7003, 2},        {7004, 3},
                                     {7011, 10}, {7014, 13, true}, {7015, 14, true}, {7016, 15}};
    for (auto& pack : packs) {
        if (pack.id != id) continue;
        auto shown = AllValuePromotionManager::GetGiftGoods(pack.number);
        AllValuePromotionManager::Instance()->BuyGift(pack.number);
        return pack.showsFirst ? shown : AllValuePromotionManager::GetGiftGoods(pack.number);
    }
    switch (id) {  // the medal pass gives this experience itself
        case 7017: return {{int(AllItems::勋章经验), 200, 1}};
        case 7018: return {{int(AllItems::勋章经验), 600, 1}};
        case 7019: return {{int(AllItems::勋章经验), 1000, 1}};
    }
    std::vector<GoodsInfo> given;
    if (id < 7020) return given;
    for (auto& box : DataManager::Instance()->giftBoxData) {
        if (box->ID != id) continue;
        for (size_t i = 0; i < box->Good.size(); i++) {
            GoodsGrants::AddAllData(box->Good[i], box->GoodNum.at(i), kPackContents);
            given.emplace_back(box->Good[i], box->GoodNum[i], 1);
        }
    }
    LogManager::QAnalyticsSendGainLog(int(AllItems::七日目标积分), id == 7020 ? 10 : id == 7021 ? 30 : 50, 2);
    return given;
}

static constexpr int kMostSingles = 1000;  // of goods that are an entry each; more can only be a mistake
static constexpr int kHighestLevel = 80;   // of a hero

std::vector<GoodsInfo> GoodsGrants::AddAllData(GoodsId ID, int Num, OUTPUTTYPE type, int Quality, bool checkEqu) {
    DataManager::Instance()->LoadNow();  // the publisher may give something while the game still loads
    auto among = [&](int first, int last) { return ID >= first && ID <= last; };
    auto refuse = [&](const char* why) {
        logError(fillIn("goods {0} x {1} can't be given: {2}", int(ID), Num, why));
        return std::vector<GoodsInfo>();
    };
    bool isCounted = among(1, 1000) || among(2001, 3000), isSingle = !isCounted && !among(5001, 6000) && ID <= 7000;
    if (ID <= 0 || ID > 7022 || Lookups::GetItmeName(ID).empty()) return refuse("there are no such goods");
    if (isCounted && Num < 0 && ItemsManager::Instances()->GetItems(ID) < -double(Num))
        return refuse("there are too few to take");
    if (isSingle && Num > kMostSingles) return refuse("too many at once");
    if (among(5001, 5100) && Num > kHighestLevel) return refuse("no hero has such a level");
    if ((isSingle || among(5001, 5100)) && Num < 1) return refuse("the number must be above 0");

    SettingsStore::Group together(settings());
    std::vector<GoodsInfo> given;
    auto each = [&](auto make) {
        for (int i = 0; i < Num; i++) given.push_back(give(make(), 1));
    };
    if (isCounted) {
        ItemsManager::Instances()->AddItems(ID, Num, type);
        given.emplace_back(ID, Num, 1);
    } else if (among(1001, 2000)) {
        each([&] { return RuneDataManager::CreateRune(ID, 1); });
    } else if (among(3001, 4000)) {
        each([&] { return CardDataManager::CreateCard(ID, std::clamp(Quality, 1, 6), true); });
    } else if (among(4001, 5000)) {
        each([&] { return GiftDataManager::Instance()->CreateGiftData(ID); });
    } else if (among(5001, 5100)) {
        bool isLegend = ID == 5045 || ID == 5046 || ID == 5052;
        RoleDataManager::Instance()->RoleActivation(ID, Num, isLegend ? 6 : std::clamp(Quality, 1, 6));
    } else if (among(5101, 6000)) {
        RoleDataManager::Instance()->BuySkin(ID);
    } else if (among(6001, 6500)) {
        for (int i = 0; i < Num; i++) {
            auto piece = EquipmentDataManager::CreateEquipment(ID, 1, true);
            given.push_back(give(piece, 1));
            if (checkEqu) CheckEqu(piece);
        }
    } else if (among(6501, 7000)) {
        each([&] { return KyvexDataManager::CreateKyvexSpecified(ID, std::clamp(Quality, 1, 5), true); });
    } else {
        given = openPack(ID);
    }
    MDebug::Log("兑换" + textOf(int(ID)) + "成功");
    return given;
}

void GoodsGrants::AddAllData(const std::vector<GoodsInfo>& goods) {
    SettingsStore::Group together(settings());
    for (auto& one : goods) AddAllData(one.Type, one.Num);
    SetGetWindowUI(goods);
}

void GoodsGrants::CheckEqu(const Shared<EquipmentData>& newEqu) {
    MDebug::Log("检测装备_New");
    bool isBetter = false;
    EquipmentDataManager::CheckNewEqu(newEqu, isBetter);
}

// ---- Gift boxes ----------------------------------------------------------------------------------------------------

bool GoodsGrants::OpenGiftBox(const Shared<GiftData>& box) {
    constexpr int kRoom = 500;
    Shared<GiftData> gift = box;  // outlives its place in the list
    auto boxes = GiftDataManager::Instance();
    auto& held = boxes->GiftList;
    if (!contains(held, gift)) return false;
    if (DataManager::Instance()->getUsedPackageGrids() >= kRoom) {
        TipsWindow::Instance()->CreatTips("背包空间不足，请及时清理！");
        return false;
    }
    SettingsStore::Group together(settings());
    std::vector<GoodsInfo> given;
    auto giveGoods = [&](const std::vector<GoodsInfo>& goods) {
        for (auto& one : goods) AddAllData(one.Type, one.Num);
        given = goods;
    };
    switch (GiftKind(gift->Tag)) {
        case GiftKind::Equipment: given = GetGoodsInfoList(boxes->CreateEquipmentGift(gift->ID)); break;
        case GiftKind::Devices: given = GetGoodsInfoList(boxes->CreateKyvexGift(gift->ID)); break;
        case GiftKind::Cards: given = GetGoodsInfoList(boxes->CreateCardGift(gift->ID)); break;
        case GiftKind::Runes: given = GetGoodsInfoList(boxes->CreateRuneGift(gift->ID)); break;
        case GiftKind::Special: giveGoods(boxes->GetSunzhuohongAward()); break;
        case GiftKind::Goods: giveGoods(boxes->GetYingcheGift(gift->ID)); break;
        case GiftKind::Capsule: giveGoods(boxes->GetCapsuleGift(gift->ID)); break;
        case GiftKind::LuckyBag: giveGoods(boxes->GetLuckyBagGift(gift->ID)); break;
        default: return false;
    }
    if (given.empty()) {
        TipsWindow::Instance()->CreatTips("打开出错!");
        return false;
    }
    if (gift->Tag != int(GiftKind::Special)) boxes->RemoveFromPackage(gift);
    SetGetWindowUI(given);
    return true;
}

// ---- The reward window, which only shows ---------------------------------------------------------------------------

void GoodsGrants::SetGetWindowUI(const std::vector<GoodsInfo>& goods, Action<> onClose) {
    if (goods.empty()) return MDebug::Log("物品表空");
    GetGoodsWindowManager::OnShow(goods, onClose);
    UIManagerBase::Instances()->OpenPanel(PanelName::ReceiveReward_Window);
}
void GoodsGrants::SetGetWindowUI(const std::vector<int>& Items, const std::vector<int>& Num,
                                 const std::vector<int>& Quality, Action<> onClose) {
    std::vector<GoodsInfo> goods;
    for (size_t i = 0; i < Items.size(); i++)
        goods.emplace_back(Items[i], Num.at(i), Quality.empty() ? 0 : Quality.at(i));
    SetGetWindowUI(goods, onClose);
}
void GoodsGrants::SetGetWindowUI(GoodsId ItemsId, int Num, int Quality, Action<> onClose) {
    SetGetWindowUI(std::vector{GoodsInfo(ItemsId, Num, Quality)}, onClose);
}

// ---- Experience ----------------------------------------------------------------------------------------------------

void GoodsGrants::SetPlayData(int ExpData, bool send) {
    auto player = PlayerDataManager::Instance();
    player->AddExp(ExpData, send);
    while (player->IsExpEnough()) {
        if (!player->CanLevelIncreased()) return MDebug::Log("玩家达到最大等级");
        player->LevelUp(send);
    }
}
