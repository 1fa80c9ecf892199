#include "game/flow/scene_3d_manager.h"

#include "engine/core/animator.h"
#include "engine/world/camera.h"

Global<Ref<Scene3DManager>> Scene3DManager::_instance;

DESCRIBE_TYPE(Scene3DManager,
              optional(Main3D, Toll3D, Team3D, Home3D, Spark3D, chooseCamera, tollCameraAnimator, models, plus))

void Scene3DManager::open(ObjectRef place) {
    CloseAll();
    if (place) place->show();
}
void Scene3DManager::CloseAll() {
    for (ObjectRef place : {Main3D, Toll3D, Team3D, Home3D, Spark3D})
        if (place) place->hide();
}
void Scene3DManager::EndSpark3D() {
    if (Spark3D) Spark3D->hide();
}
