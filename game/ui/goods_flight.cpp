#include "game/ui/goods_flight.h"

#include <cmath>

#include "engine/core/tween.h"
#include "engine/screen/widget.h"
#include "game/ui/audio_manager.h"
#include "game/ui/base_panel.h"

static Vec3 middleOf(ObjectRef widget) {
    const Vec2 middle = widget->worldBox().middle();
    return {middle.x, middle.y, 0};
}

static void arrive(ObjectRef goal) {
    constexpr float kJump = 1.2f, kSeconds = .2f;
    if (!goal) return;
    AudioManager::Instance()->PlayButton("coin");
    goal->setScale(kJump);
    scaleTo(goal, {1, 1, 1}, kSeconds).ease(Ease::OutBack);
}

void flyInto(ObjectRef from, ObjectRef to, Sprite picture, int count) {
    constexpr float kSize = 40, kLeap = .25f, kWay = .4f, kPace = .05f, kTurn = 2.4f;  // from one to the next, radians
    ObjectRef sky = from->above<AnyPanel>()->object();
    const Vec3 start = middleOf(from), goal = middleOf(to);
    for (int i = 0; i < count; i++) {
        ObjectRef piece = Object::make("Flying", sky);
        piece->giveRect();
        piece->setFloats(true);
        auto image = piece->add<Image>();
        image->sprite = picture;
        image->clickThrough = true;
        piece->setSize({kSize, kSize});
        piece->setWorldPosition(start);
        piece->setScale(0);
        const float delay = float(i) * kPace, angle = float(i) * kTurn, far = 40 + 12 * float(i % 4);
        scaleTo(piece, {1, 1, 1}, kLeap).delay(delay);
        moveWorldTo(piece, start + Vec3{std::cos(angle), std::sin(angle), 0} * far, kLeap).delay(delay);
        moveWorldTo(piece, goal, kWay).delay(delay + kLeap).ease(Ease::In).onDone(Action<>([piece, to] {
            piece->destroy();
            arrive(to);
        }));
    }
}
