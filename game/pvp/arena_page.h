#pragma once
// The page of the arena: who leads the player's tier, how he stands himself, what the last week has brought him, and
// the way to his next opponent.
#include "engine/screen/scroll.h"
#include "game/pvp/leaderboards.h"
#include "game/ui/base_panel.h"

class LineUpFaces;
class PlayerFace;
class PVPBuyChallengeNum;

// A line of the ranking, or of the hall of fame
class PVPPlayerInfo : public Component {
public:
    void show(const UserData& user);
    DESCRIBED

private:
    Ref<PlayerFace> HeadImage;
    Ref<Image> RankImage, vipLineBg, RankSign;
    Ref<Label> RankDescrib, Level, Name, Rank, Score, Power;
    Ref<LineUpFaces> Heroes;
};

class PVPMainPanelManager : public BasePanel<PVPMainPanelManager> {
public:
    // As the last ranking has told them
    static Global<std::vector<UserData>> rankList;
    static Global<MyInfo> myInfo;
    static Global<int> totalCount;

    void RankInfoBtn(int i);
    void BtnFamous();
    void BtnStepWiseInfo();
    void BtnDetails();
    void BtnToRuler();
    void BtnHonorMall();
    void BtnReady();
    void ADDChanllageNum(int num);
    void onFrame() override;
    DESCRIBED

private:
    void _OnPanelShown() override;
    void RequestServerRankList();
    void DealServerRankList(const std::string& reply);
    void InitPlayerListInfo();
    void InitMyRankInfo();
    void SetLastRankInfo();

    Ref<RecyclingList> Ranking;
    Ref<Label> RankTitle, TimeCountDown, RemainningChallgeNum;
    Ref<RankInfo> MyCurrRankInfo;
    Ref<PVPBuyChallengeNum> buyChallengeWindow;
    std::vector<ObjectRef> rankBG;  // behind the own standing, by tier
    ObjectRef lastAward, notJoinTip;
    Ref<Label> lastTypeText, lastRankText, lastScoreText, diamondNumText;
};
