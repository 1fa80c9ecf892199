#include "game/sdk/qchannel_id.h"

#include "engine/base/bridge.h"

std::string QChannelID::Current() {
    const char* facade = "com.kalv.gamecenter.sdk.offline.api.SdkAPI";
    return AndroidClass::exists(facade) ? AndroidClass(facade).call<std::string>("getChannelId") : "";
}
