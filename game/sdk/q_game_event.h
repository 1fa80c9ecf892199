#pragma once
// Events of the SDK's item store. Listeners hear them by their tag, in the order added, each once:
//     QGameEventDispatcher::addListener("QItemCountChangeEvent", OnEvent(this, &Shop::OnCount));
#include <map>

#include "engine/core/action.h"
#include "engine/core/global.h"
#include "game/sdk/i_log.h"

struct QGameEvent {
    std::string _TAG;
};
struct QItemCountChangeEvent : QGameEvent {
    int itemId = -1, nums = 0;  // by how much
    bool isConsume = true;
    Shared<LogData> mLogData;  // why
};
struct QItemUpgradeEvent : QGameEvent {
    int itemId = -1;
};
struct QGameDataChanedEvent : QGameEvent {
    int dataId = 0;
};

using OnEvent = Action<Ref<Thing>, const QGameEvent&>;  // the sender is none for the item store

class QGameEventDispatcher {
public:
    static void addListener(const std::string& tag, const OnEvent& listener) {
        if (auto& all = events[tag]; !all.has(listener)) all.add(listener);
    }
    static void removeListener(const std::string& tag, const OnEvent& listener) { events[tag].remove(listener); }
    static void dispatcherEvent(Ref<Thing> sender, const QGameEvent& evt) { events[evt._TAG](sender, evt); }

private:
    static Global<std::map<std::string, Event<Ref<Thing>, const QGameEvent&>>> events;
};
