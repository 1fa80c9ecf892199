#pragma once
// The time in which an event runs: the publisher sends it as "begin/end", the end excluded.
//     if (EventWindow("2023Anniversary").isOpen()) ...
#include "game/sdk/q_base_data.h"

class EventWindow {
public:
    explicit EventWindow(const std::string& parameter);
    bool isNow() const;               // what is done in it counts
    bool isOpen() const;              // and it can be visited: by a trusted clock, and with a network
    const std::string& name() const;  // what tells it from the one a year later; empty: there is none
    DateTime begin() const { return period ? period->begin : DateTime(); }
    DateTime end() const { return period ? period->end : DateTime(); }

    static void openNow(const std::string& parameter, int days);  // for developers: in this run

private:
    std::string text;
    std::optional<QBaseData::Period> period;
};
