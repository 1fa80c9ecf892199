#pragma once
// The save archive: a text for each numbered slot (save_keys.h). Features turn their records into text and write the
// whole slot after each change:
//     SaveDataManager::SaveData(SaveKey::RuneSaving, text);
// Each text goes to the server's upload queue, to the archive in memory and to the settings store. A guest reads from
// the store; after an account login only what the server sent, and what was written since, counts.
#include <functional>

#include "engine/base/json.h"
#include "engine/base/numbers.h"
#include "engine/base/ordered_map.h"
#include "engine/base/settings_store.h"
#include "engine/core/global.h"
#include "engine/core/values.h"
#include "game/core/save_keys.h"

class SaveDataManager {
public:
    static Global<std::map<std::string, std::string>> gameArchiveDic;
    static Global<bool> canSave;  // off from the restoring of a cloud archive until the game restarts

    static void SaveData(const std::string& key, const std::string& value);
    static void SaveDataInCache(const std::string& key, const std::string& value);  // also while saving is off
    // Empty also means that nothing was saved.
    static std::string GetGameArchiveDic(const std::string& key, const std::string& defaultValue = "");
    static void SetGameArchiveDic(const std::string& key, const std::string& value);  // in memory only
    static bool HasGameArchiveKey(const std::string& key);

    // ---- Values that older games kept outside the slots. An owner that finds one adopts it once and deletes it.
    static bool HasKey(const std::string& name);
    static int ReadLocal(const std::string& name);
    template <class T>  // throws if the value can't be read as T
    static T ReadData(const std::string& name, T defaults = {});
    static void DeleteKey(const std::string& name);
    // Fills a slot that is still empty from the first of the old keys that is there: `read` makes the slot's text.
    static void AdoptOldKeys(const std::string& slot, const std::vector<std::string>& keys,
                             const std::function<std::string(const std::string& key)>& read);

private:
    static Json readOldRecords(const std::string& name);
    static std::string deviceName(const std::string& name);
    static void readOld(const Json& json, auto& value) {
        readJson(valueType<std::decay_t<decltype(value)>>(), &value, json);
    }
    template <class V>
    static void readOld(const Json& json, OrderedMap<std::string, V>& map) {
        for (auto [key, value] : json.members()) readOld(value, map[key]);
    }
};

struct EncryptionTool {
    static std::string Decrypt(const std::string& text);  // texts of old saves
};

template <class T>
T SaveDataManager::ReadData(const std::string& name, T defaults) {
    if (!HasKey(name)) return defaults;
    if constexpr (std::is_same_v<T, int>) return ReadLocal(name);
    else if constexpr (std::is_same_v<T, float>) return settings().real(name);
    else if constexpr (std::is_same_v<T, std::string>) return settings().text(name);
    else if constexpr (std::is_same_v<T, bool>) return parseBool(settings().text(name));
    else {
        T value{};
        readOld(readOldRecords(name), value);
        return value;
    }
}
