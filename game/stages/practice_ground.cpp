// The practice ground: straw men take every blow, whatever a hero tries on them, and are soon back at their posts.
#include "engine/world/nav_agent.h"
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

// One after the other they jump up; also who should fall.
class PracticeGround : public Component {
public:
    void onFrame() override {
        constexpr float kPause = .07f;
        rest -= Clock::delta();
        if (!isOn() || rest > 0) return;
        for (ObjectRef man : object()->children()) {
            if (man->shown()) continue;
            man->show();
            man->get<RoleInfo>()->Init();
            rest = kPause;
            return;
        }
    }
    DESCRIBE(PracticeGround)

private:
    float rest = 0;
};
}
