#pragma once
// How a place with buildings on both sides is seen: on a narrow window as wide as on a usual one, and higher.
//     <Camera name="HallCamera" is="PlaceView" fieldOfView="33" .../>  // as authored for the usual window
#include "engine/core/component.h"

class PlaceView : public Component {
public:
    void onCreated() override;
    void onFrame() override;
    DESCRIBED

private:
    float fieldOfView = 0;  // as authored
};
