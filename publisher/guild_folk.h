#pragma once
// Whom guilds are made of where no account is: the rivals, and friends of theirs who come for the company. When they
// look in needs no memory: everybody who asks at the same time sees the same.
#include <cstdint>
#include <optional>
#include <string>
#include <vector>

#include "engine/base/dates.h"
#include "engine/base/xml.h"

struct Rival;

struct Folk {
    int64_t uid;
    std::string name;
    const Rival* rival;  // himself, or the friend whose team he copies
    int power;
    int hero;  // of that team, whom he likes best
};
const std::vector<Folk>& guildFolk();  // the weakest first
const Folk* findFolk(int64_t uid);     // none: an account

struct Visit {
    DateTime came, went;
};
std::optional<Visit> visitOf(int64_t uid, int64_t day);  // once on most days
Visit lastVisit(int64_t uid, DateTime before);           // that began by then

XmlNode guildOffers();  // content/publisher/guilds.xml
