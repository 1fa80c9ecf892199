#pragma once
// Small values that are bound to this device: they stand scrambled in the settings store, under keys made with its id.
#include <string>

struct QMD5Code {  // no digest: it can be turned back
    static std::string Encode(const std::string& text);
    static std::string Decode(const std::string& text);
};

class QPlayerUtils {
public:
    static std::string GetSavedImei();  // the device's id
    static std::string GetKey(const std::string& key);
    static bool HasKey(const std::string& key);
    // A value that can't be read gives 0.
    static std::string GetString(const std::string& key, const std::string& defaultValue);
    static int GetInt(const std::string& key, int defaultValue);
    static float GetFloat(const std::string& key, float defaultValue);
    static void Save(const std::string& key, const std::string& value);  // to the disk at once
    static void Save(const std::string& key, int value);
    static void Save(const std::string& key, float value);
};
