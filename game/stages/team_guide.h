#pragma once
// Shows a new player how heroes are dragged into the team.
#include "engine/core/component.h"

class TeamGuide : public Component {
public:
    static Global<int> DragFinsh;  // the stand on which a hero was dropped; -1: somewhere else, 0: not yet
    DESCRIBED
};
