/*
 * Lets the player choose among four hero legends and enter one, or go to where its hero can be
 * had. The table in legends() drives it all: its order is also the order of the elements on the
 * page and the meaning of the number in selected. A choice changes selected, RefreshUI then sets
 * marks, locks and buttons from it, and the two buttons read the chosen entry for their target
 * page.
 */
#include "game/legends/legend_mission_select.h"

#include "engine/base/text.h"
#include "engine/core/animator.h"
#include "engine/screen/controls.h"
#include "game/core/panel_name.h"
#include "game/core/player_data_manager.h"
#include "game/heroes/hero_ids.h"
#include "game/heroes/hero_stage.h"
#include "game/heroes/role_data_manager.h"
#include "game/legends/epic_mission_manager.h"

// Counts from 0, so 2 is the third entry of legends(), 瑛澈.
Global<int> LegendMissionSelect::selected = 2;
DESCRIBE_TYPE(LegendMissionSelect, fields(missionSelect, missionInfoPanel, unlockButton, enterMissionButton),
              calls(BtnOfSelectPanel, BtnOfEnterMission, BtnOfLock))

namespace {
struct Legend {
    int hero;
    PanelName home, wayToHero;
    // Stands for having no opening level: the hero has to be owned, and no level is written on the
    // lock.
    static constexpr int kNever = 99;
    int opensAtLevel = kNever;  // of the player, also without the hero
    const MissionChain* errands = nullptr;
    // Either condition is enough. 瑛澈 opens at level 15 without the hero, or earlier for who owns
    // her already.
    bool isOpen() const {
        return RoleDataManager::Instance()->IsOwnRole(hero) ||
               PlayerDataManager::Instance()->Player.Level >= opensAtLevel;
    }
};
const std::array<Legend, 4>& legends() {
    using enum PanelName;
    // A new legend needs an entry here and an element at the same place in both missionSelect and
    // missionInfoPanel, or at() throws.
    static const std::array<Legend, 4> all{
        {{HeroId::峥麓, ZhengLuMainPanel, ActivityZhenglu_Window},
         {HeroId::隼濯泓, SunzhuohongMainPanel, ActivitySunzhuohong_Window, Legend::kNever, &EpicMissionManager::chain},
         {HeroId::瑛澈, YingcheMainPanel, ActivityYingche_Window, 15},
         {HeroId::骥晗, JihanMainPanel, ActivityJihan_Window, Legend::kNever, &JihanEpicMissionDataManager::chain}}};
    return all;
}
const Legend& chosenLegend() { return legends().at(size_t(*LegendMissionSelect::selected)); }
}

// What stays the same is set once here; locks and dots depend on progress and are set at each
// showing by RefreshUI.
void LegendMissionSelect::_OnPanelCreated() {
    for (size_t i = 0; i < legends().size(); i++) {
        const auto hero = RoleDataManager::FindRoleNotClone(legends()[i].hero);
        HeroStage::stand(missionSelect.at(i)->below("Model"), *hero);
        missionSelect[i]->below("Name")->get<Label>()->text = hero->RoleName;
        if (const int level = legends()[i].opensAtLevel; level < Legend::kNever)
            missionSelect[i]->child("Closed")->below<Label>(Hidden::With)->text = fillIn("{0}级开启", level);
    }
}

void LegendMissionSelect::RefreshUI() {
    for (size_t i = 0; i < legends().size(); i++) {
        const bool isChosen = int(i) == selected;
        missionSelect.at(i)->child("Chosen")->setActive(isChosen);
        missionSelect[i]->child("Closed")->setActive(!legends()[i].isOpen());
        // Two of the legends have no mission chain, so errands is tested for null before it is
        // asked.
        missionSelect[i]->child("Dot")->setActive(legends()[i].errands && legends()[i].errands->hasThanks());
        missionInfoPanel.at(i)->setActive(isChosen);
    }
    // The two buttons are opposites: exactly one is on, so the chosen legend offers either the way
    // in or the way to its hero.
    unlockButton->setActive(!chosenLegend().isOpen());
    enterMissionButton->setActive(chosenLegend().isOpen());
}

void LegendMissionSelect::BtnOfSelectPanel(int id) {
    selected = id;
    RefreshUI();
    missionSelect.at(size_t(id))->below<Animator>()->play("Show");
}
void LegendMissionSelect::BtnOfEnterMission() { ShowPanel(chosenLegend().home); }
void LegendMissionSelect::BtnOfLock() { ShowPanel(chosenLegend().wayToHero); }
