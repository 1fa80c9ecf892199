#pragma once
// The small windows of the arena, which the honour battle shows, too: one player, the best ones, what a week brings,
// and how the tiers go up and down.
#include "engine/screen/scroll.h"
#include "game/pvp/leaderboards.h"
#include "game/ui/base_panel.h"

class LineUpFaces;
class PlayerFace;

// How a player stands, but for his rank
void showStanding(RankInfo& view, const MyInfo& standing);

class PVPPlayerInfoManager : public BasePanel<PVPPlayerInfoManager> {
public:
    static Global<UserData> gameData;  // whom it shows
    static const PanelName kPanel;
    static void OnShow(const UserData& data) { gameData = data; }
    DESCRIBED

private:
    void _OnPanelShown() override;
    Ref<PlayerFace> HeadImage;
    Ref<Label> PlayerName, UserLevel;
    Ref<LineUpFaces> Heroes;
    Ref<RankInfo> rankInfo;
};

class PVPFamousManager : public BasePanel<PVPFamousManager> {
public:
    void BtnOfFamousPlayerBox(int i);
    DESCRIBED

private:
    void _OnPanelShown() override;
    void DealServerRankList(const std::string& reply);
    std::vector<UserData> userInfo;
    Ref<RecyclingList> Famous;
    ObjectRef Nobody;
};

class PVPRewardManager : public BasePanel<PVPRewardManager> {
public:
    void BtnOfSelectGrade(int id);
    DESCRIBED

private:
    void _OnPanelShown() override { BtnOfSelectGrade(0); }
    std::vector<ObjectRef> BtnRankGrade;  // shown for the tiers that aren't chosen
    std::vector<Ref<Label>> RankReward;   // by band of ranks
    Ref<Label> rankRulerTip;
};

class PVPRankStepTipsManager : public BasePanel<PVPRankStepTipsManager> {
    DESCRIBED
};
