/*
 * Shows the offered heroes on cards, lets the player look at each one's skills, and makes the
 * chosen one an owned hero in the team. beSelectRoleID is a place in Roles, Cards and SelectPanel,
 * which must stay in the same order, and not a hero's id. Opening the panel fills Roles and
 * chooses place 0, so the skill and confirm buttons have a hero to work with from the start.
 */
#include "game/heroes/select_default_role.h"

#include "engine/base/settings_store.h"
#include "engine/base/text.h"
#include "engine/core/animator.h"
#include "engine/screen/input.h"
#include "game/battle/skills/skill_data.h"
#include "game/core/panel_name.h"
#include "game/core/player_data_manager.h"
#include "game/flow/levels.h"
#include "game/flow/main_panel.h"
#include "game/flow/models.h"
#include "game/heroes/fight_team.h"
#include "game/heroes/get_hero.h"
#include "game/heroes/hero_stage.h"
#include "game/heroes/role_data_manager.h"
#include "game/items/lookups.h"
#include "game/ui/ui_manager.h"

DESCRIBE_TYPE(SelectDRoleManager, fields(Cards, SelectPanel, Skills, Ways, ChosenName, Story, SkillTip, SkillDescrib),
              calls(BtnOfSelectRole, BtnDownOfShowSkill, BtnUpOfShowSkill, BtnOfSureSelect))

void SelectDRoleManager::_OnPanelCreated() {
    Levels::Instance()->SetCover_MainMask(false);
    GetHeroWindowManager::OnShow(PanelName::MainPanel, false);
    for (int id : offered) Roles.push_back(RoleDataManager::FindRole(id));
    for (size_t i = 0; i < Roles.size(); i++) showHero(Cards.at(i), *Roles[i]);
    BtnOfSelectRole(0);
}

void SelectDRoleManager::showHero(ObjectRef card, const HeroData& hero) {
    card->below("Name")->get<Label>()->text = hero.RoleName;
    card->below("Kind")->get<Label>()->text = Lookups::KindName.at(size_t(hero.AttackType));
    // Ways has no entry for kind 0, unlike the two lists in Lookups: a hero of kind 1 takes Ways
    // 0, but KindName 1 and Tags 1.
    card->below("Way")->get<Label>()->text = Ways.at(size_t(hero.AttackType) - 1);
    card->below("Tag")->get<Image>()->sprite = Lookups::Instance()->Tags.at(size_t(hero.AttackType));
    SetModel(card->below("Model"), Models::GetRoleModel(hero.RoleModel));
}

void SelectDRoleManager::BtnOfSelectRole(int id) {
    beSelectRoleID = id;
    // Every card is set again, so the one chosen before shrinks back to .96 and loses its mark.
    for (size_t i = 0; i < SelectPanel.size(); i++) {
        SelectPanel[i]->setActive(int(i) == id);
        float size = int(i) == id ? 1.04f : .96f;
        scaleTo(Cards[i], {size, size, size}, .2f).ease(Ease::OutBack);
    }
    auto& hero = *Roles.at(size_t(id));
    ChosenName->text = hero.RoleName;
    Story->text = hero.Describe;
    showSkills(Skills, hero);
    if (auto animator = Cards[size_t(id)]->below<Animator>()) animator->play("Show");
}

void SelectDRoleManager::BtnDownOfShowSkill(int skill) {
    auto data = RoleDataManager::Instance()->getRoleSkill(*Roles.at(size_t(beSelectRoleID)), skill);
    // Slots above 4 show the line for a special skill in place of the cooldown in seconds.
    SkillDescrib->text =
        fillIn("<size=26>{0}</size>\n{1}", data->Name, data->Describe) +
        (skill > 4 ? "\n<color=red>角色特技</color>" : fillIn("\n<color=red>冷却时间:{0}秒</color>", data->CD));
    // Moves the origin to the middle of the screen: on 1920 by 1080 a finger at 960, 540 becomes
    // 0, 0, and the tip appears 40 above it.
    Vec2 finger = Pointer::place() - Screen::size() * .5f;
    SkillTip->setWorldPosition({finger.x, finger.y + 40, 0});
    SkillTip->show();
}
void SelectDRoleManager::BtnUpOfShowSkill() { SkillTip->hide(); }

void SelectDRoleManager::BtnOfSureSelect() {
    SettingsStore::Group together(settings());  // or a player whose game ends here would choose a second one
    auto heroes = RoleDataManager::Instance();
    auto chosen = Roles.at(size_t(beSelectRoleID));
    // RoleActivation takes level and quality from the hero it is given, so this has to be set
    // before the call.
    chosen->Quality = 1;
    heroes->RoleActivation(*chosen, true);
    // Activation changes the hero in RoleList, so he is fetched from there for the next panel, the
    // head image and the team.
    auto hero = heroes->FindRoleInRolelist(*chosen);
    GetHeroWindowManager::role = hero;
    PlayerDataManager::Instance()->SaveHeadImage(replace(hero->RoleIcon, "_1", ""));
    auto ui = UIManagerBase::Instances();
    ui->UIPanel.push_back(PanelName::MainPanel);
    ui->OpenPanel(PanelName::GetHero);
    MainPanelManager::SetTutorial("FirstCG", 2);
    FightTeam::Instance()->ChangeToPlayList(0, hero, true);
    ui->DestroyPanel(PanelName::SelectDefaultRole);
}
