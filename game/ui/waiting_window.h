#pragma once
// Shown while the game waits for an answer of the server. Whoever opens it hides it when the answer is there; else it
// gives up by itself.
#include "game/ui/base_panel.h"

class WaittingWindow : public Component {
public:
    static Global<Action<>> action;  // what giving up does; none: it says so and goes back
    static Global<float> endTime;    // real seconds
    static const PanelName kPanel;
    static void OnShow(Action<> _action, float _endTime);  // for the next time it is opened

    void onEnabled() override;
    void onFrame() override;
    void onDisabled() override;
    DESCRIBED

private:
    float beginTiem = 0;
    Ref<Image> WaittingImage;
};
