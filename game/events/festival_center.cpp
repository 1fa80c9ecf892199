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
#include "game/flow/lookups.h"
#include "game/sdk/game_logs.h"
#include "game/ui/tab_pages.h"

DESCRIBE_TYPE(FestivalActivity_CenterManager, fields(Gifts, Quiet))
DESCRIBE_TYPE(EventTimeLeft, fields(parameter))

namespace {
constexpr const char *kSave = "FestivalActivityData", *kSkins = "summerVa";
constexpr size_t kTiers = 5;

Global<Shared<Festival>> chosen;
Global<std::optional<FestivalRecord>> record;
const AtReset otherSave("FestivalActivity_CenterManager::ResetData", FestivalActivity_CenterManager::ResetData);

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
Rows<Activity> activitiesOf(const Festival& festival) {
    static const LateTable<Rows<Activity>> all{"Activity"};
    Rows<Activity> rows;
    for (int id : festival.Activities)
        if (auto row = rowOf(*all, id, &Activity::ID)) rows.push_back(row);
    return rows;
}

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

void FestivalActivity_CenterManager::GetActivityTime() {
    chosen = nullptr;
    for (auto& festival : festivals()) {
        if (festival->TestOpen) QBaseData::serverDynamicData[festival->ServerParam] = festival->TimeString;
        if (!EventWindow(festival->ServerParam).isOpen()) continue;
        chosen = festival;
        break;
    }
    if (!*chosen) return;
    const std::string window = EventWindow(chosen.get()->ServerParam).name();
    if (Record().lastActivityDateString == window) return;
    MDebug::Log("当前活动：" + enumName(CurActivity()) + " " + window);
    SettingsStore::Group together(settings());
    record = FestivalRecord{.lastActivityDateString = window};
    for (auto& forget : forgetters()) forget();
    SaveData();
}

bool FestivalActivity_CenterManager::HaveActivity() {
    GetActivityTime();
    return *chosen != nullptr;
}
bool FestivalActivity_CenterManager::isOn(EnumFestivalActivity activity) {
    return HaveActivity() && CheckActivity(activity);
}
Shared<Festival> FestivalActivity_CenterManager::CurFestival() { return *chosen; }
EnumFestival FestivalActivity_CenterManager::CurActivity() {
    return *chosen ? chosen.get()->FestivalName() : EnumFestival{};
}
DateTime FestivalActivity_CenterManager::endTime() {
    return *chosen ? EventWindow(chosen.get()->ServerParam).end() : DateTime();
}
bool FestivalActivity_CenterManager::CheckActivity(EnumFestivalActivity activity) {
    if (!*chosen) return false;
    return std::ranges::any_of(activitiesOf(**chosen),
                               [&](auto& row) { return row->FestivalActivityName() == activity; });
}

// ---- What is counted ----------------------------------------------------------------------------------------------

FestivalRecord& FestivalActivity_CenterManager::Record() {
    if (!*record) record = read();
    return **record;
}
void FestivalActivity_CenterManager::SaveData() {
    const FestivalRecord& now = Record();
    SettingsStore::Group together(settings());
    MPlayerPrefs::SetString(kSave, join(std::vector{now.lastActivityDateString, join(now.charge_isGotAward, "_"),
                                                    textOf(now.charge_totalPay), textOf(now.conCharge_chargeCount),
                                                    now.conCharge_chargeDate.text(), join(now.conCharge_isGet, "_"),
                                                    textOf(now.diamondRotary_rotaryCount), textOf(now.openBox_tenTime)},
                                        ","));
    MPlayerPrefs::SetString(kSkins, textOf(now.buySkinCount) + "," + join(now.buySkinArray, "_"));
}
void FestivalActivity_CenterManager::ResetData() {
    record = std::nullopt;
    chosen = nullptr;
}

// ---- Dots ---------------------------------------------------------------------------------------------------------

bool FestivalActivity_CenterManager::CheckActivityRedPoint(EnumFestivalActivity activity) {
    auto [from, to] = dots().equal_range(activity);
    return std::any_of(from, to, [](auto& dot) { return dot.second(); });
}
bool FestivalActivity_CenterManager::CanShowRedDot() {
    if (!HaveActivity()) return false;
    return std::ranges::any_of(activitiesOf(**chosen),
                               [](auto& row) { return CheckActivityRedPoint(row->FestivalActivityName()); });
}

// ---- The window ---------------------------------------------------------------------------------------------------

void FestivalActivity_CenterManager::_OnPanelShown() {
    constexpr int kFestivalPage = 5;
    LogManager::QAnalyticsSendPageLog(kFestivalPage);
    build();
}
void FestivalActivity_CenterManager::_OnPanelHidden() { AdsEgySupManager::IsShowDia = false; }
void FestivalActivity_CenterManager::build() {
    const bool isOn = HaveActivity();
    Quiet->setActive(!isOn);
    Gifts->object()->setActive(isOn);
    if (!isOn) return;
    if (std::exchange(built, Record().lastActivityDateString) != built) {
        Gifts->clear();
        tabs.clear();
        for (auto& activity : activitiesOf(**chosen)) {
            ObjectRef tab = Gifts->add("festival/" + activity->PanelName, "festival/Tab");
            tab->below("Caption")->get<Label>()->text = replace(activity->BtnName, "\\n", "\n");
            tab->below("Icon")->get<Image>()->sprite = Lookups::GetSprite(activity->Icon);
            tabs.push_back(activity->FestivalActivityName());
        }
    }
    Gifts->choose(std::max(0, Gifts->current()));
    SetRedPoint();
}
// One may end while its window is open, and another begin.
void FestivalActivity_CenterManager::onFrame() {
    const bool isSame = HaveActivity() ? Gifts->active() && built == Record().lastActivityDateString : !Gifts->active();
    if (!isSame) build();
    else if (clock.hasTicked()) SetRedPoint();
}
void FestivalActivity_CenterManager::SetRedPoint() {
    for (size_t i = 0; i < tabs.size(); i++) Gifts->markDot(int(i), CheckActivityRedPoint(tabs[i]));
}

void EventTimeLeft::refresh() {
    const EventWindow event(parameter);
    const DateTime end = parameter.empty() ? FestivalActivity_CenterManager::endTime()
                         : event.isNow()   ? event.end()
                                           : DateTime();
    const TimeSpan left = end - TimeDataManager::NowTime();
    object()->get<Label>()->text = left > TimeSpan()
                                       ? fillIn("剩余时间：{0}日{1}时{2}分", left.days(), left.hours(), left.minutes())
                                       : "活动已结束";
}
