#include "game/ui/event_center.h"

#include "engine/base/text.h"

Global<std::map<std::string, std::shared_ptr<EventCenter::AnyListeners>>> EventCenter::m_EventTable;

EventCenter::AnyListeners& EventCenter::registered(const std::string& key) {
    auto found = m_EventTable->find(key);
    if (found == m_EventTable->end()) throw EventError(fillIn("移除监听错误：没有时间码{0}", key));
    return *found->second;
}
void EventCenter::wrongKindAdded(const std::string& key, const AnyListeners& there, const std::string& kind) {
    throw EventError(fillIn("尝试为时间{0}添加不同类型的委托，当前事件所对应的委托是{1},要添加的委托的类型为{2}", key,
                            there.kind, kind));
}
void EventCenter::wrongKindRemoved(const std::string& key, const AnyListeners& there, const std::string& kind) {
    throw EventError(
        fillIn("移除监听错误：尝试为事件[{0}]移除不同类型的委托，当前类型的委托类型为{1},要移除的委托类型为{2}", key,
               there.kind, kind));
}
void EventCenter::wrongKindSent(const std::string& key) {
    throw EventError(fillIn("广播事件错误：事件{0}对应委托具有不同的类型", key));
}
