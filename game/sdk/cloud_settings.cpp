#include "game/sdk/cloud_settings.h"

#include <functional>

#include "engine/base/text.h"
#include "game/core/save_keys.h"
#include "game/sdk/player_utils.h"
#include "game/sdk/server_save_manager.h"

namespace {
constexpr const char *kCleansUploads = "FixLocalArchivesUpload", *kCleansStore = "FixLocalArchivesDownload",
                     *kStoreIsClean = "__fix_cloud_archives__";

int number(const SettingsFile& file, const std::string& key, int fallback) {
    auto found = file.values.find(key);
    auto* value = found == file.values.end() ? nullptr : std::get_if<int>(&found->second);
    return value ? *value : fallback;
}

std::string deviceOf(const SettingsFile& file) { return trim(file.text("imei")); }

bool belongsToDevice(const std::string& name, const SettingValue& value, const std::string& device) {
    auto contains = [&](const char* part) { return name.find(part) != name.npos; };
    if (std::holds_alternative<int>(value))
        return contains("_pushitem_") || name.starts_with("position_") || name.starts_with("Screenmanager%25");
    if (!std::holds_alternative<std::string>(value)) return false;
    if (!contains("%25")) return contains("pushitem");
    if (name.starts_with("Screenmanager")) return true;
    const std::string key = XmlHelper::decode(name);
    return key.ends_with(device) && (key.starts_with("itemNum") || key.starts_with("itemLevel") ||
                                     key.starts_with("highestScore") || key.starts_with("highestDistance"));
}

void removeEntries(SettingsFile& file, const std::function<bool(const std::string& key, bool ofDevice)>& goes) {
    const std::string device = deviceOf(file);
    std::vector<std::string> keys;
    for (auto& [key, value] : file.values)
        if (goes(key, belongsToDevice(escapeUrl(key), value, device))) keys.push_back(key);
    for (auto& key : keys) file.remove(key);
}
void removeDevices(SettingsFile& file) {
    removeEntries(file, [](const std::string&, bool ofDevice) { return ofDevice; });
}
}

std::string XmlHelper::decode(const std::string& v) { return QMD5Code::Decode(unescapeUrl(replace(v, "25", ""))); }

void XmlHelper::rmInvalidKeys(SettingsFile& archive) {
    if (settings().integer(kCleansUploads, 1) == 1) removeDevices(archive);
}

void XmlHelper::rmInvalidKeysByApi(SettingsFile& store) {
    if (number(store, kStoreIsClean, 0) == 1 || number(store, kCleansStore, 1) != 1) return;
    removeDevices(store);
    store.set(kStoreIsClean, 1);
}

// The player's old entries go, also where the archive has none: heroes of two saves would else come together, and what
// was used up today in one would be missing in the other.
void XmlHelper::rewriteArchiveAnd(const SettingsFile& archive, SettingsFile& store) {
    const std::string serverHasSave = SaveKey::GetEnumIntValue(SAVE_KEY_ENUM::基础);
    removeEntries(store, [&](const std::string& key, bool ofDevice) {
        return !ofDevice && key != kStoreIsClean && key != serverHasSave;
    });
    for (auto& [key, value] : archive.values) store.set(key, value);
    ServerSaveManager::LetWait(store);
}
