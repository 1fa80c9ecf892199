/*
 * Lets fighters pass through others by moving them to another layer, and turns the touch of a
 * fighter's volume into a blow. The component looks up its fighter when it is switched on and
 * keeps him, as its contacts and its switching off both work on that same one.
 */
#include "game/battle/skills/skill_helpers.h"

#include "engine/world/nav_agent.h"
#include "game/battle/combatants/camera_manager.h"
#include "game/battle/combatants/player.h"
#include "game/battle/combatants/player_manager.h"
#include "game/battle/enemies/enemy.h"
#include "game/battle/skills/sides.h"
#include "game/flow/game_manager.h"

DESCRIBE_TYPE(PlayerSkillTrgDamage, fields(isShark, duration, sharkVec, sharkcout))

void makeGhost(RoleBase& role, bool on) {
    const int own = role.isHero() ? kPlayerLayer : role.isDead ? kGhostLayer : kEnemyLayer;
    role.object()->layer = on ? kGhostLayer : own;
}

void PlayerSkillTrgDamage::onEnabled() {
    if (GameManager::Instance()->gamestate != GameState::GameRun) return;
    role = object()->above<RoleBase>();
    if (!role) return;
    makeGhost(*role, true);
    if (role->obstacle) role->obstacle->disable();
}
void PlayerSkillTrgDamage::onDisabled() {
    if (role) makeGhost(*role, false);
}

void PlayerSkillTrgDamage::onContact(ObjectRef other) {
    if (!role || role->roleInfo->skills.empty()) return;
    auto struck = other->get<RoleBase>();
    // Comparing isHero rules out his own side, and a RoleBase that is neither Enemy nor Player
    // isn't struck either.
    bool isFoe = struck && struck->isHero() != role->isHero() && (struck.as<Enemy>() || struck.as<Player>());
    if (!isFoe) return;
    struck->takeBlow(blowOf(*role), role, role->skill().HurtEffect, role->data);
    if (isShark && PlayerManager::isSteered(*role))
        CameraManager::getInstance()->Shark(duration, sharkVec, sharkcout, false);
}
