#include "game/stages/team_slots.h"

#include "engine/base/lists.h"
#include "engine/screen/input.h"
#include "game/battle/skills/skill_data.h"
#include "game/core/data_manager.h"
#include "game/flow/lookups.h"
#include "game/heroes/hero_data.h"
#include "game/ui/tile.h"

DESCRIBE_TYPE(TeamSlots, fields(needsLeader, Slots, Carried), calls(Press, BeginDrag, EndDrag))
DESCRIBE_TYPE(CaptainSkill, fields(Icon, Text, SkillInfo), calls(Tell, Hush))

void TeamSlots::show(const Rows<HeroData>& heroes) {
    team = heroes;
    team.resize(Slots.size());
    for (size_t i = 0; i < Slots.size(); i++) {
        auto face = Slots[i]->below<Tile>(Hidden::With);
        face->object()->setActive(bool(team[i]));
        Slots[i]->below("Plus")->setActive(!team[i]);
        if (team[i]) face->showHero(*team[i]);
    }
}

bool TeamSlots::takes(int slot) const {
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
