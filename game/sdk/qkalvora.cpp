#include "game/sdk/qkalvora.h"

#include "engine/base/dates.h"
#include "engine/base/device.h"
#include "engine/base/settings_store.h"
#include "engine/base/text.h"
#include "engine/screen/screen.h"
#include "game/core/player_data_manager.h"
#include "game/core/reset_table.h"
#include "game/core/single_mono_once.h"
#include "game/sdk/player_utils.h"
#include "game/sdk/q_item_manager.h"
#include "game/sdk/q_log.h"
#include "game/sdk/q_rank.h"
#include "game/sdk/qchannel_id.h"
#include "game/sdk/sdk_control.h"
#include "game/ui/tips_window.h"

Global<bool> QKalvora::isAlreadyInited;
Global<bool> QKalvora::isAlreadyGotPacksData;
template class SingleMono<QKalvora>;

Global<Event<std::string>> QKalvora::OnActivityJumpEvent;
Global<Event<bool>> QKalvora::OnChannelLoginListener;
Global<Event<Shared<SDKAccount>, Shared<SDKAccount>>> QKalvora::OnAccountChangedListener;
Global<Event<bool, int>> QKalvora::OnSDKDialogShowEvent2;
Global<Event<std::string, std::string, int>> QKalvora::OnRealNameCallbackForVersion;

DESCRIBE_TYPE(QKalvora, optional(appId, testParamKey, testParamValue, testInternetPC, testUidOnPC),
              calls(OnGameArchiveResult, onGotPackageListData, OnGotCDKeyData, IsNameOK, giveUserReward,
                    reduceUserItems, ShowPage, JumpActivity, RuoTanLoginStatus, LoginDMSuccess, LoginPYSuccess,
                    OnUIDChanged, SDKDialogShow, CertificatioinCallback, OnGuestPlayTimeLimit))

namespace {
IVyr& vyr() { return QSDKControl::getVyr(); }

Global<Event<>> onInit, onGotPackageData;
Global<Event<std::string>> onGuestPlayTimeLimit;
Global<std::string> guestPlayTimeLimit;
Global<int> dialogCount;
constexpr const char* kRenamed = "is_user_nickname_has_modify___-1111";
}

// ---- Its start ----------------------------------------------------------------------------------------------------

void QKalvora::onCreated() {
    object()->surviveScenes();
    object()->rename(IVyr::CALLBACK_NAME);
    QBaseData::appId = appId;
    QItemManager::LoadConfig();
    logDebug("当前QSDK平台为: CN");
}

void QKalvora::onStarted() {
    logDebug("initAPI appId: " + textOf(appId));
    vyr().doInitVyr();
    if (!Device::isEditor()) chanelId = QChannelID::Current();
    logDebug("Init End");
    onInit->send();
    isAlreadyInited = true;
    if (auto manager = QSDKManager::Instance()) manager->Initialize();
    if (QChannelID::IsYLNGMM()) QBaseData::gameChannel = QGameChannel::远岭MM;
    else if (QChannelID::IsYLNG()) QBaseData::gameChannel = QGameChannel::远岭;
    else if (QChannelID::IsHLNG()) QBaseData::gameChannel = QGameChannel::汇朗;
    else if (QChannelID::IsXYNG()) QBaseData::gameChannel = QGameChannel::翔沅;
    QRank::Initialize();
    logSender.Initialize();
    getPackageListData();
}

void QKalvora::OnInit(Action<> handler) {
    onInit->add(handler);
    if (isAlreadyInited) handler();
}
void QKalvora::OnGotPackageListData(Action<> handler) {
    onGotPackageData->add(handler);
    if (isAlreadyGotPacksData) handler();
}
void QKalvora::OnGuestPlayTimeLimitEvent(Action<std::string> handler) {
    onGuestPlayTimeLimit->add(handler);
    if (!guestPlayTimeLimit->empty()) handler(guestPlayTimeLimit.get());
}

void QKalvora::RegisterSDKInf(std::shared_ptr<QSDKInf> inf) {
    logDebug("RegisterSDKInf");
    Instance()->mInf = std::move(inf);
}
void QKalvora::alert(Text tip) {
    if (mInf) mInf->ShowAlertTip(tip);
}

// ---- This copy of the game, and who plays -------------------------------------------------------------------------

bool QKalvora::Is812Offline() { return *QBaseData::appId == QBaseData::kProductId; }
bool QKalvora::Is812Online() {
    return *QBaseData::appId == QBaseData::kOnlineId || *QBaseData::appId == QBaseData::kOtherOnlineId;
}
bool QKalvora::isLandscape() { return Screen::pixels().x > Screen::pixels().y; }
std::string QKalvora::getChannelID() { return vyr().getChannelID(); }
std::string QKalvora::UID() { return vyr().getUID(); }
std::string QKalvora::NickName() { return vyr().GetNickName(); }
std::string QKalvora::getDeviceId() { return vyr().getDeviceId(); }
bool QKalvora::IsHaveInternet() { return Device::isEditor() ? Instance()->testInternetPC : Device::isOnline(); }
QPhoneScreenInfo QKalvora::getPhoneScreenInfo() {
    Vec2 size = Screen::pixels();
    return vyr().getPhoneScreenInfo().value_or(QPhoneScreenInfo{int(size.x), int(size.y), 1, 96});
}

// ---- Logging in ---------------------------------------------------------------------------------------------------

void QKalvora::doInit(int logType, Action<Shared<SDKAccount>> callback) { vyr().doInit(logType, callback); }
void QKalvora::showLoginUI(Action<Shared<SDKAccount>> callback) { vyr().showLoginUI(callback); }

static Action<std::string> withStatus(Action<int, std::string> callback) {
    return Action<std::string>(
        [callback](const std::string& reply) { callback(Json::parse(reply)["status"].integer(), reply); });
}
void QKalvora::doPlatLogin(int logType, Action<int, std::string> callback) {
    vyr().doPlatLogin(logType, withStatus(callback));
}
void QKalvora::doAutoPlatLogin(int lastLgType, Action<int, std::string> callback) {
    vyr().doAutoPlatLogin(lastLgType, withStatus(callback));
}
void QKalvora::doGameServerLogin(Text serverId, Text guid, Action<Shared<SDKAccount>> callback) {
    vyr().doGameServerLogin(serverId, guid, Answer([callback](const std::string& reply) {
                                if (auto status = readInt(reply))
                                    return callback(Shared{SDKAccount{.loginStatus = *status == 1 ? -1 : *status}});
                                auto account = SDKAccount::Parse(reply);
                                if (account) account->loginStatus = 1;
                                callback(account);
                            }));
}
void QKalvora::ReadSettings() {
    if (!Exists()) return;
    QItemManager::LoadConfig();
    QRank::Initialize();
    Instance()->readParameters();
}
static const AtReset replaced("QKalvora::ReadSettings", QKalvora::ReadSettings);
void QKalvora::RestartGame() { vyr().RestartGame(); }

void QKalvora::OnUIDChanged(std::string data) {
    const Json accounts = Json::parse(data);
    OnAccountChangedListener.get()(SDKAccount::Parse(accounts["old"].text()),
                                   SDKAccount::Parse(accounts["new"].text()));
}

// ---- The save archive ---------------------------------------------------------------------------------------------

// All uploads are answered at the same place, so only one may be on its way.
void QKalvora::GameArchive(Text data, Verdict callback) {
    auto me = Instance();
    me->uploads.push_back({data, callback});
    if (me->uploads.size() == 1) me->sendUpload();
}
void QKalvora::sendUpload() {
    uploadTime = Clock::real();
    vyr().GameArchive(uploads.front().data, Answer(this, &QKalvora::OnGameArchiveResult));
}
void QKalvora::OnGameArchiveResult(std::string data) {
    if (uploads.empty()) return;  // it was given up
    Verdict callback = uploads.front().callback;
    uploads.erase(uploads.begin());
    if (!uploads.empty()) sendUpload();
    callback(Json::parse(data)["status"].integer() == 1, data);
}
void QKalvora::onFrame() {
    if (!uploads.empty() && Clock::real() - uploadTime > kAnswerSeconds) OnGameArchiveResult("");
}

QKalvora::Answer QKalvora::waitFor(const std::string& message, Answer caller) {
    auto me = Instance();
    me->waiting[message] = caller;
    return Answer(me.get(), [me, message](const std::string& text) { me->onMessage(message, text); });
}
void QKalvora::onMessage(const std::string& name, const std::string& text) {
    if (auto found = waiting.find(name); found != waiting.end()) found->second(text);
}

void QKalvora::getGameArchive(Text archive_type, Answer callback) {
    auto patient = QSDK_StringCallback::createCallback("getGameArchive", callback);
    patient->deadline = Clock::real() + kAnswerSeconds;
    vyr().getGameArchive(archive_type,
                         waitFor("OnGetGameArchiveResult", Answer(patient.get(), &QSDK_StringCallback::OnResult)));
}
void QKalvora::resetUserArchives(Answer callback) { vyr().resetUserArchives(callback); }

// ---- What the servers tell ----------------------------------------------------------------------------------------

void QKalvora::getPackageListData() {
    vyr().getPackageListData(Answer(Instance().get(), &QKalvora::onGotPackageListData));
}

void QKalvora::onGotPackageListData(std::string data) {
    logDebug("onGotPackageListData:" + withoutSecrets(data));
    const Json reply = Json::parse(data);
    if (reply["status"].integer() >= 1) {
        QBaseData::serverControlData = data;
        QBaseData::arrival = Clock::real();
        readParameters();
    }
    onGotPackageData->send();
    isAlreadyGotPacksData = true;
}

// Some are orders about the settings store, like "addLocal_1_KEY" for a whole number.
static void obeyParameter(const std::string& key, const std::string& text) {
    auto parts = split(key, "_");
    if (key == "FixLocalArchivesUpload" || key == "FixLocalArchivesDownload") settings().set(key, parseInt(text));
    if (key.starts_with("delLocal") && parts.size() > 1) settings().remove(parts[1]);
    if (!key.starts_with("addLocal") || parts.size() < 3) return;
    if (parts[1] == "1") settings().set(parts[2], parseInt(text));
    else if (parts[1] == "2") settings().set(parts[2], parseFloat(text));
    else settings().set(parts[2], text);
}

void QKalvora::readParameters() {
    const Json param = Json::parse(*QBaseData::serverControlData)["param"];
    for (auto [key, value] : param.members()) {
        if (key.empty() || key == "mobileCnf") continue;
        std::string text = value.text();
        QBaseData::serverDynamicData[key] = text;
        try {
            obeyParameter(key, text);
        } catch (const std::invalid_argument& e) { logError("the parameter " + key + " can't be used: " + e.what()); }
    }
    auto value = [&](const char* key) {
        return Device::isEditor() && testParamKey == key ? Json(testParamValue) : param[key];
    };
    if (Json log = value("appLog"); log.exists()) QPlayerUtils::Save("appLog", log.integer(-1));
    if (auto icon = readInt(value("channelIcon").text())) QBaseData::isOpenChannelIcon = *icon > 0;
}

void QKalvora::checkHeart(Answer callback) { vyr().checkHeart(waitFor("OnCheckHeartResult", callback)); }
void QKalvora::GetGameParam(Text json, Answer callback) {
    vyr().GetGameParam(json, QSDK_StringCallback::createCallback("GetGameParam", callback)->object()->name(),
                       IVyr::METHOD_CALLBACK);
}
void QKalvora::getResVersion(Text name, Text resVersion, Answer callback) {
    vyr().getResVersion(name, resVersion, callback);
}
void QKalvora::checkInvalidWord(Text content, Action<bool> callback) { vyr().checkInvalidWord(content, callback); }

void QKalvora::UpdateNickName(Text nickName, Text phoneNum, Verdict callback) {
    auto me = Instance();
    if (!IsHaveInternet()) {
        me->alert("网络无连接!");
        return callback(false, "网络无连接");
    }
    me->mUpdateNicknameCallback = callback;
    vyr().UpdateNickName(nickName, phoneNum, Answer(me.get(), &QKalvora::IsNameOK));
}
void QKalvora::IsNameOK(std::string res) {
    logDebug("IsNameOK___" + res);
    const Json reply = Json::parse(res);
    int status = reply["status"].integer(-1);
    if (status == 0) alert("用户名带有敏感词，请重新输入！");
    if (status == 1) {
        QPlayerUtils::Save(kRenamed, 1);
        if (Device::isEditor()) QPlayerUtils::Save("nickname", reply["nickname"].text());
    }
    std::exchange(mUpdateNicknameCallback, {})(status == 1, res);
}
bool QKalvora::IsNicknameMofifed() { return QPlayerUtils::GetInt(kRenamed, 0) == 1; }

// ---- Mail ---------------------------------------------------------------------------------------------------------

void QKalvora::getMailList(Answer callback) { vyr().getMailList(waitFor("OnGetMailResult", callback)); }
void QKalvora::delMail(const std::vector<std::string>& mail_ids, Answer callback) {
    if (mail_ids.empty()) return;
    vyr().delMail(join(mail_ids, "|"), waitFor("OnDelMailResultCallback", callback));
}
int QKalvora::GetUnReadMailNum() { return vyr().GetUnReadMailNum(); }
void QKalvora::SetMailCountListener(Action<int> listener) {
    mailCountListener = listener;
    GetNeverReadMailNum();
}
void QKalvora::GetNeverReadMailNum() { mailCountListener(GetUnReadMailNum()); }

// ---- Pages, stores, the phone -------------------------------------------------------------------------------------

// The platform's own pages show these.
void QKalvora::pushPlayer() {
    auto inf = Instance()->mInf;
    vyr().SetParamJson(QRank::highestScore, 0, PlayerDataManager::Instance()->GetTotal(),
                       inf ? inf->GetGameLevel(true) : 0, inf ? inf->getPackageData() : "");
}

void QKalvora::OpenKefu() { vyr().OpenKefu(); }
void QKalvora::GetAdPage() {
    pushPlayer();
    vyr().GetAdPage();
}
bool QKalvora::ShowActivityPage(bool autoAlertTip) {
    pushPlayer();
    bool isOpen = vyr().ShowActivityPage();
    if (!isOpen && autoAlertTip)
        Instance()->alert(IsHaveInternet() ? "活动暂未开启，敬请期待" : "数据异常，请检查你的网络");
    return isOpen;
}
void QKalvora::OpenWebPage(Text linkType) {
    auto me = Instance();
    if (!IsHaveInternet()) return me->alert("网络异常");
    pushPlayer();
    Json player;
    player["distance"] = *QRank::highestDistance;
    player["score"] = *QRank::highestScore;
    player["dropCount"] = me->mInf ? me->mInf->getPackageData() : "";
    player["dayCharge"] = 0.f;
    player["totalPrice"] = float(PlayerDataManager::Instance()->GetTotal());
    player["level"] = me->mInf ? me->mInf->GetGameLevel(true) : 0;
    player["linkType"] = linkType;
    vyr().OpenWebPage(player.write(), linkType, "");
}
void QKalvora::ShowMailDialog(Text linkType) {
    pushPlayer();
    vyr().ShowMailDialog(linkType);
}
void QKalvora::GetActivityPageData(Answer callback) {
    vyr().GetActivityPageData(waitFor("OnGotActivityPageData", callback));
}
void QKalvora::ShowPage(std::string page) {
    const Json shown = Json::parse(page);
    TipsWindow::Instance()->CreatNameUpdatewindow(shown["title"].text(), shown["text"].text());
}

void QKalvora::jumpUserServerPage() { vyr().jumpUserServerPage(); }
void QKalvora::jumpUserprivacyPage() { vyr().jumpUserprivacyPage(); }
void QKalvora::jumpVEXAPlatformBridge(Action<bool> callback) { vyr().jumpVEXAPlatformBridge(callback); }
void QKalvora::launchPlatformBridge() { vyr().launchPlatformBridge(); }
bool QKalvora::isFormPlatformBridge() { return vyr().isFormPlatformBridge(); }
void QKalvora::jumpToMarket() { vyr().jumpToMarket(); }
void QKalvora::submitComments(Text content) { vyr().submitComments(content); }
bool QKalvora::IsPackageInstalled(Text pkgName) { return vyr().IsPackageInstalled(pkgName); }
void QKalvora::OpenApp(Text pkgName) { vyr().OpenApp(pkgName); }
bool QKalvora::isInstallAppA() { return vyr().isInstallAppA(); }
bool QKalvora::isInstallZIPO() { return vyr().isInstallZIPO(); }
bool QKalvora::isInstallAppB() { return vyr().isInstallAppB(); }
void QKalvora::GetClipboardContent(Answer callback) {
    vyr().GetClipboardContent(waitFor("OnGotClipboardResult", callback));
}
std::string QKalvora::getBasicWebParams() { return vyr().getBasicWebParams(); }
std::string QKalvora::DesEncrypt(Text text) { return vyr().DesEncrypt(text); }
std::string QKalvora::get812H5UrlOversea() { return vyr().get812H5UrlOversea(); }
bool QKalvora::IsShowLottery() { return QBaseData::GetServerParamB("ShowCjGifts", false); }
bool QKalvora::UseValidateUI() {
    return QChannelID::IsVexa() || QChannelID::IsTerv() || QChannelID::IsMarlow() || QChannelID::IsTAMU() ||
           QBaseData::GetServerParamB("ShowBtUI", true);
}

void QKalvora::SDKDialogShow(std::string s) {
    logDebug("SDKDialogShow >> " + s);
    dialogCount += s == "1" ? 1 : -1;
    OnSDKDialogShowEvent2.get()(s == "1", dialogCount.get());
}

// ---- Real name and age --------------------------------------------------------------------------------------------

void QKalvora::onGameLoginResultForVersion(Text name) { vyr().onGameLoginResultForVersion(name); }
void QKalvora::setUserCertificationInfo(Text username, bool isRealName, int age, int gameTime) {
    vyr().setUserCertificationInfo(username, isRealName, age, gameTime);
}
int QKalvora::getGameTime() { return vyr().getGameTime(); }

void QKalvora::CertificatioinCallback(std::string s) {
    const Json person = Json::parse(s);
    if (!person.is(Json::Object)) return;
    OnRealNameCallbackForVersion.get()(person["username"].text(), person["sfcard"].text(), person["age"].integer());
}
void QKalvora::OnGuestPlayTimeLimit(std::string s) {
    guestPlayTimeLimit = s;
    logDebug("OnGuestPlayTimeLimit>>>" + s);
    onGuestPlayTimeLimit->send(s);
}

// ---- Arenas and leaderboards --------------------------------------------------------------------------------------

void QKalvora::addPvpScore(bool is_win, int rival_score, int max_count, int my_score, Answer callback) {
    vyr().addPvpScore(is_win, rival_score, max_count, my_score, waitFor("OnAddPvpScoreResult", callback));
}
void QKalvora::getPvpUserList(Answer callback) { vyr().getPvpUserList(waitFor("OnGetPvpUserListResult", callback)); }
void QKalvora::getPvpRank(int limit, Answer callback) {
    vyr().getPvpRank(limit, waitFor("OnGetPvpRankResult", callback));
}
void QKalvora::getPvpUserData(Text fuid, Answer callback) {
    vyr().getPvpUserData(fuid, waitFor("OnGetPvpUserDataResult", callback));
}
void QKalvora::getPVPWarRewardList(Text type, Answer callback) {
    vyr().getPVPWarRewardList(type, waitFor("OnGetPVPWarRewardListResult", callback));
}
void QKalvora::save3V3Score(bool is_win, int max_count, Answer callback) {
    vyr().save3V3Score(is_win, max_count, waitFor("OnSave3V3ScoreResult", callback));
}
void QKalvora::get3V3Rank(int limit, Answer callback) {
    vyr().get3V3Rank(limit, waitFor("OnGet3V3RankResult", callback));
}
void QKalvora::get3V3RandomByRange(Answer callback) {
    vyr().get3V3RandomByRange(waitFor("OnGet3V3RandomByRangeResult", callback));
}
void QKalvora::get3V3Top10(Answer callback) { vyr().get3V3Top10(waitFor("OnGet3V3Top10Result", callback)); }
void QKalvora::getAllRanks(Text type, Answer callback) {
    vyr().getAllRanks(type, waitFor("OnGetAllRanksResult", callback));
}
void QKalvora::setAllRanks(Text type, Text value, Answer callback) {
    vyr().setAllRanks(type, value, waitFor("OnSetAllRanksResult", callback));
}
void QKalvora::GetGameRank(Answer callback) {
    if (!IsHaveInternet()) return Instance()->alert("网络异常");
    vyr().GetGameRank(waitFor("OnGotRankInfo", callback));
}
void QKalvora::submitRankScore(int score) {
    if (!IsHaveInternet()) return;
    Json record;
    record["score"] = score;
    record["startTime"] = "0";
    record["nickname"] = NickName();
    record["distance"] = DateTime::now().text();
    vyr().submitRankScore(record.write());
}
