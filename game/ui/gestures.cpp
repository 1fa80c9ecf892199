#include "game/ui/gestures.h"

#include "engine/core/animator.h"

DESCRIBE_TYPE(Gestures, fields(states), optional(after, pause))

void Gestures::onEnabled() { callEvery(after, pause, &Gestures::play); }
void Gestures::play() {
    if (auto animator = get<Animator>()) animator->play(states.at(turn++ % states.size()));
}
