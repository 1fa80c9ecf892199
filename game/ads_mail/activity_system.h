#pragma once
// The publisher's activities: small web pages (web_page.h) with rewards that come once. Their list is asked for once a
// run. The address of a page tells who looks at it and, enciphered, how far he has come.
#include <optional>
#include <string>
#include <vector>

#include "game/core/single_mono.h"

struct ActivityClass {
    std::string image;  // the address of its picture
    std::string id;
    std::string content;  // its name
    std::string site;     // when it opens by itself: "2_3_30,5_2_10", each a page, a kind of rule and a threshold
};

class ActivitySystem : public SingleMono<ActivitySystem> {
public:
    static Global<std::optional<std::vector<ActivityClass>>> activityList;  // none until they have come
    static const std::optional<std::vector<ActivityClass>>& HaveActivity() { return activityList; }
    static void GetGetActivityList();
    static void AnalyActivityJson(const std::string& reply);

    static std::string progressText();  // what the publisher wants to know of the player, in his order
    static std::string GetWebViewUrl(const std::string& id, int width, int height);
    // Until the answer is there, whatever becomes of it; `onReward` then tells the page that it has changed.
    static void TakeReward(const std::string& id, const std::string& reward);
    static Global<Event<>> onReward;
    Routine askForReward(struct OpenRequest request);
    DESCRIBED
};
