// The legends' chains of missions, played from the first to the last.
#include "game/cards_skins/card_data_manager.h"
#include "game/core/panel_name.h"
#include "game/core/player_data_manager.h"
#include "game/core/player_prefs.h"
#include "game/gear/equipment_data_manager.h"
#include "game/gear/kyvex_data_manager.h"
#include "game/gear/rune_data_manager.h"
#include "game/heroes/fight_team.h"
#include "game/legends/epic_mission_manager.h"
#include "game/legends/jihan_legend_data_manager.h"
#include "game/legends/legend_data.h"
#include "game/sdk/server_save_manager.h"
#include "game/shop_events/summons.h"
#include "game/stages/map_data_manager.h"
#include "game/stages/victories.h"
#include "game/stages/won_stages.h"
#include "tests/game/page_fixture.h"

namespace {
// Plays missions through the same managers and buttons that the game uses. finish() drives a
// chain: it opens the page, lets work() do what the current mission asks until the chain counts it
// as met, and then claims the reward. work() hands victories on to win().
struct Missions : PageTest {
    using enum PanelName;
    // The chains are reached through const references, yet progress() gives a reference that can
    // be written, and the tests use it to jump to a place in a chain.
    const MissionChain& falcon = EpicMissionManager::chain;
    const MissionChain& dawn = JihanEpicMissionDataManager::chain;
    // Both saves joined by one space, which a test later uses to cut out the second half.
    static std::string saved() { return MPlayerPrefs::GetString("fhmymlwh") + " " + MPlayerPrefs::GetString("zapz"); }

    // Reports a victory by the route that belongs to the mission's condition, since not every kind
    // of fight tells the missions in the same way.
    static void win(const EpicMissionInfo& mission) {
        using enum EPIC_MISSION_CONDITION_TYPE;
        static const std::map<EPIC_MISSION_CONDITION_TYPE, FROMTYPE> fights{{宇宙监狱, FROMTYPE::监狱},
                                                                            {能量塔, FROMTYPE::能量塔},
                                                                            {暄铖靖, FROMTYPE::暄铖靖挑战},
                                                                            {通关剧情关卡, FROMTYPE::普通副本}};
        const auto asked = EPIC_MISSION_CONDITION_TYPE(mission.ArerType);
        constexpr int kYesterday = 1312;
        // A mission whose first MapID is 0 names no stage, but the calls below need one, so a
        // fixed stage is put in its place.
        const int stage = mission.MapID[0] ? mission.MapID[0] : kYesterday;
        if (asked == 蔚暝璎昙) tellStageWon(FROMTYPE::警备队, 400);
        else if (asked == 通关骥晗传奇剧情) {
            // The play has to be filled in before the victory, which is reported from it.
            Play::now = Play{.kind = FROMTYPE::骥晗, .stage = stage};
            VictoryOf::now().won(Play::now);
        } else if (auto fight = fights.find(asked); fight != fights.end()) tellStageWon(fight->second, stage);
        else tellMissions(EPIC_MISSION_TYPE::通关, mission.ArerType, stage);
    }
    // Does nothing for a hero who already has the stars. Otherwise he is raised one star at a
    // time, so each step passes through QualityUp as it would in play.
    void gainStars(int id, int stars) {
        if (!hero(id)->isOwn) heroes->RoleActivation(id, 1, 1);
        while (hero(id)->Quality < stars) heroes->QualityUp(*hero(id));
    }
    // The rows must contain one of this quality, because the found row is dereferenced at once.
    static int ofQuality(const auto& rows, int quality) {
        return (*std::ranges::find(rows, quality, [](auto& row) { return row->Quality; }))->ID;
    }
    // Something that a mission asks for, done once.
    void work(const EpicMissionInfo& mission) {
        auto tables = DataManager::Instance();
        switch (EPIC_MISSION_TYPE(mission.Type)) {
            case EPIC_MISSION_TYPE::通关: return win(mission);
            // The items are handed over by the button of the mission's page, so that page must be
            // open already; finish() sees to that.
            case EPIC_MISSION_TYPE::消耗: give({{mission.ItemId, mission.ItemCount}}); return press("startButton");
            case EPIC_MISSION_TYPE::装备升级: {
                // Made one level below the goal, so that a single upgrade lands exactly on it: for
                // level 5 the piece starts at 4.
                auto piece = EquipmentDataManager::CreateEquipment(6001, mission.EquipmentLv - 1, false);
                return EquipmentDataManager::Instance()->EquipmentLevleUp(piece);
            }
            case EPIC_MISSION_TYPE::角色升星: return gainStars(mission.RoleId, mission.RoleStar);
            case EPIC_MISSION_TYPE::收集源晶:
                return RuneDataManager::Instance()->AddToPackage(
                    RuneDataManager::CreateRune(ofQuality(tables->Runes, mission.RuneColor), 1));
            case EPIC_MISSION_TYPE::收集卡牌:
                return CardDataManager::Instance()->AddCardToPackage(
                    CardDataManager::CreateCard(DataManager::Cards.get()[0]->id, mission.CardStar, false));
            case EPIC_MISSION_TYPE::收集变身器:
                return KyvexDataManager::Instance()->Add(
                    KyvexDataManager::CreateKyvexSpecified(tables->Kyvexs[0]->ID, mission.KyvexStar, false));
            case EPIC_MISSION_TYPE::使用光之石: {
                // Any GiftTime1 but 0 chooses the One box. The stone that fits the chosen box is
                // given first, as the summons has to be paid for.
                const int box = mission.GiftTime1 ? AllChectManager::One : AllChectManager::ShiningOne;
                give({{int(AllChectManager::stoneOf(box)), 1}});
                AllChectManager::Summon(box);
                return;
            }
        }
    }
    // Goes on until the chain says Finished. A failing ASSERT only leaves this function, not the
    // test that called it.
    void finish(const MissionChain& chain, PanelName page) {
        for (int days = 0; chain.progress().state != EpicMissionSaveData::Finished; days++) {
            const int place = chain.progress().ID;
            // Fetched before the reward is claimed, because afterwards current() belongs to the
            // next mission while the messages below still speak of this one.
            const auto mission = chain.current();
            // Keeps a chain that is stuck on one mission from looping forever.
            ASSERT_LT(days, 50) << "it doesn't get on from " << mission->Name;
            open(page);
            // At most 20 steps, and none after the mission is met, so a mission that cannot be met
            // shows up in the ASSERT that follows.
            for (int i = 0; i < 20 && chain.progress().state == EpicMissionSaveData::InProgress; i++) work(*mission);
            ASSERT_EQ(chain.progress().state, EpicMissionSaveData::Met) << mission->Name;
            // Happens at places 5, 11, 17 and so on. The mission is met but unclaimed there, and
            // exactly that state has to survive the restart.
            if (place % 6 == 5) {  // he goes to bed before he has his reward
                const std::string before = saved();
                restart();
                ASSERT_EQ(saved(), before);
            }
            open(page);
            const std::array had{held(mission->RewardItem),
                                 hero(chain.kind.hero)->Level + hero(chain.kind.hero)->Quality};
            press("getAwardButton");
            const std::array has{held(mission->RewardItem),
                                 hero(chain.kind.hero)->Level + hero(chain.kind.hero)->Quality};
            // Arrays compare from the left: more of the reward item is enough, and with equal
            // items the sum of level and stars decides. {0, 2} to {0, 3} passes, for a reward that
            // improves the hero instead of bringing an item.
            EXPECT_GT(has, had) << mission->Name << " has to bring something";
            // The chain has moved on by now, so a second claim finds nothing to give.
            EXPECT_TRUE(chain.claim().empty()) << "and only once";
            closeRewards();
        }
    }
};
}

TEST_F(Missions, CanAllBeDone) {
    PlayerDataManager::Instance()->Player.Level = 30;
    // finish() restarts the game on the way, so the level has to be in the save and not only in
    // memory.
    PlayerDataManager::Instance()->SavePlayerData();
    heroes->RoleActivation(5036, 1, 1);
    heroes->RoleActivation(5050, 1, 1);
    finish(falcon, SunzhuohongMainPanel);
    finish(dawn, JihanEpicMissionPanel);
    const std::string end = saved();
    restart();
    EXPECT_EQ(saved(), end);
    for (auto [page, id] : {std::pair(SunzhuohongMainPanel, 5036), std::pair(JihanEpicMissionPanel, 5050)}) {
        // The rewards alone have taken both heroes from level 1 with one star to level 60 with
        // six.
        EXPECT_EQ(std::pair(hero(id)->Level, hero(id)->Quality), std::pair(60, 6));
        open(page);
        EXPECT_TRUE(findShown(enumName(page) + "/completePanel"));
    }
    EXPECT_EQ(game.errors, std::vector<std::string>());
}

TEST_F(Missions, LeadToWhereTheyAreDone) {
    struct {
        const MissionChain& chain;
        int place;
        PanelName leads;
    } missions[] = {{falcon, 0, WPrisonPanel},
                    {falcon, 1, EquipmentPanel},
                    {falcon, 2, BlessPanel},
                    {falcon, 3, SpecialEquipmentPanel},
                    {falcon, 4, ScienceTechnologyPanel},
                    {falcon, 5, PvpSelectPanel},
                    {falcon, 6, SparkSelectPanel},
                    {falcon, 7, BossSelectPanel},
                    {falcon, 8, WSweepPanel},
                    {falcon, 10, TeamPanel},
                    {dawn, 0, TollgatePanel},
                    {dawn, 4, WPlasmaTowerPanel},
                    {dawn, 8, JihanLegendFightPanel},
                    {dawn, 14, WShopPanel}};
    auto start = [this](const MissionChain& chain, int place) {
        // Giving only the place leaves the state at 0, which is InProgress, so the start button is
        // the one that leads on.
        chain.progress() = {place};
        open(chain.kind.page);
        if (findShown("AchievementWindow")) press("AchievementWindow/Fine");  // told on the way through the town
        press("startButton");
        game.wait(.5f);
    };
    // Tried before any stage is won: the button then has to leave him on the page instead of
    // opening the prison.
    start(falcon, 0);
    EXPECT_TRUE(opened(SunzhuohongMainPanel)) << "he can't go there yet";
    pressKey("escape");
    // From here on the places are open to him: the stages up to 54 count as won, and three heroes
    // of level 10 fill the team.
    PlayerDataManager::Instance()->setCurrentMaxLevel(54, TOLLGATE_MODE::普通);
    for (int slot : {0, 1, 2}) {
        heroes->RoleActivation(5001 + slot, 10, 1);
        FightTeam::Instance()->ChangeToPlayList(slot, hero(5001 + slot), false);
    }
    for (auto& [chain, place, leads] : missions) {
        start(chain, place);
        EXPECT_TRUE(opened(leads)) << chain.current()->Name;
        game.wait(1.2f);
    }
}

TEST_F(Missions, CountWhoWearsASkinAndWhatStopsAtTheRightLevel) {
    // The hero is raised while he wears a skin, and the mission must still recognise him as 5009.
    falcon.progress() = {10};  // two stars for 5009
    heroes->RoleActivation(5009, 1, 1);
    heroes->BuySkin(*hero(5009), 1);
    heroes->ChangeSkin(*hero(5009), 1);
    heroes->QualityUp(*hero(5009));
    EXPECT_EQ(falcon.progress().state, EpicMissionSaveData::Met);

    PlayerDataManager::Instance()->Player.Level = 30;
    falcon.progress() = {1};  // equipment of level 5
    dawn.progress() = {1};    // of level 6, and not a step further
    for (int level : {4, 5, 6, 7}) {
        auto piece = EquipmentDataManager::CreateEquipment(6001, level - 1, false);
        // Put back in every round, since the state would otherwise stay Met after level 6 and hide
        // that level 7 doesn't count. The other chain isn't put back: from level 5 on it stays
        // Met.
        dawn.progress().state = EpicMissionSaveData::InProgress;
        EquipmentDataManager::Instance()->EquipmentLevleUp(piece);
        // The comparison gives 0 or 1, the values of InProgress and Met.
        EXPECT_EQ(falcon.progress().state, int(level >= 5));
        EXPECT_EQ(dawn.progress().state, int(level == 6));
    }
}

TEST_F(Missions, GoOnWithAHeroWhoHasAllStars) {
    heroes->RoleActivation(5036, 1, 6);
    // The reward can't raise him above six stars, but claiming it must still move the chain from
    // place 3 to 4.
    falcon.progress() = {3, EpicMissionSaveData::Met};  // it brings a star
    falcon.claim();
    EXPECT_EQ(falcon.progress().ID, 4);
}

TEST_F(Missions, AnotherSaveHasItsOwn) {
    JihanLegendDataManager::SetRemainNum(2);
    JihanLegendDataManager::ReduceBossRemainTime();
    EXPECT_EQ(JihanLegendDataManager::GetRemainNum(), 3);
    MPlayerPrefs::SetString("zapz", "1,60,1,3,1,3,2");
    MPlayerPrefs::SetString("fhmymlwh", "12_0_1_6_2");
    // Makes the managers take up the strings just written instead of keeping what they had in
    // memory.
    ServerSaveManager::ResetData();
    // In "zapz" the first number is the remaining count, the second the mission and the last the
    // boss's remaining times: 1, 60 and 2.
    EXPECT_EQ(JihanLegendDataManager::GetRemainNum(), 1);
    EXPECT_EQ(JihanLegendDataManager::GetBossRemianTime(), 2);
    EXPECT_EQ(JihanLegendDataManager::GetCurMissionID(), 60);
    EXPECT_EQ(falcon.progress().ID, 12);
    JihanLegendDataManager::ClearData();
    // Clearing sets the first and the last number back to 5 but keeps mission 60. The cut at the
    // space leaves out the other chain's save, and the expected text therefore starts with that
    // space.
    EXPECT_EQ(saved().substr(saved().find(' ')), " 5,60,1,3,2,60,5");
}

TEST_F(Missions, GoOnAfterADamagedSave) {
    MPlayerPrefs::SetString("fhmymlwh", "3_9_-50_1_5");  // a state that there isn't
    MPlayerPrefs::SetString("zapz", "900,60,0,900,1,3,-9");
    ServerSaveManager::ResetData();
    // Place 3 with the unknown state 9 is left behind: the chain goes on at place 4, in progress
    // and with nothing counted.
    EXPECT_EQ(std::pair(falcon.progress().ID, falcon.progress().state), std::pair(4, 0));
    EXPECT_EQ(falcon.progress().missonCount, 0);
    // Numbers out of range are brought to the nearest limit: the count of 900 to the mission's
    // total, the remaining 900 to 5, and -9 to 0.
    EXPECT_EQ(dawn.progress().missonCount, MissionChain::GetTotalMissionCount(*dawn.current()));
    EXPECT_EQ(JihanLegendDataManager::GetRemainNum(), 5);
    EXPECT_EQ(JihanLegendDataManager::GetBossRemianTime(), 0);
}

TEST_F(Missions, LegendsOpenWithTheirHeroes) {
    // Opens the selection anew for each question, so that the answer reflects the heroes and the
    // level of that moment.
    auto isOpen = [this](int legend) {
        open(LegendMissionSelect);
        press("Legend" + std::to_string(legend));
        return bool(findShown("enterMissionButton"));
    };
    EXPECT_FALSE(isOpen(1));
    heroes->RoleActivation(5036, 1, 1);
    EXPECT_TRUE(isOpen(1));
    press("enterMissionButton");
    EXPECT_TRUE(opened(SunzhuohongMainPanel));
    PlayerDataManager::Instance()->Player.Level = 14;
    EXPECT_FALSE(isOpen(2));
    PlayerDataManager::Instance()->Player.Level = 15;
    EXPECT_TRUE(isOpen(2)) << "this one doesn't wait for its hero";
}
