#pragma once
// How a place with buildings on both sides is seen: on a narrow window as wide as on a usual one, and higher.
//     <Camera name="HomeCamera" is="PlaceView" fieldOfView="33" .../>  // as authored for a window of the form `wide`
#include "engine/core/component.h"

class PlaceView : public Component {
public:
    float wide = 16 / 9.f;  // times as wide as high
    void onCreated() override;
    void onFrame() override;
    DESCRIBED

private:
    float fieldOfView = 0;  // as authored
};
