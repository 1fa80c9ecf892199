#pragma once
// The settings store in a cloud archive: without what belongs to the device it comes from, and back into a store.
#include "engine/base/settings_file.h"

struct XmlHelper {
    static void rmInvalidKeys(SettingsFile& archive);     // of one that goes up
    static void rmInvalidKeysByApi(SettingsFile& store);  // of the player's own, before the first archive joins it
    static void rewriteArchiveAnd(const SettingsFile& archive, SettingsFile& store);

    static std::string decode(const std::string& v);  // the key behind a name that was scrambled and escaped twice
};
