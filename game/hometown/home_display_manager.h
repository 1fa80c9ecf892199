#pragma once
// The place of the hometown: its buildings, and the camera that glides to one and back.
#include "engine/core/component.h"
#include "game/core/panel_name.h"
#include "game/hometown/home_records.h"

class HomeDisplayManager : public Component {
public:
    static Ref<HomeDisplayManager> Instance();  // none while another place is shown
    void CameraNear(HomeBuildingType type);     // opens its close-up
    void CameraFarAway(PanelName closing);      // back to where all are seen
    void CloseUp();                             // from a building's own screen back to its close-up
    void SetLayer(HomeBuildingType type, const std::string& layer);
};
