#include "game/sdk/server_save_manager.h"

#include "engine/base/device.h"
#include "engine/base/json.h"
#include "engine/base/lists.h"
#include "engine/base/log.h"
#include "engine/base/settings_file.h"
#include "engine/base/text.h"
#include "game/core/data_manager.h"
#include "game/core/mdebug.h"
#include "game/core/player_data_manager.h"
#include "game/core/player_prefs.h"
#include "game/core/reset_table.h"
#include "game/core/save_data_manager.h"
#include "game/core/single_mono_once.h"
#include "game/flow/current_play.h"
#include "game/flow/player_load.h"
#include "game/heroes/line_up.h"
#include "game/sdk/get_all_archive.h"
#include "game/sdk/qkalvora.h"
#include "game/sdk/sdk_control.h"
#include "game/ui/tips_window.h"

Global<std::map<std::string, std::string>> ServerSaveManager::SendDataCache;
Global<bool> ServerSaveManager::isBlack;
template class SingleMono<ServerSaveManager>;

DESCRIBE_TYPE(ServerSaveManager)

namespace {
constexpr float kPeriod = 10;       // seconds from one upload to the next
constexpr int kLastEarlyStage = 8;  // until a guest has passed it, his save isn't worth an upload

// Settings
constexpr const char* kWaiting = "upload/waiting";    // slots, joined by '|'
constexpr const char* kNumber = "upload/number";      // of the last upload from here
constexpr const char* kFound = "upload/found";        // the mark in the archive of the last download
constexpr const char* kRestored = "upload/restored";  // set: what waits was restored, and is newer than all from here

Global<std::map<std::string, std::string>> onItsWay;  // what the present upload carries

// Uploads are numbered through all devices of an account, and each leaves its number in the archive.
const std::string kMarkSlot = SaveKey::GetEnumIntValue(SAVE_KEY_ENUM::备用15);
std::string markOf(int number) { return textOf(number) + "_" + Device::id(); }

int numberOf(const std::string& mark) { return readInt(mark.substr(0, mark.find('_')), 0); }

// Than all that this device knows of
bool isArchiveNewer() {
    const std::vector<std::string>& damaged = GetAllArchive::Damaged;
    if (contains(damaged, kMarkSlot))  // the flags change with every minute of play
        return std::ranges::any_of(SaveKey::SAVE_PREFS_DATA, [&](const std::string& flags) {
            return !contains(damaged, flags) && SaveDataManager::GetGameArchiveDic(flags) != settings().text(flags);
        });
    const std::string mark = SaveDataManager::GetGameArchiveDic(kMarkSlot);
    const bool isOld =
        numberOf(mark) <= settings().integer(kNumber) || settings().has(kRestored);  // if it is from here
    return mark != settings().text(kFound) && !(mark == markOf(numberOf(mark)) && isOld);
}

void saveWaiting() {
    std::vector<std::string> keys;
    for (auto& [key, text] : *ServerSaveManager::SendDataCache) keys.push_back(key);
    settings().set(kWaiting, join(keys, "|"));
}
}

// ---- What waits -----------------------------------------------------------------------------------------------------

void ServerSaveManager::RecordSeverDataInCache(const std::string& serverKey, const std::string& serverData) {
    bool isNew = SendDataCache->insert_or_assign(serverKey, serverData).second;
    if (isNew) settings().set(kWaiting, settings().text(kWaiting) + "|" + serverKey);
    logDebug("save in cache: " + serverKey);
}

// Texts that wait here are newer than the archive, unless an upload has come after them: one that the settings, as the
// last run left them, don't know of yet, or one of another device, on which the game went on. What the server has lost
// comes from here, too, and what is damaged there, unless it is newer.
void ServerSaveManager::ResumeUploads() {
    SettingsStore::Group together(settings());
    auto waiting = splitNonEmpty(settings().text(kWaiting), "|");
    if (PlayerLoad::isUserLoad) {
        const bool isNewer = isArchiveNewer();
        if (isNewer) {
            logInfo("the server's save is newer than what waited here: " + join(waiting, ", "));
            waiting.clear();
        }
        std::erase_if(GetAllArchive::Damaged.get(), [&](const std::string& slot) {
            const bool isHere = !settings().text(slot).empty();
            const bool isMended = isHere && !(isNewer && SaveDataManager::HasGameArchiveKey(slot));
            if (isMended && !contains(waiting, slot)) waiting.push_back(slot);
            logError("the server's copy of slot " + slot + " is damaged" +
                     (isMended ? "; this device has another" : ""));
            return isMended || slot == kMarkSlot;
        });
        const std::string mark = SaveDataManager::GetGameArchiveDic(kMarkSlot);
        settings().set(kFound, mark);
        settings().set(kNumber, std::max(numberOf(mark), settings().integer(kNumber)));
    }
    settings().remove(kRestored);
    for (auto& key : waiting) {
        if (SendDataCache->contains(key)) continue;  // written since
        if (!settings().has(key)) continue;          // lost with a damaged file: the archive's is better than none
        std::string text = settings().text(key);
        SaveDataManager::SetGameArchiveDic(key, text);
        SendDataCache[key] = text;
    }
    saveWaiting();
    GetAllArchive::KeepOnDevice();
}

void ServerSaveManager::LetWait(SettingsFile& restored) {
    std::vector<std::string> waiting;
    for (const std::string& slot : GetAllArchive::SavedSlots()) {
        bool isThere = restored.values.contains(slot);
        if (!isThere && SaveDataManager::GetGameArchiveDic(slot).empty()) continue;
        if (!isThere) restored.set(slot, "");
        waiting.push_back(slot);
    }
    restored.set(kWaiting, join(waiting, "|"));
    restored.set(kFound, settings().text(kFound));
    restored.set(kNumber, settings().integer(kNumber));
    restored.set(kRestored, 1);
}

void ServerSaveManager::ResetData() { runResets(Reset::SaveReplaced); }

// ---- Uploads --------------------------------------------------------------------------------------------------------

bool ServerSaveManager::canUpload() {
    if (isBlack || SendDataCache->empty() || !DataManager::LoadOver) return false;
    if (*PlayerLoad::Instance) return false;  // his save may still be on its way: until then all here is a new player's
    return PlayerLoad::isUserLoad || PlayerDataManager::Instance()->Player.Scene > kLastEarlyStage;
}

void ServerSaveManager::onFrame() {
    if (isBlack || !QKalvora::IsHaveInternet()) return;
    if (tempTime < kPeriod) tempTime += Clock::delta();
    else if (canUpload() && onItsWay->empty()) {
        tempTime = 0;
        SendCache();
    }
}

void ServerSaveManager::SendCache() {
    QKalvora::GameArchive(takeUpload(), Action<bool, std::string>([](bool ok, const std::string& reply) {
                              MDebug::LogError(textOf(ok) + "/" + reply);
                              confirm(reply);
                          }));
}

void ServerSaveManager::SendSoon() { Instance()->tempTime = kPeriod; }

std::string ServerSaveManager::takeUpload() {
    Json upload = Json::object();
    for (auto& [key, text] : *SendDataCache) upload[key] = text;
    upload[PlayerDataManager::SAVE_PLAYER_DATA] = PlayerDataManager::Instance()->Player.ToString();
    for (auto slot : {SAVE_KEY_ENUM::pvp1, SAVE_KEY_ENUM::pvp3}) addLineUp(upload, slot);
    std::string flags[]{MPlayerPrefs::get30String(), MPlayerPrefs::get31String(), MPlayerPrefs::get32String()};
    for (size_t i = 0; i < std::size(flags); i++) upload[SaveKey::SAVE_PREFS_DATA[i]] = flags[i];
    settings().set(kNumber, settings().integer(kNumber) + 1);
    upload[kMarkSlot] = markOf(settings().integer(kNumber));
    onItsWay = *SendDataCache;
    return upload.write();
}

// What was written while the upload was on its way goes with the next one.
void ServerSaveManager::confirm(const std::string& reply) {
    auto carried = std::exchange(onItsWay.get(), {});
    if (int status = Json::parse(reply)["status"].integer(); status != 1) {
        if (!TipsWindow::isHaveWindow) IsSpecialMessage(status);  // he would play on, and nothing would be kept
        return;
    }
    for (auto& [key, text] : carried)
        if (auto kept = SendDataCache->find(key); kept != SendDataCache->end() && kept->second == text)
            SendDataCache->erase(kept);
    saveWaiting();
}

// Nobody hears the answer any more, so the next run sends the same once again.
void ServerSaveManager::onQuit() {
    if (canUpload() && QKalvora::IsHaveInternet()) QSDKControl::getVyr().GameArchive(takeUpload(), {});
}

// ---- Its start ------------------------------------------------------------------------------------------------------

Routine ServerSaveManager::Load() {
    co_await until([] { return *DataManager::LoadOver; });
    if (!MPlayerPrefs::HasKey("readold")) {
        logDebug("no readold");
        runResets(Reset::OldSave);
        MPlayerPrefs::SetInt("readold", 1);
    }
    runResets(Reset::SaveRead);
}

// ---- Answers of the publisher --------------------------------------------------------------------------------------

int ServerSaveManager::CatchServerError(const std::string& msg, const std::string& str, Action<> failAct,
                                        Action<int> specialFailAct) {
    logDebug(msg + ":" + withoutSecrets(str));
    auto status = readInt(Json::parse(str)["status"].text());
    if (!status) logWarning(msg + "：服务器发的数据有问题");
    if (specialFailAct) specialFailAct(status.value_or(0));
    else if (!status) CreatErrorTips(msg + "数据获取失败", failAct);
    else if (*status != 1 && !IsSpecialMessage(*status))
        GetErrorMsgPopTip("因数据异常，无法访问联网功能!\n如有疑问，请联系客服解决\n[错误码:" + textOf(*status) + "]",
                          failAct);
    return status.value_or(0);
}

static constexpr int kElsewhere = 2005, kLoggedInElsewhere = 2014;  // statuses

bool ServerSaveManager::IsAboutPlayer(int status) {
    return status == kBlacklisted || status == kElsewhere || status == kLoggedInElsewhere;
}
bool ServerSaveManager::IsSpecialMessage(int status) {
    if (!IsAboutPlayer(status)) return false;
    if (status == kBlacklisted) {
        MDebug::LogError("uid黑名单");
        TellBlacklisted();
    } else {
        MDebug::LogError("异地登录");
        GetErrorMsgPopTip("与服务器断开连接，请重新登录。", Action<>(&QKalvora::RestartGame));
    }
    return true;
}

void ServerSaveManager::TellBlacklisted() {
    GetErrorMsgPopTip("该账号所对应的玩家编号 " + QKalvora::UID() +
                          " 由于数据异常已被加入黑名单并禁止登录游戏，如有疑问请联系官方客服人员",
                      Action<>(&Device::exit));
}

void ServerSaveManager::GetErrorMsgPopTip(const std::string& tip, Action<> act) {
    TipsWindow::Instance()->CreatPopWindow(tip, "确定", "取消", act, act);
}

void ServerSaveManager::CreatErrorTips(const std::string& tip, Action<> act) {
    if (CurrentPlay::isInGame) return;
    sayTip(tip);
    act();
}
