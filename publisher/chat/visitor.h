#pragma once
// Who is connected, what he has heard, and how much he may ask for.
#include <chrono>
#include <map>
#include <set>

#include "publisher/chat/connection.h"

using Moment = std::chrono::steady_clock::time_point;

// He saves up while he is silent.
class Allowance {
public:
    void spend(double price) { saved -= price; }
    bool isSpent(Moment now) {
        const std::chrono::duration<double> passed = now - counted;
        saved = std::min(kMost, saved + passed.count() * kPerSecond);
        counted = now;
        return saved < 0;
    }

private:
    static constexpr double kMost = 10, kPerSecond = 2;
    double saved = kMost;
    Moment counted = std::chrono::steady_clock::now();
};

struct Visitor {
    explicit Visitor(int socket) : connection(socket) {}
    bool mayAsk(Moment now) { return !isUnkept && !connection.isBehind() && !allowance.isSpent(now); }

    Connection connection;
    const Moment came = std::chrono::steady_clock::now();
    int64_t uid = 0;                     // 0: a stranger
    std::map<int, uint64_t> rooms = {};  // the last line that he was told there: of the world, of his guild
    std::set<int> groups = {};
    Allowance allowance = {};
    bool isUnkept = false;  // what he has said isn't kept yet: he is heard again when it is
    Moment spoke = {};
};
