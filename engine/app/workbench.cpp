// The engine's own test ground: figures find their way, one is steered, things collide, notice each other and burst,
// and a panel with every widget opens over it all. `./play --workbench` shows it.
#include "engine/base/random.h"
#include "engine/core/animator.h"
#include "engine/core/template.h"
#include "engine/screen/controls.h"
#include "engine/screen/input.h"
#include "engine/sound/sound.h"
#include "engine/world/camera.h"
#include "engine/world/mover.h"
#include "engine/world/nav_agent.h"

namespace {
void playOnce(Component& on, const char* clip) {
    auto source = on.getOrAdd<AudioSource>();
    source->clip = Clip::find(clip);
    source->play();
}

// Strolls from place to place over the navigation mesh.
class Stroller : public Component {
public:
    void onStarted() override { choose(); }
    void onFrame() override {
        auto agent = get<NavAgent>();
        bool walks = agent->walking();
        if (auto animator = get<Animator>(); animator && !animator->plays(walks ? "Walk" : "Idle"))
            animator->play(walks ? "Walk" : "Idle");
        if (!walks && !isCalling(&Stroller::choose)) callLater(Random::real(.6f, 2), &Stroller::choose);
    }
    void choose() { get<NavAgent>()->walkTo({Random::real(-11, 11), 0, Random::real(-6, 11)}); }
    DESCRIBE(Stroller)
};

// Goes where the keys or a tap say, and strikes with the space key.
class Steered : public Component {
public:
    void onFrame() override {
        auto animator = get<Animator>();
        Vec3 way{float(Keys::held("d") || Keys::held("right")) - float(Keys::held("a") || Keys::held("left")), 0,
                 float(Keys::held("w") || Keys::held("up")) - float(Keys::held("s") || Keys::held("down"))};
        if (way != Vec3{}) going = false;
        if (Pointer::pressed() && !Pointer::overWidget()) {
            Ray ray = Camera::main()->rayThrough(Pointer::place());
            if (auto hit = physics().ray(ray.from, ray.way, 200, onLayer(kFloorLayer))) {
                goal = hit->point;
                going = true;
            }
        }
        if (going) way = (goal - object()->worldPosition()).flat();
        if (going && way.length() < .2f) {
            going = false;
            way = {};
        }
        bool striking = animator->state().starts_with("Attack") && animator->normalizedTime() < 1;
        if (Keys::pressed("space") && !striking) strike();
        else if (striking) return;
        else if (way == Vec3{}) {
            if (!animator->plays("Idle")) animator->play("Idle");
        } else {
            if (!animator->plays("Run")) animator->play("Run");
            object()->setRotation(slerp(object()->rotation(), Quat::look(way), Clock::delta() * 12));
            get<Mover>()->move(way.normalized() * (6 * Clock::delta()));
        }
    }
    void strike() {
        get<Animator>()->play("Attack" + std::to_string(blow++ % 3));
        playOnce(*this, "swing");
    }
    DESCRIBE(Steered, calls(strike))

private:
    Vec3 goal;
    bool going = false;
    int blow = 0;
};

// Bursts when somebody runs into it, and grows again.
class Balloon : public Component {
public:
    void onContact(ObjectRef other) override {
        if (!other->get<Steered>() && !other->get<Stroller>()) return;
        playOnce(*this, "coin");
        ObjectRef burst = makeFrom("engine/Burst",
                                   {.parent = object()->parent(), .position = object()->position() + Vec3{0, .8f, 0}});
        burst->destroyAfter(2);
        scaleTo(object(), {}, .12f).ease(Ease::In);
        callLater(3, &Balloon::grow);
    }
    void grow() { scaleTo(object(), {1, 1, 1}, .5f).ease(Ease::OutElastic); }
    DESCRIBE(Balloon)
};

class Workbench : public Component {
public:
    ObjectRef Panel;
    Ref<Label> Title;
    Ref<Slider> Speed;
    void Open() {
        Panel->show();
        Panel->setScale(.8f);
        scaleTo(Panel, {1, 1, 1}, .2f).ease(Ease::OutBack).unscaled();
    }
    void Close() { Panel->hide(); }
    void SetSpeed(float speed) { Clock::setScale(speed); }
    DESCRIBE(Workbench, fields(Panel, Title, Speed), calls(Open, Close, SetSpeed))
};
}
