#include "game/tasks/achievement_manager.h"

#include "engine/base/settings_store.h"
#include "engine/base/text.h"
#include "engine/screen/controls.h"
#include "game/core/mdebug.h"
#include "game/core/panel_name.h"
#include "game/flow/ui_game_manager.h"
#include "game/items/lookups.h"
#include "game/tasks/achievement_data_manager.h"
#include "game/tasks/goal_row.h"
#include "game/tasks/goal_ways.h"

Global<bool> AchievementManager::IsFromAchievent;
Global<int> AchievementManager::ButtonID;
DESCRIBE_TYPE(AchievementManager,
              fields(Tabs, List, PopLayer, ShowNormalAwardIcon, ShowPlayerAwardIcon, ShowNormalAwardName,
                     ShowPlayerAwardName),
              calls(SureToGetAward))

static AchievementDataManager& achievements() { return *AchievementDataManager::Instance(); }

// ---- What is there to take ----------------------------------------------------------------------------------------

static bool isToTake(const Achievement& ach) {
    return ach.isReached && !ach.isAwardGet && ach.MissionTag != Achievement::kJourney;
}
bool AchievementManager::CheckAch(bool IsAll, int MissionTag) {
    return std::ranges::any_of(AchievementDataManager::getAchievementList(),
                               [&](auto& ach) { return isToTake(*ach) && (IsAll || ach->MissionTag == MissionTag); });
}

void AchievementManager::CheckAchievement() {
    achievements().CheckMissionAchievement();
    auto news = filtered(AchievementDataManager::getAchievementList(),
                         [](auto& ach) { return isToTake(*ach) && !ach->isShow; });
    if (news.empty()) return;
    for (auto& ach : news) ach->isShow = true;
    MDebug::Log("打开成就窗口");
    UIGameManager::Instance()->OpenAchievementWindow(news[0]->Name, news[0]->MissionTag);
}

// ---- The screen ---------------------------------------------------------------------------------------------------

void AchievementManager::_OnPanelCreated() {
    for (size_t i = 0; i < Tabs.size(); i++)
        Tabs[i]->changed.add(this, [this, i](bool isOn) { ChangedAchevement(isOn, int(i)); });
}

void AchievementManager::_OnPanelShown() {
    achievements().CheckMissionAchievement();
    AchievementDataManager::setShowComplete();
    PopLayer->hide();
    if (!std::exchange(IsFromAchievent.get(), false)) ButtonID = 0;
    auto tab = Tabs.at(size_t(*ButtonID));
    if (tab->isOn()) ChangedAchevement(true, *ButtonID);
    tab->set(true);
}

void AchievementManager::ChangedAchevement(bool isOn, int achType) {
    if (!isOn) return;
    ButtonID = achType;
    refresh();
    List->jumpTo(0);
}

void AchievementManager::onFrame() {
    if (shownDay != achievements().currentTime) refresh();  // midnight has passed
}

void AchievementManager::refresh() {
    shownDay = achievements().currentTime;
    shownRows = filtered(AchievementDataManager::getAchievementList(),
                         [](auto& ach) { return ach->MissionTag == ButtonID + 1; });
    List->setRows(int(shownRows.size()), {this, &AchievementManager::fill});
    for (size_t i = 0; i < Tabs.size(); i++) Tabs[i]->object()->child("Dot")->setActive(CheckAch(false, int(i) + 1));
}

// A row gives one kind of goods, and experience.
static GoodsInfo prizeOf(const Achievement& ach) {
    if (ach.AwardDiamond) return {int(AllItems::钻石), ach.AwardDiamond, 0};
    if (ach.AwardGold) return {int(AllItems::金币), ach.AwardGold, 0};
    if (ach.AwardVigor) return {int(AllItems::体力), ach.AwardVigor, 0};
    return {ach.AwardItemID, ach.AwardItemNumber, 0};
}
static std::vector<GoodsInfo> awardsOf(const Achievement& ach) {
    std::vector awards{prizeOf(ach), GoodsInfo(int(AllItems::玩家经验), ach.AwardPlayerExp, 0)};
    std::erase_if(awards, [](auto& award) { return !award.Num; });
    return awards;
}

void AchievementManager::fill(int index, ObjectRef row) {
    auto& ach = shownRows.at(size_t(index));
    auto [done, target] = achievements().progressOf(*ach);
    const bool leads = AchievementType(ach->MissionType) == AchievementType::level;
    const PanelName way = leads ? GoalWays::of(*ach) : PanelName::Null;
    Action<> take(this, [this, ach] { BtnComplete(ach); });
    Action<> go(this, [this, way] { GoalWays::go(*this, way); });
    row->get<GoalRow>()->show({.title = ach->Name,
                               .text = ach->Describe,
                               .done = ach->isReached ? target : std::min(done, target - 1),
                               .target = ach->isAwardGet ? 0 : target,
                               .gives = awardsOf(*ach),
                               .isTaken = ach->isAwardGet,
                               .way = way,
                               .over = "达成"},
                              take, leads ? go : Action<>());
}

void AchievementManager::BtnComplete(const Shared<Achievement>& ach) {
    if (!isToTake(*ach)) return;
    {
        SettingsStore::Group together(settings());
        achievements().setAwardGot(*ach);
        AchievementDataManager::AddAchievementAward(*ach);
    }
    showAward(*ach);
}

void AchievementManager::showAward(const Achievement& ach) {
    const auto show = [](Ref<Image> icon, Ref<Label> text, int goods, const std::string& name, int count) {
        icon->object()->parent()->setActive(count > 0);
        icon->sprite = Lookups::GetSprite(goods);
        text->text = fillIn("{0} X {1}", name, count);
    };
    const GoodsInfo prize = prizeOf(ach);
    show(ShowNormalAwardIcon, ShowNormalAwardName, prize.Type, Lookups::GetItmeName(prize.Type), prize.Num);
    show(ShowPlayerAwardIcon, ShowPlayerAwardName, int(AllItems::玩家经验), "玩家经验值", ach.AwardPlayerExp);
    PopLayer->show();
}

void AchievementManager::SureToGetAward() {
    PopLayer->hide();
    achievements().CheckMissionAchievement();  // the experience may have reached the next one
    refresh();
}
