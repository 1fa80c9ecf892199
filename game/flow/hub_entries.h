#pragma once
// What features tell the hub, each in a source of its own; the hub knows none of them.
//
//     static const HubButton home("Home", PanelName::HomeDisplayPanel, doesAnythingWaitAtHome);
//     static const HubSign calls("Dot_召唤", AllChectManager::CanShowRedpoint);  // on a building's name
//     static const HubOffer jihan(1, PanelName::ActivityJihan_Window);
#include <functional>
#include <map>
#include <string>
#include <vector>

enum class PanelName : int;

using HubCheck = std::function<bool()>;

// Whether a sign shows, a red dot or an entry that is only there at times. Signs that nobody speaks for stay hidden.
struct HubSign {
    HubSign(const char* widget, HubCheck shows);
};

// A button that leads to a feature. The template places it by its name. In it, a `Lock` shows until the screen's row
// opens it, and a `Dot` while `redDot` says so, unless enough others call already; without a `redDot` as long as its
// sign does. What waits to be taken calls until it is; what only invites is quiet for the day once the player has
// looked. An operation that the template binds to the click is called instead of the usual way.
enum class HubCall { Waits, Invites };
struct HubButton {
    HubButton(const char* widget, PanelName target, HubCheck redDot = {}, HubCall call = HubCall::Waits);
};

// A window that opens by itself when the player comes into town, one each time, lower turns first. What gives something
// each day comes each day; what only invites comes after so many days, and never when the game has just been started.
struct HubOffer {
    HubOffer(int turn, PanelName window, HubCheck isWanted = {}, int days = 3);
};

struct HubEntries {
    struct Button {
        PanelName target;
        HubCheck redDot;
        HubCall call;
    };
    struct Offer {
        PanelName window;
        HubCheck isWanted;
        int days;
        bool isGift() const { return days == 1; }
    };
    std::map<std::string, HubCheck> signs;
    std::map<std::string, Button> buttons;
    std::multimap<int, Offer> offers;

    static HubEntries& all();
};
