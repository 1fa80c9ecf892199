#pragma once
// The six leaderboards that the servers keep. Features hand in what a player has reached, and hear nothing of it:
//     SendRankInfo::SendRankData(RANK_TYPE::fighting_power, FightTeam::Instance()->GetTotalPower());
#include "engine/core/shared.h"
#include "engine/screen/sprites.h"
#include "game/core/single_mono.h"

class Image;
class Label;
struct HeroData;

ENUM(RANK_TYPE, none, diamond_sum, diamond_weekly_consume, pvp_1v1, pvp_3v3, fighting_power,
     role_highest_fighting_power)

class SendRankInfo : public SingleMono<SendRankInfo> {
public:
    // The last board also shows the hero that the value belongs to.
    static void SendRankData(RANK_TYPE type, int value, const Shared<HeroData>& heroData = {});
    // The same in any player's name, for those who make the game; what the servers say goes into the log
    static void SendRankData(RANK_TYPE type, int value, const Shared<HeroData>& heroData, const std::string& uid);
    static void GetRankData(RANK_TYPE type, Action<std::string> onGetOver);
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
