#include "game/battle/resource_pool.h"

#include "engine/base/lists.h"
#include "engine/base/log.h"
#include "engine/base/text.h"
#include "engine/core/template.h"
#include "engine/world/particles.h"
#include "engine/world/physics.h"
#include "game/battle/bundle_registry.h"
#include "game/battle/combatants/crates.h"
#include "game/battle/combatants/role_info.h"
#include "game/battle/config_data.h"
#include "game/battle/fighters.h"
#include "game/core/single_mono_once.h"
#include "game/flow/game_manager.h"
#include "game/flow/play.h"
#include "game/heroes/hero_data.h"
#include "game/heroes/role_data_manager.h"
#include "game/pvp/pvp_data_manager.h"

DESCRIBE_TYPE(ResourcePool)
template class SingleMono<ResourcePool>;

void ResourcePool::onCreated() {
    constexpr float kLong = 20;
    if (GameManager::Instance()->Quilty == GameQuilty::High) Checktime = kLong;
}

// ---- What is copied -----------------------------------------------------------------------------------------------

static ObjectRef effectObject(const std::string& name) {
    ObjectRef made = Object::makeHidden(name);
    auto particles = made->add<Particles>();
    particles->effect = name;
    particles->hidesWhenOver = true;
    return made;
}

ObjectRef ResourcePool::load(const std::string& name, PoolType type) {
    if (type == PoolType::Enemy) return Fighters::enemy(name);
    static const char* const kVariants[] = {"_lowst", "_low", ""};  // by quality
    static const float kShares[] = {.4f, .7f, 1};                   // of the particles, without a variant
    const int quality = int(GameManager::Instance()->Quilty);
    for (auto& one : {name + kVariants[quality], name}) {
        const bool isEffect = contains(effectNames(), one);  // goes before a template that differs in letter case
        ObjectRef found = templateOf(bundleOfEffect(one), one,
                                     [&] { return isEffect ? effectObject(one) : templateRoot("Prefab/" + one); });
        if (!found) continue;
        for (auto& particles : found->allBelow<Particles>(Hidden::With))
            particles->share = one == name ? kShares[quality] : 1;
        return found;
    }
    return {};
}

ResourcePool::TargetClass& ResourcePool::target(const std::string& name, PoolType type) {
    TargetClass& t = targets[name];
    if (t.Obj || t.isMissing) return t;
    t.Obj = load(name, type);
    t.isMissing = !t.Obj;
    if (t.Obj && !t.Obj->layer && !t.Obj->hasRect()) t.Obj->setLayers(kGlowLayer);  // so backdrops leave it to be seen
    if (t.isMissing) logError("there is no effect, bullet or enemy '" + name + "'");
    if (!t.ObjParentTF) t.ObjParentTF = Object::make(name, object());
    return t;
}

ObjectRef ResourcePool::role(const std::string& model) {
    ObjectRef& known = Roles[model];
    if (!known) known = Fighters::hero(model);
    return known;
}

// ---- Copies -------------------------------------------------------------------------------------------------------

ObjectRef ResourcePool::Spawn(const std::string& name, Vec3 position, Quat rotation, PoolType type, ObjectRef parent) {
    if (name.empty()) return {};
    TargetClass& t = target(name, type);
    return t.Obj ? t.GetSpawn(position, rotation, parent) : ObjectRef();
}

ObjectRef ResourcePool::TargetClass::GetSpawn(Vec3 position, Quat rotation, ObjectRef parent) {
    idle = 0;
    ObjectRef home = parent ? parent : ObjParentTF, free;
    size_t count = SpawnObjs.size();
    for (size_t i = 0; i < count && !free; i++) {
        size_t slot = (CurI + i) % count;
        ObjectRef& copy = SpawnObjs[slot];
        if (copy && !copy->dying() && copy->active()) continue;
        if (!copy || copy->dying())
            copy = copyOf(Obj, {.parent = home, .name = Obj->name() + std::to_string(slot), .hidden = true});
        free = copy;
        CurI = slot + 1;
    }
    if (!free) {
        free = copyOf(Obj, {.parent = home, .name = Obj->name() + std::to_string(count), .hidden = true});
        SpawnObjs.push_back(free);
        CurI = 0;
    }
    free->hide();  // it may only have been hidden by what it hangs on
    if (free->parent() != home) free->setParent(home);
    if (!free->hasRect()) {
        free->setWorldPosition(position);
        free->setWorldRotation(rotation);
    }
    free->show();
    return free;
}

void ResourcePool::onFrame() {
    if (GameManager::Instance()->gamestate != GameState::GameRun) return;
    for (auto& [name, t] : targets) {
        if (t.SpawnObjs.size() < KeepNum) continue;
        bool isUsed =
            std::any_of(t.SpawnObjs.begin(), t.SpawnObjs.end(), [](auto& copy) { return copy && copy->active(); });
        t.idle = isUsed ? 0 : t.idle + Clock::delta();
        if (t.idle <= Checktime) continue;
        for (auto& copy : std::exchange(t.SpawnObjs, {}))
            if (copy) copy->destroyNow();
        t.idle = 0;
        t.CurI = 0;
    }
}

void ResourcePool::hideAll() {
    for (auto& [name, t] : targets)
        for (auto& copy : t.SpawnObjs)
            if (copy) copy->hide();
}

void ResourcePool::clearField() {
    for (auto& [name, t] : targets)
        for (auto& copy : t.SpawnObjs)
            if (copy && !copy->get<Item>()) copy->hide();
}

void ResourcePool::restPool() {
    for (auto& [name, t] : std::exchange(targets, {})) {
        for (auto& copy : t.SpawnObjs)
            if (copy) copy->destroyNow();
        if (t.ObjParentTF) t.ObjParentTF->destroyNow();
        if (t.Obj && t.Obj != templateRoot("Prefab/" + name)) t.Obj->destroyNow();  // made for this level
    }
    for (auto& [model, body] : std::exchange(Roles, {}))
        if (body) body->destroyNow();
}

// ---- Ready before the fight begins --------------------------------------------------------------------------------

void ResourcePool::loadEffectsOf(ObjectRef body) {
    auto load = [&](const Timeline& timeline) {
        for (auto& point : timeline.effectPoints)
            for (auto& effect : point.effectIns) target(effect.effectName, PoolType::Normal);
        for (auto& point : timeline.damagePoints)
            if (point.isAncher) target(point.bulletName, PoolType::Normal);
    };
    for (auto& slot : body->allBelow<BlowSlot>(Hidden::With)) load(slot->attack);
    for (auto& slot : body->allBelow<SkillSlot>(Hidden::With)) load(slot->skill);
}

void ResourcePool::init() { start(loadEnemies()); }
void ResourcePool::RoleInit() { start(loadTeam()); }

Routine ResourcePool::loadEnemies() {
    if (Play::now->isAgainstPlayers()) co_return;  // their heroes come with the team
    std::vector<std::string> names;
    std::string stage = textOf(Play::now->stage) + ":";
    for (auto& [key, waves] : ConfigData::Instance()->SceneInfoData)
        if (key.starts_with(stage))
            for (auto& wave : waves)
                for (auto& group : wave.waves)
                    if (!group.isBoss && !contains(names, group.enemy)) names.push_back(group.enemy);
    for (auto& name : names) {
        if (ObjectRef body = target(name, PoolType::Enemy).Obj) loadEffectsOf(body);
        co_await nextFrame();
    }
}

Routine ResourcePool::loadTeam() {
    std::vector<std::string> models;
    for (auto& hero : Play::now->team)
        if (hero) models.push_back(hero->RoleModel);
    if (Play::now->isAgainstPlayers())
        for (auto& rival : Play::now->opponent->team)
            if (rival.roleData) models.push_back(rival.roleData->RoleModel);
    for (auto& model : models) {
        if (ObjectRef body = role(model)) loadEffectsOf(body);
        co_await nextFrame();
    }
}
