#pragma once
// The window of the six boards: tabs in three banners, the best player with his hero, the list, and the own place. Each
// board can be worshipped once a day.
#include <array>

#include "game/pvp/leaderboards.h"
#include "game/ui/base_panel.h"

class HeroStage;
class RecyclingList;
class Tile;
class Toggle;

// What a board says of a player: a row of the list, the own row, or the best one's card
class RankRoleInfo : public Component {
public:
    struct Entry {
        int place = 0;  // 0: he isn't on the list
        std::string icon, playerName;
        int vip = 0, score = 0, tier = 0;
    };
    void show(RANK_TYPE board, const Entry& entry);
    void showHero(const std::optional<ServerRankData::Role_Info>& hero);  // whose power it is, if one is told
    DESCRIBED

private:
    Ref<Label> rank, playerName, rankType, rankScore, vipLevel;
    Ref<Image> headImage, rankBg, rankImage, medal;
    ObjectRef Best;                  // lies on the first three
    ObjectRef MaxRole, MaxRoleStar;  // the hero whose power it is
    Ref<Tile> MaxRoleImage;
    Ref<Label> MaxRoleLevel;
};

class RankPanelManager : public BasePanel<RankPanelManager> {
public:
    static constexpr int kBoards = 6;
    static Global<std::array<int, kBoards>> mobaiNum;  // how often each board was worshipped today
    static void ClearData();                           // a day begins

    void BtnOfSelectBanner(int id);
    void BtnOfSlectRankType(int id);
    void BtnOfMOBAI();
    void BtnWatchUserInfo(int i);
    void AskAgain();  // after an answer that nobody could read
    DESCRIBED

private:
    void _OnPanelShown() override;
    void DealServerData(const std::string& reply);
    void fail();
    void InitPanel(const ServerRankData& board);
    void showBoard();
    void fillRow(int i, ObjectRef row);
    void showBest();
    void CheckMobai();
    int& worships() const { return mobaiNum->at(size_t(rankType) - 1); }

    std::vector<Ref<Toggle>> Banners, Kinds;
    Ref<Label> contentName;
    Ref<RecyclingList> Players;
    Ref<RankRoleInfo> myInfo, theFirst;
    Ref<HeroStage> Stage;
    ObjectRef noneDataTip, Failure, mobaiMask;

    RANK_TYPE beSelectChildBegin = RANK_TYPE::pvp_1v1;  // the first of the chosen banner's two
    RANK_TYPE rankType = RANK_TYPE::pvp_1v1;
    ServerRankData serverData;
    std::array<std::optional<ServerRankData>, kBoards> held;  // boards are fetched once
    double arrival = 0;                                       // of the list: its first rows come in one by one
};

// A listed player's card: who he is, and his line-up
class RankPlayerInfo : public BasePanel<RankPlayerInfo> {
public:
    static Global<UserData> playerData;
    static Global<RANK_TYPE> type;
    static const PanelName kPanel;
    static void OnShow(const UserData& player, RANK_TYPE board);
    DESCRIBED

private:
    void _OnPanelShown() override;

    Ref<Image> head, vipBoxImage, rankImage;
    Ref<Label> userName, rankType, totalName, totalNum, vipLevel;
    std::vector<Ref<Tile>> Heroes;
};
