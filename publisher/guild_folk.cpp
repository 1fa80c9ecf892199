/*
 * Makes the players without an account out of the rivals and works out when they look in. The list
 * is built on first use and not changed afterwards, so the pointers that findFolk gives stay good.
 * Visits are stored nowhere: visitOf draws them from uid and day, and lastVisit walks back through
 * the days until it meets one that has begun.
 */
#include "publisher/guild_folk.h"

#include <algorithm>

#include "engine/base/paths.h"
#include "engine/base/text.h"
#include "publisher/arena.h"
#include "publisher/rivals.h"

XmlNode guildOffers() {
    static const XmlDocument document = XmlDocument::load(contentPath("publisher/guilds.xml"));
    return document.root();
}

const std::vector<Folk>& guildFolk() {
    static const std::vector<Folk> all = [] {
        constexpr int kFriends = 3, kNumbersBetween = 100, kWeaker = 7;  // each by so many percent
        const auto names = splitNonEmpty(replace(guildOffers().child("Friends").attribute("names"), "\n", " "), " ");
        std::vector<Folk> made;
        for (const Rival& rival : rivals()) {
            const int power = rival.lineUp["p"].integer();
            const Json& heroes = rival.lineUp["tids"];
            made.push_back({rival.uid, rival.nickname, &rival, power, heroes[1].integer()});
            // For a rival with uid 5 and power 1000, the friends get uids 105, 205 and 305, powers
            // 930, 860 and 790, and heroes 2, 0 and 1 of his team.
            for (int i = 1; i <= kFriends; i++)
                made.push_back({rival.uid + i * kNumbersBetween, names.at(size_t(rival.place * kFriends + i - 1)),
                                &rival, power * (100 - i * kWeaker) / 100, heroes[(1 + i) % 3].integer()});
        }
        std::ranges::stable_sort(made, {}, &Folk::power);
        return made;
    }();
    return all;
}

const Folk* findFolk(int64_t uid) {
    auto found = std::ranges::find(guildFolk(), uid, &Folk::uid);
    return found == guildFolk().end() ? nullptr : &*found;
}

std::optional<Visit> visitOf(int64_t uid, int64_t day) {
    constexpr int kDayOff = 7, kEarliest = 7 * 60, kHabits = 15 * 60;  // minutes of the day
    if (!luckOf(uid, -day, kDayOff)) return {};
    // At the latest 420 + 899 + 89 = 1408, which is 23:28: a visit begins on its own day, though
    // it may end after midnight.
    const int minute = kEarliest + luckOf(uid, 0, kHabits) + luckOf(uid, day, 90);
    const DateTime came = DateTime(day * TimeSpan::ofDays(1).ticks) + TimeSpan::ofMinutes(minute);
    return Visit{came, came + TimeSpan::ofMinutes(5 + luckOf(uid, -day, 40))};
}

Visit lastVisit(int64_t uid, DateTime before) {
    for (int64_t day = dayOf(before);; day--)
        if (auto visit = visitOf(uid, day); visit && visit->came <= before) return *visit;
}
