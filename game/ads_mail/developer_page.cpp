// The developers' page on films: what is left of them today, each play, and the windows that this phone keeps closed.
#include "game/core/developer_page.h"
#include "engine/base/numbers.h"
#include "engine/base/text.h"
#include "engine/core/object.h"
#include "game/ads_mail/ad_platform.h"
#include "game/ads_mail/ad_pools.h"
#include "game/ads_mail/film_screen.h"
#include "game/ads_mail/video_play_manager.h"
#include "game/core/data_manager.h"
#include "game/core/panel_name.h"
#include "game/ui/ui_manager.h"

namespace {
template <class Film>
std::string filmList(auto leftOf) {
    std::string text;
    for (Film film : enumValues<Film>())
        if (int(film)) text += fillIn("  {0} {1}", enumName(film), leftOf(film));
    return text + "\n";
}
std::string filmsText(const std::string&) {
    if (!DataManager::LoadOver) return "";
    const std::string left =
        VideoPlayManager::isAndroid
            ? filmList<VideoPosEnumAndroid>(
                  [](auto film) { return VideoPlayManager::GetPanelRemainVideoTimes({}, film); })
            : filmList<VideoPosEnum>([](auto film) { return VideoPlayManager::GetPanelRemainVideoTimes(film); });
    std::string pools;
    for (auto& [type, pool] : *PushDataManager::pools) pools += pool.printStatus(type);
    return "Left today:" + left + "Type the number of a play, 0 and on, to see it\n" +
           fillIn("The log of advertisements is {0}\n", !LogHelper::openLog     ? "off"
                                                        : *LogHelper::useSDKLog ? "on, in the phone's"
                                                                                : "on") +
           pools;
}
// Off, the game's, the phone's, off again
void turnLog(const std::string&) {
    const bool wasInPhone = LogHelper::useSDKLog;
    LogHelper::useSDKLog = LogHelper::openLog && !wasInPhone;
    LogHelper::openLog = !wasInPhone;
}
auto opensClosed(PanelName window) {
    return [window](const std::string&) {
        Object::find("Developer")->hide();
        UIManagerBase::Instances()->OpenPanel(window);
    };
}
const DeveloperPage filmsPage("Films", filmsText,
                              {{"Play",
                                [](const std::string& typed) {
                                    Object::find("Developer")->hide();
                                    FilmScreen::Instance()->Show(readInt(typed).value_or(0));
                                }},
                               {"As on other phones, or back",
                                [](const std::string&) {
                                    VideoPlayManager::isAndroid = !VideoPlayManager::isAndroid;
                                    VideoPlayManager::ClearData();
                                }},
                               {"New day", [](const std::string&) { VideoPlayManager::ClearData(); }},
                               {"Revival", opensClosed(PanelName::AdsRelive_Window)},
                               {"Energy", opensClosed(PanelName::AdsEnergy_Window)},
                               {"Skin trial", opensClosed(PanelName::AdsSkin_Window)},
                               {"Log", turnLog}});
}
