#pragma once
// The end of a fight against another player's team. The service is told first; what it says of the score replaces the
// guess that the page begins with.
#include "game/ui/base_panel.h"

class Label;
class MultiPvpHero;

class PVPEndPanelManager : public BasePanel<PVPEndPanelManager> {
public:
    static Global<int> isWin;
    // One against one, as the service has told last: how the score changed, and how much of it victories in a row gave
    static Global<int> score, winStreakScoreAdd;

    static void AddScoreCallBack(const std::string& reply);
    static void AddMultiScoreCallBack(const std::string& reply);
    void BtnExit();
    DESCRIBED

private:
    void _OnPanelShown() override;
    void showLives();
    void tellScore(int change, int bonus);

    Ref<Label> TotalScore, GetScore, WinningStreakScore;
    ObjectRef WinTitle, LoseTitle, PVPUI, MultiPVPUI;
    std::vector<Ref<MultiPvpHero>> roles;
};
