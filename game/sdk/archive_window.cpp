/*
 * Lets the player log in to his cloud archive, upload his save and fetch it back, moving through
 * pages that ControlWindow switches. A button sends a request, and the reply comes back to a read
 * or show method that picks the next page. Requests that change no save go through waitFor, which
 * numbers them so that late answers are dropped and the player may give up. Sending and restoring
 * a save use the waiting page without that way out. The day's uploads are counted in MPlayerPrefs,
 * and a restored save blocks further saving until the game restarts.
 */
#include "game/sdk/archive_window.h"

#include "engine/base/json.h"
#include "engine/base/text.h"
#include "engine/core/clock.h"
#include "game/core/mdebug.h"
#include "game/core/player_data_manager.h"
#include "game/core/player_prefs.h"
#include "game/core/reset_table.h"
#include "game/core/save_data_manager.h"
#include "game/flow/screen_parts.h"
#include "game/sdk/q812_cloud_archive_api.h"
#include "game/sdk/qkalvora.h"
#include "game/sdk/sdk_replies.h"
#include "game/shop_events/vip_tower_sys.h"
#include "game/ui/cells.h"
#include "game/ui/tips_window.h"

Global<bool> GameArchiveManager::toDownload;
Global<bool> GameArchiveManager::returnUpdate;
DESCRIBE_TYPE(GameArchiveManager,
              fields(windows, Close, Up, Down, Here, There, loginFail, uploadTips, uploadSuccess, uploadFail,
                     archiveInfo, downloadFail, Patience, Fetch, GiveUp),
              calls(BtnOfLoginSuccess, BtnOfExitArchivePanel, BtnOfGiveUp, BtnOfShowUploadWindow, BtnOfCancelUpload,
                    BtnOfUploadGameData, BtnOfReUpload, BtnOfCloseUploadSuccessWindow, BtnOfCloseUploadFailWindow,
                    BtnOfShowDownloadWindow, BtnOfCancelDownload, BtnOfDownloadGameData, BntOfClosedloadSuccess,
                    BtnOfClosedloadFail))

using enum WINDOW_NAME;

namespace {
// What getArchiveStatus is asked for: the reply to the first is read for its key, the reply to the
// second for its upload time.
enum Question { kForDownload = 0, kUploadTime = 1 };
// These come in replies, except for kNoKey, which readKey puts into a reason of its own.
enum Status { kAccepted = 1, kOtherDevice = 2, kUsed = -3, kOldGame = -4, kClosed = -5, kNoKey = -404 };

const std::string kLeft = "\n<color=#C2560C>今日剩余上传次数:{0}次。\n（提升至尊等级后每日上传次数会随之提升）</color>",
                  kNoArchive = "未检测到可用的云存档";

int usedToday() { return MPlayerPrefs::GetInt(GameArchiveManager::SAVE_USED_DATA); }
void countUpload(int change) {
    // The floor matters if ClearData runs between an upload and its failure: giving it back would
    // leave -1 and so grant one upload too many.
    MPlayerPrefs::SetInt(GameArchiveManager::SAVE_USED_DATA, std::max(0, usedToday() + change));
}

// A run hears it in town only. Until then the player's record tells what it was.
int vipLevel() {
    // Gives the higher of the two levels, up to the maximum: 3 in the record and 5 in the tower
    // make 5. The result is an index into kAllowed.
    return std::clamp(PlayerDataManager::Instance()->Player.vipLevel, VipTowerSys::VipLevel(),
                      VipTowerSys::MAX_VIP_LEVEL);
}
int remainUploadCount() {
    // Needs an entry for each level from 0 to MAX_VIP_LEVEL. Level 5 allows 3 uploads, so after 2
    // of them 1 remains.
    constexpr int kAllowed[]{0, 1, 2, 3, 3, 3, 4, 4, 4, 4, 5, 5, 5};  // by VIP level
    return kAllowed[vipLevel()] - usedToday();
}

bool isOffline() {
    if (QKalvora::IsHaveInternet()) return false;
    sayTip("网络不通畅,请稍后再试!");
    return true;
}

int statusOf(const Json& reply) { return reply["status"].integer(); }
std::string timeOf(const Json& reply) {  // "" if there is no archive
    const std::string time = reply["upload_time"].text();
    // A time of "0" means no archive. A refused request gives "" too, so whoever must tell "none"
    // from "unknown" also checks the status.
    return statusOf(reply) == kAccepted && time != "0" ? time : "";
}
}

static const AtReset newArchiveDay("GameArchiveManager::ClearData", GameArchiveManager::ClearData);
void GameArchiveManager::ClearData() { MPlayerPrefs::SetInt(SAVE_USED_DATA, 0); }

// ---- The pages ----------------------------------------------------------------------------------------------------

void GameArchiveManager::_OnPanelShown() {
    ScreenParts::Instance()->isCanReturn = false;
    const PlayerData& player = PlayerDataManager::Instance()->Player;
    Here->text = fillIn("{0}\n等级{1} · 主线第{2}关", player.PlayerName, player.Level, player.Scene);
    There->text = "登录后可见";
    if (Q812CloudArchiveAPI::hasAccountBindRecord()) return showMain();
    // The empty reply carries no accepted status, so the player lands on the page for a failed
    // login.
    if (isOffline()) return readLogin("");
    const Action<std::string> answer = waitFor(&GameArchiveManager::readLogin);
    Q812CloudArchiveAPI::showLogin(
        Action<int, std::string>([answer](int, const std::string& reply) { answer(reply); }));
}
void GameArchiveManager::_OnPanelHidden() { ScreenParts::Instance()->isCanReturn = true; }

// Nobody leaves while a save is on its way, nor plays on with one that has been replaced.
void GameArchiveManager::ControlWindow(WINDOW_NAME window) {
    // The enum value is the index into windows, so both must keep the same order. Each call also
    // restarts the waiting time, even if the page stays the same.
    showOnly(windows, int(window));
    waitsSince = Clock::real();
    canGiveUp = false;
    Close->setActive(window != 等待 && window != 下载成功);
    Up->setActive(window == 上传 || window == 上传成功 || window == 上传失败);
    Down->setActive(window == 下载 || window == 下载成功 || window == 下载失败);
}

// Answers can be lost: he sees how long it may still take, and can go on without one.
void GameArchiveManager::onFrame() {
    constexpr int kUsual = 4;  // seconds
    const int waited = int(Clock::real() - waitsSince);
    const bool isLong = waited >= kUsual;
    // Counts down from kAnswerSeconds, but never shows less than 1 second, even if the answer
    // takes longer.
    Patience->text = isLong ? fillIn("服务器还没有回答，最多再等{0}秒", std::max(1, int(kAnswerSeconds) - waited))
                            : std::string("请稍候，不要退出游戏");
    GiveUp->object()->setActive(isLong && canGiveUp);
}
Action<std::string> GameArchiveManager::waitFor(void (GameArchiveManager::*read)(const std::string& reply)) {
    ControlWindow(等待);
    // Must follow ControlWindow, which clears it.
    canGiveUp = true;
    return {this, [this, read, asked = ++question](const std::string& reply) {
                // If request 3 is out and the player gives up, question becomes 4 and the late
                // answer to 3 is ignored. A newer waitFor has the same effect.
                if (asked == question) (this->*read)(reply);
            }};
}
void GameArchiveManager::BtnOfGiveUp() {
    question++;
    // The wait for the key begins with this set, so giving up must clear it or the hub would go on
    // standing still.
    returnUpdate = false;
    HidePanelSelf();
}

void GameArchiveManager::readLogin(const std::string& reply) {
    const int status = statusOf(Json::parse(reply));
    if (status == kAccepted) {
        // Asked without waitFor: the answer only changes the There label, so the page can be used
        // meanwhile.
        askCloud();
        return ControlWindow(登录成功);
    }
    loginFail->text = status == kOtherDevice ? "登录失败！当前设备和账号不匹配，请检查后重试。" : "登录失败！请重试。";
    ControlWindow(登录失败);
}
void GameArchiveManager::BtnOfLoginSuccess() { showMain(); }

void GameArchiveManager::showMain() {
    ControlWindow(主界面);
    // Reading the wish also clears it, so it works once. The main page is already set, and remains
    // if the download page can't open for lack of a network. No askCloud is needed on this way, as
    // offerDownload fills in the cloud's label itself.
    if (std::exchange(toDownload.get(), false)) return BtnOfShowDownloadWindow();
    askCloud();
}
void GameArchiveManager::askCloud() {
    if (QKalvora::IsHaveInternet())
        Q812CloudArchiveAPI::getArchiveStatus(kUploadTime, Action<std::string>(this, &GameArchiveManager::showCloud));
}

// Whoever reads that there is none may write over it.
void GameArchiveManager::showCloud(const std::string& text) {
    const Json reply = Json::parse(text);
    const std::string time = timeOf(reply);
    const std::string account = reply["account"].text();
    // Three cases: a time, an accepted reply without one, which means there is no archive yet, and
    // any other status, which leaves it unknown.
    There->text = !time.empty() ? time : statusOf(reply) == kAccepted ? "还没有存档" : "暂时查不到";
    if (!account.empty()) There->text += "\n账号：" + account;
}

// ---- Up -----------------------------------------------------------------------------------------------------------

void GameArchiveManager::BtnOfShowUploadWindow() {
    if (vipLevel() < 1)
        return TipsWindow::Instance()->CreatPopWindow("上传存档需要达到至尊1等级！", "确认", "取消", {}, {});
    if (isOffline()) return;
    uploadTips->text = fillIn("上传下载进度需手动操作，每次操作会覆盖原存档。此过程不可恢复，请谨慎操作。" + kLeft,
                              remainUploadCount());
    ControlWindow(上传);
}

void GameArchiveManager::BtnOfUploadGameData() {
    if (remainUploadCount() < 1) return sayTip("今日上传次数已用尽!");
    upload();
}
void GameArchiveManager::BtnOfReUpload() { upload(); }  // the failed one was given back

void GameArchiveManager::upload() {
    if (isOffline()) return;
    // Counted before it is sent; readUpload takes it back if the status isn't accepted. The
    // waiting page is opened without waitFor, so GiveUp stays hidden while the archive may be
    // changing.
    countUpload(1);
    MDebug::LogError("存储的次数", usedToday());
    ControlWindow(等待);
    callLater(.1f, &GameArchiveManager::sendArchive);  // it is seen first
}
void GameArchiveManager::sendArchive() {
    Q812CloudArchiveAPI::upload(vipLevel(), "", Action<std::string>(this, &GameArchiveManager::readUpload));
}

void GameArchiveManager::readUpload(const std::string& text) {
    const Json reply = Json::parse(text);
    if (statusOf(reply) != kAccepted) {
        // Given back before the text is built, so the page shows the corrected number: with 1
        // upload allowed, it says 1 again, not 0.
        countUpload(-1);
        uploadFail->text = fillIn("存档上传失败，请稍后再试。" + kLeft, remainUploadCount());
        return ControlWindow(上传失败);
    }
    showCloud(text);
    // Filled in separately because kLeft has a {0} of its own, which would otherwise receive the
    // UID.
    uploadSuccess->text = fillIn("本次上传时间为：\n{0}({1})", QKalvora::UID(), reply["upload_time"].text()) +
                          fillIn(kLeft, remainUploadCount());
    ControlWindow(上传成功);
}

// ---- Down ---------------------------------------------------------------------------------------------------------

void GameArchiveManager::BtnOfShowDownloadWindow() {
    if (isOffline()) return;
    Q812CloudArchiveAPI::getArchiveStatus(kUploadTime, waitFor(&GameArchiveManager::offerDownload));
}

void GameArchiveManager::offerDownload(const std::string& text) {
    MDebug::Log(withoutSecrets(text));
    const Json reply = Json::parse(text);
    const std::string time = timeOf(reply);
    showCloud(text);
    // The added "!" is all that tells a failed query from an archive that isn't there.
    archiveInfo->text = !time.empty()                  ? fillIn("云端存档:{0}({1})", QKalvora::UID(), time)
                        : statusOf(reply) == kAccepted ? kNoArchive
                                                       : kNoArchive + "!";
    Fetch->on = !time.empty();
    ControlWindow(下载);
    Action<> leave(this, &GameArchiveManager::HidePanelSelf);
    // Either way of closing the message also closes the panel.
    if (statusOf(reply) == kClosed)
        TipsWindow::Instance()->CreatPopWindow("因数据异常，无法访问存档功能!\n[错误码:1001]", leave, leave);
}

void GameArchiveManager::BtnOfDownloadGameData() {
    if (isOffline()) return;
    // Stays set during the key request and the download. Giving up and failDownload clear it;
    // after a restored save it stays set, as the game is to restart.
    returnUpdate = true;
    Q812CloudArchiveAPI::getArchiveStatus(kForDownload, waitFor(&GameArchiveManager::readKey));
}

void GameArchiveManager::readKey(const std::string& text) {
    MDebug::Log("检测是否有存档==", withoutSecrets(text));
    const Json reply = Json::parse(text);
    const std::string key = reply["data"]["secret_key"].text();
    if (text.empty() || reply["busy"].truth() || statusOf(reply) == kUsed) return failDownload(reply);
    if (statusOf(reply) != kAccepted || key.empty()) {
        // WhyNot takes a reason without status for a network failure, and would explain an
        // accepted one by a download code. So a missing key gets kNoKey, which reads as "no
        // archive".
        Json reason;
        reason["status"] = int(kNoKey);
        return failDownload(reason);
    }
    MDebug::Log("有存档开始下载");
    // The page is the same, but the call clears canGiveUp.
    ControlWindow(等待);  // from here on it may replace the save
    Q812CloudArchiveAPI::download(key, "", Action<bool, std::string>(this, &GameArchiveManager::readDownload));
}

void GameArchiveManager::readDownload(bool isRestored, const std::string& reply) {
    MDebug::Log("下载完成的回调");
    if (!isRestored) return failDownload(Json::parse(reply));
    // The running game still holds the old progress, and saving it would write over the restored
    // archive.
    SaveDataManager::canSave = false;
    ControlWindow(下载成功);
}
void GameArchiveManager::BntOfClosedloadSuccess() { QKalvora::RestartGame(); }

void GameArchiveManager::failDownload(const Json& reason) {
    returnUpdate = false;
    downloadFail->text = WhyNot(reason);
    ControlWindow(下载失败);
}

std::string GameArchiveManager::WhyNot(const Json& reason) {
    static const std::map<int, std::string> kReasons{{-100, "下载云存档失败!"}, {-101, "验证码丢失!"},
                                                     {-102, "解压缩失败!"},     {-103, "存档文件下载或者解密失败!"},
                                                     {-104, "多文件分析失败!"}, {-105, "服务器数据解析失败!"},
                                                     {-106, "存档读写失败！"},  {-107, "服务器没有确认，请再试一次！"},
                                                     {-109, "云存档不完整！"}};
    // Comes first, since a missing status would otherwise be explained as a missing archive.
    if (!reason["status"].exists() || reason["busy"].truth()) return "网络不通畅,请稍后再试!";  // that is no answer
    const int status = statusOf(reason), code = reason["sdk_code"].integer();
    // The code counts only with an accepted status, when the failure lies in the download itself.
    // Status 1 with code -102 gives "解压缩失败![code]-102[status]1"; a code missing from the table,
    // such as -108, gives "其他[code]-108[status]1".
    auto known = kReasons.find(code);
    std::string why = status == kAccepted ? (known == kReasons.end() ? "其他" : known->second) + "[code]" + textOf(code)
                      : status == kUsed   ? "云存档不存在或者已被使用!"
                      : status == kOldGame ? "当前游戏版本过低,请先更新游戏版本!"
                                           : "云存档不存在！";
    return why + "[status]" + textOf(status);
}
