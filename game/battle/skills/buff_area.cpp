/*
 * Affects fighters by their distance from a spot, checked again and again as frames pass.
 * BuffCreate spawns an area from the pool and hands its owner over, after which the area works
 * alone; AreaDamage finds its owner above itself instead. Strength is taken once at the start, so
 * a later change of skill doesn't alter it. Slowing has to be undone, so SlowArea remembers whom
 * it holds and releases them when they leave, die or the area is disabled.
 */
#include "game/battle/skills/buff_area.h"

#include "engine/base/lists.h"
#include "game/battle/resource_pool.h"
#include "game/battle/skills/sides.h"
#include "game/battle/skills/skill_conditions.h"

DESCRIBE_TYPE(BuffArea, fields(type, Radius, buffID))
DESCRIBE_TYPE(BuffCreate, fields(effect))
DESCRIBE_TYPE(AreaDamage, fields(Radius, Framerate), order(1))
DESCRIBE_TYPE(SlowArea, fields(SlowRadius, SlowSpeed))

void BuffArea::begin(RoleBase& caster) {
    RoleInfo& r = *caster.roleInfo;
    parent = &caster;
    // With HurtRateAdd 50, attckNum 200 and DebuffAdd 120 this is 50 * 200 / 100 = 100, then 100 *
    // 120 / 100 = 120; int drops any fraction.
    hpAdd = int(caster.skill().HurtRateAdd * r.attckNum / 100 * float(r.DebuffAdd) / 100);
}

void BuffArea::onFrame() {
    if (!fightGoesOn() || !parent || (type == BuffAreaType::AddBuff && buffID < 1)) return;
    // t starts at 2, so the first frame of the fight already acts; after that more than a second
    // must add up.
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
    if (ObjectRef made =
            ResourcePool::Instance()->Spawn(effect, object()->worldPosition(), object()->worldRotation())) {
        owner->roleInfo->shown.paint(made);
        if (auto area = made->get<BuffArea>()) area->begin(*owner);
        if (auto slow = made->get<SlowArea>()) slow->owner = owner;
    }
    object()->hide();
}

void AreaDamage::onEnabled() {
    role = object()->above<RoleBase>();
    // onFrame pins it to the world, which shifts its place relative to the owner, so the start is
    // restored before ground is read.
    object()->setPosition(before);
    ground = object()->worldPosition();
    temptime = 0;
    if (!role || role->roleInfo->skills.empty()) return;
    SkillConditions(*role, role->opponent()).rollForBullets();
    data = role->data;
    hit = blowOf(*role);
    hit.hurtType = HurtType::None;
}
void AreaDamage::onFrame() {
    if (!fightGoesOn() || !role) return;
    object()->setWorldPosition(ground);
    if (temptime > 0) return void(temptime -= Clock::delta());
    temptime = Framerate;
    for (auto& foe : foesWithin(role->isHero(), ground, Radius)) foe->takeBlow(hit, role, {}, data);
}

// States change the speed as well: who leaves gets back what the area has taken.
void SlowArea::release(Ref<RoleBase> who) {
    if (!who) return;
    // Undoes the exact sum taken on entry: SlowSpeed .5 took .5 from the rate and gives .5 back.
    // SlowSpeed must therefore not change while anybody is held.
    who->slowRate += 1 - SlowSpeed;
    if (who->slowEffect) who->slowEffect->hide();
}
void SlowArea::onFrame() {
    if (!fightGoesOn() || Clock::frame() % 4) return;
    auto isIn = [&](const Ref<RoleBase>& who) {
        return who && !who->isDead && distance(who->place(), object()->worldPosition()) < SlowRadius;
    };
    // Goes over a copy, because those who leave are erased from roles inside the loop.
    for (auto& who : std::vector(roles))
        if (!isIn(who)) {
            release(who);
            std::erase(roles, who);
        }
    for (bool heroes : {false, true})
        for (auto& who : sideOf(heroes)) {
            if (owner && owner->isHero() == heroes) break;
            // Whoever is already held is skipped, or his rate would drop again at every check.
            if (!isIn(who) || contains(roles, who)) continue;
            roles.push_back(who);
            who->slowRate -= 1 - SlowSpeed;
            if (who->slowEffect) who->slowEffect->show();
        }
}
void SlowArea::onDisabled() {
    for (auto& who : std::exchange(roles, {})) release(who);
}
