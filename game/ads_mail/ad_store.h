#pragma once
// What the films remember on this device, whoever plays: how often each was seen today, and how they were last set up.
#include <string>

struct DataHelper {
    static int GetInt(const std::string& key, int defaultVal);
    static std::string GetString(const std::string& key, const std::string& defaultVal);
    static void SetInt(const std::string& key, int value) { SetString(key, std::to_string(value)); }
    static void SetString(const std::string& key, const std::string& value);
    static int Increase(const std::string& key);  // gives the new count

    static void load();   // forgets what was counted on earlier days
    static void save();   // what has changed, at most once a second
    static void flush();  // at once
};
