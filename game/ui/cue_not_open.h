#pragma once
// Says what opens a feature that is still closed.
#include "engine/screen/widget.h"
#include "game/ui/base_panel.h"

std::string stageBefore(PanelName screen);  // "2-5", which opens it; "" once it has
std::string whenItOpens(PanelName screen);  // "通关2-5后开放"; "" once it has

class CueNotOFuntionManager : public BasePanel<CueNotOFuntionManager> {
public:
    static Global<int> ShowID;                    // which feature; set before the window is opened
    static PanelName NoticeOf(PanelName closed);  // this window, made ready to speak of that screen

    std::vector<Sprite> ModelSprite;
    std::vector<std::string> Conditions, Tips;
    Ref<Image> ModelImage;
    Ref<Label> ConditionText, TipText;

    void _OnPanelShown() override;
    DESCRIBED
};
