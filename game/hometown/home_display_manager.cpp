/*
 * Moves the hometown's camera between fixed points and opens or deletes the screens that go with
 * each move. Point 0 sees the whole town and a building's point has the number of its type, so
 * cameraPoints must keep that order. A glide records its goal at once; when the screen that opens
 * asks for the same point through lookAt or lookAtAll, put finds it recorded and lets the glide
 * run on.
 */
#include "game/hometown/home_display_manager.h"

#include "engine/core/scene.h"
#include "engine/world/camera.h"
#include "engine/world/collider.h"
#include "game/core/mdebug.h"
#include "game/core/panel_name.h"
#include "game/hometown/home_building.h"
#include "game/hometown/hometown_data_manager.h"
#include "game/ui/ui_manager.h"

using enum PanelName;
DESCRIBE_TYPE(HomeDisplayManager, fields(homeModels, cameraPoints, mainCam))

static const std::string kHomeScene = "jiayuan";
static Global<Ref<HomeDisplayManager>> currentHome;

Ref<HomeDisplayManager> HomeDisplayManager::Instance() { return currentHome; }
Ref<HomeDisplayManager> HomeDisplayManager::Enter() {
    // Relies on the scene's objects being created before loadScene returns, as currentHome is
    // filled by onCreated and read right after.
    if (sceneName() != kHomeScene) loadScene(kHomeScene);
    return currentHome;
}

void HomeDisplayManager::onCreated() { currentHome = Ref<HomeDisplayManager>(this); }

// ---- The camera. Screens change at once, while it is still on its way. ---------------------------------------------

void HomeDisplayManager::glide(size_t point) {
    constexpr float kGlide = .5f;
    at = point;
    turnTo(mainCam->object(), cameraPoints.at(point)->angles(), kGlide);
    moveTo(mainCam->object(), cameraPoints.at(point)->position(), kGlide);
}

void HomeDisplayManager::put(size_t point) {
    // Equal points mean the camera stands there or is on its way, and going on would turn the
    // glide into a jump.
    if (std::exchange(at, point) == point) return;
    // A glide to another point may still run and would drag the camera off the place set below.
    stopTweens(mainCam->object());
    mainCam->object()->setPosition(cameraPoints.at(point)->position());
    mainCam->object()->setRotation(cameraPoints.at(point)->rotation());
}

const PanelName HomeDisplayManager::kCloseUp = HomeCameraNearPanel;
void HomeDisplayManager::CameraNear(HomeBuildingType type, PanelName opening) {
    MDebug::Log("镜头拉近");
    // Set before the panel opens, so that a screen that reads it while opening finds this
    // building.
    HometownDataManager::Instance()->curHomeBuilding = type;
    glide(size_t(type));
    UIManagerBase::Instances()->OpenPanel(opening);
}

void HomeDisplayManager::CameraFarAway(PanelName closing) {
    MDebug::Log("镜头远离");
    glide(0);
    UIManagerBase::Instances()->OpenPanel(HomeDisplayPanel);
    UIManagerBase::Instances()->DeletePanel(closing);
}

void HomeDisplayManager::CloseUp() {
    UIManagerBase::Instances()->OpenPanel(HomeCameraNearPanel);
    UIManagerBase::Instances()->DeletePanel(HomeBuildingPanel);
}

Ref<HomeBuilding> HomeDisplayManager::buildingAt(Vec2 point) const {
    Ray ray = mainCam->rayThrough(point);
    auto hit = physics().ray(ray.from, ray.way);
    // A miss gives an empty reference, which callers must test for.
    return hit && hit->owner ? hit->owner->above<HomeBuilding>() : Ref<HomeBuilding>();
}
