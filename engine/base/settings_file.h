#pragma once
// How the settings store lies on disk. One line is one entry.
//
// Each entry carries a checksum of itself, and the root one of all lines, so that a flipped bit isn't taken for a
// value. Files without any, as older and foreign ones are, are read as they are: who changes a value by hand removes
// all sums.
#include <map>

#include "engine/base/settings_store.h"

using SettingValue = std::variant<std::string, int, float>;

struct SettingsFile {
    std::unordered_map<std::string, SettingValue> values;
    // By key. Entries of kinds that aren't known stay here as they are, so that writing the file back loses nothing.
    std::map<std::string, std::string> lines;
    std::string sum;      // of all lines, as the file tells it; "" if it doesn't
    bool isWhole = true;  // else entries are missing here: they were damaged

    std::string text(const std::string& key) const;  // "" if there is none
    void set(const std::string& key, SettingValue value);
    void remove(const std::string& key);
};

std::string settingLine(const std::string& key, const SettingValue& value);
std::string settingsText(const std::map<std::string, std::string>& lines);
SettingsFile readSettings(const std::string& text, const std::string& name);

// Opens a file, and mends one that is damaged as far as it goes. Throws a std::system_error.
struct OpenedSettings : SettingsFile {
    SettingsStore::Mended mended;
};
OpenedSettings openSettings(const std::string& file);

// Beside each file lies what it held before the last write, or the same once more.
std::string earlierSettings(const std::string& file);

// What another state of the file is laid down as: it takes its place in one step when the file is next opened. Until
// then the present one goes on.
std::string nextSettings(const std::string& file);
