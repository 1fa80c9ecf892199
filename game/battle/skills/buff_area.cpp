#include "game/battle/skills/buff_area.h"

#include "engine/base/lists.h"
#include "game/battle/combatants/player_manager.h"
#include "game/battle/enemies/enemy.h"
#include "game/battle/enemies/level_manger.h"
#include "game/battle/resource_pool.h"
#include "game/flow/game_manager.h"

DESCRIBE_TYPE(BuffArea, fields(type, Radius, buffID))
DESCRIBE_TYPE(BuffCreate, fields(effect))
DESCRIBE_TYPE(SlowArea, fields(SlowRadius, SlowSpeed))

static bool fightGoesOn() { return GameManager::Instance()->gamestate == GameState::GameRun; }
static std::vector<Ref<RoleBase>> sideOf(bool heroes) {
    std::vector<Ref<RoleBase>> all;
    if (heroes) {
        auto team = PlayerManager::Instance->get();
        for (auto& hero : team->present()) all.push_back(hero);
        if (team->curRadomRole) all.push_back(team->curRadomRole);
    } else
        for (auto& enemy : LevelManger::Instance()->LevelEnemys) all.push_back(enemy);
    return all;
}

void BuffArea::begin(RoleBase& caster) {
    RoleInfo& r = *caster.roleInfo;
    parent = &caster;
    hpAdd = int(caster.skill().HurtRateAdd * r.attckNum / 100 * float(r.DebuffAdd) / 100);
}

void BuffArea::onFrame() {
    if (!fightGoesOn() || !parent || (type == BuffAreaType::AddBuff && buffID < 1)) return;
    if (t <= 1) return void(t += Clock::delta());
    t = 0;
    bool isHeros = parent->isHero();
    for (auto& who : sideOf(type == BuffAreaType::Damage ? !isHeros : isHeros))
        if (who && !who->isDead && distance(who->place(), object()->worldPosition()) < Radius) act(*who);
}

void BuffArea::act(RoleBase& who) const {
    constexpr float kHalf = 400, kLasts = 1;
    switch (type) {
        case BuffAreaType::Hp: return who.addHp(float(hpAdd));
        case BuffAreaType::Damage: return who.addHp(-float(hpAdd) * throughMagic(who.roleInfo->invalidMagic, kHalf));
        case BuffAreaType::AddBuff: return who.addBuffToList(Buff::make(buffID, kLasts - (who.isHero() ? 0 : .02f), 0));
    }
}

void BuffCreate::onEnabled() {
    auto owner = object()->above<RoleBase>();
    if (!fightGoesOn() || !owner) return;
    if (ObjectRef made = ResourcePool::Instance()->Spawn(effect, object()->worldPosition(), object()->worldRotation()))
        if (auto area = made->get<BuffArea>()) area->begin(*owner);
    object()->hide();
}

// States change the speed as well: who leaves gets back what the area has taken.
void SlowArea::release(Ref<RoleBase> who) {
    if (!who) return;
    who->slowRate += 1 - SlowSpeed;
    if (who->slowEffect) who->slowEffect->hide();
}
void SlowArea::onFrame() {
    if (!fightGoesOn() || Clock::frame() % 4) return;
    for (bool heroes : {false, true})
        for (auto& who : sideOf(heroes)) {
            bool isIn = who && !who->isDead && distance(who->place(), object()->worldPosition()) < SlowRadius;
            if (isIn == contains(roles, who)) continue;
            if (!isIn) {
                release(who);
                std::erase(roles, who);
                continue;
            }
            roles.push_back(who);
            who->slowRate -= 1 - SlowSpeed;
            if (who->slowEffect) who->slowEffect->show();
        }
}
void SlowArea::onDisabled() {
    for (auto& who : std::exchange(roles, {})) release(who);
}
