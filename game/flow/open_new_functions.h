#pragma once
// Announces a feature that has just opened. When the window closes, the hub's camera flies to the feature's building.
#include "engine/screen/widget.h"
#include "game/ui/base_panel.h"

int stageReached();  // the story's last one that is open

class OpenNFuntionManager : public BasePanel<OpenNFuntionManager> {
public:
    static void ReadOldData();
    static void remember(int progress);  // a stage was won: what has opened is told in town, whenever he comes there
    static int due();                    // the progress whose news is to be told; 0: none
    DESCRIBED

private:
    void _OnPanelShown() override;
    void _OnPanelHidden() override;

    int told = 0;
    Ref<Image> FuntionImage;
    std::vector<Sprite> FuntionsSprite;
    std::vector<std::string> Names, Texts;  // what each of them is called, and what it brings
    Ref<Label> FuntionName, FuntionText;
};
