// What the display of a fight shows of another player's team: on the right what stands on the left of the own one.
#include "engine/base/text.h"
#include "engine/core/animator.h"
#include "engine/screen/controls.h"
#include "game/battle/combatants/player_manager.h"
#include "game/flow/game_manager.h"
#include "game/flow/play.h"
#include "game/items/lookups.h"
#include "game/pvp/pvp_data_manager.h"
#include "game/pvp/pvp_manager.h"
#include "game/stages/fighting_panel_manager.h"

// Both ways into a fight against players start here. An honour battle ends early with its own
// panel and sets no waits, the other kind shows PVPUI alone.
void FightingPanelManager::beginAgainstPlayers() {
    constexpr float kOthersWait = 30;
    for (ObjectRef part : {AutoOn->parent(), Pause}) part->hide();
    RefreshRivals();
    PVPUI->show();
    if (Play::now->isHonourBattle()) return MultiPVPUI->show();
    // Hero 0 gets no wait, the others can't be called for 30 seconds. Their bars stay full until
    // 16 are left, since onLateFrame divides by 16 and clamps.
    for (int i = 1; i < int(heroReady.size()); i++) OpenHeroCDMask(i, kOthersWait);
}

void FightingPanelManager::OpenPVPCountDown() { CountDown->show(); }
// Asked for in each frame until the fight begins: the teams look at each other for a while.
void FightingPanelManager::OpenMultiPVPCountDown() {
    // Below 1 the animation hasn't run through once; the call just returns and the next frame asks
    // again.
    if (MultiPVPUI->get<Animator>()->normalizedTime() < 1) return;
    vs->hide();
    OpenPVPCountDown();
}
void FightingPanelManager::EndPVPCountDown() {
    GameManager::Instance()->gamestate = GameState::GameRun;
    AutoOn->parent()->show();
    // _OnPanelShown keeps this hidden while MultiPVPUI is shown, so it has to be brought back
    // here.
    normalTypeUiObj->show();
    for (ObjectRef part : {CountDown, MultiPVPUI}) part->hide();
}

void FightingPanelManager::RefreshRivals() {
    rival = *PvPManager::Instance ? PvPManager::Instance->id : 0;
    for (int box = 0; box < int(PVPEnemyInfo.size()); box++) {
        const size_t i = size_t(heroOf(box, rival));
        ObjectRef info = PVPEnemyInfo[size_t(box)];
        // at() throws when the opponent's team has fewer places than there are boxes; an empty
        // place needs an entry whose roleData is null.
        auto& hero = Play::now->opponent->team.at(i).roleData;
        info->setActive(bool(hero));
        if (!hero) continue;
        SetRivalHead(int(i), hero->RoleIcon);
        if (ObjectRef name = part(info, "Name")) name->get<Label>()->text = hero->RoleName;
        part(info, "Level")->get<Label>()->text = "等级:" + textOf(hero->Level);
        SetShowStar(part(info, "RivalStars"), hero->Quality);
        // rivalLife already holds a share from 0 to 1, so 1 is passed as the whole and the value
        // stays what it was.
        UpdateEnemysBlood(int(i), rivalLife[i], 1);
    }
}
void FightingPanelManager::SetRivalHead(int i, const std::string& icon) {
    part(PVPEnemyInfo.at(size_t(boxOf(i, rival))), "Head")->get<Image>()->sprite =
        Lookups::GetSprite(replace(icon, "_1", ""));
}
void FightingPanelManager::UpdateEnemysBlood(int i, float life, float all) {
    // A whole of 0 gives share 0 instead of a division; 250 of 1000 gives 0.25. The share is kept
    // by team index, so a later change of boxes can redraw it.
    rivalLife.at(size_t(i)) = all > 0 ? clamp01(life / all) : 0;
    ObjectRef info = PVPEnemyInfo.at(size_t(boxOf(i, rival)));
    fillLife(info, rivalLife[size_t(i)]);
    part(info, "Fallen")->setActive(life <= 0);
}
