/*
 * Fills the guild's hall with figures and moves them. CreatUnionMembers clears it, brings in the
 * player's hero and asks the service who else is there; GetModel takes the answer, and CreatModel
 * sets the members on places one by one. From then on stroll sends a random member to a free
 * place, where Unioner walks him and lets him settle. The player's hero shares that walking code
 * but has no goal, and goes where he is sent by taps. A member's goal also marks his place as
 * taken, which freePlace relies on.
 */
#include "game/guild/union_hall.h"

#include <cmath>

#include "engine/base/lists.h"
#include "engine/base/random.h"
#include "engine/core/animator.h"
#include "engine/core/scene.h"
#include "engine/core/template.h"
#include "engine/core/tween.h"
#include "engine/screen/input.h"
#include "engine/world/camera.h"
#include "engine/world/collider.h"
#include "engine/world/figure.h"
#include "engine/world/nav_agent.h"
#include "game/core/panel_name.h"
#include "game/guild/union_chat_panel.h"
#include "game/guild/union_manager.h"
#include "game/heroes/hero_stage.h"
#include "game/heroes/role_data_manager.h"
#include "game/ui/ui_manager.h"

DESCRIBE_TYPE(HallPlace, fields(does))
DESCRIBE_TYPE(Unioner)
DESCRIBE_TYPE(UnionPlayerController)
DESCRIBE_TYPE(UnionRoleManager, fields(UionCamera, startPoints, RandomTarget, crests))

static const std::string kHallScene = "Union";
static Global<Ref<UnionRoleManager>> currentHall;

// ---- Walking ------------------------------------------------------------------------------------------------------

void Unioner::onCreated() {
    constexpr float kStroll = 1.9f;
    anima = object()->below<Animator>();
    agent = getOrAdd<NavAgent>();
    agent->speed = kStroll;
    agent->radius = .2f;
}

void Unioner::SetMove(Vec3 point) {
    // Ends the slide that rest may still be playing, which would pull against the agent.
    stopTweens(object());
    agent->walkTo(point);
    // The gait starts when he sets out from rest. SetMove comes again in each frame while a finger
    // is held, and would otherwise start the animation anew each time.
    if (!std::exchange(isRun, true)) anima->play(gait);
}
void Unioner::SetMove(Ref<HallPlace> to) {
    goal = to;
    SetMove(to->object()->worldPosition());
}
void Unioner::appearAt(Ref<HallPlace> there) {
    goal = there;
    object()->setWorldPosition(there->object()->worldPosition());
    object()->setWorldRotation(there->object()->worldRotation());
    anima->play(there->does, Random::forPictures());  // not all in step
}

void Unioner::onFrame() {
    constexpr float kNear = .45f;  // somebody else may stand there
    // Near is enough: waiting for the exact point could leave him walking on the spot if somebody
    // blocks it.
    if (isRun && agent->remaining() < kNear) rest();
}
void Unioner::rest() {
    constexpr float kSettles = .3f;
    isRun = false;
    agent->stop();
    anima->play(goal ? goal->does : "Idle");
    // The player's hero gets points and no goal, so he stops where he is and stays idle. Members
    // slide the last bit onto their place and turn the way it faces.
    if (!goal) return;
    moveTo(object(), goal->object()->worldPosition(), kSettles);
    turnTo(object(), goal->object()->worldRotation().euler(), kSettles);
}

// ---- The player's hero --------------------------------------------------------------------------------------------

void UnionPlayerController::onCreated() {
    constexpr float kRun = 8;
    // Goes first: it fetches the agent that the lines below set up, and its strolling speed has to
    // be overwritten.
    Unioner::onCreated();
    gait = "Run";
    agent->speed = kRun;
    agent->acceleration = 20000;  // he turns on the spot
    agent->turning = 100000;
}

void UnionPlayerController::onFrame() {
    constexpr float kDoor = 1.6f;
    auto ui = UIManagerBase::Instances();
    // Behind any other panel he takes no taps and opens no doors.
    if (ui->GetCurrentOpenPanel() != PanelName::UnionChatPanel) return;
    if (Pointer::held() || Pointer::pressed()) {
        // A press on a button or text of the chat isn't meant for the floor behind it.
        if (Pointer::overWidget()) return;
        goTo(Pointer::place());
    }
    bool isAtDoor = choseType && distance(object()->worldPosition().flat(), targetPoint.flat()) < kDoor;
    // Sends him to where he stands, so that Unioner::onFrame can bring him to rest in this same
    // frame. Once the panel below is open, this method returns early and would not stop him.
    if (isAtDoor) SetMove(object()->worldPosition());
    Unioner::onFrame();
    if (!isAtDoor) return;
    // Forgets the house as it opens. Otherwise the panel would open again after closing, since he
    // still stands within reach of the door.
    bool isShop = *std::exchange(choseType, {}) == UIChooseType::Shangcheng;
    ui->OpenPanel(isShop ? PanelName::UnionShop_Window : PanelName::UnionDailyTaskManager_Window);
}

void UnionPlayerController::goTo(Vec2 point) {
    constexpr LayerMask kHall = onLayer(kWallLayer) | onLayer(kFloorLayer);
    Ray ray = UnionRoleManager::Instance()->UionCamera->rayThrough(point);
    auto hit = physics().ray(ray.from, ray.way, Physics::kUnlimited, kHall);
    if (!hit || !hit->owner) return;
    const std::string& name = hit->owner->name();
    // A tap on the floor calls off the way to a house. Houses are told by the names of their
    // objects in the scene, so these must match the texts below.
    choseType = {};
    if (name == "Kejita") choseType = UIChooseType::Kejita;
    if (name == "shangcheng") choseType = UIChooseType::Shangcheng;
    targetPoint = choseType ? hit->owner->worldPosition() : hit->point;
    // The mark appears with the press and not again in each frame that the finger stays down.
    if (Pointer::pressed())
        makeFrom("Prefab/DianJiMoShi_Loop", {.parent = object()->parent(), .position = targetPoint});
    // Keeps his own height, as the point hit may lie on a wall or in a house.
    SetMove(Vec3{targetPoint.x, object()->worldPosition().y, targetPoint.z});
}

// ---- Who is there -------------------------------------------------------------------------------------------------

Ref<UnionRoleManager> UnionRoleManager::Instance() { return currentHall; }
Ref<UnionRoleManager> UnionRoleManager::Enter() {
    if (sceneName() != kHallScene) loadScene(kHallScene);
    // Set by onCreated, so this counts on loadScene having built the hall by the time it returns.
    return currentHall;
}

void UnionRoleManager::onCreated() {
    currentHall = Ref<UnionRoleManager>(this);
    Points = object()->allBelow<HallPlace>();
    callEvery(RandomTarget, RandomTarget, &UnionRoleManager::stroll);
}

// The second of the team, if there is one.
static Shared<HeroData> whoWalks() {
    auto& team = RoleDataManager::Instance()->FightRoleList;
    if (team.size() > 1 && team[1]) return team[1];
    for (auto& hero : team)
        if (hero) return hero;
    return nullptr;
}

void UnionRoleManager::CreatUnionMembers() {
    ClearModel();
    if (auto hero = whoWalks()) {
        Role = comeIn("Role", *hero);
        Role->setPosition(startPoints->position());
        // Added once the figure stands, because onCreated looks for the Animator below the object.
        Role->add<UnionPlayerController>();
    }
    UnionManager::GetModelInfo(UnionManager::MyUnionID(), {this, &UnionRoleManager::GetModel});
}

void UnionRoleManager::ClearModel() {
    // Comes first: a CreatModel still at work would go on bringing figures into the cleared hall.
    stopRoutines();
    if (auto panel = UnionChatPanel::Instance()) panel->forgetNames();
    for (ObjectRef one : unioners) one->destroyNow();
    unioners.clear();
    if (Role) Role->destroyNow();
}

void UnionRoleManager::GetModel(const UnionModelJson& reply) {
    // Without a good answer the player's hero has the hall to himself.
    if (!reply.isFine()) return;
    unionRoles = reply.infos;
    start(CreatModel());
}

// One a frame: figures take a moment to make.
Routine UnionRoleManager::CreatModel() {
    for (size_t i = 0; i < unionRoles.size(); i++) {
        // A copy, and an index in the loop, because unionRoles may be replaced while the routine
        // waits for the next frame.
        const UnionModelInfo who = unionRoles[i];
        auto hero = who.role_id > 0 ? RoleDataManager::FindRole(who.role_id) : nullptr;
        if (!hero) continue;
        ObjectRef one = comeIn(who.uid, *hero);
        // Must come before push_back: freePlace asks each one in unioners for his Unioner, and
        // this one doesn't have it yet.
        auto place = freePlace();
        unioners.push_back(one);
        one->add<Unioner>()->appearAt(place);
        if (auto panel = UnionChatPanel::Instance()) panel->addName(one, who.role_name);
        co_await nextFrame();
    }
}

ObjectRef UnionRoleManager::comeIn(const std::string& name, const HeroData& hero) {
    // The outer object bears the name and walks, and the figure hangs on a stand inside it.
    ObjectRef one = Object::make(name, object());
    ObjectRef stand = Object::make("Stand", one);
    HeroStage::stand(stand, hero);
    if (auto figure = stand->below<Figure>()) {
        FigureLook look = figure->look();
        look.weapon.clear();  // it hangs at the door
        figure->wear(look);
    }
    return one;
}

Ref<HallPlace> UnionRoleManager::freePlace() const {
    auto free = Points;
    // A place is taken from the moment somebody sets out for it, and the one he left is free. If
    // all are taken, say ten members on ten places, any of them will do and two may share it.
    for (ObjectRef one : unioners) std::erase(free, one->get<Unioner>()->goal);
    return Random::of(free.empty() ? Points : free);
}

void UnionRoleManager::stroll() {
    if (!unioners.empty()) Random::of(unioners)->get<Unioner>()->SetMove(freePlace());
}

void UnionRoleManager::onFrame() {
    constexpr float kFollows = .02f, kFrames = 60;  // of the way that is left, in each of 60 frames a second
    constexpr float kShare = .5f;                   // of his way: the place ends where he turns back
    if (!Role) return;
    Vec3 at = UionCamera->object()->position();
    // The power makes the speed independent of the frame rate. At 60 frames a second the camera
    // goes 1 - .98 = .02 of the way, at 30 it goes 1 - .98 * .98 = .0396, as much as two short
    // steps. With the hero at x = 10 it heads for x = 5.
    at.x = mix(at.x, Role->position().x * kShare, 1 - std::pow(1 - kFollows, Clock::delta() * kFrames));
    UionCamera->object()->setPosition(at);
}
