#pragma once
// The copy of the whole saved game that an account keeps in the cloud, until the next one takes its place. It goes up
// and comes down when the player says so. Each answer comes; an empty one when the publisher gave none.
#include "engine/core/action.h"

struct Q812CloudArchiveAPI {
    using Reply = Action<std::string>;  // gets the publisher's raw answer

    static bool hasAccountBindRecord();                        // the player has logged in to it here
    static void showLogin(Action<int, std::string> callback);  // gets the status, -1 if there is none, and the answer

    // What there is: 0 the key for a download, 1 the time of the upload, 2 the number of the archive
    static void getArchiveStatus(int type, Reply callback);

    // Of two files at least: the settings store, and what else the SDK names. The path of one more may be empty.
    static void upload(int vipLevel, const std::string& binFilePath, Reply callback);

    // Checks all of it before anything changes. What was restored lies ready then, and takes the place of the player's
    // save when that is next opened: the game has to start again. The answer gets the member "sdk_code".
    static void download(const std::string& downloadKey, const std::string& gameBinPath,
                         Action<bool, std::string> callback);
    static void NotifyArchiveToServer(const std::string& key, Action<bool> callback);  // the key has served
};
