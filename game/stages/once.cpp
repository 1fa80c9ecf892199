// What headers without a source of their own declare.
#include "game/stages/success_manager.h"
#include "game/stages/sweep_results_manager.h"
#include "game/stages/tutorial_step_analy.h"

Global<FROMTYPE> SuccessManager::levelType = FROMTYPE::普通副本;
Global<bool> SweepResultsManager::IsSweepIng;
Global<bool> TutorialStepAnaly::TutorialPlaying;
Global<bool> TutorialStepAnaly::noTutorial;
