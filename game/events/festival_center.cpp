/*
 * Finds the festival whose window is open, keeps the counts that its pages share, and builds the
 * window with a tab for each activity. The counts are read from the saved text when first asked
 * for, live in one record and are written back together by SaveData(). The text of the festival's
 * time window tells whose counts they are, so GetActivityTime() has to run before something is
 * counted; otherwise the new count would be wiped along with the old ones. Pages add their dots
 * and their clean-up through static objects, and this code asks or runs them later.
 */
#include "game/events/festival_center.h"

#include "engine/base/settings_store.h"
#include "engine/base/text.h"
#include "engine/core/template.h"
#include "game/ads_mail/ads_egy_sup_manager.h"
#include "game/core/data_manager.h"
#include "game/core/mdebug.h"
#include "game/core/player_prefs.h"
#include "game/core/reset_table.h"
#include "game/core/save_entries.h"
#include "game/core/table_reader.h"
#include "game/core/time_data_manager.h"
#include "game/items/lookups.h"
#include "game/sdk/game_logs.h"
#include "game/ui/tab_pages.h"

DESCRIBE_TYPE(FestivalActivity_CenterManager, fields(Gifts, Quiet))
DESCRIBE_TYPE(EventTimeLeft, fields(parameter))

namespace {
constexpr const char *kSave = "FestivalActivityData", *kSkins = "summerVa";
constexpr size_t kTiers = 5;

Global<std::optional<FestivalRecord>> record;
const AtReset otherSave("FestivalActivity_CenterManager::ResetData", FestivalActivity_CenterManager::ResetData);

// Static objects in other sources fill this list, and C++ sets no order between the sources. A
// local static is built at its first use, so it exists whichever of them comes first.
auto& dots() {
    static std::multimap<EnumFestivalActivity, std::function<bool()>> all;
    return all;
}
auto& forgetters() {
    static std::vector<std::function<void()>> all;
    return all;
}

const Rows<Festival>& festivals() {
    static const LateTable<Rows<Festival>> all{"Festival"};
    return all;
}
EventWindow windowOf(const Festival& festival) {  // TestOpen: its own time takes the place of the server's
    if (festival.TestOpen) QBaseData::serverDynamicData[festival.ServerParam] = festival.TimeString;
    return EventWindow(festival.ServerParam);
}
// Keeps the order of the festival's list, which becomes the order of the tabs. An ID without a row
// is left out, so there can be fewer rows than IDs.
Rows<Activity> activitiesOf(const Festival& festival) {
    static const LateTable<Rows<Activity>> all{"Activity"};
    Rows<Activity> rows;
    for (int id : festival.Activities)
        if (auto row = rowOf(*all, id, &Activity::ID)) rows.push_back(row);
    return rows;
}

// The numbers of the entries must match the order in which SaveData() joins them: eight in one
// text, two in the other, with "_" inside a list. Counts below their lowest meaning are raised to
// it: a saved total of -5 becomes 0, but conCharge_chargeCount may stay at -1, which means no
// payment yet.
FestivalRecord read() {
    SavedValues values(kSave, MPlayerPrefs::GetString(kSave), ",", 8),
        skins(kSkins, MPlayerPrefs::GetString(kSkins), ",", 2);
    FestivalRecord saved{.lastActivityDateString = values.entry(0),
                         .charge_isGotAward = values.numbers(1, "_", kTiers),
                         .charge_totalPay = std::max(0, values.number(2)),
                         .conCharge_chargeCount = std::max(-1, values.number(3, -1)),
                         .conCharge_chargeDate = values.date(4),
                         .conCharge_isGet = values.numbers(5, "_", kTiers),
                         .diamondRotary_rotaryCount = std::max(0, values.number(6)),
                         .openBox_tenTime = std::max(0, values.number(7)),
                         .buySkinCount = std::max(0, skins.number(0)),
                         .buySkinArray = skins.numbers(1, "_", 2)};
    values.keepIfDamaged();
    skins.keepIfDamaged();
    return saved;
}
}

FestivalDot::FestivalDot(EnumFestivalActivity activity, std::function<bool()> isThereSomething) {
    dots().emplace(activity, std::move(isThereSomething));
}
AtNewFestival::AtNewFestival(std::function<void()> forget) { forgetters().push_back(std::move(forget)); }

// ---- Which one ----------------------------------------------------------------------------------------------------

Shared<Festival> FestivalActivity_CenterManager::CurFestival() {
    // If two windows overlap, the earlier row of the table wins.
    for (auto& festival : festivals())
        if (windowOf(*festival).isOpen()) return festival;
    return {};
}
EnumFestival FestivalActivity_CenterManager::CurActivity() {
    auto festival = CurFestival();
    return festival ? festival->FestivalName() : EnumFestival{};
}
DateTime FestivalActivity_CenterManager::endTime() {
    auto festival = CurFestival();
    return festival ? windowOf(*festival).end() : DateTime();
}
bool FestivalActivity_CenterManager::isOn(EnumFestivalActivity activity) {
    auto festival = CurFestival();
    return festival && std::ranges::any_of(activitiesOf(*festival),
                                           [&](auto& row) { return row->FestivalActivityName() == activity; });
}

// ---- What is counted ----------------------------------------------------------------------------------------------

// Whether the counts are still those of another one
static bool isNew(const Festival& festival) {
    // The whole text of the window is compared, not the festival's kind, so the same festival with
    // other dates also counts as new.
    return FestivalActivity_CenterManager::Record().lastActivityDateString != windowOf(festival).name();
}
void FestivalActivity_CenterManager::GetActivityTime() {
    auto festival = CurFestival();
    if (!festival || !isNew(*festival)) return;
    const std::string window = windowOf(*festival).name();
    MDebug::Log("当前活动：" + enumName(festival->FestivalName()) + " " + window);
    SettingsStore::Group together(settings());
    // From here on isNew() gives false, so later calls return early and the clean-up runs once for
    // a window. The record is replaced before the forgetters run, so one that looks at Record()
    // finds the fresh counts; saving comes last and includes what they change there.
    record = FestivalRecord{.lastActivityDateString = window};
    for (auto& forget : forgetters()) forget();
    SaveData();
}

FestivalRecord& FestivalActivity_CenterManager::Record() {
    // Reads the save at the first call, and again after ResetData(). That call destroys the
    // record, so a reference taken here must not be kept across it.
    if (!*record) record = read();
    return **record;
}
void FestivalActivity_CenterManager::SaveData() {
    const FestivalRecord& now = Record();
    SettingsStore::Group together(settings());
    // This order is the format that read() takes apart by number. A value put in the middle would
    // shift the ones after it in existing saves.
    MPlayerPrefs::SetString(kSave, join(std::vector{now.lastActivityDateString, join(now.charge_isGotAward, "_"),
                                                    textOf(now.charge_totalPay), textOf(now.conCharge_chargeCount),
                                                    now.conCharge_chargeDate.text(), join(now.conCharge_isGet, "_"),
                                                    textOf(now.diamondRotary_rotaryCount), textOf(now.openBox_tenTime)},
                                        ","));
    MPlayerPrefs::SetString(kSkins, textOf(now.buySkinCount) + "," + join(now.buySkinArray, "_"));
}
void FestivalActivity_CenterManager::ResetData() { record = std::nullopt; }

// ---- Dots ---------------------------------------------------------------------------------------------------------

bool FestivalActivity_CenterManager::CheckActivityRedPoint(EnumFestivalActivity activity) {
    // An activity can have several dots registered, and one that says yes is enough. An activity
    // with none is never marked.
    auto [from, to] = dots().equal_range(activity);
    return std::any_of(from, to, [](auto& dot) { return dot.second(); });
}
bool FestivalActivity_CenterManager::CanShowRedDot() {
    auto festival = CurFestival();
    if (!festival) return false;
    // A festival that hasn't been entered yet gets a dot by itself. The test comes first because
    // until GetActivityTime() has run, the pages' own checks would look at the counts of the
    // festival before.
    return isNew(*festival) || std::ranges::any_of(activitiesOf(*festival), [](auto& row) {
               return CheckActivityRedPoint(row->FestivalActivityName());
           });
}

// ---- The window ---------------------------------------------------------------------------------------------------

void FestivalActivity_CenterManager::_OnPanelShown() {
    constexpr int kFestivalPage = 5;
    LogManager::QAnalyticsSendPageLog(kFestivalPage);
    build();
}
void FestivalActivity_CenterManager::_OnPanelHidden() { AdsEgySupManager::IsShowDia = false; }
void FestivalActivity_CenterManager::build() {
    GetActivityTime();
    auto festival = CurFestival();
    Quiet->setActive(!festival);
    Gifts->object()->setActive(bool(festival));
    if (!festival) return;
    // exchange() stores the new window's text and returns the old one, so this compares old with
    // new. If they are equal, the tabs stay and so does the page the player has chosen.
    if (std::exchange(built, windowOf(*festival).name()) != built) {
        Gifts->clear();
        tabs.clear();
        for (auto& activity : activitiesOf(*festival)) {
            ObjectRef tab = Gifts->add("festival/" + activity->PanelName, "festival/Tab");
            // The table holds a line break as the two characters backslash and n, which become a
            // real one here.
            tab->below("Caption")->get<Label>()->text = replace(activity->BtnName, "\\n", "\n");
            tab->below("Icon")->get<Image>()->sprite = Lookups::GetSprite(activity->Icon);
            tabs.push_back(activity->FestivalActivityName());
        }
    }
    // A negative index becomes 0, the first tab.
    Gifts->choose(std::max(0, Gifts->current()));
    SetRedPoint();
}
// One may end while its window is open, and another begin.
void FestivalActivity_CenterManager::onFrame() {
    auto festival = CurFestival();
    // With a festival, the tabs must be visible and belong to its window; without one, they must
    // be hidden. build() runs when this no longer holds, while the dots alone are renewed at the
    // clock's ticks instead of in every frame.
    const bool isSame = festival ? Gifts->active() && built == windowOf(*festival).name() : !Gifts->active();
    if (!isSame) build();
    else if (clock.hasTicked()) SetRedPoint();
}
void FestivalActivity_CenterManager::SetRedPoint() {
    // build() adds to `tabs` and to Gifts in the same step, so one index serves both.
    for (size_t i = 0; i < tabs.size(); i++) Gifts->markDot(int(i), CheckActivityRedPoint(tabs[i]));
}

void EventTimeLeft::refresh() {
    const EventWindow event(parameter);
    // The festival's end comes through CurFestival(), which needs a network and the server's time,
    // so offline this countdown reads as ended. A named event needs just isNow() and counts on.
    // Outside its window, also before the beginning, it gets the default DateTime and the closing
    // words.
    const DateTime end = parameter.empty() ? FestivalActivity_CenterManager::endTime()
                         : event.isNow()   ? event.end()
                                           : DateTime();
    const TimeSpan left = end - TimeDataManager::NowTime();
    const char* words = parameter.empty() ? "剩余时间:{0}日{1}时{2}分" : "活动倒计时:{0}日{1}时{2}分";
    object()->get<Label>()->text =
        left > TimeSpan() ? fillIn(words, left.days(), left.hours(), left.minutes()) : "活动已结束";
}
