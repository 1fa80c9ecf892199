#include "game/heroes/get_hero.h"

#include "engine/base/text.h"
#include "engine/screen/controls.h"
#include "game/battle/skills/skill_data.h"
#include "game/core/panel_name.h"
#include "game/flow/main_panel.h"
#include "game/flow/ui_game_manager.h"
#include "game/heroes/effect_camera.h"
#include "game/heroes/fight_team.h"
#include "game/heroes/hero_ids.h"
#include "game/heroes/hero_stage.h"
#include "game/heroes/role_data_manager.h"
#include "game/ui/audio_manager.h"
#include "game/ui/ui_manager.h"

Global<Shared<HeroData>> GetHeroWindowManager::role;
Global<PanelName> GetHeroWindowManager::toPanelName = PanelName::TeamPanel;
Global<bool> GetHeroWindowManager::ShowSecondHero;
Global<bool> GetHeroWindowManager::IsPlayTeach;

const PanelName GetHeroWindowManager::kPanel = PanelName::GetHero;
DESCRIBE_TYPE(GetHeroWindowManager,
              fields(Title, Exit, Name, Level, Race, GetDifficulty, BackInfo, StarManager, Tag, Skill, Stage,
                     ShowSkillInfoParent, ShowSkillInfo, CallEffect, HeroNatureParent),
              calls(PointDownShowSkill, PointUpCloseSkill, BtnExit))

void GetHeroWindowManager::Welcome(const Shared<HeroData>& hero, PanelName next, bool showSecond) {
    role = hero;
    OnShow(next, showSecond);
    UIManagerBase::Instances()->OpenPanel(PanelName::GetHero);
}

void GetHeroWindowManager::_OnPanelShown() {
    if (!role.get()) role = RoleDataManager::Instance()->RoleList.at(0);
    MainPanelManager::IsFromGetHeroPanel = true;
    start(reveal());
}

Routine GetHeroWindowManager::reveal() {
    EffectCamera::face(*Stage);
    CallEffect[0]->show();
    co_await seconds(.45f);
    CallEffect[1]->show();
    const HeroData& hero = *role.get();
    Stage->present(hero);
    Stage->react("Show");
    AudioManager::Instance()->PlaySpeak(hero.RoleName + textOf(hero.RoleID));
    co_await seconds(.2f);
    EffectCamera::turn(*Stage, 25);  // he makes room first
    co_await seconds(.3f);
    HeroNatureParent->show();
    SetDefaultInfo();
    if (!std::exchange(IsPlayTeach.get(), false)) co_return;
    constexpr int kLesson = 12;  // the first hero
    UIGameManager::Instance()->ToPlayTutorial(kLesson);
    MainPanelManager::SetTutorial("Teach" + textOf(kLesson), 3);
}

void GetHeroWindowManager::SetDefaultInfo() {
    auto lookups = Lookups::Instance();
    const HeroData& hero = *role.get();
    const bool isForm = hero.RoleID != hero.heroID();  // he has been here for long
    Title->text = isForm ? "新的形态！" : "新的同伴！";
    Name->text = isForm ? fillIn("{0}·{1}", hero.RoleName, hero.BackIcon) : hero.RoleName;
    Exit->object()->below<Label>()->text = isForm ? "真合身！" : "欢迎加入";
    Level->text = "等级:" + textOf(hero.Level);
    SetShowStar(StarManager, hero.Quality);
    Tag->sprite = lookups->Tags.at(size_t(hero.AttackType));
    Race->text = lookups->RaceName.at(size_t(hero.Species));
    GetDifficulty->text = lookups->GetRoleQuality(hero.Rarity);
    BackInfo->text = hero.Describe;
    showSkills(Skill, hero);
}

void GetHeroWindowManager::PointDownShowSkill(int skill) {
    ShowSkillInfoParent->show();
    Vec3 icon = Skill.at(size_t(skill))->object()->worldPosition();
    ShowSkillInfoParent->setWorldPosition({icon.x, icon.y - 60, icon.z});
    ShowSkillInfo->text = RoleDataManager::Instance()->getRoleSkill(**role, skill)->Describe;
}
void GetHeroWindowManager::PointUpCloseSkill() { ShowSkillInfoParent->hide(); }

void GetHeroWindowManager::BtnExit() {
    if (!HeroNatureParent->active()) return;  // the back key, while he is still arriving: his lesson is to come
    if (!std::exchange(ShowSecondHero.get(), false)) {
        leaveFor(std::exchange(toPanelName.get(), PanelName::TeamPanel));
        return FightTeam::Instance()->ShowPower();  // it waited for him to be welcomed
    }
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
    for (auto& model : Stage->Model->children()) model->hide();
    HeroNatureParent->hide();
}
