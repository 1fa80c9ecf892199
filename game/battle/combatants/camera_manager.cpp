/*
 * Steers the battle camera and the worlds that skills put behind the fighters. In each late frame
 * the manager works out how far to step back (room) and to the side (aside) for bosses to fit into
 * the picture, moves its own object after the hero, and then the camera within it. Effects of
 * skills come in through play(). Blackout and scene effect both switch the main camera's layers,
 * and its backdrop tells which of them is on: Colour or Depth. caster ties them to a skill, and
 * onLateFrame() closes them when that ends.
 */
#include "game/battle/combatants/camera_manager.h"

#include "engine/core/animator.h"
#include "engine/core/template.h"
#include "engine/screen/screen.h"
#include "engine/world/figure.h"
#include "game/battle/combatants/player_manager.h"
#include "game/battle/enemies/enemy.h"
#include "game/battle/enemies/level_manger.h"
#include "game/battle/fight_display.h"
#include "game/battle/skills/sides.h"
#include "game/flow/game_manager.h"
#include "game/flow/play.h"
#include "game/pvp/pvp_manager.h"

DESCRIBE_TYPE(CameraManager, fields(MainCamera, dump), order(-2))
DESCRIBE_TYPE(CameraShark, fields(sharkType))
DESCRIBE_TYPE(CameraAnimationCtrl, fields(ani, gameObj), calls(PlayAnimation, OpenGameObject, CloseGameObject))
Global<Ref<CameraManager>> CameraManager::instance;

Ref<CameraManager> CameraManager::getInstance() {
    // Looked for again whenever the kept reference is empty; without a manager in the scene the
    // result is empty, too.
    if (!*instance) instance = findFirst<CameraManager>();
    return *instance;
}

static bool isTestScene() {
    auto team = *PlayerManager::Instance;
    return team && team->IsTest;
}

// The view to come back to. fit() and watchCharges() reckon with it instead of the present one, so
// a zoom doesn't make the camera step about.
void CameraManager::onEnabled() { restView = MainCamera->fieldOfView; }

void CameraManager::onStarted() {
    EffectCamera =
        makeFrom("SceneCameraEffect", {.parent = object(), .position = Vec3(), .rotation = Quat(), .hidden = true});
    cameraEffectPoint = EffectCamera->child(0);
    backdropCamera = EffectCamera->below<Camera>(Hidden::With);
    backdropCamera->layers = onLayer(kBackdropLayer);
    CenterPoint = child("CenterPoint");
    LeftPoint = child("LeftPoint");
    RightPoint = child("RightPoint");
    BackPoint = child("BackPoint");
    FrontPoint = child("FrontPoint");
    // Stays empty in a skill show, so onLateFrame() has no entrance to end there.
    if (!Play::now->isSkillShow()) CameraAnima = object()->below<Animator>();
    clearView.gather(*LevelManger::Instance()->object());
    auto team = *PlayerManager::Instance;
    if (team && !team->playerBitthPoint.empty()) object()->setWorldPosition(team->playerBitthPoint[0]->worldPosition());
}

// ---- Following ----------------------------------------------------------------------------------------------------

void CameraManager::endShow() {
    if (!CameraAnima) return;
    CameraAnima->play("PlayerShow", 1);
    // Switched off, it isn't ended a second time: onLateFrame() asks whether it is enabled.
    CameraAnima->disable();
}

static constexpr float kAlmostStill = .05f;  // how time goes while a blow lands

// Also while it waits for something: the camera may still be on its way.
bool CameraManager::isFightSeen() const {
    const GameState state = GameManager::Instance()->gamestate;
    return state == GameState::GameRun ||
           (state == GameState::Pause && !looksAway && !LevelManger::Instance()->isFilming());
}

std::vector<Ref<RoleBase>> CameraManager::toBeSeen() const {
    constexpr float kBesideHim = 18;
    std::vector<Ref<RoleBase>> seen;
    if (!isFightSeen()) {
        if (fallen && fallen->object()->active()) seen.push_back(fallen);
        return seen;
    }
    const Ref<Player> hero = *PlayerManager::curPlayer;
    if (!hero) return seen;
    seen.push_back(hero);
    for (auto& foe : LevelManger::Instance()->LevelEnemys)
        if (foe && foe->isBoss() && !foe->isDead && foe->object()->active() &&
            distance(hero->place(), foe->place()) < kBesideHim)
            seen.push_back(foe);
    return seen;
}

void CameraManager::onLateFrame() {
    // Counted in real time, since game time almost stands still. At a scale of 0 the end waits,
    // and a scale that something else has set is left as it is.
    if (heldUntil && Clock::real() >= heldUntil && Clock::scale()) {
        heldUntil = 0;
        if (Clock::scale() == kAlmostStill) Clock::setScale(1);  // whatever has begun meanwhile
    }
    auto state = GameManager::Instance()->gamestate;
    auto hero = *PlayerManager::curPlayer;
    // Comes before every return, as aside and room are needed below even while filming.
    watchOpponents();
    if (hero && LevelManger::Instance()->isFilming()) {  // nobody sees how it comes to where the fight goes on
        object()->setWorldPosition(hero->place() + aside);
        MainCamera->object()->setPosition(CenterPoint->position() * room);
    }
    if (state == GameState::Loading || (state == GameState::Pause && !isFightSeen())) return;
    clearView.watch(MainCamera->object()->worldPosition(), toBeSeen());
    if (hero && CameraAnima && CameraAnima->enabled() &&
        (hero->stateType != PlayerStateType::Show || CameraAnima->normalizedTime() > 1))
        endShow();
    if (isFightSeen() && hero) follow();
    if (caster && caster->stateType != PlayerStateType::Skill) {  // they end with the skill, however that ends
        caster = {};
        CloseBlacksceen();
        closeScenes();
    }
    // Last, when the camera has its place for this picture; earlier, the backdrop would lag one
    // frame behind it.
    if (EffectCamera->active()) watchBackdrop();
}

// Bosses are seen from head to foot together with the hero, below the life bar and beside the buttons: the camera looks
// to their side, and steps away and aside as far as that takes. In the honour battle it looks between the hero and all
// whom he fights.
void CameraManager::watchOpponents() {
    constexpr float kFits = 6, kMostRoom = 1.5f, kFarthest = 28, kSeconds = .35f;
    const bool isHonour = Play::now->isHonourBattle();
    const float share = isHonour ? .4f : .3f, most = isHonour ? 6 : 4;
    auto hero = *PlayerManager::curPlayer;
    auto level = LevelManger::Instance();
    const Quat turn = object()->worldRotation();
    std::vector<Seen> all;
    Vec3 way;
    float least = hero && hero->closeForce ? kMostRoom : 1;  // for all his way
    room = least;
    if (hero && (isHonour || level->filmsBosses()))
        for (auto& boss : level->LevelEnemys) {
            if (!boss || !boss->isBoss() || boss->isDead || boss->roleInfo->isClone) continue;
            auto figure = boss->object()->below<Figure>();
            if (!figure) continue;
            // Seen from the hero and in the camera's own directions, where z leads into the
            // picture. Who is farther away than 28 is reckoned at 28, so one at 56 counts with
            // half his way.
            Vec3 at = turn.inverse() * (boss->place() - hero->place()).flat();
            at *= std::min(1.f, kFarthest / std::max(at.length(), 1.f));
            all.push_back({at, figure->height(), boss->roleInfo->radius()});
            // The least so far is the lower bound, so the tallest boss decides: a height of 7.5
            // asks for 1.25, and from 9 on it is 1.5.
            least = clamp(figure->height() / kFits, least, kMostRoom);
            way += at;
        }
    Vec3 goal;
    fits = !all.empty();
    if (fits) {
        // The mean is taken before the hero joins the list. At a share of .3 a mean way of 10
        // moves the goal by 3, and one of 20 by the most, 4.
        way = way / float(all.size());
        goal = way.normalized() * std::min(way.length() * share, most);
        room = least;
        all.push_back({.height = 3.2f, .radius = .8f});  // himself
        fit(all, goal, kMostRoom);
    }
    // With nobody to fit in, the goal is zero and it glides home. Unscaled time keeps it moving
    // while blows slow the game.
    aside = smoothDamp(aside, turn * goal, asideSpeed, kSeconds, Clock::unscaledDelta());
}

static constexpr float kButtons = 290;  // points of the screen that they take, from its edge

// Each edge of the free part of the picture is a plane through the lens, so how far away the camera has to stand for
// two of them follows from how far apart those are whom they touch.
void CameraManager::fit(const std::vector<Seen>& all, Vec3& goal, float mostRoom) {
    constexpr float kLifeBar = 106, kBelow = 90, kBeside = 60;  // points, too
    const Vec2 half = Screen::size() / 2;
    // How far one point of the screen reaches at a distance of 1: with a view of 60 degrees and
    // half a height of 360 points it is .577 / 360 = .0016.
    const float point = std::tan(restView / 2 * kDegrees) / half.y;
    const Quat tilt = MainCamera->object()->rotation();
    const Vec3 forward = tilt * Vec3::forward(), up = tilt * Vec3::up(), home = CenterPoint->position();
    // Normals of the upper and the lower plane: what is seen from the lens lies below the upper
    // one if its product with top isn't above 0. Dividing by z turns such products into places
    // along z. That needs top.z and bottom.z above 0, so the camera must look down steeply enough
    // for even the upper free edge to meet the ground.
    const Vec3 top = up - forward * ((half.y - kLifeBar) * point), bottom = up + forward * ((half.y - kBelow) * point);
    float head = -INFINITY, feet = INFINITY;
    for (const Seen& one : all) {
        head = std::max(head, dot(top, one.at + Vec3::up() * one.height) / top.z);
        feet = std::min(feet, dot(bottom, one.at - Vec3::forward() * one.radius) / bottom.z);
    }
    const float headRoom = dot(top, home) / top.z, feetRoom = dot(bottom, home) / bottom.z;
    // With the camera at goal + home * room, both edges are kept if goal.z lies between head -
    // headRoom * room and feet - feetRoom * room. This is the room at which these two meet.
    room = clamp((head - feet) / (headRoom - feetRoom), room, mostRoom);
    // If mostRoom has cut it short, the two have crossed, and the outer min lets the lower edge
    // win: the feet stay in the picture, the heads may not.
    goal.z = std::min(std::max(goal.z, head - headRoom * room), feet - feetRoom * room);

    float left = -INFINITY, right = INFINITY;
    for (const Seen& one : all) {
        const Vec3 from = one.at - home * room - Vec3{0, 0, goal.z};
        const float away = dot(forward, from), height = dot(up, from) / away / point;
        // At the middle of the picture and above it 60 points are covered, 100 points below it the
        // full 290, and 50 below it 175.
        const float covered = mix(kButtons, kBeside, clamp01(height / 100 + 1));  // they end below the middle
        const float free = (half.x - covered) * point * away - one.radius;
        left = std::max(left, one.at.x - free);
        right = std::min(right, one.at.x + free);
    }
    // If not everyone fits, what is missing is shared between both sides.
    goal.x = left > right ? (left + right) / 2 : clamp(goal.x, left, right);
}

// What it goes of its way in a picture, however many a second there are: this part of it, if there are 60
static float partOfWay(float part) { return 1 - std::pow(1 - part, Clock::unscaledDelta() * 60); }

void CameraManager::follow() {
    constexpr float kHome = .1f, kSlowly = .02f;
    auto hero = *PlayerManager::curPlayer;
    ObjectRef camera = MainCamera->object();
    auto drift = [&](float part) {
        camera->setPosition(slerp(camera->position(), CenterPoint->position() * room, part));
    };
    // Without Lookat the manager's object stays where it is, and the camera goes back to its place
    // within it.
    if (!Lookat) return drift(kHome);
    const float part = partOfWay(dump);
    // In an arc about the place where fights begin
    if (hero->closeForce) watchCharges(*hero);
    else object()->setWorldPosition(slerp(object()->worldPosition(), hero->place() + aside, part));
    showBoth(*hero);
    // A look ahead would shift the picture that fit() has reckoned, so with bosses to show the
    // camera keeps to the centre.
    if (hero->stateType == PlayerStateType::Run && !fits) lookAhead(*hero);
    else drift(hero->closeForce ? kHome : kSlowly);
}

// He goes to and fro several times a second: it stays where it is until he is about to leave the free part of the
// picture.
void CameraManager::watchCharges(const Player& hero) {
    constexpr float kPull = .4f, kBefore = 2.8f, kBehind = 4.8f;
    const Vec2 half = Screen::size() / 2;
    const float away = MainCamera->object()->position().length();
    const float beside = (half.x - kButtons) / half.y * std::tan(restView / 2 * kDegrees) * away * .8f;
    const Quat turn = object()->worldRotation();
    Vec3 way = turn.inverse() * (hero.place() + aside - object()->worldPosition());
    // What lies within the bounds is taken off, so just the excess moves the camera: with beside
    // at 5, a way of 7 leaves 2 and one of 4 nothing.
    way.x -= clamp(way.x, -beside, beside);
    way.z -= clamp(way.z, -kBefore * room, kBehind * room);
    object()->setWorldPosition(object()->worldPosition() + turn * way * partOfWay(kPull));
}

// In a duel both are as tall as each other, and the camera stands behind one of them: it swings aside until he doesn't
// hide his opponent.
void CameraManager::showBoth(const Player& hero) {
    constexpr float kClose = 8, kFar = 14, kApart = 38, kFarthest = 46, kSeconds = .7f;
    auto rival = *PvPManager::PvpRole;
    if (!Play::now->isDuel() || !rival) return;
    const Vec3 way = (rival->place() - hero.place()).flat();
    const float line = way.z != 0 ? std::atan(way.x / way.z) / kDegrees : 90;  // whoever of them is nearer
    // The camera may stand 38 degrees to either side of the line between them. At a line of 10
    // that means -28 or 48. It keeps its side until that side asks for more than 46, so it doesn't
    // flip to and fro.
    const float left = std::min(line - kApart, 0.f), right = std::max(line + kApart, 0.f);
    const bool staysLeft = swing.y <= 0 ? left >= -kFarthest : right > kFarthest;
    // Full at a distance of 8 or less, half at 11, and none from 14 on.
    const float need = clamp01((kFar - way.length()) / (kFar - kClose));
    swing = smoothDamp(swing, {0, (staysLeft ? left : right) * need, 0}, swingSpeed, kSeconds, Clock::delta());
    object()->setWorldRotation(Quat::euler(swing));
}
Vec2 CameraManager::wayOf(Vec2 stick) const {
    // Turned with the camera, so that a stick pushed up leads into the picture however far
    // showBoth() has swung it.
    const Vec3 way = object()->worldRotation() * Vec3{stick.x, 0, stick.y};
    return {way.x, way.z};
}

void CameraManager::lookAhead(const Player& hero) {
    Vec3 way = object()->worldRotation().inverse() * hero.object()->forward();
    float fromForward = angleBetween(way, Vec3::forward());
    // Each point has a quarter of the circle round the camera's forward. When he runs towards the
    // camera it follows more quickly, with .4 seconds instead of 1.
    ObjectRef goal = fromForward < 45     ? FrontPoint
                     : fromForward >= 135 ? BackPoint
                     : way.x > 0          ? RightPoint
                                          : LeftPoint;
    ObjectRef camera = MainCamera->object();
    camera->setPosition(smoothDamp(camera->position(), goal->position() * room, velocity, goal == BackPoint ? .4f : 1.f,
                                   Clock::delta()));
}

void CameraManager::LookAway(Vec3 at) {
    // Keeps follow() from pulling the camera back, but in a pause only, so whoever calls this has
    // to have paused the fight. backFromAway() lets go of it again.
    looksAway = true;
    moveWorldTo(object(), at, .5f).onDone(this, &CameraManager::backFromAway);
}
void CameraManager::showFall(Ref<RoleBase> boss) {
    constexpr float kView = 27, kSeconds = .5f;
    fallen = boss;
    ViewChange(kView, kSeconds);
    moveWorldTo(object(), boss->place(), kSeconds).unscaled();  // time goes slowly then
}
void CameraManager::lookBelow() {
    constexpr float kView = 30;
    const Vec3 kNearer{0, 0, -3.4f};
    ViewChange(kView, .6f);
    moveWorldTo(object(), object()->worldPosition() + object()->worldRotation() * kNearer, .6f).unscaled();
}
void CameraManager::backFromAway() {
    looksAway = false;
    if (!*PlayerManager::curPlayer) return;
    moveWorldTo(object(), PlayerManager::curPlayer->place(), .5f);
    if (!LevelManger::Instance()->isFilming()) GameManager::Instance()->goOn();
}

// ---- Blows --------------------------------------------------------------------------------------------------------

void CameraManager::Shark(float duration, Vec3 strength, int count, bool iscomplete) {
    if (duration < .001f || strength.length() < .00001f || (iscomplete && !Lookat)) return;
    shake(MainCamera->object(), duration, strength, count);
}

void CameraManager::holdForABlink() {
    constexpr float kBlink = .05f;
    if (Clock::scale() != 1) return;  // some skill slows it already
    Clock::setScale(kAlmostStill);
    // At a scale of .05 these .05 real seconds are .0025 seconds for the fighters.
    heldUntil = Clock::real() + kBlink;
}

// The last blow has a pace of its own.
void CameraManager::TimeScaleSlow(float t) {
    if (fightGoesOn()) Clock::setScale(t);
}
void CameraManager::ViewChange(float view, float duration) { zoomTo(MainCamera, view, duration); }
void CameraManager::MotionBlurOpen() {
    if (GameManager::Instance()->Quilty != GameQuilty::Low) MainCamera->radialBlur = .4f;
}

// ---- Another world behind the fighters ----------------------------------------------------------------------------

static Ref<Player> castingHero() {
    // Empty outside of a skill; what is opened then doesn't close by itself, and the closing call
    // has to come from elsewhere.
    auto hero = *PlayerManager::curPlayer;
    return hero && hero->stateType == PlayerStateType::Skill ? hero : Ref<Player>();
}

// What the fighters stand on and before
static constexpr int kField[]{0, kFloorLayer, kWallLayer, kCloseCameraLayer};

// Where another ground goes
Vec3 CameraManager::fieldMiddle() const {
    auto hero = *PlayerManager::curPlayer;
    return (hero ? hero->place() : object()->worldPosition()).flat() + Vec3{0, groundHeight(), 0};
}

void CameraManager::Blankscreen() {
    if (EffectCamera->active()) return;  // the field is away already
    for (int layer : kField) MainCamera->see(layer, false);
    MainCamera->backdrop = Backdrop::Colour;
    caster = castingHero();
    // A further call renews the caster but makes no second darkness, as there is one reference to
    // destroy it by.
    if (darkness) return;
    darkness = makeFrom("Prefab/SceneDark", {.position = fieldMiddle(), .hidden = true});
    darkness->setLayers(kGlowLayer);
    darkness->show();
    MainCamera->sky = darkness->below<Sky>();
}
void CameraManager::CloseBlacksceen() {
    if (darkness) darkness->destroy();
    // During a scene effect the backdrop is Depth, and the field has to stay away until
    // SceneEffectClose().
    if (MainCamera->backdrop != Backdrop::Colour) return;
    for (int layer : kField) MainCamera->see(layer, true);
    MainCamera->backdrop = Backdrop::Sky;
}

void CameraManager::SceneEffect(bool seeplayer, bool seeenemy, const std::string& effect) {
    // Layers and backdrop are given back before they are switched anew, and the darkness goes,
    // which would otherwise stay in the picture.
    CloseBlacksceen();
    if (!effect.empty() && hasTemplate("Prefab/" + effect)) {
        ObjectRef made =
            makeFrom("Prefab/" + effect, {.parent = cameraEffectPoint, .position = Vec3(), .hidden = true});
        made->setLayers(kBackdropLayer);
        backdropCamera->sky = made->below<Sky>(Hidden::With);
        effects.push_back(made);
        made->show();
    }
    caster = castingHero();
    backdropPlace = fieldMiddle();
    backdropCamera->casters = (seeplayer ? onLayer(kPlayerLayer) : 0) | (seeenemy ? onLayer(kEnemyLayer) : 0);
    EffectCamera->show();
    watchBackdrop();
    if (!seeplayer) {
        MainCamera->disable();
        MainCamera->see(kPlayerLayer, false);
    }
    if (!seeenemy) MainCamera->see(kEnemyLayer, false);
    for (int layer : kField) MainCamera->see(layer, false);
    MainCamera->backdrop = Backdrop::Depth;
}

// Both cameras look the same way, or the fighters would float over its ground.
void CameraManager::watchBackdrop() {
    // It hangs below this object, which goes with the hero, so its place in the world is set anew
    // each time.
    cameraEffectPoint->setWorldPosition(backdropPlace);
    Object &from = *MainCamera->object(), &to = *backdropCamera->object();
    to.setPosition(from.position());
    to.setRotation(from.rotation());
    to.shift = from.shift;
    backdropCamera->fieldOfView = MainCamera->fieldOfView;
}
void CameraManager::SceneEffectClose() {
    for (auto& effect : std::exchange(effects, {}))
        if (effect) effect->destroy();
    // Without a scene effect the layers are left alone, as a blackout may be using them.
    if (!EffectCamera || !EffectCamera->active()) return void(MainCamera->enable());
    EffectCamera->hide();
    MainCamera->enable();
    for (int layer : {0, kWallLayer, kEnemyLayer, kCloseCameraLayer, kPlayerLayer, kFloorLayer, kGlowLayer})
        MainCamera->see(layer, true);
    MainCamera->backdrop = Backdrop::Sky;
}

void CameraManager::ShowBiaoyangUIbackgroun() {
    if (!isTestScene()) display()->OpenBiaoya();
}
void CameraManager::CloseBiaoyangUIbackgroun() {
    if (!isTestScene()) display()->CloseBiaoya();
}
void CameraManager::OpenUIEffect1() {
    if (!isTestScene()) display()->OpenTransModelEffect(1);
}
void CameraManager::OpenUIEffect2() {
    if (!isTestScene()) display()->OpenTransModelEffect(0);
}

void CameraManager::closeScenes() {
    CloseBiaoyangUIbackgroun();
    SceneEffectClose();
}
void CameraManager::closeAll() {
    TimeRest();
    CloseBlacksceen();
    MotionBlurClose();
    if (MainCamera->fieldOfView != restView) ViewRest();
    closeScenes();
}

void CameraManager::play(const CameraEffectPoint& p) {
    switch (p.effectType) {
        case SharkType::NormalShark: return Shark(p.effectTime, p.effectPower, p.sharkCount, false);
        case SharkType::BlackSceen: return Blankscreen();
        case SharkType::CloseBlackSceen: return CloseBlacksceen();
        // Some fields change their meaning with the type: effectTime is the scale of time here,
        // not a duration, and for ViewChange sharkCount is the angle of view.
        case SharkType::TimeScaleSlow: return TimeScaleSlow(p.effectTime);
        case SharkType::TimeRest:
            // As in TimeScaleSlow(), a skill that is still running mustn't undo the pace of the
            // last blow.
            if (fightGoesOn()) TimeRest();
            return;
        case SharkType::ViewChange: return ViewChange(float(p.sharkCount), p.effectTime);
        case SharkType::MotionBlurOpen: return MotionBlurOpen();
        case SharkType::MotionBlurClose: return MotionBlurClose();
        case SharkType::OpenUIeffectEmo: return OpenUIEffect1();
        case SharkType::OpenUIeffectTianshi: return OpenUIEffect2();
        case SharkType::SceneEffectOpen: return SceneEffect(p.seePlayer, p.seeEnemy, p.sceneEffect);
        case SharkType::SceneEffectClose: return SceneEffectClose();
        case SharkType::OpenBiaoyangUIbackground: return ShowBiaoyangUIbackgroun();
        case SharkType::CloseBiaoyangUIbackground: return CloseBiaoyangUIbackgroun();
        default: return;
    }
}

// ---- Companions ---------------------------------------------------------------------------------------------------

void CameraShark::onEnabled() {
    if (sharkType == SharkType::BlackSceen) CameraManager::getInstance()->Blankscreen();
    // Hidden at once, so that showing it again sets it off again.
    object()->hide();
}

void CameraAnimationCtrl::PlayAnimation(std::string AnimationName) { ani->play(AnimationName); }
void CameraAnimationCtrl::show(const std::string& name, bool on) {
    for (auto& one : gameObj)
        if (one && one->name() == name) return one->setActive(on);
}
