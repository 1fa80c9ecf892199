/*
 * Blurs a camera's picture while its components are enabled and takes the blur away when they are
 * disabled. Two of them look upwards from their object for the camera and write to it every frame;
 * the third goes through CameraManager. The streak settings are static, so an instance that starts
 * changes what the running ones show.
 */
#include "game/battle/effects/screen_blur.h"

#include "engine/core/routine.h"
#include "game/battle/combatants/camera_manager.h"

DESCRIBE_TYPE(GaosiCamera, fields(BlurSize, clearsIn))
DESCRIBE_TYPE(RadialBlurEffects, fields(Intensity, OffsetX, OffsetY))
DESCRIBE_TYPE(OpenBlur)

// ---- Out of focus -------------------------------------------------------------------------------------------------

void GaosiCamera::onEnabled() {
    // A fade leaves BlurSize at 0, so the first value is kept here; a second showing would
    // otherwise fade from 0 to 0.
    if (authored < 0) authored = BlurSize;
    if (clearsIn > 0) start(RoutineAnimSetBlurSize(authored, 0, clearsIn));
}
void GaosiCamera::set(float blur) {
    if (auto camera = object()->above<Camera>()) camera->blur = blur;
}
Routine GaosiCamera::RoutineAnimSetBlurSize(float from, float target, float time) {
    for (float elapsed = 0; elapsed < time; elapsed += Clock::delta()) {
        BlurSize = mix(from, target, elapsed / time);
        co_await nextFrame();
    }
    // The loop ends before a mix reaches the target: from .5 to 0 in 2 s it gives .25 after 1 s,
    // and the exact 0 comes only here.
    BlurSize = target;
}

// ---- Rushing ------------------------------------------------------------------------------------------------------

Global<float> RadialBlurEffects::ChangeValue, RadialBlurEffects::ChangeValue2, RadialBlurEffects::ChangeValue3;

void RadialBlurEffects::onStarted() {
    ChangeValue = Intensity;
    ChangeValue2 = OffsetX;
    ChangeValue3 = OffsetY;
}
void RadialBlurEffects::onFrame() {
    Intensity = ChangeValue;
    OffsetX = ChangeValue2;
    OffsetY = ChangeValue3;
    if (auto camera = object()->above<Camera>()) {
        camera->radialBlur = Intensity;
        camera->centre = {OffsetX, OffsetY};
    }
}
void RadialBlurEffects::onDisabled() {
    // Another instance still running on this camera sets its streaks again in its next frame.
    if (auto camera = object()->above<Camera>()) camera->radialBlur = 0;
}

void OpenBlur::onEnabled() {
    if (auto rig = CameraManager::getInstance()) rig->MotionBlurOpen();
}
void OpenBlur::onDisabled() {
    if (auto rig = CameraManager::getInstance()) rig->MotionBlurClose();
}
