/*
 * Keeps a place free within a page for an advertisement. When the page is enabled, show measures
 * AdRoom on the screen and asks KRNSDK for a card of that size; Draw then gets the card's text and
 * fills AdCard. The room is given up if the request fails or nothing has been drawn in time.
 */
#include "game/ads_mail/native_ad.h"

#include "engine/base/log.h"
#include "engine/base/text.h"
#include "game/ads_mail/krnsdk.h"
#include "game/ads_mail/web_page.h"
#include "game/sdk/qchannel_id.h"
#include "game/ui/screen_adaptation.h"

DESCRIBE_TYPE(NativeAd, fields(place, AdRoom, AdCard, AdBack, AdSign, AdTitle, AdText), calls(Draw))

void NativeAd::onCreated() {
    if (!QChannelID::IsVexa() || !KRNSDK::hasAdType(PushType::AD)) object()->hide();
}
void NativeAd::onEnabled() {
    AdRoom->show();
    AdCard->hide();
    start(show());
}
void NativeAd::onDisabled() { KRNSDK::HideNative(); }

Routine NativeAd::show() {
    constexpr float kPopIn = .25f;  // a window grows so long
    constexpr float kPatience = 10;
    // Measured only now, since the rectangle of a growing window would be too small.
    co_await realSeconds(kPopIn);
    const ScreenInfo room = ScreenCoordinateConvertTool::Instance()->GetScreenInfo(AdRoom);
    const int x = int(room.TopLeftPos.x), y = int(room.TopLeftPos.y), width = int(room.Width),
              height = int(room.Height);
    logDebug(fillIn("x:{0},y:{1},width:{2},height:{3}", x, y, width, height));
    KRNSDK::ShowNative2(place, x, y, width, height, Action<bool>(this, [this](bool isShown) {
                            if (isShown) logDebug("展示成功!");
                            else AdRoom->hide();  // the list has it back
                        }));
    co_await realSeconds(kPatience);
    // Goes by what Draw has shown, not by the answer: a reported success without a card frees the
    // room, too.
    if (!AdCard->active()) AdRoom->hide();
}

void NativeAd::Draw(std::string text) {
    const Json card = Json::parse(text);
    WebPicture::of(card).show(AdBack, AdSign);
    AdTitle->text = card["title"].text();
    AdText->text = card["text"].text();
    AdCard->show();
}
