#pragma once
// Where capsules become heroes, and raise them. What is pressed is paid and given at once; the show only comes after
// it.
//     ShowPanel<YingcheFusePanel>(5038);
#include "engine/core/animator.h"
#include "engine/screen/controls.h"
#include "game/ui/base_panel.h"

class HeroStage;
class Tile;

class YingcheFusePanel : public BasePanel<YingcheFusePanel> {
public:
    static const PanelName kPanel;
    static void OnShow(int hero);  // who is chosen, if he is among them

    void BtnOfSelectHero(int position);
    void BtnOfFuse();
    void BtnOfUpgrade();
    void BtnOfGet();
    void OnAnimaOver();
    DESCRIBED

private:
    void _OnPanelShown() override;
    void _OnPanelHidden() override;
    void RefershUI();
    void SetStars();
    bool showMaterial(size_t place, int capsule, int need);  // whether there is enough
    void play(bool isFusion);
    void endShow();
    void welcome();

    static Global<int> heroId;     // a hero or a form
    std::vector<int> heroIdArray;  // -1: not there yet
    int selectedIndex = 0;
    bool fuse = true;        // the show is about a fusion, and not about a star
    bool isPlaying = false;  // the show
    int starsBefore = 0;

    Ref<HeroStage> Stage;
    Ref<Label> FormName, Words;
    std::vector<Ref<Tile>> selectImages;
    std::vector<Ref<Image>> materialIcon, Orbs;  // what the form takes: in the list, and beside the stage
    std::vector<Ref<Label>> materialText;
    Ref<Button> fuseButton, upgradeButton;
    ObjectRef maxLevelTip, fuseEffect, fuseTrans, FormStars, Skip;
    Ref<Animator> fuseAnima;
};
