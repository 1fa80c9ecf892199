/*
 * Lists the guild's red packets and its givers, and shows what came out of a packet that was
 * pressed. RefreshUI asks for both lists, GetRedPackInfo stores them and the rows read them by
 * index. A press goes through RedPackets::grab, which does the booking, and its answer opens
 * GrabRedEnvelopes_Window. That window reads the packet and the reply from two shared values, so
 * OnShow has to store them before _OnPanelShown runs.
 */
#include "game/guild/red_packet_windows.h"

#include "engine/base/dates.h"
#include "engine/base/text.h"
#include "game/core/panel_name.h"
#include "game/core/time_data_manager.h"
#include "game/guild/rank_rows.h"
#include "game/guild/red_packets.h"
#include "game/guild/union_manager.h"
#include "game/ui/cells.h"
#include "game/ui/tips_window.h"

// Shared by the class rather than held by an instance, because the static OnShow fills them.
Global<PackInfo> GrabRedEnvelopes_Window::redpack;
Global<GetRedPackJson> GrabRedEnvelopes_Window::redPackJson;

DESCRIBE_TYPE(RedPacketInfo, fields(Looks, Veil, recived, qiangguang, descript, playerName, time))
DESCRIBE_TYPE(UnionRedPacketWindow, fields(Packets, Givers, NoPackets, NoGivers), calls(RefreshUI))
const PanelName GrabRedEnvelopes_Window::kPanel = PanelName::GrabRedEnvelopes_Window;
DESCRIBE_TYPE(GrabRedEnvelopes_Window,
              fields(Won, selloutTxt, thankBtn, title, getDiamondTxt, totalDiamondTxt, RedPacketNum, Grabbers),
              calls(BtnOfThank))

// ---- All of them ---------------------------------------------------------------------------------------------------

void RedPacketInfo::show(const PackInfo& pack) {
    // Kept for onFrame, which counts towards it without needing the packet again.
    end = RedPackets::endOf(pack);
    const auto looks = Looks->children();
    // A kind beyond the last look takes the last one: with three looks, kind 5 shows look 2.
    showOnly(looks, std::min(RedPackets::kindOf(pack), int(looks.size()) - 1));
    descript->text = pack.redPackName;
    playerName->text = pack.name;
    // The veil lies over a packet that he has had or that has run out; the two signs below tell
    // which.
    Veil->setActive(!RedPackets::canGrab(pack));
    recived->setActive(RedPackets::isReceived(pack));
    qiangguang->setActive(RedPackets::isGone(pack));
}
// After its end it counts on, as long as the guild lists the packet.
void RedPacketInfo::onFrame() {
    time->text = TimeDataManager::CountDown(TimeDataManager::GetDeltaTime(end, TimeDataManager::NowTime()));
}

void UnionRedPacketWindow::RefreshUI() {
    UnionManager::GetRedPack(UnionManager::MyUnionID(), {this, &UnionRedPacketWindow::GetRedPackInfo});
}

void UnionRedPacketWindow::GetRedPackInfo(const RedPackJson& reply) {
    // After a failed reply the former lists and rows stay as they are.
    if (!reply.isFine()) return;
    RedPackList = reply.packs;
    redPacketRankList = reply.ranks;
    // Newest first, by the ticks of the parsed time. A time that can't be parsed counts as a
    // default DateTime, and equal times keep the order of the reply.
    std::ranges::stable_sort(RedPackList, std::greater(), [](const PackInfo& pack) {
        return DateTime::parse(pack.time).value_or(DateTime()).ticks;
    });
    NoPackets->setActive(RedPackList.empty());
    NoGivers->setActive(redPacketRankList.empty());
    Packets->setRows(int(RedPackList.size()), {this, &UnionRedPacketWindow::showPack});
    Givers->setRows(int(redPacketRankList.size()), {this, &UnionRedPacketWindow::showGiver});
}
void UnionRedPacketWindow::showPack(int index, ObjectRef cell) {
    const PackInfo& pack = RedPackList.at(size_t(index));
    cell->get<RedPacketInfo>()->show(pack);
    // The handler holds a copy of the packet, since RefreshUI replaces RedPackList. Packets he has
    // had or that are empty can be pressed too, which is how he sees who took a share.
    cell->get<Button>()->click.only(this, [this, pack] { ReciveRedPack(pack); });
}
void UnionRedPacketWindow::showGiver(int place, ObjectRef row) {
    const PackRank& giver = redPacketRankList.at(size_t(place));
    showRank(row, place, giver.name, textOf(giver.count));
}

void UnionRedPacketWindow::ReciveRedPack(const PackInfo& pack) {
    RedPackets::grab(pack, Action<GetRedPackJson>(
                               this, [this, pack](const GetRedPackJson& reply) { GetClickRedPackInfo(pack, reply); }));
}
void UnionRedPacketWindow::GetClickRedPackInfo(const PackInfo& pack, const GetRedPackJson& reply) {
    // If the window was closed meanwhile nothing is shown, but nothing is lost: grab books the
    // share before it passes the answer on.
    if (!active()) return;
    RefreshUI();  // it may be empty or over by now
    // An empty packet and one he has already had are proper answers as well, and open the result
    // window. Any other failure only gives its reason.
    const bool isAnswered =
        reply.isFine() || reply.status == GetRedPackJson::kNoneLeft || reply.status == GetRedPackJson::kHadIt;
    if (!isAnswered) return sayTip(reply.reason());
    ShowPanel<GrabRedEnvelopes_Window>(pack, reply);
}

// ---- What came out of one ------------------------------------------------------------------------------------------

void GrabRedEnvelopes_Window::OnShow(const PackInfo& pack, const GetRedPackJson& reply) {
    redpack = pack;
    redPackJson = reply;
}

void GrabRedEnvelopes_Window::_OnPanelShown() {
    const PackInfo& pack = *redpack;
    // Everything but an empty packet counts as a share, so one he had earlier shows his winnings
    // again.
    const bool hasShare = redPackJson->status != GetRedPackJson::kNoneLeft;
    Won->setActive(hasShare);
    thankBtn->setActive(hasShare);
    selloutTxt->setActive(!hasShare);
    title->text = fillIn("恭喜您领取到{0}发放的{1}", pack.name, pack.redPackName);
    getDiamondTxt->text = textOf(pack.diamond);
    RedPacketNum->text = textOf(pack.number);
    // Shares are equal, so ten of 50 diamonds make 500. For the same reason showGrabber writes the
    // same value in each row.
    totalDiamondTxt->text = textOf(pack.number * pack.diamond);
    Grabbers->setRows(int(redPackJson->ranks.size()), {this, &GrabRedEnvelopes_Window::showGrabber});
}
void GrabRedEnvelopes_Window::showGrabber(int place, ObjectRef row) {
    showRank(row, place, redPackJson->ranks.at(size_t(place)).name, textOf(redpack->diamond));
}

void GrabRedEnvelopes_Window::BtnOfThank() {
    Action<URLbackInfo> answer(this, [this](const URLbackInfo& reply) {
        if (!reply.isFine()) return;
        sayTip("感谢成功!");
        HidePanelSelf();
    });
    // When thank gives false it has sent nothing and the answer is never called, so the tip is
    // given here.
    if (!RedPackets::thank(*redpack, answer)) sayTip("请勿重复感谢！");
}
