#pragma once
// The publisher's log service takes one record at a time: its kind, then field by field, then "send".
#include <string>

#include "engine/core/describe.h"
#include "engine/core/shared.h"

ENUM(QLogType, 死亡日志 = 1, 消费日志, 产出日志 = 5, 临时日志, 点击日志, 页面跳转日志, 界面展示日志 = 10)
ENUM(QPayReason, 购买物品 = 1, 升级物品 = 4)

class ILog {
public:
    virtual ~ILog() = default;
    virtual void doInitLog() = 0;  // before it nothing is sent
    virtual void InitLog(QLogType type) = 0;
    virtual void SendLog(QLogType type) = 0;
    virtual void CallMethod(const std::string& method, const std::string& param) = 0;
    virtual void CallMethod(const std::string& method, int param) = 0;
    virtual void CallMethod(const std::string& method, float param) = 0;
};

// Why goods were spent
struct LogData {
    int pageName = 0, type = 0, forItemId = 0, itemCount = 0;  // the type is a QPayReason

    static Shared<LogData> Get(QPayReason type, int forItemId, int count, int pageName);  // page 0: the one on top
    static bool IsNullOrEmpty(const Shared<LogData>& data);
};
