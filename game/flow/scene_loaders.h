#pragma once
// What changes scenes behind a picture with a bar. All but the last two sit on the LoadingPanel.
#include "engine/core/component.h"

enum class PanelName : int;
class Box;
class Label;
class SceneLoad;

// Covers the screen; what it was given runs 0.1 s after it is shown.
class LoadingManager : public Component {
public:
    static Global<Action<>> handOver;
    static Global<int> random;     // the number of the picture
    void OnShow(Action<> action);  // before the panel is shown, or while it is
    void onEnabled() override;
    void onDisabled() override;
    DESCRIBED

private:
    Routine runHandOver();
    ObjectRef BG;
    Ref<Box> SliderImage;
    Ref<Label> LoadProgress;
};

// From the hub into a level. Works while it is switched on, and ends with the panel hidden.
class EnterLoadingManager : public Component {
public:
    static Global<std::string> SceneName;
    static Global<bool> recordPanel;  // the open panels come back after the level
    void onEnabled() override;
    void onFrame() override;
    void onDisabled() override;
    DESCRIBED

private:
    Routine load();
    Ref<Box> SliderImage;
    Ref<Label> LoadProgress;
    std::shared_ptr<SceneLoad> async;
    float progress = .1f;  // of the bar, for each frame after the load
};

// From a level back to the hub
class ExitLoadingManager : public Component {
public:
    static Global<bool> ToMainPanel;
    static Global<PanelName> JumpPanelName;
    static Global<Action<>> sth;
    void onEnabled() override;
    void onFrame() override;
    void onDisabled() override;
    DESCRIBED

private:
    Routine load();
    Routine finish();
    Routine makeNextScreens();
    void showHub();
    Ref<Box> SliderImage;
    Ref<Label> LoadProgress;
    std::shared_ptr<SceneLoad> async;
};

// From one scene of a level to its next. Sits on SceneLoadingPanel.
class SceneLoadingManager : public Component {
public:
    static Global<std::string> SceneName;
    void onEnabled() override;
    void onFrame() override;
    DESCRIBED

private:
    std::shared_ptr<SceneLoad> async;
};

// Covers a scene for 4 s, then stops the fight.
class Loading : public Component {
public:
    void onEnabled() override;
    void End();
    DESCRIBED
};
