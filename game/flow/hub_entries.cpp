/*
 * Collects what features register through static objects; the collection is built at its first
 * use, so the start-up order of their sources doesn't matter.
 */
#include "game/flow/hub_entries.h"

HubEntries& HubEntries::all() {
    static HubEntries entries;
    return entries;
}

HubSign::HubSign(const char* widget, HubCheck shows) { HubEntries::all().signs[widget] = std::move(shows); }

HubButton::HubButton(const char* widget, PanelName target, HubCheck redDot, HubCall call) {
    // Without a check the `call` passed in is overridden.
    if (!redDot) call = HubCall::Invites;
    HubEntries::all().buttons[widget] = {target, std::move(redDot), call};
}

HubOffer::HubOffer(int turn, PanelName window, HubCheck isWanted, int days) {
    HubEntries::all().offers.insert({turn, {window, std::move(isWanted), days}});
}
