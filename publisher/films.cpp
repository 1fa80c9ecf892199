// Films of networks that exist only here. The publisher chooses one, the game shows it and tells how it went, and the
// publisher's SDK reports that as it would on a phone.
#include "engine/base/bridge.h"
#include "engine/base/device.h"
#include "engine/base/log.h"
#include "engine/base/numbers.h"
#include "engine/base/text.h"
#include "publisher/offers.h"
#include "publisher/server.h"

namespace {
// Places 1 to 15 are between the game's screens, where nobody has asked for a film.
constexpr int kScreens = 15;
enum Kind { kBetweenScreens = 0, kFilm = 1 };

Json pool(Kind kind, std::initializer_list<const char*> units) {
    Json pool;
    pool["pool_type"] = int(kind);
    pool["pos_control"] = "all";
    for (const char* unit : units) pool["ad_detail"].add(unit);
    return pool;
}
// Fifteen films a day in all.
Json configuration() {
    Json all = accepted();
    for (int screen = 1; screen <= kScreens; screen++) {
        Json place;
        place["site"] = screen;
        place["rate"] = 0;
        place["limit"] = 3;
        all["coverParam"].add(place);
    }
    all["data"].add(pool(kBetweenScreens, {"star|vantorix||between|0|3|1"}));
    all["data"].add(
        pool(kFilm, {"star|vantorix||patrol|1|5|9", "moon|vantorix||harbour|1|5|6", "moon|vantorix||workshop|1|5|3"}));
    return all;
}

std::string listener;                 // the game's object that hears of films
std::map<std::string, Json> running;  // what is to come back with the news of each unit

void tell(const std::string& operation, const Json& revert, const Fortune& fortune, int code = 0,
          const std::string& message = "") {
    Json event;
    event["revert"] = revert;
    event["code"] = code;
    event["msg"] = message;
    if (fortune.isAnswered) sendReply({listener, operation, event.write()}, fortune.seconds);
}

void load(const std::string& units) {
    for (const Json& unit : Json::parse(units).items()) {
        const Fortune fortune = fortuneOf("LoadAd");
        if (fortune.isRefused) tell("onLoadFail", unit["revert"], fortune, 1, "no film");
        else tell("onLoadSuccess", unit["revert"], fortune);
    }
}

void show(const std::string& text) {
    const Json unit = Json::parse(text), &revert = unit["revert"];
    const std::string name = unit["unit"].text();
    const Fortune fortune = fortuneOf("ShowAd");
    if (fortune.isRefused) {
        tell("onPlayFail", revert, fortune, 1, "no network");
        return tell("onClose", revert, fortune);
    }
    if (!fortune.isAnswered) return;
    running[name] = revert;
    Json film;
    film["unit"] = name;
    film["revert"] = revert;
    sendReply({"FilmScreen", "Play", film.write()}, fortune.seconds);
    tell("onStartShow", revert, fortune);
}

void settle(const std::string& unit, int code, const std::string& message) {
    auto found = running.find(unit);
    if (found == running.end()) return;
    const Json revert = running.extract(found).mapped();
    const Fortune fortune = fortuneOf("FilmOver");
    const bool isSeen = !code && !fortune.isRefused;
    tell(isSeen ? "onPlaySuccess" : "onPlayFail", revert, fortune, code, message);
    tell("onClose", revert, fortune);
}

Json cardOf(XmlNode authored) {
    Json card;
    for (const char* part : {"title", "icon"}) card[part] = authored.attribute(part);
    for (const std::string& colour : splitNonEmpty(authored.attribute("colours"), ",")) card["colours"].add(colour);
    card["text"] = authored.text();
    return card;
}
// A card within a page of the game, which draws it in the room that it has made. Another one each time.
void showCard(int place, const std::string& waiting) {
    static size_t last = 0;
    const Fortune fortune = fortuneOf("ShowNative");
    std::vector<Json> cards;
    for (XmlNode one : offers())
        if (one.name() == std::string_view("Card")) cards.push_back(cardOf(one));
    if (fortune.isRefused || cards.empty()) return sendReply({waiting, "OnNoData", "0"}, fortune.seconds);
    if (!fortune.isAnswered) return;
    sendReply({fillIn("NativeAd{0}", place), "Draw", cards[last++ % cards.size()].write()}, fortune.seconds);
    sendReply({waiting, "OnSuccess", "0"}, fortune.seconds);
}

const BridgeClass cards("com.games.wmrt.sdks.ad.AdSDKApi",
                        {
                            {"hasAdType", [](int) { return true; }},
                            {"ShowNative",
                             [](int, int, int, int, int, int place, std::string waiting) { showCard(place, waiting); }},
                            {"HideNative", [](bool) {}},  // it goes with the page
                        });

const BridgeClass sdk("com.games.wmrt.sdks.AdAPIV2",
                      {
                          {"setEventObjName",
                           [](std::string object) {
                               listener = object;
                               running.clear();
                           }},
                          forListener("getAdConfig", configuration),
                          {"getDefaultAdConfig", [] { return configuration().write(); }},
                          {"hasAdType", [](std::string, int type) { return type == kBetweenScreens || type == kFilm; }},
                          {"LoadAd", [](int, std::string units) { load(units); }},
                          {"ShowAd", [](int, std::string unit) { show(unit); }},
                          {"checkIsVIP", [] { return false; }},
                          {"log", [](std::string text) { logDebug("phone: " + text); }},
                          // There are no banners and no floating icons.
                          {"getBannerHeight", [] { return 0; }},
                          {"isBannerShown", [] { return false; }},
                          {"hideBanner", [] {}},
                          {"CloseFloatIcon", [] {}},
                      });

// What the game's screen tells of the film it was given.
const BridgeClass films("com.vantorix.publisher.Films",
                        {
                            {"ended", [](std::string unit) { settle(unit, 0, ""); }},
                            {"left", [](std::string unit) { settle(unit, 2, "left early"); }},
                            {"failed", [](std::string unit) { settle(unit, 1, "can't be shown"); }},
                        });
}
