#include "game/flow/scene_3d_manager.h"

#include "engine/core/animator.h"
#include "engine/core/scene.h"
#include "engine/world/camera.h"
#include "game/flow/models.h"
#include "game/guild/union_hall.h"
#include "game/heroes/hero_data.h"
#include "game/hometown/home_display_manager.h"
#include "game/ui/base_panel.h"

Global<Ref<Scene3DManager>> Scene3DManager::_instance;

DESCRIBE_TYPE(Scene3DManager, optional(Main3D, Toll3D, Team3D, Home3D, Spark3D, Camera3D, CameraBig, CameraSmall,
                                       CircleStage, ModelParent, MaskObject, EffectClick, FunctionName, FunctionEffect,
                                       callHeroEffect, callHeroNameObj, freeCallHero, lightVariationEffect,
                                       tollCameraAnimator, chooseCamera, teamCaream, models, plus))
DESCRIBE_TYPE(Open3DScene, fields(sthToTrueOrNot))

Ref<Scene3DManager> Scene3DManager::Enter() {
    if (HomeDisplayManager::Instance() || UnionRoleManager::Instance()) loadScene("0-0");
    return _instance;
}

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

void Scene3DManager::ShowTeam(const Rows<HeroData>& heroes) {
    for (size_t i = 0; i < models.size(); i++) {
        Shared<HeroData> hero = i < heroes.size() ? heroes[i] : nullptr;
        if (hero) AnyPanel::SetModel(models[i], Models::GetRoleModel(hero->RoleModel));
        models[i]->setActive(bool(hero));
        plus.at(i)->setActive(!hero);
    }
}

void Open3DScene::onEnabled() {
    for (ObjectRef thing : sthToTrueOrNot) thing->show();
}
