// The platform of a phone: static operations of the publisher's Android classes.
#include "engine/base/bridge.h"
#include "engine/base/json.h"
#include "engine/base/log.h"
#include "engine/base/text.h"
#include "game/ads_mail/krnsdk.h"
#include "game/sdk/i_vyr.h"
#include "game/sdk/q_base_data.h"
#include "game/sdk/q_log.h"

namespace {
// The names are looked up as text at run time, so a wrong letter shows in no build: connect()
// would leave the service empty, and callAt() would pass over the call in silence.
constexpr const char *kMain = "com.kalv.gamecenter.sdk.offline.api.SdkAPI",
                     *kAccounts = "com.kalv.gamecenter.sdk.acc.AccInterface",
                     *kRealName = "com.kalv.certification.api.CertifiactionAPI",
                     *kGameServer = "com.kalv.gamecenter.sdk.p62048.GameAPI";
const std::string kActivity = "currentActivity";

// Two services are held, sdk for most operations and accounts for the logins; the certification
// and game server classes are reached afresh at each use. Results come back in three ways: as a
// return value, through a callback made for the request, or under a fixed receiver name such as
// "OnGotCDKeyData". In the last case the Answer parameter has no name, as it is not called.
class Vyr_CN : public IVyr {
public:
    // ---- Start and login
    void doInitVyr() override {
        if (sdk) return;
        // sdk stays empty where the class does not exist. The call of initAPIT is then skipped
        // without a word, while KRNSDK::Init() runs all the same.
        connect(sdk, kMain);
        QLog::d("initAPIT start");
        call("initAPIT", kActivity, QBaseData::appId.get(), "");
        KRNSDK::Init();
        QLog::d("InitSDK end");
    }
    // Despite the name no JSON is made here: the five values go one by one, each to a setter of
    // its own, and itemStr is sent as it was given.
    void SetParamJson(int score, int chargeToday, int chargeTotal, int levelMax, Text itemStr) override {
        call("setPlayerScore", score);
        call("setPlayerDayCharge", chargeToday);
        call("setPlayerTotalPrice", chargeTotal);
        call("setPlayerLevel", levelMax);
        call("setPlayerDropCount", itemStr);
    }
    void doPlatLogin(int logType, Answer callback) override { logIn("doPlatLogin", callback, logType); }
    void doAutoPlatLogin(int logType, Answer callback) override { logIn("doAutoPlatLogin", callback, logType); }
    void doGameServerLogin(Text serverId, Text guid, Answer callback) override {
        logIn("doGameServerLogin", callback, serverId, guid);
    }
    void doInit(int logType, Action<Shared<SDKAccount>> callback) override {
        logDebug("doInit>>>" + textOf(logType));
        // There is an answer in this case too, an empty account and before doInit returns, so the
        // callback has to stand both.
        if (!sdk) return callback({});
        call("doInit", logType,
             InternalHelper::createPatientCallback("SDK_doInit___", Answer([this, callback](const std::string& reply) {
                                                       QLog::d("doInit Result >>> " + reply);
                                                       callback(accountAfter(reply));
                                                   })));
    }
    void showLoginUI(Action<Shared<SDKAccount>> callback) override {
        // Unlike doInit, this gives no answer without sdk: the callback is not called.
        if (!sdk) return;
        call("loginUI", waiting("SDK_showLoginUI___", Answer([this, callback](const std::string& reply) {
                                    callback(reply == "1" ? getAccount() : Shared<SDKAccount>());
                                })));
    }
    void onGameLoginResultForVersion(Text name) override {
        callAt(kRealName, "onLoginResultForVesion", kActivity, name);
    }
    void setUserCertificationInfo(Text username, bool isCertification, int age, int gameTime) override {
        callAt(kRealName, "setCertificationInfo", username, isCertification, age, gameTime);
    }
    int getGameTime() override {
        // The 0 for a missing class looks the same as a real time of 0.
        return AndroidClass::exists(kRealName) ? AndroidClass(kRealName).call<int>("getGametimelenth") : 0;
    }

    // ---- The player and his phone
    std::string getChannelID() override { return value<std::string>("getChannelId"); }
    std::string getUID() override { return value<std::string>("getUid"); }
    std::string GetNickName() override { return value<std::string>("getNickNameT"); }
    void UpdateNickName(Text nickName, Text phoneNum, Answer) override {
        call("updateUserT", nickName, phoneNum, "IsNameOK");
    }
    std::string getDeviceId() override { return value<std::string>("getAndroidID"); }
    std::optional<QPhoneScreenInfo> getPhoneScreenInfo() override {
        const Json info = Json::parse(value<std::string>("getPhoneScreenInfo"));
        auto whole = [&](const char* key) { return readInt(info[key].text()); };
        auto width = whole("width"), height = whole("height"), dpi = whole("densityDpi");
        auto density = readFloat(info["density"].text());
        // The readers give optionals, so this tests for a number that could not be read and not
        // for zero: a width of 0 passes. One unreadable value of the four is enough to return
        // nothing.
        if (!width || !height || !dpi || !density) return {};
        return QPhoneScreenInfo{*width, *height, *density, *dpi};
    }
    std::string getBasicWebParams() override { return value<std::string>("getBasicWebParams"); }
    std::string DesEncrypt(Text text) override { return value<std::string>("getEncryptionData", text); }
    bool IsPackageInstalled(Text pkgName) override { return value<bool>("isInstall", pkgName); }
    // These work before the start, too.
    bool isInstallAppA() override { return askMain("isinstallAppA"); }
    bool isInstallZIPO() override { return askMain("isinstallZIPO"); }
    bool isInstallAppB() override { return askMain("isinstallAppB"); }
    bool isFormPlatformBridge() override { return value<bool>("isFormPlatformBridge"); }
    void GetClipboardContent(Answer) override { call("getClipboardStr", "OnGotClipboardResult"); }

    // ---- What the servers tell
    void getPackageListData(Answer) override { call("getPacksListT", "onGotPackageListData"); }
    void checkHeart(Answer) override { call("checkHeartT", "OnCheckHeartResult"); }
    void GetGameParam(Text json, Text callbackName, Text methodName) override {
        call("getGameParamWithCallback", json, callbackName, methodName);
    }
    void getResVersion(Text name, Text resVersion, Answer callback) override {
        if (!sdk) return callback("");
        call("getGameResourceVersion", name, resVersion, waiting("getResVersion", callback));
    }
    void GetCDKeyData(Text cdKey, Answer) override { call("getCDKeyT", cdKey, "OnGotCDKeyData"); }
    void acknowledge(Text receipt, Answer callback) override {
        call("acknowledgeT", receipt, InternalHelper::createPatientCallback("acknowledgeT", callback));
    }
    void checkInvalidWord(Text content, Action<bool> callback) override {
        if (!sdk) return callback(false);
        call("checkInvalidContentT", content,
             waiting("checkInvalidContentT", Answer([callback](const std::string& reply) {
                         const Json json = Json::parse(reply);
                         // True needs a JSON object whose status is 0. The fallback of 1 makes an
                         // object without a status count as false: {"status":0} gives true,
                         // {"status":2} and {} give false.
                         callback(json.is(Json::Object) && json["status"].integer(1) == 0);
                     })));
    }
    std::string get812H5UrlOversea() override { return value<std::string>("get812H5UrlOversea"); }

    // ---- The save archive
    void GameArchive(Text data, Answer) override { call("gameArchiveT", data, "OnGameArchiveResult"); }
    void getGameArchive(Text archive_type, Answer) override {
        call("getgameArchiveT", archive_type, "OnGetGameArchiveResult");
    }
    void resetUserArchives(Answer callback) override {
        // The check stands before the callback is made: arguments are evaluated before call()
        // looks at sdk, so without it a callback would be created that no reply can reach.
        if (sdk) call("resetgameArchiveT", InternalHelper::createCallback("resetUserArchives", callback));
    }

    // ---- Mail
    void ShowMailDialog(Text) override { call("getMailPage"); }
    int GetUnReadMailNum() override { return value<int>("getNeverReadMailNum"); }
    void getMailList(Answer) override { call("getAllMailListT", "OnGetMailResult"); }
    void delMail(Text mail_ids, Answer) override { call("delMailT", mail_ids, "OnDelMailResultCallback"); }

    // ---- Pages and stores
    void OpenKefu() override { call("showKefu"); }
    void GetAdPage() override { call("getAdPage"); }
    void OpenWebPage(Text data, Text linkType, Text) override {
        // The player's data goes first, so that it is already set when the page is asked for. The
        // third argument is not used.
        call("setPlayerData", data);
        call("showWebPage", linkType);
    }
    bool ShowActivityPage() override { return value<bool>("getActivityPage"); }
    void GetActivityPageData(Answer) override { call("getActivityPageData", "OnGotActivityPageData"); }
    void RestartGame() override { call("doRestart", 1000); }
    void OpenApp(Text pkgName) override { call("goToMarket", pkgName); }
    void jumpUserServerPage() override { call("jumpUserServerPage"); }
    void jumpUserprivacyPage() override { call("jumpUserprivacyPage"); }
    void launchPlatformBridge() override { call("launchPlatformBridge"); }
    void jumpVEXAPlatformBridge(Action<bool> callback) override {
        if (!sdk) return;
        call("jumpVEXAPlatformBridge", waiting("jumpVEXAPlatformBridge_", Answer([callback](const std::string& reply) {
                                                   callback(reply == "1");
                                               })));
    }
    void jumpToMarket() override { call("jumpPraise"); }
    void submitComments(Text content) override { call("submitComments", content); }

    // ---- Arenas and leaderboards
    void GetGameRank(Answer) override { call("getAddRankT", "0", "OnGotRankInfo"); }
    void submitRankScore(Text data) override { call("addRankDataT", data, ""); }
    void addPvpScore(bool is_win, int rival_score, int max_count, int my_score, Answer) override {
        // Everything goes as text, the bool as "1" or "0", and the rival's score comes before the
        // player's own: a win by 7 to 3 with a max_count of 10 is sent as "1", "3", "10", "7".
        call("addPvpScoreT", digit(is_win), textOf(rival_score), textOf(max_count), textOf(my_score),
             "OnAddPvpScoreResult");
    }
    void getPvpUserList(Answer) override { call("getPvpUserListT", "OnGetPvpUserListResult"); }
    void getPvpRank(int limit, Answer) override { call("getPvpRankT", textOf(limit), "OnGetPvpRankResult"); }
    void getPvpUserData(Text fuid, Answer) override { call("getPvpUserDataT", fuid, "OnGetPvpUserDataResult"); }
    void getPVPWarRewardList(Text type, Answer) override {
        call("getPVPWarRewardListT", type, "OnGetPVPWarRewardListResult");
    }
    void save3V3Score(bool is_win, int max_count, Answer) override {
        call("save3V3ScoreT", digit(is_win), textOf(max_count), "OnSave3V3ScoreResult");
    }
    void get3V3Rank(int limit, Answer) override { call("get3V3RankT", limit, "OnGet3V3RankResult"); }
    void get3V3RandomByRange(Answer) override { call("get3V3RandomByRangeT", "OnGet3V3RandomByRangeResult"); }
    void get3V3Top10(Answer) override { call("get3V3Top10T", "OnFyi0N3Dka83Tkkntu"); }
    void getAllRanks(Text type, Answer) override { call("getAllRanksT", type, "OnGetAllRanksResult"); }
    void setAllRanks(Text type, Text value, Answer) override {
        call("setAllRanksT", type, value, "OnSetAllRanksResult");
    }
    bool getNewServerActivityConfig(Text callbackName, Text methodName) override {
        // The result tells whether the call went out, not what the server said; that goes to the
        // named object and method.
        return askGameServer("getNewServerActivityConfig", "getServerActivityConfig", callbackName, methodName);
    }
    bool uploadNewServerRankResult(Text rankType, int value, Text callbackName, Text methodName) override {
        return askGameServer("uploadNewServerRankResult", "setSeverRankData", rankType, textOf(value), callbackName,
                             methodName);
    }
    bool getNewServerRanks(Text rankType, Text callbackName, Text methodName) override {
        return askGameServer("getNewServerRanks", "getSeverRankData", rankType, callbackName, methodName);
    }

private:
    // May be called again and again: a service that is connected is left alone, and one whose
    // class was not found is looked for anew the next time.
    static void connect(std::optional<AndroidClass>& service, const char* name) {
        if (!service && AndroidClass::exists(name)) service.emplace(name);
    }
    // Texts travel as std::string, whatever they are given as.
    static BridgeValue pass(const char* text) { return std::string(text); }
    static BridgeValue pass(auto value) { return value; }

    // Without sdk the operation is dropped with no log and no error. The arguments have been
    // evaluated by then, so a callback made among them exists even though nothing was sent.
    void call(const char* operation, const auto&... arguments) {
        if (sdk) sdk->callWith(operation, {pass(arguments)...});
    }
    bool askMain(const char* operation) {
        connect(sdk, kMain);
        return value<bool>(operation);
    }
    // Without sdk the result is T(): an empty string, 0 or false. Callers cannot tell it from a
    // real answer of that value.
    template <class T>
    T value(const char* operation, const auto&... arguments) {
        return sdk ? sdk->call<T>(operation, arguments...) : T();
    }
    // Nothing is kept between calls: the class is looked up and a new AndroidClass made each time.
    // If it is missing, nothing happens.
    static void callAt(const char* service, const char* operation, const auto&... arguments) {
        if (AndroidClass::exists(service)) AndroidClass(service).callWith(operation, {pass(arguments)...});
    }
    // Connects the accounts service at the first login, so logins do not depend on doInitVyr. The
    // callback's name goes last, after the operation's own arguments: doGameServerLogin sends
    // serverId, guid and then the name. Without the service only the log line is written, and the
    // callback is not called.
    void logIn(const std::string& operation, Answer callback, const auto&... arguments) {
        connect(accounts, kAccounts);
        logDebug(operation);
        if (accounts)
            accounts->callWith(operation, {pass(arguments)..., waiting("SDK_" + operation + "___", callback)});
    }
    // There is no exists() check before the call; whatever is thrown as a std::exception becomes
    // false and a log line. The log names the method that the game asked for, since the Java one
    // can differ: getNewServerRanks calls getSeverRankData.
    static bool askGameServer(const char* asked, const char* operation, const auto&... arguments) {
        try {
            AndroidClass(kGameServer).callWith(operation, {pass(arguments)...});
            return true;
        } catch (const std::exception& e) {
            logDebug(std::string(asked) + ": " + e.what());
            return false;
        }
    }

    // Java is handed a name and not the callback itself: createCallback ties the callback to an
    // object, and the reply is addressed to that object's name.
    static std::string waiting(Text tag, Answer callback) { return createCallback(tag, callback)->object()->name(); }
    static std::string digit(bool is) { return is ? "1" : "0"; }

    Shared<SDKAccount> getAccount() { return SDKAccount::Parse(value<std::string>("getAccount")); }
    // Turns the reply of doInit into an account with a status. "1" means success and has the full
    // account read; any other reply yields an account on which just the status is set, so "2"
    // gives 2 and "abc" gives 0.
    Shared<SDKAccount> accountAfter(const std::string& reply) {
        int status = readInt(reply, 0);
        // A text may read as 1 without being exactly "1". Such a reply becomes -1, so that an
        // account that was not read does not carry the status of success.
        if (reply != "1") return Shared{SDKAccount{.loginStatus = status == 1 ? -1 : status}};
        auto account = getAccount();
        if (account) account->loginStatus = 1;
        return account;
    }

    std::optional<AndroidClass> sdk, accounts;
};
}

std::shared_ptr<IVyr> makeDeviceVyr() { return std::make_shared<Vyr_CN>(); }
