/*
 * Plays the parts of a player's day that are not battles: gifts of guests, the journey with one
 * hero, the guild, festivals, errands and the hometown. Some steps press buttons in windows they
 * open and leave with goHome, others call the managers directly and let frames pass where replies
 * must come in. What is held is looked up again before goods are spent, since the purchase before
 * may have used them up. Several steps set purse.source first, and it stays until another sets it,
 * so a step that sets none runs under the one before. In the hometown the buildings come first,
 * then the expeditions, and last what burns fuel.
 */
#include <ranges>

#include "engine/app/script.h"
#include "engine/base/lists.h"
#include "engine/screen/controls.h"
#include "game/core/data_manager.h"
#include "game/core/panel_name.h"
#include "game/core/player_data_manager.h"
#include "game/events/daily_wish.h"
#include "game/events/diamond_rotary.h"
#include "game/events/festival_center.h"
#include "game/events/lucky_draw.h"
#include "game/events/new_year_diamond_return_manager.h"
#include "game/events/new_year_lucky_bag.h"
#include "game/events/sock_wishes.h"
#include "game/guild/red_packets.h"
#include "game/guild/union_goods.h"
#include "game/guild/union_manager.h"
#include "game/guild/union_tasks.h"
#include "game/heroes/fight_team.h"
#include "game/heroes/hero_data.h"
#include "game/hometown/airport_data.h"
#include "game/hometown/airport_missions.h"
#include "game/hometown/build_data.h"
#include "game/hometown/errand_heroes.h"
#include "game/hometown/hometown_data_manager.h"
#include "game/items/item_data.h"
#include "game/items/item_data_manager.h"
#include "game/items/items_manager.h"
#include "game/shop_events/buy_windows.h"
#include "game/shop_events/hero_offers.h"
#include "game/tasks/achievement_data_manager.h"
#include "game/tasks/heros_journey.h"
#include "game/ui/tab_pages.h"
#include "game/ui/ui_manager.h"
#include "tests/players/day_of_modes.h"

static int heldOf(GoodsId goods) { return ItemsManager::Instances()->GetItems(goods); }

// ---- Who comes for nothing, and the guild -------------------------------------------------------------------------

void DayOfModes::welcomeHeroes() {
    struct Guest {
        PanelName page;
        int hero, fromStage;
    };
    purse.source = "gifts of guests";
    for (auto [page, hero, fromStage] :
         {Guest{PanelName::QlhGift_Window, 5010, 4}, Guest{PanelName::YuntingGift_Window, 5006, 18},
          Guest{PanelName::YidisTeamGift_Window, 5016, 36}, Guest{PanelName::ActivityJihan_Window, 5050, 9},
          Guest{PanelName::ActivitySunzhuohong_Window, 5036, 9}}) {
        // The stage must be passed, not just reached: with fromStage 4 he is first asked for at
        // Scene 5. Heroes already taken are skipped, so the same call can be made every day.
        if (PlayerDataManager::Instance()->Player.Scene <= fromStage || HeroOffer::isTaken(hero)) continue;
        open(page);
        play.frames(20, .1f);
        tap("Take");
        play.frames(10, .1f);
        goHome();
    }
}

// One hero comes along from the beginning, and asks for this and that.
void DayOfModes::goOnJourney() {
    constexpr int kMostADay = 20;
    purse.source = "journey";
    auto journey = AchievementDataManager::Instance();
    // The hero is chosen once. On later days the choice is already there and the panel is not
    // opened.
    if (!journey->GetSelectHeroId()) {
        open(PanelName::HerosJourneyPanel);
        HerosJourneyManager::Instance()->BthChoiceHero();
        goHome();
    }
    if (journey->IsEndJoureny()) return;
    open(PanelName::HerosJourney_Window);
    // Ends when the window closes or after twenty calls. The limit matters when the window stays
    // open because a mission can't be completed yet.
    for (int i = 0; i < kMostADay && findShown("HerosJourney_Window"); i++)
        HerosJourneyWindowManger::Instance()->CompleteMission();
    goHome();
}

// The strongest of those that take him at once
static void joinGuild() {
    // All of this happens in replies, so nothing is settled when joinGuild returns; helpGuild lets
    // frames pass and then looks at the guild's id again.
    UnionManager::GetAllUnions(Action<UnionJsonAll>([](const UnionJsonAll& all) {
        const int power = FightTeam::Instance()->GetTotalPower();
        auto fitting = filtered(all.infos, [&](auto& guild) {
            return !guild.isFull() && !guild.need_approve && guild.fighting_limit <= power;
        });
        if (fitting.empty()) return;
        // The demanded power stands for the strength of a guild. With 5000 of his own and guilds
        // asking for 3000, 4500 and 6000, the last is filtered out and 4500 wins.
        auto best = std::ranges::max_element(fitting, {}, &UnionInof::fighting_limit);
        UnionManager::ApplyJoinUnion(best->id, Action<URLbackInfo>([](const URLbackInfo&) {
                                         UnionManager::GetUnionID(Action<UnionIDinfo>([](const UnionIDinfo&) {}));
                                     }));
    }));
}

// One thing a day is a task of the guild. What else costs gold he buys when he has much of it.
static bool wantsOfGuild(const GroupShop& row) {
    constexpr int kSpare = 20;
    // While the task of the shop is open, the bare price is enough. Afterwards he must hold twenty
    // times as much: goods for 500 are bought only with 10000 or more.
    const int least = UnionTasks::finished(UnionTasks::Shop) ? row.cost * kSpare : row.cost;
    return row.cost_type != 1 && !UnionGoods::MaxBuyNum(row) && heldOf(AllItems::金币) >= least;
}

void DayOfModes::helpGuild() {
    constexpr int kPatience = 30;
    // Thirty frames of .1 second give the guilds three seconds to answer. If he still has no
    // guild, the rest is left for another day.
    if (UnionManager::MyUnionID() < 1) joinGuild(), play.frames(kPatience, .1f);
    if (UnionManager::MyUnionID() < 1) return;
    for (auto& row : UnionGoods::GetDailyGoodsData())
        while (wantsOfGuild(row)) {
            // The window is given its own copy of the row before it opens, and its button is then
            // pressed through the manager.
            PurchaseConfirmManager::OnShow({}, Shared<GroupShop>(GroupShop(row)));
            open(PanelName::PurchaseConfirm_Window);
            findShown("PurchaseConfirm_Window")->get<PurchaseConfirmManager>()->ClickBtnSure();
            play.frames(3, .1f);
        }
    UnionTasks::lookUp();
    for (auto task : {UnionTasks::GiveGold, UnionTasks::GiveDiamonds}) {
        const GroupTaskData& row = *DataManager::Instance()->GroupTask.at(task);
        // Gold and diamonds are both checked because one payment takes both. The task is finished
        // and its reward fetched only in the callback of that payment.
        while (!UnionTasks::isOver(task) && heldOf(AllItems::金币) >= row.gold && heldOf(AllItems::钻石) >= row.diamond)
            ItemsManager::Instances()->UseItems({int(AllItems::钻石), int(AllItems::金币)}, {row.diamond, row.gold},
                                                Action<>([&] {
                                                    UnionTasks::finish(task);
                                                    UnionTasks::GetDailyReward(task);
                                                }),
                                                {}, QPayReason::购买物品, 0, 1);
    }
    // Asks for every reward without looking at which task is finished, so that those fulfilled
    // elsewhere in the day are not forgotten.
    for (int task = 0; task < UnionTasks::kTasks; task++) UnionTasks::GetDailyReward(UnionTasks::Task(task));
    for (int prize = 0; prize < UnionTasks::kPrizes; prize++) UnionTasks::GetProgressReward(prize);
    UnionManager::GetRedPack(UnionManager::MyUnionID(), Action<RedPackJson>([](const RedPackJson& reply) {
                                 for (auto& pack : reply.packs)
                                     if (!RedPackets::isReceived(pack) && !RedPackets::isGone(pack))
                                         RedPackets::grab(pack, Action<GetRedPackJson>([](const GetRedPackJson&) {}));
                             }));
    // The red packets are grabbed in a reply to a reply, which needs frames to come in before the
    // day goes on.
    play.frames(kPatience, .1f);
}

// ---- Festivals ----------------------------------------------------------------------------------------------------

// Presses all that gives something, on each page of the window.
void DayOfModes::takeAll(PanelName window) {
    constexpr int kMost = 9;
    open(window);
    ObjectRef page = findShown(enumName(window));
    // A window without TabPages is treated as a single page. If the window isn't shown, or its
    // pages are there but inactive, there is nothing to press and he goes home.
    auto pages = page ? page->below<TabPages>() : Ref<TabPages>();
    if (!page || (pages && !pages->active())) return goHome();
    ObjectRef tabs = pages ? pages->object()->below("Tabs") : ObjectRef();
    for (size_t tab = 0; tab < (tabs ? size_t(tabs->childCount()) : 1); tab++) {
        // Hidden tabs are passed over, but the count still runs over them, so that the index stays
        // the one choose expects.
        if (tabs && !tabs->child(tab)->active()) continue;
        if (tabs) pages->choose(int(tab));
        play.frames(3, .1f);
        for (const char* gift : {"getButton", "receiveBtn", "buyButton", "Take", "ShowRewardBtn", "Choose", "Free",
                                 "Begin", "Get", "ChengjunGift", "JinghuanGift", "BrotherGift", "superAdvanceMedalBtn",
                                 "advanceMedalBtn", "buyVIPButton", "BuyZLuButton", "btnBuy", "purchaseBtn"})
            for (int i = 0; i < kMost; i++) {
                auto button = findShown(gift);
                // A name that this page lacks ends its loop at once, so one list serves all
                // windows. A button that goes off after giving its gift stops here too, and one
                // that stays on is pressed nine times at most.
                if (!button || !button->get<Button>() || !button->get<Button>()->on || !tap(gift)) break;
                play.frames(12, .15f);
                // What pops up after a press has to be cleared away before the next button is
                // looked for. This ends when there is nothing left to press away, or after nine
                // times.
                for (int closing = 0; closing < kMost && pressAway(); closing++) play.frames(12, .15f);
            }
    }
    goHome();
}

void DayOfModes::celebrate() {
    purse.source = "gifts of festivals";
    // Both windows are tried before HaveActivity is asked, so they are visited even when no
    // festival activity is on.
    takeAll(PanelName::FestivalCenter_Window);
    takeAll(PanelName::AnniversaryCelebration_Window);
    using enum EnumFestivalActivity;
    using Festivals = FestivalActivity_CenterManager;
    if (!Festivals::HaveActivity()) return;
    if (Festivals::isOn(每日许愿)) {
        DailyWish::ReadData();
        if (DailyWish::wheel().isFirstDraw) DailyWish::draw({});
    }
    if (Festivals::isOn(钻石转盘))  // every turn brings more than its stake
        while (DiamondRotary::used() < DiamondRotary::kTurns &&
               heldOf(AllItems::钻石) >= DiamondRotary::consumeDiamondArray.at(size_t(DiamondRotary::used())))
            DiamondRotary::turn();
    // The special bags come first and the normal ones get what is left. Opening happens in the
    // condition itself, and the loop stops when the price can't be paid or a bag brings nothing.
    if (Festivals::isOn(新春福袋))
        for (auto kind : {NewYearLuckyBagManager::Kind::Special, NewYearLuckyBagManager::Kind::Normal})
            while (heldOf(AllItems::福气值) >= NewYearLuckyBagManager::priceOf(kind) &&
                   !NewYearLuckyBagManager::open(kind, {}).empty()) {}
    if (Festivals::isOn(许愿)) {
        constexpr int kBestGift = 4004, kSocks = 12;  // of the page
        NewYearWishManager::wishes.wish();
        SockWishes::exchange(kBestGift, 1, kSocks);
    }
    NewYearDiamondReturnManager::take();
    // All keys go into a single draw; without any, no draw is made.
    if (int keys = heldOf(AllItems::星穹钥匙); LuckyDrawActivityDataManager::isOn() && keys > 0)
        LuckyDrawActivityDataManager::LuckyDraw(keys, {});
}

// ---- Those who are away, and the hometown -------------------------------------------------------------------------

void DayOfModes::runErrands() {
    AirportMissions::GetUnStartNums();  // sees to what time has changed
    // Finished errands are claimed before new ones are sent, so that away() below already sees the
    // state after the claims.
    for (int errand = 0; errand < AirportMissions::count(); errand++)
        if (AirportMissions::airportMissionDataList->at(size_t(errand)).state == MISSION_STATE_ENUM::完成2)
            AirportMissions::claim(errand);
    // Goes from the last errand to the first, which gives the later ones the first pick of the
    // strongest heroes.
    for (int errand = AirportMissions::count() - 1; errand >= 0; errand--) {
        if (AirportMissions::airportMissionDataList->at(size_t(errand)).state != MISSION_STATE_ENUM::未开始0) continue;
        // Looked up for every errand, since the one sent just before has taken heroes away.
        const auto away = AirportMissions::away();
        auto free = filtered(strongestFirst(), [&](auto& hero) { return !contains(away, hero->heroID()); });
        // An empty team means that nobody free fits the needed level, and the errand stays
        // unstarted.
        auto team = upTo(AirportMissions::row(errand).NeedLevel, free);
        if (!team.empty()) AirportMissions::send(errand, team);
    }
}

// Every item and the price must be covered together. A step that lists no items depends on the
// price alone.
static bool canPay(const BuildAdvance& step) {
    auto items = ItemsManager::Instances();
    for (size_t i = 0; i < step.ItemId.size(); i++)
        if (items->GetItems(step.ItemId[i]) < step.ItemNum.at(i)) return false;
    return items->GetItems(step.PriceType) >= step.Price;
}

// With the goods for it, the largest first, none of them for less than it saves
static void hurry(HomeBuildingType type, HomeSpeedType kind, int task) {
    auto home = HometownDataManager::Instance();
    auto goods = HometownDataManager::GetSpeendList(kind);
    for (int one : std::views::reverse(goods)) {
        const int saved = ItemDataManager::Instance()->getItemInfo(one)->Value * 60;
        // Rounding down is what avoids waste. With 7500 seconds left, goods worth 60 minutes are
        // used 7500 / 3600 = 2 times; the 300 seconds that remain then take one worth 5 minutes.
        // The time is read again for each kind, and a rest shorter than the smallest goods simply
        // runs on.
        if (int count = std::min(heldOf(one), home->timeLeft(type, kind, task) / saved); count > 0)
            home->UsingSpeedUp(type, kind, task, one, count);
    }
}

static void raiseBuildings() {
    auto home = HometownDataManager::Instance();
    for (auto type : enumValues<HomeBuildingType>()) {
        if (home->isLocked(type)) continue;
        // The running task is asked for twice on purpose: hurrying may have ended it, and then the
        // building can begin its next step in the same call. If it still runs, the building has to
        // wait.
        if (home->HaveAdvanceTaskWithReturn(type)) hurry(type, HomeSpeedType::建筑加速, 0);
        if (home->HaveAdvanceTaskWithReturn(type)) continue;
        const HomeBuildingData& building = home->GetHomeBuildingData(type);
        // Below maxLv the next level is due, at maxLv the next rebuilding, which is counted in
        // changeLv. A missing row means there is no further step.
        if (building.level < building.maxLv) {
            auto step = HometownDataManager::GetBuildingLevel(type, building.level + 1);
            if (step && canPay(*step)) home->AddAdvanceTask(type, HomeTaskType::升级);
        } else {
            auto step = HometownDataManager::GetBuildingBreak(type, building.changeLv + 1);
            if (step && canPay(*step)) home->AddAdvanceTask(type, HomeTaskType::改造);
        }
        // A step begun just now is shortened at once with the goods that are left, so buildings
        // earlier in the enum have the first call on them.
        if (home->HaveAdvanceTaskWithReturn(type)) hurry(type, HomeSpeedType::建筑加速, 0);
    }
}

// The best first, with whoever is at home.
void DayOfModes::sendExpeditions(HomeBuildingType airport) {
    constexpr float kLikely = .7f;
    auto home = HometownDataManager::Instance();
    home->LoadExpeditions(airport);
    // Walks over a copy, so that ending a task can't change the list under the loop. The list is
    // fetched again below for the same reason.
    for (auto& task : std::vector(home->GetAirPortTasks(airport))) {
        hurry(airport, HomeSpeedType::远征加速, task.id);
        home->EndAirPortTask(task.id);
    }
    goHome();
    auto tasks = home->GetAirPortTasks(airport);
    // Quality decides and level only breaks ties: quality 3 at level 5 goes before quality 2 at
    // level 9.
    std::ranges::stable_sort(tasks, std::greater(), [](auto& task) { return std::pair(task.quality, task.level); });
    for (auto& task : tasks) {
        if (task.done || task.isRunning() || !home->canStartExpedition(airport)) continue;
        // Read again for each task, because the team sent in the round before is no longer free.
        const auto away = home->GetUnselectRoles();
        auto team = filtered(strongestFirst(), [&](auto& hero) { return !contains(away, hero->heroID()); });
        // Takes the three strongest who are free, or fewer if there aren't as many.
        team.resize(std::min<size_t>(team.size(), 3));
        const float chance = AirportMissions::chance(team, task.level);
        // Below seven in ten the team stays at home and remains free for the tasks further down,
        // which may be easier.
        if (team.empty() || chance < kLikely) continue;
        // The team and its chance have to be stored under the task's id before the task is started
        // with that id.
        home->SetAirPortTaskRole({.taskId = task.id,
                                  .successProb = chance,
                                  .durationTime = task.durationTime,
                                  .roles = mapped(team, [](auto& hero) { return hero->heroID(); })});
        home->StartAirPortTask(task.id);
        hurry(airport, HomeSpeedType::远征加速, task.id);
    }
}

void DayOfModes::workAtHome() {
    raiseBuildings();
    auto home = HometownDataManager::Instance();
    purse.source = "expeditions";
    // The airports share the same heroes and speed-up goods, so the third, being first, gets the
    // best of both.
    for (auto airport : {HomeBuildingType::第三空港, HomeBuildingType::第二空港, HomeBuildingType::第一空港})
        if (!home->isLocked(airport)) sendExpeditions(airport);
    purse.source = enumName(PanelName::HomeDisplayPanel);
    // Collected before any fuel is spent, so that the checks of TotalFuel below count it.
    home->CollectFuel();
    home->ClearCCReward();
    home->ClearSFReward();
    const int price = home->GetSFUseFuel(home->GetHomeBuildingData(HomeBuildingType::火花熔炉).level);
    // UsingFuel stands last because it spends: a locked, running or too costly furnace never gets
    // that far, and the timer starts only once the fuel is paid.
    if (!home->isLocked(HomeBuildingType::火花熔炉) && !home->GetBuildSFReward().isRunning() &&
        home->TotalFuel() >= price && home->UsingFuel(price))
        home->StartSFTimer();
    if (home->isLocked(HomeBuildingType::核心舱)) return;
    const int open = int(home->GetHomeBuildingData(HomeBuildingType::核心舱).GetPropety(BuildPro::OpenBoxes));
    // Boxes count from 1 but their rows from 0, so box 3 reads row 2. Going downwards gives the
    // highest box the first claim on scarce fuel.
    for (int box = open; box > 0; box--) {
        // The old reward is cleared first, so that the check below looks at the box as it is
        // afterwards and can fill it again in the same visit.
        home->ClearRCReward(box);
        const int fuel = HometownDataManager::GetBuildCores().at(size_t(box) - 1)->Power;
        if (!home->GetBuildRCRewardForId(box).isRunning() && home->TotalFuel() >= fuel && home->UsingFuel(fuel))
            home->SetBuildRCReward(box, home->boxTime(box));
    }
}
