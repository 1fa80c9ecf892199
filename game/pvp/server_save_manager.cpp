#include "game/pvp/server_save_manager.h"

#include "engine/base/log.h"

void ServerSaveManager::RecordSeverDataInCache(const std::string& serverKey, const std::string& serverData) {
    SendDataCache.get()[serverKey] = serverData;
    logDebug("save in cache↓↓↓↓");
    logDebug(serverKey + ":::" + serverData);
}
