/*
 * Runs a hero along a road that is laid as he goes. TrackManager lays three pieces and shows him
 * once loading is over; his state goes from Show to Run, and he moves forward until he dies or
 * wins. By his place TrackManager exchanges pieces and sets out props ahead, and these answer on
 * contact: a coin raises Play::now->coins, which bookRun books at the end, a gear calls
 * SetReceiveAttack. The camera follows in the late frame, after he has moved.
 */
#include "game/stages/run_mode.h"

#include "engine/base/random.h"
#include "engine/core/animator.h"
#include "engine/core/template.h"
#include "engine/screen/input.h"
#include "engine/sound/sound.h"
#include "engine/world/figure.h"
#include "engine/world/mover.h"
#include "game/core/const_data.h"
#include "game/flow/game_manager.h"
#include "game/flow/levels.h"
#include "game/flow/ui_game_manager.h"
#include "game/heroes/hero_data.h"
#include "game/items/items_manager.h"
#include "game/stages/fighting_panel_manager.h"
#include "game/stages/victories.h"
#include "game/ui/audio_manager.h"

DESCRIBE_TYPE(RunModelPlayer,
              fields(Hp, moveSpeed, speedUp, jumpHeight, gravity, jumpOverAnimtorPercent, isIncrese, flashMaterial))
DESCRIBE_TYPE(RunModelCameraManager, fields(RunModelPlayer, attachV3, maxFollowLimitY, cameraMoveSpeed))
DESCRIBE_TYPE(TrackInfo, fields(endPoint))
DESCRIBE_TYPE(TrackManager, fields(trackPrefab, sceneProrps, creatIntervalTm, creatPostionZ, RunModelPlayer))
DESCRIBE_TYPE(SceneProp, fields(scenePropType, destroyTm, curAttack))

Global<Ref<RunModelCameraManager>> RunModelCameraManager::Instance;

// The coins are his since he picked them up.
static void bookRun(const Play& run, Victory& won) {
    won.drops = {{int(AllItems::金币), run.coins}};
    // With this off, SuccessManager leaves out the pages of growth and of the chest.
    won.isAboutGrowth = false;
    reportEnd(run, true);
}
static const VictoryOf hasRun(FROMTYPE::跑酷, {.energy = 0,
                                               .energyLost = 4,
                                               .canTryAgain = false,
                                               .leaving = "每天只能跑一次，现在退出，今天就不能再跑了。要退出吗？",
                                               .bookWon = bookRun});

static void hear(const char* clip, float volume = 1) {
    if (AudioManager::SoundControl) playSound(clip, volume);
}

// ---- The hero -----------------------------------------------------------------------------------------------------

static const Vec3 kStanding{0, 1, 0}, kLegsDrawnUp{0, 1.5f, 0};

void RunModelPlayer::onCreated() {
    animator = object()->below<Animator>();
    body = get<Mover>();
    if (auto leader = FightingPanelManager::Leader()) object()->below<Figure>()->wear(leader->look());
}

void RunModelPlayer::onEnabled() {
    SetInit();
    curHp = Hp;
}

void RunModelPlayer::SetState(State state) {
    // The name of the state is also the name of the animation, so neither can be renamed alone.
    animator->play(enumName(state));
    curStateType = state;
    if (state != State::Jump) return;
    curSpeedY = jumpHeight;
    body->centre = kLegsDrawnUp;
}

// Only a hero who runs on the ground can jump: there is no second jump in the air, and none while
// he is still in Show.
void RunModelPlayer::SetJump() {
    if (curStateType != State::Run || !body->grounded()) return;
    SetState(State::Jump);
    hear("jump");
}

void RunModelPlayer::onFrame() {
    if (curStateType == State::Dead || isSuccess || GameManager::Instance()->gamestate != GameState::GameRun) return;
    if (curStateType == State::Show && animator->normalizedTime() >= .9f) SetState(State::Run);
    bool isGrounded = body->grounded();
    if (curStateType == State::Jump) {
        // In the frame after take-off the body may still count as grounded. The upward speed tells
        // that apart from a landing; without this test the jump could end as it begins.
        if (isGrounded && curSpeedY <= 0) {
            SetState(State::Run);
            hear("land", .6f);
        }
        if (!isGrounded && animator->plays("Jump") && animator->normalizedTime() >= jumpOverAnimtorPercent)
            body->centre = kStanding;
    }
    if (curStateType != State::Show) {
        moveSpeed += speedUp * Clock::delta();
        body->move(Vec3::forward() * (moveSpeed * Clock::delta()));
    }
    // Gets the answer from before the move forward, so that landing above and falling here judge
    // the frame alike.
    fall(isGrounded);
    if (Keys::pressed("space")) SetJump();
}

// Moves him by the mean of the old and the new speed, which is exact for a steady pull and keeps
// the jump nearly the same at any frame rate. With gravity 20 and a frame of .02 seconds, a speed
// of 10 becomes 9.6 and he rises .196. The default jump peaks at about 10 * 10 / (2 * 20) = 2.5.
// Both directions are limited to RoleMaxSpeeY.
void RunModelPlayer::fall(bool isGrounded) {
    constexpr float kFallsFaster = 10;
    if (isGrounded && curSpeedY <= 0) {
        curSpeedY = 0;
        return;
    }
    float pull = curSpeedY < 0 ? gravity * kFallsFaster : gravity;
    float next = clamp(curSpeedY - pull * Clock::delta(), -ConstData::RoleMaxSpeeY, ConstData::RoleMaxSpeeY);
    body->move({0, Clock::delta() * (next + curSpeedY) / 2, 0});
    curSpeedY = next;
}

void RunModelPlayer::SetReceiveAttack(int attack) {
    if (isIncrese || isSuccess || curStateType == State::Dead) return;
    curHp -= attack;
    flashMaterial->hide();  // it starts afresh
    flashMaterial->show();
    flashOver(object()->below<Figure>(), namedColour("coral"), .5f);
    hear("heavy-hit");
    FightingPanelManager::Instance()->SetRunModeHp(curHp);
    // With the default 3 hearts and gears that take 1, the third hit gets past this line. A
    // stronger gear may take curHp below zero, which counts as dead too.
    if (curHp >= 1) return;
    SetState(State::Dead);
    Levels::Instance()->OpenFailPanel();
}

// From here on onFrame returns at once and gears do nothing, so he stays where he is, turned to
// the camera if there is one.
void RunModelPlayer::setSuccess() {
    isSuccess = true;
    if (auto camera = RunModelCameraManager::Instance.get()) object()->faceTo(camera->object()->worldPosition());
    SetState(State::Win);
}

// ---- The camera ---------------------------------------------------------------------------------------------------

void RunModelCameraManager::onCreated() { Instance = Ref<RunModelCameraManager>(this); }

void RunModelCameraManager::onLateFrame() {
    if (!RunModelPlayer) return;
    Vec3 here = object()->worldPosition();
    followV3 = RunModelPlayer->Transform()->worldPosition() + attachV3;
    // A small rise keeps the camera at its height; a larger one, or any drop, is followed. With a
    // limit of 2, a rise of 1.5 is ignored and one of 2.5 is not.
    if (float rise = followV3.y - here.y; rise > 0 && rise <= maxFollowLimitY) followV3.y = here.y;
    // Covers a share of the way each frame, 2% at speed 1 and .02 seconds. The limit of 1 keeps it
    // from shooting past him in a long frame.
    object()->setWorldPosition(mix(here, followV3, std::min(1.f, cameraMoveSpeed * Clock::delta())));
}

// ---- The road -----------------------------------------------------------------------------------------------------

void TrackManager::onCreated() {
    // Places the first three pieces at 0, 175 and 350, so it has to agree with the endPoint of the
    // template; later pieces are laid by that endPoint.
    constexpr float kLength = 175;
    for (int i = 0; i < 3; i++) addTrack({0, 0, float(i) * kLength});
}

void TrackManager::addTrack(Vec3 at) {
    trackInfos.push_back(makeFrom(trackPrefab, {.parent = object(), .position = at})->get<TrackInfo>());
}

// Once the loading screen has gone
void TrackManager::letHimIn() {
    auto game = GameManager::Instance();
    // Gets past this line once, since the state it sets is no longer Loading.
    if (game->gamestate != GameState::Loading || game->isLoading) return;
    game->gamestate = GameState::GameRun;
    RunModelPlayer->object()->show();
}

void TrackManager::onFrame() {
    letHimIn();
    auto state = RunModelPlayer->curStateType;
    if (state == RunModelPlayerStateType::Dead) return;
    // The exchange comes when he leaves the middle piece, so the one he has just run over stays
    // behind him. With pieces of 175 laid from 0, it first happens at 350: the piece from 0 goes
    // and a new one starts at 525.
    if (RunModelPlayer->Transform()->worldPosition().z >= trackInfos.at(1)->endPoint->worldPosition().z) {
        trackInfos.front()->object()->destroy();
        trackInfos.erase(trackInfos.begin());
        addTrack(trackInfos.back()->endPoint->worldPosition());
    }
    if (state == RunModelPlayerStateType::Show) nowTime = Clock::now();  // or all would come to the same place
    if (Clock::now() - nowTime >= creatIntervalTm) addProp();
}

void TrackManager::addProp() {
    nowTime = Clock::now();
    Vec3 at = RunModelPlayer->Transform()->worldPosition();
    // The list needs at least one template, as at() throws on an empty one. By the defaults a prop
    // that stands still, 60 ahead of a hero with speed 10, is met after six seconds, within the
    // ten it lives.
    const std::string& prop = sceneProrps.at(size_t(Random::until(0, int(sceneProrps.size()))));
    // On the road, also when he is in the air. It goes with its piece of the road, and is born in its place: a volume
    // that moves there would meet all on its way.
    ObjectRef road = trackInfos.back()->object();
    makeFrom(prop, {.parent = road, .position = road->toLocal({at.x, 0, at.z + creatPostionZ})});
}

// ---- What comes towards him ---------------------------------------------------------------------------------------

// What he has passed would stand between him and the camera.
void SceneProp::onFrame() {
    constexpr float kPassed = .4f, kFades = .12f;
    auto camera = RunModelCameraManager::Instance.get();
    if (!camera || !camera->RunModelPlayer) return;
    const float passed = camera->RunModelPlayer->Transform()->worldPosition().z - kPassed;
    // A part starts to fade while it is fully opaque, so the following frames don't start it
    // again. Parts are judged one by one, and a long prop vanishes from its near end.
    for (auto& part : object()->allBelow<Visible>())
        if (part->tint.a == 1 && part->object()->worldPosition().z < passed) fadeTo(part, 0, kFades);
}

void SceneProp::onContact(ObjectRef other) {
    if (other->tag != "Player") return;
    if (scenePropType == ScenePropType::齿轮) return other->get<RunModelPlayer>()->SetReceiveAttack(curAttack);
    ItemsManager::Instances()->AddItems(AllItems::金币, 1, OUTPUTTYPE::不发送);
    Play::now->coins++;
    hear("coin", .5f);
    // The effect hangs on the coin's parent, not on the coin, which is destroyed in the next line
    // and would take it along.
    makeFrom("run/CoinTaken", {.parent = object()->parent(), .position = object()->position()})->destroyAfter(1);
    object()->destroy();
}
