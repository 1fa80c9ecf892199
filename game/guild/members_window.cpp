/*
 * Shows the guild's members, the requests to join it and its news, one tab each. ChangeToggle
 * passes to the tab's Refresh method, which asks UnionManager only when forced or when the held
 * list is old; the reply goes into a Listed, and the rows are then filled from it by index. An
 * order on a member is worked out from the two posts, confirmed in a pop-up and sent, and its
 * answer forces a new member list. What the player may do depends on his own entry in that list,
 * so no orders appear before it has come.
 */
#include "game/guild/members_window.h"

#include "engine/base/text.h"
#include "engine/screen/scroll.h"
#include "game/core/panel_name.h"
#include "game/core/time_data_manager.h"
#include "game/flow/levels.h"
#include "game/guild/guild_changes.h"
#include "game/guild/union_panel.h"
#include "game/sdk/qkalvora.h"
#include "game/ui/cells.h"
#include "game/ui/tips_window.h"

DESCRIBE_TYPE(UnionMemberItemInfo,
              fields(name, post, level, totalpower, contribute, exittime, Badge, badges, Mine, Orders))
DESCRIBE_TYPE(UnionMemberManagerWindow,
              fields(memberToggles, memberInfoGo, Members, Requests, News, NoRequests, NoSay, NoNews),
              calls(ChangeToggle, BtnOfExitUnion))

// ---- Members ------------------------------------------------------------------------------------------------------

std::vector<MemberOrder> MemberOrder::allowed(int myPost, int hisPost) {
    // These are built once and copied into each result. kRemove carries no post change, which
    // carryOut takes to mean that the member leaves the guild.
    static const MemberOrder kAppoint{"任命副会长", "是否确定任命副会长？", UnionManager::AppointVice};
    static const MemberOrder kRecall{"罢免副会长", "是否确定罢免副会长？", UnionManager::RecallVice};
    static const MemberOrder kTransfer{"转让会长", "是否确定转让会长？", UnionManager::TransferPresidency};
    static const MemberOrder kRemove{"踢出公会", "是否确定将其踢出公会？", {}};
    const auto mine = UnionPost(myPost), his = UnionPost(hisPost);
    const bool isBelowVice = his == UnionPost::精英 || his == UnionPost::普通成员;
    // The president can't remove his vice directly: this pair gets recall and transfer, and
    // removal is offered only once the other one stands below vice. Equal posts match no case, so
    // the player's own row gets no orders.
    if (mine == UnionPost::会长 && his == UnionPost::副会长) return {kRecall, kTransfer};
    if (mine == UnionPost::会长 && isBelowVice) return {kAppoint, kRemove};
    if (mine == UnionPost::副会长 && isBelowVice) return {kRemove};
    return {};
}

void UnionMemberItemInfo::show(const UnionMemberInfo& member, bool isMe) {
    // Other members' texts pass through unchanged, so a row used again for somebody else loses the
    // colour along with the old text.
    auto marked = [&](const std::string& text) { return isMe ? "<color=#D5C724FF>" + text + "</color>" : text; };
    name->text = member.name();
    name->colour = isMe ? Colour{1, 1, 1} : Colour{.11f, .17f, .35f};
    post->text = marked(UnionPanelManager::getUnionPositionByID(member.post));
    level->text = marked(UnionPanelManager::titleOf(member.contribution));
    totalpower->text = marked(textOf(member.fighting));
    contribute->text = marked(textOf(member.contribution));
    exittime->text = marked(UnionPanelManager::GetOnLineStatus(member.enter_time, member.exit_time));
    // A negative post turns into a huge size_t and so falls back to the first badge too: with five
    // badges, posts -1 and 7 both show badge 0. At least one badge is needed, or at() throws.
    Badge->sprite = badges.at(size_t(member.post) < badges.size() ? size_t(member.post) : 0);
    Mine->setActive(isMe);
}
// Fills the buttons from the front and hides the rest: one order on a row with two buttons leaves
// the second hidden. Every button is set on each call, so nothing stays from the row's former
// member.
void UnionMemberItemInfo::offer(const std::vector<MemberOrder>& orders, Action<MemberOrder> press) {
    for (size_t i = 0; i < Orders.size(); i++) {
        Orders[i]->object()->setActive(i < orders.size());
        if (i >= orders.size()) continue;
        Orders[i]->object()->below<Label>()->text = orders[i].label;
        // The handler holds its own copies of press and the order, as the list passed in may be
        // gone when the button is pressed.
        Orders[i]->click.only(this, [press, order = orders[i]] { press(order); });
    }
}

// Sorts by post number, smallest first, with the player's own key replaced by 0. The sort is
// stable, so members of equal post keep the order of the reply.
std::vector<UnionMemberInfo> UnionMemberManagerWindow::SortUnionMemberList(std::vector<UnionMemberInfo> members) {
    auto place = [](const UnionMemberInfo& member) { return member.uid == QKalvora::UID() ? 0 : member.post; };
    std::ranges::stable_sort(members, {}, place);
    return members;
}

// ---- Lists --------------------------------------------------------------------------------------------------------

template <class Record>
bool UnionMemberManagerWindow::Listed<Record>::isOld() const {
    // A list that was never told, or whose time was reset, is old at once. Otherwise it is still
    // good at exactly 60 seconds and old at 61.
    constexpr double kSeconds = 60;
    return !told || (TimeDataManager::NowTime() - *told).totalSeconds() > kSeconds;
}
// Stores the list and starts its time anew. Pointers into the former records, such as those from
// me(), must not be used after this.
template <class Record>
void UnionMemberManagerWindow::Listed<Record>::tell(std::vector<Record> news) {
    records = std::move(news);
    told = TimeDataManager::NowTime();
}

void UnionMemberManagerWindow::_OnPanelShown() {
    // Members are asked for on every opening, while requests and news of the same guild may be
    // reused until they are old. Resetting the time leaves the records themselves in place until a
    // reply replaces them.
    members.told.reset();
    if (guild != UnionManager::MyUnionID()) {  // the lists are another one's
        guild = UnionManager::MyUnionID();
        requests.told.reset();
        news.told.reset();
    }
    ChangeToggle(0);
}
// Any tab other than 0 and 1 gets the news. The index must fit memberToggles, or at() throws.
void UnionMemberManagerWindow::ChangeToggle(int tab) {
    memberToggles.at(size_t(tab))->set(true);
    showOnly(memberInfoGo, tab);
    if (tab == 0) RefreshMemberUI(false);
    else if (tab == 1) RefreshApplyInfoUI(false);
    else RefreshDynamicInfo(false);
}

void UnionMemberManagerWindow::RefreshMemberUI(bool isFresh) {
    if (isFresh || members.isOld())
        UnionManager::GetUnionMembers(UnionManager::MyUnionID(), {this, &UnionMemberManagerWindow::GetMemberInfo});
}
// Smaller post numbers rank higher, so the vice president and those before him may see requests.
// While the player's own entry isn't known yet he counts as allowed, and the request is sent.
void UnionMemberManagerWindow::RefreshApplyInfoUI(bool isFresh) {
    const bool hasSay = !me() || me()->post <= int(UnionPost::副会长);
    NoSay->setActive(!hasSay);
    if (hasSay && (isFresh || requests.isOld()))
        UnionManager::GetUnionApplyInfo(UnionManager::MyUnionID(), {this, &UnionMemberManagerWindow::GetApplyInfoList});
}
void UnionMemberManagerWindow::RefreshDynamicInfo(bool isFresh) {
    if (isFresh || news.isOld())
        UnionManager::GetDynamicInfo(UnionManager::MyUnionID(), {this, &UnionMemberManagerWindow::GetDynamicInfo});
}

// A refused reply leaves the old rows and their time untouched. The records must be stored before
// setRows, because fillMember reads them by index.
void UnionMemberManagerWindow::GetMemberInfo(const UnionMembersJson& reply) {
    if (!reply.isFine()) return sayTip(reply.reason());
    members.tell(SortUnionMemberList(reply.members));
    Members->setRows(int(members.records.size()), {this, &UnionMemberManagerWindow::fillMember});
}
void UnionMemberManagerWindow::GetApplyInfoList(const UnionApplyInfoList& reply) {
    if (!reply.isFine()) return sayTip(reply.reason());
    requests.tell(reply.applyInfos);
    NoRequests->setActive(reply.applyInfos.empty());
    Requests->setRows(int(reply.applyInfos.size()), {this, &UnionMemberManagerWindow::fillRequest});
}
// Unlike the other two lists, this one fails without a tip; the rows shown before remain.
void UnionMemberManagerWindow::GetDynamicInfo(const UnionDynamicInfo& reply) {
    if (!reply.isFine()) return;
    news.tell(reply.applyInfos);
    NoNews->setActive(reply.applyInfos.empty());
    News->setRows(int(reply.applyInfos.size()), {this, &UnionMemberManagerWindow::fillNews});
}

// Gives null until a member list with the player in it has arrived, so callers check it. The
// pointer holds only until the next members.tell.
const UnionMemberInfo* UnionMemberManagerWindow::me() const {
    return UnionPanelManager::FindUnionMemberByID(QKalvora::UID(), members.records);
}
void UnionMemberManagerWindow::fillMember(int i, ObjectRef row) {
    const UnionMemberInfo& member = members.records.at(size_t(i));
    auto info = row->get<UnionMemberItemInfo>();
    // The player's row is known by address, so me() has to point into the same records that this
    // row is taken from.
    info->show(member, &member == me());
    // The handler copies the member, so an order still reaches the right one after the list has
    // been replaced or sorted anew.
    info->offer(me() ? MemberOrder::allowed(me()->post, member.post) : std::vector<MemberOrder>(),
                {this, [this, member](const MemberOrder& order) { ask(member, order); }});
}
void UnionMemberManagerWindow::fillRequest(int i, ObjectRef row) {
    const ApplyInfo& who = requests.records.at(size_t(i));
    row->below("Name")->get<Label>()->text = who.name;
    row->below("PlayerLevel")->get<Label>()->text = "LV" + textOf(who.level);
    row->below("Power")->get<Label>()->text = textOf(who.fighting);
    // Both buttons keep a copy of the applicant rather than his index, which a newer list could
    // give to somebody else.
    row->below("Approve")->get<Button>()->click.only(this, [this, who] { BtnOfApproveJoinUnion(who); });
    row->below("Reject")->get<Button>()->click.only(this, [this, who] { BtnOfRejectJoinUnion(who); });
}
void UnionMemberManagerWindow::fillNews(int i, ObjectRef row) {
    const Dynamicmsg& entry = news.records.at(size_t(i));
    row->below("Info")->get<Label>()->text = entry.msg;
    row->below("Time")->get<Label>()->text = entry.time;
}

// ---- Decisions ----------------------------------------------------------------------------------------------------

void UnionMemberManagerWindow::ask(const UnionMemberInfo& member, const MemberOrder& order) {
    // Only the uid and the order are kept for the time the question is open; refusing it does
    // nothing.
    TipsWindow::Instance()->CreatPopWindow(order.question,
                                           {this, [this, uid = member.uid, order] { carryOut(uid, order); }}, {});
}
void UnionMemberManagerWindow::carryOut(const std::string& uid, const MemberOrder& order) {
    // The flag is set in the same step that tests it, so a second order is dropped until
    // GetChangeInfo has cleared it.
    if (std::exchange(isClick, true)) return;
    const Action<URLbackInfo> answer(this, &UnionMemberManagerWindow::GetChangeInfo);
    const int guild = UnionManager::MyUnionID();
    // Removing a member uses the same call as the player's own leaving, only with the other one's
    // uid.
    if (order.change) UnionManager::ChangeUnionPost(guild, uid, *order.change, answer);
    else UnionManager::ExitUnionInfo(guild, uid, answer);
}
void UnionMemberManagerWindow::GetChangeInfo(const URLbackInfo& reply) {
    // Cleared before anything else and whatever the reply says, so a refusal doesn't block the
    // next order.
    isClick = false;
    wasDone(reply, "操作成功!");
    RefreshMemberUI(true);  // also after a refusal: the member may be gone
    refreshGuild();         // who has given his post away has less to say there
}

// Approving and rejecting share one flag: while either waits for its answer, further presses on
// any request are ignored.
void UnionMemberManagerWindow::BtnOfApproveJoinUnion(const ApplyInfo& who) {
    if (!std::exchange(isAnotherClick, true))
        UnionManager::AgreeUnionApply(UnionManager::MyUnionID(), who, {this, &UnionMemberManagerWindow::GetAgreeInfo});
}
void UnionMemberManagerWindow::BtnOfRejectJoinUnion(const ApplyInfo& who) {
    if (!std::exchange(isAnotherClick, true))
        UnionManager::RefuseUnionApply(UnionManager::MyUnionID(), who, {this, &UnionMemberManagerWindow::GetAgreeInfo});
}
void UnionMemberManagerWindow::GetAgreeInfo(const URLbackInfo& reply) {
    isAnotherClick = false;
    wasDone(reply, "操作成功!");
    RefreshApplyInfoUI(true);  // who was refused here may have joined another guild
    // Only marks the members as old. They are asked for when their tab is next chosen, not now
    // while the requests are in view.
    members.told.reset();      // who was accepted stands there now
    refreshGuild();
}

// ---- The guild itself ---------------------------------------------------------------------------------------------

void UnionMemberManagerWindow::BtnOfExitUnion() {
    TipsWindow::Instance()->CreatPopWindow("退出公会后24小时不得重新加入公会，是否确认退出？",
                                           Action<>(this, &UnionMemberManagerWindow::ExitUnion), {});
}
void UnionMemberManagerWindow::ExitUnion() {
    // Not guarded by isClick, which belongs to orders on other members.
    UnionManager::ExitUnionInfo(UnionManager::MyUnionID(), QKalvora::UID(),
                                {this, &UnionMemberManagerWindow::GetExitUnionInfo});
}
void UnionMemberManagerWindow::GetExitUnionInfo(const URLbackInfo& reply) {
    // After a refusal the player is still in the guild, so the window stays. Only success closes
    // both guild windows and takes him to the main panel.
    if (!wasDone(reply, "退出成功!")) return;
    HidePanel(PanelName::UnionManager_Window);
    HidePanelSelf();
    Levels::Instance()->EnterPlace("0-0", PanelName::MainPanel);
}
