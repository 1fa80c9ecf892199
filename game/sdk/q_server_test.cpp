#include "game/sdk/q_server_test.h"

#include "engine/base/device.h"
#include "engine/base/log.h"
#include "engine/base/web.h"
#include "game/sdk/qchannel_id.h"
#include "game/sdk/qkalvora.h"

Global<Ref<QServerTest>> QServerTest::instance;
DESCRIBE_TYPE(QServerTest, fields(version))

constexpr const char* kServer = "http://api.vantorix.example";

void QServerTest::onCreated() {
    if (!Device::isEditor()) return;
    object()->surviveScenes();
    instance = Ref<QServerTest>(this);
}
Ref<QServerTest> QServerTest::Instance() {
    if (Device::isEditor() && !*instance)
        logError("你可以在场景中挂载QServerTest脚本，用来在PC上测试服务器的一些访问请求,手机无效");
    return instance;
}

void QServerTest::getFromServer_(const std::string& url, const TestHelper::Fields& datas,
                                 Action<std::string> callback) {
    if (Device::isEditor() && callback) start(ask(url, datas, callback));
}
Routine QServerTest::ask(std::string url, TestHelper::Fields datas, Action<std::string> callback) {
    WebFields form{{"channel_id", QChannelID::Current()},
                   {"app_id", textOf(*QBaseData::appId)},
                   {"guid", QKalvora::UID()},
                   {"version", version},
                   {"unlock", "1"}};
    for (auto& [name, value] : datas) form.emplace_back(name, value);
    WebCall call = webPost(kServer + url, form);
    co_await call;
    callback(call.answer().text);
}
