#include "game/sdk/q812_cloud_archive_api.h"

#include "engine/base/bridge.h"
#include "game/sdk/qkalvora.h"
#include "game/sdk/sdk_replies.h"

void Q812CloudArchiveAPI::getArchiveStatus(int type, Action<std::string> callback) {
    if (QKalvora::UID().empty()) return callback("");
    std::string waiting = QSDK_StringCallback::createCallback("getArchiveStatus", callback)->object()->name();
    AndroidClass("com.kalv.gamecenter.sdk.p812.CloudArchiveAPI")
        .call("getClourArchiveStatus", type, waiting, std::string("OnResult"));
}
