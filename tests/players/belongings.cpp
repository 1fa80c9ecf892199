#include "tests/players/belongings.h"

#include <map>
#include <set>

#include "engine/base/lists.h"
#include "engine/base/text.h"
#include "game/battle/skills/skill_data.h"
#include "game/cards_skins/card_data_manager.h"
#include "game/cards_skins/skin_draw.h"
#include "game/cards_skins/skin_month_card.h"
#include "game/cards_skins/skin_offers.h"
#include "game/core/player_data_manager.h"
#include "game/core/player_prefs.h"
#include "game/core/save_data_manager.h"
#include "game/core/time_data_manager.h"
#include "game/events/anniversary_center_manager.h"
#include "game/events/daily_wish.h"
#include "game/events/festival_center.h"
#include "game/events/lucky_draw.h"
#include "game/events/new_year_diamond_return_manager.h"
#include "game/events/new_year_lucky_bag.h"
#include "game/events/red_package.h"
#include "game/events/rotary_lottery.h"
#include "game/gear/equipment_data_manager.h"
#include "game/gear/kyvex_data_manager.h"
#include "game/gear/power_gem_data_manager.h"
#include "game/gear/rune_data_manager.h"
#include "game/guild/union_goods.h"
#include "game/guild/union_manager.h"
#include "game/guild/union_tasks.h"
#include "game/heroes/role_data_manager.h"
#include "game/hometown/airport_data.h"
#include "game/hometown/airport_missions.h"
#include "game/hometown/hometown_data_manager.h"
#include "game/items/gift_data.h"
#include "game/items/gift_data_manager.h"
#include "game/items/item_data.h"
#include "game/items/item_data_manager.h"
#include "game/items/items_manager.h"
#include "game/legends/capsule_form.h"
#include "game/legends/epic_mission_manager.h"
#include "game/legends/jihan_legend_data_manager.h"
#include "game/legends/legend_data.h"
#include "game/legends/yingche_call_manager.h"
#include "game/legends/yingche_stories.h"
#include "game/legends/zhenglu_levels.h"
#include "game/modes/infinity_challenge.h"
#include "game/pvp/buy_challenges.h"
#include "game/pvp/multi_pvp_panel.h"
#include "game/pvp/pvp_data_manager.h"
#include "game/sdk/open_requests.h"
#include "game/shop_events/charging_panel.h"
#include "game/shop_events/gift_record.h"
#include "game/shop_events/limited_goods.h"
#include "game/shop_events/month_cards.h"
#include "game/shop_events/shop_data_manager.h"
#include "game/shop_events/summons.h"
#include "game/shop_events/value_packs.h"
#include "game/shop_events/vip_awards.h"
#include "game/shop_events/vip_tower_sys.h"
#include "game/stages/map_data.h"
#include "game/stages/map_data_manager.h"
#include "game/stages/success_manager.h"
#include "game/tasks/achievement_data_manager.h"
#include "game/tasks/medal_data_manager.h"
#include "game/tasks/season_packs.h"
#include "game/tasks/seven_day_data_manager.h"
#include "game/tasks/welfare_record.h"

namespace {
// What the shops remember of him
void addShopRecords(std::map<std::string, int>& all, bool isToday) {
    for (int level = 1; level <= VipTowerSys::MAX_VIP_LEVEL; level++)
        if (int taken = VipAwards::IsGotFreeAward(level) + 2 * VipAwards::IsBuyPrivilegeGift(level))
            all["vip" + textOf(level)] = taken;
    for (int card : {0, 1}) all["month-card" + textOf(card)] = GiftRecord::GetBuyDate(card).dayOfYear();
    for (const char* once : {"oncePacks", "jhcjgift", "silmbgd", "silmtg"})
        all[once] = int(std::hash<std::string>()(MPlayerPrefs::GetString(once)) % 100000);
    all["last-form"] = MPlayerPrefs::GetInt("yingchefinalgift");
    all["horns"] = MPlayerPrefs::GetInt("WorldMsgCount");
    if (!isToday) return;
    all["day/summons-left"] = AllChectManager::remaining();
    all["day/summons-free"] = AllChectManager::HaveFreeCall() + 2 * AllChectManager::HaveSuperFree();
    all["day/skin-draws-left"] = SkinDraw::draw.remainNum();
    all["day/skin-draw-free"] = SkinDraw::draw.isFree();
    all["day/capsule-draws-left"] = YingcheCallManager::draw.remainNum();
    all["day/capsule-draw-free"] = YingcheCallManager::draw.isFree();
    all["day/skin-card"] = SkinMonthCard::timeLeft().has_value();  // it ends after thirty of them
    all["day/skin-card-taken"] = SkinMonthCard::isPickTaken();
    all["day/skin-legend-bought"] = SkinOffers::isLegendBought();
    all["day/skin-legend-price"] = SkinOffers::isCanRefresh() ? 0 : SkinOffers::legendPrice();
    for (auto& offer : SkinOffers::GetDailyGoodsData())
        if (int bought = ShopDataManager::getShopData(offer.GoodsID)->BuyMaxDaily - offer.BuyMaxDaily)
            all["day/skin-offer" + textOf(offer.GoodsID)] = bought;
    for (int card : {0, 1}) all["day/month-card" + textOf(card)] = MonthCardSystem::QueryBoolGet(card);
    for (size_t pack = 0; pack < GiftRecord::GetPayState().size(); pack++)
        all["day/small-pack" + textOf(pack)] = GiftRecord::GetPayState()[pack];
    all["day/exchanges"] = ChargingPanel::remainExchangeTimes();
}

// What he has won in the legends today
void addLegends(std::map<std::string, int>& all) {
    all["day/legend-stories"] = JihanLegendDataManager::GetRemainNum();
    all["day/legend-finals"] = JihanLegendDataManager::GetBossRemianTime();
    all["day/legend-mirrors"] = YingcheLegendFightPanel::GetRemainNum();
    all["day/legend-basket"] = YingcheReadyFightPanel::ReadTodayGot();
    for (int dream = 0; dream < ZhengLuLevelSelectManager::kLevels; dream++) {
        all["day/legend-dream" + textOf(dream)] = ZhengLuLevelSelectManager::remainNums()[size_t(dream)];
        all["day/legend-dreamers" + textOf(dream)] = int(ZhengLuEnterLevelPanel::usedRoleId(dream).size());
    }
}

// What the town makes by itself counts when he collects it.
void addTown(std::map<std::string, int>& all) {
    auto town = HometownDataManager::Instance();
    const auto saved = HomeDataToString::StringToData(SaveDataManager::GetGameArchiveDic("39"));
    all["town-fuel"] = town->TotalFuel();
    all["town-furnace"] = town->GetBuildSFReward().isRunning();
    for (auto type : enumValues<HomeBuildingType>()) {
        auto& building = town->GetHomeBuildingData(type);
        all["town-level" + textOf(int(type))] = building.level * 10 + building.changeLv;
    }
    for (int box = 1; box <= 6; box++) all["town-box" + textOf(box)] = town->GetBuildRCRewardForId(box).isRunning();
    for (auto& task : saved.tasks)
        if (task.isRunning()) all["town-raises" + textOf(task.id)] = 1;
    for (int hero : town->GetUnselectRoles()) all["town-away" + textOf(hero)] = 1;
}

// What he has done and bought in his guild. Its number and the packets' diamonds are the publisher's answers.
void addGuild(std::map<std::string, int>& all, bool isToday) {
    all["guild"] = UnionManager::MyUnionID();
    MPlayerPrefs::GetString("");  // reads them
    for (auto& [flag, value] : *MPlayerPrefs::tempStringData)
        if (flag.starts_with("redPacket2")) all["packet/" + replace(flag, " ", "_")] = 1;
    if (!isToday) return;
    all["day/guild-gifts"] = UnionGoods::giftShop().limit;
    const auto goodsOfDay = UnionGoods::GetDailyGoodsData();
    all["day/guild-goods"] =
        int(std::hash<std::string>()(join(mapped(goodsOfDay, [](auto& goods) { return goods.id; }), "_")) % 100000);
    for (auto& goods : goodsOfDay)
        if (const int bought = UnionGoods::FindShopItemByID(goods.id)->limit - goods.limit)
            all["day/guild-bought" + textOf(goods.id)] = bought;
    all["day/guild-contribution"] = UnionTasks::contribution();
    for (auto task : {UnionTasks::LogIn, UnionTasks::Stages, UnionTasks::Arena, UnionTasks::Shop})
        all["day/guild-task" + textOf(int(task))] = UnionTasks::isOver(task);
    for (auto task : {UnionTasks::GiveGold, UnionTasks::GiveDiamonds})
        all["day/guild-donations" + textOf(int(task))] = UnionTasks::finished(task) * 10 + UnionTasks::canTake(task);
    for (int prize = 0; prize < UnionTasks::kPrizes; prize++)
        all["day/guild-prize" + textOf(prize)] = UnionTasks::isPrizeTaken(prize);
}

// What he has taken of festivals and the anniversary; what was paid may become more at any time.
void addEvents(std::map<std::string, int>& all, bool isToday) {
    auto add = [&](const std::string& name, std::initializer_list<std::vector<int>> lists) {
        std::string text;
        for (auto& list : lists) text += join(list, "_") + ",";
        all[name] = int(std::hash<std::string>()(text) % 100000);
    };
    FestivalActivity_CenterManager::HaveActivity();
    const FestivalRecord& festival = FestivalActivity_CenterManager::Record();
    add("festival", {festival.charge_isGotAward,
                     festival.conCharge_isGet,
                     festival.buySkinArray,
                     {festival.diamondRotary_rotaryCount, festival.openBox_tenTime, festival.buySkinCount}});
    const AnniversaryRecord& party = AnniversaryCenterManager::Record();
    add("party", {party.loginDayNum,
                  party.loginGetNum,
                  party.charge_isGotAward,
                  party.CurRewardIDs,
                  party.IsGetCurReward,
                  party.energys_isGotAward,
                  party.threeWishID,
                  {party.firstdraw, party.leftResetTime, party.energys_totalConsume, party.wishRewardID,
                   party.wishIsGet, party.resetWish, party.buyGiftCnt1, party.buyGiftCnt2}});
    for (const char* text : {DailyWish::SAVE_NationalDay, LuckyDrawActivityDataManager::SaveKey, "lastwish",
                             RotaryLottery::SAVE_REMAIN_CD})
        all[text] = int(std::hash<std::string>()(MPlayerPrefs::GetString(text)) % 100000);
    const auto spent = NewYearDiamondReturnManager::spentByDay();
    add("diamonds-back", {{spent.begin(), spent.end()}, {NewYearDiamondReturnManager::isTaken()}});
    if (!isToday) return;
    all["day/red-packet"] = FestivalActivity_RedPackage::RedPackageOpened();
    for (auto kind : {NewYearLuckyBagManager::Kind::Normal, NewYearLuckyBagManager::Kind::Special})
        all["day/blessed-bags" + textOf(int(kind))] = NewYearLuckyBagManager::left(kind);
}

// What he has taken of his rewards. What begins anew with a day or a season stands behind its name, and isn't told
// until it has begun: "day=21 day/noon=1".
void addTakenRewards(std::map<std::string, int>& all) {
    const DateTime now = TimeDataManager::NowTime();
    const auto lastReset = DateTime::parse(MPlayerPrefs::GetString("TodayDate"));
    const bool isToday = TimeDataManager::isServerTime && lastReset && lastReset->isSameDay(now);
    all["day"] = isToday ? now.dayOfYear() : 0;
    if (isToday) {
        all["day/online"] = WelfareRecord::GetOnlineGotId();
        all["day/noon"] = WelfareRecord::GetNoonState();
        all["day/evening"] = WelfareRecord::GetNightState();
        all["day/month"] = WelfareRecord::GetMonthGetNum();
    }
    all["sign-ins"] = WelfareRecord::GetSevenDayNum();
    AllValuePromotionManager::Instance()->ReadData();
    const auto& packs = AllValuePromotionManager::Instance()->buyTotalNum;
    for (size_t pack = 0; pack < packs.size(); pack++)
        if (packs[pack]) all["value-pack" + textOf(pack)] = packs[pack];
    if (isToday) {
        addLegends(all);
        MultiPvpPanel::ReadGet();
        for (int box = 0; box < MultiPvpPanel::kBoxes; box++)
            if (MultiPvpPanel::getInfo[box]) all["day/honour-box" + textOf(box)] = 1;
        all["day/arena-fights"] = PVPDataManager::ReadChallengeNum();
        all["day/runs-for-stakes"] = int(UniverseChaseOrdersManager::GetUsedRoleId().size());
        all["day/stakes-won"] = UniverseChaseOrdersManager::GetTodayWin();
        all["day/arena-purchases"] = MPlayerPrefs::GetInt(PVPBuyChallengeNum::SAVE_YET_BUY_TIMES);
        AllCommodityManager::ReadData();
        for (auto& [goods, times] : *AllCommodityManager::dayBuyNum)
            if (times) all["day/bought" + textOf(goods)] = times;
    }
    for (auto& goal : AchievementDataManager::getAchievementList()) {
        const bool isDaily = goal->MissionTag == Achievement::kDaily;
        if (goal->isAwardGet && (isToday || !isDaily))
            all[(isDaily ? "day/achieved" : "achieved") + textOf(goal->ID)] = 1;
    }
    for (auto& target : DataManager::Instance()->SevenDayTasks)
        if (target->IsReceived) all["target" + textOf(target->ID)] = 1;
    for (auto& prize : DataManager::Instance()->SevenDayRewards)
        if (prize->IsReceived) all["week-prize" + textOf(prize->ID)] = 1;
    for (int pack : SeasonPackWindow::taken("week")) all["week-pack" + textOf(pack)] = 1;
    addShopRecords(all, isToday);
    addEvents(all, isToday);
    addGuild(all, isToday);
    addTown(all);
    for (auto chain : {&EpicMissionManager::chain, &JihanEpicMissionDataManager::chain}) {
        const auto& [place, state, count] = chain->progress();
        all["mission" + textOf(chain->kind.number)] = place * 10 + state;
        all["mission-count" + textOf(chain->kind.number)] = count;
    }

    auto medals = MedalDataManager::Instance();
    all["season"] = medals->MedalActivityInTime ? medals->MedalActivityPhaseIndex : 0;
    if (!medals->MedalActivityInTime) return;
    all["season/level"] = medals->playerMedalLevel;
    all["season/experience"] = medals->playerMedalExp;
    all["season/unlocked"] = medals->normalAdvance + 2 * medals->superAdvance;
    for (auto& row : medals->medalRewardList)
        if (row->receivedProgress) all["season/prize" + textOf(row->level)] = row->receivedProgress;
    for (int pack : SeasonPackWindow::taken(textOf(medals->MedalActivityPhaseIndex)))
        all["season/pack" + textOf(pack)] = 1;
}

// Who is away, and what is done for today
void addErrands(std::map<std::string, int>& all, bool isToday) {
    AirportMissions::GetUnStartNums();
    for (int i = 0; i < AirportMissions::count(); i++) {
        auto& errand = AirportMissions::airportMissionDataList->at(size_t(i));
        for (int hero : errand.heroID)
            if (hero) all["away" + textOf(hero)] = i + 1;
        if (isToday && errand.state == MISSION_STATE_ENUM::通过3) all["day/errand" + textOf(i)] = 1;
    }
}
}

std::string belongings() {
    std::map<std::string, int> all;
    addTakenRewards(all);
    addErrands(all, all["day"]);
    auto count = [&](const char* kind, int id, int quality, int amount = 1) {
        all[fillIn("{0}{1}q{2}", kind, id, quality)] += amount;
    };
    auto bag = ItemDataManager::Instance();
    for (int id : {1, 2, 21, int(AllItems::七日目标积分)})
        count("currency", id, 0, ItemsManager::Instances()->GetItems(id));
    for (auto* list : {&bag->PropList, &bag->DebrisList})
        for (auto& item : *list) all[fillIn("item{0}", item->ItemID)] = bag->getItemAmount(item->ItemID);
    all.erase(fillIn("item{0}", int(AllItems::福气值)));  // some come with each day of a festival
    if (all["day"]) all["day/blessings"] = ItemsManager::Instances()->GetItems(AllItems::福气值);
    for (auto& piece : EquipmentDataManager::Instance()->EquipmentList)
        count("gear", piece->ID, piece->Quality, piece->Level);
    for (auto& rune : RuneDataManager::Instance()->RuneList) count("rune", rune->ID, rune->Quality, rune->Level);
    for (auto& device : KyvexDataManager::Instance()->KyvexList) count("device", device->ID, device->Quality);
    for (auto& card : CardDataManager::Instance()->CardList) count("card", card->id, card->Quality);
    for (auto& card : CardDataManager::Instance()->CardEquipList)
        if (card) count("worn-card", card->id, card->Quality);
    for (auto& gem : PowerGemDataManager::Instance()->SkinPowerGemList) count("gem", gem->ID, 0);
    for (auto& box : GiftDataManager::Instance()->GiftList) count("box", box->ID, 0);
    for (auto& hero : RoleDataManager::Instance()->RoleList)
        if (hero->isOwn) {
            count("hero", hero->heroID(), hero->Quality, hero->Level);
            count("experience", hero->heroID(), 0, hero->RoleExp + hero->breakExp);
            count("worn", hero->heroID(), 0, hero->RoleID);
            for (auto& skill : hero->OwnSkills)
                if (skill) count("skills", hero->heroID(), 0, skill->Level);
            for (auto& piece : hero->Equipments)
                if (piece) count("worn-gear", piece->ID, piece->Quality, piece->Level);
            for (auto& rune : hero->Rune)
                if (rune) count("worn-rune", rune->ID, rune->Quality, rune->Level);
            if (hero->Kyvex) count("worn-device", hero->Kyvex->ID, hero->Kyvex->Quality);
            for (auto& [skin, sockets] : hero->SkinEquipmentDic)
                for (auto& [socket, gem] : sockets) count("worn-gem", gem->ID, socket);
        }
    for (auto& skin : RoleDataManager::Instance()->SkinList)
        if (skin->isOwn) count("skin", skin->RoleID, 0);
    for (auto& form : DataManager::Instance()->capsuleInfo)
        if (int stars = CapsuleForm(form->HeroID).stars()) count("form", form->HeroID, stars);
    auto players = PlayerDataManager::Instance();
    for (auto& [stage, stars] : players->LevelStars)
        if (stars) all["stars" + stage] = stars;
    for (auto& [stage, stars] : players->EliteLevelStars)
        if (stars) all["elite-stars" + stage] = stars;
    for (auto& map : DataManager::Instance()->MapDatas) {
        std::string stage = textOf(map->MapID);
        if (MPlayerPrefs::HasKey(SuccessManager::FristSuccess + stage)) all["first-prize" + stage] = 1;
        int left = MapDataManager::getDropTimes(*map, TOLLGATE_MODE::普通);
        if (all["day"] && left != map->MaxDropTimes) all["day/drops" + stage] = left;
    }
    auto& player = players->Player;
    std::string text = fillIn("level={0} experience={1} stage={2} elite={3} name={4}", player.Level, player.Exp,
                              player.Scene, player.EliteScene, player.PlayerName);
    for (auto& [name, amount] : all) text += fillIn(" {0}={1}", name, amount);
    for (auto& request : OpenRequests::All())
        if (request.state != RequestState::Settled) text += fillIn(" open/{0}={1}", request.subject, request.paid);
    return text;
}
