#pragma once
// What guilds are called. A guild is founded under a temporary name; the one that its president wants, then or later,
// counts once the publisher has reviewed it.
#include <string>

struct UnionNames {
    static constexpr const char* REQUEST = "guild name";   // open from handing it in to the verdict
    static constexpr const char* UNIONNAME = "unionname";  // settings: what the player's guild is called by now
    static constexpr int kRenamePrice = 1000;              // diamonds; the first one of a new guild is free

    static constexpr const char* NOT_PRESIDENT = "公会名「{0}」没有换上，因为你已经不是会长了";

    static bool isAllowed(const std::string& name);  // as far as this device can tell
    static void Rename(const std::string& name);     // checks it, has it paid and hands it in
    static void GiveUp();  // he has left the guild for which one waits, and gets back what it has cost
};
