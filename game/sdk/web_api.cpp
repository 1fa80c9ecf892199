/*
 * Builds the form for the publisher's web API and posts it: the introducing fields first, then
 * post()'s own, then the caller's.
 */
#include "game/sdk/web_api.h"

#include "engine/base/numbers.h"
#include "game/core/keys.h"
#include "game/sdk/q_base_data.h"
#include "game/sdk/qchannel_id.h"

WebFields WebApi::introduction(const std::string& uid, const std::string& version) {
    return {{"channel_id", QChannelID::Current()},
            {"app_id", textOf(*QBaseData::appId)},
            {"guid", uid},
            {"version", version},
            {"unlock", "1"}};
}

WebCall WebApi::post(const std::string& path, const std::string& uid, const WebFields& fields) {
    WebFields form = introduction(uid, "1");
    form.emplace_back("singing", keyNamed("webApi"));
    form.emplace_back("versionCode", "10");
    // Nothing is replaced: a caller's own "version" would be sent beside the one set above.
    form.insert(form.end(), fields.begin(), fields.end());
    return webPost(kAddress + ("/" + path), form);
}
