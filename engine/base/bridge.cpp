#include "engine/base/bridge.h"

#include <algorithm>
#include <mutex>
#include <ranges>
#include <tuple>

#include "engine/base/work_thread.h"

namespace {
struct Registry {
    std::vector<const BridgeClass*> classes;
    std::vector<std::string> missing;
};
Registry& registry() {
    static Registry one;
    return one;
}
std::string dotted(std::string name) {
    std::ranges::replace(name, '/', '.');
    return name;
}

struct Waiting {
    BridgeReply reply;
    BridgeMoment due;
};
std::mutex lock;
std::vector<Waiting> waiting;
BridgeMoment now{};
}

bool AndroidClass::exists(std::string name) {
    name = dotted(std::move(name));
    return std::ranges::find(registry().missing, name) == registry().missing.end() &&
           std::ranges::any_of(registry().classes, [&](auto* c) { return c->name == name; });
}

AndroidClass::AndroidClass(std::string n) : name(dotted(std::move(n))) {
    if (!exists(name)) throw ClassMissing("there is no class " + name);
}

BridgeValue AndroidClass::callWith(const std::string& operation, const std::vector<BridgeValue>& arguments) const {
    if (!exists(name)) throw ClassMissing("there is no class " + name);
    auto classes = registry().classes;  // an operation may enter others
    for (const BridgeClass* c : classes | std::views::reverse) {
        if (c->name != name) continue;
        for (const BridgeOperation& o : c->operations)
            if (o.name == operation)
                if (auto result = o.run(arguments)) return std::move(*result);
    }
    static const char* kinds[] = {"nothing", "text", "int", "float", "bool"};
    std::string list;
    for (const BridgeValue& a : arguments) list += (list.empty() ? "" : ", ") + std::string(kinds[a.index()]);
    throw OperationMissing("there is no " + name + "." + operation + "(" + list + ")");
}

void AndroidClass::failOnResult(const std::string& operation) const {
    throw OperationMissing(name + "." + operation + " has another kind of result");
}

BridgeClass::BridgeClass(std::string n, std::vector<BridgeOperation> o)
    : name(dotted(std::move(n))), operations(std::move(o)) {
    registry().classes.push_back(this);
}
BridgeClass::~BridgeClass() { std::erase(registry().classes, this); }

WithoutBridgeClass::WithoutBridgeClass(std::string n) : name(dotted(std::move(n))) {
    registry().missing.push_back(name);
}
WithoutBridgeClass::~WithoutBridgeClass() { registry().missing.erase(std::ranges::find(registry().missing, name)); }

BridgeMoment bridgeMoment() {
    std::lock_guard hold(lock);
    now.number++;
    return now;
}

void sendReply(BridgeReply reply, float seconds, int frames, BridgeMoment asked) {
    std::lock_guard hold(lock);
    waiting.push_back({std::move(reply), {asked.second + seconds, asked.frame + std::max(frames, 1), asked.number}});
}

std::vector<BridgeReply> takeReplies(float realSeconds) {
    settleWork();
    std::lock_guard hold(lock);
    now.second += realSeconds;
    now.frame++;
    auto later = std::partition(waiting.begin(), waiting.end(), [](const Waiting& w) {
        return w.due.frame <= now.frame && w.due.second <= now.second;
    });
    std::sort(waiting.begin(), later, [](const Waiting& a, const Waiting& b) {
        return std::tie(a.due.second, a.due.number) < std::tie(b.due.second, b.due.number);
    });
    std::vector<BridgeReply> due;
    for (auto it = waiting.begin(); it != later; ++it) due.push_back(std::move(it->reply));
    waiting.erase(waiting.begin(), later);
    return due;
}

void dropReplies() {
    finishWork();
    std::lock_guard hold(lock);
    waiting.clear();
}
