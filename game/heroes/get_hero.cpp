#include "game/heroes/get_hero.h"

#include "engine/base/text.h"
#include "engine/core/animator.h"
#include "game/battle/skills/skill_data.h"
#include "game/flow/main_panel.h"
#include "game/flow/ui_game_manager.h"
#include "game/heroes/hero_ids.h"
#include "game/heroes/role_data_manager.h"
#include "game/ui/audio_manager.h"

Global<Shared<HeroData>> GetHeroWindowManager::role;
Global<PanelName> GetHeroWindowManager::toPanelName = PanelName::TeamPanel;
Global<bool> GetHeroWindowManager::ShowSecondHero;
Global<bool> GetHeroWindowManager::IsPlayTeach;

DESCRIBE_TYPE(GetHeroWindowManager,
              fields(Name, Level, Race, GetDifficulty, BackInfo, StarManager, Tag, Skill, Model, ShowSkillInfoParent,
                     ShowSkillInfo, CallEffect, HeroNatureParent, EffectCamera),
              calls(PointDownShowSkill, PointUpCloseSkill, BtnExit))

void GetHeroWindowManager::_OnPanelShown() {
    if (!role.get()) role = RoleDataManager::Instance()->RoleList.at(0);
    MainPanelManager::IsFromGetHeroPanel = true;
    start(reveal());
}

Routine GetHeroWindowManager::reveal() {
    CallEffect[0]->show();
    co_await seconds(.45f);
    CallEffect[1]->show();
    const HeroData& hero = *role.get();
    SetModel(Model, Models::GetRoleModel(hero.RoleModel));
    if (auto animator = Model->below<Animator>()) animator->play("Show");
    AudioManager::Instance()->PlaySpeak(hero.RoleName + textOf(hero.RoleID));
    co_await seconds(.5f);
    HeroNatureParent->show();
    SetDefaultInfo();
    turnStage(25);
    if (!std::exchange(IsPlayTeach.get(), false)) co_return;
    UIGameManager::Instance()->ToPlayTutorial(12);
    MainPanelManager::SetTutorial("Teach12", 3);
}

// The hero is seen from a little to the side once his facts stand beside him.
void GetHeroWindowManager::turnStage(float angle) { turnTo(EffectCamera, {0, angle, 0}, .5f); }

void GetHeroWindowManager::SetDefaultInfo() {
    auto lookups = Lookups::Instance();
    const HeroData& hero = *role.get();
    Name->text = hero.RoleName;
    Level->text = "等级:" + textOf(hero.Level);
    SetShowStar(StarManager, hero.Quality);
    Tag->sprite = lookups->Tags.at(size_t(hero.AttackType));
    Race->text = lookups->RaceName.at(size_t(hero.Species));
    GetDifficulty->text = lookups->GetRoleQuality(hero.Rarity);
    BackInfo->text = hero.Describe;
    for (size_t i = 0; i < Skill.size(); i++)
        Skill[i]->sprite = Lookups::GetSprite(RoleDataManager::Instance()->getRoleSkill(hero, int(i))->Icon);
}

void GetHeroWindowManager::PointDownShowSkill(int skill) {
    ShowSkillInfoParent->show();
    Vec3 icon = Skill.at(size_t(skill))->object()->worldPosition();
    ShowSkillInfoParent->setWorldPosition({icon.x, icon.y - 60, icon.z});
    ShowSkillInfo->text = RoleDataManager::Instance()->getRoleSkill(**role, skill)->Describe;
}
void GetHeroWindowManager::PointUpCloseSkill() { ShowSkillInfoParent->hide(); }

void GetHeroWindowManager::BtnExit() {
    if (!std::exchange(ShowSecondHero.get(), false))
        return ShowPanel(std::exchange(toPanelName.get(), PanelName::TeamPanel));
    role = RoleDataManager::Instance()->FindRoleInRolelist(HeroId::承钧);
    clearStage();
    start(reveal());
}

void GetHeroWindowManager::_OnPanelHidden() {
    AudioManager::Instance()->StopSpeak();
    clearStage();
    MainPanelManager::IsFromGetHeroPanel = false;
}

void GetHeroWindowManager::clearStage() {
    for (auto& effect : CallEffect) effect->hide();
    for (auto& model : Model->children()) model->hide();
    HeroNatureParent->hide();
    turnStage(0);
}
