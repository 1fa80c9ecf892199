/*
 * Draws a team on its places and lets a hero be dragged from one to another, with the leader's
 * skill and the VIP bonus beside it. BeginDrag notes the place in from, onFrame moves the carried
 * tile with the pointer, and EndDrag clears that state and then reports the move. TeamSlots
 * doesn't change the team itself: MainTeam answers moved by swapping in FightTeam and showing
 * everything anew. from is -1 while nothing is carried, and onFrame and EndDrag rely on that.
 */
#include "game/stages/team_slots.h"

#include "engine/base/lists.h"
#include "engine/base/text.h"
#include "engine/screen/input.h"
#include "game/battle/skills/skill_data.h"
#include "game/core/data_manager.h"
#include "game/heroes/fight_team.h"
#include "game/heroes/hero_data.h"
#include "game/heroes/role_data_manager.h"
#include "game/items/lookups.h"
#include "game/shop_events/vip_data.h"
#include "game/shop_events/vip_tower_sys.h"
#include "game/ui/tile.h"

DESCRIBE_TYPE(TeamSlots, fields(needsLeader, Slots, Carried), calls(Press, BeginDrag, EndDrag))
DESCRIBE_TYPE(CaptainSkill, fields(Icon, Text, SkillInfo), calls(Tell, Hush))
DESCRIBE_TYPE(MainTeam, fields(Team, Change, Captain, currentAddtion, nextAddtion))

void TeamSlots::show(const Rows<HeroData>& heroes) {
    team = heroes;
    // A short or empty team is filled up with null heroes, so there is an entry for each slot and
    // the indexing here and in takes holds.
    team.resize(Slots.size());
    for (size_t i = 0; i < Slots.size(); i++) {
        auto face = Slots[i]->below<Tile>(Hidden::With);
        face->object()->setActive(bool(team[i]));
        Slots[i]->below("Plus")->setActive(!team[i]);
        if (team[i]) face->showHero(*team[i]);
    }
}

bool TeamSlots::takes(int slot) const {
    // For the leader an empty place is refused: from 0 onto an empty 2 gives false, while from 2
    // onto an empty 0 gives true.
    return slot >= 0 && slot != from && (!needsLeader || from != 0 || team[size_t(slot)]);
}

void TeamSlots::BeginDrag(int slot) {
    auto hero = team.at(size_t(slot));
    if (!hero) return;
    from = slot;
    Carried->below<Tile>(Hidden::With)->showHero(*hero);
    Carried->show();
    for (int i = 0; i < int(Slots.size()); i++) Slots[size_t(i)]->below("Arrow")->setActive(takes(i));
}

void TeamSlots::onFrame() {
    if (from < 0) return;
    Vec2 at = Screen::toWorld(Pointer::place());
    Carried->setWorldPosition({at.x, at.y, 0});
}

void TeamSlots::EndDrag() {
    if (from < 0) return;
    ObjectRef target = pick(Pointer::place());
    int to = indexOf(Slots, target);
    bool isMoved = takes(to);
    int was = from;
    // onDisabled sets from back to -1, so takes and was have to be read before it; listeners of
    // moved then find no drag under way.
    onDisabled();
    if (isMoved) moved(was, to);
}

void TeamSlots::onDisabled() {
    from = -1;
    Carried->hide();
    for (auto& slot : Slots) slot->below("Arrow")->hide();
}

void CaptainSkill::show(const Shared<HeroData>& captain) {
    auto skill = captain ? DataManager::Instance()->Skills[captain->CaptainSkill] : nullptr;
    Icon->object()->setActive(bool(skill));
    describe = skill ? skill->Describe : "";
    if (skill) Icon->sprite = Lookups::GetSprite(skill->Icon);
}
void CaptainSkill::Tell() {
    Text->text = describe;
    SkillInfo->setActive(!describe.empty());
}

// ---- The player's own ---------------------------------------------------------------------------------------------

void MainTeam::onCreated() {
    Team->pressed.add(this, [this](int) { Change->click.send(); });  // a free place asks for somebody
    Team->moved.add(this, [this](int from, int to) {
        FightTeam::Instance()->swapPlaces(from, to);
        showTeam();
    });
}
void MainTeam::onEnabled() {
    listen(VipTowerSys::OnTotalTold, &MainTeam::RefreshVIPAddtionUI);
    showTeam();
    RefreshVIPAddtionUI();
}
void MainTeam::onDisabled() { RoleDataManager::Instance()->FightRoleList = FightTeam::Instance()->ToPlayRole; }

void MainTeam::showTeam() {
    auto& team = FightTeam::Instance()->ToPlayRole;
    Team->show(team);
    Captain->show(team.at(0));
}

void MainTeam::RefreshVIPAddtionUI() {
    for (auto& row : DataManager::Instance()->vipAddtionInfoXml) {
        if (row->ID != VipTowerSys::VipLevel()) continue;
        // An empty text hides the label together with its parent.
        currentAddtion->object()->parent()->setActive(!row->Now.empty());
        currentAddtion->text = row->Now;
        nextAddtion->text = replace(replace(row->Next, "[", "<color=#1E9E6A>"), "]", "</color>");
    }
}
