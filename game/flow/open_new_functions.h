#pragma once
// Announces a feature that has just opened. When the window closes, the hub's camera flies to the feature's building.
#include "engine/screen/widget.h"
#include "game/ui/base_panel.h"

class OpenNFuntionManager : public BasePanel<OpenNFuntionManager> {
public:
    static void ReadOldData();
    DESCRIBED

private:
    void _OnPanelShown() override;
    void _OnPanelHidden() override;

    Ref<Image> FuntionImage;
    std::vector<Sprite> FuntionsSprite;
    std::vector<std::string> Names, Texts;  // what each of them is called, and what it brings
    Ref<Label> FuntionName, FuntionText;
};
