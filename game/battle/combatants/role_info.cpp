/*
 * Gathers a fighter's blows and skills from the slots below his object, gives the animator a move
 * for each by its place in a list, and picks the look of his effects. onCreated fills the lists
 * before showMoves reads them. takeModel cuts them down to one model's share and calls showMoves
 * again, so that the numbered moves fit the shorter lists. Init sets tag, layer and acting
 * component for his side, while showAs leaves its choice in shown.
 */
#include "game/battle/combatants/role_info.h"

#include "engine/core/animator.h"
#include "engine/world/figure.h"
#include "engine/world/mover.h"
#include "engine/world/particles.h"
#include "game/battle/combatants/player.h"
#include "game/battle/enemies/enemy.h"

DESCRIBE_TYPE(RoleInfo,
              fields(roleType, brothers, viewRadius, walkRadius, stopRadius, runRadius, runSpeed, walkSpeed, mvoeSpeed,
                     drag, attackCD, neverHurt, canNotbeAttacked, ispatrol, patroltime, patrolCd, willDeadBoom,
                     boomRadius, damageBase, deadEffect, hitsound, robotPrefab, colour, accent, sign, showEffects,
                     haveSerialModel, ModelCount, curModel),
              optional(figure, head, bodyCenter, buffPoints, patrolEffect))

// Blows and skills stand in the template as parts of their own.
void RoleInfo::onCreated() {
    if (!bodyCenter) bodyCenter = object();  // of a crate
    for (auto& slot : object()->allBelow<BlowSlot>(Hidden::With))
        (slot->changed ? transAttacks : attacks).push_back(slot->attack);
    // The variant is asked first: a slot that is both variant and changed goes to SeveralSkill.
    for (auto& slot : object()->allBelow<SkillSlot>(Hidden::With))
        (slot->variant ? SeveralSkill : slot->changed ? transSkills : skills).push_back(slot->made());
    showMoves();
    showAs({});
}

void RoleInfo::showMoves() {
    auto animator = object()->below<Animator>(Hidden::With);
    if (!animator) return;
    auto show = [&](const std::string& state, const Timeline& t) {
        // Without a clip nothing is set, so the animator keeps what it had under that name.
        if (!t.clip.empty()) animator->setMove(state, {t.clip, t.tempo, t.mirrored});
    };
    auto showAll = [&](const std::string& state, auto& some) {
        for (size_t i = 0; i < some.size(); i++) show(state + std::to_string(i), some[i]);
    };
    showAll("Attack", attacks);
    showAll("TransAttack", transAttacks);
    showAll("Skill", skills);
    showAll("TransSkill", transSkills);
    // In another shape he moves as ever, unless that shape has moves of its own.
    for (size_t i = transAttacks.size(); i < attacks.size(); i++) show("TransAttack" + std::to_string(i), attacks[i]);
    // Only names that the animator lacks are filled: without TransRun it gets the clip Run under
    // that name.
    for (const char* state : {"Idle", "Run", "NormalHurt"})
        if (std::string changed = std::string("Trans") + state; !animator->has(changed))
            animator->setMove(changed, {state});
    // The second animation of skills[2] becomes "Skill2-1".
    for (size_t i = 0; i < skills.size(); i++) showAll("Skill" + std::to_string(i) + "-", skills[i].SkillAniamtions);
}

// Red on the ground is danger: what a hero leaves there is amber instead.
static Colour harmless(Colour c) {
    constexpr float kAmber = .66f;
    // Red (1, .2, .1) becomes (1, .66, .1). Pale pink (1, .7, .8) stays, as its blue isn't below
    // .66.
    if (c.r >= std::max(c.g, c.b) && c.b < kAmber) c.g = std::max(c.g, kAmber);
    return c;
}

void RoleInfo::showAs(const Timeline& what) {
    // An alpha of 0 means that the Timeline names no colour, and Mark::Own that it names no sign;
    // the fighter's own then stand in, each by itself.
    shown = {what.colour.a > 0 ? what.colour : colour, what.accent.a > 0 ? what.accent : accent,
             what.sign == Mark::Own ? sign : what.sign};
    if (!figure || figure->look().figure != "hero") return;
    shown.colour = harmless(shown.colour);
    shown.accent = harmless(shown.accent);
}

void EffectLook::paint(ObjectRef effect) const {
    // Hidden particles are painted too, so that those shown later already have the look.
    for (auto& particles : effect->allBelow<Particles>(Hidden::With)) {
        particles->tint = colour;
        particles->sign = sign;
        particles->signTint = accent;
    }
}

void RoleInfo::Init() {
    // The remaining types match neither branch and keep their tag, layers and components.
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
    // The whole lists are kept here before the cut. Call this once for a fighter: a second call
    // would take the shortened lists for the whole.
    Zhengluskills = skills;
    Zhengluattcks = attacks;
    // With ModelCount 3 a curModel of 5 becomes 2; with ModelCount 0 it is always 0.
    size_t model = size_t(std::clamp(curModel, 0, std::max(0, ModelCount - 1)));
    auto part = [&](auto& all, size_t count) {
        std::decay_t<decltype(all)> some;
        // Model 1 gets skills 5 to 9 and attacks 3 to 5. A list that ends sooner gives fewer or
        // none.
        for (size_t i = model * count; i < (model + 1) * count && i < all.size(); i++) some.push_back(all[i]);
        return some;
    };
    skills = part(Zhengluskills, kSkillsOfModel);
    attacks = part(Zhengluattcks, kAttacksOfModel);
    showMoves();
    return model;
}

float RoleInfo::edge() const {
    constexpr float kOrdinary = 1;
    // A radius of 2.5 gives 1.5; anything up to 1, or a fighter without a Mover, gives 0.
    return std::max(0.f, radius() - kOrdinary);
}
float RoleInfo::radius() const {
    auto body = get<Mover>();
    return body ? body->radius : 0;
}
