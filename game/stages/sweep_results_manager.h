#pragma once
// The two windows of a sweep: the question how often, and what it has brought, a line for each.
#include "engine/screen/scroll.h"
#include "game/stages/sweep.h"
#include "game/ui/base_panel.h"

class GoodsTip;
class PrizeUI;

class WarningSweepmanager : public BasePanel<WarningSweepmanager> {
public:
    void ClickOneSweep();
    void ClickTenSweep();
    void ClickClose() { HidePanelSelf(); }
    DESCRIBED

private:
    void _OnPanelShown() override;
    void begin(int times);
    Ref<Label> sweepNumTxt, Tickets, Times;
};

class SweepResultsManager : public BasePanel<SweepResultsManager> {
public:
    static Global<bool> IsSweepIng;                                             // it still counts up
    static void open(const SweepYield& first, int more, bool isVideo = false);  // and sweeps so many times more

    void ClickOneSweep();
    void ClickTenSweep();
    void ClickSweepTen();  // the next one of several
    void ClickClose();
    DESCRIBED

private:
    void _OnPanelShown() override;
    void _OnPanelHidden() override;
    void add(const SweepYield& brought);
    void run(int times);

    static Global<std::vector<SweepYield>> waiting;
    static Global<int> left;
    static Global<bool> isVideo;
    Ref<Label> SweepChapterName, sweepNumTxt, Sum;
    ObjectRef Pattern, Rows;
    Ref<Button> sweepOneButton, sweepTenButton;
    Ref<ScrollArea> List;
    Ref<GoodsTip> Tip;
    int rows = 0, gold = 0, experience = 0;
};
