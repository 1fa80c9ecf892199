#pragma once
// The parts of the screen that stay, whatever panel is open, and the back key.
#include "engine/core/object.h"
#include "game/flow/topic.h"

class ScreenParts : public Topic<ScreenParts> {
public:
    ObjectRef LoadingPanel, SceneLoadingPanel;
    ObjectRef ConsumeAndSetting;  // the bar with the currencies
    ObjectRef ReturnButton, FinalMask, dialogueParent;
    void OpenFinalMask(bool open);
    void SetReturnButton(bool value);

    bool isCanReturn = true;  // else the back key does nothing
    float escapeTime = 0;     // until it is heard again
    void Return();
};
