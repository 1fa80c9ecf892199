#include "game/ads_mail/q_ads_api.h"

#include "engine/base/dates.h"
#include "engine/base/lists.h"
#include "engine/base/log.h"
#include "engine/base/random.h"
#include "engine/base/text.h"
#include "game/ads_mail/ad_loader.h"
#include "game/ads_mail/ad_platform.h"
#include "game/ads_mail/ad_pools.h"
#include "game/ads_mail/ad_store.h"
#include "game/sdk/sdk_replies.h"

Global<bool> QAdsAPI::closeAds;
DESCRIBE_TYPE(LoadEvents, calls(onLoadSuccess, onLoadFail, onStartShow, onPlaySuccess, onPlayFail, onClose))

namespace {
constexpr float kPatience = 10;       // without a sign of a film
constexpr double kSamePoolAgain = 3;  // after a film of it has begun
constexpr double kAskAgain = 30;      // for the configuration

// A film that was asked for. It stays here until the phone has told how it went, so that it counts once.
struct AdPlay {
    int number, position;
    AdDetail* unit;
    QAdsAPI::Answer callback;
    bool isOpen = true;  // it may still be on the screen
    float silence = 0;
};
Global<std::vector<AdPlay>> adPlays;
Global<int> lastPlay;
Global<std::map<AdType, double>> shownAt, requestedAt;
Global<std::string> lastOutcome;  // of the requests that were counted
Global<DateTime> adsStarted;

struct AdWish {
    AdType pool;
    int position;
    Json layout;
    QAdsAPI::Answer callback;
};
Global<std::optional<AdWish>> wantedBanner;  // shown as soon as one is there

// ---- What the publisher counts ------------------------------------------------------------------------------------

std::string getAdName(AdType type) {
    static const std::map<AdType, std::string> names = {{AdType::AD, "ScreenAd"},
                                                        {AdType::Video, "Video"},
                                                        {AdType::Banner, "Banner"},
                                                        {AdType::ScreenVideo, "ScreenVideo"},
                                                        {AdType::NativeModel, "NativeModel"},
                                                        {AdType::NatveRendering, "NativeRender"},
                                                        {AdType::OpenScreen, "OpenAd"}};
    auto found = names.find(type);
    return found == names.end() ? "unkown" : found->second;
}
// Who presses again and again while there is nothing to see is counted once a second.
void reportRequest(const AdWish& wish, const std::string& outcome, const std::string& platform) {
    const double before = std::exchange(requestedAt[wish.pool], Clock::real());
    const bool repeats =
        (lastOutcome.get() == "playing" || lastOutcome.get() == "no_ready") && Clock::real() - before <= 1;
    const std::string name = getAdName(wish.pool) + "Request";
    PlatManager::SendSocialLog(name, outcome);
    PlatManager::SendStatsLog(name, outcome);
    if (repeats || outcome == "no_data" || outcome == "no_advance") return;
    lastOutcome = outcome;
    PlatManager::SendQTMLog(platform, int(wish.pool), wish.position, name, outcome);
}
void reportPlay(const AdPlay& play, bool isSeen, const Json& event) {
    const std::string name = getAdName(play.unit->mPoolType) + (isSeen ? "PlaySuccess" : "PlayFail");
    const std::string& platform = play.unit->mAdPlat;
    PlatManager::SendStatsLog(name, platform);
    PlatManager::SendStatsLog(name + "_" + platform, "");
    PlatManager::SendSocialLog(name, platform);
    PlatManager::SendQTMLog(platform, int(play.unit->mPoolType), play.position,
                            isSeen ? "1" : event["code"].text("0") + "_" + event["msg"].text(), play.unit->mAdUnitID);
}
void reportMilestones() {
    const bool isFirstDay = DateTime::now() - adsStarted <= TimeSpan::ofDays(1);
    if (isFirstDay && DataHelper::Increase("video_success_times__") > 2 &&
        !DataHelper::GetInt("__VideoLike__Send__", 0)) {
        DataHelper::SetInt("__VideoLike__Send__", 1);
        PlatManager::SendStatsLog("VideoLike", "");
    }
    const int seen = DataHelper::Increase("VideoSuccessCount");
    if (seen == 5 || seen == 10 || seen == 20) PlatManager::SendStatsLog("VideoSum_" + textOf(seen), "");
}

// ---- The configuration --------------------------------------------------------------------------------------------

struct AdHelper {
    static Global<int> mAdReloadTimes;
    static Global<double> askAt;  // none when 0
    static constexpr const char* kLast = "ad_config_cache_pre";

    // A busy server's refusal and a text that is cut off are no configuration.
    static bool isWhole(const std::string& text) {
        const Json config = Json::parse(text);
        return config.is(Json::Object) && !config["busy"].exists();
    }
    static void LoadADConfig() {
        askAt = 0;
        if (mAdReloadTimes >= 3) {
            PlatManager::SendQTMLog("AdConfig", -1, 0, "empty", "");
            return PlatManager::SendStatsLog("AdConfigFail", "");
        }
        mAdReloadTimes.get()++;
        PlatManager::call("getAdConfig", InternalHelper::createPatientCallback("getADConfig", take),
                          std::string("OnResult"));
    }
    static void take(const std::string& sent) {
        std::string text = isWhole(sent) ? sent : DataHelper::GetString(kLast, "");
        if (text.empty()) {
            text = PlatManager::call<std::string>("getDefaultAdConfig");
            if (!text.empty()) PlatManager::SendStatsLog("AdConfigCache", "");
        } else DataHelper::SetString(kLast, text);
        if (text.empty()) {
            askAt = Clock::real() + kAskAgain;
            return;
        }
        PlatManager::SendStatsLog("AdConfigSuccess", "");
        const Json config = Json::parse(text);
        if (config["status"].integer() != 1) return;
        try {
            PushDataManager::ParseADConfig(config);
        } catch (const std::invalid_argument& e) {
            logError(std::string("解析广告配置报错: ") + e.what());
            PlatManager::SendQTMLog("AdConfig", -1, 0, std::string("e2:") + e.what(), "");
            PushDataManager::pools->clear();
        }
    }
};
Global<int> AdHelper::mAdReloadTimes;
Global<double> AdHelper::askAt;

// ---- Showing ------------------------------------------------------------------------------------------------------

struct AdRefusal {
    AdStatus status;
    const char* reason;
};
std::optional<AdRefusal> refusalOf(const AdWish& wish) {
    if (PushDataManager::pools->empty()) return AdRefusal{AdStatus::NO_CONFIG, "no_data"};
    auto last = shownAt->find(wish.pool);
    if (last != shownAt->end() && Clock::real() - last->second < kSamePoolAgain)
        return AdRefusal{AdStatus::PLAYING, "playing"};
    const AdCoverParam* place = PushDataManager::findConvertParam(wish.position);
    if (place && AdCoverParam::playsToday(wish.position) > place->maxPlayTimeOneDay)
        return AdRefusal{AdStatus::PALY_TIMES_LIMIT, "limit"};
    if (wish.pool == AdType::AD) {
        if (DataHelper::GetInt("__ad_vip__", 0)) return AdRefusal{AdStatus::VIP, "vip"};
        if (!place) return AdRefusal{AdStatus::NO_ADVANCE, "no_advance"};
        const int chance = 1 + int(99.9f * Random::forPictures());  // advertisements leave the game's own luck alone
        if (chance > place->mPushRate) return AdRefusal{AdStatus::RATE_SKIP, "no_rate"};
    }
    AdPool* pool = PushDataManager::find(wish.pool);
    if (!pool || !pool->ready()) return AdRefusal{AdStatus::NO_READY, "no_ready"};
    return {};
}

AdStatus showAd(const AdWish& wish) {
    if (auto refusal = refusalOf(wish)) {
        reportRequest(wish, refusal->reason, "");
        wish.callback(false);
        return refusal->status;
    }
    AdDetail& unit = *PushDataManager::find(wish.pool)->ready();
    const int number = ++lastPlay.get();
    try {
        PlatManager::call("ShowAd", wish.position, unit.toJson(number, wish.layout).write());
    } catch (const BridgeError& e) {
        logError(std::string("a film can't be shown: ") + e.what());
        reportRequest(wish, "error", "");
        return AdStatus::ERROR;
    }
    if (wish.pool != AdType::Banner) unit.become(AdDetail::State::Idle);
    shownAt[wish.pool] = Clock::real();
    adPlays->push_back({number, wish.position, &unit, wish.callback});
    reportRequest(wish, "play", unit.mAdPlat);
    return AdStatus::PLAYING;
}

AdPlay* playOf(const Json& event) {
    const int number = event["revert"]["play"].integer();
    auto found = std::ranges::find(*adPlays, number, &AdPlay::number);
    return found == adPlays->end() ? nullptr : &*found;
}

void finishPlay(const std::string& text, bool isSeen) {
    const Json event = Json::parse(text);
    AdPlay* found = playOf(event);
    if (!found) return;
    const AdPlay play = *found;
    adPlays->erase(adPlays->begin() + (found - adPlays->data()));
    reportPlay(play, isSeen, event);
    if (isSeen) {
        play.unit->countPlay();
        AdCoverParam::countPlay(play.position);
        if (play.unit->mPoolType == AdType::Video) reportMilestones();
    }
    if (const AdPool* pool = PushDataManager::find(play.unit->mPoolType))
        LogHelper::logI(pool->printStatus(play.unit->mPoolType));
    play.callback(isSeen);
}

// Whoever waits for a film that has vanished is told that it has failed. If it was seen after all, it still counts.
void giveUpVanished() {
    std::vector<QAdsAPI::Answer> left;
    for (AdPlay& play : *adPlays) {
        play.silence += std::min(Clock::unscaledDelta(), .25f);  // a picture that took long is no silence
        if (play.isOpen && play.silence > kPatience) {
            play.isOpen = false;
            left.push_back(std::exchange(play.callback, {}));
        }
    }
    for (auto& callback : left) callback(false);
}
bool isShowing(AdType pool) {
    return std::ranges::any_of(*adPlays,
                               [=](const AdPlay& play) { return play.isOpen && play.unit->mPoolType == pool; });
}

void takeLoaded(const std::string& text, bool isLoaded) {
    const Json event = Json::parse(text), &revert = event["revert"];
    const AdType pool = AdType(revert["pool"].integer(-1));
    const std::string platform = revert["channel"].text(), name = revert["unit"].text();
    AdDetail* unit = PushDataManager::findAdDetail(pool, platform, name);
    if (unit) LoaderManager::loadResult(*unit, isLoaded);
    const bool isBanner = pool == AdType::Banner;
    if (!unit || !isLoaded)
        PlatManager::SendQTMLog(platform, int(pool), 0, event["code"].text("0") + "_" + event["msg"].text(), name);
    else if (!isBanner) PlatManager::SendQTMLog(platform, int(pool), 0, "loaded", name);
    else if (auto banner = *wantedBanner) showAd(*banner);
}
}

void LoadEvents::onLoadSuccess(std::string event) { takeLoaded(event, true); }
void LoadEvents::onLoadFail(std::string event) { takeLoaded(event, false); }
void LoadEvents::onPlaySuccess(std::string event) { finishPlay(event, true); }
void LoadEvents::onPlayFail(std::string event) { finishPlay(event, false); }
void LoadEvents::onStartShow(std::string text) {
    const AdPlay* play = playOf(Json::parse(text));
    if (!play) return;
    const AdDetail& unit = *play->unit;
    PlatManager::SendQTMLog(unit.mAdPlat, int(unit.mPoolType), play->position, getAdName(unit.mPoolType),
                            unit.mAdUnitID);
}
void LoadEvents::onClose(std::string) {}  // its pool fills up by itself

void LoadEvents::onFrame() {
    giveUpVanished();
    if (AdHelper::askAt && Clock::real() >= AdHelper::askAt) AdHelper::LoadADConfig();
    for (auto& [type, pool] : PushDataManager::pools)
        if (!isShowing(type)) LoaderManager::keepSupplied(type, pool);
    DataHelper::save();
}
void LoadEvents::onPause(bool paused) {
    if (paused) DataHelper::flush();
}
void LoadEvents::onQuit() { DataHelper::flush(); }

// ---- The door -----------------------------------------------------------------------------------------------------

void QAdsAPI::InitSDK() {
    logDebug("Init Ads Module");
    DataHelper::load();
    adsStarted = DateTime::now();
    if (closeAds || Device::isEditor()) return;
    ObjectRef events = Object::make("__dynamic_event__");
    events->surviveScenes();
    events->add<LoadEvents>();
    PlatManager::call("setEventObjName", events->name());
    AdHelper::LoadADConfig();
    if (DataHelper::GetInt("__vip__fix__", 0)) return;
    VIP(PlatManager::call<bool>("checkIsVIP"));
    DataHelper::SetInt("__vip__fix__", 1);
}

AdStatus QAdsAPI::ShowAd(int position, Answer callback) {
    if (closeAds) return AdStatus::ERROR;
    if (Device::isEditor()) return callback(true), AdStatus::READY;
    Json layout;
    layout["bgColor"] = "";
    return showAd({position < 0 ? AdType::Video : AdType::AD, position, layout, callback});
}
AdStatus QAdsAPI::ShowBanner(int position, Text bgColor_argb, bool bottom, Answer callback) {
    if (closeAds) return AdStatus::ERROR;
    Json layout;
    layout["bottom"] = bottom;
    layout["bgColor"] = bgColor_argb;
    wantedBanner = std::optional(AdWish{AdType::Banner, position, layout, callback});
    return showAd(**wantedBanner);
}
AdStatus QAdsAPI::ShowFloatIcon(int position, Text offsetX, Text offsetY, Answer callback) {
    if (closeAds) return AdStatus::ERROR;
    Json layout;
    layout["offsetX"] = offsetX;
    layout["offsetY"] = offsetY;
    return showAd({AdType::FloatIcon, position, layout, callback});
}
int QAdsAPI::GetBannerHeight() { return closeAds ? 0 : PlatManager::call<int>("getBannerHeight"); }
bool QAdsAPI::HasBannerShow() { return !closeAds && PlatManager::call<bool>("isBannerShown"); }
void QAdsAPI::HideBanner() {
    wantedBanner = std::optional<AdWish>();
    if (!closeAds) PlatManager::call("hideBanner");
}
void QAdsAPI::CloseFloatIcon() {
    if (!closeAds) PlatManager::call("CloseFloatIcon");
}

bool QAdsAPI::canPlayToday(int pos, AdType type) {
    return !closeAds && (Device::isEditor() || PushDataManager::checkCanPlayToday(pos, type));
}
bool QAdsAPI::checkCanShowEnter(AdType type, int pos) {
    if (!canPlayToday(pos, type)) return false;
    return Device::isEditor() || PushDataManager::find(type)->mayShowAt(pos);
}
bool QAdsAPI::hasReadyAd(int position, AdType poolType) {
    if (closeAds || Device::isEditor()) return !closeAds;
    AdPool* pool = PushDataManager::find(poolType);
    if (!pool || !pool->ready()) return false;
    const AdCoverParam* place = PushDataManager::findConvertParam(position);
    return poolType != AdType::AD || (place && AdCoverParam::playsToday(position) <= place->maxPlayTimeOneDay);
}
std::string QAdsAPI::getDisplayPosInfo(AdType type) {
    if (closeAds) return "";
    const AdPool* pool = PushDataManager::find(type);
    auto places =
        mapped(split(pool ? pool->pos_control : "", ","), [](auto& place) { return -std::abs(readInt(place, 0)); });
    return "[" + join(places, ",") + "]";
}

void QAdsAPI::VIP(bool isVip) { DataHelper::SetInt("__ad_vip__", isVip); }
void QAdsAPI::FilmIsOn() {
    for (AdPlay& play : *adPlays) play.silence = 0;
}
