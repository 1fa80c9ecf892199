#pragma once
// All that the game asks of the publisher's platform. QSDKControl::getVyr() gives the one that this device has: Vyr_CN
// on a phone, Vyr_Editor in the desktop editor. What a platform doesn't offer does nothing, or answers as below.
//
// Answers are the platform's own texts, as a rule {"status", "msg", "data"}. On a phone they reach the operation of the
// facade that stands beside some of these operations, and not the callback.
#include "game/sdk/sdk_records.h"
#include "game/sdk/sdk_replies.h"

class IVyr {
public:
    using Text = const std::string&;
    using Answer = Action<std::string>;
    static constexpr const char *CALLBACK_NAME = "SDKLinkUI", *METHOD_CALLBACK = "OnResult";
    virtual ~IVyr() = default;

    // ---- Start and login
    virtual void doInitVyr() = 0;  // comes before all else, once
    // What the platform's own pages show of the player
    virtual void SetParamJson(int /*score*/, int /*chargeToday*/, int /*chargeTotal*/, int /*levelMax*/,
                              Text /*itemStr*/) {}
    virtual void doPlatLogin(int /*logType*/, Answer callback) { callback(R"({"status":1})"); }
    virtual void doAutoPlatLogin(int /*logType*/, Answer callback) { callback(R"({"status":1})"); }
    virtual void doGameServerLogin(Text /*serverId*/, Text /*guid*/, Answer) {}
    virtual void doInit(int /*logType*/, Action<Shared<SDKAccount>>) {}
    virtual void showLoginUI(Action<Shared<SDKAccount>>) {}  // none if nobody logged in
    virtual void onGameLoginResultForVersion(Text /*name*/) {}
    virtual void setUserCertificationInfo(Text /*username*/, bool /*isCertification*/, int /*age*/, int /*gameTime*/) {}
    virtual int getGameTime() { return 0; }

    // ---- The player and his phone
    virtual std::string getChannelID() = 0;
    virtual std::string getUID() = 0;
    virtual std::string GetNickName() = 0;
    virtual void UpdateNickName(Text nickName, Text phoneNum, Answer) = 0;  // IsNameOK
    virtual std::string getDeviceId() { return ""; }
    virtual std::optional<QPhoneScreenInfo> getPhoneScreenInfo() { return {}; }
    virtual std::string getBasicWebParams() { return ""; }
    virtual std::string DesEncrypt(Text text) { return text; }
    virtual bool IsPackageInstalled(Text /*pkgName*/) { return false; }
    virtual bool isInstallAppA() { return false; }
    virtual bool isInstallZIPO() { return false; }
    virtual bool isInstallAppB() { return false; }
    virtual bool isFormPlatformBridge() { return false; }  // a store's game centre started the game
    virtual void GetClipboardContent(Answer) {}            // OnGotClipboardResult

    // ---- What the servers tell
    virtual void getPackageListData(Answer) {}  // onGotPackageListData
    virtual void checkHeart(Answer) {}          // OnCheckHeartResult
    virtual void GetGameParam(Text /*json*/, Text /*callbackName*/, Text /*methodName*/) {}
    virtual void getResVersion(Text /*name*/, Text /*resVersion*/, Answer callback) { callback(""); }
    virtual void GetCDKeyData(Text cdKey, Answer) = 0;  // OnGotCDKeyData
    // The result that an answer called by this "receipt" is in the player's save
    virtual void acknowledge(Text /*receipt*/, Answer callback) { callback(R"({"status":1})"); }
    virtual void checkInvalidWord(Text /*content*/, Action<bool> callback) { callback(false); }
    virtual std::string get812H5UrlOversea() { return ""; }
    virtual void initLogFlag(Answer) {}

    // ---- The save archive
    virtual void GameArchive(Text /*data*/, Answer) {}             // OnGameArchiveResult
    virtual void getGameArchive(Text /*archive_type*/, Answer) {}  // OnGetGameArchiveResult
    virtual void resetUserArchives(Answer) {}

    // ---- Mail
    virtual void ShowMailDialog(Text linkType) = 0;
    virtual int GetUnReadMailNum() = 0;
    virtual void getMailList(Answer) {}                 // OnGetMailResult
    virtual void delMail(Text /*mail_ids*/, Answer) {}  // OnDelMailResultCallback

    // ---- Pages and stores
    virtual void OpenKefu() {}
    virtual void GetAdPage() {}
    virtual void OpenWebPage(Text /*data*/, Text /*linkType*/, Text /*lindData*/) {}
    virtual bool ShowActivityPage() { return false; }
    virtual void GetActivityPageData(Answer) {}  // OnGotActivityPageData
    virtual void RestartGame() {}
    virtual void OpenApp(Text /*pkgName*/) {}
    virtual void jumpUserServerPage() {}
    virtual void jumpUserprivacyPage() {}
    virtual void launchPlatformBridge() {}
    virtual void jumpVEXAPlatformBridge(Action<bool>) {}
    virtual void jumpToMarket() {}
    virtual void submitComments(Text /*content*/) {}

    // ---- Arenas and leaderboards. Each answers at the facade's On...Result.
    virtual void GetGameRank(Answer) {}  // OnGotRankInfo
    virtual void submitRankScore(Text /*data*/) {}
    virtual void addPvpScore(bool /*is_win*/, int /*rival_score*/, int /*max_count*/, int /*my_score*/, Answer) {}
    virtual void getPvpUserList(Answer) {}
    virtual void getPvpRank(int /*limit*/, Answer) {}
    virtual void getPvpUserData(Text /*fuid*/, Answer) {}
    virtual void getPVPWarRewardList(Text /*type*/, Answer) {}
    virtual void save3V3Score(bool /*is_win*/, int /*max_count*/, Answer) {}
    virtual void get3V3Rank(int /*limit*/, Answer) {}
    virtual void get3V3RandomByRange(Answer) {}
    virtual void get3V3Top10(Answer) {}
    virtual void getAllRanks(Text /*type*/, Answer) {}
    virtual void setAllRanks(Text /*type*/, Text /*value*/, Answer) {}
    // These three answer at an object and operation of the caller's; false: there is no such thing here.
    virtual bool getNewServerActivityConfig(Text /*callbackName*/, Text /*methodName*/) { return false; }
    virtual bool uploadNewServerRankResult(Text /*rankType*/, int /*value*/, Text /*callbackName*/,
                                           Text /*methodName*/) {
        return false;
    }
    virtual bool getNewServerRanks(Text /*rankType*/, Text /*callbackName*/, Text /*methodName*/) { return false; }

protected:
    static Ref<QSDK_StringCallback> createCallback(Text tag, Answer callback) {
        return QSDK_StringCallback::createCallback(tag, callback);
    }
    // None without a callback. It hears whether the status was 1, and the whole answer.
    static Ref<QSDK_StringCallback> createCallback(Text tag, Action<bool, std::string> callback);
};
