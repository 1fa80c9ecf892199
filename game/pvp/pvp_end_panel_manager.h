#pragma once
// The end of a fight against another player's team. The service is told first; what it says of the score replaces the
// guess that the page begins with.
#include "game/ui/base_panel.h"

class Label;
class MultiPvpHero;
struct Opponent;

class PVPEndPanelManager : public BasePanel<PVPEndPanelManager> {
public:
    static Global<int> winStreakScoreAdd;  // for victories in a row, as the service has told it last

    static void AddScoreCallBack(Opponent& duel, const std::string& reply);
    static void AddMultiScoreCallBack(const std::string& reply);
    void BtnExit();
    DESCRIBED

private:
    void _OnPanelShown() override;
    void showLives();
    void tellScore(const Opponent& duel);

    Ref<Label> TotalScore, GetScore, WinningStreakScore;
    ObjectRef WinTitle, LoseTitle, PVPUI, MultiPVPUI;
    std::vector<Ref<MultiPvpHero>> roles;
};
