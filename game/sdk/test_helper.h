#pragma once
// In the desktop editor there is no phone and no publisher. Developers can answer in their place, by entering a hook
// for as long as it is to be there:
//     TestHelper::server = [](auto& tag, auto& platform, auto& fields, auto answer) { answer("{}"); return true; };
// A game without hooks gets no answers.
#include <functional>

#include "engine/base/ordered_map.h"
#include "engine/core/action.h"
#include "engine/core/global.h"

struct UServerTestConfig {
    int appId = 0;
    std::string channelId = "5317702", uid, version = "1", uuid, idfv, idfa, androidid;
    int serverId = 0;
    std::map<std::string, std::string> extras;
};

struct TestHelper {
    using Fields = OrderedMap<std::string, std::string>;
    using Answer = Action<std::string>;
    using Server = std::function<void(const std::string& tag, const std::string& PLAT, const Fields& datas, Answer)>;
    using Operation = std::function<void(const std::vector<std::string>& param)>;
    static Global<Server> server;
    static Global<std::map<std::string, Operation>> operations;  // by "dll.tname.mname"
    static Global<std::optional<UServerTestConfig>> config;      // none without a server

    // False if there is no such hook: then nobody answers.
    static bool invoke(const std::string& tag, const std::string& PLAT, const Fields& datas, Answer callback) {
        if (*server) (*server)(tag, PLAT, datas, callback);
        return bool(*server);
    }
    static bool invoke(const std::string& dll, const std::string& tname, const std::string& mname,
                       const std::vector<std::string>& param) {
        auto found = operations->find(dll + "." + tname + "." + mname);
        if (found == operations->end()) return false;
        found->second(param);
        return true;
    }
    static void setTestConfig(const UServerTestConfig& wanted) {
        if (*server) config = std::optional(wanted);
    }
    static std::optional<UServerTestConfig> getTestConfig() { return config; }
};
