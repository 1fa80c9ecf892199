// The practice ground: straw men take every blow, whatever a hero tries on them, and are soon back at their posts.
#include "engine/core/template.h"
#include "engine/world/nav_agent.h"
#include "game/battle/combatants/camera_manager.h"
#include "game/battle/enemies/enemy.h"
#include "game/battle/enemies/level_manger.h"
#include "game/flow/game_manager.h"

namespace {
bool isOn() { return GameManager::Instance()->gamestate == GameState::GameRun; }

class StrawMan : public Component {
public:
    Vec3 walks;  // from his post, and back

    void onCreated() override {
        post = object()->worldPosition();
        facing = object()->worldRotation();
    }
    void onFrame() override {
        constexpr float kDazed = .8f, kThere = .5f;
        auto self = get<Enemy>();
        if (!self || !isOn()) return;
        calm = self->state == EnemyStateType::Idle ? calm + Clock::delta() : 0;
        if (calm < kDazed) return;
        Vec3 goal = isAway ? post + walks : post;
        bool isThere = (goal - object()->worldPosition()).flat().length() < kThere;
        if (isThere && LevelManger::Instance()->EnemyAct && walks != Vec3{}) isAway = !isAway;
        else if (isThere) return stand(*self);
        walkTo(*self, goal);
    }
    DESCRIBE(StrawMan, fields(walks))

private:
    static void show(Enemy& self, const char* state) {
        if (!self.animaInfo().plays(state)) self.PlayAnimation(state);
    }
    void stand(Enemy& self) {
        if (self.autoAgent->enabled()) self.walks(false);
        show(self, "Idle");
        object()->setWorldRotation(slerp(object()->worldRotation(), facing, std::min(1.f, Clock::delta() * 6)));
    }
    void walkTo(Enemy& self, Vec3 goal) {
        if (!self.autoAgent->enabled()) self.walks(true);
        self.autoAgent->speed = self.roleInfo->walkSpeed;
        self.autoAgent->walkTo(goal);
        show(self, "Walk");
    }
    Vec3 post;
    Quat facing;
    bool isAway = false;
    float calm = 0;  // seconds since he was struck
};

// One after the other the straw men jump up; also who should fall. Broken crates are soon replaced.
class PracticeGround : public Component {
public:
    ObjectRef StrawMen, Crates;  // the crates are hidden: copies are broken

    void onStarted() override {  // the camera shows the hero first, as in any fight, and is then free to follow him
        auto camera = CameraManager::getInstance();
        camera->CameraAnima = camera->object()->below<Animator>();
        bringCrates();
    }
    void onFrame() override {
        constexpr float kPause = .07f, kWithoutCrates = 4;
        if (!isOn()) return;
        bare = LevelManger::Instance()->boxs.empty() ? bare + Clock::delta() : 0;
        if (bare > kWithoutCrates) bringCrates();
        rest -= Clock::delta();
        if (rest > 0) return;
        for (ObjectRef man : StrawMen->children()) {
            if (man->shown()) continue;
            man->show();
            man->get<RoleInfo>()->Init();
            rest = kPause;
            return;
        }
    }
    DESCRIBE(PracticeGround, fields(StrawMen, Crates))

private:
    void bringCrates() {
        if (stack) stack->destroy();
        stack = copyOf(Crates, {.parent = object()});
        stack->show();
        bare = 0;
    }
    ObjectRef stack;
    float rest = 0, bare = 0;  // bare: seconds without a crate
};
}
