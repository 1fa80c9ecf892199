#pragma once
// The publisher's web API, for those who make the game: it needs no phone, and takes requests in any player's name.
//     WebCall call = WebApi::post("vtxandroid/setAllRanks", "10010", {{"type", "5"}, {"value", "1200"}});
#include "engine/base/web.h"

struct WebApi {
    static constexpr const char* kAddress = "http://api.vantorix.example";
    static WebFields introduction(const std::string& uid, const std::string& version);  // begins every request
    static WebCall post(const std::string& path, const std::string& uid, const WebFields& fields);
};
