/*
 * Runs a hero's journey: one window lets the player choose who comes along, the other leads
 * through that hero's missions. BthChoiceHero grants the hero and saves the choice in
 * AchievementDataManager, from which the mission window reads hero and current mission.
 * UpdateMissionUI sets MissionData, so it must run before StartMission or Jump. CompleteMission
 * pays the award and moves on to the next mission, or closes the window when the journey has
 * ended.
 */
#include "game/tasks/heros_journey.h"

#include "engine/base/settings_store.h"
#include "engine/base/text.h"
#include "game/battle/skills/skill_data.h"
#include "game/core/mdebug.h"
#include "game/core/panel_name.h"
#include "game/flow/main_panel.h"
#include "game/flow/ui_game_manager.h"
#include "game/gear/bless_panel_manager.h"
#include "game/gear/equipment_panel_manager.h"
#include "game/heroes/get_hero.h"
#include "game/heroes/hero_stage.h"
#include "game/heroes/heros_panel_manager.h"
#include "game/heroes/role_data_manager.h"
#include "game/stages/tollgate_panel_manager.h"
#include "game/tasks/achievement_data_manager.h"
#include "game/tasks/goal_ways.h"
#include "game/ui/tile.h"
#include "game/ui/ui_manager.h"

DESCRIBE_TYPE(HerosJourneyManager,
              fields(HerosJourneyHeroUIList, heroSkillIcon, heroName, heroLevel, fightType, getDiffect, maxFightAble,
                     heroBg, SkillInfo, attackType, Stage, heroStars, SkillDesPatent),
              calls(ShowChoicedHero, BthChoiceHero, PointDownShowSkillInfo, PointUpCloseSkillInfo))
DESCRIBE_TYPE(HerosJourneyWindowManger,
              fields(MissionName, MissionDes, MissionAwardName, MissionProgressText, HeroName, MissionAward,
                     MissionProgressSlider, Progress, BtnStart, CompleteHint, Model),
              calls(StartMission, CompleteMission))

// ---- Whom to go with ----------------------------------------------------------------------------------------------

void HerosJourneyManager::_OnPanelCreated() {
    // RoleDatalist keeps the order of ChoiceHeroID, and CurRolePos and the row of hero tiles go by
    // the same index. It is filled on creation, as doing so on each showing would append the
    // heroes again.
    for (int id : ChoiceHeroID) RoleDatalist.push_back(RoleDataManager::Instance()->FindRoleInRolelistForTies(id));
}
void HerosJourneyManager::_OnPanelShown() {
    // There must be a tile for each hero, or at() throws.
    for (size_t i = 0; i < RoleDatalist.size(); i++) HerosJourneyHeroUIList.at(i)->showHero(*RoleDatalist[i]);
    ShowChoicedHero(CurRolePos);
}

void HerosJourneyManager::ShowChoicedHero(int heroIndex) {
    CurRolePos = heroIndex;
    for (int i = 0; i < int(HerosJourneyHeroUIList.size()); i++)
        HerosJourneyHeroUIList[size_t(i)]->choose(i == heroIndex);
    const HeroData& hero = *RoleDatalist.at(size_t(heroIndex));
    heroName->text = hero.RoleName;
    heroLevel->text = "等级:" + textOf(hero.Level);
    // AttackType is the index into both the icons and the names, so the two tables must keep the
    // same order.
    attackType->sprite = Lookups::Instance()->Tags.at(size_t(hero.AttackType));
    fightType->text = Lookups::KindName.at(size_t(hero.AttackType));
    SetShowStar(heroStars, hero.Quality);
    getDiffect->text = "难";
    maxFightAble->text = "1350";
    heroBg->text = hero.Describe;
    showSkills(heroSkillIcon, hero);
    // The hero must be on the stage before he can react.
    Stage->present(hero);
    Stage->react("Show");
}

void HerosJourneyManager::PointDownShowSkillInfo(int skill) {
    // The number counts both the hero's skills and the icons, so it must be valid for both.
    auto data = RoleDataManager::Instance()->getRoleSkill(*RoleDatalist.at(size_t(CurRolePos)), skill);
    SkillInfo->text = fillIn("<size=26>{0}</size>\n{1}", data->Name, data->Describe);
    Vec3 icon = heroSkillIcon.at(size_t(skill))->object()->worldPosition();
    // The box is moved before it is shown, 44 units above the icon that is pressed.
    SkillDesPatent->setWorldPosition({icon.x, icon.y + 44, icon.z});
    SkillDesPatent->show();
}
void HerosJourneyManager::PointUpCloseSkillInfo() { SkillDesPatent->hide(); }

void HerosJourneyManager::BthChoiceHero() {
    MDebug::Log("点击选择");
    auto journey = AchievementDataManager::Instance();
    // A saved ID of 0 means that nobody was chosen yet. With any other, the window is left before
    // anything is granted.
    if (journey->GetSelectHeroId()) return BaseReturn();  // one hero comes along, not all three
    RoleInRoleList = RoleDatalist.at(size_t(CurRolePos));
    std::vector<GoodsInfo> fragments;  // of who is there already
    {
        // The grant, the choice and the guide's first step are written in one group. The inner
        // block ends it before a window opens.
        SettingsStore::Group together(settings());
        fragments = GoodsGrants::AddAllData(RoleInRoleList->heroID(), 1);
        journey->SaveSelectHeroId(RoleInRoleList->heroID());
        MainPanelManager::SetTutorial("teach22", 1);
    }
    // For a hero who was there already, the fragments are shown over the hub and the presentation
    // of a new hero is skipped.
    if (!fragments.empty()) {
        ShowPanel(PanelName::MainPanel);
        return GoodsGrants::SetGetWindowUI(fragments);
    }
    // The flag and the role are static state of other windows and are set before the hub is
    // opened.
    MainPanelManager::IsFromGetHeroPanel = true;
    GetHeroWindowManager::role = RoleInRoleList;
    ShowPanel<GetHeroWindowManager>(PanelName::MainPanel, false);  // where the guides go on
}

// ---- The missions -------------------------------------------------------------------------------------------------

Global<Shared<HeroData>> HerosJourneyWindowManger::SelecteRole;

void HerosJourneyWindowManger::_OnPanelShown() {
    // This comes before UpdateMissionUI, since awardOf and ShowProgress read SelecteRole. It may
    // be null: the model is then hidden and the name left as it was.
    SelecteRole = AchievementDataManager::Instance()->journeyHero();
    Model->setActive(bool(SelecteRole.get()));
    if (const auto& hero = SelecteRole.get()) {
        HeroName->text = hero->RoleName;
        SetModel(Model, Models::GetRoleModel(hero->RoleModel));
    }
    UpdateMissionUI();
}
void HerosJourneyWindowManger::_OnPanelHidden() { AchievementDataManager::Instance()->CheckHeroJourney(); }
void HerosJourneyWindowManger::onFrame() {
    // The window doesn't outlast the hub: it closes itself once IsExistence is false.
    if (!MainPanelManager::IsExistence) HidePanelSelf();
}

void HerosJourneyWindowManger::UpdateMissionUI() {
    MissionData = AchievementDataManager::Instance()->getCurrentHeroJourney();
    // Without a current mission the window closes. Everything below relies on MissionData being
    // set.
    if (!MissionData) return HidePanelSelf();
    MDebug::Log("当前任务" + MissionData->Name);
    MissionName->text = MissionData->Name;
    MissionDes->text = MissionData->Describe;
    ShowAward(*MissionData);
    ShowProgress(*MissionData);
    IsMissionCanStart();
}

// A mission gives one kind of goods: the first that it names.
static GoodsInfo awardOf(const Achievement& mission) {
    constexpr int kHisFragments = 200;
    // The order of the tests decides: a mission naming 50 diamonds and 1000 gold gives the
    // diamonds alone. The item is used when none of the four amounts is set.
    if (mission.AwardDiamond) return {int(AllItems::钻石), mission.AwardDiamond, 1};
    if (mission.AwardGold) return {int(AllItems::金币), mission.AwardGold, 1};
    if (mission.AwardPlayerExp) return {int(AllItems::玩家经验), mission.AwardPlayerExp, 1};
    if (mission.AwardVigor) return {3, mission.AwardVigor, 1};
    auto& hero = HerosJourneyWindowManger::SelecteRole.get();
    // Item 200 means fragments of whoever was chosen and is replaced by that hero's DebrisID.
    // Without a hero the number stays as it is.
    bool isHis = mission.AwardItemID == kHisFragments && hero;
    return {isHis ? hero->DebrisID : mission.AwardItemID, mission.AwardItemNumber, 1};
}

void HerosJourneyWindowManger::ShowAward(const Achievement& mission) {
    // CompleteMission asks awardOf as well, so what is shown is what is paid.
    GoodsInfo award = awardOf(mission);
    MissionAward->showGoods(award.Type, award.Num);
    MissionAwardName->text = Lookups::GetItmeName(award.Type);
}

void HerosJourneyWindowManger::ShowProgress(const Achievement& mission) {
    auto& hero = SelecteRole.get();
    int done = 0, needed = 0;
    // Each type has its own counter and target. A type not listed leaves needed at 0 and so has no
    // bar.
    switch (mission.MissionType) {
        case 1: done = mission.intensifyTimes, needed = mission.EquipmentLevelUpTimes; break;
        case 2:
            // A RoleQuality other than 0 makes it a goal of quality, otherwise the level counts.
            // Without a hero the count stays at 0.
            if (hero) done = mission.RoleQuality ? hero->Quality : hero->Level;
            needed = mission.RoleQuality ? mission.RoleQuality : mission.RoleLevel;
            break;
        case 3: done = mission.intensifyTimes, needed = mission.RuneAmount; break;
        case 4: done = mission.intensifyTimes, needed = mission.CardAmount; break;
        case 6: done = mission.passedTimes, needed = mission.LevelPassedTimes; break;
    }
    // Missions with a guide hide the bar even if they have a target.
    Progress->setActive(needed > 0 && !mission.Teach);
    // This also keeps the division below from having 0 as its divisor.
    if (needed <= 0) return;
    MissionProgressSlider->amount = clamp01(float(done) / float(needed));
    MissionProgressText->text = fillIn("{0}/{1}", std::min(done, needed), needed);
}

void HerosJourneyWindowManger::IsMissionCanStart() {
    // The check comes first because isReached is read right after it. The two objects then exclude
    // each other: either the start button or the hint of completion is shown.
    AchievementDataManager::Instance()->CheckHeroJourney();
    BtnStart->setActive(!MissionData->isReached);
    CompleteHint->setActive(MissionData->isReached);
}

void HerosJourneyWindowManger::StartMission() {
    MDebug::Log("开始任务" + textOf(MissionData->MissionType));
    auto teach = [this] {
        // Teach counts from 1, with 0 for no guide, while ToPlayTutorial counts from 0: a Teach of
        // 3 plays tutorial 2.
        UIGameManager::Instance()->ToPlayTutorial(MissionData->Teach - 1);
        MissionData->isTeachFinish = true;
    };
    switch (MissionData->MissionType) {
        case 1: ShowPanel<EquipmentPanelManager>(SelecteRole.get()); break;
        case 2:
            HerosPanelManager::role = SelecteRole.get();
            ShowPanel(PanelName::HerosPanel);
            break;
        case 3:
            BlessPanelManager::role = SelecteRole.get();
            ShowPanel(PanelName::BlessPanel);
            break;
        case 4: InterfaceJump(PanelName::ScienceTechnologyPanel); break;
        case 6:
            // The guide comes first; once isTeachFinish is set, the button leads to the place
            // itself.
            if (MissionData->Teach && !MissionData->isTeachFinish) teach();
            else Jump();
            break;
        case 8:
            // The guide with number 1 isn't played as a tutorial. It goes on with step 2 of
            // teach22, whose step 1 was set when the hero was chosen.
            if (MissionData->Teach != 1) teach();
            else MainPanelManager::SetTutorial("teach22", 2);
            // teach has set this already, but the branch for number 1 hasn't.
            MissionData->isTeachFinish = true;
            break;
    }
    // Reached by every type, also by one without a case, which then merely closes the window.
    HidePanelSelf();
}

void HerosJourneyWindowManger::Jump() {
    MDebug::Log("跳转界面类型" + textOf(MissionData->LevelType));
    const PanelName way = GoalWays::of(*MissionData);
    // A LevelType without a screen is logged and nothing opens, though StartMission still hides
    // the window.
    if (way == PanelName::Null) return MDebug::Log("跳转错误");
    if (way == PanelName::EquipmentPanel) {
        // The gear shown here is that of the first in the team, whereas a mission of type 1 opens
        // it for the journey's hero.
        EquipmentPanelManager::OnShow(FightTeam::Instance()->ToPlayRole[0]);
        return ShowPanel(way);
    }
    if (way != PanelName::TollgatePanel) {
        // The jump needs a hub. If there is none, the hub itself is opened instead of the target.
        if (auto hub = MainPanelManager::Instance()) return hub->InterfaceJump(way);
        return ShowPanel(PanelName::MainPanel);
    }
    // The stage page takes its target from these statics, so all three are set before it opens.
    CurrentPlay::CurrentLevel = MissionData->LevelID;
    CurrentPlay::tollgateMode = TOLLGATE_MODE::普通;  // elite stages don't count
    TollgatePanelManager::CurrentGateID = -1;         // the page of that stage
    ShowPanel(PanelName::TollgatePanel);
}

void HerosJourneyWindowManger::CompleteMission() {
    auto journey = AchievementDataManager::Instance();
    // The test of isAwardGet keeps an award from being paid twice.
    if (!MissionData || !MissionData->isReached || MissionData->isAwardGet) return;
    MDebug::Log("完成任务");
    {
        // The award, its mark and the possible end of the journey are written together, and the
        // group ends before the window is redrawn.
        SettingsStore::Group together(settings());
        GoodsInfo award = awardOf(*MissionData);
        GoodsGrants::SetGetWindowUI(GoodsGrants::AddAllData(award.Type, award.Num, OUTPUTTYPE::游戏内活动));
        journey->setAwardGot(*MissionData);
        // Asked after the mark is set, so that the mission just paid no longer counts as open.
        if (journey->getHeroJourneyList().empty()) journey->SaveEndJoureny();
    }
    if (journey->IsEndJoureny()) HidePanelSelf();
    else UpdateMissionUI();
    // The red dots come last, when award and mission have changed. The hub may be absent.
    if (auto hub = MainPanelManager::Instance()) hub->SetRedPoint();
}
