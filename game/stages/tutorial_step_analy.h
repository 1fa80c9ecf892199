#pragma once
#include "engine/core/global.h"

// Plays the steps of a tutorial.
class TutorialStepAnaly {
public:
    static Global<bool> TutorialPlaying;
    static Global<bool> noTutorial;  // none begins in this run
};
