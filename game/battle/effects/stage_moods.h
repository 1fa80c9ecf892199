#pragma once
// A place that is fought in on many stages looks another way on each: shows one of its children, all of which are
// authored hidden. `each` stages in a row share one; with `round`, the same ones come again after so many stages.
#include "engine/core/component.h"

class StageMoods : public Component {
public:
    int first = 0;  // stage
    int each = 1, round = 0;

    void onCreated() override;
    DESCRIBED
};

// A place that changes with its boss: shows the child of his phase (content/bosses.xml).
class PhaseMoods : public Component {
public:
    void onFrame() override;
    DESCRIBED
};

// In a scene with a time limit, its animator's state goes along with it: it is over when the time is.
class GoesWithTime : public Component {
public:
    std::string state;
    void onFrame() override;
    DESCRIBED
};
