#pragma once
// Films and other advertisements: whether one may be shown at a place, and what became of it. The publisher's networks
// are asked through the bridge (ad_platform.h).
#include "engine/core/component.h"
#include "game/ads_mail/ad_type.h"

enum class AdStatus { VIP, NO_ADVANCE, RATE_SKIP, NO_CONFIG, NO_READY, ERROR, PLAYING, PALY_TIMES_LIMIT, READY };

class QAdsAPI {
public:
    using Text = const std::string&;
    using Answer = Action<bool>;  // whether it was seen to its end

    static Global<bool> closeAds;  // switches all of it off
    static void InitSDK();

    // Who is refused hears so at once, but for ERROR: then nobody answers. The others hear it when the film is over, or
    // when there has been no sign of it for too long.
    static AdStatus ShowAd(int position, Answer callback);
    static AdStatus ShowBanner(int position, Text bgColor_argb, bool bottom, Answer callback);
    static AdStatus ShowFloatIcon(int position, Text offsetX, Text offsetY, Answer callback);
    static int GetBannerHeight();
    static void HideBanner();
    static bool HasBannerShow();
    static void CloseFloatIcon();

    static bool hasReadyAd(int position, AdType poolType);
    static bool canPlayToday(int pos, AdType type);
    static bool checkCanShowEnter(AdType type, int pos);  // whether something can be offered there
    static std::string getDisplayPosInfo(AdType type);    // the places of a pool: "[-3,-5]"

    static void VIP(bool isVip);  // who is one sees nothing between screens
    static void FilmIsOn();
};

// Sits on the object to which the phone tells what happens to units.
class LoadEvents : public Component {
public:
    void onLoadSuccess(std::string event);
    void onLoadFail(std::string event);
    void onStartShow(std::string event);
    void onPlaySuccess(std::string event);
    void onPlayFail(std::string event);
    void onClose(std::string event);

    void onFrame() override;
    void onPause(bool paused) override;
    void onQuit() override;
    DESCRIBED
};
