#include "game/flow/player_load.h"

#include <filesystem>

#include "engine/base/device.h"
#include "engine/base/json.h"
#include "engine/base/paths.h"
#include "engine/base/settings_store.h"
#include "engine/core/scene.h"
#include "engine/screen/input.h"
#include "engine/screen/widget.h"
#include "game/core/device_settings.h"
#include "game/core/mdebug.h"
#include "game/core/save_data_manager.h"
#include "game/sdk/get_all_archive.h"
#include "game/sdk/qkalvora.h"
#include "game/sdk/server_save_manager.h"
#include "game/ui/audio_manager.h"

Global<Ref<PlayerLoad>> PlayerLoad::Instance;
Global<bool> PlayerLoad::isUserLoad;
bool PlayerLoad::isAsked;

DESCRIBE_TYPE(PlayerLoad, fields(waittingMask, touristsTip, loadButtonTxet, waitingFor, problem),
              calls(BtnOfLoad, BtnOfTourists, BtnOfSureTourists, BtnOfCancelTourists, Rgeme))

constexpr int kWithAccount = 0, kAsGuest = 1;
static const std::string kGuestSave = "guest.xml", kAccountSaves = "account-";
// Whose save was used last. Its date doesn't tell: a newer one may have been copied here.
static constexpr const char* kLastPlayer = "lastPlayer";
constexpr int kNoRoom = -28;  // the status of a login that the disk takes nothing of
static const std::string kMarker = SaveKey::GetEnumIntValue(SAVE_KEY_ENUM::基础);  // the server has an archive

void PlayerLoad::onCreated() {
    Instance = Ref<PlayerLoad>(this);
    (void)settings().open("");  // whoever played before is no concern of the next one
    QKalvora::Instance();
    AudioManager::Instance()->PlayBGM(AudioName::主界面开场);
    if (!isAsked) callLater(.3f, &PlayerLoad::comeBack);
}

void PlayerLoad::onFrame() {
    if (Keys::pressed("escape")) touristsTip->hide();
}

void PlayerLoad::comeBack() {
    const std::string last = deviceSettings().text(kLastPlayer);
    if (last.empty() || waittingMask->shown() || touristsTip->shown()) return;
    if (last == kGuestSave) BtnOfSureTourists();
    else BtnOfLoad();
}

// ---- Buttons ------------------------------------------------------------------------------------------------------

void PlayerLoad::BtnOfLoad() {
    wait("正在登录");
    if (Device::isEditor()) return enterWithAccount(Shared{SDKAccount{.uid = "editor", .loginStatus = 1}});
    QKalvora::doInit(kWithAccount, Action<Shared<SDKAccount>>(this, &PlayerLoad::enterWithAccount));
}

void PlayerLoad::BtnOfTourists() {
    if (std::filesystem::exists(userPath(kGuestSave))) BtnOfSureTourists();
    else touristsTip->show();
}
void PlayerLoad::BtnOfCancelTourists() {
    touristsTip->hide();
    BtnOfLoad();
}
void PlayerLoad::BtnOfSureTourists() {
    touristsTip->hide();
    wait("正在登录");
    QKalvora::doInit(kAsGuest, Action<Shared<SDKAccount>>(this, &PlayerLoad::enterAsGuest));
}
void PlayerLoad::Rgeme() { QKalvora::RestartGame(); }
void PlayerLoad::Test(const std::string& jsonData) {
    std::string mistake;
    const Json entries = Json::parse(jsonData, &mistake);
    if (!mistake.empty()) logWarning(mistake);
    for (auto [key, value] : entries.members()) {
        logInfo(value.text());
        settings().set(key, value.text());
    }
}

// ---- Logging in ---------------------------------------------------------------------------------------------------

static bool isIn(const Shared<SDKAccount>& account) { return account && account->loginStatus == 1; }

void PlayerLoad::enterAsGuest(const Shared<SDKAccount>& account) {
    if (!isIn(account)) return giveUp("登录失败，请检查网络后重试");
    if (openSave(kGuestSave)) leave();
}

void PlayerLoad::enterWithAccount(const Shared<SDKAccount>& account) {
    if (account && account->loginStatus == kNoRoom)
        return giveUp("磁盘已满或无法写入，账号暂时不能登录。请清理空间后重试，或先以游客身份进入");
    if (!isIn(account)) return giveUp("登录失败，请检查网络后重试");
    MDebug::Log("log success");
    accountSave = kAccountSaves + escapeUrl(account->uid) + ".xml";
    loadButtonTxet->text = "登录成功";
    isUserLoad = true;
    wait("正在读取存档");
    GetAllArchive::DownLoadArchive(kMarker, Action<std::string>(this, &PlayerLoad::readMarker));
}

// Only a server that is sure of it makes an account a new one: its save would else be written over.
void PlayerLoad::readMarker(const std::string& text) {
    MDebug::Log("log success archive=:" + text);
    const Json reply = Json::parse(text);
    if (reply["status"].integer() != 1 || !reply["data"].is(Json::Object)) return Fail();
    // Without a marker he is a new player, or the server has lost it.
    GetAllArchive::DownLoadArchive(Action<>(this, &PlayerLoad::enterDownloaded), Action<>(this, &PlayerLoad::Fail));
}

void PlayerLoad::enterDownloaded() {
    if (!openSave(accountSave)) return;
    // All else is nothing without its player.
    const bool isKnown =
        !SaveDataManager::GetGameArchiveDic(SaveKey::SAVE_PLAYER_DATA).empty() || !GetAllArchive::Damaged->empty();
    // Of a save that has been there the server knows nothing any more: what this device kept of it goes up again.
    const bool isHere =
        std::ranges::any_of(GetAllArchive::SavedSlots(), [](auto& slot) { return settings().has(slot); });
    if (!isKnown && (isHere || settings().has(kMarker))) {
        GetAllArchive::TakeFromDevice();
        return leave();
    }
    const bool isMarked = settings().has(kMarker) && !SaveDataManager::GetGameArchiveDic(kMarker).empty();
    if (!isMarked) SaveDataManager::SaveData(kMarker, "存档上传");
    if (isKnown) return leave();
    MDebug::Log("save data");
    wait("正在创建新的存档");
    callLater(4, &PlayerLoad::leave);
}

void PlayerLoad::Fail() { giveUp("存档没有下载成功，请检查网络后重试"); }

void PlayerLoad::leave() {
    deviceSettings().set(kLastPlayer, isUserLoad ? accountSave : kGuestSave);
    isAsked = false;
    ServerSaveManager::ResumeUploads();
    ServerSaveManager::ResetData();
    async = loadSceneLater("SecondScene");
}

// ---- What the player sees -----------------------------------------------------------------------------------------

// Only now that all of his save is there: a window on this screen may have started managers that find none, and write
// that of a new player. It would else count as newer.
bool PlayerLoad::openSave(const std::string& file) {
    ServerSaveManager::SendDataCache->clear();
    if (settings().open(userPath(file))) return true;
    logError(settings().problem());
    giveUp("本机的存档无法打开，请检查磁盘空间和权限");
    return false;
}

void PlayerLoad::wait(const char* forWhat) {
    problem->hide();
    waitingFor->text = forWhat;
    waittingMask->show();
}

void PlayerLoad::giveUp(const std::string& why) {
    MDebug::Log("enter game fail");
    isUserLoad = false;
    SaveDataManager::gameArchiveDic->clear();
    (void)settings().open("");
    loadButtonTxet->text = "账号登录";
    problem->below<Label>(Hidden::With)->text = why;
    problem->show();
    waittingMask->hide();
}
