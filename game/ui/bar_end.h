#pragma once
// Keeps its object at the end of what a bar shows: who runs along a loading bar, the spark of one that fills.
#include "engine/core/component.h"

class Box;

class BarEnd : public Component {
public:
    Ref<Box> bar;
    void onEnabled() override { onLateFrame(); }
    void onLateFrame() override;
    DESCRIBED
};
