/*
 * Passes the game's requests for advertisements on to QAdsAPI, and those for cards within a page
 * to a Java class. Films, banners and icons go through answerOnce, which turns a yes or no into
 * the longer Result. A card answers by a message to an object that is made for it, whose name the
 * Java side gets.
 */
#include "game/ads_mail/krnsdk.h"

#include "engine/base/bridge.h"
#include "engine/base/dates.h"
#include "engine/base/log.h"
#include "engine/base/text.h"

Global<bool> KRNSDK::test;
DESCRIBE_TYPE(EngineAdResultCallback)

namespace {
Global<bool> hasBegun;

// `show` gets what is to hear how it went. If it can't be shown at all, nobody would.
void answerOnce(PushType type, const KRNSDK::Result& callback, auto show) {
    const Action<bool> answer(
        [=](bool isSeen) { callback(isSeen, type, isSeen ? AdPlayResultCode::成功 : AdPlayResultCode::未知, 0); });
    // With ERROR, show must not have called answer itself, or the callback would hear twice.
    if (show(answer) == AdStatus::ERROR) answer(false);
}
}

void KRNSDK::Init() {
    // The flag is set in a test run, too: switching test off later doesn't start the SDK.
    if (std::exchange(hasBegun.get(), true)) return;
    logDebug("Init KRNSDK");
    if (!test) guarded(nullptr, "the start of advertisements", QAdsAPI::InitSDK);
}

void KRNSDK::ShowAdAndVideo(int position, Result callback) {
    const PushType type = position < 0 ? PushType::Video : PushType::AD;
    // Answers before it returns, and with 未知 although the film counts as seen, so callers have to
    // go by the bool.
    if (test) return callback(true, type, AdPlayResultCode::未知, 0);
    logDebug("ShowAdAndVideo >>> " + textOf(position));
    answerOnce(type, callback, [=](const Action<bool>& answer) { return QAdsAPI::ShowAd(position, answer); });
}
bool KRNSDK::checkCanDisplayVideoEnter(int position) { return QAdsAPI::checkCanShowEnter(AdType::Video, position); }

void KRNSDK::ShowBanner(int position, bool bottom, const std::string& colour, Result callback) {
    answerOnce(PushType::AD, callback,
               [&](const Action<bool>& answer) { return QAdsAPI::ShowBanner(position, colour, bottom, answer); });
}
void KRNSDK::ShowFloatIcon(int position, int offsetX, int offsetY, Result callback) {
    answerOnce(PushType::AD, callback, [&](const Action<bool>& answer) {
        return QAdsAPI::ShowFloatIcon(position, textOf(offsetX), textOf(offsetY), answer);
    });
}

// ---- Within a page ------------------------------------------------------------------------------------------------

static constexpr const char* kCards = "com.games.wmrt.sdks.ad.AdSDKApi";
static Global<ObjectRef> cardListener;

bool KRNSDK::hasAdType(PushType type) {
    return AndroidClass::exists(kCards) && AndroidClass(kCards).call<bool>("hasAdType", int(type));
}
void KRNSDK::ShowNative2(int position, int x, int y, int width, int height, Action<bool> callback, int bgColor) {
    // One card at a time. The new listener has a name of its own, so a late answer about the old
    // card can't reach it.
    HideNative();
    const ObjectRef listener = Object::make("Native2Callback_" + std::to_string(uniqueTicks()));
    listener->surviveScenes();
    listener->add<EngineAdResultCallback>()->result = callback;
    cardListener = listener;
    AndroidClass(kCards).call("ShowNative", x, y, width, height, bgColor, position, listener->name());
}
void KRNSDK::HideNative() {
    if (const ObjectRef listener = std::exchange(cardListener.get(), {})) listener->destroy();
    // Also reached where the class doesn't exist, since NativeAd calls this whenever it is
    // disabled.
    if (AndroidClass::exists(kCards)) AndroidClass(kCards).call("HideNative", false);
}

void EngineAdResultCallback::onMessage(const std::string& operation, const std::string&) {
    // Whatever else is reported counts as not shown.
    result(operation == "OnSuccess" || operation == "OnVIPSkip");
}
