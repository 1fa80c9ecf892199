#include "publisher/parameters.h"

#include "engine/base/bridge.h"
#include "engine/base/options.h"
#include "engine/base/text.h"
#include "publisher/server.h"

namespace {
const Option parameterOption("server-parameters", "KEY=VALUE;...", "parameters that the publisher sends");

Json parameters() {
    Json all = Json::object();
    all["is_black"] = "0";
    all["iscode"] = "1";
    if (isServerTimeTold()) all["datetimes"] = serverTime().text();
    for (const std::string& entry : splitNonEmpty(parameterOption.text(), ";")) {
        size_t equals = std::min(entry.find('='), entry.size());
        all[trim(entry.substr(0, equals))] = entry.substr(std::min(equals + 1, entry.size()));
    }
    return all;
}

Json packageList() {
    Json reply = accepted();
    reply["param"] = parameters();
    return reply;
}

const BridgeClass sdk("com.kalv.gamecenter.sdk.offline.api.SdkAPI",
                      {
                          {"getPacksListT",
                           [](std::string operation) { request("getPacksListT", facade(operation), packageList); }},
                      });
}

std::string parameter(const std::string& key) { return parameters()[key].text(); }
