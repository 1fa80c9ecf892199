#pragma once
// The second door to the publisher's SDK: advertisements. Films that the player asks for have places below 0, those
// between screens have places above.
//     KRNSDK::ShowAdAndVideo(-3, [](bool isSeen, PushType, AdPlayResultCode code, int) { ... });
// Each request for a film gets exactly one answer, also when the publisher never gives one.
#include "game/ads_mail/q_ads_api.h"

enum class PushType { AD = 0, Video = 1, KRNWall = 3 };
enum class AdPlayResultCode { 成功, VIP跳过, CD, 上限, 其他广告播放中, 无数据, 跳过, 未知 };

class KRNSDK {
public:
    using Result = Action<bool, PushType, AdPlayResultCode, int>;  // the last is 0: seconds to wait, for other networks

    static Global<bool> test;  // every film counts as seen at once
    static void Init();        // once a run
    static void ShowAdAndVideo(int position, Result callback = {});
    static bool checkCanDisplayVideoEnter(int position);  // whether a film may be offered there today

    // The film's screen says so in every frame while it is open. Without a sign of it, and without an answer, a film
    // counts as failed after ten seconds.
    static void FilmIsOn() { QAdsAPI::FilmIsOn(); }

    // ---- A card within a page, in a rectangle of the screen, in pixels (native_ad.h)
    static bool hasAdType(PushType type);
    static void ShowNative2(int position, int x, int y, int width, int height, Action<bool> callback, int bgColor = 0);
    static void HideNative();

    // ---- What no page of this game asks for
    static void ShowBanner(int position, bool bottom = true, const std::string& colour = "", Result callback = {});
    static void ShowFloatIcon(int position, int offsetX, int offsetY, Result callback = {});
    static void HideBanner() { QAdsAPI::HideBanner(); }
    static void closeFloatIcon() { QAdsAPI::CloseFloatIcon(); }
    static int GetBannerHeight() { return QAdsAPI::GetBannerHeight(); }
    static bool HasBannerShow() { return QAdsAPI::HasBannerShow(); }
    static bool canPlayToday(int pos, AdType type) { return QAdsAPI::canPlayToday(pos, type); }
    static void checkIsVideoReady(Action<bool> callback) { callback(QAdsAPI::hasReadyAd(0, AdType::Video)); }
    static void checkIsScreenAdReady(int position, Action<bool> callback) {
        callback(QAdsAPI::hasReadyAd(position, AdType::AD));
    }
    static std::string getVideoDisplayPosInfo() { return QAdsAPI::getDisplayPosInfo(AdType::Video); }
    static void SetIsVIP(bool isVip) { QAdsAPI::VIP(isVip); }
};

// Hears what becomes of a card. The phone may tell more than once.
class EngineAdResultCallback : public Component {
public:
    Action<bool> result;
    void onMessage(const std::string& operation, const std::string& type) override;
    DESCRIBED
};
