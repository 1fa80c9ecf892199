#include "game/battle/enemies/level_manger.h"

#include "engine/base/lists.h"
#include "engine/base/random.h"
#include "engine/base/settings_store.h"
#include "engine/core/animator.h"
#include "engine/core/scene.h"
#include "engine/screen/input.h"
#include "engine/world/camera.h"
#include "engine/world/figure.h"
#include "engine/world/physics.h"
#include "game/battle/combatants/crates.h"
#include "game/battle/combatants/joystick.h"
#include "game/battle/combatants/player_manager.h"
#include "game/battle/combatants/player_states.h"
#include "game/battle/enemies/area_manager.h"
#include "game/battle/enemies/enemy_states.h"
#include "game/battle/fight_display.h"
#include "game/flow/game_manager.h"
#include "game/flow/levels.h"
#include "game/flow/play.h"
#include "game/heroes/hero_data.h"
#include "game/heroes/role_data_manager.h"
#include "game/pvp/pvp_data_manager.h"
#include "game/stages/map_data.h"
#include "game/stages/map_data_manager.h"
#include "game/stages/victories.h"

DESCRIBE_TYPE(BossDrop, fields(id, weight))
DESCRIBE_TYPE(LevelManger, fields(levelType, limitTime, areas, bossDrops),
              optional(bossCamera, winCamera, SceneCenter, RoleFront, RoleLeft, RoleRight, OverHeads), order(-4))

static Global<Ref<LevelManger>> present;
Ref<LevelManger> LevelManger::Instance() {
    if (!*present) present = findFirst<LevelManger>();
    return *present;
}

// Players have nothing but each other's heroes to strike, and there is to be time for all skills: the more so where one
// blow meets three, and among beginners, whose life hasn't grown yet.
float LevelManger::force() {
    constexpr float kDuel = .6f, kFirstDuels = .36f, kThreeAtOnce = .15f;
    constexpr float kBeginner = 10, kGrown = 40;
    if (Play::now->isHonourBattle()) return kThreeAtOnce;
    if (!Play::now->isDuel()) return 1;
    const int level = Play::now->opponent->team[0].roleData->Level;
    return mix(kFirstDuels, kDuel, clamp01((float(level) - kBeginner) / (kGrown - kBeginner)));
}

// ---- The way through the scene ------------------------------------------------------------------------------------

void LevelManger::onCreated() {
    present = Ref<LevelManger>(this);
    templimit = limitTime;
    prepareDisplay();
    findNextScene();
    findScript();
    if (!areas.empty()) curArea = areas[0];
}

void LevelManger::findNextScene() {
    auto stage = Play::now->map();
    if (!stage) return;
    auto scenes = stage->Scenes();
    auto here = std::find(scenes.begin(), scenes.end(), sceneName());
    if (here == scenes.end() || here + 1 == scenes.end()) return;
    jumpScene = *(here + 1);
    if (jumpScene != "0" && !jumpScene.empty()) levelType = LevelType::JumpToScene;
}

// Scenes are shared by stages with and without a great boss, and other games play in them, too.
void LevelManger::findScript() {
    auto script = levelType == LevelType::KillBoss ? BossAISeriable::load(Play::now->stage) : std::nullopt;
    isSpeciaBoss = script.has_value();
    if (script) BossAI = script->bossAI;
}
bool LevelManger::hasScript(const RoleBase& role) const {
    const RoleInfo& r = *role.roleInfo;
    return isSpeciaBoss && r.roleType == EnumRoleType::Boss && r.RoleID == BossAI.RoleID;
}

void LevelManger::NextArea() {
    if (curAreaIndex + 1 >= int(areas.size())) {
        if (levelType == LevelType::JumpToScene && curArea->TransDoor) curArea->TransDoor->show();
        CtEnd = true;
        return;
    }
    if (curArea->AreaDoor) curArea->openDoor();
    curArea = areas[size_t(++curAreaIndex)];
    if (levelType != LevelType::Guide) curArea->isCreat = true;
}

void LevelManger::AddEnemyInList(Ref<Enemy> enemy) {
    if (!contains(LevelEnemys, enemy)) LevelEnemys.push_back(enemy);
}
void LevelManger::RemoveEnemy(Ref<Enemy> enemy) { std::erase(LevelEnemys, enemy); }

// ---- A frame ------------------------------------------------------------------------------------------------------

void LevelManger::onFrame() {
    watchTheEnd();
    endBossShow();
    if (GameManager::Instance()->gamestate != GameState::GameRun) return;
    bool isClear = LevelEnemys.empty() && CtEnd && !areas.empty() && !areas.back()->isCreat;
    if (levelType == LevelType::LimitTime && (isClear ? gather() : countDown())) return;
    if (!isClear) return;
    using enum LevelType;
    if (levelType == KillAllEnemy || levelType == LimitTime || levelType == Guide ||
        (levelType == KillBoss && bossCout <= 0))
        GameWin();
}

// If nobody is left and no result has come, something has gone wrong with it.
void LevelManger::watchTheEnd() {
    constexpr float kPatience = 10;
    if (!CtEnd) return;
    bool isSomebodyThere =
        std::any_of(LevelEnemys.begin(), LevelEnemys.end(), [](auto& e) { return e && e->object()->active(); });
    endtime = isSomebodyThere ? 0 : endtime + Clock::delta();
    if (endtime <= kPatience || levelType != LevelType::KillBoss || isOpen) return;
    if (GameManager::Instance()->gamestate != GameState::Fail) Levels::Instance()->OpenSuccessPanel();
}

// Against the clock the last boss leaves a treasure. When it has fallen, all that lies there comes to the hero.
bool LevelManger::gather() {
    constexpr float kFalls = 3, kMost = 7;
    gathering += Clock::delta();
    bool isLeft = gathering < kFalls;
    if (!isLeft) forEach<Item>([&](Item& item) { isLeft = item.abSorb = true; });
    return isLeft && gathering < kMost;
}

bool LevelManger::countDown() {
    templimit -= Clock::delta();
    display()->UpdateGuardTimeCD(std::max(0.f, templimit));
    if (templimit > 0) return false;
    for (auto& enemy : std::vector(LevelEnemys)) enemy->enter(EnemyIdleState::Instance());
    PlayerManager::curPlayer->enter(PlayerIdle::Instance());
    GameManager::Instance()->gamestate = GameState::Fail;
    Levels::Instance()->OpenFailPanel();
    return true;
}

// ---- Bosses -------------------------------------------------------------------------------------------------------

bool LevelManger::filmsBosses() const {
    return levelType == LevelType::KillBoss || levelType == LevelType::Guide || levelType == LevelType::LimitTime;
}

// The camera stands where the film begins, farther away from who is tall.
static void placeFilm(Object& camera, Object& boss, Quat turn) {
    constexpr float kFits = 6.4f;  // below the dark band, with what he swings
    auto figure = boss.below<Figure>();
    float size = figure ? std::max(1.f, figure->height() / kFits) : 1;
    camera.setWorldPosition(boss.worldPosition());
    camera.setWorldRotation(turn);
    camera.setScale(Vec3{size, size, size});
}

// He has the picture for himself: without heroes, who falls, and until he changes his ways also without what others'
// blows have left in the air.
static void beginFilm(Object& camera, Object& boss, Quat turn, const std::string& title, bool isNew) {
    placeFilm(camera, boss, turn);
    camera.show();
    auto eye = camera.below<Camera>();
    for (int layer : {kPlayerLayer, kCloseCameraLayer, kGhostLayer}) eye->see(layer, false);
    eye->see(kGlowLayer, !isNew);
    display()->OpenBossShow(title);
    GameManager::Instance()->gamestate = GameState::Pause;
}

void LevelManger::showBoss(ObjectRef boss, int id) {
    if (!filmsBosses() || !bossCamera) return;
    auto row = RoleDataManager::FindRoleNotClone(id);
    beginFilm(*bossCamera, *boss, boss->worldRotation(), row ? row->RoleName : "", true);
}

constexpr const char* kBossChange = "BOSS change";

void LevelManger::filmChange(const Enemy& boss) {
    if (!bossCamera) return;
    beginFilm(*bossCamera, *boss.object(), SceneCenter->worldRotation(), "", false);
    bossCamera->below<Animator>()->play(kBossChange);
}

void LevelManger::endBossShow() {
    if (!isFilming()) return;
    auto film = bossCamera->below<Animator>();
    if (film && film->plays(kBossChange)) {
        if (film->normalizedTime() <= 1) return;
        bossCamera->hide();
        GameManager::Instance()->goOn();
        return display()->CloseBossShow();
    }
    if (!curboss) return;
    if ((film && film->normalizedTime() < 1) || curboss->state == EnemyStateType::Show) return;
    if (!PlayerManager::isAutomod && !Pointer::pressed() && !MyJoystickManager::pressedByKeys()) return;
    curboss = {};
    bossCamera->hide();
    GameManager::Instance()->goOn();
    display()->CloseBossShow();
}

int LevelManger::getLevelDrop() const {
    int drawn = Random::weighted(mapped(bossDrops, [](auto& drop) { return drop.weight; }));
    return drawn < 0 ? -1 : bossDrops[size_t(drawn)].id;
}

// ---- Victory ------------------------------------------------------------------------------------------------------

// Some seconds lie between the last blow and the page that tells it, and the player may never see it.
static void keepVictory() {
    if (Play::now->isTutorial()) return;
    forEach<Item>([](Item& item) { item.come(); });  // nothing that shines is left behind
    PlayerManager::tellEnd(Play::now);
    bookVictory(Play::now);
    settings().saved();  // at once
}

void LevelManger::GameWin() {
    auto& state = GameManager::Instance()->gamestate;
    if (state == GameState::Fail || state == GameState::Win) return;
    state = GameState::Win;
    keepVictory();
    start(winTimeScle());
}

// The last blow in slow motion: two seconds of the player's time.
Routine LevelManger::winTimeScle() {
    constexpr float kSlow = .1f, kLasts = 2;
    bool isSlow = !Play::now->isAgainstPlayers();
    showCamera = false;
    if (isSlow) Clock::setScale(kSlow);
    co_await realSeconds(isSlow ? kLasts : kLasts * kSlow);
    Clock::setScale(1);
    if (*PlayerManager::curPlayer) PlayerManager::curPlayer->enter(PlayerIdle::Instance());
    showCamera = true;
}
