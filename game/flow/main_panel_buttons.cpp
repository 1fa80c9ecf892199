// The ways out of the hub.
#include "engine/base/json.h"
#include "engine/base/log.h"
#include "engine/base/text.h"
#include "engine/core/scene.h"
#include "engine/core/template.h"
#include "engine/screen/widget.h"
#include "game/ads_mail/activity_system.h"
#include "game/ads_mail/video_play_manager.h"
#include "game/core/panel_name.h"
#include "game/core/player_data_manager.h"
#include "game/core/player_prefs.h"
#include "game/core/time_data_manager.h"
#include "game/flow/levels.h"
#include "game/flow/main_panel.h"
#include "game/flow/ui_game_manager.h"
#include "game/guild/union_panel.h"
#include "game/heroes/hero_gallery.h"
#include "game/heroes/role_data_manager.h"
#include "game/sdk/q_common_api.h"
#include "game/sdk/qkalvora.h"
#include "game/shop_events/shop_hub.h"
#include "game/ui/cue_not_open.h"
#include "game/ui/screens.h"
#include "game/ui/text_format.h"
#include "game/ui/tips_window.h"
#include "game/ui/ui_manager.h"

using enum PanelName;

// ---- What features have told the hub ------------------------------------------------------------------------------

void MainPanelManager::bindButtons() {
    for (auto& [name, entry] : HubEntries::all().buttons) {
        ObjectRef button = object()->below(name);
        if (!button) {
            logError("the hub has no place for the button " + name);
            continue;
        }
        auto& click = button->get<Button>()->click;
        if (entry.call == HubCall::Invites) click.add(this, [name = name] { answer(name); });
        if (click.authored.empty()) click.add(this, [this, target = entry.target] { leadTo(target); });
    }
}

void MainPanelManager::leadTo(PanelName target) {
    if (canEnter(target)) InterfaceJump(target);
}

// ---- Ways with conditions of their own ----------------------------------------------------------------------------

void MainPanelManager::ClickChioceHeadImg() { ShowPanel(PlayerHeadPanel_Window); }
void MainPanelManager::BtnOfRename() {
    if (!isNameReviewed()) InterfaceJump(ReName_Window);
}
void MainPanelManager::BtnGoHeroMapPanel() {
    ::HerosMapPanel::IsNeedUpdate = true;
    ShowPanel(HerosMapPanel);
}
void MainPanelManager::BtnGoShopPanel() { ShowPanel<WShopManager>(WShopManager::Summons); }
void MainPanelManager::BtnOfOpenGiftCenter() { ShowPanel(GiftCenter_Window); }
void MainPanelManager::BtnOfOpenWelfareCenter() { ShowPanel(WelfareCenter_Window); }
void MainPanelManager::BtnOfOpenDailyTask() { ShowPanel(DailyTask_Window); }
void MainPanelManager::BtnOfOpenZhengLuMain() { ShowPanel(LegendMissionSelect); }
void MainPanelManager::BtnOfOpenInfinityChallenge() { ShowPanel(UniverseChaseOrdersPanel); }

void MainPanelManager::BtnOfShowRankList() {
    if (canEnter(RankManagerPanel_Window)) ShowPanel(RankManagerPanel_Window);
}

void MainPanelManager::ShowChatwindow() {
    if (!QKalvora::IsHaveInternet()) sayTip("当前没有网络连接!");
    else if (canEnter(Chat_Window)) ShowPanel(Chat_Window);
}

bool MainPanelManager::isArenaOnline() {
    if (UIManagerBase::IsOnline()) return true;
    sayTip("对战功能需要连接网络,请打开网络后重试！");
    return false;
}

void MainPanelManager::BtnOfShowActivity() {
    Json player;
    player["score"] = 0;
    player["dropCount"] = 0;
    player["level"] = textOf(PlayerDataManager::Instance()->Player.Level);
    player["data"] = ActivitySystem::progressText();
    QCommonAPI::OpenH5WebPage(player.write());
}

void MainPanelManager::BtnOfToVexa() {
    QKalvora::jumpVEXAPlatformBridge(Action<bool>([](bool isThere) {
        if (!isThere) sayTip("这台设备上没有安装游戏中心");
    }));
}

void MainPanelManager::EnterPVPModle() {
    if (!isArenaOnline()) return;
    if (QKalvora::UID().empty())
        return TipsWindow::Instance()->CreatPopWindow(
            "当前状态不能进入竞技场，\n请在连接网络状态下重启游戏后重试!\n[错误码:10008]", {}, {});
    leadTo(PvpSelectPanel);
}
void MainPanelManager::GotoPVP() { ShowPanel(PvpSelectPanel); }
void MainPanelManager::GotoPlot() { ShowPanel(TollgatePanel); }

bool MainPanelManager::canEnter(PanelName target) {
    if (isTest || isUnlocked(target)) return true;
    auto& toast = screenRow(target).toast;
    if (toast.empty()) ShowPanel(CueNotOFuntionManager::NoticeOf(target));
    else sayTip(toast);
    return false;
}

void MainPanelManager::BtnOfOpenUnionScene() {
    if (!QKalvora::IsHaveInternet()) sayTip("当前没有网络连接!");
    else if (canEnter(UnionPanel)) UnionPanelManager::Enter(*this);
}

void MainPanelManager::BtnOfHomeEnter() { OpenHomeScene(); }
void MainPanelManager::OpenHomeScene() {
    if (canEnter(HomeDisplayPanel)) Levels::Instance()->EnterPlace("jiayuan", HomeDisplayPanel);
}

static bool hasRun() { return MPlayerPrefs::GetInt("RunMode") == 1; }
void MainPanelManager::BtnOfRunMode() {
    if (hasRun()) return sayTip("今天已经跑过了，明天再来！");
    Action<> run([] {
        MPlayerPrefs::SetInt("RunMode", 1);
        Levels::Instance()->enter({.kind = FROMTYPE::跑酷,
                                   .team = RoleDataManager::Instance()->FightRoleList,
                                   .returnTry = Action<>([] { MPlayerPrefs::SetInt("RunMode", 0); })},
                                  "RunMode");
    });
    TipsWindow::Instance()->CreatPopWindow("彩虹桥每天只能跑一次。准备好了吗？", "出发", "等一下", run, {});
}

void MainPanelManager::ThisReturn() {
    auto game = UIGameManager::Instance();
    game->start(game->ToCover());
}

// ---- Free videos --------------------------------------------------------------------------------------------------

static constexpr float kVideoPause = 300;  // seconds

static Global<std::optional<DateTime>> videoDTime1, videoDTime2;  // when the last reward was given

void MainPanelManager::SetCd(int slot, float seconds) {
    auto& left = slot == 1 ? videoCD1 : videoCD2;
    auto& last = slot == 1 ? *videoDTime1 : *videoDTime2;
    if (seconds >= 0) {
        left = seconds;
        last = TimeDataManager::NowTime();
    } else if (last) {
        const float since = float((TimeDataManager::NowTime() - *last).totalSeconds());
        left = std::min(kVideoPause - since, kVideoPause);  // the clock may have been set back
    } else left = -1;
}

void MainPanelManager::showVideoTime(Global<float>& left, Ref<Label> text) {
    if (!text) return;
    if (*left > 0) *left -= Clock::unscaledDelta();
    text->object()->setActive(*left > 0);
    if (*left > 0) text->text = minutesText(int(*left));
}

void MainPanelManager::playFreeVideo(int slot, VideoPosEnum film, AllItems goods, int count) {
    if ((slot == 1 ? *videoCD1 : *videoCD2) > 0) return;
    Action<> reward(this, [=] {
        auto game = UIGameManager::Instance();
        game->SetGetWindowUI(goods, count, 1);
        game->AddAllData(goods, count, OUTPUTTYPE::看视频);
        SetCd(slot, kVideoPause);
    });
    VideoPlayManager::PlayVideo(film, reward);
}
void MainPanelManager::BtnOfFreeGold() { playFreeVideo(1, VideoPosEnum::免费金币, AllItems::金币, 20000); }
void MainPanelManager::BtnOfFreeDiamond() { playFreeVideo(2, VideoPosEnum::免费钻石, AllItems::钻石, 20); }
