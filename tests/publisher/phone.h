#pragma once
// A phone with the publisher's SDK on it and nobody logged in, on 7 March 2024 at noon.
//     EXPECT_EQ(ask("doInit", 0), "1");                    the text that comes back, or nothing within a minute
//     Json reply = askJson("getgameArchiveT", "1|26");
#include <gtest/gtest.h>

#include "engine/base/bridge.h"
#include "engine/base/dates.h"
#include "engine/base/json.h"
#include "engine/base/log.h"
#include "engine/base/paths.h"
#include "tests/temporary_folder.h"

struct PhoneTest : testing::Test {
    PhoneTest() {
        setDeviceClock([this] { return date; });
        dropReplies();
        start();
    }
    ~PhoneTest() override {
        setDeviceClock(nullptr);
        for (auto& option : options) clearOption(option);
    }
    void start() { sdk().call("initAPIT", "activity", 812, ""); }
    static AndroidClass sdk() { return AndroidClass("com.kalv.gamecenter.sdk.offline.api.SdkAPI"); }
    static AndroidClass script() { return AndroidClass("com.vantorix.publisher.Script"); }

    void set(const std::string& option, const std::string& value) {
        setOption(option, value);
        options.push_back(option);
    }

    // The last argument of such a call says who waits: an object, or an operation of the facade.
    template <class... Arguments>
    std::optional<std::string> ask(const std::string& operation, Arguments... arguments) {
        return askOf(sdk(), operation, std::string("waiting"), arguments...);
    }
    template <class... Arguments>
    Json askJson(const std::string& operation, Arguments... arguments) {
        return Json::parse(ask(operation, arguments...).value_or(""));
    }
    // Without the one that welcomes everybody
    std::vector<Json> letters() {
        auto all = askJson("getAllMailListT")["data"]["mail"].items();
        std::erase_if(all, [](const Json& letter) { return letter["title"].text().starts_with("欢迎"); });
        return all;
    }
    template <class... Arguments>
    std::optional<std::string> askOf(const AndroidClass& service, const std::string& operation, std::string waiting,
                                     Arguments... arguments) {
        service.call(operation, arguments..., waiting);
        for (waited = 0; waited < 60; waited += .125f) {
            date += TimeSpan::ofSeconds(.125);
            std::optional<std::string> found;
            for (auto& reply : takeReplies(.125f))
                if (reply.object == waiting || reply.operation == waiting) found = reply.text;
            if (found) return found;
        }
        return {};
    }

    TemporaryFolder folder;
    DateTime date{2024, 3, 7, 12};
    float waited = 0;  // for the last answer

private:
    std::vector<std::string> options;
};
