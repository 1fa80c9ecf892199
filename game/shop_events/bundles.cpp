/*
 * Opens a bundle by its id and hands out its contents from up to three sources, in this order: the
 * goods of the Bundle table, those of a small charging pack, and a function from furtherGifts()
 * for what a table cannot say. What goes through add() is granted and entered in one list, which
 * Open() returns for the reward window. Exists() asks the same three sources without giving
 * anything, while Listed() knows the table alone.
 */
#include "game/shop_events/bundles.h"

#include "engine/base/lists.h"
#include "engine/base/text.h"
#include "game/cards_skins/skin_month_card.h"
#include "game/core/player_prefs.h"
#include "game/core/table_reader.h"
#include "game/core/time_data_manager.h"
#include "game/events/anniversary_center_manager.h"
#include "game/flow/main_panel.h"
#include "game/heroes/fight_team.h"
#include "game/heroes/hero_ids.h"
#include "game/heroes/role_data_manager.h"
#include "game/items/goods_grants.h"
#include "game/shop_events/daily_packs.h"
#include "game/shop_events/gift_record.h"
#include "game/shop_events/hero_packs.h"
#include "game/shop_events/pack_data.h"
#include "game/tasks/medal_data_manager.h"

namespace {
using Goods = std::vector<GoodsInfo>;

// Granting and entering go together, so that the list does not drift from what was given.
void add(Goods& given, GoodsId id, int count) {
    GoodsGrants::AddAllData(id, count, kPackContents);
    given.emplace_back(id, count, 1);
}

// ---- Heroes. Who has one already gets his fragments.

void unlock(Goods& given, int id, int quality) {  // for what composing him would have taken
    int fragments = 0;
    // Sums the fragments of every step up to quality: with needs of 10, 20, 30 and 40, quality 4
    // comes to 100 and quality 2 to 30.
    for (int step = 1; step <= quality; step++) fragments += RoleDataManager::getRoleQualityData(step)->Need;
    Bundles::Unlock(given, id, quality, fragments);
}

void gatherFriends(Goods& given) {
    constexpr int kLeader = 5016;
    // The heroes come first, as the leader is looked up in the role list further down to join the
    // team.
    for (int id : {kLeader, 5017, 5015}) unlock(given, id, 4);
    MainPanelManager::SetTutorial("FirstCG", 2);
    auto team = FightTeam::Instance();
    auto leader = RoleDataManager::Instance()->FindRoleInRolelist(kLeader);
    // A leader who already plays keeps his place, and the team stays as it is.
    if (!contains(team->ToPlayRole, leader)) team->ChangeToPlayList(0, leader, false);
}

void giveLastForm(Goods& given) {
    YingcheFinalGiftPanel::giveLastForm();
    // Entered by hand, since add() would also hand it out through AddAllData.
    given.emplace_back(HeroId::瑛澈无色, 1, 1);
}

// A pass of older games. No screen asks for it any more, but who is sent one has his day kept.
void keepMembersCard() { MPlayerPrefs::SetString("membersGift", TimeDataManager::NowTime().dayText()); }

// ---- What is in which

int smallPackOf(GoodsId id) { return indexOf(SmallChargingManager::itemIds, AllItems(int(id))); }

// What comes besides the goods that are listed in the table
using Further = std::function<void(Goods& given)>;
// Built at the first call. Open() runs these functions after the listed goods are given: some add
// to given, some leave it alone, and those that assign to it replace the entries made so far but
// take back no goods.
const std::map<GoodsId, Further>& furtherGifts() {
    static const std::map<GoodsId, Further> all{
        {AllItems::钻石月卡, [](Goods&) { GiftRecord::SetBuyDate(0); }},
        {AllItems::碎片月卡, [](Goods&) { GiftRecord::SetBuyDate(1); }},
        {AllItems::伙伴集结礼包, gatherFriends},
        {AllItems::新伙伴礼包, [](Goods& given) { unlock(given, 5010, 2); }},
        {AllItems::传奇伙伴礼包, [](Goods&) { RoleDataManager::Instance()->RoleActivation(5036, 1, 1); }},
        {AllItems::会员月卡, [](Goods&) { keepMembersCard(); }},
        {AllItems::皮肤月卡, [](Goods&) { SkinMonthCard::PaySuccess(); }},
        {AllItems::会员礼包, [](Goods&) { IOSLegendMemberGift::SaveBuy(); }},
        {AllItems::瑛澈终极礼包, giveLastForm},
        {AllItems::周年选择器礼包, [](Goods&) { AnniversaryCenterManager::CountPack(1); }},
        {AllItems::周年特惠礼包1, [](Goods&) { AnniversaryCenterManager::CountPack(0); }},
        {AllItems::承钧礼包, [](Goods& given) { given = JingHuanGiftDataManager::BuyChengjunGift(); }},
        {AllItems::景桓礼包, [](Goods& given) { given = JingHuanGiftDataManager::BuyJinghuanGift(); }},
        {AllItems::兄弟礼包, [](Goods& given) { given = JingHuanGiftDataManager::BtnOfBuyBrotherGift(); }},
        {AllItems::骥晗礼包, [](Goods&) { RoleDataManager::Instance()->RoleActivation(HeroId::骥晗, 1, 1); }},
        {AllItems::至臻星甲勋章, [](Goods& given) { given = MedalDataManager::Instance()->NormalAdvance(); }},
        {AllItems::传奇星甲勋章, [](Goods& given) { given = MedalDataManager::Instance()->SuperAdvance(); }},
        {AllItems::优惠传奇星甲勋章, [](Goods& given) { given = MedalDataManager::Instance()->SuperAdvance(); }},
        {AllItems::周年特惠礼包2, [](Goods&) { AnniversaryCenterManager::CountPack(0); }},
        {AllItems::周年特惠礼包3, [](Goods&) { AnniversaryCenterManager::CountPack(0); }},
        {AllItems::周年特惠礼包4, [](Goods&) { AnniversaryCenterManager::CountPack(0); }}};
    return all;
}
const LateTable<KeyedRows<BundleData>>& bundles() {
    static const LateTable<KeyedRows<BundleData>> all{"Bundle"};
    return all;
}
}

void Bundles::Add(Goods& given, GoodsId id, int count) { add(given, id, count); }
bool Bundles::Unlock(Goods& given, int hero, int quality, int fragments) {
    auto heroes = RoleDataManager::Instance();
    // Asked before anything is given, as the answer would change once he is activated. The
    // fragments for an owned hero go through add(), and so into the list.
    const bool isNew = !heroes->IsOwnRole(hero);
    if (isNew) heroes->RoleActivation(hero, 1, quality);
    else add(given, heroes->FindRoleInRolelist(hero)->DebrisID, fragments);
    return isNew;
}

bool Bundles::Exists(GoodsId id) {
    return bundles()->contains(id) || furtherGifts().contains(id) || smallPackOf(id) >= 0;
}

// An id without a row gives an empty list. What a small pack or furtherGifts() would add is not in
// it.
std::vector<GoodsInfo> Bundles::Listed(GoodsId id) {
    auto row = bundles()[id];
    return row ? goodsListed(row->Good, row->GoodNum) : Goods();
}

std::vector<GoodsInfo> Bundles::Open(GoodsId id) {
    Goods given;
    for (auto& goods : Listed(id)) add(given, goods.Type, goods.Num);
    // 0 is the first pack, so the test is for >= 0 and not for truth.
    if (int pack = smallPackOf(id); pack >= 0)
        for (auto& goods : SmallChargingManager::SmallChargeGoods(pack)) add(given, goods.Type, goods.Num);
    if (auto further = furtherGifts().find(id); further != furtherGifts().end()) further->second(given);
    return given;
}
