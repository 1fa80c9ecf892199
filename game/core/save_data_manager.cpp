#include "game/core/save_data_manager.h"

#include "engine/base/log.h"
#include "game/core/save_entries.h"
#include "game/core/table_file.h"
#include "game/flow/player_load.h"
#include "game/sdk/player_utils.h"
#include "game/sdk/server_save_manager.h"

Global<std::map<std::string, std::string>> SaveDataManager::gameArchiveDic;
Global<bool> SaveDataManager::canSave = true;

void SaveDataManager::SaveData(const std::string& key, const std::string& value) {
    if (canSave) SaveDataInCache(key, value);
}

void SaveDataManager::SaveDataInCache(const std::string& key, const std::string& value) {
    ServerSaveManager::RecordSeverDataInCache(key, value);
    SetGameArchiveDic(key, value);
    settings().set(key, value);
}

std::string SaveDataManager::GetGameArchiveDic(const std::string& key, const std::string& defaultValue) {
    if (!PlayerLoad::isUserLoad) return settings().text(key, defaultValue);
    auto found = gameArchiveDic->find(key);
    return found == gameArchiveDic->end() ? defaultValue : found->second;
}

void SaveDataManager::SetGameArchiveDic(const std::string& key, const std::string& value) {
    gameArchiveDic.get()[key] = value;
}
bool SaveDataManager::HasGameArchiveKey(const std::string& key) { return gameArchiveDic->contains(key); }

std::string SaveDataManager::deviceName(const std::string& name) { return QPlayerUtils::GetSavedImei() + name; }

bool SaveDataManager::HasKey(const std::string& name) {
    return settings().has(name) || QPlayerUtils::HasKey(deviceName(name));
}

int SaveDataManager::ReadLocal(const std::string& name) {
    if (auto* number = settings().find<int>(name)) {
        QPlayerUtils::Save(deviceName(name), *number);
        settings().remove(name);
    }
    return QPlayerUtils::GetInt(deviceName(name), 0);
}

Json SaveDataManager::readOldRecords(const std::string& name) {
    std::string mistake;
    Json records = Json::parse(EncryptionTool::Decrypt(settings().text(name)), &mistake);
    if (!records.exists()) throw std::invalid_argument("the old value " + name + " can't be read: " + mistake);
    return records;
}

void SaveDataManager::DeleteKey(const std::string& name) {
    settings().remove(name);
    settings().remove(QPlayerUtils::GetKey(deviceName(name)));
}

// The keys go in any case: a slot that is emptied later must not fill itself from them.
void SaveDataManager::AdoptOldKeys(const std::string& slot, const std::vector<std::string>& keys,
                                   const std::function<std::string(const std::string& key)>& read) {
    if (!canSave) return;
    SettingsStore::Group together(settings());
    for (auto& key : keys) {
        if (!HasKey(key)) continue;
        if (GetGameArchiveDic(slot).empty()) try {
                SaveData(slot, read(key));
            } catch (const std::exception& e) {
                logError("the old value " + key + " can't be read: " + e.what());
                keepDamaged(slot, settings().text(key));
            }
        DeleteKey(key);
    }
}

std::string EncryptionTool::Decrypt(const std::string& text) { return decipherText(text); }
