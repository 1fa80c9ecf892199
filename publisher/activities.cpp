// The web activities: what the SDK says of them, and the pages of the web server. What a page may hold is told in
// game/ads_mail/web_page.h.
#include "engine/base/bridge.h"
#include "engine/base/numbers.h"
#include "engine/base/text.h"
#include "publisher/accounts.h"
#include "publisher/offers.h"
#include "publisher/phone.h"
#include "publisher/results.h"
#include "publisher/server.h"

namespace {
// The key allows one row per player, activity and turn, so a second insert for the same reward
// fails.
const Table taken("activity_rewards", "uid INTEGER, activity TEXT, turn TEXT, PRIMARY KEY (uid, activity, turn)");
// The host here is the one that the pages at the end are registered for; the two have to change
// together.
constexpr const char* kAddress = "http://activity.vantorix.example:8100";

std::vector<XmlNode> activities() {
    std::vector<XmlNode> all;
    // The offers hold other entries as well, such as the "Day" that showDay reads, hence the
    // choice by element name.
    for (XmlNode entry : offers())
        if (entry.name() == std::string_view("Activity")) all.push_back(entry);
    return all;
}
XmlNode activityOf(const WebRequest& request) {
    for (XmlNode one : activities())
        if (one.attribute("id") == request.field("id")) return one;
    // Callers can use the returned node without a check, as an unknown id ends the request here.
    throw Refusal{0, "活动不存在"};
}

Json listActivities() {
    Json list = Json::list();
    for (XmlNode one : activities()) {
        Json entry;
        entry["image"] = fillIn("{0}/picture/?id={1}", kAddress, one.attribute("id"));
        entry["id"] = one.attribute("id");
        entry["type"] = entry["small_type"] = 1;
        entry["content"] = one.attribute("title");
        entry["url"] = "";
        entry["reward"] = one.attribute("rewards");
        entry["site"] = one.attribute("site");
        list.add(entry);
    }
    return accepted(list);
}

Json texts(const std::string& joined, std::string_view separator) {
    Json list = Json::list();
    // Empty pieces are dropped, so an empty attribute gives an empty list and not a list with one
    // empty text.
    for (const std::string& text : splitNonEmpty(joined, separator)) list.add(text);
    return list;
}
Json pictureOf(XmlNode activity) {
    Json picture;
    picture["icon"] = activity.attribute("icon");
    picture["colours"] = texts(activity.attribute("colours"), ",");
    return picture;
}
Json showPicture(const WebRequest& request) { return pictureOf(activityOf(request)); }

// ---- How far the player is

int valueOf(XmlNode entry, const Json& told) {
    // The game's numbers come as one text joined by "_", and the entry's "value" attribute counts
    // places from 1. With "4_7_2" and a value of 2 the result is 7; a place of 0, of 4 or one that
    // is missing gives 0.
    const auto values = split(told["data"].text(), "_");
    const int place = readInt(entry.attribute("value"), 0);
    return place >= 1 && size_t(place) <= values.size() ? readInt(values[size_t(place - 1)], 0) : 0;
}
int reached(XmlNode activity, const WebRequest& request) {
    // Data that can't be deciphered is read as an empty text and so counts as no progress, instead
    // of ending the request with an error.
    return valueOf(activity, Json::parse(decipherForPage(request.field("data")).value_or("")));
}
bool isDaily(XmlNode activity) { return activity.attribute("every") == std::string_view("day"); }
// This text is the last part of the key in activity_rewards. A daily activity gets a new one with
// each server day, which opens it again; any other keeps "once" and can be taken a single time.
std::string turnOf(XmlNode activity) { return isDaily(activity) ? serverTime().dayText() : "once"; }
// Who had its page open at midnight can still take the old day's.
bool isOpen(XmlNode activity, const std::string& turn) {
    // At 00:30 an hour ago was still yesterday, so yesterday's turn passes beside today's. From
    // 01:00 on both dates are the same and the old turn is refused.
    const DateTime anHourAgo = serverTime() - TimeSpan::ofSeconds(3600);
    return turn == turnOf(activity) || (isDaily(activity) && turn == anHourAgo.dayText());
}
bool isTaken(int64_t uid, XmlNode activity, const std::string& turn) {
    return !database()
                .run("SELECT 1 FROM activity_rewards WHERE uid = ? AND activity = ? AND turn = ?", uid,
                     activity.attribute("id"), turn)
                .empty();
}

// ---- Pages

// Only for who is logged in on this phone: an address can be typed by anybody.
int64_t visitor(const WebRequest& request) {
    // Throws by itself when nobody is logged in, so the comparison below has a real account to
    // work with.
    const int64_t uid = player();
    if (request.field("uid") != std::to_string(uid)) throw Refusal{0, "请先登录"};
    return uid;
}

Json showActivity(const WebRequest& request) {
    const int64_t uid = visitor(request);
    const XmlNode activity = activityOf(request);
    // Progress is capped at what is needed: 14 out of 10 is shown as 10/10. The comparison with
    // needs further down comes out the same with the capped number.
    const int needs = readInt(activity.attribute("needs"), 0), now = std::min(reached(activity, request), needs);
    Json page;
    page["title"] = activity.attribute("title");
    page["text"] = activity.text();
    if (needs) page["text"] = activity.text() + fillIn("\n\n{0}：{1}/{2}", activity.attribute("progress"), now, needs);
    page["picture"] = pictureOf(activity);
    page["goods"] = texts(activity.attribute("rewards"), " ");
    // Of the three cases, the last alone sets "take". It carries the turn as of now, and
    // giveReward expects it back in the field of that name, which lets a page opened before
    // midnight still ask for the old day.
    if (isTaken(uid, activity, turnOf(activity))) page["button"]["text"] = isDaily(activity) ? "明天再来" : "已经领取";
    else if (now < needs) page["button"]["text"] = "还没达成";
    else {
        page["button"]["text"] = "领取";
        page["button"]["take"] = turnOf(activity);
    }
    return accepted(page);
}

Json giveReward(const WebRequest& request) {
    const int64_t uid = visitor(request);
    const std::string turn = request.field("take");
    // The turn is part of the name, so that yesterday's and today's reward of one daily activity
    // are kept as different results.
    return keptResult("activity", request.field("id") + " " + turn, [&] {
        const XmlNode activity = activityOf(request);
        // The conditions of the page are tested again, since a request can arrive without its
        // button, or long after the page was drawn. The turn comes from the request, so isOpen has
        // to confirm it before it is stored.
        if (!isOpen(activity, turn) || isTaken(uid, activity, turn)) throw Refusal{0, "奖励已经领取"};
        if (reached(activity, request) < readInt(activity.attribute("needs"), 0)) throw Refusal{0, "还没达成"};
        // This row is what isTaken looks for, so it has to bear the turn of the request and not
        // today's, which may differ just after midnight.
        database().run("INSERT INTO activity_rewards VALUES (?, ?, ?)", uid, activity.attribute("id"), turn);
        return accepted(texts(activity.attribute("rewards"), " "));
    });
}

// ---- The page on the player's day, out of what the game tells of him

void showDay(const std::string& told) {
    const XmlNode day = offers().child("Day");
    const Json player = Json::parse(told);
    std::string text;
    for (XmlNode line : day) {
        // The value of the day itself decides which lines appear, while each line's own value
        // picks the number it shows. With "12_0_5" and a day value of 1, a line from 10 with value
        // 3 appears and shows 5; a line from 20 is skipped.
        if (valueOf(day, player) < readInt(line.attribute("from"), 0)) continue;
        const int value = valueOf(line, player);
        // A number of 0 switches to the "none" wording, and where that is empty the line is left
        // out without leaving a blank one.
        const std::string words = value ? line.text() : line.attribute("none");
        if (!words.empty()) text += (text.empty() ? "" : "\n") + fillIn(words, value);
    }
    showPage(day.attribute("title"), text);
}

const WebHost pages("activity.vantorix.example", [](const WebRequest& request, WebHost::Reply reply) {
    if (request.path == "/picture/") requestPage("activityPicture", reply, showPicture, request);
    else if (request.path != "/activity/") reply({404});
    else if (request.field("take").empty()) requestPage("activityPage", reply, showActivity, request);
    else requestPage("activityReward", reply, giveReward, request);
});

const BridgeClass sdk(kSdkClass, {
                                     {"getActivityPage",
                                      [] {
                                          sendToGame("JumpActivity", kAddress);
                                          return true;
                                      }},
                                     forFacade("getActivityPageData", listActivities),
                                     {"showGameH5Activity", showDay},
                                 });
}
