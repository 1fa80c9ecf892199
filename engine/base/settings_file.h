#pragma once
// How the settings store lies on disk. One line is one entry.
#include <map>
#include <string>
#include <unordered_map>
#include <variant>

using SettingValue = std::variant<std::string, int, float>;

struct SettingsFile {
    std::unordered_map<std::string, SettingValue> values;
    // By key. Entries that can't be read stay here as they are, so that writing the file back loses nothing.
    std::map<std::string, std::string> lines;
};

std::string settingLine(const std::string& key, const SettingValue& value);
std::string settingsText(const std::map<std::string, std::string>& lines);
SettingsFile readSettings(std::string text, const std::string& name);  // throws an AuthoringError if it isn't XML
