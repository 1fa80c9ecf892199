/*
 * Moves the hero and the objects beside him rather than a camera: face centres them in their
 * parents, and turn lets them glide back while the model rotates.
 */
#include "game/heroes/effect_camera.h"

#include "engine/core/tween.h"
#include "game/heroes/hero_stage.h"

static constexpr float kFront = 180;

static std::vector<ObjectRef> seen(HeroStage& hero, std::vector<ObjectRef> along) {
    along.push_back(hero.object());
    return along;
}

void EffectCamera::face(HeroStage& hero, const std::vector<ObjectRef>& along) {
    for (ObjectRef part : seen(hero, along)) {
        stopTweens(part);
        // Cleared first, so that an earlier shift doesn't enter the measurement. Parent's middle
        // 500, position 300 and own middle 50 give a shift of 150.
        part->shift.x = 0;
        part->shift.x = part->parent()->box().middle().x - part->position().x - part->box().middle().x;
    }
    stopTweens(hero.Model);  // the hero before him may still be turning
    hero.Model->setAngles({0, kFront, 0});
}

void EffectCamera::turn(HeroStage& hero, float degrees, const std::vector<ObjectRef>& along) {
    constexpr float kSeconds = .5f;
    for (ObjectRef part : seen(hero, along))
        tweenNumber(part, part->shift.x, 0, kSeconds, [part](float x) { part->shift.x = x; });
    // Turning by 20 degrees ends at 160.
    turnTo(hero.Model, {0, kFront - degrees, 0}, kSeconds);  // towards what is said
}
