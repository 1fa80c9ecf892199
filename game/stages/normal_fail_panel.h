#pragma once
// The end of a fight that was lost. For ten seconds the team can be called back for diamonds or a film; then the ways
// out show, and those that make it stronger.
#include "engine/core/shared.h"
#include "engine/screen/widget.h"
#include "game/stages/map_data.h"
#include "game/ui/base_panel.h"

class GoodsTip;
class PrizeUI;
struct Play;

class NormalFailPanel : public BasePanel<NormalFailPanel> {
public:
    void BtnContinue();
    void BtnNoThanks() { CountDownValue = 0; }  // nobody has to wait for the end of the offer
    void BtnPlayVideoRelive();
    void BtnAgain();
    void BtnExit();
    void PromoteFightPower(int WhichWay);  // 1 heroes, 2 their gear, 3 science, 4 the shop
    void Relive();
    void onFrame() override;
    DESCRIBED

private:
    void _OnPanelCreated() override;
    void _OnPanelShown() override;
    void _OnPanelHidden() override;
    void UpdateCountDown();
    void offer(bool on);  // a revival; else the ways out
    void SetGoods(const Play& fight);
    void playOwedFilm();
    void offerMonthCard();

    ObjectRef Ways, OtherHero, CountDownTime, Failed, BtnPlay, TryAgainBtn, Leave, Promise, runModeObj, normalModeObj;
    Ref<Label> Title, CountDown, runModeMoneyAddCnt, StageName;
    std::vector<Ref<PrizeUI>> PrizeUIList;
    Ref<GoodsTip> Tip;
    float CountDownValue = 0;
    bool NeedCountDown = false;
};
