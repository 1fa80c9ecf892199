#pragma once
// A short film: a scene whose animator plays one state from beginning to end.
#include "engine/core/component.h"

class Cutscene : public Component {
public:
    Event<> finished;  // once
    void Skip();
    void onFrame() override;
    DESCRIBED

private:
    bool over = false;
};

// What follows the opening film: the practice fight, with a hero who is stronger than any new player's.
class CutsceneMsg : public Component {
public:
    Ref<Cutscene> cutscene;
    ObjectRef button;  // hidden when the film is over
    void onStarted() override;
    void Finish();
    DESCRIBED

private:
    bool alreadFinsh = false;
};
