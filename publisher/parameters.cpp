#include "publisher/parameters.h"

#include <array>

#include "engine/base/bridge.h"
#include "engine/base/options.h"
#include "engine/base/text.h"
#include "publisher/accounts.h"
#include "publisher/guild_book.h"
#include "publisher/guild_packets.h"
#include "publisher/mail.h"
#include "publisher/offers.h"
#include "publisher/payments.h"
#include "publisher/server.h"

namespace {
const Option parameterOption("server-parameters", "KEY=VALUE;...", "parameters that the publisher sends");
constexpr int kHeartbeatSeconds = 300, kSoon = 10, kMostSoon = 6;

// A medal season lasts a month, and the themes take turns. The badge events share the month. All these are "begin/end"
// and go on until their last day begins.
void addSeasons(Json& all, DateTime now) {
    const DateTime month(now.year(), now.month(), 1), middle(now.year(), now.month(), 16);
    const DateTime next = now.month() == 12 ? DateTime(now.year() + 1, 1, 1) : DateTime(now.year(), now.month() + 1, 1);
    auto window = [](DateTime from, DateTime to) { return from.dayText() + "/" + to.dayText(); };
    const int season = (now.year() - 2020) * 12 + now.month();
    all["MedalActivity"] = window(month, next);
    all["MedalActivityPhaseIndex"] = season;
    all["MedalTypeIndex"] = 2 - season % 2;
    all["Victory"] = window(month, middle);
    all["Sashenglintao"] = window(middle, next);
}

// Festivals and the anniversary take turns: each runs for two weeks and is followed by three quiet days. There are
// three rounds a year, and the first begins with Winter's over the turn of the year. Games are told when each runs or
// is next, so that one which is left open sees it begin. A window's text stays the same until it has ended: games know
// by it that nothing new has begun.
void addEvents(Json& all, DateTime now) {
    static constexpr std::array kEvents{"FestivalWinter", "FestivalSpring",  "FestivalMay",    "FestivalDragonBoat",
                                        "FestivalSummer", "2023Anniversary", "FestivalHarvest"};
    constexpr int kTurn = 17, kRuns = 14, kTurns = 3 * int(kEvents.size());
    for (int year : {now.year() + 1, now.year(), now.year() - 1})
        for (int turn = kTurns - 1; turn >= 0; turn--) {
            const DateTime begin = DateTime(year, 12, 20) + TimeSpan::ofDays(turn * kTurn);
            const DateTime end = begin + TimeSpan::ofDays(kRuns);
            if (now < end) all[kEvents[size_t(turn) % kEvents.size()]] = begin.text() + "/" + end.text();
        }
}

Json parameters() {
    Json all = Json::object();
    addSeasons(all, serverTime());
    addEvents(all, serverTime());
    for (XmlNode p : offers())
        if (p.name() == std::string_view("Parameter")) all[p.attribute("key")] = p.attribute("value");
    if (isServerTimeTold()) all["datetimes"] = serverTime().text();
    for (const std::string& entry : splitNonEmpty(parameterOption.text(), ";")) {
        size_t equals = std::min(entry.find('='), entry.size());
        all[trim(entry.substr(0, equals))] = entry.substr(std::min(equals + 1, entry.size()));
    }
    return all;
}

Json packageList() {
    Json reply = accepted();
    reply["param"] = parameters();
    return reply;
}

Json heartbeat() {
    Json news;
    news["has_mail"] = hasNewMail(player()) ? "1" : "0";
    if (isServerTimeTold()) news["date"] = serverTime().text();
    const auto paid = paidBy(player());
    // His save may be on its way after the login, and tells what he has paid. A new guest sends none for a while.
    const bool isHurried = !paid && login().hurried++ < kMostSoon;
    news["time"] = isHurried ? kSoon : kHeartbeatSeconds;
    if (paid) {
        news["pay_sum"] = *paid;
        countPaid(player(), *paid);
    }
    seeMember(player());
    return accepted(news);
}

// The game takes the number that comes back as a sign that the report has arrived whole.
Json report(const std::string& text) {
    Json echo;
    echo["random"] = Json::parse(text)["random"];
    if (!echo["random"].exists()) throw Refusal{0, "数据格式错误"};
    return accepted(echo);
}

const BridgeClass sdk(kSdkClass, {
                                     forFacade("getPacksListT", packageList),
                                     forFacade("checkHeartT", heartbeat),
                                     forListener("getGameParamWithCallback", report),
                                 });
}

std::string parameter(const std::string& key) { return parameters()[key].text(); }
