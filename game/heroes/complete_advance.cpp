/*
 * Plays the page on which a hero's new stars light up. Raise remembers his stars, lifts his
 * quality and, through OnShow, stores him and the way back in static fields; the caller then opens
 * the panel. Showing it starts reveal, a timed routine that lights the old stars, turns the stage,
 * lights the new ones and lists what has grown. Hiding the page darkens all of it again for the
 * next hero.
 */
#include "game/heroes/complete_advance.h"

#include "engine/base/text.h"
#include "game/core/panel_name.h"
#include "game/flow/main_panel.h"
#include "game/heroes/effect_camera.h"
#include "game/heroes/fight_team.h"
#include "game/heroes/hero_stage.h"
#include "game/heroes/heros_panel_manager.h"
#include "game/heroes/raised_facts.h"
#include "game/heroes/role_data_manager.h"
#include "game/items/lookups.h"
#include "game/ui/audio_manager.h"

Global<Shared<HeroData>> CompleteAdvanceManager::CompleteAdvanceRole;
Global<PanelName> CompleteAdvanceManager::backPanel = PanelName::HerosPanel;
Global<int> CompleteAdvanceManager::UnComleteAdvanceRoleQuality = 1;
const PanelName CompleteAdvanceManager::kPanel = PanelName::CompleteAdvance;
const PanelName CompleteAdvanceManager::kUsualWay = PanelName::HerosPanel;
DESCRIBE_TYPE(CompleteAdvanceManager,
              fields(Stage, CallEffect, EffectStarParent, Facts, HeroNatureParent, Tag, Name, Level), calls(BtnExit))

void CompleteAdvanceManager::OnShow(const Shared<HeroData>& hero, PanelName back) {
    CompleteAdvanceRole = hero;
    backPanel = back;
}

// The old quality has to be stored before the loop changes it. The goal is capped at kTopQuality,
// and one that isn't above the present quality raises nothing. The loop relies on each QualityUp
// adding to hero->Quality.
void CompleteAdvanceManager::Raise(const Shared<HeroData>& hero, int stars, PanelName back) {
    UnComleteAdvanceRoleQuality = hero->Quality;
    MainPanelManager::IsFromGetHeroPanel = true;  // his new power is told when he leaves this page
    while (hero->Quality < std::min(stars, HeroData::kTopQuality)) RoleDataManager::Instance()->QualityUp(*hero);
    OnShow(hero, back);
}

void CompleteAdvanceManager::_OnPanelShown() {
    // If no hero was set beforehand, the first in RoleList is shown, so that list must not be
    // empty.
    if (!CompleteAdvanceRole.get()) OnShow(RoleDataManager::Instance()->RoleList.front());
    start(reveal());
}

Routine CompleteAdvanceManager::reveal() {
    constexpr float kAStar = .09f;
    const HeroData& hero = *CompleteAdvanceRole.get();
    // At least one star always counts as new. From 2 to 4 stars, places 0 and 1 light up as old, 2
    // and 3 as new; a remembered number of 4 or more would be cut to 3.
    const int before = std::min(UnComleteAdvanceRoleQuality.get(), hero.Quality - 1);
    // The parent of the first star stands for the whole row, so the stars move as one.
    const std::vector stars{EffectStarParent[0]->parent()};
    EffectCamera::face(*Stage, stars);
    CallEffect[0]->show();
    co_await seconds(.45f);
    CallEffect[1]->show();
    Stage->present(hero);
    Stage->react("Show");
    AudioManager::Instance()->PlaySpeak(hero.RoleName + textOf(hero.RoleID));
    for (int i = 0; i < before; i++) {
        EffectStarParent.at(size_t(i))->show();
        co_await seconds(kAStar);
    }
    EffectCamera::turn(*Stage, 20, stars);  // done when the light of his growth spreads around him
    co_await seconds(.25f);
    for (int i = std::max(before, 0); i < hero.Quality; i++) {  // and now the new ones
        EffectStarParent.at(size_t(i))->show();
        EffectStarParent[size_t(i)]->child("XingXing")->show();
        AudioManager::Instance()->PlayButton("upgrade");
        co_await seconds(.2f);
    }
    HeroNatureParent->show();
    Tag->sprite = Lookups::Instance()->Tags.at(size_t(hero.AttackType));
    Name->text = hero.RoleName;
    Level->text = "等级:" + textOf(hero.Level);
    // The comparison starts from no less than one star, because getRoleAttribute yields an empty
    // set for a quality below 1.
    celebrateGrowth(Stage->object(),
                    showRaised(Facts, withStars(hero, std::max(before, 1)), withStars(hero, hero.Quality)));
}

// The page must be left before ShowPower is called: that returns at once while IsFromGetHeroPanel
// is set, and _OnPanelHidden is what clears it.
void CompleteAdvanceManager::BtnExit() {
    if (backPanel == PanelName::HerosPanel) HerosPanelManager::role = CompleteAdvanceRole;
    leaveFor(backPanel);
    FightTeam::Instance()->ShowPower(CompleteAdvanceRole);  // it waited for this page
}

// Undoes what reveal has shown, star by star with the extra child of the new ones; otherwise the
// next hero would begin with these stars already lit.
void CompleteAdvanceManager::_OnPanelHidden() {
    AudioManager::Instance()->StopSpeak();
    for (auto& effect : CallEffect) effect->hide();
    for (auto& star : EffectStarParent) {
        star->hide();
        star->child("XingXing")->hide();
    }
    for (auto& model : Stage->Model->children()) model->hide();
    HeroNatureParent->hide();
    MainPanelManager::IsFromGetHeroPanel = false;
}
