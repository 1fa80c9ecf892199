#include "game/flow/models.h"

#include "engine/base/lists.h"
#include "engine/core/animator.h"
#include "engine/core/template.h"
#include "engine/world/figure.h"
#include "engine/world/particles.h"
#include "game/battle/bundle_registry.h"
#include "game/core/data_manager.h"
#include "game/flow/ui_game_manager.h"
#include "game/heroes/hero_data.h"

// They wait here, hidden, to be copied.
static ObjectRef home() { return UIGameManager::Instance()->object(); }

static ObjectRef heroModel(const std::string& name, const std::string& ModelName, const char* state) {
    if (ObjectRef made = home()->child(name)) return made;
    for (auto& row : *DataManager::Roles) {
        if (row->RoleModel != ModelName) continue;
        addCharacter(ModelName, row->look());
        auto make = [&] {
            const std::string own = "Roles/" + ModelName;  // with what only this model carries
            ObjectRef model = hasTemplate(own) ? makeFrom(own, {.parent = home(), .name = name, .hidden = true})
                                               : Object::makeHidden(name, home());
            model->getOrAdd<Figure>()->character = ModelName;
            auto animator = model->add<Animator>();
            animator->animations = "hero";
            animator->first = state;
            animator->blend = .2f;
            return model;
        };
        return templateOf(Bundle::mrole_prefabs, name, make, home());
    }
    return {};
}

ObjectRef Models::GetRoleModel(const std::string& ModelName) { return heroModel("M" + ModelName, ModelName, "Idle"); }
ObjectRef Models::GetDRoleModel(const std::string& ModelName) { return heroModel("D" + ModelName, ModelName, "Wave"); }
ObjectRef Models::GetSRoleModel(const std::string& ModelName) {
    return heroModel("M" + ModelName + "_pose", ModelName, "Win");
}

ObjectRef Models::GetLightBox() {
    static const std::string kName = "Mbaoxiang_UI";
    if (ObjectRef made = home()->child(kName)) return made;
    ObjectRef chest = Object::makeHidden(kName, home());
    chest->add<Figure>()->figure = "lightChest";
    auto animator = chest->add<Animator>();
    animator->animations = "town";
    animator->first = "Wait";
    return chest;
}

ObjectRef Models::GetCardEffect(const std::string& cardIcon) {
    if (ObjectRef made = home()->child(cardIcon)) return made;
    if (!contains(effectNames(), cardIcon)) return {};
    ObjectRef effect = Object::makeHidden(cardIcon, home());
    auto particles = effect->add<Particles>();
    particles->effect = cardIcon;
    particles->order = 150;
    return effect;
}
void Models::SetCardEffect(ObjectRef parent, const std::string& cardIcon) {
    if (ObjectRef old = parent->child(0)) old->destroyNow();
    ObjectRef effect = GetCardEffect(cardIcon);
    if (!effect) return;
    ObjectRef shown = copyOf(effect, {.parent = parent, .position = Vec3()});
    shown->setScale(parent->size().y / 2);
    shown->show();
}
