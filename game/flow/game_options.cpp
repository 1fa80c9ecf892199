#include "game/flow/game_options.h"

#include "engine/base/device.h"
#include "engine/base/settings_store.h"
#include "game/flow/game_manager.h"
#include "game/sdk/qchannel_id.h"

bool GameOptions::isSpecialChannel() {
    return QChannelID::IsYLNG() || QChannelID::IsYLNGMM() || QChannelID::IsXYNG() || QChannelID::IsHLNG();
}

// The better the device, the finer the picture, unless the player has chosen. Without a graphics card it is plain,
// however much memory there is.
void GameOptions::ChangeGameQuality() {
    static const std::string key = "GameQualityInt";
    if (!settings().has(key)) {
        int memory = Device::memory();
        settings().set(key, memory < kLittleMemory || !Device::hasGraphicsCard ? 0 : memory >= kMuchMemory ? 2 : 1);
    }
    GameManager::Instance()->QualitySet(GameQuilty(settings().integer(key)));
}
