#pragma once
// The six leaderboards that the servers keep. Features hand in what a player has reached, and hear nothing of it:
//     SendRankInfo::SendRankData(RANK_TYPE::fighting_power, FightTeam::Instance()->GetTotalPower());
#include "engine/core/shared.h"
#include "engine/screen/sprites.h"
#include "game/core/single_mono.h"
#include "game/pvp/rivals.h"

class Image;
class Label;
struct HeroData;

// 0 is none of them
ENUM(RANK_TYPE, none, diamond_sum, diamond_weekly_consume, pvp_1v1, pvp_3v3, fighting_power,
     role_highest_fighting_power)

struct ServerRankData {
    struct Role_Info {
        int roleId = 0, roleLevel = 0, roleQuality = 0;
    };
    int status = 0;
    std::string msg;
    // With status 1 only
    RANK_TYPE type{};
    std::vector<UserData> ranking_info;  // the best first
    MyInfo myRank;
    std::vector<std::optional<Role_Info>> role_info;  // on the last board: whose power it is, in the same order

    std::optional<Role_Info> heroOf(size_t place) const {
        return place < role_info.size() ? role_info[place] : std::nullopt;
    }
    static std::optional<ServerRankData> Parse(const std::string& reply);  // none if it is no board
};

class SendRankInfo : public SingleMono<SendRankInfo> {
public:
    // The last board also shows the hero that the value belongs to.
    static void SendRankData(RANK_TYPE type, int value, const Shared<HeroData>& heroData = {});
    // The same in any player's name, for those who make the game; what the servers say goes into the log
    static void SendRankData(RANK_TYPE type, int value, const Shared<HeroData>& heroData, const std::string& uid);
    static void GetRankData(RANK_TYPE type, Action<std::string> onGetOver);
    static std::optional<ServerRankData> AnalyRankData(const std::string& reply);  // else tells the player
    DESCRIBED

private:
    Routine sendAs(std::string uid, RANK_TYPE type, std::string value);
};

// The arena's tiers, 0 to 4. What lies outside, as a server may tell it, counts as the nearest one.
struct ArenaTier {
    std::string name;
    Sprite sign;
    static ArenaTier of(int level);
};

// Where a page shows how a player stands in the arena
class RankInfo : public Component {
public:
    Ref<Image> RankSign;  // of his tier
    Ref<Label> RankDescrib, Rank, Score, WinRate, WinningStreak;
    DESCRIBED
};
