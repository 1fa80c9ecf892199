#include "game/stages/team_hall.h"

#include "engine/base/text.h"
#include "engine/core/template.h"
#include "engine/screen/widget.h"
#include "engine/world/camera.h"
#include "game/flow/scene_3d_manager.h"
#include "game/heroes/hero_data.h"
#include "game/heroes/role_data_manager.h"
#include "game/items/lookups.h"
#include "game/ui/base_panel.h"

DESCRIBE_TYPE(TeamHall, fields(Plates, seenFrom, height, overHeads))

void TeamHall::open() {
    auto places = Scene3DManager::Enter();
    if (!places) return;
    places->OpenTeam3D();
    places->teamCaream->setPosition({0, height, seenFrom});
    for (size_t i = 0; i < Plates.size(); i++)
        follow(Plates[i], places->models.at(i)->worldPosition() + Vec3{0, overHeads, 0});
}

void TeamHall::show(const Rows<HeroData>& heroes) {
    if (auto places = Scene3DManager::Instance()) places->ShowTeam(heroes);
    for (size_t i = 0; i < Plates.size(); i++) {
        auto hero = i < heroes.size() ? heroes[i] : nullptr;
        Plates[i]->setActive(bool(hero));
        if (!hero) continue;
        auto form = hero->hasForms() ? RoleDataManager::Instance()->FindSkinInfo(hero->RoleID) : nullptr;
        Plates[i]->below("Name")->get<Label>()->text = hero->RoleName;
        Plates[i]->below("Level")->get<Label>()->text = "等级:" + textOf(hero->Level);
        Plates[i]->below("Tag")->get<Image>()->sprite = Lookups::Instance()->Tags.at(size_t(hero->AttackType));
        Plates[i]->below("Race")->get<Image>()->sprite = Lookups::Instance()->Races.at(size_t(hero->Species));
        AnyPanel::SetShowStar(Plates[i]->below("Lit"), form ? form->Quality : hero->Quality);
    }
}

void TeamHall::onDisabled() {
    if (auto places = Scene3DManager::Instance()) places->CloseAll();
}
