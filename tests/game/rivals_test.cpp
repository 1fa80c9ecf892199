// Other players' line-ups: what a fight makes of them, whoever plays here.
#include "game/heroes/fight_team.h"
#include "game/heroes/role_data_manager.h"
#include "game/heroes/ties_data_manager.h"
#include "game/pvp/pvp_data_manager.h"
#include "tests/game/game_fixture.h"

// Plays both sides of a meeting: ownTeam() turns the player's upload into what others receive, and
// power() boils a line-up down to one number per hero, so two readings can be compared.
struct Rivals : LoadedGame {
    The<RoleDataManager> heroes;

    // As the service hands the player's own line-up to others
    Json ownTeam() {
        // The upload keeps the team under "2" and each hero under its own id. A rival's heroes are
        // looked up beneath "role_data", so they are copied there one by one.
        Json upload = PVPDataManager::SetPlayerData(), data;
        data["2"] = upload["2"];
        for (auto& id : upload["2"]["ids"].items()) data["role_data"][id.text()] = upload[id.text()];
        return data;
    }
    static std::vector<int> power(const PVPDataManager::Rival& rival) {
        std::vector<int> powers;
        for (auto& enemy : rival) powers.push_back(combatPower(enemy.fightAttribute));
        return powers;
    }
};

TEST_F(Rivals, AreAsStrongWhoeverMeetsThem) {
    for (int id : {5003, 5010, 5012}) heroes->RoleActivation(id, 40, 4);
    for (int i = 0; i < 3; i++)
        FightTeam::Instance()->ChangeToPlayList(i, heroes->FindRoleInRolelist(std::array{5003, 5010, 5012}[i]), false);
    auto hero = heroes->FindRoleInRolelist(5003);
    // Ties and skin must be set before ownTeam() is called. The data is a snapshot, and what is
    // changed afterwards must not show in it.
    hero->tiesLevel = {10, 10, 10};
    heroes->UpgradeSkin(5003, 5);
    Json data = ownTeam();
    auto before = PVPDataManager::readRival(data, SAVE_KEY_ENUM::pvp1);
    ASSERT_TRUE(before);
    EXPECT_EQ(before->at(0).roleData->SkinLevel, 5);

    // Whoever the player's own heroes are, they change nothing
    for (int i = 1; i < 3; i++) heroes->UpgradeSkin(i == 1 ? 5010 : 5012, 9);
    heroes->UpgradeSkin(5003, 12);
    hero->tiesLevel = {};
    for (int friendly : TiesDataManager::GetTiesInfo(5003)->TiesID) heroes->RoleActivation(friendly, 60, 6);
    EXPECT_EQ(power(*PVPDataManager::readRival(data, SAVE_KEY_ENUM::pvp1)), power(*before));
}

TEST_F(Rivals, DamagedLineUpsBreakNoFight) {
    Json whole = ownTeam();  // a new player's: two places are empty
    auto rival = PVPDataManager::readRival(whole, SAVE_KEY_ENUM::pvp1);
    ASSERT_TRUE(rival);
    // An empty place doesn't stay empty for a fight: the reading puts a stand-by hero there with a
    // level of his own.
    EXPECT_EQ(rival->at(2).roleData->RoleID, 5016);
    EXPECT_EQ(rival->at(2).roleData->Level, 20);
    auto enemy = [&](const char* text) { return PVPDataManager::readRival(Json::parse(text), SAVE_KEY_ENUM::pvp1); };
    // Without a readable team, or with no ids at all, there is no rival. Damage further inside
    // still has to give one that can be fought.
    EXPECT_FALSE(enemy(""));
    EXPECT_FALSE(enemy(R"({"2":{"ids":[]}})"));
    // Here an id is unknown, another is no number, the stars are out of range, the levels are
    // fewer than the ids and the hero's data is plain text.
    auto odd = enemy(R"({"2":{"ids":[77,"x"],"sts":[99,-3],"lvs":[0],"skl":"_x_99_"},"role_data":{"77":"nonsense"}})");
    ASSERT_TRUE(odd);
    for (auto& one : *odd) {
        EXPECT_GT(one.fightAttribute.HP, 0);
        EXPECT_TRUE(one.cardSkill.empty());
    }
    EXPECT_FALSE(ServerJsonArray::Parse("no answer"));
    // The 5 in the list is no object and is dropped, so one entry is left. Level 9 comes down to
    // 4, and the unreadable base gives the line-up 5002, 5004, 5006. The highest int as a score
    // must be cut so far that adding kFirstScore doesn't overflow.
    auto list = ServerJsonArray::Parse(R"({"status":"1","data":{"list":[{"uid":"7","base":"x","level":9,"rank":-2},5],)"
                                       R"("my_info":{"level":-1,"score":2147483647}}})");
    ASSERT_EQ(list->list.size(), 1u);
    EXPECT_EQ(list->list[0].level, 4);
    EXPECT_GT(list->myInfo->score + kFirstScore, 0);
    EXPECT_EQ(list->list[0].pvpData.roleIds, (std::vector{5002, 5004, 5006}));
}

TEST_F(Rivals, ScoresChangeByHowStrongTheOtherIs) {
    // Between equals 22 points are at stake. Beating someone 400 points higher gives 24 more,
    // while a win over someone 300 lower still gives 5. A defeat by someone 400 higher costs 5,
    // and one by someone 100 lower costs 26.
    struct Case {
        bool won;
        int own, other, change;
    };
    for (auto [won, own, other, change] : {Case{true, 0, 0, 22},
                                           {true, 0, 400, 46},
                                           {true, 300, 0, 5},
                                           {false, 0, 0, -22},
                                           {false, 0, 400, -5},
                                           {false, 100, 0, -26}})
        EXPECT_EQ(PVPDataManager::CalculatePVPScore(won, own, other), change) << own << " against " << other;
}
