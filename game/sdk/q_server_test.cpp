#include "game/sdk/q_server_test.h"

#include "engine/base/device.h"
#include "engine/base/log.h"
#include "game/sdk/qkalvora.h"
#include "game/sdk/web_api.h"

Global<Ref<QServerTest>> QServerTest::instance;
DESCRIBE_TYPE(QServerTest, fields(version))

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
    WebFields form = WebApi::introduction(QKalvora::UID(), version);
    for (auto& [name, value] : datas) form.emplace_back(name, value);
    WebCall call = webPost(WebApi::kAddress + url, form);
    co_await call;
    callback(call.answer().text);
}
