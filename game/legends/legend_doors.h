#pragma once
// The first page of each of two legends: its doors lead to all that belongs to it.
#include "engine/screen/widget.h"
#include "game/ui/base_panel.h"

class HeroStage;

class YingcheMainPanel : public BasePanel<YingcheMainPanel> {
public:
    void BtnOfPlot();
    void BtnOfFuse();
    void BtnOfLodge();
    void BtnOfGift();
    static void tellOfFusion();  // once, to who was here and hasn't got her yet
    DESCRIBED

private:
    static constexpr const char* SAVE_PLAY_TEACH = "pjt";
    enum Teach { NeverHere, ToldOfCapsules, ToldOfFusion };
    void _OnPanelShown() override;
    void showCalls();
    Ref<HeroStage> Stage;
    ObjectRef CallDot, FuseDot, GiftDot;
};

// Invites to that legend, and says from which level on it can be played.
class YingcheActivityWindow : public BasePanel<YingcheActivityWindow> {
public:
    void BtnOfOpen(bool isOpen);
    void BtnOfExit() { HidePanelSelf(); }
    DESCRIBED

private:
    void _OnPanelShown() override;
    Ref<HeroStage> Stage;
    ObjectRef lockShow, unlockShow;
};

class JihanMainPanel : public BasePanel<JihanMainPanel> {
public:
    void BtnOfPlot();
    void BtnOfSublimate();
    void BtnOfFuse();
    void BtnOfFinal();
    DESCRIBED

private:
    void _OnPanelShown() override;
    Ref<HeroStage> Stage;
    ObjectRef FinalLock, ThanksDot;
};
