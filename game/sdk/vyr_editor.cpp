// The platform of the desktop editor: a few fixed answers, and developers' hooks for the servers' part.
#include "engine/base/device.h"
#include "engine/base/json.h"
#include "engine/base/log.h"
#include "engine/base/numbers.h"
#include "engine/core/frame.h"
#include "game/sdk/i_vyr.h"
#include "game/sdk/player_utils.h"
#include "game/sdk/q_base_data.h"
#include "game/sdk/qkalvora.h"
#include "game/sdk/test_helper.h"

namespace {
// Requests go through ask() to TestHelper and bring the reply to the caller's own callback, where
// the phone's class often sends a receiver's name instead. askEdition() picks the tag by edition,
// and askFor() serves the operations whose reply goes to an object and method by name.
class Vyr_Editor : public IVyr {
public:
    void doInitVyr() override {}
    // Login does not fail here: the account is put together from QKalvora and handed over before
    // doInit returns. A logType of 3 makes a guest, any other number an account user.
    void doInit(int logType, Action<Shared<SDKAccount>> callback) override {
        SDKAccount account{.uid = QKalvora::UID(), .nickname = QKalvora::NickName()};
        account.userType = logType == 3 ? SDKAccount::USER_GUEST : SDKAccount::USER_ACCOUNT;
        callback(Shared{account});
    }

    std::string getChannelID() override { return QKalvora::Instance()->chanelId; }
    std::string getUID() override {
        auto config = TestHelper::getTestConfig();
        // A uid in the test config wins; a missing config or an empty uid falls back to
        // testUidOnPC.
        return config && !config->uid.empty() ? config->uid : QKalvora::Instance()->testUidOnPC;
    }
    std::string GetNickName() override { return QPlayerUtils::GetString("nickname", "PC_" + Device::name()); }
    void UpdateNickName(Text nickName, Text phoneNum, Answer callback) override {
        ask("updateUser", {{"nickname", nickName}, {"phone", phoneNum}}, callback);
    }
    std::string getDeviceId() override { return "device_pc"; }

    void getPackageListData(Answer callback) override {
        ask(isOverseas() ? "getPacksList_SG" : "getPacksList", {}, callback);
    }
    void checkHeart(Answer callback) override { askEdition("heart", {}, callback); }
    void GetGameParam(Text json, Text callbackName, Text methodName) override {
        // The two tests are separate, not an either-or: each that holds sends its own request, and
        // if neither holds nothing is sent and no reply comes.
        if (isProduct()) askFor("812_GetGameParam", {{"user_data", json}}, callbackName, methodName);
        if (isSecond()) askFor("62048_GetGameParam", {{"user_data", json}}, callbackName, methodName);
    }
    void getResVersion(Text name, Text, Answer callback) override { ask("getResVersion", {{"name", name}}, callback); }
    void GetCDKeyData(Text cdKey, Answer callback) override { ask("cdkey", {{"cdkey", cdKey}}, callback); }
    std::string get812H5UrlOversea() override { return kPages + std::string("/box"); }

    void ShowMailDialog(Text) override { logDebug("显示邮箱"); }
    int GetUnReadMailNum() override { return 1; }
    void getMailList(Answer callback) override {
        // askEdition() returns false without sending, so just one request goes out:
        // "getMailList_SG" overseas, for example, and plain "getMailList" for an edition without
        // servers of its own.
        if (!askEdition("getMailList", {}, callback)) ask("getMailList", {}, callback);
    }
    // For an edition without servers of its own nothing is sent, and the callback is not called.
    void delMail(Text mail_ids, Answer callback) override { askEdition("delMail", {{"mail_ids", mail_ids}}, callback); }

    void OpenWebPage(Text, Text, Text) override {
        Device::openPage(kPages + std::string("/mirvo/index.php?m=Top&appid=") + textOf(*QBaseData::appId) +
                         "&uid=" + kTestUser + "&channel_id=" + getChannelID());
    }
    void GetActivityPageData(Answer callback) override {
        if (isProduct() || isSecond() || isOverseas())
            ask("GetActivityPageData_812", {}, Answer([callback](const std::string& reply) {
                    const Json activities = Json::parse(reply)["data"]["getActData"];
                    Json shaped = Json::object();
                    // The list is lifted out of data.getActData and wrapped anew as
                    // {"status":1,"data":[...]}. If the reply holds no list there, the callback
                    // still gets an answer, an object without status or data.
                    if (activities.is(Json::List)) {
                        shaped["status"] = 1;
                        shaped["data"] = activities;
                    }
                    callback(shaped.write());
                }));
    }

    void GetGameRank(Answer callback) override { callback(""); }
    bool getNewServerActivityConfig(Text callbackName, Text methodName) override {
        return askFor("62048_newServerActivityConfig", {}, callbackName, methodName);
    }
    bool uploadNewServerRankResult(Text rankType, int value, Text callbackName, Text methodName) override {
        return askFor("62048_uploadNewServerRankResult", {{"rank_type", rankType}, {"score", textOf(value)}},
                      callbackName, methodName);
    }
    bool getNewServerRanks(Text rankType, Text callbackName, Text methodName) override {
        return askFor("62048_getNewServerRanks", {{"rank_type", rankType}}, callbackName, methodName);
    }

private:
    static constexpr const char *kPages = "http://pages.vantorix.example", *kTestUser = "10000000";

    static bool isProduct() { return QKalvora::Is812Offline(); }
    static bool isSecond() { return *QBaseData::appId == QBaseData::kOnlineId; }
    static bool isOverseas() { return QBaseData::isOverseas(); }

    static void ask(const std::string& tag, const TestHelper::Fields& fields, Answer callback) {
        TestHelper::invoke(tag, "CN", fields, callback);
    }
    // Each edition has servers of its own. False if this one has none.
    static bool askEdition(const std::string& tag, const TestHelper::Fields& fields, Answer callback) {
        // The order decides where several tests hold: an overseas build gets "_SG" even if
        // Is812Offline() is true as well.
        const char* edition = isOverseas()               ? "_SG"
                              : QKalvora::Is812Offline() ? "_812"
                              : QKalvora::Is812Online()  ? "_62048"
                                                         : nullptr;
        if (edition) ask(tag + edition, fields, callback);
        // The pointer turns into the result: nullptr gives false, a suffix gives true. True means
        // that a request was made, not that it succeeded.
        return edition;
    }
    static bool askFor(const std::string& tag, const TestHelper::Fields& fields, Text object, Text operation) {
        ask(tag, fields,
            Answer([object, operation](const std::string& reply) { sendMessage(object, operation, reply); }));
        // The request has been handed on by now, and its outcome does not show here: the result is
        // true in every case.
        return true;
    }
};
}

std::shared_ptr<IVyr> makeEditorVyr() { return std::make_shared<Vyr_Editor>(); }
