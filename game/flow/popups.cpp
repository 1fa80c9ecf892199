#include "game/flow/popups.h"

#include "engine/base/device.h"
#include "engine/base/lists.h"
#include "engine/base/numbers.h"
#include "engine/base/random.h"
#include "engine/base/text.h"
#include "game/ads_mail/activity_window.h"
#include "game/ads_mail/ads_skin_manager.h"
#include "game/core/panel_name.h"
#include "game/core/player_data_manager.h"
#include "game/core/player_prefs.h"
#include "game/flow/open_new_functions.h"
#include "game/flow/play.h"
#include "game/heroes/hero_ids.h"
#include "game/heroes/role_data_manager.h"
#include "game/shop_events/vip_tower_sys.h"
#include "game/stages/dialogue_system.h"
#include "game/stages/tutorial_step_analy.h"
#include "game/ui/screens.h"
#include "game/ui/tips_window.h"
#include "game/ui/ui_manager.h"

using enum PanelName;
Global<std::vector<int>> Popups::yetOpenPageId;
Global<std::vector<std::vector<int>>> Popups::openDataList;

static void open(PanelName window) { UIManagerBase::Instances()->OpenPanel(window); }
static std::string headFlag(int index) { return "hahi" + std::to_string(index); }

// ---- Web pages that belong to a screen ----------------------------------------------------------------------------

void Popups::GetAvtivityData() {
    auto& activities = ActivitySystem::HaveActivity();
    if (!activities) return;
    openDataList->clear();
    for (size_t place = 0; place < activities->size(); place++)
        for (auto& rule : splitNonEmpty((*activities)[place].site, ",")) {
            std::vector<int> numbers;
            for (auto& number : split(rule, "_")) numbers.push_back(readInt(number, -1));
            if (numbers.size() < 3) continue;
            numbers.resize(3);
            numbers.push_back(int(place));
            openDataList->push_back(numbers);
        }
}

static bool holds(int kind, int threshold) {
    switch (kind) {
        case 1: return VipTowerSys::VipLevel() <= threshold;
        case 2: return PlayerDataManager::Instance()->Player.Scene >= threshold;
        case 3: return PlayerDataManager::Instance()->Player.Level >= threshold;
        default: return false;
    }
}

// An activity shows itself once on a screen, and waits behind its button from then on.
static constexpr const char* kActivitiesSeen = "activitiesSeen";
static std::vector<std::string> activitiesSeen() {
    return splitNonEmpty(MPlayerPrefs::GetString(kActivitiesSeen), ",");
}
static void showActivity(int place, const std::string& name) {
    auto seen = activitiesSeen();
    seen.push_back(name);
    MPlayerPrefs::SetString(kActivitiesSeen, join(seen, ","));
    DailyActivityManager::beSelect = place;  // he reads about this screen first
    open(DailyActivity_Window);
}

void Popups::IsOpenActivityWindow(int pageId) {
    if (Device::isEditor() || contains(*yetOpenPageId, pageId)) return;
    GetAvtivityData();
    const auto seen = activitiesSeen();
    for (auto& rule : *openDataList) {
        if (rule[0] != pageId || !holds(rule[1], rule[2])) continue;
        const int place = rule[3];
        const std::string name = textOf(pageId) + "_" + ActivitySystem::HaveActivity()->at(size_t(place)).id;
        if (contains(seen, name)) continue;
        yetOpenPageId->push_back(pageId);
        return TipsWindow::whenIdle(UIManagerBase::Instances()->GetCurrentOpenPanel(),
                                    Action<>([=] { showActivity(place, name); }));
    }
}

void Popups::OpenActivityPage(const std::string&) { open(DailyActivity_Window); }

// ---- In the hub ---------------------------------------------------------------------------------------------------

void Popups::JudgeOpenNFuntion() {
    static const Action<> tell([] {
        if (OpenNFuntionManager::due()) open(OpenNewFunctions_Window);
    });
    TipsWindow::whenIdle(MainPanel, tell);
}

bool Popups::OpenGiftPanel(PanelName panel) {
    int end = screenRow(panel).untilVip;
    if (panel == Null || (end && VipTowerSys::VipLevel() >= end)) return false;
    open(panel);
    return true;
}

bool Popups::HaveActivityHeadImage(int index) { return MPlayerPrefs::GetInt(headFlag(index)) == 1; }
void Popups::SaveActivityHeadImage(int index) { MPlayerPrefs::SetInt(headFlag(index), 1); }

// ---- When a fight begins ------------------------------------------------------------------------------------------

bool Popups::IsMonthCardDemo() {
    constexpr int kStages[]{4, 6, 8};
    return contains(kStages, Play::now->stage);
}

void Popups::ShowAdsSkinPanel() {
    constexpr int kPercent = 30;
    if (Random::until(0, 100) >= kPercent || TutorialStepAnaly::TutorialPlaying || !AdsSkinManager::HaveReaminNum())
        return;
    if (IsMonthCardDemo() || DialogueSystem::isPlayingDialogue) return;
    auto heroes = RoleDataManager::Instance();
    auto leader = Play::now->team.empty() ? nullptr : Play::now->team[0];
    if (!leader || HeroId::isSkin(leader->RoleID) || leader->skins.size() < 2 || leader->skins[0] == HeroId::峥麓)
        return;
    if (heroes->GetNoBuySkinList(*leader).empty()) return;
    AdsSkinManager::DemoRole = leader;
    open(AdsSkin_Window);
}
