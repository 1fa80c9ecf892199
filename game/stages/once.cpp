// What headers without a source of their own declare.
#include "game/stages/tutorial_step_analy.h"

Global<bool> TutorialStepAnaly::TutorialPlaying;
Global<bool> TutorialStepAnaly::noTutorial;
