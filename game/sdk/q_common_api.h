#pragma once
// The publisher's notices, and his pages of rules.
#include "engine/core/action.h"

struct QGameNoticeItem {
    std::string title, value;
};

struct QCommonAPI {
    // The callback gets the raw reply too.
    static void AccountCancellation(Action<bool> callback);  // whether the account will be closed
    static void JumpStoreAppPage();
    static void OpenH5WebPage(const std::string& data);  // the publisher's activity page; JSON on the player
    static void getGameNotice(bool system, Action<std::string, std::vector<QGameNoticeItem>> callback);
};

// Tasks that the game shares with partners
struct QGameTaskAPI {
    static void uploadGameUserData(const std::string& gameUid, const std::string& zoneId, const std::string& zoneName,
                                   const std::string& nickName);
    static void uploadGameData(const std::string& key, const std::string& value);  // how far the player is
};

struct UserJumpAPI {
    static void jumpUserServerPage();   // the service agreement
    static void jumpUserprivacyPage();  // the privacy policy
};
