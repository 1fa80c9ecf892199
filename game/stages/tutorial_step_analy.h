#pragma once
#include "engine/core/global.h"

// Plays the steps of a tutorial.
class TutorialStepAnaly {
public:
    static inline Global<bool> TutorialPlaying;
};
