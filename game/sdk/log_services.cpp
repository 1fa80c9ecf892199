// Where log records go: to the phone's log class, or to the engine's log in the desktop editor.
#include "engine/base/bridge.h"
#include "engine/base/json.h"
#include "game/sdk/i_log.h"
#include "game/sdk/q_log.h"
#include "game/sdk/q_log_page.h"

namespace {
class Log_CN : public ILog {
public:
    void doInitLog() override {
        if (AndroidClass::exists(kName)) service.emplace(kName);
    }
    void InitLog(QLogType type) override { call("initLogT", {int(type)}); }
    void SendLog(QLogType type) override { call("sendLogT", {int(type), std::string("OnSendLogResult")}); }
    void CallMethod(const std::string& method, const std::string& param) override { set("string", method, param); }
    void CallMethod(const std::string& method, int param) override { set("int", method, param); }
    void CallMethod(const std::string& method, float param) override { set("float", method, param); }

private:
    static constexpr const char* kName = "com.kalv.gamecenter.sdk.offline.api.LogAPI";
    void call(const std::string& operation, const std::vector<BridgeValue>& values) {
        if (service) service->callWith(operation, values);
    }
    void set(const char* kind, const std::string& field, BridgeValue value) {
        try {
            call(field, {value});
        } catch (const std::exception& e) {
            QLog::e(std::string("调用日志方法(") + kind + ") :: " + field + " 发生了错误。" + e.what());
        }
    }
    std::optional<AndroidClass> service;
};

class Log_Editor : public ILog {
public:
    void doInitLog() override {}
    void InitLog(QLogType) override { logData = Json::object(); }
    void SendLog(QLogType) override { QLog::d(logData.exists() ? "sendLog : " + logData.write() : "日志信息为空?"); }
    void CallMethod(const std::string& method, const std::string& param) override { logData[method] = param; }
    void CallMethod(const std::string& method, int param) override { logData[method] = param; }
    void CallMethod(const std::string& method, float param) override { logData[method] = param; }

private:
    Json logData;
};
}

std::shared_ptr<ILog> makeDeviceLog() { return std::make_shared<Log_CN>(); }
std::shared_ptr<ILog> makeEditorLog() { return std::make_shared<Log_Editor>(); }

Shared<LogData> LogData::Get(QPayReason type, int forItemId, int count, int pageName) {
    return Shared{LogData{pageName < 1 ? QLogPageManager::TopPageId() : pageName, int(type), forItemId, count}};
}

bool LogData::IsNullOrEmpty(const Shared<LogData>& data) {
    if (!data) {
        QLog::d("日志数据为空");
        return true;
    }
    if (data->type < 1) QLog::d("没有设置类型");
    if (data->forItemId <= 0) QLog::d("没有设置消耗的目标物品");
    return data->type < 1 || data->forItemId <= 0;
}
