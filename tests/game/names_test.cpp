/*
 * Follows names through the word filter, the display of other people's names and the outside
 * review of a player's or guild's name. The review tests replace the SDK by scripted answers:
 * fetch() brings in verdicts, confirm() prepares the reply to their deletion, and
 * DelateSensitivityCheck() settles them. Diamonds and saved flags then show what a verdict did.
 * Answers arrive some frames later, so the tests let the game run before they look.
 */
#include "engine/base/bridge.h"
#include "engine/base/text.h"
#include "game/chat/filter_sensitive_words.h"
#include "game/core/player_data_manager.h"
#include "game/core/player_prefs.h"
#include "game/flow/rename.h"
#include "game/guild/union_records.h"
#include "game/items/items_manager.h"
#include "game/pvp/rivals.h"
#include "game/sdk/qkalvora.h"
#include "game/sdk/sensitivity_check_data_manager.h"
#include "tests/game/online_game.h"

using Names = GameTest;

TEST_F(Names, ForbiddenWordsAreFoundAndMaskedInTheOrderOfTheList) {
    EXPECT_FALSE(FilterSensitiveWords::isSensitiveWords("ab"));  // no list yet
    FilterSensitiveWords::Initialize("ab\r\nabc\r\n\r\n星甲\n");
    // "ab" comes first in the list, so "abc" loses its first two letters and no longer matches:
    // x**cx. Stars count characters, not bytes, and case matters. The blank line in the list must
    // not become a word, or it would match everywhere.
    const std::pair<const char*, const char*> cases[] = {{"xabcx", "x**cx"}, {"abab", "****"}, {"xABx", "xABx"},
                                                         {"大星甲", "大**"}, {"大星", "大星"}, {"", ""}};
    for (auto [text, masked] : cases) {
        EXPECT_EQ(FilterSensitiveWords::CheckSensitiveWords(text), masked);
        EXPECT_EQ(FilterSensitiveWords::isSensitiveWords(text), std::string(text) != masked) << text;
    }
    // Replaces the old list. With the longer word first, "abc" is masked whole.
    FilterSensitiveWords::Initialize("abc\nab");
    EXPECT_EQ(FilterSensitiveWords::CheckSensitiveWords("xabcx"), "x***x");
}

TEST_F(Names, OfOthersAreNeverMarkup) {
    constexpr const char* kReply = R"({"status":1,"data":{0}})";
    const std::string person = R"({"uid":"7","nickname":"{0}","name":"{0}","level":1,"fighting":2,"base":"{0}+icon"})";
    // The same markup goes into nickname, name and base, so whichever of them a parser reads, it
    // meets the tag.
    const std::string loud = fillIn(person, "<size=99>Ann</size>");
    const UserData rival = UserData::Parse(Json::parse(loud));
    for (const std::string& name :
         {rival.name(), rival.baseData.PlayerName,
          UnionApplyInfoList::Parse(fillIn(kReply, "[" + loud + "]")).applyInfos.at(0).name,
          GetRedPackJson::Parse(fillIn(kReply, loud)).ranks.at(0).name, Dynamicmsg::Parse("1-<size=99>Ann</size>")})
        EXPECT_TRUE(name.find("Ann") != name.npos && name.find("<size") == name.npos) << name;
}

// Scripts the publisher's side of the name review, so that a test decides which verdicts and
// confirmations the game receives.
struct NameReview : GameTest {
    AndroidClass script{"com.vantorix.publisher.Script"};
    SensitivityCheckDataManager& names = *SensitivityCheckDataManager::Instance();
    int diamonds() { return ItemsManager::Instances()->GetItems(1); }
    // The answer must be in place before the state is asked for; the frames give it time to
    // arrive. entries is a whole JSON array.
    void fetch(const std::string& entries) {
        script.call("answer", "getSensitivityResult", R"({"status":1,"data":)" + entries + "}");
        names.GetSensitivityCheckState();
        game.frames(3);
    }
    void confirm(const char* status = R"({"status":"1"})") {
        script.call("answer", "delSensitivity", std::string(status));
    }
};

TEST_F(NameReview, ARefusedNameGivesBackWhatItCostAndOnlyOnce) {
    MPlayerPrefs::SetInt("changNameNum", 1);
    // 1 marks a name as waiting for its verdict; settling it sets the flag to 0.
    MPlayerPrefs::SetInt("NameSensitivityCheckData", 1);
    int before = diamonds();
    fetch(
        R"([{"content":"星尘","is_sensitivity":1,"type":1},{"content":"星尘","is_sensitivity":1,"msg":"","type":1}])");
    // The first entry lacks "msg" and is dropped, although it is the same verdict.
    EXPECT_EQ(names.sensitivityCheckResultItems.size(), 1u);  // the first is no whole entry
    confirm(R"({"status":0})"), confirm();
    names.DelateSensitivityCheck(SensitivityCheckType::用户昵称);
    names.DelateSensitivityCheck(SensitivityCheckType::用户昵称);
    game.frames(3);
    // Two calls, but the price of 200 comes back a single time.
    EXPECT_EQ(diamonds(), before + 200);
    EXPECT_EQ(MPlayerPrefs::GetInt("NameSensitivityCheckData"), 0);
    EXPECT_TRUE(names.sensitivityCheckResultItems.empty());

    // The same verdict comes again, but the flag is already 0, so the diamonds stay at 200 more
    // than before.
    fetch(R"([{"content":"星尘","is_sensitivity":1,"msg":"","type":1}])");  // it wasn't acknowledged yet
    names.DelateSensitivityCheck(SensitivityCheckType::用户昵称);
    EXPECT_EQ(diamonds(), before + 200);
    EXPECT_TRUE(OpenRequests::IsOpen("nickname"));
    game.wait(62);
    EXPECT_FALSE(OpenRequests::IsOpen("nickname"));
}

TEST_F(NameReview, AVerdictBeforeWhichTheGameEndsIsToldAtTheNextStart) {
    MPlayerPrefs::SetInt("NameSensitivityCheckData", 1);
    fetch(R"([{"content":"星尘","is_sensitivity":1,"msg":"","type":1}])");
    // No frame runs between this and the restart, so the player can't have been told yet. The
    // first start shows the window, the second no longer does.
    names.DelateSensitivityCheck(SensitivityCheckType::用户昵称);
    for (bool isTold : {true, false}) {
        game.restart();
        game.loadTables();
        UIManagerBase::Instances()->OpenPanel(PanelName::MainPanel);
        game.wait(4);
        EXPECT_EQ(bool(findShown("NameUpdatewindowObj")), isTold);
    }
}

TEST_F(NameReview, OthersKnowWhoCameWithACloudArchive) {
    logIn(true);
    PlayerDataManager::Instance()->SavePlayerName("星尘旅人");
    MPlayerPrefs::SetInt("changNameNum", 2);  // he had chosen it himself
    ReNamePanelManager::tellName();
    game.frames(3);
    EXPECT_EQ(QKalvora::NickName(), "星尘旅人");
}

TEST_F(NameReview, EveryQuestionIsAnsweredOnce) {
    std::string heard;
    auto ask = [&] {
        SensitivityAPI::modifyNickName("星尘", Action<bool>([&](bool accepted) { heard += accepted ? "+" : "-"; }));
        // Longer than the game waits for a reply, so even a question without an answer is settled
        // by the end. A callback called twice would leave an extra sign in heard.
        game.wait(32);
    };
    script.call("ignore", "modifyNickName");
    ask();
    EXPECT_EQ(heard, "-");
    // A slow answer, after 20 seconds, still counts.
    script.call("answer", "modifyNickName", R"({"status":1})", 20.f);
    ask();
    EXPECT_EQ(heard, "-+");
    // An exception from the bridge has to reach the caller as a refusal.
    BridgeClass broken("com.kalv.sdk.sensitivity.SensitivityAPI",
                       {{"modifyNickName", [](std::string, std::string) { throw BridgeError("no"); }}});
    ask();
    EXPECT_EQ(heard, "-+-");
}

TEST_F(NameReview, AnAcceptedNameIsThePlayersAndATakenGuildNameIsPaidBack) {
    MPlayerPrefs::SetInt("UnionSensitivityCheckData", 1);
    int before = diamonds();
    fetch(
        R"([{"content":"星尘","is_sensitivity":"0","msg":"","type":"1"},{"content":"甲","is_sensitivity":2,"msg":"","type":2}])");
    EXPECT_EQ(names.CheckIsExamine(SensitivityCheckType::公会名称), 2);
    // 2 means undecided, so this call must change nothing; the exact sum at the end would reveal a
    // refund paid too early.
    names.DelateSensitivityCheck(SensitivityCheckType::公会名称);  // still under review
    confirm();
    names.DelateSensitivityCheck(SensitivityCheckType::用户昵称);
    game.frames(3);
    EXPECT_EQ(PlayerDataManager::Instance()->Player.PlayerName, "星尘");

    // The review accepts the name with 0, but the game's own status 4003 says that it can't be
    // had, so the 1000 diamonds come back.
    fetch(R"([{"content":"甲","is_sensitivity":0,"msg":"","type":2,"game_res":{"status":4003}}])");
    confirm();
    names.DelateSensitivityCheck(SensitivityCheckType::公会名称);
    game.frames(3);
    EXPECT_EQ(diamonds(), before + 1000);
    EXPECT_EQ(MPlayerPrefs::GetInt("UnionSensitivityCheckData"), 0);
}
