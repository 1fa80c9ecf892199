// What other threads and the device have for the game reaches it here, at the beginning of a frame.
#include "engine/base/bridge.h"
#include "engine/base/main_queue.h"
#include "engine/core/clock.h"
#include "engine/core/world.h"

static void deliver(const BridgeReply& message) {
    ObjectRef object = Object::find(message.object);
    if (!object) return;
    // components() gives a copy made of references, so an operation may add or destroy components
    // while this walk goes on.
    for (auto& c : object->components()) {
        if (!c) continue;
        const Call* call = c->type().call(message.operation);
        // A described operation that takes something other than text is passed over entirely;
        // onMessage only gets operations the type doesn't describe.
        if (call && call->parameter && call->parameter != &valueType<std::string>()) continue;
        guarded(c.get(), message.operation, [&] {
            if (call) call->invoke(c.get(), &message.text);
            else c->onMessage(message.operation, message.text);
        });
    }
}
static const AtPhase deliverAll(Phase::Input, [] {
    mainQueue().runAll();
    // Receivers are looked up after the queued calls have run, so they reflect what those changed.
    for (const BridgeReply& message : takeReplies(Clock::unscaledDelta())) deliver(message);
});

void sendMessage(std::string object, std::string operation, std::string text) {
    sendReply({std::move(object), std::move(operation), std::move(text)});
}
