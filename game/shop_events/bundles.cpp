#include "game/shop_events/bundles.h"

#include "engine/base/lists.h"
#include "engine/base/text.h"
#include "game/cards_skins/skin_month_card.h"
#include "game/core/player_prefs.h"
#include "game/core/time_data_manager.h"
#include "game/flow/fight_team.h"
#include "game/flow/goods_grants.h"
#include "game/flow/main_panel.h"
#include "game/heroes/hero_ids.h"
#include "game/heroes/role_data_manager.h"
#include "game/shop_events/daily_packs.h"
#include "game/shop_events/gift_record.h"
#include "game/shop_events/hero_packs.h"
#include "game/tasks/medal_data_manager.h"

namespace {
using Goods = std::vector<GoodsInfo>;

void add(Goods& given, GoodsId id, int count) {
    GoodsGrants::AddAllData(id, count, kPackContents);
    given.emplace_back(id, count, 1);
}

// ---- Heroes. Who has one already gets his fragments.

void unlock(Goods& given, int id, int quality) {  // for what composing him would have taken
    int fragments = 0;
    for (int step = 1; step <= quality; step++) fragments += RoleDataManager::getRoleQualityData(step)->Need;
    Bundles::Unlock(given, id, quality, fragments);
}

void gatherFriends(Goods& given) {
    constexpr int kLeader = 5016;
    for (int id : {kLeader, 5017, 5015}) unlock(given, id, 4);
    MainPanelManager::SetTutorial("FirstCG", 2);
    auto team = FightTeam::Instance();
    auto leader = RoleDataManager::Instance()->FindRoleInRolelist(kLeader);
    if (!contains(team->ToPlayRole, leader)) team->ChangeToPlayList(0, leader, false);
}

void giveLastForm(Goods& given) {
    constexpr int kLastForm = 5140, kSteps = 5;
    MPlayerPrefs::SetInt("yingchefinalgift", 1);
    auto heroes = RoleDataManager::Instance();
    auto hero = heroes->FindRoleInRolelist(HeroId::瑛澈);
    int place = indexOf(hero->skins, kLastForm);
    heroes->BuySkin(*hero, place);
    for (int i = 0; i < kSteps; i++) heroes->SkinQualityUp(*hero, place);
    given.emplace_back(kLastForm, 1, 1);
}

// ---- Passes and further cards. Their own screens aren't there yet; each finds here what it begins with, in its own
// place in the save.

void startMembersCard() { MPlayerPrefs::SetString("membersGift", TimeDataManager::NowTime().dayText()); }

// The party's text has six parts; the last one says how many packs were had on which day.
void countPartyPack(size_t pack) {
    constexpr const char* kParty = "2023FiveAnniversaryData";
    auto parts = split(MPlayerPrefs::GetString(kParty), "|");
    parts.resize(6);
    auto packs = split(parts[5], ",");
    if (packs.size() != 3) packs = {TimeDataManager::NowTime().text(), "0", "0"};
    packs[pack] = textOf(readInt(packs[pack], 0) + 1);
    parts[5] = join(packs, ",");
    MPlayerPrefs::SetString(kParty, join(parts, "|"));
}

// ---- What is in which

void giveSmallPack(Goods& given, int row) {
    for (auto& goods : SmallChargingManager::SmallChargeGoods(row)) add(given, goods.Type, goods.Num);
}

struct Bundle {
    std::vector<std::pair<int, int>> goods;  // id, count
    std::function<void(Goods& given)> further;
};
const std::map<int, Bundle>& bundles() {
    static const std::map<int, Bundle> all{
        {90001, {{{1, 200}}, [](Goods&) { GiftRecord::SetBuyDate(0); }}},
        {90002, {{{1, 300}}, [](Goods&) { GiftRecord::SetBuyDate(1); }}},
        {90008, {{}, gatherFriends}},
        {90012, {{{7, 200}, {8, 200}, {18, 200}, {19, 200}}, {}}},
        {90013, {{}, [](Goods& given) { giveSmallPack(given, 0); }}},
        {90014, {{}, [](Goods& given) { giveSmallPack(given, 1); }}},
        {90015, {{}, [](Goods& given) { giveSmallPack(given, 2); }}},
        {90017, {{}, [](Goods& given) { unlock(given, 5010, 2); }}},
        {90018, {{{16, 1}, {2, 300000}}, {}}},
        {90019, {{{15, 1}, {8, 80}}, {}}},
        {90033, {{}, [](Goods& given) { giveSmallPack(given, 3); }}},
        {90034, {{}, [](Goods&) { RoleDataManager::Instance()->RoleActivation(5036, 1, 1); }}},
        {90037, {{{1, 300}}, [](Goods&) { startMembersCard(); }}},
        {90038, {{{1, 300}}, [](Goods&) { SkinMonthCard::PaySuccess(); }}},
        {90040, {{{88, 15}}, {}}},
        {90041, {{{24, 200}}, [](Goods&) { IOSLegendMemberGift::SaveBuy(); }}},
        {90042, {{{2032, 20000}}, giveLastForm}},
        {90043, {{{24, 40}, {1, 500}}, [](Goods&) { countPartyPack(2); }}},
        {90044, {{{2176, 10}, {2055, 10}, {2032, 2000}}, [](Goods&) { countPartyPack(1); }}},
        {90045, {{}, [](Goods& given) { given = JingHuanGiftDataManager::BuyChengjunGift(); }}},
        {90046, {{}, [](Goods& given) { given = JingHuanGiftDataManager::BuyJinghuanGift(); }}},
        {90047, {{}, [](Goods& given) { given = JingHuanGiftDataManager::BtnOfBuyBrotherGift(); }}},
        {90048, {{}, [](Goods&) { RoleDataManager::Instance()->RoleActivation(HeroId::骥晗, 1, 1); }}},
        {90049, {{}, [](Goods& given) { given = MedalDataManager::Instance()->NormalAdvance(); }}},
        {90050, {{}, [](Goods& given) { given = MedalDataManager::Instance()->SuperAdvance(); }}},
        {90051, {{}, [](Goods& given) { given = MedalDataManager::Instance()->SuperAdvance(); }}},
        {90052, {{{110, 1}, {108, 2}}, {}}},
        {90053, {{{110, 10}, {108, 22}}, {}}},
        {90054, {{{110, 50}, {108, 120}}, {}}},
        {90055, {{{110, 50}, {108, 120}}, {}}},
        {90056, {{}, [](Goods& given) { giveSmallPack(given, 4); }}},
        {90057, {{}, [](Goods& given) { giveSmallPack(given, 5); }}},
        {90058, {{{2198, 10}, {2067, 10}, {2032, 2000}}, [](Goods&) { countPartyPack(1); }}},
        {90060, {{{2201, 20}, {2032, 500}}, [](Goods&) { countPartyPack(1); }}},
        {90061, {{{2207, 30}, {2032, 2000}}, [](Goods&) { countPartyPack(1); }}}};
    return all;
}
}

void Bundles::Add(Goods& given, GoodsId id, int count) { add(given, id, count); }
bool Bundles::Unlock(Goods& given, int hero, int quality, int fragments) {
    auto heroes = RoleDataManager::Instance();
    const bool isNew = !heroes->IsOwnRole(hero);
    if (isNew) heroes->RoleActivation(hero, 1, quality);
    else add(given, heroes->FindRoleInRolelist(hero)->DebrisID, fragments);
    return isNew;
}

bool Bundles::Exists(GoodsId id) { return bundles().contains(id); }

std::vector<GoodsInfo> Bundles::Open(GoodsId id) {
    auto& bundle = bundles().at(id);
    Goods given;
    for (auto& [goods, count] : bundle.goods) add(given, goods, count);
    if (bundle.further) bundle.further(given);
    return given;
}
