#pragma once
// Small state of all features: flags, counters of the day, dates, short texts. Three maps, of texts, whole and decimal
// numbers, each saved as one slot. Keys and texts never hold ';' or '='.
#include "engine/base/ordered_map.h"
#include "engine/core/global.h"
#include "game/core/save_keys.h"

class MPlayerPrefs {
public:
    static std::string GetString(const std::string& key, const std::string& defaultValue = "");
    static int GetInt(const std::string& key, int defaultValue = 0);
    static float GetFloat(const std::string& key, float defaultValue = 0);
    static void SetString(const std::string& key, const std::string& value, bool send = true);
    static void SetInt(const std::string& key, int value);
    static void SetFloat(const std::string& key, float value);
    static bool HasKey(const std::string& key);
    static void DeleteKey(const std::string& key, bool send = true);
    static void ResetData();  // reads the slots again at the next call: after a login, a download, a restored archive

    // The slots' texts as they would be saved now
    static std::string get30String();
    static std::string get31String();
    static std::string get32String();
    static void Save(int tip);  // 0 the texts, 1 the whole numbers, 2 the decimal ones

    static constexpr auto& SAVE_PREFS_DATA = SaveKey::SAVE_PREFS_DATA;
    static Global<OrderedMap<std::string, std::string>> tempStringData;
    static Global<OrderedMap<std::string, int>> tempIntData;
    static Global<OrderedMap<std::string, float>> tempFloatData;
    static Global<bool> yetRead;
};
