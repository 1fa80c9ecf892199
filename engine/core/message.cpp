#include <mutex>

#include "engine/core/world.h"

namespace {
struct Message { std::string object, operation, text; };
std::mutex lock;
std::vector<Message> waiting;

void deliver(const Message& message) {
    ObjectRef object = Object::find(message.object);
    if (!object) return;
    for (auto& c : object->components()) {
        if (!c) continue;
        const Call* call = c->type().call(message.operation);
        if (!call || (call->parameter && call->parameter != &valueType<std::string>())) continue;
        guarded(c.get(), message.operation, [&] { call->invoke(c.get(), &message.text); });
    }
}
const AtPhase deliverAll(Phase::Input, [] {
    std::unique_lock hold(lock);
    auto now = std::move(waiting);
    waiting.clear();
    hold.unlock();
    for (const Message& m : now) deliver(m);
});
}

void sendMessage(std::string object, std::string operation, std::string text) {
    std::lock_guard hold(lock);
    waiting.push_back({std::move(object), std::move(operation), std::move(text)});
}
