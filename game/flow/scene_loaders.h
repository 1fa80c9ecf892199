#pragma once
// What changes scenes behind a picture with a bar. All but the last sit on UIGameManager's LoadingPanel.
#include "game/flow/ui_game_manager.h"

// Covers the screen; what it was given runs 0.1 s after it is shown.
class LoadingManager : public Component {
public:
    static inline Global<Action<>> handOver;
    void OnShow(Action<> action);
    void onEnabled() override;
    DESCRIBE(LoadingManager)

private:
    Routine runHandOver();
};

// From the hub into a level
class EnterLoadingManager : public Component {
public:
    static inline Global<std::string> SceneName;
    static inline Global<bool> recordPanel;  // the open panels come back after the level
    DESCRIBE(EnterLoadingManager)
};

// From a level back to the hub
class ExitLoadingManager : public Component {
public:
    static inline Global<bool> ToMainPanel;
    static inline Global<PanelName> JumpPanelName = PanelName::Null;
    static inline Global<DoSthExitComplete> sth;
    DESCRIBE(ExitLoadingManager)
};

// From one scene of a level to its next. Sits on SceneLoadingPanel.
class SceneLoadingManager : public Component {
public:
    static inline Global<std::string> SceneName;
    DESCRIBE(SceneLoadingManager)
};
