#pragma once
// The page between the arena and a fight in it. It offers an opponent of about the player's score, or another one for
// gold that grows with each look. The fight begins when the opponent's heroes have come; nothing is paid before.
#include "game/pvp/pvp_data_manager.h"
#include "game/ui/base_panel.h"

class Label;
class PlayerFace;
class PVPBuyChallengeNum;

// A place in a line-up: who stands there
class PVPFightPlayerClass : public Component {
public:
    void show(const Shared<HeroData>& hero);
    DESCRIBED

private:
    Ref<Image> Tag;
    Ref<Label> RoleName, Level;
    ObjectRef HeroStars, ModelParent, Plate;
};

// A player, and with whom he comes
class PVPReadyFightClass : public Component {
public:
    void show(const std::string& name, int score, const PlayerData& player, int vip, const Rows<HeroData>& team);
    DESCRIBED

private:
    Ref<Label> Name, Score, userLevel;
    Ref<PlayerFace> Face;
    std::vector<Ref<PVPFightPlayerClass>> FightPlayer;
};

class PVPReadyFightManager : public BasePanel<PVPReadyFightManager> {
public:
    static Global<Rows<HeroData>> PVPFightList;  // the player's team
    static void ClearTodayPVPTimes() { PVPDataManager::ClearData(); }

    void BtnOfFindEnemy();
    void BtnOfFight();
    void onFrame() override;
    DESCRIBED

private:
    void _OnPanelShown() override;
    void _OnPanelHidden() override;
    void RequestSeverUserList();
    void DealServerUserList(const std::string& reply);
    void InitMyInfo();
    void InitFindEnemy(const UserData& enemy);
    void SetEnemyInfo(const UserData& enemy);
    void CalculateScore(int myScore, int enemyScore);
    int draw() const;
    void offer(int i);
    bool canBegin();
    void begin(const Shared<Opponent>& rival);
    void DealServerUserData(const std::string& reply);
    void giveUp();
    void showCounters();

    Ref<PVPReadyFightClass> MyInfo, EnemyInfo;
    Ref<Label> WinScore, FailScore, GoldValue, RemainningChallengeNum;
    Ref<PVPBuyChallengeNum> buyChallengeWindow;
    ::MyInfo myRankInfo;  // the player's standing
    std::vector<UserData> userDataList;
    int NeedGold = 0, CurrentEnemyId = -1;
    std::string EnemyUID;
    bool yetClick = false;
};
