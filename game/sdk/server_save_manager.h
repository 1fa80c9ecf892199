#pragma once
// Keeps the server's copy of the save archive up to date. Each slot that is written waits here until an upload has
// carried it. Which slots wait is also kept in the settings, so that the next run takes them up: nothing gets lost when
// the game ends, or dies, before the server has answered.
//
// It also turns the status of the publisher's answers into what the player is told.
#include <map>

#include "engine/core/global.h"
#include "game/core/single_mono.h"

class Json;
struct SettingsFile;

class ServerSaveManager : public SingleMono<ServerSaveManager> {
public:
    static Global<std::map<std::string, std::string>> SendDataCache;  // slots that the server doesn't have yet
    static Global<bool> isBlack;                                      // the player is blocked: nothing is uploaded

    static void RecordSeverDataInCache(const std::string& serverKey, const std::string& serverData);
    static void SendCache();  // at once, with the player record, the flags and his line-ups
    static void SendSoon();   // as soon as no other upload is on its way
    // After a login: takes up what earlier runs couldn't upload. An account's downloaded archive must be there already.
    static void ResumeUploads();
    // For the settings that a restored save will begin with: all of it waits there, and so does the emptiness of slots
    // that it doesn't have.
    static void LetWait(SettingsFile& restored);
    static void ResetData();  // another save is there: all who hold a part of the old one read again

    // ---- Answers of the publisher. Gives the status, 0 for what can't be read. With a `specialFailAct` that one gets
    // the status and decides; otherwise the player hears of a failure, and then `failAct` runs.
    static int CatchServerError(const std::string& msg, const std::string& str, Action<> failAct = {},
                                Action<int> specialFailAct = {});
    static constexpr int kBlacklisted = 1001;  // the status for who is blocked
    static bool IsAboutPlayer(int status);     // blocked, or logged in elsewhere: whatever he had asked for
    static bool IsSpecialMessage(int status);  // the same, and tells him that he can only leave
    static void GetErrorMsgPopTip(const std::string& tip, Action<> act);
    static void CreatErrorTips(const std::string& tip, Action<> act);  // not in a level
    static void TellBlacklisted();

    void onCreated() override { start(Load()); }
    void onFrame() override;
    void onFocus(bool) override { tempTime = 1.5f; }
    void onQuit() override;
    DESCRIBED

private:
    Routine Load();
    static bool canUpload();
    static std::string takeUpload();
    static void confirm(const std::string& reply);

    float tempTime = -10;  // seconds since the last upload; the first one comes a little later
};
