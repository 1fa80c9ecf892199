// Four weeks of one player among the others. What must come out is worked out here, from what his pages showed him.
#include "engine/base/json.h"
#include "engine/base/text.h"
#include "engine/screen/scroll.h"
#include "game/pvp/multi_pvp_manager.h"
#include "game/sdk/qkalvora.h"
#include "tests/game/contender.h"

namespace {
// Plays four weeks of duels and team battles and keeps its own books on score, tier, victories and
// expected letters beside those of the service. Each duel reads the opponent's score from the
// page, works out the change and compares it with what is shown before and after the fight. On
// Sunday the boards are checked first, then the week is ended and the letters are read. The books
// run on from week to week, so a mistake in one week shows in the later ones too.
struct ArenaWeeks : Contender {
    static constexpr const char* kTiers[]{"青铜", "白银", "黄金", "白金", "钻石"};
    int score = 1900, tier = 1, wins = 0, fights = 0, streak = 0;
    std::vector<std::string> letters;

    static std::string label(const char* panel, const char* part, const char* name) {
        return Object::find(panel)->below(part)->below(name)->get<Label>()->text;
    }
    // Commas between digits are skipped and the first other sign after a digit ends the number:
    // "1,234 (5%)" gives 1234. A text without digits gives 0.
    static int number(const std::string& text) {  // the first one in it
        std::string digits;
        for (char c : text)
            if (isdigit(c)) digits += c;
            else if (c != ',' && !digits.empty()) break;
        return readInt(digits, 0);
    }
    static std::string standing(const char* name) { return label("PVPMainPanel", "MyCurrRankInfo", name); }
    void openArena() {
        open(PVPMainPanel);
        game.play("gone Waitting_Window");
    }

    void duel(bool isWon) {
        SCOPED_TRACE("duel " + textOf(fights) + textOf(isWon));
        openArena();
        press("PVPMainPanel/Ready");
        game.play("until PVPReadyFightPanel; wait .5; gone Waitting_Window");
        const int ahead = number(label("PVPReadyFightPanel", "EnemyInfo", "Score")) - score;
        EXPECT_EQ(label("PVPReadyFightPanel", "MyInfo", "Score"), "积分 " + textOf(score));
        // Against an opponent 28 points ahead a victory brings (308 + 28) / 14 = 24 and a defeat
        // costs (308 - 28) / 14 = 20. At 400 ahead the limits hold: 46 and 5.
        int change = isWon ? std::clamp((308 + ahead) / 14, 5, 46) : -std::clamp((308 - ahead) / 14, 5, 26);
        EXPECT_EQ(text("PVPReadyFightPanel", isWon ? "WinScore" : "FailScore"), (isWon ? "+" : "") + textOf(change));
        press("PVPReadyFightPanel/Fight");
        waitForFight();
        endFight(isWon);
        game.play("until PVPEndPanel; wait .5");
        fights++;
        wins += isWon;
        streak = isWon ? streak + 1 : 0;
        // Added only after the preview was compared, because the page announces the change without
        // it. The first victory adds 0, the third 2, the eleventh and later ones 10; a defeat has
        // set the streak to 0.
        change += std::clamp(streak - 1, 0, 10);  // each victory in a row brings one point more
        score += change;
        EXPECT_EQ(text("PVPEndPanel", "TotalScore"), fillIn("{0}({1}{2})", score, isWon ? "+" : "", change));
        game.play("tap PVPEndPanel/Leave; until PVPMainPanel; gone LoadingPanel");
    }
    void honourBattle(bool isWon) {
        SCOPED_TRACE("honour " + textOf(isWon));
        MultiPVPManager::SavePlayRoleList({team.begin(), team.end()});
        open(MultiPvp);
        game.play(
            "gone Waitting_Window; tap MultiPvp/Ready; until MultiPvpHeroPanel; wait .5; tap MultiPvpHeroPanel/Start");
        waitForFight();
        endFight(isWon);
        game.play("until PVPEndPanel; wait 2; tap PVPEndPanel/Leave; until MultiPvp; gone LoadingPanel");
    }

    // The week ends while he looks at the page.
    void endWeek(DateTime sunday) {
        // One row for each tier, from the lowest up. The columns are for first place, places 2 to
        // 10, 11 to 50, and the rest.
        constexpr int kAwards[][4]{{1000, 500, 250, 20},
                                   {1500, 750, 300, 50},
                                   {2000, 1000, 500, 80},
                                   {2500, 1250, 600, 120},
                                   {3500, 1750, 875, 150}};
        goTo(sunday + TimeSpan::ofSeconds(22 * 3600 + 50 * 60));
        openArena();
        EXPECT_EQ(standing("Score"), textOf(score) + "分");
        EXPECT_EQ(standing("WinRate"), fillIn("{0}胜{1}败", wins, fights - wins));
        EXPECT_EQ(standing("WinningStreak"), textOf(streak) + "次");
        const std::string place = standing("Rank");
        const int rank = number(place);
        const float percent = readFloat(split(split(place, "(").at(1), "%").at(0), 0);
        // The page doesn't tell how many take part, so it is worked out from place and percentage:
        // place 12 at 6% means 200 members and a fifth of 40. A percentage of 0 couldn't be used
        // here.
        const int members = int(std::lround(float(rank) * 100 / percent)), fifth = members / 5;
        const int award = kAwards[tier][rank == 1 ? 0 : rank <= 10 ? 1 : rank <= 50 ? 2 : 3];
        letters.push_back("1_1_" + textOf(award));

        goTo(sunday + TimeSpan::ofDays(1));
        game.play("gone Waitting_Window");
        // The past week is compared with the old tier, so these checks have to come before the
        // tier is moved.
        EXPECT_EQ(text("PVPMainPanel", "lastTypeText"), kTiers[tier]);
        EXPECT_EQ(text("PVPMainPanel", "lastRankText"), textOf(rank) + "名");
        EXPECT_EQ(text("PVPMainPanel", "lastScoreText"), textOf(score) + "分");
        EXPECT_EQ(text("PVPMainPanel", "diamondNumText"), textOf(award));
        // Among 200 members, places 1 to 40 rise and 161 to 200 fall, but not beyond the highest
        // or lowest tier.
        if (rank <= fifth) tier = std::min(tier + 1, 4);
        else if (rank > members - fifth) tier = std::max(tier - 1, 0);
        EXPECT_EQ(standing("RankDescrib"), kTiers[tier]) << rank << " of " << members;
    }
    void readLetters() {
        // Filled by the reply, so it must outlive the wait below. All letters so far are compared,
        // in order, which also shows an old one that is lost or sent twice.
        std::vector<std::string> came;
        QKalvora::getMailList(Action<std::string>([&](const std::string& reply) {
            for (auto& mail : Json::parse(reply)["data"]["mail"].items())
                if (mail["title"].text().starts_with("竞技场"))
                    came.push_back(Json::parse(mail["value"].text())["data"][0].text());
        }));
        game.wait(1);
        EXPECT_EQ(came, letters);
    }

    // His own line on each board, and whether it stands where the others' lines say
    void checkBoard(const char* banner, const char* kind, int value) {
        SCOPED_TRACE(std::string(banner) + kind);
        press({banner, kind});
        game.play("wait .5; gone Waitting_Window");
        const std::string place = label("RankManagerPanel_Window", "myInfo", "rank");
        EXPECT_EQ(number(label("RankManagerPanel_Window", "myInfo", "rankScore")), value);
        auto list = Object::find("RankManagerPanel_Window")->below("Players")->get<RecyclingList>();
        int better = 0, equal = 0;  // himself among them
        for (int i = 0; i < 50; i++) {
            // The list keeps rows just for what is in view, so each place is scrolled to and given
            // two frames before it is read. A missing row counts as -1, behind him.
            list->jumpTo(i);
            game.frames(2);
            ObjectRef row = list->row(i);
            const int other = row ? number(row->below("rankScore")->get<Label>()->text) : -1;
            better += other > value;
            equal += other == value;
        }
        // Equal values may stand in any order: with 3 better and 2 equal, himself included, he may
        // be 4th or 5th. With 50 better ones he isn't listed.
        if (better >= 50) EXPECT_EQ(place, "未上榜");
        else EXPECT_TRUE(number(place) > better && number(place) <= better + equal) << place << " after " << better;
    }
};
}

TEST_F(ArenaWeeks, BringWhatTheRulesSay) {
    // The service keeps the score without the 1000 that the pages add, so 1900 is handed over as
    // 900.
    service.call("arena", score - 1000, tier);
    give({{1, 5000}});
    constexpr int spent = 700;
    int strongest = 0;
    for (int id : team) strongest = std::max(strongest, hero(id)->CurrentPower());
    const DateTime monday{2024, 3, 11, 12};
    const std::vector<std::vector<bool>> weeks{
        {true, true, true, false}, {true, true, true, true, true}, {false, false}, {true, false, true}};
    for (size_t week = 0; week < weeks.size(); week++) {
        SCOPED_TRACE(week);
        const DateTime begin = monday + TimeSpan::ofDays(7 * int(week));
        goTo(begin);
        for (bool isWon : weeks[week]) duel(isWon);
        goTo(begin + TimeSpan::ofDays(5));
        for (bool isWon : {true, true}) honourBattle(isWon);
        goTo(begin + TimeSpan::ofDays(6));
        for (bool isWon : {true, false}) honourBattle(isWon);  // who has fallen doesn't fight again
        items->UseItem(AllItems::钻石, spent, {}, {}, QPayReason::购买物品, 100001, 1);
        // Has to come before the boards are opened, or they would lack this week's diamonds.
        open(PvpSelectPanel);  // tells what he holds, and has spent in this week
        open(RankManagerPanel_Window);
        game.play("wait .5; gone Waitting_Window");
        checkBoard("Banner0", "Kind0", score);
        // Two victories on Saturday and one on Sunday. It is 3 in each week, so the count must
        // begin anew every Monday.
        checkBoard("Banner0", "Kind1", 3);
        checkBoard("Banner1", "Kind0", FightTeam::Instance()->GetTotalPower());
        checkBoard("Banner1", "Kind1", strongest);
        // Falls from 4300 in the first week to 2200 in the fourth. The awards in the letters
        // aren't part of it, while the spending on the next board is the week's own 700.
        checkBoard("Banner2", "Kind0", 5000 - spent * int(week + 1));
        checkBoard("Banner2", "Kind1", spent);
        ui()->HidePanel(RankManagerPanel_Window);
        endWeek((begin + TimeSpan::ofDays(6)).midnight());
        readLetters();
    }
}
