/*
 * Shows the last boss of a stage with the life left to it, or hides the whole object.
 */
#include "game/stages/wounded_boss.h"

#include "engine/base/text.h"
#include "game/flow/play.h"
#include "game/heroes/hero_data.h"
#include "game/heroes/role_data_manager.h"
#include "game/items/lookups.h"
#include "game/stages/boss_wounds.h"

DESCRIBE_TYPE(WoundedBoss, fields(Face, Text, Life))

void WoundedBoss::show(const Play& fight) {
    const int left = BossWounds::lifeLeft(fight);
    // Null stands both for an unhurt boss and for one that isn't found; either way nothing is
    // shown.
    auto boss = left < BossWounds::kWhole ? RoleDataManager::FindRoleNotClone(fight.map()->BossID.back()) : nullptr;
    object()->setActive(bool(boss));
    if (!boss) return;
    Face->sprite = Lookups::GetSprite(boss->RoleIcon);
    Text->text = fillIn("{0}的伤还没好，生命只剩{1}%", boss->RoleName, left);
    // Without the cast, integer division would empty the bar for any wounded boss.
    Life->amount = float(left) / BossWounds::kWhole;
}
