/*
 * Offers a hero on loan for a stage. _OnPanelShown chooses and creates him, and during a game
 * Accept and Decline both end in goOn, which opens the fight panel and calls function. Accept
 * first makes him the whole team and calls function_1; Decline throws that one away. Both
 * functions are static and are emptied once used, so they have to be set again for the next offer.
 */
#include "game/shop_events/trial_hero.h"

#include "engine/base/text.h"
#include "engine/screen/widget.h"
#include "game/battle/skills/skill_data.h"
#include "game/core/panel_name.h"
#include "game/flow/current_play.h"
#include "game/flow/play.h"
#include "game/heroes/hero_stage.h"
#include "game/heroes/role_data_manager.h"
#include "game/items/lookups.h"

Global<Action<>> MonthCardDemoManager::function_1, MonthCardDemoManager::function;
DESCRIBE_TYPE(MonthCardDemoManager, fields(Stage, Name, Kind, Story, Skills, SkillTip, SkillText),
              calls(Accept, Decline, PointDownShowSkill, PointUpCloseSkill))

void MonthCardDemoManager::_OnPanelShown() {
    static const std::map<int, int> kHeroes{{4, 5025}, {6, 5018}, {8, 5006}};
    auto offer = kHeroes.find(Play::now->stage);
    // Stages without an offer of their own get the first entry: a map is sorted by key, so that is
    // stage 4 with hero 5025.
    if (offer == kHeroes.end()) offer = kHeroes.begin();
    DemoRole = RoleDataManager::Instance()->CreateRole(offer->second, HeroData::kTopQuality, offer->first);
    Stage->present(*DemoRole);
    Name->text = DemoRole->RoleName;
    Kind->text = Lookups::KindName.at(size_t(DemoRole->AttackType));
    Story->text = DemoRole->Describe;
    showSkills(Skills, *DemoRole);
}

void MonthCardDemoManager::PointDownShowSkill(int skill) {
    auto data = RoleDataManager::Instance()->getRoleSkill(*DemoRole, skill);
    SkillText->text = fillIn("<size=24>{0}</size>\n{1}", data->Name, data->Describe);
    const Vec3 icon = Skills.at(size_t(skill))->object()->worldPosition();
    SkillTip->setWorldPosition({icon.x, icon.y - 60, icon.z});
    SkillTip->show();
}
void MonthCardDemoManager::PointUpCloseSkill() { SkillTip->hide(); }

void MonthCardDemoManager::Accept() {
    if (!CurrentPlay::isInGame) return ShowPanel(PanelName::MainPanel);  // it was only looked at
    Play::now->isOnLoan = true;
    Play::now->team = {DemoRole, nullptr, nullptr};
    // Emptied before it is called, so a new function set during the call is not wiped out
    // afterwards.
    std::exchange(function_1.get(), {})();
    goOn();
}
void MonthCardDemoManager::Decline() {
    if (!CurrentPlay::isInGame) return ShowPanel(PanelName::MainPanel);
    function_1 = Action<>();
    goOn();
}
void MonthCardDemoManager::goOn() {
    ShowPanel(PanelName::FightPanel);  // it shows who fights
    std::exchange(function.get(), {})();
}
