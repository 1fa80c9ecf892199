#include "game/flow/cover.h"

#include "engine/base/device.h"
#include "engine/base/settings_store.h"
#include "engine/base/text.h"
#include "engine/core/scene.h"
#include "engine/screen/controls.h"
#include "game/ads_mail/mail_system.h"
#include "game/core/mdebug.h"
#include "game/core/panel_name.h"
#include "game/core/player_prefs.h"
#include "game/core/reset_table.h"
#include "game/flow/player_load.h"
#include "game/flow/ui_game_manager.h"
#include "game/sdk/get_all_archive.h"
#include "game/sdk/q_base_data.h"
#include "game/sdk/q_log.h"
#include "game/sdk/qchannel_id.h"
#include "game/sdk/qkalvora.h"
#include "game/sdk/sdk_control.h"
#include "game/sdk/sensitivity_check_data_manager.h"
#include "game/ui/audio_manager.h"
#include "game/ui/tips_window.h"
#include "game/ui/ui_manager.h"

Global<bool> CoverManager::showLoadingMask;
Global<bool> CoverManager::yetOpenADPage;
Global<bool> CoverManager::showGameRemind;
DESCRIBE_TYPE(NoticeItem, fields(NoticeTiletext, chose), optional(white, black), calls(Click))

DESCRIBE_TYPE(CoverManager,
              fields(playerId, mailNumber, noticeText, loadingMask, selectToggle, CDKeyInput, noticeContent,
                     CDKeyButton, CDKeyWindow, exitButton, GameRemind, kefuButton, vipBackground, archiveButton, Info,
                     Declare, JianTou, AgeTip, Tips, NoticeWindow, noticeButton, noticeCells, Buttons, buttonsPicture,
                     storeLogin, socialLogin, startButton, withStart),
              calls(BtnOfStartGame, ReadNotices, ExitNotice, ChangePlayer, BtnOfOpenArchivePanel, ShowCDKeyWindow,
                    GetCDKey, OpenButtons, ShowAgeTip, CloseAgeTip, OpenTips, CloseTips, BtnOfAgreeDeclare, CloseInfo,
                    OpenKefu, OpenMail, OpenActivityPage, LoginGame, BtnOfProtocol1, BtnOfProtocol2,
                    BtnOfCloseGameRemind, GoBack, ExitGame, BtnOfExit, BtnOfForceExit, BtnTestOpenAirport))

static const AtReset oldLogin("CoverManager::ReadOldData", CoverManager::ReadOldData);

std::string CoverManager::UID() {
    std::string uid = QKalvora::UID();
    MDebug::Log("UID >>> :" + uid);
    return uid;
}
void CoverManager::ReadOldData() {
    MPlayerPrefs::GetString(SAVE_YET_CHECK_ARCHIVE);
    MPlayerPrefs::GetInt(ISFIRSTCOMING);
}

// ---- Coming up ----------------------------------------------------------------------------------------------------

void CoverManager::_OnPanelCreated() {
    Declare->hide();
    if (!std::exchange(showLoadingMask.get(), true)) loadingMask->object()->show();
    start(showStartButton());
    selectToggle->chosen = settings().integer(TOGGLE) == 1;  // it starts that way
}

// The picture behind the title fades in, then the arrow asks for the tick that is still missing.
Routine CoverManager::showStartButton() {
    if (GameOptions::Instance()->isVIPVersion) co_await nextFrame();
    else if (sceneName() != "start") co_await loadSceneLater("start");
    fadeTo(loadingMask, 0, 3).onDone(this, &CoverManager::fadeMaskAway);
}
void CoverManager::fadeMaskAway() {
    loadingMask->object()->hide();
    showArrow();
    selectToggle->changed.add(this, &CoverManager::showArrow);
}
void CoverManager::showArrow() { JianTou->setActive(!selectToggle->isOn()); }

void CoverManager::_OnPanelShown() {
    auto game = UIGameManager::Instance();
    Info->hide();
    for (ObjectRef late : {startButton, withStart}) late->hide();
    vipBackground->setActive(game->isVIPVersion);
    kefuButton->setActive(ServerParameters::openKefuBtn);
    if (game->ConsumeAndSetting) game->ConsumeAndSetting->hide();
    game->SetCover_MainMask(false);
    callLater(2, &CoverManager::reveal);
    if (!std::exchange(isShowTips, true)) callLater(2, &CoverManager::askForNotices);
    listen(MailSystem::onUpdateMail, &CoverManager::showMailCount);
    exitButton->show();
    if ((QChannelID::IsHLNG() || QChannelID::IsXYNG()) && !std::exchange(showGameRemind.get(), true))
        GameRemind->show();
    if (MPlayerPrefs::GetInt("UnionSensitivityCheckData") || MPlayerPrefs::GetInt("NameSensitivityCheckData"))
        SensitivityCheckDataManager::Instance()->GetSensitivityCheckState();
}

void CoverManager::reveal() {
    playerId->text = "玩家编号:" + UID();
    for (ObjectRef late : {CDKeyButton, startButton, withStart}) late->show();
}

// An account's save is the server's copy. This device's has only what wasn't sent yet.
static void tellOfMendedArchive() {
    constexpr const char* kTold = "toldOfDamage";
    const auto how = settings().mended().how;
    const std::string damaged = join(*GetAllArchive::Damaged, ",");
    const bool isNews = settings().text(kTold) != damaged;
    if (isNews) settings().set(kTold, damaged);
    if (isNews && !damaged.empty())
        TipsWindow::Instance()->CreatNameUpdatewindow(
            "服务器上的存档曾经损坏", "能读取的内容都已经恢复，但有一部分已经丢失，本机也没有它们的备份。");
    else if (how == SettingsRescue::Earlier || how == SettingsRescue::Partial)
        TipsWindow::Instance()->CreatNameUpdatewindow(
            "本机的存档文件曾经损坏", "你的进度已经从服务器恢复，只有最后片刻还没有上传的部分可能需要重来。");
}

static void tellOfMendedSave() {
    if (PlayerLoad::isUserLoad && !GetAllArchive::IsFromDevice) return tellOfMendedArchive();
    auto& [how, damaged] = settings().mended();
    const char* result = how == SettingsRescue::Complete ? "已经完整修复，你的进度没有任何损失。"
                         : how == SettingsRescue::Earlier
                             ? "已经恢复到损坏前的上一次保存，只有最后片刻的进度可能需要重来。"
                         : settings().has(SaveKey::SAVE_PLAYER_DATA) ? "能读取的内容都已经恢复，但有一部分已经丢失。"
                                                                     : "里面的进度已经无法读取，只能重新开始。";
    std::string kept = damaged.empty() ? "" : "\n\n损坏的文件保留在：\n" + damaged;
    if (how != SettingsRescue::NotNeeded)
        TipsWindow::Instance()->CreatNameUpdatewindow("存档文件曾经损坏", result + kept);
}

void CoverManager::onStarted() {
    QLog::SetPrintLogTypes(PrintLogLevel::NONE);
    AudioManager::Instance()->PlayBGM(AudioName::主界面开场);
    CDKeyButton->setActive(QBaseData::GetServerParamI("iscode", 0) == 1);
    storeLogin->setActive(QBaseData::gameChannel == QGameChannel::敦岳);
    socialLogin->setActive(QBaseData::gameChannel == QGameChannel::若檀);
    playerId->text = "玩家编号:" + UID();
    showMailCount();
    if (!std::exchange(yetOpenADPage.get(), true)) QKalvora::GetAdPage();
    callLater(1, &CoverManager::checkCloudArchive);
    tellOfMendedSave();
}

void CoverManager::showMailCount() { mailNumber->text = std::to_string(MailSystem::GetNotReadMailNum()); }

// ---- Around the start button --------------------------------------------------------------------------------------

void CoverManager::OpenButtons() {
    std::vector<ObjectRef> shown;
    for (auto& button : Buttons->children())
        if (button->active()) shown.push_back(button);
    for (size_t i = 0; i < shown.size(); i++)
        moveXTo(shown[i], isOpenButton ? 50.f * float(i + 1) : 0, .05f * float(i + 1));
    turnTo(buttonsPicture, {0, 0, isOpenButton ? 0.f : 180.f}, .05f * float(shown.size()));
    isOpenButton = !isOpenButton;
}

void CoverManager::ShowAgeTip() { AgeTip->show(); }
void CoverManager::CloseAgeTip() { AgeTip->hide(); }
void CoverManager::OpenTips() { Tips->show(); }
void CoverManager::CloseTips() { Tips->hide(); }
void CoverManager::CloseInfo() { Info->hide(); }
void CoverManager::BtnOfAgreeDeclare() {
    MPlayerPrefs::SetInt(SHOWDECLARE, 1);
    Declare->hide();
    checkCloudArchive();
}

void CoverManager::OpenKefu() { QKalvora::OpenKefu(); }
void CoverManager::OpenMail() { ShowPanel(PanelName::MailShow_Window); }
void CoverManager::OpenActivityPage() {
    if (QKalvora::ShowActivityPage(false)) return;
    sayTip(QKalvora::IsHaveInternet() ? "活动暂未开启，敬请期待" : "数据异常，请检查你的网络");
}
void CoverManager::LoginGame() {
    if (auto sdk = QSDKManager::Instance()) sdk->sdkInstance->Login();
    if (QBaseData::gameChannel == QGameChannel::敦岳)
        QKalvora::OnChannelLoginListener->add(this, [this](bool) { storeLogin->hide(); });
}
void CoverManager::BtnOfProtocol1() { UserJumpAPI::jumpUserServerPage(); }
void CoverManager::BtnOfProtocol2() { UserJumpAPI::jumpUserprivacyPage(); }

// ---- Leaving ------------------------------------------------------------------------------------------------------

void CoverManager::BtnOfCloseGameRemind() { GameRemind->hide(); }
void CoverManager::ChangePlayer() {
    PlayerLoad::isAsked = true;
    QKalvora::RestartGame();
}
ObjectRef CoverManager::openBox() const {
    for (ObjectRef box : {GameRemind, NoticeWindow, CDKeyWindow, Info, AgeTip, Tips})
        if (box->active()) return box;
    return {};
}
// The back key means what lies on top; what it was pressed for may have gone by itself just now.
void CoverManager::GoBack() {
    if (ObjectRef box = openBox()) return box->hide();
    TipsWindow::Instance()->CreatPopWindow("要退出游戏吗？", "退出", "取消", Action<>(this, &CoverManager::ExitGame),
                                           {});
}
void CoverManager::ExitGame() {
    if (GameRemind->active()) return GameRemind->hide();
    MDebug::Log("exit");
    Device::exit();
}
void CoverManager::BtnOfExit() {
    MDebug::Log("退出游戏");
    Device::exit();
}
void CoverManager::BtnOfForceExit() {
    MDebug::Log("默认退出");
    Device::exit();
}
