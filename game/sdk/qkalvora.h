#pragma once
// The door to the publisher's phone SDK. Answers come in a later frame: a phone sends them to operations of this
// object, or else to whoever waits for a message of that name. One waits for each name: who asks again before the
// answer has come takes over both answers.
//     QKalvora::checkHeart(Action<std::string>(this, &HeartBeatManager::OnCheckHeartCallBack));
#include <map>

#include "engine/base/json.h"
#include "engine/base/numbers.h"
#include "game/core/single_mono.h"
#include "game/sdk/i_vyr.h"
#include "game/sdk/q_base_data.h"
#include "game/sdk/q_log_sender.h"
#include "game/sdk/qsdk_inf.h"

class RequestKind;
struct OpenRequest;

class QKalvora : public SingleMono<QKalvora> {
public:
    using Text = const std::string&;
    using Answer = Action<std::string>;
    using Verdict = Action<bool, std::string>;  // whether it was done, and the raw answer

    // ---- This copy of the game, and who plays
    int appId = QBaseData::kProductId;
    std::string chanelId;
    static bool Is812Offline();  // the product itself
    static bool Is812Online();   // an edition that is played online only
    static bool isLandscape();
    static std::string getChannelID();
    static std::string UID();
    static std::string NickName();
    static std::string getDeviceId();
    static QPhoneScreenInfo getPhoneScreenInfo();
    static bool IsHaveInternet();

    // ---- Logging in: 0 with an account, 1 as a guest
    static void doInit(int logType, Action<Shared<SDKAccount>> callback);
    static void doPlatLogin(int logType, Action<int, std::string> callback);  // gets status and raw answer
    static void doAutoPlatLogin(int lastLgType, Action<int, std::string> callback);
    static void doGameServerLogin(Text serverId, Text guid, Action<Shared<SDKAccount>> callback);
    static void showLoginUI(Action<Shared<SDKAccount>> callback);
    static void ReadSettings();  // after a login: what the SDK keeps in the player's own settings
    static void RestartGame();

    // ---- The save archive
    // Uploads follow each other: the next one leaves when the last one was answered, or wasn't for half a minute.
    static void GameArchive(Text data, Verdict callback);
    static void getGameArchive(Text archive_type, Answer callback);  // slots joined by "|"
    static void resetUserArchives(Answer callback);

    // ---- What the servers tell
    static void getPackageListData();  // the parameters, the time among them
    static void checkHeart(Answer callback);
    static void GetGameParam(Text json, Answer callback = {});
    static void getResVersion(Text name, Text resVersion, Answer callback);
    static void checkInvalidWord(Text content, Action<bool> callback);
    static void UpdateNickName(Text nickName, Text phoneNum, Verdict callback);
    static bool IsNicknameMofifed();

    // ---- Gift codes and rewards (server_rewards.cpp). The first form grants what the code brings.
    static void GetCDKeyData(Text cdKey, Verdict callback);
    static void GetCDKeyDataAndDealByGame(Text cdKey, Action<bool, std::vector<QRewardItem>> callback);
    std::vector<QRewardItem> ParseReward(const std::vector<Json>& entries, bool giveReward);

    // ---- Mail
    static void getMailList(Answer callback);
    static void delMail(const std::vector<std::string>& mail_ids, Answer callback);
    static int GetUnReadMailNum();
    void SetMailCountListener(Action<int> listener);
    void GetNeverReadMailNum();

    // ---- Pages, stores, the phone
    static void OpenKefu();
    static void GetAdPage();
    static bool ShowActivityPage(bool autoAlertTip);
    static void OpenWebPage(Text linkType);
    static void ShowMailDialog(Text linkType);
    static void GetActivityPageData(Answer callback);
    static void jumpUserServerPage();
    static void jumpUserprivacyPage();
    static void jumpVEXAPlatformBridge(Action<bool> callback);
    static void launchPlatformBridge();
    static bool isFormPlatformBridge();
    static void jumpToMarket();
    static void submitComments(Text content);
    static bool IsPackageInstalled(Text pkgName);
    static void OpenApp(Text pkgName);
    static bool isInstallAppA();
    static bool isInstallZIPO();
    static bool isInstallAppB();
    static void GetClipboardContent(Answer callback);
    static std::string getBasicWebParams();
    static std::string DesEncrypt(Text text);
    static std::string get812H5UrlOversea();
    static bool IsShowLottery();
    static bool UseValidateUI();
    static int GetSignedDay() { return -1; }

    // ---- The player's real name and age
    static void onGameLoginResultForVersion(Text name);
    static void setUserCertificationInfo(Text username, bool isRealName, int age, int gameTime);
    static int getGameTime();

    // ---- Arenas and leaderboards
    static void addPvpScore(bool is_win, int rival_score, int max_count, int my_score, Answer callback);
    static void getPvpUserList(Answer callback);
    static void getPvpRank(int limit, Answer callback);
    static void getPvpUserData(Text fuid, Answer callback);
    static void getPVPWarRewardList(Text type, Answer callback);
    static void save3V3Score(bool is_win, int max_count, Answer callback);
    static void get3V3Rank(int limit, Answer callback);
    static void get3V3RandomByRange(Answer callback);
    static void get3V3Top10(Answer callback);
    static void getAllRanks(Text type, Answer callback);
    static void setAllRanks(Text type, Text value, Answer callback);
    static void GetGameRank(Answer callback);
    static void submitRankScore(int score);

    // ---- What the game adds to it
    QLogSender logSender;
    std::shared_ptr<QSDKInf> mInf;  // none until the game has registered
    static void RegisterSDKInf(std::shared_ptr<QSDKInf> inf);

    // ---- What happens. Whoever comes after one of the first two hears it at once, and the next times.
    static void OnInit(Action<> handler);
    static void OnGotPackageListData(Action<> handler);  // new parameters may be there
    static Global<bool> isAlreadyInited, isAlreadyGotPacksData;
    static Global<Event<std::string>> OnActivityJumpEvent;  // the publisher sends the player to a page
    static Global<Event<bool>> OnChannelLoginListener;
    static Global<Event<Shared<SDKAccount>, Shared<SDKAccount>>> OnAccountChangedListener;  // old, new
    static Global<Event<bool, int>> OnSDKDialogShowEvent2;  // one opens or closes; how many are open
    static Global<Event<std::string, std::string, int>> OnRealNameCallbackForVersion;  // name, card, age
    static void OnGuestPlayTimeLimitEvent(Action<std::string> handler);                // as the first two

    // ---- The phone's messages
    void OnGameArchiveResult(std::string data);
    void onGotPackageListData(std::string data);
    void OnGotCDKeyData(std::string data);
    void IsNameOK(std::string res);
    // These come of the publisher's own accord.
    void giveUserReward(std::string data);
    void reduceUserItems(std::string value);
    void ShowPage(std::string page);  // a page that a phone would open in its browser
    void JumpActivity(std::string url) { OnActivityJumpEvent.get()(url); }
    void RuoTanLoginStatus(std::string status) { OnChannelLoginListener.get()(readInt(status, 0) == 1); }
    void LoginDMSuccess(std::string) { OnChannelLoginListener.get()(true); }
    void LoginPYSuccess(std::string) { OnChannelLoginListener.get()(true); }
    void OnUIDChanged(std::string data);
    void SDKDialogShow(std::string s);
    void CertificatioinCallback(std::string s);
    void OnGuestPlayTimeLimit(std::string s);

    // ---- In the desktop editor
    std::string testParamKey, testParamValue, testUidOnPC = "***";
    bool testInternetPC = true;

    void onCreated() override;
    void onStarted() override;
    void onFrame() override;
    void onMessage(const std::string& name, const std::string& text) override;
    DESCRIBED

private:
    struct Upload {
        std::string data;
        Verdict callback;
    };
    void sendUpload();
    void readParameters();
    void askForCode(Text cdKey, Verdict callback);
    void giveUpCode();
    static void grantCode(const OpenRequest& code, const Json& answer);
    static const RequestKind giftCodes;
    void alert(Text tip);
    static void pushPlayer();
    static Answer waitFor(const std::string& message, Answer caller);

    std::vector<Upload> uploads;  // the first one is on its way
    double uploadTime = -1;       // when it left

    bool isCDKeyByGame = false;
    std::string typedCode;  // the one that the next is for
    Verdict mGotCDKeyResult, mUpdateNicknameCallback;
    Action<int> mailCountListener;
    std::map<std::string, Answer> waiting;  // by the name of the message that brings the answer
};
