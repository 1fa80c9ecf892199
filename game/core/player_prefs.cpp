#include "game/core/player_prefs.h"
#include "game/core/reset_table.h"

#include "engine/base/log.h"
#include "engine/base/settings_store.h"
#include "engine/base/text.h"
#include "game/core/save_data_manager.h"
#include "game/core/save_entries.h"
#include "game/sdk/player_utils.h"

Global<OrderedMap<std::string, std::string>> MPlayerPrefs::tempStringData;
Global<OrderedMap<std::string, int>> MPlayerPrefs::tempIntData;
Global<OrderedMap<std::string, float>> MPlayerPrefs::tempFloatData;
Global<bool> MPlayerPrefs::yetRead;

namespace {
enum { Texts, Integers, Reals };

template <class T>
auto& flags() {
    if constexpr (std::is_same_v<T, std::string>) return MPlayerPrefs::tempStringData.get();
    else if constexpr (std::is_same_v<T, int>) return MPlayerPrefs::tempIntData.get();
    else return MPlayerPrefs::tempFloatData.get();
}
template <class T>
constexpr int kTip = std::is_same_v<T, std::string> ? Texts
                     : std::is_same_v<T, int>       ? Integers
                                                    : Reals;

template <class T>
void read() {
    flags<T>().clear();
    std::string slot = MPlayerPrefs::SAVE_PREFS_DATA[kTip<T>];
    readEntries(slot, SaveDataManager::GetGameArchiveDic(slot), ";", [](const std::string& entry) {
        auto parts = split(entry, "=");
        if (parts.size() < 2) throw std::invalid_argument("it has no value");
        T value;
        if constexpr (std::is_same_v<T, std::string>) value = parts[1];
        else if constexpr (std::is_same_v<T, int>) value = parseInt(parts[1]);
        else value = parseFloat(parts[1]);
        flags<T>()[parts[0]] = value;
    });
}

void load() {
    if (MPlayerPrefs::yetRead) return;
    MPlayerPrefs::yetRead = true;
    read<std::string>();
    read<int>();
    read<float>();
}

template <class T>
std::string slotText() {
    load();
    std::vector<std::string> entries;
    for (auto& [key, value] : flags<T>()) entries.push_back(key + "=" + textOf(value));
    return trimEnd(writeEntries(MPlayerPrefs::SAVE_PREFS_DATA[kTip<T>], std::move(entries), ";"), ";");
}

template <class T>
void save() {
    SaveDataManager::SaveData(MPlayerPrefs::SAVE_PREFS_DATA[kTip<T>], slotText<T>());
}

template <class T>
void set(const std::string& key, const T& value) {
    load();
    flags<T>()[key] = value;
    save<T>();
}

// A value that an older game left in the settings store moves into its map when it is first asked for.
template <class T>
T get(const std::string& key, const T& defaultValue) {
    load();
    if (auto found = flags<T>().find(key); found != flags<T>().end()) return found->second;
    auto* old = settings().find<T>(key);
    if (!old) return defaultValue;
    T value = *old;
    SettingsStore::Group together(settings());
    if (SaveDataManager::canSave) settings().remove(key);
    set(key, value);
    return value;
}
}

std::string MPlayerPrefs::GetString(const std::string& key, const std::string& defaultValue) {
    return get(key, defaultValue);
}
int MPlayerPrefs::GetInt(const std::string& key, int defaultValue) { return get(key, defaultValue); }
float MPlayerPrefs::GetFloat(const std::string& key, float defaultValue) { return get(key, defaultValue); }

void MPlayerPrefs::SetString(const std::string& key, const std::string& value, bool) {
    if ((key + value).find_first_of(";=") != std::string::npos)
        logError("the flag " + key + " won't be read back whole: " + value);
    set(key, value);
}
void MPlayerPrefs::SetInt(const std::string& key, int value) { set(key, value); }
void MPlayerPrefs::SetFloat(const std::string& key, float value) { set(key, value); }

bool MPlayerPrefs::HasKey(const std::string& key) {
    load();
    return tempStringData->contains(key) || tempIntData->contains(key) || tempFloatData->contains(key) ||
           QPlayerUtils::HasKey(key) || settings().has(key);
}

void MPlayerPrefs::DeleteKey(const std::string& key, bool) {
    load();
    if (tempStringData->erase(key)) return save<std::string>();
    if (tempIntData->erase(key)) return save<int>();
    tempFloatData->erase(key);
    save<float>();
}

static const AtReset otherSave("MPlayerPrefs::ResetData", MPlayerPrefs::ResetData);
void MPlayerPrefs::ResetData() { yetRead = false; }

std::string MPlayerPrefs::get30String() { return slotText<std::string>(); }
std::string MPlayerPrefs::get31String() { return slotText<int>(); }
std::string MPlayerPrefs::get32String() { return slotText<float>(); }

void MPlayerPrefs::Save(int tip) {
    if (tip == Texts) save<std::string>();
    if (tip == Integers) save<int>();
    if (tip == Reals) save<float>();
}
