#pragma once
// Keeps the server's copy of the save archive up to date.
#include <map>
#include <string>

#include "engine/core/global.h"

class ServerSaveManager {
public:
    static inline Global<std::map<std::string, std::string>> SendDataCache;  // slots that the server doesn't have yet

    static void RecordSeverDataInCache(const std::string& serverKey, const std::string& serverData);
};
