#pragma once
// What happens in guilds without anybody looking: the folk look in, give, take shares of red packets and knock at
// doors. Whoever asks first makes up for all the time since.
#include "engine/base/bridge.h"
#include "publisher/server.h"

void liveGuilds();

// An operation of the guild class: its last argument says who waits.
//     const BridgeClass some(kGuildClass, {guildOperation("getAllianceUsers", listMembers)});
constexpr const char* kGuildClass = "com.kalv.gamecenter.sdk.offline.api.AllianceAPI";
template <class... Arguments>
Json liveAndWork(Json (*work)(Arguments...), Arguments... arguments) {
    liveGuilds();
    return work(arguments...);
}
template <class... Arguments>
BridgeOperation guildOperation(const char* name, Json (*work)(Arguments...)) {
    return {name, std::function<void(Arguments..., std::string)>([=](Arguments... arguments, std::string object) {
                request(name, {object}, liveAndWork<Arguments...>, work, arguments...);
            })};
}
