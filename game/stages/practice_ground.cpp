// The practice ground: the leader of the team walks about and strikes dummies.
#include "engine/core/animator.h"
#include "engine/screen/input.h"
#include "engine/sound/sound.h"
#include "engine/world/camera.h"
#include "engine/world/figure.h"
#include "engine/world/mover.h"
#include "game/battle/combatants/player_manager.h"
#include "game/flow/game_manager.h"
#include "game/heroes/hero_data.h"
#include "game/stages/fighting_panel_manager.h"
#include "game/stages/sound_pause.h"

namespace {
constexpr float kRunSpeed = 6, kReach = 2.6f;

// Goes where the keys point, or where the player taps if he has chosen so.
class PracticeHero : public Component {
public:
    void onFrame() override {
        auto animator = get<Animator>();
        if (isStriking() || GameManager::Instance()->gamestate != GameState::GameRun) return;
        if (Keys::pressed("space")) return Strike();
        Vec3 way = wish();
        const char* state = way == Vec3{} ? "Idle" : "Run";
        if (!animator->plays(state)) animator->play(state);
        if (way == Vec3{}) return;
        object()->setRotation(slerp(object()->rotation(), Quat::look(way), Clock::delta() * 12));
        Vec3 before = object()->worldPosition();
        float step = kRunSpeed * Clock::delta();
        get<Mover>()->move(way.normalized() * step);
        if (distance(before, object()->worldPosition()) < step / 4) goal.reset();  // something bars the way
    }
    void onLateFrame() override {  // the camera comes along softly
        ObjectRef camera = Camera::main()->object();
        if (!hasView) {
            view = camera->worldPosition() - object()->worldPosition();
            hasView = true;
        }
        Vec3 place = object()->worldPosition() + view;
        camera->setWorldPosition(mix(camera->worldPosition(), place, std::min(1.f, Clock::delta() * 5)));
    }
    void Strike() {
        if (isStriking()) return;
        get<Animator>()->play("Attack" + std::to_string(blow++ % 3));
        play("swing");
        callLater(.22f, &PracticeHero::hit);
    }
    DESCRIBE(PracticeHero, calls(Strike))

private:
    bool isStriking() const {
        auto animator = get<Animator>();
        return animator->state().starts_with("Attack") && animator->normalizedTime() < 1;
    }
    Vec3 wish() {
        Vec3 way{float(Keys::held("d") || Keys::held("right")) - float(Keys::held("a") || Keys::held("left")), 0,
                 float(Keys::held("w") || Keys::held("up")) - float(Keys::held("s") || Keys::held("down"))};
        if (way != Vec3{}) {
            goal.reset();
            return way;
        }
        if (PlayerManager::isClickMove && Pointer::pressed() && !Pointer::overWidget()) {
            Ray ray = Camera::main()->rayThrough(Pointer::place());
            if (auto floor = physics().ray(ray.from, ray.way, 200, onLayer(kFloorLayer))) goal = floor->point;
        }
        if (goal) way = (*goal - object()->worldPosition()).flat();
        if (way.length() < .2f) {
            goal.reset();
            way = {};
        }
        return way;
    }
    void hit() {
        Vec3 here = object()->worldPosition();
        for (ObjectRef dummy : physics().within(here + object()->forward() * 1.2f, kReach / 2, onLayer(kEnemyLayer)))
            if (auto animator = dummy->get<Animator>()) {
                animator->play("NormalHurt");
                play("hit");
            }
    }
    void play(const char* clip) {
        auto source = get<AudioSource>();
        source->clip = Clip::find(clip);
        source->play();
    }
    std::optional<Vec3> goal;
    Vec3 view;
    bool hasView = false;
    int blow = 0;
};

// Lets the hero in once the loading screen has gone.
class PracticeGround : public Component {
public:
    ObjectRef Start;
    void onFrame() override {
        auto game = GameManager::Instance();
        if (game->gamestate != GameState::Loading || game->isLoading) return;
        game->gamestate = GameState::GameRun;
        ObjectRef figure = Object::makeHidden("Hero", object());
        figure->setPosition(Start->position());
        figure->layer = kPlayerLayer;
        figure->add<Figure>()->wear(FightingPanelManager::Leader()->look());
        auto animator = figure->add<Animator>();
        animator->animations = "hero";
        animator->blend = .1f;
        animator->first = "Wave";
        figure->add<Mover>();
        figure->add<AudioSource>();
        figure->add<SoundPause>();
        figure->add<PracticeHero>();
        figure->show();
    }
    DESCRIBE(PracticeGround, fields(Start))
};
}
