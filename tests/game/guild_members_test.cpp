// What members of a guild do about each other, and what its leaders set.
#include <sstream>

#include "engine/base/bridge.h"
#include "engine/base/text.h"
#include "game/guild/members_window.h"
#include "game/guild/union_panel.h"
#include "game/ui/tips_window.h"
#include "tests/game/page_fixture.h"

namespace {
// Answers for the guild service, and keeps what it was asked for.
struct GuildService {
    // An entry is the operation and its arguments with a space before each, as in
    // "changeAlliancePosition 7 -1 12345678901", so a test can compare whole lines.
    std::vector<std::string> asked;
    std::map<std::string, std::string> told;  // the data of its answers
    std::string refusal;                      // of every change, while there is one

    int count(const std::string& operation) const {
        return int(std::ranges::count_if(asked, [&](auto& line) { return line.starts_with(operation); }));
    }

private:
    // Notes the request before answering, so a refused one is counted too. An operation without an
    // entry in told gets the data 1, and names that begin with "get" are answered even during a
    // refusal.
    void answer(const std::string& operation, const std::string& waiting, const std::string& values) {
        asked.push_back(operation + values);
        const std::string data = told.contains(operation) ? told[operation] : "1";
        const bool isRefused = !refusal.empty() && !operation.starts_with("get");
        sendReply(
            {waiting, "OnResult",
             isRefused ? R"({"status":4000,"msg":")" + refusal + R"("})" : R"({"status":1,"data":)" + data + "}"});
    }
    // Values are the parameter types in front of the last one, the name of the object that waits
    // for the reply: takes<int, Text> makes a function of an int and two texts.
    template <class... Values>
    BridgeOperation takes(const char* operation) {
        // The function keeps the address of this GuildService, which has to stay in place as long
        // as the bridge can call it.
        return {operation,
                std::function<void(Values..., std::string)>([=, this](Values... values, std::string waiting) {
                    std::ostringstream all;
                    ((all << " " << values), ...);
                    answer(operation, waiting, all.str());
                })};
    }
    using Text = std::string;
    // Declared last, so it is built after the members its functions use and destroyed before them.
    BridgeClass service{
        "com.kalv.gamecenter.sdk.offline.api.AllianceAPI",
        {takes<int>("getAllianceUsers"), takes<int>("getIntentJoinAllianceDatas"), takes<int>("getAllianceDynamicInfo"),
         takes<int>("getIntentAlliancePresidentInfo"), takes<int, Text>("leaveAlliance"),
         takes<int, int, Text>("changeAlliancePosition"), takes<int, Text, int>("accessJoinAlliance"),
         takes<int, Text>("refuseJoinAlliance"), takes<int, Text, Text>("modifyAllianceInfo")}};
};

std::string memberText(const std::string& uid, const std::string& name, int post) {
    return fillIn(R"({"uid":"{0}","role_name":"{1}","post":{2},"fighting":1,"allianceId":7,"contribution":5,)", uid,
                  name, post) +
           R"("week_contribution":0,"crystal":0,"enter_time":"","exit_time":"","leave_time":""})";
}

struct GuildMembers : PageTest {
    GuildService service;
    GuildMembers() {
        settings().set("unionID", 7);
        UnionPanelManager::MyUnion->id = 7;
        tellMembers(int(UnionPost::会长));
    }
    // Keeps one president in the guild: First has post 1 unless the player holds it, and then gets
    // 3. The player comes last here, so a window that shows him first has moved him there.
    void tellMembers(int myPost) {
        service.told["getAllianceUsers"] =
            "[" + memberText("12345678901", "Vice", 2) + "," + memberText("4", "Four", 4) + "," +
            memberText("1", "First", myPost == 1 ? 3 : 1) + "," + memberText(QKalvora::UID(), "Me", myPost) + "]";
    }
    // Reads the rows as one text, such as "Me:First:Vice:Four:踢出公会,": a colon after the name and a
    // comma after each button's label.
    std::string shownMembers() {
        std::string all;
        for (auto& row :
             Object::find("UnionMembersManager_Window")->below("Members")->allBelow<UnionMemberItemInfo>()) {
            all += row->object()->below("name")->get<Label>()->text + ":";
            for (auto& order : row->object()->allBelow<Button>()) all += order->object()->below<Label>()->text + ",";
        }
        return all;
    }
};
}

TEST_F(GuildMembers, EverybodyCanDoWhatHisPostAllows) {
    const std::string kAppoint = "任命副会长,", kRecall = "罢免副会长,", kTransfer = "转让会长,", kRemove = "踢出公会,";
    // The player comes first, then the others by rising post. A president can recall his vice or
    // hand over to him, and appoint or remove the others; a vice can remove Four but not First;
    // post 3 gets no buttons. The last text is wrapped in std::string because the pairs of the
    // list must share one type.
    for (auto [myPost, shown] :
         {std::pair(1, "Me:Vice:" + kRecall + kTransfer + "First:" + kAppoint + kRemove + "Four:" + kAppoint + kRemove),
          std::pair(2, "Me:First:Vice:Four:" + kRemove), std::pair(3, std::string("Me:First:Vice:Four:"))}) {
        tellMembers(myPost);
        open(UnionMembersManager_Window);
        EXPECT_EQ(shownMembers(), shown);
        press("UnionMembersManager_Window/Close");
    }
}

TEST_F(GuildMembers, APresidentRecallsHisVice) {
    open(UnionMembersManager_Window);
    press("UnionMembersManager_Window/Button1");
    EXPECT_EQ(service.count("change"), 0) << "he is asked first";
    TipsWindow::Instance()->BtnSure(true);
    game.wait(.3f);
    // Index 1 follows the single request made by opening the window. A recall sends -1 where a new
    // post would go.
    EXPECT_EQ(service.asked[1], "changeAlliancePosition 7 -1 12345678901");
    EXPECT_EQ(service.count("getAllianceUsers"), 2);
}

TEST_F(GuildMembers, ListsAreAskedForAgainAfterAMinute) {
    service.told["getIntentJoinAllianceDatas"] = R"([{"uid":"9","name":"New","level":3,"fighting":70}])";
    open(UnionMembersManager_Window);
    press({"UnionMembersManager_Window/RequestsTab", "UnionMembersManager_Window/MembersTab",
           "UnionMembersManager_Window/RequestsTab"});
    // Going back and forth between the tabs within the minute uses the lists already fetched.
    EXPECT_EQ(service.count("getIntent"), 1);
    EXPECT_EQ(service.count("getAllianceUsers"), 1);
    press("UnionMembersManager_Window/Approve");
    game.wait(.3f);
    EXPECT_EQ(service.count("accessJoinAlliance 7 9 70"), 1);
    EXPECT_EQ(service.count("getIntent"), 2) << "what has changed is shown at once";
    // Approving also puts the member list out of date, although its minute isn't over: its count
    // goes from 1 to 2.
    press({"UnionMembersManager_Window/MembersTab", "UnionMembersManager_Window/RequestsTab"});
    EXPECT_EQ(service.count("getAllianceUsers"), 2) << "with who was accepted";
    // A refused rejection still fetches the requests again. The refusal doesn't touch "get"
    // operations, so the list, empty by now, arrives and the applicant disappears.
    service.refusal = "对方已经加入了别的公会";
    service.told["getIntentJoinAllianceDatas"] = "[]";
    press("UnionMembersManager_Window/Reject");
    game.wait(.3f);
    EXPECT_TRUE(findShown("UnionMembersManager_Window/NoRequests")) << "nor is somebody who is gone";
    game.wait(61);
    press("UnionMembersManager_Window/MembersTab");
    EXPECT_EQ(service.count("getAllianceUsers"), 3);
}

TEST_F(GuildMembers, WhoLeavesIsInTownAgain) {
    open(UnionMembersManager_Window);
    service.refusal = "不能走";
    // The first round is refused and must leave the window open; the refusal is cleared at its
    // end, so the second succeeds. Both reach the service, hence the count of 2.
    for (bool isLeft : {false, true}) {
        press("UnionMembersManager_Window/Leave");
        TipsWindow::Instance()->BtnSure(true);
        game.wait(3);
        EXPECT_EQ(opened(UnionMembersManager_Window), !isLeft);
        service.refusal = "";
    }
    EXPECT_TRUE(opened(MainPanel));
    EXPECT_EQ(service.count("leaveAlliance 7 " + QKalvora::UID()), 2);
}

TEST_F(GuildMembers, WhoMayJoinIsSetWhenTheWindowCloses) {
    UnionPanelManager::MyUnion->need_approve = 1;
    const std::string kWindow = "UnionApplySetting_Window/";
    // Returns the changes sent since the test began, not just by this closing, so the expected
    // values run 0, 0, 1.
    auto closeAfter = [&](int switches) {
        open(UnionApplySetting_Window);
        while (switches-- > 0) press(kWindow + "AutomaticApproval");
        press(kWindow + "Close");
        return service.count("modify");
    };
    EXPECT_EQ(closeAfter(0), 0);
    // Two presses bring the switch back to where it was, so there is nothing to send.
    EXPECT_EQ(closeAfter(2), 0);
    EXPECT_EQ(closeAfter(1), 1);
    EXPECT_EQ(service.asked.back(), R"(modifyAllianceInfo 7 need_approve {"value":"0","index":0})");

    open(UnionApplySetting_Window);
    press(kWindow + "Change");
    Object::find("NewFightPowerTxt")->get<InputField>()->set("500");
    press("ModifyUnionFightLimit_Window/Sure");
    game.wait(.3f);
    EXPECT_EQ(service.asked.back(), R"(modifyAllianceInfo 7 fighting {"value":"500","index":0})");
    EXPECT_FALSE(opened(UnionApplySetting_Window));
}

TEST_F(GuildMembers, ATitleIsRenamedAtOnce) {
    *UnionPanelManager::PrefixList = {"One"};  // the guild has told fewer than there are
    open(UnionLevelManager_Window);
    press("UnionLevelManager_Window/Change3");
    Object::find("NewLevelName")->get<InputField>()->set("Third");
    press("ModifyUnionLevel_Window/Sure");
    game.wait(.6f);
    EXPECT_EQ(service.asked.back(), R"(modifyAllianceInfo 7 prefix {"value":"Third","index":3})");
    EXPECT_EQ(text("UnionLevelManager_Window", "Title3"), "Third");
}

TEST_F(GuildMembers, WhoWantsToBePresidentWaitsTwoDays) {
    goTo(DateTime(2024, 3, 7, 12));
    // After 47 of the 48 hours one is left, less the second that has begun; after 49 the time is
    // over and the full 48 hours are shown.
    for (auto [hoursAgo, shown] : {std::pair(47, "00:59:59"), std::pair(49, "48:00:00")}) {
        const std::string since = (TimeDataManager::NowTime() - TimeSpan::ofHours(hoursAgo)).text();
        service.told["getIntentAlliancePresidentInfo"] =
            R"({"name":"","uid":"5","contribution":9,"time":")" + since + R"("})";
        open(ApplyChairman_Window);
        EXPECT_EQ(text("ApplyChairman_Window", "CutDownTxt"), shown);
        EXPECT_EQ(text("ApplyChairman_Window", "NameTxt"), "5");
        game.wait(1);
        press("ApplyChairman_Window/Close");
    }
}
