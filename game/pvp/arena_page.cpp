/*
 * Shows the arena's ranking, the player's own place and last week's result, and leads on to the
 * other arena windows. Opening the page sends a request, and DealServerRankList handles the reply:
 * it may ask again, give up, or store the reply in the static rankList, myInfo and totalCount. The
 * three drawing methods read from those, so they run after the storing. The countdown and the
 * number of challenges don't wait for a reply and are refreshed each frame.
 */
#include "game/pvp/arena_page.h"

#include "engine/base/text.h"
#include "game/ads_mail/krnsdk.h"
#include "game/core/mdebug.h"
#include "game/core/panel_name.h"
#include "game/core/time_data_manager.h"
#include "game/heroes/fight_team.h"
#include "game/items/lookups.h"
#include "game/pvp/arena_week.h"
#include "game/pvp/arena_windows.h"
#include "game/pvp/buy_challenges.h"
#include "game/pvp/ready_fight.h"
#include "game/pvp/rival_faces.h"
#include "game/sdk/qkalvora.h"
#include "game/shop_events/shop_hub.h"
#include "game/shop_events/vip_tower_sys.h"
#include "game/ui/player_face.h"
#include "game/ui/tips_window.h"
#include "game/ui/ui_manager.h"

Global<std::vector<UserData>> PVPMainPanelManager::rankList;
Global<MyInfo> PVPMainPanelManager::myInfo;
Global<int> PVPMainPanelManager::totalCount;

// Lines come in several layouts. Fields under optional may be missing from one, so show() tests
// them before use; the others it uses untested.
DESCRIBE_TYPE(PVPPlayerInfo, fields(HeadImage, RankImage, vipLineBg, Name, Rank, Score),
              optional(RankSign, RankDescrib, Level, Power, Heroes))
DESCRIBE_TYPE(PVPMainPanelManager,
              fields(Ranking, RankTitle, TimeCountDown, RemainningChallgeNum, MyCurrRankInfo, buyChallengeWindow,
                     rankBG, lastAward, notJoinTip, lastTypeText, lastRankText, lastScoreText, diamondNumText),
              calls(BtnFamous, BtnStepWiseInfo, BtnDetails, BtnToRuler, BtnHonorMall, BtnReady, ADDChanllageNum))

using enum PanelName;

// ---- A line -------------------------------------------------------------------------------------------------------

void PVPPlayerInfo::show(const UserData& user) {
    // Ranks 1 to 3 get boxes 0 to 2, and all later ones share box 3: rank 2 gives 1, rank 57 gives
    // 3.
    const int medal = std::clamp(user.rank, 1, 4) - 1, vip = user.baseData.vipLevel;
    HeadImage->show(user.baseData);
    RankImage->sprite = Lookups::RankBox(medal);
    // The first three are told by their box alone; the number appears from rank 4 on.
    Rank->text = medal == 3 ? textOf(user.rank) : "";
    vipLineBg->sprite = Lookups::RankLineBg(VipTowerSys::GetVipInfo(vip).headBox);
    Name->text = user.name();
    // Scores are counted from kFirstScore, so it is added wherever one is shown, as in
    // SetLastRankInfo. The unit is left off in layouts that have a RankSign.
    Score->text = "分数:" + textOf(user.score + kFirstScore) + (RankSign ? "" : "分");
    if (Level) Level->text = "等级:" + textOf(user.baseData.Level);
    if (Power) Power->text = "战力:" + textOf(user.pvpData.power);
    if (RankSign) RankSign->sprite = ArenaTier::of(user.level).sign;
    if (RankDescrib) RankDescrib->text = ArenaTier::of(user.level).name;
    if (Heroes) Heroes->show(user.pvpData);
}

// ---- The page -----------------------------------------------------------------------------------------------------

void PVPMainPanelManager::BtnStepWiseInfo() { ShowPanel(PanelName::PVPRankTips_Window); }
void PVPMainPanelManager::BtnDetails() { ShowPanel(PanelName::PVPReward_Window); }
void PVPMainPanelManager::BtnToRuler() { ShowPanel(PanelName::PVPReward_Window); }
void PVPMainPanelManager::_OnPanelShown() {
    constexpr int kAdvertisement = 5;
    UIManagerBase::Instances()->DestroyPanel(PVPReadyFightPanel);  // the next one finds other opponents
    PVPDataManager::CheckNotUpload();                              // so that the ranking knows of it
    RequestServerRankList();
    KRNSDK::ShowAdAndVideo(kAdvertisement);
    // The ranking is fetched again when a new day begins while the page is open.
    listen(TimeDataManager::ClearData, &PVPMainPanelManager::RequestServerRankList);
}
void PVPMainPanelManager::onFrame() {
    TimeCountDown->text = "结算剩余时间：" + ArenaWeek::timeLeft(22);
    RemainningChallgeNum->text = textOf(PVPDataManager::ReadChallengeNum());
}

void PVPMainPanelManager::RequestServerRankList() {
    constexpr int kListed = 10;
    // Stays up until DealServerRankList hides it, also across a repeated request.
    ShowPanel(Waitting_Window);
    PVPDataManager::getPvpRank(kListed, {this, &PVPMainPanelManager::DealServerRankList});
}

void PVPMainPanelManager::DealServerRankList(const std::string& reply) {
    constexpr int kNoRanking = 1001;
    MDebug::Log("下载排行榜" + reply);
    // The reply can arrive after the player has left the page; then there is nothing to draw.
    if (!active()) return;
    auto answer = ServerJsonArray::Parse(reply);
    if (answer && answer->myInfo && answer->myInfo->level != PVPDataManager::rankgrade) {
        // The reply names another tier than the one remembered, so that one is taken over and the
        // ranking requested again. Without storing it first, the same difference could come back
        // with each reply and the requests would go on.
        PVPDataManager::rankgrade = answer->myInfo->level;
        return RequestServerRankList();
    }
    HidePanel(Waitting_Window);
    if (answer && PVPDataManager::isShutOut(answer->status)) return;
    if (!answer || !answer->myInfo) {
        Action<> back(this, &PVPMainPanelManager::BaseReturn);
        // Both buttons lead back, since the page has nothing to show without an answer.
        return TipsWindow::Instance()->CreatPopWindow(
            fillIn("因数据异常，无法访问联网功能!\n如有疑问，请联系客服解决\n[错误码:{0}]", kNoRanking), "确认", "取消",
            back, back);
    }
    rankList = answer->list;
    // Players of equal rank keep the order in which the server sent them.
    std::ranges::stable_sort(rankList.get(), {}, &UserData::rank);
    myInfo = *answer->myInfo;
    totalCount = answer->count;
    InitPlayerListInfo();
    InitMyRankInfo();
    SetLastRankInfo();
}

void PVPMainPanelManager::InitPlayerListInfo() {
    // Rows are used again while scrolling, so the listener is replaced and not added. The row
    // number points into rankList, which must therefore be set before the rows.
    Ranking->setRows(int(rankList->size()), Action<int, ObjectRef>(this, [this](int i, ObjectRef row) {
                         row->get<PVPPlayerInfo>()->show(rankList->at(size_t(i)));
                         row->get<Button>()->click.only(this, [this, i] { RankInfoBtn(i); });
                     }));
}

void PVPMainPanelManager::InitMyRankInfo() {
    const MyInfo& my = *myInfo;
    showStanding(*MyCurrRankInfo, my);
    // Either a rank or a score is enough to count as taking part.
    const bool isRanked = my.rank || my.score;
    // At least 1 is divided by, so a total of 0 does no harm. Rank 5 of 200 gives 5 / 200 * 100 =
    // 2.5 percent.
    const float part = float(my.rank) / float(std::max(1, *totalCount)) * 100;
    MyCurrRankInfo->Rank->text = isRanked ? fillIn("{0}名({1}%)", my.rank, fixedText(part, 2)) : "未参与";
    RankTitle->text = ArenaTier::of(my.level).name + "段位排行";
    // Shows the one background whose position equals the tier and hides the others.
    for (size_t tier = 0; tier < rankBG.size(); tier++) rankBG[tier]->setActive(int(tier) == my.level);
}

void PVPMainPanelManager::SetLastRankInfo() {
    const MyInfo& my = *myInfo;
    const bool tookPart = my.lastRank > 0;
    lastTypeText->text = tookPart ? ArenaTier::of(my.lastLevel).name : "未参与";
    lastRankText->text = (tookPart ? textOf(my.lastRank) : "-") + "名";
    lastScoreText->text = (tookPart ? textOf(my.lastScore + kFirstScore) : "-") + "分";
    // The award depends on last week's tier and the band of the rank. It is looked up only for
    // those who took part, as a rank of 0 has no place in it.
    diamondNumText->text =
        textOf(tookPart ? PVPDataManager::PVPAward[my.lastLevel][PVPDataManager::bandOf(my.lastRank)] : 0);
    // The tier label isn't hidden with these two, because it carries the words for not having
    // taken part.
    for (auto& value : {lastRankText, lastScoreText}) value->object()->setActive(tookPart);
    notJoinTip->setActive(!tookPart);
    lastAward->setActive(tookPart);
}

// ---- What the player presses --------------------------------------------------------------------------------------

void PVPMainPanelManager::RankInfoBtn(int i) {
    MDebug::Log(i);
    ShowPanel<PVPPlayerInfoManager>(rankList->at(size_t(i)));
}
void PVPMainPanelManager::BtnFamous() {
    if (!QKalvora::IsHaveInternet()) return sayTip("请检查网络连接！");
    ShowPanel(PVPFamous_Window);
}
void PVPMainPanelManager::BtnHonorMall() { ShowPanel<WShopManager>(WShopManager::GloryMall); }
void PVPMainPanelManager::ADDChanllageNum(int num) {
    // Adds to the stored number, so a negative num takes challenges away.
    PVPDataManager::SaveChallengeNum(PVPDataManager::ReadChallengeNum() + num);
}

void PVPMainPanelManager::BtnReady() {
    if (!QKalvora::IsHaveInternet()) return sayTip("请检查网络连接！");
    // During the settling a press does nothing, and this comes before the offer to buy challenges.
    if (ArenaWeek::isSettling()) return;
    if (PVPDataManager::ReadChallengeNum() < 1)
        return buyChallengeWindow->OnShow(Action<>(&PVPDataManager::AddChallenges));
    // The ready panel gets the player's team through this static list, so it is filled before the
    // panel opens. No challenge is taken off here.
    PVPReadyFightManager::PVPFightList = FightTeam::Instance()->ToPlayRole;
    ShowPanel(PVPReadyFightPanel);
}
