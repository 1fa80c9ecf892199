#include "game/battle/skills/skill_helpers.h"

#include "engine/world/nav_agent.h"
#include "game/battle/combatants/camera_manager.h"
#include "game/battle/combatants/player.h"
#include "game/battle/enemies/enemy.h"
#include "game/flow/game_manager.h"

DESCRIBE_TYPE(PlayerSkillTrgDamage, fields(isShark, duration, sharkVec, sharkcout))

void PlayerSkillTrgDamage::onEnabled() {
    if (GameManager::Instance()->gamestate != GameState::GameRun) return;
    role = object()->above<RoleBase>();
    if (!role) return;
    role->object()->layer = kGhostLayer;
    if (role->obstacle) role->obstacle->disable();
}
void PlayerSkillTrgDamage::onDisabled() {
    if (role && !role->isDead) role->object()->layer = role->isHero() ? kPlayerLayer : kEnemyLayer;
}

void PlayerSkillTrgDamage::onContact(ObjectRef other) {
    if (!role || role->roleInfo->skills.empty()) return;
    const Skill& s = role->skill();
    AttackParam hit{.hurtType = s.hurtType, .damage = s.damage};
    if (auto enemy = other->get<Enemy>(); enemy && role->isHero()) {
        enemy->ReceiveAttack(hit, role.as<Player>(), s.HurtEffect);
        if (isShark && role.as<Player>()->isSteered())
            CameraManager::getInstance()->Shark(duration, sharkVec, sharkcout, false);
    } else if (auto hero = other->get<Player>(); hero && !role->isHero())
        hero->ReceiveAttack(hit, role.as<Enemy>(), s.HurtEffect);
}
