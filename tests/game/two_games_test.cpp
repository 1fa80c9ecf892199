// Two games on one machine whose players fight each other's teams, and share a guild.
#include "engine/base/files.h"
#include "engine/base/paths.h"
#include "engine/screen/scroll.h"
#include "game/core/player_data_manager.h"
#include "game/flow/play.h"
#include "game/flow/rename.h"
#include "game/guild/members_window.h"
#include "game/pvp/multi_pvp_manager.h"
#include "game/pvp/pvp_data_manager.h"
#include "game/sdk/qkalvora.h"
#include "tests/game/contender.h"

namespace {
// Runs two players in turn in one process. Each has a data folder of his own under home, while the
// publisher option names one folder for both, which is how one finds the other's team and guild.
struct TwoGames : Contender {
    // Initialised before any call of play, since userPath follows the data option that play
    // changes; the destructor needs the first folder to put it back.
    const std::string home = userPath("");

    TwoGames() { setOption("publisher", home + "together"); }
    ~TwoGames() override {
        clearOption("publisher");
        setOption("data", home);
    }
    // The data option has to be set before the device id is written, for userPath leads into that
    // folder. The id has to be there before the restart, so that the game logs in as this player.
    // A second call with the same name goes on with his save.
    void play(const std::string& name, std::array<int, 3> heroes) {
        team = heroes;
        setOption("data", home + name);
        std::filesystem::create_directories(home + name);
        replaceFile(userPath("device-id"), name);
        game.restart();
        game.loadTables();
        enter();
        PlayerDataManager::Instance()->Player.PlayerName = name;
        MultiPVPManager::SavePlayRoleList({team.begin(), team.end()});
    }
    void fightInArena(const std::string& uid) {
        PVPDataManager::SaveEnemyUID(uid);
        open(PVPMainPanel);
        game.play(
            "gone Waitting_Window; tap PVPMainPanel/Ready; until PVPReadyFightPanel; wait .5; gone Waitting_Window");
        press("PVPReadyFightPanel/Fight");
        finishFight();
    }
    void fightInHonourBattle(const std::string& name) {  // "": against anybody
        open(MultiPvp);
        auto look = [&] { game.play("gone Waitting_Window; tap MultiPvp/Ready; until MultiPvpHeroPanel; wait .5"); };
        look();
        auto found = [] { return MultiPVPManager::Instance()->opponent->name; };
        // The opponent is drawn, so the page is opened again until the right one appears. Together
        // with the first look it makes at most 99; an empty name takes whoever came first.
        for (int looks = 1; looks < 99 && !name.empty() && found() != name; looks++) {
            open(MultiPvp);
            look();
        }
        press("MultiPvpHeroPanel/Start");
        finishFight();
    }
    void finishFight() {
        waitForFight();
        // Taken while the fight is on, before it ends and its page is left. heroID doesn't change
        // with the skin.
        for (size_t i = 0; i < 3; i++) opponents[i] = Play::now->opponent->team[i].roleData->heroID();
        endFight(true);
        game.play("until PVPEndPanel; wait .5; tap PVPEndPanel/Leave; gone PVPEndPanel; gone LoadingPanel; wait .5");
    }
    std::array<int, 3> opponents{};  // in the last fight
};
}

TEST_F(TwoGames, FightEachOthersTeams) {
    // Both have 5010 and differ in the other two, so a player's own team can't pass for the
    // opponent's.
    constexpr std::array annsTeam{5003, 5010, 5012}, bobsTeam{5001, 5010, 5016};
    play("Ann", annsTeam);
    const std::string ann = QKalvora::UID();
    fightInArena("0");  // against anybody: so her team becomes known
    fightInHonourBattle("");
    play("Bob", bobsTeam);
    const std::string bob = QKalvora::UID();
    EXPECT_NE(bob, ann);
    fightInArena(ann);
    EXPECT_EQ(opponents, annsTeam);
    fightInHonourBattle("");
    fightInHonourBattle("Ann");
    EXPECT_EQ(opponents, annsTeam);
    play("Ann", annsTeam);
    fightInArena(bob);
    EXPECT_EQ(opponents, bobsTeam);
    fightInHonourBattle("Bob");
    EXPECT_EQ(opponents, bobsTeam);
}

namespace {
struct TwoInAGuild : TwoGames {
    static constexpr std::array kTeam{5003, 5010, 5012};

    TwoInAGuild() { isGuest = false; }
    void visit(const std::string& name) {
        play(name, kTeam);
        // The save, the name and the uploads go out before the guild page opens, so that the other
        // player can find them when his turn comes.
        PlayerDataManager::Instance()->SavePlayerData();
        ReNamePanelManager::tellName();
        waitForUploads();
        open(UnionPanel);
        game.wait(2);
    }
    void go(const char* door) {
        // A window left open by the last step is closed first; tap tells whether there was one.
        if (tap("Close")) game.wait(1);
        press(std::string("UnionPanel/") + door);
        game.wait(2);
    }
    void agree(const std::string& button) {
        press({button.c_str(), "GameWindow/Right"});
        game.wait(2);
    }
    static std::string shown(const char* label) {
        ObjectRef found = findShown(label);
        return found ? found->get<Label>()->text : "";
    }
    static std::string plain(std::string text) {  // who looks is marked by a colour
        while (text.find('<') != text.npos) text.erase(text.find('<'), text.find('>') + 1 - text.find('<'));
        return text;
    }
    static std::string labelled(const Ref<UnionMemberItemInfo>& row, const char* label) {
        return plain(row->object()->below(label)->get<Label>()->text);
    }
    static std::string read(const char* part) {
        std::string all;
        for (auto& label : Object::find(part)->allBelow<Label>()) all += label->text + " ";
        return all;
    }
    std::string members() {
        go("Members");
        // A set sorts the rows, so two players whose lists stand in different order still get the
        // same text.
        std::set<std::string> all;
        for (auto& row : Object::find("UnionMembersManager_Window")->below("Members")->allBelow<UnionMemberItemInfo>())
            all.insert(labelled(row, "name") + " " + labelled(row, "post") + " " + labelled(row, "contribute"));
        std::string text;
        for (auto& one : all) text += one + "\n";
        return text;
    }
    // Walks through the guild's windows and joins what they show into one text, to be compared
    // between players. It ends with the packets window open, which SeeTheSame relies on when it
    // presses a packet right after.
    std::string picture() {
        std::string all = members();
        go("Crest");
        all += read("GameUnionInfo_Window") + "\n";
        go("Shop");
        all += text("UnionShop_Window", "discountTxt");
        press("UnionShop_Window/RankTab");
        game.wait(1);
        all += read("Buyers") + "\n";
        go("Packets");
        return all + read("Givers") + shown("UnionRedPacket_Window/descript") +
               shown("UnionRedPacket_Window/playerName");
    }
};
}

TEST_F(TwoInAGuild, SeeTheSame) {
    visit("Ann");
    give({{1, 20000}});
    press("SearchGameUnionPanel/Create");
    game.wait(1);
    findShown("UnionName")->get<InputField>()->set("晚风");
    press("CreateUnion_Window/Found");
    game.play("until UnionPanel; wait 3");
    const std::string guild = text("UnionPanel", "UnionNameTxt");

    visit("Bob");
    findShown("InputFieldIDName")->get<InputField>()->set(guild);
    press("SearchGameUnionPanel/Search");
    game.wait(1);
    press("Unions/Join");
    game.wait(1);

    visit("Ann");
    go("Members");
    press("UnionMembersManager_Window/RequestsTab");
    game.wait(1);
    EXPECT_EQ(shown("Requests/Name"), "Bob");
    press("Requests/Approve");
    game.wait(1);
    go("Members");
    agree("UnionMembersManager_Window/Button1");
    go("Tasks");
    auto tasks = Object::find("DailyTasks")->get<RecyclingList>();
    for (const char* button : {"Go", "Take"}) {
        // Row 5 has to be in view before it is tapped, so the list jumps to it in each round.
        tasks->jumpTo(5);
        game.wait(.4f);
        tapAt(middleOf(tasks->row(5)->below(button)));
        game.frames(3);
    }
    closeRewards();
    go("Shop");
    agree("UnionShop_Window/purchaseGo");
    closeRewards();
    service.call("paid", 1000);  // brings the guild red packets of all kinds
    game.wait(310);
    const std::string annsPicture = picture();
    // Some parts cross the seams of the joined text: 95% ends the discount and 1 Ann 1 begins the
    // buyers, with nothing between them. The packet's text runs into the giver's name likewise.
    for (const char* part : {"Ann 会长 40", "Bob 副会长 0", "公会资金 120", "公会价 95%1 Ann 1", "会长心疼红包Ann"})
        EXPECT_NE(annsPicture.find(part), annsPicture.npos) << part << " in " << annsPicture;

    visit("Bob");
    EXPECT_EQ(picture(), annsPicture);
    const int purse = held(1);
    press("UnionRedPacket_Window/descript");
    game.wait(2);
    EXPECT_EQ(held(1), purse + 40);
    EXPECT_EQ(shown("Grabbers/name"), "Bob");
    press("GrabRedEnvelopes_Window/Close");
    game.wait(1);
    go("Members");
    agree("UnionMembersManager_Window/Leave");
    game.wait(3);
    EXPECT_TRUE(opened(MainPanel));

    visit("Ann");
    EXPECT_EQ(text("UnionPanel", "UnionNameTxt"), "晚风");
    press("NameUpdatewindowObj/Button");  // she is told that the name was approved
    EXPECT_EQ(members(), "Ann 会长 40\n");
}
