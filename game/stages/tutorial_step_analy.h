#pragma once
#include "engine/core/global.h"

// Plays the steps of a tutorial.
class TutorialStepAnaly {
public:
    static inline Global<bool> TutorialPlaying;
    static inline Global<bool> noTutorial;  // none begins in this run
};
