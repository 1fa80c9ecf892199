#pragma once
// The journey's map: the player chooses a stage of the story, nine to a page, each page over its own island. From the
// end of the fourth island on there is an elite form of each stage.
#include "engine/screen/controls.h"
#include "game/core/player_data.h"
#include "game/ui/base_panel.h"

class Animator;

// One of the nine stages of a page
class GateInfo : public Component {
public:
    int id = 0;  // its place on the page
    Ref<Button> Self;
    Ref<Label> GateName, NameText, RemainNum;
    Ref<Image> HeadImage, Feature;  // Feature: what opens with this stage
    Ref<Box> Face;
    ObjectRef StarManager, Hide, SelectBox, Remain;  // Hide: the lock over it

    void UpdateUI(int page);
    DESCRIBED
};

class TollgatePanelManager : public BasePanel<TollgatePanelManager> {
public:
    static constexpr int kGates = 9, kPages = 6;
    static Global<int> CurrentGateID;  // the page; -1: not placed yet
    static Global<bool> needPlayBack;  // the way leads back from a stage: the camera shows it

    void BtnOfSelectTollGate(int gate);
    void BtnOfRight(int right);
    void TouchDown(bool isDown);
    void DragButton();
    void BtnOfSelectMode(int modeId);
    void BtnOfOpenRedBag();
    void OnMoveEnd();
    void OnDoOver();
    void BtnTestOpenGate();
    void PlayAnimationBack();
    void SetOpenGateInfo(int page = -1);
    static std::string whatOpens(int stage);  // for who can't enter it yet
    DESCRIBED

protected:
    void _OnPanelCreated() override;
    void _OnPanelShown() override;
    void _OnPanelHidden() override;
    void onStarted() override;

private:
    void refresh() { SetOpenGateInfo(); }
    void openPlace();
    void showSky();  // the elite map has one of its own
    void place();
    void SetToCurrentGate(std::optional<TOLLGATE_MODE> mode = {});
    void PlayAnimation(int state, Action<> then);
    void play(int state);
    void slideIn(float from);
    void turnPage(int to, float leaving, int state);
    void freeMap();
    void showRedBag();
    void swing();
    void showMode();
    void switchMode();

    std::vector<Ref<GateInfo>> Gate;
    ObjectRef Page, normalButonMask, eliteButonMask, Previous, Next, redBagButton;
    std::vector<Ref<Box>> Dots;
    Ref<Label> PageName;
    std::vector<std::string> Names;             // of the islands
    std::vector<Colour> normalFace, eliteFace;  // of the cells
    std::vector<Sprite> Features;               // by the notices that speak of them
    Ref<Animator> ani;
    int CurrentSelect = -1;
    bool canMove = true, isPlaying = false, canDrag = false;
    float DragDistance = 0;
};
