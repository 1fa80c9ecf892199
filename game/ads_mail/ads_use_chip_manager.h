#pragma once
// A film that makes a hero grow.
#include "game/core/table_reader.h"
#include "game/ui/base_panel.h"

class Button;
class HeroHeight;
class Label;
class Tile;
struct HeroData;

class AdsUseChipManager : public BasePanel<AdsUseChipManager> {
public:
    static bool isWanted(const HeroData& hero);  // it would help him, and there is one
    static Global<Shared<HeroData>> levelRole;   // who grows; set before the window is opened
    void BtnPlayVideo();
    DESCRIBED

private:
    static constexpr int kExperience = 8000;
    void _OnPanelShown() override;
    void ShowRoleUI();
    void take();

    Ref<Tile> roleIcon;
    Ref<Label> roleName, expShow;
    Ref<HeroHeight> Height;
    ObjectRef BtnPlay, HideBtnPlay;  // the second when there is no film for him
};
