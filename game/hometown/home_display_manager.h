#pragma once
// The place of the hometown: its buildings, and the camera that glides to one and back.
#include "engine/core/component.h"
#include "game/hometown/home_records.h"

enum class PanelName : int;
class Camera;
class HomeBuilding;

class HomeDisplayManager : public Component {
public:
    static Ref<HomeDisplayManager> Instance();  // none while another place is shown
    static Ref<HomeDisplayManager> Enter();     // goes there at once, if need be
    // Opens its close-up, or goes straight to what it does
    static const PanelName kCloseUp;
    void CameraNear(HomeBuildingType type, PanelName opening = kCloseUp);
    void CameraFarAway(PanelName closing);  // back to where all are seen
    void CloseUp();                         // from a building's own screen back to its close-up
    // For a screen that opens: the camera stands there already, is on its way, or jumps.
    void lookAt(HomeBuildingType type) { put(size_t(type)); }
    void lookAtAll() { put(0); }

    std::vector<Ref<HomeBuilding>> homeModels;  // in the order of their types
    std::vector<ObjectRef> cameraPoints;        // where all are seen from, and each building
    Ref<Camera> mainCam;
    Ref<HomeBuilding> buildingAt(Vec2 point) const;  // of the screen

    void onCreated() override;
    DESCRIBED

private:
    void glide(size_t point);
    void put(size_t point);
    size_t at = 0;  // of the camera's points
};
