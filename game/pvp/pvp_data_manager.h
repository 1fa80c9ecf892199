#pragma once
// Fights against other players' teams. Nobody meets there in person: each player's line-up lies on the service, and who
// fights it rebuilds its heroes and lets the game steer them.
//     PVPDataManager::GetPvpUserData(uid, {this, &Panel::DealServerUserData});
//     if (auto rival = PVPDataManager::readRival(Json::parse(reply)["data"], SAVE_KEY_ENUM::pvp1))
//         Levels::Instance()->enter({.kind = FROMTYPE::竞技场1v1, .opponent = Shared(Opponent{*rival})}, "PVP");
#include <array>

#include "game/core/fight_attribute.h"
#include "game/core/save_keys.h"
#include "game/core/single_mono.h"
#include "game/core/table_reader.h"
#include "game/heroes/hero_data.h"
#include "game/pvp/rivals.h"

struct PVPEnemyData {
    Shared<HeroData> roleData;
    FightAttribute fightAttribute;  // with which he fights
    Rows<SkillData> cardSkill;      // of his player's cards
};

// Whom a fight is against
struct Opponent {
    std::array<PVPEnemyData, PvpData::kPlaces> team;  // in the order of his line-up
    std::string name, face;
    int vip = 0;
    // Of a duel: both players' scores before it, and how it changes the own one. Until the service has told that, it is
    // what it is likely to say.
    int score = 0, ownScore = 0, change = 0, streakBonus = 0;
};

class PVPDataManager : public SingleMono<PVPDataManager> {
public:
    using Answer = Action<std::string>;
    using Rival = decltype(Opponent::team);

    static Global<int> rankgrade;  // the player's tier, as the last ranking told it
    // The diamonds of a week, by tier and band of ranks: 1, to 10, to 50, beyond
    static constexpr int PVPAward[MyInfo::kTiers][4]{{1000, 500, 250, 20},
                                                     {1500, 750, 300, 50},
                                                     {2000, 1000, 500, 80},
                                                     {2500, 1250, 600, 120},
                                                     {3500, 1750, 875, 150}};
    static int bandOf(int rank) { return rank <= 1 ? 0 : rank <= 10 ? 1 : rank <= 50 ? 2 : 3; }

    // ---- Questions to the service. Each has one answer at a time: who asks again before it comes takes it over.
    static void GetPvpUserList(Answer callback);  // opponents near the player's score
    static void GetPvpUserData(const std::string& fuid, Answer callback);
    static void GetMultiPvpUserData(int group, Answer callback);  // any of them; the service chooses the group itself
    static void getPvpRank(int limit, Answer callback);
    static void getMultiPvpRank(int count, Answer callback);  // on working days only the first ten

    static std::string failure(int code);  // what the player is told if an answer can't be used
    static bool isShutOut(int status);     // blocked, or logged in elsewhere: tells him, and he can only leave

    // ---- Results. One that got no answer can be told again: the service counts each fight once.
    static void AddPvpScore(bool isWin, int enemyScore, int maxCount, int myScore, Answer callback);
    static void AddMultiPvpScore(bool isWin, Answer callback);
    static int CalculatePVPScore(bool isWin, int MyScore, int EnemyScore);

    // ---- The player's own line-up
    static void SendPlayerData(SAVE_KEY_ENUM type, Action<bool, std::string> callback);
    static void HandInTeam(SAVE_KEY_ENUM type);  // a fight begins: other players and the boards see the team of now
    static void SendVirtulPlayerData(SAVE_KEY_ENUM type);  // only into the log
    static Json SetPlayerData();
    static Json SetMultiPvpData();
    static int GetTotalPower(const Rows<HeroData>& team);

    // ---- Opponents. None if his answer lacks what a fight needs; nothing has changed then.
    static std::optional<Rival> readRival(const Json& data, SAVE_KEY_ENUM slot);
    static int GetPVPEnemyID(int roleID);  // his place in the present opponent's line-up

    // ---- What the one-against-one fights count here
    static constexpr int kFightsADay = 10, kFightsBought = 10;
    static void AddChallenges() { SaveChallengeNum(ReadChallengeNum() + kFightsBought); }
    static void SaveChallengeNum(int left);
    static int ReadChallengeNum();
    static void SaveGold(int price);  // of the next look for another opponent
    static int ReadGold();
    static void SaveEnemyUID(const std::string& uid);  // who is offered; "-1" once the fight has begun
    static std::string ReadEnemyUID();
    static void ClearData();  // a new day

    // ---- A fight that has begun stays here until the service has taken its result. Whoever leaves it before has lost.
    // "his score_own score" or, of the honour battle (pvp3), the day's "victories_fights"; and "_1" once it is won
    static void SaveNotUpload(const std::string& scores, SAVE_KEY_ENUM type = SAVE_KEY_ENUM::pvp1);
    static std::string GetNotUpload(SAVE_KEY_ENUM type = SAVE_KEY_ENUM::pvp1);
    static void SaveWon(SAVE_KEY_ENUM type);
    static void CheckNotUpload(SAVE_KEY_ENUM type = SAVE_KEY_ENUM::pvp1);  // tells it again, if there is one

    DESCRIBED
};
