// Plays the whole story, faster than time, and tells how it went: a line and a dot of the picture for each stage.
// What a player does with his fingers is done by presses, what he spends by tests/players/spender.h. Fights for income
// are settled as a sweep would settle them, and the modes of a day by tests/players/day_of_modes.h.
#include <cstdio>
#include <filesystem>
#include <fstream>
#include <functional>
#include <map>
#include <mutex>

#include "engine/app/script.h"
#include "engine/base/dates.h"
#include "engine/base/lists.h"
#include "engine/base/log.h"
#include "engine/base/options.h"
#include "engine/base/paths.h"
#include "engine/base/settings_store.h"
#include "engine/base/text.h"
#include "engine/screen/controls.h"
#include "game/core/panel_name.h"
#include "game/core/player_data_manager.h"
#include "game/core/time_data_manager.h"
#include "game/flow/current_play.h"
#include "game/flow/game_manager.h"
#include "game/flow/screen_parts.h"
#include "game/gear/equipment_data_manager.h"
#include "game/gear/kyvex_data_manager.h"
#include "game/gear/power_gem_data_manager.h"
#include "game/heroes/fight_team.h"
#include "game/heroes/role_data_manager.h"
#include "game/hometown/hometown_data_manager.h"
#include "game/items/energy.h"
#include "game/items/gift_data_manager.h"
#include "game/items/item_data.h"
#include "game/items/item_data_manager.h"
#include "game/items/items_manager.h"
#include "game/items/use_energy_power.h"
#include "game/stages/dialogue_system.h"
#include "game/stages/map_data_manager.h"
#include "game/stages/sweep.h"
#include "game/stages/w_sweep_manager.h"
#include "game/ui/ui_manager.h"
#include "tests/players/day_of_modes.h"
#include "tests/players/fight.h"
#include "tests/players/frame_watch.h"
#include "tests/players/news.h"
#include "tests/players/play.h"
#include "tests/players/purse.h"
#include "tests/players/spender.h"

static const Option campaign("campaign", "TEMPER", "play the story: careful, careless, unlucky or modest");
static const Option report("report", "FILE", "where its tables and picture go: FILE.csv, FILE.svg, FILE-purse.csv ...");
static const Option last("last-stage", "N", "");
static const Option mostDays("most-days", "N", "he goes on after the story's end");

namespace {
struct Temper {
    const char *name, *plays;
    Habits habits = {};
    float wantedLevel = .9f;    // of what the stage recommends, before he tries it
    int findsOneOf = 1;         // chance drops that he gets
    int defeatsBeforeCare = 0;  // after so many at a stage he begins to grow
    bool takesAll = true;       // also what is there for a press
    bool fightsByHand = true;   // else his heroes fight by themselves, and he pays for their second lives
};
const Temper kTempers[]{
    {.name = "careful", .plays = "fights by hand, grows all that grows, and comes to a stage when he is strong enough"},
    {.name = "careless",
     .plays = "lets his heroes fight by themselves, tries each stage at once, and looks after more than their levels "
              "only when he has lost there twice",
     .habits =
         {.raisesGear = false, .usesRunes = false, .usesCards = false, .trainsSkills = false, .spreadsLevels = false},
     .wantedLevel = 0,
     .defeatsBeforeCare = 2,
     .fightsByHand = false},
    {.name = "unlucky", .plays = "plays as the careful one, but finds nothing every second time", .findsOneOf = 2},
    {.name = "modest",
     .plays = "plays as the careful one, but leaves the packs and cards that lie there for a press",
     .takesAll = false},
};

struct StageResult {
    int stage = 0, tries = 0, farmed = 0, day = 0, energy = 0;
    float seconds = 0, health = 0;  // of the fight that was won, and what was left of the team
    int power = 0, wanted = 0, level = 0, stars = 0;
};

class Campaign {
public:
    explicit Campaign(const Temper& temper) : temper(temper) {}
    int run();

private:
    void liveADay();
    void endDay();
    void takeGifts();
    void fightOn();
    void sweepOn();
    bool isOver() const;
    bool hasEnergy();
    bool isReady(const MapData& map) const;
    bool fightForStory(int stage);
    void fightForElite();
    FightEnd fight(int stage, TOLLGATE_MODE mode);
    int eliteToFarm();
    int stageToFarm();
    bool farm();
    void loseAgain(const std::vector<MapDropThings>& drops);
    void closeWindows();
    void advance(double seconds);
    void keepTeam(int stage) const;
    void write() const;
    void tellHealth() const;

    const Temper& temper;
    PlayedGame play;
    Purse purse;
    DayOfModes modes{play, purse, [this] { closeWindows(); }};
    std::map<std::string, int> errors;
    double megabytesAtFirst = 0;
    std::string toldInFrame;
    std::vector<StageResult> results;
    float usualSeconds = 60;  // of a fight
    struct Day {
        int stage = 0, tries = 0, level = 0, stars = 0, power = 0, honour = 0, places = 0, gear = 0, devices = 0,
            boxes = 0, gems = 0, grown = 0, fighters = 0, fuel = 0;
        std::string team;
    };
    std::vector<Day> days;             // as each of them ended
    std::map<std::string, int> known;  // what he has met, and the day on which it came
    StageResult now;
    int day = 0, energy = 0, farmTurn = 0, eliteLostOn = -1;
};

Ref<PlayerDataManager> player() { return PlayerDataManager::Instance(); }
int nextStage() { return player()->Player.Scene; }
int levelOfTeam() {
    int level = 0;
    for (auto& hero : FightTeam::Instance()->ToPlayRole)
        if (hero) level = std::max(level, hero->Level);
    return level;
}
int starsOfTeam() {
    int stars = 0;
    for (auto& hero : FightTeam::Instance()->ToPlayRole)
        if (hero) stars = std::max(stars, hero->Quality);
    return stars;
}
std::string namesOfTeam() {
    return join(mapped(filtered(FightTeam::Instance()->ToPlayRole, [](auto& hero) { return bool(hero); }),
                       [](auto& hero) { return hero->RoleName; }),
                " ");
}
bool isWon(int stage) { return player()->LevelStars[textOf(stage)] > 0; }

// ---- Days ---------------------------------------------------------------------------------------------------------

// A session in the morning, at noon and in the evening, each with the energy that came back since the last one.
void Campaign::liveADay() {
    for (double hours : {8., 5., 11.}) {
        for (auto& thing : thingsThere()) known.try_emplace(thing, day + 1);
        takeGifts();
        if (temper.takesAll) modes.takeOffers();
        if (hours == 8) modes.morning();
        modes.session();
        purse.source = "stages";
        fightForElite();
        fightOn();
        if (isWon(last.integer(PlayerData::MaxScene))) sweepOn();
        advance(hours * 3600);
    }
    day++;
    endDay();
}

void Campaign::endDay() {
    purse.endDay();
    int tries = now.tries;
    for (auto& one : results)
        if (one.day == day) tries = std::max(tries, one.tries);
    days.push_back({.stage = isWon(PlayerData::MaxScene) ? PlayerData::MaxScene : nextStage() - 1,
                    .tries = tries,
                    .level = levelOfTeam(),
                    .stars = starsOfTeam(),
                    .power = FightTeam::Instance()->GetTotalPower(),
                    .honour = player()->GetVip(),
                    .places = DataManager::Instance()->getUsedPackageGrids(),
                    .gear = int(EquipmentDataManager::Instance()->EquipmentList.size()),
                    .devices = int(KyvexDataManager::Instance()->KyvexList.size()),
                    .boxes = int(GiftDataManager::Instance()->GiftList.size()),
                    .gems = int(PowerGemDataManager::Instance()->SkinPowerGemList.size()),
                    .grown = int(std::ranges::count(RoleDataManager::Instance()->RoleList, HeroData::kTopQuality,
                                                    [](auto& hero) { return hero->isOwn ? hero->Quality : 0; })),
                    .fighters = int(std::exchange(modes.fighters, {}).size()),
                    .fuel = HometownDataManager::Instance()->TotalFuel(),
                    .team = namesOfTeam()});
}

// Without a number of days he stops when the story is over.
bool Campaign::isOver() const {
    constexpr int kPatience = 60;
    return day >= mostDays.integer(kPatience) || (!mostDays && isWon(last.integer(PlayerData::MaxScene)));
}

void Campaign::advance(double seconds) {
    play.played += seconds;
    TimeDataManager::SetNowTime(TimeDataManager::NowTime() + TimeSpan::ofSeconds(seconds));
    EnergysManager::Instance()->CalculateBeginEnergys();
    play.frames(3);
}

void Campaign::closeWindows() {
    auto ui = UIManagerBase::Instances();
    for (int i = 0; i < 40 && !(PlayedGame::isInHub() && ui->JudgeHavePopUpWindow().empty()); i++) {
        if (DialogueSystem::isPlayingDialogue) DialogueSystem::Instance->BtnOfNextDialoge();
        pressAway();
        play.frames(20, .1f);
        if (i > 5)
            if (auto window = enumValue<PanelName>(ui->JudgeHavePopUpWindow())) ui->HidePanel(*window);
        if (i > 10) ui->OpenPanel(PanelName::MainPanel);
    }
}

static bool canTake(ObjectRef button) {  // a grey one may hear a press, too
    auto group = button->get<Group>();
    return button->get<Button>()->on && !(group && group->grey);
}

// All goals that are reached, and what the day brings.
void Campaign::takeGifts() {
    struct Gifts {
        PanelName page;
        std::vector<const char*> tabs, gifts;
    };
    static const Gifts all[]{
        {PanelName::WelfareCenter_Window,
         {"Tab0", "Tab1", "Tab3", "Tab6"},
         {"Page0/Get", "Page1/Get", "Noon/Get", "Evening/Get", "receiveAllBtn"}},
        {PanelName::SevenDayPanel, {"Day0", "Day1", "Day2", "Day3", "Day4", "Day5", "Day6"}, {"TasksScroll/Take"}},
        {PanelName::AchievementPanel, {"Tab0", "Tab1", "Tab2", "Tab3"}, {"List/Take"}},
    };
    auto ui = UIManagerBase::Instances();
    for (auto& [page, tabs, gifts] : all) {
        purse.source = page == PanelName::WelfareCenter_Window ? "gifts of welfare" : "goals";
        ui->OpenPanel(page);
        play.frames(5, .1f);
        for (auto tab : tabs) {
            if (!tap(enumName(page) + "/" + tab)) continue;
            play.frames(3, .1f);
            for (auto gift : gifts)
                for (int i = 0; i < 30; i++) {
                    auto button = findShown(enumName(page) + "/" + gift);
                    if (!button) button = findShown(gift);
                    if (!button || !canTake(button) || !tap(gift)) break;
                    play.frames(12, .15f);
                    for (int closing = 0; closing < 9 && pressAway(); closing++) play.frames(12, .15f);
                    ui->OpenPanel(page);
                    play.frames(3, .1f);
                    tap(enumName(page) + "/" + tab);
                    play.frames(3, .1f);
                }
        }
        closeWindows();
    }
}

// ---- Fights -------------------------------------------------------------------------------------------------------

void Campaign::fightOn() {
    while (hasEnergy() && !isWon(last.integer(PlayerData::MaxScene))) {
        const bool takesCare = now.tries >= temper.defeatsBeforeCare;
        spendAll(takesCare ? Habits{} : temper.habits);
        const int stage = nextStage();
        auto map = DataManager::Instance()->MapDatas[stage];
        now.stage = stage;
        energy += Sweep::kEnergy;
        // After a defeat he looks for more strength before he comes back.
        const bool isTired = now.tries > 0 && now.farmed < now.tries * 12;
        if (stage > 1 && (isTired || !isReady(*map))) farm();
        else if (fightForStory(stage)) {
            now.day = day + 1;
            now.energy = energy;
            results.push_back(now);
            std::printf(
                "%3d  tries %2d  farmed %3d  day %3d  %5.0f s  health %3.0f%%  power %6d  level %2d of %2d  stars %d\n",
                now.stage, now.tries, now.farmed, now.day, now.seconds, now.health * 100, now.power, now.level,
                now.wanted, now.stars);
            std::fflush(stdout);
            now = {};
        }
    }
}

// With the story behind him he is tired of it sooner: what no ticket sweeps he fights a few times. But now he has an
// eye for all that grows.
void Campaign::sweepOn() {
    constexpr int kPatience = 15;
    for (int fought = 0; hasEnergy() && fought < kPatience;) fought += !farm();
    spendAll({});
}

// Whoever has none left drinks something for it, as often as that helps in a day.
bool Campaign::hasEnergy() {
    auto energies = EnergysManager::Instance();
    for (auto drink : {AllItems::高级体力回复器, AllItems::低级体力回复器})
        if (energies->GetEnergys() < Sweep::kEnergy && UseEnergyPowerManager::RemainTimes() > 0 &&
            ItemsManager::Instances()->GetItems(drink) > 0) {
            UseEnergyPowerManager::EnergyPowerData = ItemDataManager::Instance()->CreateItem(drink);
            UseEnergyPowerManager::EnergyPowerData->Amount = 1;
            UIManagerBase::Instances()->OpenPanel(PanelName::UseEnergyPower_Window);
            play.frames(3, .1f);
            UseEnergyPowerManager::Instance()->ClickAddOrReduce(1);
            UseEnergyPowerManager::Instance()->ClickSuerUse();
            closeWindows();
        }
    return energies->GetEnergys() >= Sweep::kEnergy;
}

bool Campaign::isReady(const MapData& map) const {
    constexpr int kPatience = 40;  // then he tries it all the same
    return now.farmed >= kPatience || float(levelOfTeam()) >= temper.wantedLevel * float(readInt(map.MapLevel, 1));
}

bool Campaign::fightForStory(int stage) {
    if (!now.tries++) keepTeam(stage);
    now.power = FightTeam::Instance()->GetTotalPower();
    now.wanted = readInt(DataManager::Instance()->MapDatas[stage]->MapLevel, 1);
    now.level = levelOfTeam();
    now.stars = starsOfTeam();
    const FightEnd end = fight(stage, TOLLGATE_MODE::普通);
    now.seconds = end.seconds;
    now.health = end.health;
    return end.isWon;
}

FightEnd Campaign::fight(int stage, TOLLGATE_MODE mode) {
    closeWindows();  // of what he has just opened or bought
    CurrentPlay::CurrentLevel = stage;
    CurrentPlay::tollgateMode = mode;
    UIManagerBase::Instances()->OpenPanel<WSweepManager>(WSweepManager::Story);
    play.frames(10, .05f);
    for (int tries = 0; tries < 20 && !GameManager::Instance()->isLoading; tries++) {
        if (!pressAway()) tap("WSweepPanel/StartFight");
        play.frames(10, .1f);
    }
    const FightEnd end = fightToTheEnd(play, temper.fightsByHand, temper.fightsByHand);
    if (end.seconds <= 0)
        logError(fillIn("stage {0} didn't begin: {1} {2}", stage,
                        enumName(UIManagerBase::Instances()->GetCurrentOpenPanel()),
                        UIManagerBase::Instances()->JudgeHavePopUpWindow()));
    purse.countFight(end.isWon, end.seconds);
    usualSeconds = end.seconds;
    leaveFight(play);
    closeWindows();
    CurrentPlay::tollgateMode = TOLLGATE_MODE::普通;
    return end;
}

// ---- Elite stages -------------------------------------------------------------------------------------------------

// He tries the next one when he has its level, and after a defeat not before the next day.
void Campaign::fightForElite() {
    constexpr int kFirstElite = 37, kFarthest = 10;
    purse.source = "elite";
    for (int i = 0; i < kFarthest && nextStage() >= kFirstElite && eliteLostOn != day && hasEnergy(); i++) {
        const int stage = player()->Player.EliteScene;
        auto map = DataManager::Instance()->MapDatas[stage + MapDataManager::kEliteFrom];
        if (player()->EliteLevelStars[textOf(stage)] > 0 ||
            float(levelOfTeam()) < temper.wantedLevel * float(readInt(map->MapLevel, 1)))
            break;
        spendAll(temper.habits);
        if (!fight(stage, TOLLGATE_MODE::精英).isWon) eliteLostOn = day;
    }
    purse.source = "stages";
}

// ---- What he has won before ---------------------------------------------------------------------------------------

// Those who want a star: first his team, then all whom he has, the strongest first
Rows<HeroData> wantsStars() {
    auto all = filtered(FightTeam::Instance()->ToPlayRole, [](auto& hero) { return bool(hero); });
    auto others = filtered(RoleDataManager::Instance()->RoleList,
                           [&](auto& hero) { return hero->isOwn && !contains(all, hero); });
    std::ranges::stable_sort(others, std::greater(), [](auto& hero) { return hero->CalculatePower(); });
    all.insert(all.end(), others.begin(), others.end());
    return filtered(all, [](auto& hero) { return hero->Quality < HeroData::kTopQuality; });
}

// Where their fragments lie, as long as there are some today; else the newest one. 0: none is left today.
int Campaign::eliteToFarm() {
    auto& won = player()->EliteLevelStars;
    auto left = [&](int stage) {
        auto map = DataManager::Instance()->MapDatas[stage + MapDataManager::kEliteFrom];
        return won[textOf(stage)] > 0 && MapDataManager::getDropTimes(*map, TOLLGATE_MODE::精英) > 0 ? map : nullptr;
    };
    std::map<int, int> stageOf;  // by fragments, the newest
    int newest = 0;
    for (int stage = 1; stage <= player()->Player.EliteScene; stage++)
        if (auto map = left(stage)) stageOf[map->DropDebrisID] = newest = stage;
    for (auto& hero : wantsStars())
        if (auto found = stageOf.find(hero->DebrisID); found != stageOf.end()) return found->second;
    return newest;
}

// The same in the story, but there is always a stage: the newest ones by turns.
int Campaign::stageToFarm() {
    const int newest = nextStage() - 1;
    for (auto& hero : wantsStars())
        for (int stage = newest; stage > 0; stage--) {
            auto map = DataManager::Instance()->MapDatas[stage];
            if (map->DropDebrisID == hero->DebrisID && MapDataManager::getDropTimes(*map, TOLLGATE_MODE::普通) > 0)
                return stage;
        }
    return std::max(1, newest - farmTurn % 4);
}

// Tells whether a ticket has spared him the fight.
bool Campaign::farm() {
    const int elite = eliteToFarm(), stage = elite ? elite : stageToFarm();
    purse.source = elite ? "elite" : "stages";
    farmTurn++;
    now.farmed++;
    CurrentPlay::CurrentLevel = stage;
    CurrentPlay::tollgateMode = elite ? TOLLGATE_MODE::精英 : TOLLGATE_MODE::普通;
    const bool isSwept = ItemsManager::Instances()->GetItems(AllItems::扫荡券) > 0;
    Action<> sweep(EnergysManager::Instance().operator->(), [&] {
        if (isSwept) ItemsManager::Instances()->AddItems(AllItems::扫荡券, -1);
        else purse.countFight(true, usualSeconds);
        Sweep::stage = DataManager::Instance()->MapDatas[elite ? stage + MapDataManager::kEliteFrom : stage];
        const SweepYield brought = Sweep::free();
        if (temper.findsOneOf > 1 && farmTurn % temper.findsOneOf == 0) loseAgain(brought.drops);
    });
    EnergysManager::Instance()->UseEnergys(Sweep::kEnergy, sweep, {});
    CurrentPlay::tollgateMode = TOLLGATE_MODE::普通;
    purse.source = "stages";
    return isSwept;
}

// Who has no luck finds nothing this time.
void Campaign::loseAgain(const std::vector<MapDropThings>& drops) {
    for (auto& drop : drops)
        if (drop.type == ThingType::Item) ItemsManager::Instances()->AddItems(drop.ID, -drop.Num);
        else if (drop.type == ThingType::Equipment)
            std::erase_if(EquipmentDataManager::Instance()->EquipmentList,
                          [&](auto& piece) { return piece->ID == drop.ID; });
}

// ---- What it tells ------------------------------------------------------------------------------------------------

// Three rows over the stages: how often he tried, what was left of the team, and the days it took.
static std::string pictureOf(const std::vector<StageResult>& results) {
    constexpr int kWide = 20, kHigh = 110, kLeft = 110;
    struct Row {
        std::string name;
        std::function<float(const StageResult&)> value;
        std::string colour;
    };
    const Row rows[]{{"tries", [](auto& r) { return float(r.tries); }, "#E2413E"},
                     {"health left", [](auto& r) { return r.health * 100; }, "#3FA85C"},
                     {"seconds", [](auto& r) { return r.seconds; }, "#2F7BEA"},
                     {"power", [](auto& r) { return float(r.power); }, "#7B45DA"},
                     {"day", [](auto& r) { return float(r.day); }, "#F2952B"}};
    std::string drawn;
    int bottom = 0;
    for (auto& row : rows) {
        bottom += kHigh + 24;
        float most = 1;
        for (auto& r : results) most = std::max(most, row.value(r));
        drawn += fillIn("<text x='8' y='{0}'>{1}</text><text x='8' y='{2}' fill='#888'>up to {3}</text>\n", bottom - 60,
                        row.name, bottom - 40, int(most));
        for (auto& r : results) {
            const int high = int(row.value(r) / most * kHigh);
            drawn += fillIn("<rect x='{0}' y='{1}' width='{2}' height='{3}' fill='{4}'/>\n", kLeft + r.stage * kWide,
                            bottom - high, kWide - 4, high, row.colour);
        }
    }
    for (auto& r : results)
        drawn += fillIn("<text x='{0}' y='{1}'>{2}</text>\n", kLeft + r.stage * kWide, bottom + 18, r.stage);
    return fillIn(
               "<svg xmlns='http://www.w3.org/2000/svg' width='{0}' height='{1}' font-family='sans-serif' "
               "font-size='12'><rect width='100%' height='100%' fill='white'/>\n",
               kLeft + (PlayerData::MaxScene + 2) * kWide, bottom + 30) +
           drawn + "</svg>\n";
}

// As it comes to a stage for the first time, for tools/rematch
void Campaign::keepTeam(int stage) const {
    if (!report) return;
    settings().flush();
    const std::filesystem::path place = report.text() + "-teams/" + textOf(stage);
    std::filesystem::remove_all(place);
    std::filesystem::create_directories(place);
    std::filesystem::copy_file(userPath("guest.xml"), place / "guest.xml");
}

void Campaign::write() const {
    if (!report) return;
    std::ofstream table(report.text() + ".csv");
    table << "stage,tries,farmed,day,seconds,health,power,level,wanted,stars,energy\n";
    for (auto& r : results)
        table << r.stage << ',' << r.tries << ',' << r.farmed << ',' << r.day << ',' << int(r.seconds) << ','
              << int(r.health * 100) << ',' << r.power << ',' << r.level << ',' << r.wanted << ',' << r.stars << ','
              << r.energy << '\n';
    std::ofstream(report.text() + ".svg") << pictureOf(results);
    std::ofstream byDay(report.text() + "-days.csv");
    byDay << "day,stage,tries,level,stars,power,honour,places,gear,devices,boxes,gems,grown,fighters,fuel,team\n";
    for (size_t i = 0; i < days.size(); i++) {
        auto& d = days[i];
        byDay << i + 1 << ',' << d.stage << ',' << d.tries << ',' << d.level << ',' << d.stars << ',' << d.power << ','
              << d.honour << ',' << d.places << ',' << d.gear << ',' << d.devices << ',' << d.boxes << ',' << d.gems
              << ',' << d.grown << ',' << d.fighters << ',' << d.fuel << ',' << d.team << '\n';
    }
    std::ofstream news(report.text() + "-news.csv");
    news << "day,news\n";
    for (int i = 1; i <= day; i++) {
        std::vector<std::string> came;
        for (auto& [thing, since] : known)
            if (since == i) came.push_back(thing);
        news << i << ',' << join(came, "; ") << '\n';
    }
    purse.write(report.text() + "-purse.csv");
    purse.writeFights(report.text() + "-fights.csv");
}

// ---- How the game itself fares

void Campaign::tellHealth() const {
    std::printf("%d days; %.0f MB after the first, %.0f now; %zu kinds of errors\n", day, megabytesAtFirst, megabytes(),
                errors.size());
    for (auto& [text, count] : errors) std::printf("error %d x %s\n", count, text.c_str());
}

int Campaign::run() {
    LogListener listener([this](LogLevel level, const std::string& text) {
        static std::mutex lock;  // the log speaks from all threads
        std::lock_guard guard(lock);
        if (toldInFrame.size() < 200) toldInFrame += text.substr(0, 60) + "; ";
        if (level == LogLevel::Error && !errors[text.substr(0, 200)]++) std::printf("error: %s\n", text.c_str());
    });
    if (!play.beginInTown()) return 1;
    FrameWatch watch(play, [this] { return std::exchange(toldInFrame, ""); });
    closeWindows();
    purse.open();
    while (!isOver()) {
        liveADay();
        write();
        if (day == 1) megabytesAtFirst = megabytes();
    }
    tellHealth();
    watch.tell();
    const int stage = nextStage();
    play.restart();
    if (!play.getReady() || nextStage() != stage) return std::puts("his save doesn't load"), 1;
    return errors.empty() ? 0 : 1;
}
}

int playCampaign() {
    for (auto& temper : kTempers)
        if (campaign.text() == temper.name) return Campaign(temper).run();
    for (auto& temper : kTempers) std::fprintf(stderr, "%s: %s\n", temper.name, temper.plays);
    return 2;
}
