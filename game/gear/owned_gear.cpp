/*
 * Looks a hero up in the role list and returns that record only if it is owned.
 */
#include "game/gear/owned_gear.h"

#include "game/core/mdebug.h"
#include "game/heroes/role_data_manager.h"

Shared<HeroData> wearerOf(const HeroData& hero) {
    auto own = RoleDataManager::Instance()->FindRoleInRolelist(hero);
    if (own && own->isOwn) return own;
    MDebug::LogError("角色未拥有或者角色不存在");
    return {};
}
