/*
 * Shows the page of the honour battle: the ranking, the player's own results and the boxes that
 * his victories open. begin draws what is already known and then asks the service, whose answer
 * fills MyRankData and has the page drawn again; boxes and the right to fight hang on that value.
 * From BtnReady the way leads through the fetch of a rival to the page where heroes are chosen,
 * and the rival waits in MultiPVPManager meanwhile. Answers that come when the page isn't active
 * are dropped.
 */
#include "game/pvp/multi_pvp_panel.h"

#include "engine/base/device.h"
#include "engine/base/settings_store.h"
#include "engine/base/text.h"
#include "game/ads_mail/krnsdk.h"
#include "game/chat/heard.h"
#include "game/core/mdebug.h"
#include "game/core/panel_name.h"
#include "game/core/player_prefs.h"
#include "game/core/reset_table.h"
#include "game/core/time_data_manager.h"
#include "game/items/goods_grants.h"
#include "game/items/lookups.h"
#include "game/pvp/arena_week.h"
#include "game/pvp/multi_pvp_manager.h"
#include "game/pvp/multi_pvp_player_info.h"
#include "game/pvp/pvp_data_manager.h"
#include "game/pvp/rival_faces.h"
#include "game/sdk/qkalvora.h"
#include "game/sdk/server_save_manager.h"
#include "game/shop_events/shop_hub.h"
#include "game/shop_events/vip_tower_sys.h"
#include "game/stages/tutorial_step_analy.h"
#include "game/ui/player_face.h"
#include "game/ui/tile.h"
#include "game/ui/tips_window.h"
#include "game/ui/ui_manager.h"

Global<std::optional<MyInfo>> MultiPvpPanel::MyRankData;
Global<std::array<int, MultiPvpPanel::kBoxes>> MultiPvpPanel::getInfo;

static const AtReset newHonourDay("MultiPvpPanel::ClearData", MultiPvpPanel::ClearData);
static const AtReset oldHonourBoxes("MultiPvpPanel::ReadOldData", MultiPvpPanel::ReadOldData);

DESCRIBE_TYPE(MultiPvPCell, fields(Name, Rank, winCount, HeadImage, rankTag, BG, roles, FirstTag))
DESCRIBE_TYPE(MultiPvpPanel,
              fields(Ranking, TimeCountDown, RankTitle, weekWin, Record, NormalUI, RongyaoUI, detailUI, awardUI,
                     rongyaoAward, MyWinSlider, rankSign, failImage, BoxImage, Contents),
              calls(PressBox, BtnFamous, BtnStepWiseInfo, BtnDetails, BtnHonorMall, BtnReady, BtnOfEnter, BtnTsetReady,
                    ShowDetail, CloseDetail, ShowAward, CloseAward, CloseRongyaoAward))

constexpr int kWinsOfDay = 10, kDefeatsOfDay = 3;
constexpr int kNoAnswer = 10006;  // what players can tell the support

// ---- The boxes ----------------------------------------------------------------------------------------------------

void MultiPvpPanel::BtnStepWiseInfo() { ShowPanel(PanelName::PVPRankTips_Window); }
void MultiPvpPanel::BtnDetails() { ShowPanel(PanelName::PVPReward_Window); }
// The victories must rise from box to box. The page takes box i as open when i is below the count
// of boxesOpenedBy, which is right only in this order.
const std::array<MultiPvpPanel::Reward, MultiPvpPanel::kBoxes>& MultiPvpPanel::rewards() {
    constexpr int kDiamonds = 1, kGold = 2, kChips = 6, kHonour = 21;
    static const std::array<Reward, kBoxes> all{{{2, {{kGold, 2000, 1}, {kChips, 20, 1}, {kHonour, 100, 1}}},
                                                 {4, {{kGold, 4000, 1}, {kChips, 30, 1}, {kHonour, 200, 1}}},
                                                 {7, {{kDiamonds, 50, 1}, {kChips, 300, 1}, {kHonour, 400, 1}}},
                                                 {10, {{kDiamonds, 100, 1}, {kChips, 400, 1}, {kHonour, 800, 1}}}}};
    return all;
}
int MultiPvpPanel::boxesOpenedBy(int wins) {
    // Seven victories reach 2, 4 and 7 and give 3, so boxes 0 to 2 are open.
    return int(std::ranges::count_if(rewards(), [&](auto& reward) { return wins >= reward.wins; }));
}
// There is no further sign for the last box: 10 victories show the same one as 7.
Sprite MultiPvpPanel::signOf(int wins) { return Lookups::MultiRankSign(std::min(boxesOpenedBy(wins), 3)); }

void MultiPvpPanel::ReadGet() {
    auto flags = splitNonEmpty(MPlayerPrefs::GetString(SAVE_GET_AWARD), "_");
    // Flags that are missing count as not taken, and anything but "0" as taken: "1_0" marks the
    // first box only.
    for (size_t i = 0; i < getInfo->size(); i++) getInfo[i] = i < flags.size() && flags[i] != "0";
}
void MultiPvpPanel::SaveGet(int index) {
    // All flags are written together, so getInfo must have been read before, or the other boxes
    // would be stored as not taken.
    getInfo->at(size_t(index)) = 1;
    MPlayerPrefs::SetString(SAVE_GET_AWARD, join(*getInfo, "_"));
}
void MultiPvpPanel::ClearData() {
    MPlayerPrefs::DeleteKey(SAVE_GET_AWARD);
    getInfo = {};
    MyRankData = {};  // yesterday's victories open none of today's boxes
}
void MultiPvpPanel::ReadOldData() {
    // Has to come first, because each SaveGet below writes the whole set of flags.
    ReadGet();
    for (int box = 0; box < 3; box++) {
        const std::string old = str + textOf(box);
        if (!settings().has(old)) continue;
        SaveGet(box);
        // The single key goes once its box is marked in the joined flags, so each is carried over
        // once.
        settings().remove(old);
    }
}

void MultiPvpPanel::GetBoxItem(int num) {
    std::vector<GoodsInfo> goods;
    {
        SettingsStore::Group together(settings());
        // Marked before the goods are added: PressBox passes over a marked box, so another press
        // brings nothing.
        SaveGet(num);
        for (auto& one : rewards().at(size_t(num)).goods)
            for (auto& got : GoodsGrants::AddAllData(one.Type, one.Num, OUTPUTTYPE::多人pvp, one.Quality))
                goods.push_back(got);
    }
    // Draws the boxes again, so that this one appears as opened.
    InitMyRankInfo();
    GoodsGrants::SetGetWindowUI(goods);
}

void MultiPvpPanel::PressBox(int num) {
    // Without an answer of the service no box counts as open, and a press shows the list of
    // prizes. With four victories boxes 0 and 1 can be taken, while box 2 leads to the list. A box
    // that is open and already taken does nothing.
    const bool isOpen = MyRankData.get() && num < boxesOpenedBy(MyRankData.get()->wins);
    if (!isOpen) ShowAward();
    else if (!getInfo->at(size_t(num))) GetBoxItem(num);
}

// ---- Shown ---------------------------------------------------------------------------------------------------------

void MultiPvpPanel::_OnPanelCreated() {
    // The prizes are constant, so it is enough to fill them in once. Contents may not be longer
    // than rewards, whose index isn't checked here.
    for (size_t i = 0; i < Contents.size(); i++) {
        auto& reward = rewards()[i];
        Contents[i]->below("Wins")->get<Label>()->text = textOf(reward.wins) + "胜";
        auto tiles = Contents[i]->allBelow<Tile>(Hidden::With);
        for (size_t k = 0; k < tiles.size(); k++) tiles[k]->showGoods(reward.goods, k);
    }
}

void MultiPvpPanel::_OnPanelShown() {
    // If the day changes while the page is open, everything is loaded and asked for again.
    listen(TimeDataManager::ClearData, &MultiPvpPanel::begin);
    KRNSDK::ShowAdAndVideo(7);
    begin();
}
void MultiPvpPanel::_OnPanelHidden() {
    // Otherwise a page that was left open on top would still be there the next time.
    for (ObjectRef page : {detailUI, awardUI, rongyaoAward}) page->hide();
}

void MultiPvpPanel::begin() {
    ReadGet();
    // Must run before a fight is chosen, as it loads the heroes' tables and sets them back on a
    // new day.
    MultiPVPManager::ClearData();
    // The last known ranking bridges the time until the answer comes.
    InitPlayerListInfo(MultiPVPManager::Instance()->Ranklist);
    InitMyRankInfo();
    // During the tutorial the service isn't asked, so the page stays with what is already known.
    if (!TutorialStepAnaly::TutorialPlaying) RequestServerRankList();
}

void MultiPvpPanel::onFrame() { TimeCountDown->text = "剩余时间：" + ArenaWeek::timeLeft(23); }

void MultiPvpPanel::OpenWattingWindow(bool open) {
    auto ui = UIManagerBase::Instances();
    open ? ui->OpenPanel(PanelName::Waitting_Window) : ui->HidePanel(PanelName::Waitting_Window);
}

void MultiPvpPanel::InitPlayerListInfo(std::vector<UserData> list) {
    // The list is a copy, so begin can pass Ranklist itself, which is replaced below. Players of
    // equal rank keep the order in which they came, and only the first ten stay.
    std::ranges::stable_sort(list, {}, &UserData::rank);
    if (list.size() > 10) list.resize(10);
    // Stored before the rows are set, because the rows and RankInfoBtn look players up in Ranklist
    // by their index.
    MultiPVPManager::Instance()->Ranklist = list;
    Ranking->setRows(int(list.size()), Action<int, ObjectRef>(this, [this](int i, ObjectRef row) {
                         row->get<MultiPvPCell>()->show(MultiPVPManager::Instance()->Ranklist.at(size_t(i)));
                         row->get<Button>()->click.only(this, [this, i] { RankInfoBtn(i); });
                     }));
}

void MultiPvPCell::show(const UserData& user) {
    // Ranks 1 to 3 become 0 to 2 and all later ones 3. Rank 2 gives 1 and shows only its box; rank
    // 7 gives 3 and has its number written out.
    const int medal = std::clamp(user.rank, 1, 4) - 1;
    HeadImage->show(user.baseData);
    BG->sprite = Lookups::RankLineBg(VipTowerSys::GetVipInfo(user.baseData.vipLevel).headBox);
    Name->text = user.name();
    rankTag->sprite = Lookups::RankBox(medal);
    Rank->text = medal == 3 ? textOf(user.rank) : "";
    winCount->text = "胜场:" + textOf(user.wins);
    roles->show(user.pvpData);
    FirstTag->setActive(user.rank == 1);
}

void MultiPvpPanel::InitMyRankInfo() {
    const bool isWeekend = ArenaWeek::isWeekend();
    // Before the first answer, and after a reset, the page shows an empty result.
    const MyInfo mine = MyRankData.get().value_or(MyInfo());
    NormalUI->setActive(!isWeekend);
    RongyaoUI->setActive(isWeekend);
    RankTitle->text = isWeekend ? "本周末实时排名" : "上周末荣耀榜";
    weekWin->text = textOf(mine.wins);
    // Weekends have no limit of ten victories, so the bar is stopped at full: 7 fill 0.7 of it,
    // and 14 no more than 10.
    MyWinSlider->amount = std::min(1.f, float(mine.wins) / kWinsOfDay);
    Record->text = fillIn("{0}胜 {1}负", mine.wins, mine.defeats());
    // Two defeats light the first two marks.
    for (size_t i = 0; i < failImage.size(); i++) failImage[i]->setActive(int(i) < mine.defeats());
    const int opened = boxesOpenedBy(mine.wins);
    rankSign->sprite = signOf(mine.wins);
    for (int i = 0; i < kBoxes; i++) showBox(i, i < opened);
}

void MultiPvpPanel::showBox(int num, bool isOpen) {
    ObjectRef box = BoxImage.at(size_t(num));
    // Exactly one of the three pictures is on: closed, open to be taken, or emptied. A flag of a
    // box that isn't open has no effect here.
    const bool isTaken = getInfo[size_t(num)];
    box->below("BoxNormal")->setActive(!isOpen);
    box->below("BoxHightlight")->setActive(isOpen && !isTaken);
    box->below("BoxOpened")->setActive(isOpen && isTaken);
}

void MultiPvpPanel::RankInfoBtn(int i) {
    // Set before the window is shown, as this is the way the chosen player is handed over.
    MultiPVPPlayerInfoManager::gamedata = MultiPVPManager::Instance()->Ranklist.at(size_t(i));
    ShowPanel(PanelName::MultiPVPPlayerInfo_Window);
}
void MultiPvpPanel::BtnFamous() {
    if (!QKalvora::IsHaveInternet()) return sayTip("请检查网络连接！");
    ShowPanel(PanelName::PVPFamous_Window);
}
void MultiPvpPanel::BtnHonorMall() { ShowPanel<WShopManager>(WShopManager::GloryMall); }
void MultiPvpPanel::ShowAward() { (ArenaWeek::isWeekend() ? rongyaoAward : awardUI)->show(); }

// ---- The service ---------------------------------------------------------------------------------------------------

static void openArenaInstead() {
    auto ui = UIManagerBase::Instances();
    ui->OpenPanel(PanelName::PVPMainPanel);
    ui->DeletePanel(PanelName::MultiPvp);  // or the way back would lead into the same failure
}

void MultiPvpPanel::RequestServerRankList() {
    OpenWattingWindow(true);
    PVPDataManager::CheckNotUpload(SAVE_KEY_ENUM::pvp3);  // so that the ranking knows of it
    PVPDataManager::getMultiPvpRank(10, {this, &MultiPvpPanel::DealServerRankList});
}

void MultiPvpPanel::DealServerRankList(const std::string& reply) {
    MDebug::Log("下载排行榜" + reply);
    if (!active()) return;
    OpenWattingWindow(false);
    auto answer = ServerJsonArray::Parse(reply);
    // Looked at before the other failures, so that a player who is shut out isn't offered the way
    // to the arena.
    if (answer && PVPDataManager::isShutOut(answer->status)) return;
    // An answer without the player's own result counts as a failure too, since neither boxes nor
    // fights can be judged without it. Both buttons of the window lead away from here.
    if (!answer || !answer->myInfo) {
        Action<> leave(&openArenaInstead);
        return TipsWindow::Instance()->CreatPopWindow(PVPDataManager::failure(kNoAnswer), "确认", "取消", leave, leave);
    }
    // Has to be set before InitMyRankInfo, which reads it for the boxes and the record.
    MyRankData = answer->myInfo;
    InitPlayerListInfo(answer->list);
    InitMyRankInfo();
}

bool MultiPvpPanel::hasFightsLeft() {
    auto& today = MyRankData.get();
    // On weekdays the tenth victory or the third defeat ends the day, whichever comes first: 9
    // wins and 2 defeats still allow a fight. At weekends an answer from the service is all that
    // is needed.
    return today && (ArenaWeek::isWeekend() || (today->wins < kWinsOfDay && today->defeats() < kDefeatsOfDay));
}

void MultiPvpPanel::BtnReady() {
    if (!QKalvora::IsHaveInternet()) return sayTip("请检查网络连接！");
    if (QKalvora::UID().empty()) return sayTip("您的网络连接不佳，可能无法上传分数,\n连接网络状态下重启游戏即可");
    // While the week is being settled the button does nothing and says nothing.
    if (ArenaWeek::isSettling()) return;
    const bool isFightOpen = !PVPDataManager::GetNotUpload(SAVE_KEY_ENUM::pvp3).empty();  // there is room for one
    if (isFightOpen) sayTip("上一场的结果还在路上，请稍后再试");
    // Both cases ask for the ranking again, which also deals with the open result. The answer only
    // redraws the page, so the player has to press once more.
    if (isFightOpen || !MyRankData.get()) return RequestServerRankList();
    if (!hasFightsLeft()) return sayTip("今天挑战次数已用尽！");
    BtnOfEnter();
}
void MultiPvpPanel::BtnOfEnter() {
    OpenWattingWindow(true);
    // The number of victories goes along with the request, held between 1 and 10: a player without
    // any asks as one with 1, and 14 at a weekend count as 10.
    PVPDataManager::GetMultiPvpUserData(std::clamp(MyRankData.get().value_or(MyInfo()).wins, 1, 10),
                                        {this, &MultiPvpPanel::DealServerUserData});
}
void MultiPvpPanel::BtnTsetReady() { ShowPanel(PanelName::MultiPvpHeroPanel); }

void MultiPvpPanel::DealServerUserData(const std::string& text) {
    MDebug::Log("下载玩家战斗数据" + text);
    if (!active()) return;
    OpenWattingWindow(false);
    const Json reply = Json::parse(text);
    const int status = reply["status"].integer();
    // Checked before the rival is read, so that this status gets its own message, with the way out
    // of the game, and not the one for a failed fetch.
    if (status == ServerSaveManager::kBlacklisted) {
        MDebug::LogError("被拉黑");
        return ServerSaveManager::GetErrorMsgPopTip(
            fillIn("因数据异常，无法访问联网功能!\n如有疑问，请联系客服解决\n[错误码:{0}]", status),
            Action<>(&Device::exit));
    }
    // Without a rival that can be read, the player stays on this page and can press again.
    auto rival = PVPDataManager::readRival(reply["data"], SAVE_KEY_ENUM::pvp3);
    if (!rival)
        return TipsWindow::Instance()->CreatPopWindow(fillIn("获取对战数据失败!请稍后再试!\n[错误码:{0}]", kNoAnswer),
                                                      {}, {});
    const PlayerData player = PlayerData::ParseDamaged(reply["data"]["user"].text());
    // Must be in place before the page of heroes opens, for the fight started there takes its
    // opponent from here.
    MultiPVPManager::Instance()->opponent = Shared(Opponent{
        .team = std::move(*rival), .name = heardName(player.PlayerName), .face = player.icon, .vip = player.vipLevel});
    ShowPanel(PanelName::MultiPvpHeroPanel);
}
