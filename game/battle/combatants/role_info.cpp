#include "game/battle/combatants/role_info.h"

#include "engine/core/animator.h"
#include "engine/world/figure.h"
#include "engine/world/mover.h"
#include "game/battle/combatants/player.h"
#include "game/battle/enemies/enemy.h"

DESCRIBE_TYPE(RoleInfo,
              fields(roleType, brothers, viewRadius, walkRadius, stopRadius, runRadius, runSpeed, walkSpeed, mvoeSpeed,
                     drag, attackCD, neverHurt, canNotbeAttacked, ispatrol, patroltime, patrolCd, willDeadBoom,
                     boomRadius, damageBase, deadEffect, hitsound, robotPrefab, colour, showEffects),
              optional(figure, head, bodyCenter, buffPoints, patrolEffect))

// Blows and skills stand in the template as parts of their own. Each tells the animator what shows it.
void RoleInfo::onCreated() {
    auto animator = object()->below<Animator>(Hidden::With);
    auto show = [&](const std::string& state, auto& slot) {
        if (animator && !slot.clip.empty()) animator->setMove(state, {slot.clip, slot.tempo, slot.mirrored});
    };
    for (auto& slot : object()->allBelow<BlowSlot>(Hidden::With)) {
        show("Attack" + std::to_string(attacks.size()), *slot);
        attacks.push_back(slot->attack);
    }
    for (auto& slot : object()->allBelow<SkillSlot>(Hidden::With)) {
        show("Skill" + std::to_string(skills.size()), *slot);
        skills.push_back(slot->made());
    }
}

void RoleInfo::Init() {
    if (roleType == EnumRoleType::Enemy || roleType == EnumRoleType::Boss) {
        if (auto hero = get<::Player>()) hero->destroyNow();
        object()->tag = "Enemy";
        object()->setLayers(kEnemyLayer);
        getOrAdd<::Enemy>()->InitData();
    } else if (roleType == EnumRoleType::Player) {
        if (auto enemy = get<::Enemy>()) enemy->destroyNow();
        object()->tag = "Player";
        object()->setLayers(kPlayerLayer);
        getOrAdd<::Player>()->roleInfo = Ref<RoleInfo>(this);  // buttons ask for it before he starts
    }
}

size_t RoleInfo::takeModel() {
    Zhengluskills = skills;
    Zhengluattcks = attacks;
    size_t model = size_t(std::clamp(curModel, 0, std::max(0, ModelCount - 1)));
    auto part = [&](auto& all, size_t count) {
        std::decay_t<decltype(all)> some;
        for (size_t i = model * count; i < (model + 1) * count && i < all.size(); i++) some.push_back(all[i]);
        return some;
    };
    skills = part(Zhengluskills, kSkillsOfModel);
    attacks = part(Zhengluattcks, kAttacksOfModel);
    return model;
}

float RoleInfo::radius() const {
    auto body = get<Mover>();
    return body ? body->radius : 0;
}
