#include "game/battle/combatants/crowd.h"

#include "engine/base/random.h"
#include "engine/screen/input.h"
#include "engine/screen/layout.h"
#include "engine/world/camera.h"
#include "engine/world/mover.h"
#include "engine/world/nav_agent.h"
#include "game/battle/combatants/player_manager.h"
#include "game/battle/enemies/enemy.h"
#include "game/battle/enemies/level_manger.h"
#include "game/flow/game_manager.h"
#include "game/ui/text_format.h"

DESCRIBE_TYPE(PhysicsCheck, fields(exitBoxSpeed, midRadius))
DESCRIBE_TYPE(DamageNum, optional(NumText))
DESCRIBE_TYPE(BuffIconInit, fields(Icon))
DESCRIBE_TYPE(CheckCollider, fields(Tag))
DESCRIBE_TYPE(GravityControll, fields(maxX, maxY, SpeedMax))
DESCRIBE_TYPE(AutoMo, fields(Speed, isRigidbody))

// ---- The crowd ----------------------------------------------------------------------------------------------------

void PhysicsCheck::onFrame() {
    auto hero = *PlayerManager::curPlayer;
    if (GameManager::Instance()->gamestate != GameState::GameRun || !hero || hero->isDead) return;
    constexpr float kAround = 30;
    for (auto& cell : boxareas) cell.clear();
    boxareas[4].push_back(hero.get());
    auto third = [&](float d) { return std::abs(d) < midRadius ? 1 : d < 0 ? 0 : 2; };
    for (auto& enemy : LevelManger::Instance()->LevelEnemys) {
        Vec3 d = enemy->place() - hero->place();
        if (std::abs(d.x) < kAround && std::abs(d.z) < kAround)
            boxareas[size_t(3 * third(d.x) + third(d.z))].push_back(enemy.get());
    }
    for (auto& cell : boxareas)
        for (RoleBase* a : cell)
            for (RoleBase* b : cell)
                if (a != b) part(*a, *b);
}

void PhysicsCheck::part(RoleBase& a, RoleBase& b) const {
    constexpr float kGap = .5f;
    Vec3 way = (b.place() - a.place()).flat();
    if (way.length() >= a.roleInfo->radius() + b.roleInfo->radius() + kGap) return;
    Vec3 step = way.normalized() * (exitBoxSpeed * Clock::delta());
    bool isFixed = !b.PhysicsMov || b.roleInfo->neverHurt;
    auto* hero = dynamic_cast<Player*>(&b);
    if (a.autoAgent->enabled()) {
        if (!isFixed && !b.nochangeState) b.moveControl->move(step);
    } else if (isFixed) {
        if (!a.nochangeState) a.moveControl->move(-step);
    } else if (hero && hero->stateType == PlayerStateType::Idle) a.moveControl->move(-step);
    else if (!b.nochangeState) b.moveControl->move(step);
}

// ---- Numbers ------------------------------------------------------------------------------------------------------

static float shared(const Box2& a, const Box2& b) {
    const float wide = std::min(a.high.x, b.high.x) - std::max(a.low.x, b.low.x),
                high = std::min(a.high.y, b.high.y) - std::max(a.low.y, b.low.y);
    return wide > 0 && high > 0 ? wide * high : 0;
}

// The step aside and up, in points, after which a label lies on nothing else that hangs there, or on the least of it.
// Near the upper edge the rows go down instead, on both sides of the face.
static Vec2 clearStep(ObjectRef label, Vec2 at, float highest, const Box2& face) {
    constexpr float kGap = 24;  // or two numbers, with their outlines, read as one
    constexpr int kRows = 4;
    constexpr float kHidden = 100;  // points of distance that are better than one hidden
    const Box2 own = label->box();
    const float high = own.size().y;
    std::vector<Box2> others;  // without the leap of their first moment
    std::vector<float> aside{0};
    auto avoid = [&](const Box2& there) {
        others.push_back(there);
        aside.push_back(there.low.x - own.high.x - at.x);
        aside.push_back(there.high.x - own.low.x - at.x);
    };
    avoid(face);
    for (auto& other : label->parent()->children()) {
        if (other == label || !other->active()) continue;
        const Vec2 place = other->worldPosition().xy();
        avoid({other->box().low + place - Vec2{kGap, 0}, other->box().high + place + Vec2{kGap, 0}});
    }
    Vec2 best;
    float least = INFINITY;
    constexpr size_t kTried = 14;  // in a row: what is farther away seems to belong to somebody else
    std::ranges::sort(aside, {}, [](float x) { return std::abs(x); });
    aside.resize(std::min(aside.size(), kTried));
    for (int row = 0; row < kRows; row++) {
        const float up = float(row) * high, y = up <= highest ? up : std::min(0.f, highest) - up;
        for (float x : aside) {
            const Vec2 step{x, y};
            float cost = step.length();
            if (cost >= least) break;
            for (size_t i = 0; i < others.size() && cost < least; i++)
                cost += kHidden * shared({own.low + at + step, own.high + at + step}, others[i]);
            if (cost < least) best = step, least = cost;
        }
    }
    return best;
}

// What numbers leave free, in points: a face below their usual place, and from where they would rise into it.
static constexpr float kOverHead = 1.2f, kRise = 1.6f;
static Box2 faceBelow(Vec2 place, float radius, float metre) {
    constexpr float kFace = 2.2f;  // from the crown to the chin, for a radius of 1
    const Vec2 half{radius * metre, 0}, crown = place - Vec2{0, kOverHead * metre};
    return {crown - half - Vec2{0, (kFace * radius + kRise) * metre}, crown + half};
}

void DamageNum::Init(ObjectRef target, int num, float radius, bool isSmall) {
    constexpr float kSmall = .65f;
    constexpr float kLasts = .75f;
    constexpr float kDisplay = 90;  // points at the upper edge
    auto follow = get<Follow>();
    auto group = get<Group>();
    if (NumText) NumText->text = withCommas(num);
    auto label = object()->below<Label>(Hidden::With);  // the display may be away
    if (!letters) letters = label->letters;
    label->letters = isSmall ? letters * kSmall : letters;
    object()->setSize(preferredSize(*object()));  // of this text, already now
    follow->target = target;
    follow->place = {0, kOverHead, 0};
    if (const auto camera = Camera::main()) {
        const Quat turn = camera->object()->worldRotation();
        const Vec3 head = target->worldPosition() + follow->place, right = turn * Vec3::right(),
                   at = camera->toScreen(head);
        const float metre = camera->toScreen(head + right).x - at.x;
        if (at.z > 0 && metre > 0) {
            const float highest = Screen::size().y - kDisplay - at.y - kRise * metre;
            const Vec2 place = Screen::toWorld(at.xy());
            const Vec2 step = clearStep(object(), place, highest, faceBelow(place, radius, metre)) / metre;
            follow->place += right * step.x + turn * Vec3::up() * step.y;  // as far from the camera as the head
        }
    }
    follow->settle();
    follow->target = {};  // it stays where the blow fell: foes are thrown together
    group->alpha = 1;
    object()->setScale(.5f);  // it leaps within its own place
    scaleTo(object(), {1, 1, 1}, .14f).ease(Ease::OutBack);
    const float up = follow->place.y;
    tweenNumber(follow, up, up + kRise, kLasts, [follow](float y) {
        follow->place.y = y;
    }).ease(Ease::Linear);  // or the next would catch up with it
    fadeTo(group, 0, .25f).delay(kLasts - .25f);
}

// ---- Furniture ----------------------------------------------------------------------------------------------------

void CheckCollider::show(ObjectRef other, bool on) {
    if (other->tag != Tag) return;
    if (ObjectRef first = other->child(0)) first->setActive(on);
}

// A desk isn't tilted: the pointer stands in for that.
static Vec2 tilt() { return Pointer::place(); }
void GravityControll::onStarted() {
    x.last = tilt().x;
    y.last = tilt().y;
}
void GravityControll::onFrame() {
    auto look = [](Axis& axis, float now) {
        if (now != axis.last) axis.way = now > axis.last ? 1 : -1;
        axis.last = now;
    };
    if (Clock::frame() % 4 == 0) {
        look(x, tilt().x);
        look(y, tilt().y);
    }
    object()->translate({0, step(y, maxY), step(x, maxX)});
}
float GravityControll::step(Axis& axis, float most) const {
    if (!axis.way || axis.gone * float(axis.way) >= most) return 0;
    float way = float(axis.way) * SpeedMax * Clock::delta();
    axis.gone += way;
    return way;
}

void AutoMo::onStarted() {
    if (auto camera = Camera::main()) cameraPt = camera->object()->worldPosition() - object()->worldPosition();
}
void AutoMo::onLateFrame() {
    auto camera = Camera::main();
    if (!isRigidbody) object()->translate(object()->worldRotation() * Vec3::up() * (Speed * Clock::delta()));
    else if (camera) object()->setWorldPosition(camera->object()->worldPosition() - cameraPt);
}
