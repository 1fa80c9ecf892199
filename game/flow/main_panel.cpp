#include "game/flow/main_panel.h"

#include <map>

#include "engine/base/text.h"

#include "engine/screen/layout.h"
#include "game/core/data_manager.h"
#include "game/core/player_data_manager.h"
#include "game/core/time_data_manager.h"
#include "game/flow/ui_game_manager.h"
#include "game/stages/tutorial_step_analy.h"
#include "game/ui/cue_not_open.h"
#include "game/ui/tips_window.h"
#include "game/ui/ui_manager.h"

DESCRIBE_TYPE(MainPanelManager, fields(isTest, HeadImage, Name, Level, vipLevel, EXP, Signs),
              optional(headBoxBG, SensitivityObj, cdText1, cdText2),
              calls(ClickChioceHeadImg, BtnOfRename, BtnGoHeroMapPanel, BtnGoShopPanel, BtnOfOpenGiftCenter, BtnOfOpenWelfareCenter,
                    BtnOfOpenDailyTask, BtnOfShowRankList, ShowChatwindow, EnterPVPModle, GotoPVP, GotoPlot, BtnOfOpenUnionScene,
                    BtnOfHomeEnter, BtnOfFreeGold, BtnOfFreeDiamond, ThisReturn, TouchDown, TouchDrag, SetRedPoint))

// ---- Signs --------------------------------------------------------------------------------------------------------

static std::map<std::string, std::function<bool()>>& signs() {
    static std::map<std::string, std::function<bool()>> all;
    return all;
}
HubSign::HubSign(const char* widget, std::function<bool()> shows) { signs()[widget] = std::move(shows); }

static const HubSign tournament("tournament", [] { return PlayerDataManager::Instance()->Player.Scene > 9; });
static const HubSign dailyTask("dailyTaskButton", [] { return TimeDataManager::GetTotalGameDay() > 0; });

void MainPanelManager::showSigns() {
    for (auto& [name, shows] : signs())
        if (ObjectRef sign = object()->below(name)) {
            bool on = false;
            guarded(this, name, [&] { on = shows(); });  // a failing feature costs its own sign only
            sign->setActive(on);
        }
}
void MainPanelManager::SetRedPoint() { showSigns(); }

// ---- The player ---------------------------------------------------------------------------------------------------

static PlayerData& player() { return PlayerDataManager::Instance()->Player; }

void MainPanelManager::SetHeadImage() {
    if (Sprite head = findSprite(player().icon)) HeadImage->sprite = head;
}
void MainPanelManager::SetPlayerName() { Name->text = player().PlayerName; }
void MainPanelManager::RefreshVipLevel() { vipLevel->text = "VIP " + std::to_string(PlayerDataManager::Instance()->GetVip()); }
void MainPanelManager::UpdatePlayerLevel() { Level->text = "Lv." + std::to_string(player().Level); }
void MainPanelManager::UpdatePlayerExp() {
    int needed = PlayerDataManager::Instance()->getLevelUpExp();
    fillTo(EXP, needed > 0 ? clamp01(float(player().Exp) / float(needed)) : 1, .4f);
}

// ---- Showing and hiding -------------------------------------------------------------------------------------------

void MainPanelManager::_OnPanelCreated() {
    SetHeadImage();
    SetPlayerName();
    Vec2 screen = Screen::size();
    if (screen.x / screen.y > 1.5f) POS_X = 13;
}

void MainPanelManager::_OnPanelShown() {
    SetCd(1, -1), SetCd(2, -1);
    GetScene();
    UIManagerBase::Instances()->CleanUIPanel();
    SetHeadImage();
    SetPlayerName();
    UpdatePlayerExp();
    UpdatePlayerLevel();
    RefreshVipLevel();
    nameBuildings();
    callEvery(.5f, 20, &MainPanelManager::SwapModel);
    IsFromGetHeroPanel = false;
    IsMainPanel = IsExistence = true;
    OpenFirstActivity();
}

void MainPanelManager::_OnPanelHidden() {
    cancelCalls();
    stopRoutines();
    CloseEffect();
    IsExistence = false;
}

void MainPanelManager::onFrame() {
    ClickModel();
    showVideoTime(videoCD1, cdText1);
    showVideoTime(videoCD2, cdText2);
}

// ---- What is open -------------------------------------------------------------------------------------------------

PanelName MainPanelManager::CheckCondition(PanelName target) {
    if (isTest) return target;
    if (target != PanelName::PVPMainPanel || TutorialStepAnaly::TutorialPlaying) return AnyPanel::CheckCondition(target);
    if (player().Scene <= 9) {
        CueNotOFuntionManager::ShowID = 5;
        return PanelName::CueNotOpen_Window;
    }
    if (!hasOnlineTeam("对战功能需要连接网络,请打开网络后重试！")) return PanelName::Null;
    DateTime now = TimeDataManager::NowTime();
    if (now.dayOfWeek() != 0 || now.hour() < 23) return target;
    TipsWindow::Instance()->CreatPopWindow(
        fillIn("竞技场正在结算中,\n结算剩余时间{0}分{1}秒", 59 - now.minute(), 59 - now.second()), {}, {});
    return PanelName::Null;
}
