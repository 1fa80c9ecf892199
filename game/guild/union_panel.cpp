/*
 * Runs the guild's main page and keeps what was last told of guild, members and titles in statics
 * that other pages read too. Showing the page draws what is known, then comeIn announces the
 * player to the service and RefreshUnionUI asks for everything; the answers overwrite the statics
 * and draw again. A stay lasts from comeIn to leave and outlives the page being hidden, because
 * the chat page counts as inside. A new name under review is followed through awaitedNames and
 * hearOfName until its verdict is in. The rest are helpers that turn contribution, posts, times
 * and crest names into what is shown.
 */
#include "game/guild/union_panel.h"

#include "engine/base/lists.h"
#include "engine/base/settings_store.h"
#include "engine/base/text.h"
#include "game/core/data_manager.h"
#include "game/core/panel_name.h"
#include "game/core/player_data_manager.h"
#include "game/core/player_prefs.h"
#include "game/core/time_data_manager.h"
#include "game/flow/levels.h"
#include "game/guild/guild_data.h"
#include "game/guild/guild_settings.h"
#include "game/guild/red_packets.h"
#include "game/guild/union_chat_panel.h"
#include "game/guild/union_hall.h"
#include "game/guild/union_manager.h"
#include "game/guild/union_names.h"
#include "game/guild/union_tasks.h"
#include "game/sdk/qkalvora.h"
#include "game/sdk/sensitivity_check_data_manager.h"
#include "game/stages/tutorial_step_analy.h"
#include "game/tasks/achievement_data_manager.h"
#include "game/tasks/seven_day_data_manager.h"
#include "game/ui/tips_window.h"
#include "game/ui/ui_manager.h"

// Each is replaced as a whole by an answer, so pointers into the members, such as the one from
// Me(), must not be kept until a later one.
Global<UnionInof> UnionPanelManager::MyUnion;
Global<std::vector<UnionMemberInfo>> UnionPanelManager::MembersList;
// Stand in until the guild's own titles are told. Index 0 holds the title of level 1.
Global<std::vector<std::string>> UnionPanelManager::PrefixList(std::vector<std::string>{"Lv1", "Lv2", "Lv3", "Lv4",
                                                                                        "Lv5"});
DESCRIBE_TYPE(UnionPanelManager,
              fields(DescriptGo, bulletinBorad, rightArrow, applyChairmanGo, upgradeUnionLevelGo, unionManagerGo,
                     renameGo, sensitivityObj, PlayerNameTxt, PlayPrefixTxt, UnionNameTxt, UnionLevelTxt, Noticetxt,
                     News, icon, Tasks, Packets),
              calls(ModifyUnionName, ShowBulletinBorad, BtnOfChat, BtnOfGoBackMainPanel))

const UnionMemberInfo* UnionPanelManager::Me() { return FindUnionMemberByID(QKalvora::UID(), *MembersList); }

// ---- Coming and going ---------------------------------------------------------------------------------------------

// Who is in none goes from this page to the one where he finds one.
static void ifHasGuild(AnyPanel& from, Action<> then) {
    UnionManager::GetUnionID({&from, [&from, then](const UnionIDinfo& mine) {
                                  // Noted before the checks below, so it is set even when the
                                  // request failed or the player has moved on.
                                  if (!MPlayerPrefs::GetInt(UnionPanelManager::WAS_HERE))
                                      MPlayerPrefs::SetInt(UnionPanelManager::WAS_HERE, 1);
                                  if (!from.active()) return;  // he has gone somewhere else meanwhile
                                  // The failure must be ruled out first: a failed reply carries no
                                  // id to judge by, and would otherwise send a member to the
                                  // search page.
                                  if (!mine.isFine()) sayTip(mine.reason());
                                  else if (mine.id < 1) from.ShowPanel(PanelName::SearchGameUnionPanel);
                                  else then();
                              }});
}

void UnionPanelManager::Enter(AnyPanel& from) {
    if (!QKalvora::IsHaveInternet()) return sayTip("当前没有网络连接!");
    ifHasGuild(from, Action<>([] { Levels::Instance()->EnterPlace("Union", PanelName::UnionPanel); }));
}

// Some ways lead here at once: whose guild isn't known, or was left, is asked for first.
void UnionPanelManager::_OnPanelShown() {
    // Both go together: with the old members left in place, Me() could still find him there and
    // showMe would offer him the buttons of his former post.
    if (MyUnion->id != UnionManager::MyUnionID()) {  // he has left that one
        MyUnion = UnionInof();
        MembersList = std::vector<UnionMemberInfo>();
    }
    // Draws what is already known, so the page isn't blank or out of date while the answers are on
    // their way.
    showGuild();
    showMe();
    listen(TimeDataManager::ClearData, &UnionPanelManager::markTasks);
    if (UnionManager::MyUnionID() > 0) comeIn();
    else findHome();
}
// Also called while he is inside, when the members were refused: if he still has a guild nothing
// more happens, if he has none he is sent to the search page.
void UnionPanelManager::findHome() {
    ifHasGuild(*this, Action<>(this, [this] {
        if (!isInside) comeIn();
    }));
}

void UnionPanelManager::comeIn() {
    constexpr float kNewsPeriod = 180;
    UnionRoleManager::Enter();
    object()->below<HallCrests>(Hidden::With)->hang();
    // The page can be shown again during one stay, for example after the chat page. Only the first
    // time is the service told and the watch started; the refresh below happens each time.
    if (!std::exchange(isInside, true)) {
        UnionManager::EnterUnion(UnionManager::MyUnionID());
        callEvery(1, 1, &UnionPanelManager::lookWhetherInside);
    }
    RefreshUnionUI();
    hearOfName();
    callEvery(1, kNewsPeriod, &UnionPanelManager::askForNews);
    TutorialStepAnaly::BeginOnce("firstenterunion", "teach_gonghui2");
}
// Only the news stop here. The watch of lookWhetherInside must run on, since it is what notices
// that he went elsewhere.
void UnionPanelManager::_OnPanelHidden() { cancelCall(&UnionPanelManager::askForNews); }

// Many ways lead out of the guild: whatever he looks at says whether he took one.
void UnionPanelManager::lookWhetherInside() {
    const PanelName page = UIManagerBase::Instances()->GetCurrentOpenPanel();
    if (page != PanelName::UnionPanel && page != PanelName::UnionChatPanel) leave();
}
// Reached from the watch, the back button and onQuit, possibly one after the other. Clearing
// isInside in the same step as testing it keeps ExitUnion to one call for each stay.
void UnionPanelManager::leave() {
    cancelCall(&UnionPanelManager::lookWhetherInside);
    if (std::exchange(isInside, false)) UnionManager::ExitUnion(UnionManager::MyUnionID());
}
void UnionPanelManager::BtnOfGoBackMainPanel() {
    leave();
    Levels::Instance()->EnterPlace("0-0", PanelName::MainPanel);
}

// ---- What the service tells ---------------------------------------------------------------------------------------

void UnionPanelManager::RefreshUnionUI() {
    // Three separate requests, each drawing its own part. The player's title needs both the titles
    // from the first and his contribution from the second, so both of those answers end in showMe
    // and their order doesn't matter.
    UnionManager::GetUnion(UnionManager::MyUnionID(), {this, &UnionPanelManager::ShowUnionInfo});
    UnionManager::GetUnionMembers(UnionManager::MyUnionID(), {this, &UnionPanelManager::GetMemberInfo});
    UnionManager::GetRedPack(UnionManager::MyUnionID(), {this, &UnionPanelManager::showPackets});
    markTasks();
}
void UnionPanelManager::markTasks() { Tasks->child("Dot")->setActive(UnionTasks::isAnythingToTake()); }

// New names that were handed in and have no verdict yet
static std::vector<std::string> awaitedNames() {
    // Settled requests are left out, so an empty result means that no verdict is outstanding.
    auto all = filtered(OpenRequests::All(), [](auto& request) {
        return request.kind == UnionNames::REQUEST && request.state != RequestState::Settled;
    });
    return mapped(all, [](auto& request) { return request.subject; });
}

void UnionPanelManager::ShowUnionInfo(const UnionJsonSingle& reply) {
    if (!reply.isFine()) return sayTip(reply.reason());
    MyUnion = reply.info;
    PrefixList = reply.info.Levelprefix;
    if (auto titles = UnionLevelManagerWindow::Instance()) titles->RefreshUI();  // a new one may have been refused
    // Kept for temporaryName, which quotes it in the messages about a name under review.
    settings().set(UnionNames::UNIONNAME, reply.info.name);
    // The guild already bears a name that still counts as awaited, so the verdict is fetched. This
    // doesn't go round in circles: hearOfName refreshes the guild only once no name is awaited,
    // and then this test fails.
    if (contains(awaitedNames(), reply.info.name)) hearOfName();  // it has passed
    AchievementDataManager::UpLoadGameData("Union", textOf(reply.info.level));
    SevenDayDataManager::CompleteTask(SevenDayTaskType::公会, 1, false);
    showGuild();
    showMe();
}

void UnionPanelManager::showPackets(const RedPackJson& reply) {
    // A failed reply clears the dot as well.
    Packets->child("Dot")->setActive(reply.isFine() && std::ranges::any_of(reply.packs, RedPackets::canGrab));
}

void UnionPanelManager::GetMemberInfo(const UnionMembersJson& reply) {
    if (reply.isFine()) {
        MembersList = reply.members;
        // Status 0 means that no answer was to be had, so the old list stays and nothing is said.
        // Any other failure is the service's own refusal, which may mean that he is no longer a
        // member.
        showMe();
    } else if (reply.status && active()) {  // he may have been sent away
        sayTip(reply.msg);
        findHome();
    }
}

void UnionPanelManager::askForNews() {
    UnionManager::GetSystemInfo(UnionManager::MyUnionID(), {this, [this](const EventInfoJson& reply) {
                                                                if (reply.isFine() && !reply.SysInfos.empty())
                                                                    News->text = reply.SysInfos.back().realmsg;
                                                            }});
}

// ---- Showing it ---------------------------------------------------------------------------------------------------

void UnionPanelManager::showGuild() {
    UnionNameTxt->text = MyUnion->name;
    UnionLevelTxt->text = "等级" + textOf(MyUnion->level);
    Noticetxt->text = MyUnion->notice;
    icon->sprite = crest(MyUnion->icon);
    object()->below<HallCrests>(Hidden::With)->hang();
}

void UnionPanelManager::showMe() {
    // A blank member stands in while his own entry isn't known; the title below is left empty in
    // that case.
    const UnionMemberInfo me = Me() ? *Me() : UnionMemberInfo();
    const auto post = UnionPost(me.post);
    const bool isLeader = post == UnionPost::会长 || post == UnionPost::副会长;
    const auto chairmen = FindUnionMemberByPos(int(UnionPost::会长), *MembersList);
    PlayerNameTxt->text = PlayerDataManager::Instance()->Player.PlayerName;
    PlayPrefixTxt->text = Me() ? titleOf(me.contribution) : "";
    upgradeUnionLevelGo->setActive(isLeader);
    unionManagerGo->setActive(isLeader);
    // The test for an empty list must come before chairmen[0], as the members may not have been
    // told yet.
    applyChairmanGo->setActive((post == UnionPost::副会长 || post == UnionPost::精英) && !chairmen.empty() &&
                               isChairmLeftSevenDays(chairmen[0]));
    RefreshRename();
}

static bool isRenaming() {
    return SensitivityCheckDataManager::Instance()->CheckIsExamine(SensitivityCheckType::公会名称) ==
           int(SensitivityCheckResult::审核中);
}
// The verdict on a new name: the guild bears it from then on.
void UnionPanelManager::hearOfName() {
    if (awaitedNames().empty()) return;
    SensitivityCheckDataManager::Instance()->GetSensitivityCheckState(
        {this, [this] {
             // The stored result is dropped before the page is drawn again. With no name left
             // waiting the whole guild is asked for, as its name may have changed; otherwise only
             // the rename controls are updated.
             SensitivityCheckDataManager::Instance()->DelateSensitivityCheck(SensitivityCheckType::公会名称);
             if (awaitedNames().empty()) RefreshUnionUI();
             else RefreshRename();
         }});
}
void UnionPanelManager::RefreshRename() {
    const bool isChairman = Me() && Me()->post == int(UnionPost::会长);
    // At most one of the two shows, and neither for anyone but the chairman.
    sensitivityObj->setActive(isChairman && isRenaming());
    renameGo->setActive(isChairman && !isRenaming());
}

void UnionPanelManager::ShowBulletinBorad() {
    // Goes by the opposite of its name: true means that the board is visible. It starts as true,
    // so the first press hides the board and shows the arrow.
    isHideBulletinBorad = !isHideBulletinBorad;
    bulletinBorad->setActive(isHideBulletinBorad);
    rightArrow->setActive(!isHideBulletinBorad);
}

// ---- Buttons ------------------------------------------------------------------------------------------------------

void UnionPanelManager::ModifyUnionName() {
    if (isRenaming() || !Me() || Me()->post != int(UnionPost::会长)) return;
    TipsWindow::Instance()->CreatInputWindow("修改公会名", Action<std::string>(UnionNames::Rename));
}

void UnionPanelManager::BtnOfChat() {
    if (QKalvora::IsHaveInternet()) ShowPanel(PanelName::Chat_Window);
    else sayTip("当前没有网络连接!");
}
// The chat takes the left side while it is open.
void UnionPanelManager::onFrame() {
    DescriptGo->setActive(!UIManagerBase::Instances()->PanelOpen(PanelName::Chat_Window));
}

// ---- Members ------------------------------------------------------------------------------------------------------

int UnionPanelManager::GetMyLevelByContribution(int contribution) {
    // Rows must rise in contribution and their levels by one; row 0 is skipped. Say levels 1, 2
    // and 3 begin at 0, 100 and 300: 150 stops at the row of 300 and gives 3 - 1 = 2, exactly 100
    // gives 2 too, and 500 runs through to 3. Less than the first row asks for gives the level
    // below it.
    int level = 0;
    auto& rows = DataManager::Instance()->GropPrefixs;
    for (size_t i = 1; i < rows.size(); i++) {
        if (rows[i]->contribution > contribution) return rows[i]->level - 1;
        level = rows[i]->level;
    }
    return level;
}
std::string UnionPanelManager::GetPrefixByLevel(int level, const std::vector<std::string>& titles) {
    // Levels count from 1: with five titles level 5 reads index 4, while 0 and 6 give an empty
    // text. Testing for 1 first keeps a negative level from reaching the cast.
    return level >= 1 && size_t(level) <= titles.size() ? titles[size_t(level) - 1] : "";
}
std::string UnionPanelManager::getUnionPositionByID(int post) {
    return post >= int(UnionPost::会长) && post <= int(UnionPost::普通成员) ? enumName(UnionPost(post)) : "";
}

std::string UnionPanelManager::GetOnLineStatus(const std::string& enterTime, const std::string& exitTime) {
    constexpr int kMinute = 60, kHour = 60 * kMinute, kDay = 24 * kHour, kForgotten = 30 * kDay;
    const DateTime never(1900, 1, 1);
    // A time that can't be read counts as 1900. If both are unreadable they are equal, so he isn't
    // online, and the long absence gives an empty text.
    const DateTime exit = DateTime::parse(exitTime).value_or(never);
    if (exit < DateTime::parse(enterTime).value_or(never)) return "在线";
    const double gone = (TimeDataManager::NowTime() - exit).totalSeconds();
    if (gone < kMinute) return "一分钟";
    // A unit that has begun counts in full: 150 seconds are int(2.5) + 1 = 3 minutes, and 7200
    // seconds are 2 + 1 = 3 hours. From 30 days on the text is empty.
    if (gone < kHour) return textOf(int(gone / kMinute) + 1) + "分钟前";
    if (gone < kDay) return textOf(int(gone / kHour) + 1) + "小时前";
    return gone < kForgotten ? textOf(int(gone / kDay) + 1) + "天前" : "";
}

// The result points into the given list and is valid only as long as that list isn't changed; null
// if nobody has this uid.
const UnionMemberInfo* UnionPanelManager::FindUnionMemberByID(const std::string& uid,
                                                              const std::vector<UnionMemberInfo>& list) {
    auto found = std::ranges::find(list, uid, &UnionMemberInfo::uid);
    return found == list.end() ? nullptr : &*found;
}
std::vector<UnionMemberInfo> UnionPanelManager::FindUnionMemberByPos(int post,
                                                                     const std::vector<UnionMemberInfo>& list) {
    return filtered(list, [&](auto& member) { return member.post == post; });
}

// He counts from when he last came in, however long he stayed.
bool UnionPanelManager::isChairmLeftSevenDays(const UnionMemberInfo& chairman) {
    const DateTime entered = DateTime::parse(chairman.enter_time).value_or(DateTime());
    const DateTime left = DateTime::parse(chairman.exit_time).value_or(DateTime());
    // An exit no earlier than the entry means that he is out now. Someone who came in on the 1st
    // and left on the 3rd is due at the same hour on the 8th, not on the 10th.
    return left >= entered && TimeDataManager::NowTime() - entered >= TimeSpan::ofDays(7);
}

// ---- Crests -------------------------------------------------------------------------------------------------------

const std::vector<std::string>& UnionPanelManager::icons() {
    static const std::vector<std::string> all{"hz_00", "hz_01", "hz_02", "hz_03", "hz_04",
                                              "hz_05", "hz_06", "hz_07", "hz_08", "hz_09"};
    return all;
}
// The fallback covers an empty or unknown name, so a guild that hasn't been told yet shows hz_00.
Sprite UnionPanelManager::crest(const std::string& icon) {
    return findSprite(contains(icons(), icon) ? icon : icons()[0]);
}
