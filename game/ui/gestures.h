#pragma once
// Somebody who stands about plays a state of his animator now and then, by turns: a wave, a jump. The states lead back
// by themselves.
#include "engine/core/component.h"

class Gestures : public Component {
public:
    std::vector<std::string> states;
    float after = 1, pause = 6;  // seconds until the first one, and from each to the next
    void onEnabled() override;
    void onDisabled() override { cancelCalls(); }
    DESCRIBED

private:
    void play();
    size_t turn = 0;
};
