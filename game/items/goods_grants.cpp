#include "game/items/goods_grants.h"

#include "engine/base/lists.h"
#include "engine/base/log.h"
#include "engine/base/settings_store.h"
#include "game/cards_skins/card_data_manager.h"
#include "game/core/data_manager.h"
#include "game/core/goods_kinds.h"
#include "game/core/mdebug.h"
#include "game/core/player_data_manager.h"
#include "game/gear/equipment_data_manager.h"
#include "game/gear/kyvex_data_manager.h"
#include "game/gear/power_gem_data_manager.h"
#include "game/gear/rune_data_manager.h"
#include "game/heroes/hero_exceptions.h"
#include "game/heroes/hero_ids.h"
#include "game/heroes/role_data_manager.h"
#include "game/items/backpack_manager.h"
#include "game/items/gift_data.h"
#include "game/items/gift_data_manager.h"
#include "game/items/item_data.h"
#include "game/items/items_manager.h"
#include "game/items/lookups.h"
#include "game/items/reward_window.h"
#include "game/shop_events/bundles.h"
#include "game/shop_events/pack_data.h"
#include "game/shop_events/value_packs.h"
#include "game/tasks/medal_data_manager.h"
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
static GoodsInfo give(const Shared<SkinPowerGemData>& gem, int count) {
    PowerGemDataManager::Instance()->AddPowerGemToPackage(gem);
    return {gem->ID, count, gem->Rarity};
}
static GoodsInfo give(const Shared<GiftData>& gift, int count) {
    GiftDataManager::Instance()->AddToPackage(gift);
    return {gift->ID, count, 0};
}

static void compareWithWorn(const Shared<EquipmentData>& piece) {
    MDebug::Log("检测装备_New");
    bool isBetter = false;
    EquipmentDataManager::CheckNewEqu(piece, isBetter);
}

template <class T>
std::vector<GoodsInfo> GoodsGrants::GetGoodsInfoList(const Rows<T>& Other, const std::vector<int>& OtherNum) {
    SettingsStore::Group together(settings());
    std::vector<GoodsInfo> given;
    for (size_t i = 0; i < Other.size(); i++) {
        given.push_back(give(Other[i], OtherNum.empty() ? 1 : OtherNum.at(i)));
        if constexpr (std::is_same_v<T, EquipmentData>) compareWithWorn(Other[i]);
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

// The shop's value packs come first. Those of the seasons aren't sold.
static constexpr int kFirstPack = int(AllItems::SS级角色奢华包), kFirstSeasonPack = int(AllItems::星甲勋章200);

static std::vector<GoodsInfo> openPack(int id) {
    if (id < kFirstSeasonPack) {
        const auto goods = AllValuePromotionManager::GetGiftGoods(id - kFirstPack);  // before he has what is in it
        AllValuePromotionManager::Instance()->BuyGift(id - kFirstPack);
        return goods;
    }
    std::vector<GoodsInfo> given;
    for (auto& box : DataManager::Instance()->giftBoxData) {
        if (box->ID != id) continue;
        for (size_t i = 0; i < box->Good.size(); i++) {
            const int goods = box->Good[i], count = box->GoodNum.at(i);
            if (goods == int(AllItems::勋章经验)) MedalDataManager::Instance()->AddMedalExp(count, false);
            else GoodsGrants::AddAllData(goods, count, kPackContents);
            given.emplace_back(goods, count, 1);
        }
    }
    if (id < int(AllItems::七日目标10积分)) return given;
    int points = id == int(AllItems::七日目标10积分) ? 10 : id == int(AllItems::七日目标30积分) ? 30 : 50;
    LogManager::QAnalyticsSendGainLog(int(AllItems::七日目标积分), points, 2);
    return given;
}

// What AddAllData was asked for
struct Grant {
    GoodsId id;
    int count;
    OUTPUTTYPE source;
    int quality;
    bool comparesGear;
};

template <class Make>
static std::vector<GoodsInfo> giveEach(int count, Make make) {
    std::vector<GoodsInfo> given;
    for (int i = 0; i < count; i++) given.push_back(give(make(), 1));
    return given;
}
static std::vector<GoodsInfo> giveItems(const Grant& asked) {
    if (asked.id == int(AllItems::玩家经验)) GoodsGrants::SetPlayData(asked.count, true);
    else ItemsManager::Instances()->AddItems(asked.id, asked.count, asked.source);
    return {{asked.id, asked.count, 1}};
}
static std::vector<GoodsInfo> giveHero(const Grant& asked) {
    int quality =
        HeroId::isLegend(asked.id) ? HeroData::kTopQuality : std::clamp(asked.quality, 1, HeroData::kTopQuality);
    auto heroes = RoleDataManager::Instance();
    const auto own = heroes->FindRoleInRolelist(asked.id);
    if (own && own->isOwn && own->Quality >= quality) return {give(heroes->CreateRole(asked.id, quality, 1), 1)};
    heroes->RoleActivation(asked.id, asked.count, quality);
    return {};
}
static std::vector<GoodsInfo> giveLook(const Grant& asked) {
    RoleDataManager::Instance()->BuySkin(asked.id);
    return {};
}
static std::vector<GoodsInfo> giveEquipment(const Grant& asked) {
    std::vector<GoodsInfo> given;
    for (int i = 0; i < asked.count; i++) {
        auto piece = EquipmentDataManager::CreateEquipment(asked.id, 1, true);
        given.push_back(give(piece, 1));
        if (asked.comparesGear) compareWithWorn(piece);
    }
    return given;
}
static std::vector<GoodsInfo> giveRunes(const Grant& asked) {
    return giveEach(asked.count, [&] { return RuneDataManager::CreateRune(asked.id, 1); });
}
static std::vector<GoodsInfo> giveCards(const Grant& asked) {
    return giveEach(asked.count,
                    [&] { return CardDataManager::CreateCard(asked.id, std::clamp(asked.quality, 1, 6), true); });
}
static std::vector<GoodsInfo> giveBoxes(const Grant& asked) {
    return giveEach(asked.count, [&] { return GiftDataManager::Instance()->CreateGiftData(asked.id); });
}
static std::vector<GoodsInfo> giveDevices(const Grant& asked) {
    return giveEach(asked.count, [&] {
        return KyvexDataManager::CreateKyvexSpecified(asked.id, std::clamp(asked.quality, 1, 5), true);
    });
}
static std::vector<GoodsInfo> giveGems(const Grant& asked) {
    return giveEach(asked.count, [&] { return PowerGemDataManager::CreateNewPowerGem(asked.id); });
}

static bool hasName(GoodsId id) { return !Lookups::GetItmeName(id).empty(); }

struct KindOfGrant {
    GoodsKind kind;
    bool (*exists)(GoodsId);
    std::vector<GoodsInfo> (*give)(const Grant&);
};
static constexpr KindOfGrant kGrants[]{
    {GoodsKind::Item, hasName, giveItems},
    {GoodsKind::Fragment, hasName, giveItems},
    {GoodsKind::Rune, hasName, giveRunes},
    {GoodsKind::Card, hasName, giveCards},
    {GoodsKind::GiftBox, hasName, giveBoxes},
    {GoodsKind::Hero, hasName, giveHero},
    {GoodsKind::Skin, hasName, giveLook},
    {GoodsKind::Equipment, hasName, giveEquipment},
    {GoodsKind::Device, hasName, giveDevices},
    {GoodsKind::PowerGem, hasName, giveGems},
    {GoodsKind::Pack, hasName, [](const Grant& asked) { return openPack(asked.id); }},
    {GoodsKind::Bundle, Bundles::Exists, [](const Grant& asked) { return Bundles::Open(asked.id); }},
};

static const KindOfGrant* grantOf(GoodsId id) {
    auto kind = std::ranges::find(kGrants, kindOf(id), &KindOfGrant::kind);
    return kind == std::end(kGrants) || !kind->exists(id) ? nullptr : kind;
}
static const char* whyNot(GoodsId id, int count) {  // none: they can be given
    DataManager::Instance()->LoadNow();             // the publisher may give something while the game still loads
    const GoodsFamily family = familyOf(id);
    if (!grantOf(id)) return "there are no such goods";
    if (count < family.least) return "too few";
    if (count > family.most) return "too many at once";
    if (count < 0 && ItemsManager::Instances()->GetItems(id) < -double(count)) return "there are too few to take";
    return nullptr;
}
bool GoodsGrants::CanGive(GoodsId ID, int Num) { return !whyNot(ID, Num); }

static bool isRefused(GoodsId id, int count) {
    auto reason = whyNot(id, count);
    if (reason) logError(fillIn("goods {0} x {1} can't be given: {2}", int(id), count, reason));
    return reason;
}

bool GoodsGrants::CanSell(const std::vector<GoodsInfo>& goods) {
    if (std::ranges::none_of(goods, [](auto& one) { return isRefused(one.Type, one.Num); })) return true;
    sayTip("货架上出了点问题，这次买不了，什么也没有花掉");
    return false;
}

std::vector<GoodsInfo> GoodsGrants::AddAllData(GoodsId ID, int Num, OUTPUTTYPE type, int Quality, bool checkEqu) {
    if (isRefused(ID, Num)) return {};
    SettingsStore::Group together(settings());
    std::vector<GoodsInfo> given = grantOf(ID)->give({ID, Num, type, Quality, checkEqu});
    MDebug::Log("兑换" + textOf(int(ID)) + "成功");
    return given;
}

void GoodsGrants::AddTo(std::vector<GoodsInfo>& all, const std::vector<GoodsInfo>& more) {
    for (auto& one : more) {
        auto equal = std::ranges::find_if(
            all, [&](auto& other) { return other.Type == one.Type && other.Quality == one.Quality; });
        if (equal == all.end()) all.push_back(one);
        else equal->Num += one.Num;
    }
}

void GoodsGrants::AddAllData(const std::vector<GoodsInfo>& goods, OUTPUTTYPE type) {
    SettingsStore::Group together(settings());
    for (auto& one : goods) AddAllData(one.Type, one.Num, type);
    std::vector<GoodsInfo> given;
    AddTo(given, goods);
    SetGetWindowUI(given);
}

// ---- Gift boxes ----------------------------------------------------------------------------------------------------

static std::vector<GoodsInfo> takeOutOf(const GiftData& gift) {
    auto boxes = GiftDataManager::Instance();
    auto give = [](const std::vector<GoodsInfo>& goods) {
        for (auto& one : goods) GoodsGrants::AddAllData(one.Type, one.Num);
        return goods;
    };
    switch (GiftKind(gift.Tag)) {
        case GiftKind::Equipment: return GoodsGrants::GetGoodsInfoList(boxes->CreateEquipmentGift(gift.ID));
        case GiftKind::Devices: return GoodsGrants::GetGoodsInfoList(boxes->CreateKyvexGift(gift.ID));
        case GiftKind::Cards: return GoodsGrants::GetGoodsInfoList(boxes->CreateCardGift(gift.ID));
        case GiftKind::Runes: return GoodsGrants::GetGoodsInfoList(boxes->CreateRuneGift(gift.ID));
        case GiftKind::Special: return give(boxes->GetSunzhuohongAward());
        case GiftKind::Goods: return give(boxes->GetYingcheGift(gift.ID));
        case GiftKind::Capsule: return give(boxes->GetCapsuleGift(gift.ID));
        case GiftKind::LuckyBag: return give(boxes->GetLuckyBagGift(gift.ID));
        default: return {};
    }
}

bool GoodsGrants::OpenGiftBox(const Shared<GiftData>& box, int most) {
    Shared<GiftData> gift = box;  // outlives its place in the list
    const bool isSpecial = GiftKind(gift->Tag) == GiftKind::Special;
    auto boxes = GiftDataManager::Instance();
    auto hasRoom = [] { return DataManager::Instance()->getUsedPackageGrids() < DataManager::kPackageGrids; };
    if (!contains(boxes->GiftList, gift) || (isSpecial && BackpackManager::GetSunZHTodayOpen())) return false;
    if (!hasRoom()) {
        sayTip("背包空间不足，请及时清理！");
        return false;
    }
    SettingsStore::Group together(settings());
    std::vector<GoodsInfo> given;
    for (int i = 0; i < most && contains(boxes->GiftList, gift) && hasRoom(); i++) {
        const auto goods = takeOutOf(*gift);
        if (goods.empty()) break;
        AddTo(given, goods);
        if (isSpecial) {
            BackpackManager::SaveSunZHTodayOpen();
            break;
        }
        boxes->RemoveFromPackage(gift);
    }
    if (given.empty()) {
        sayTip("打开出错!");
        return false;
    }
    for (size_t i = 0; i < given.size(); i += GetGoodsWindowManager::kMost)  // one window after the other
        SetGetWindowUI(
            {given.begin() + long(i), given.begin() + long(std::min(i + GetGoodsWindowManager::kMost, given.size()))});
    return true;
}

// ---- The reward window, which only shows ---------------------------------------------------------------------------

void GoodsGrants::SetGetWindowUI(const std::vector<GoodsInfo>& goods, Action<> onClose) {
    if (goods.empty()) return MDebug::Log("物品表空");
    UIManagerBase::Instances()->OpenPanel<GetGoodsWindowManager>(goods, onClose);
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
    SettingsStore::Group together(settings());
    auto player = PlayerDataManager::Instance();
    player->AddExp(ExpData, send);
    while (player->IsExpEnough()) {
        if (!player->CanLevelIncreased()) return MDebug::Log("玩家达到最大等级");
        player->LevelUp(send);
    }
}
