#include "game/ads_mail/video_play_manager.h"

#include "engine/base/lists.h"
#include "engine/base/numbers.h"
#include "engine/base/settings_store.h"
#include "engine/base/text.h"
#include "engine/core/clock.h"
#include "game/ads_mail/film_screen.h"
#include "game/ads_mail/krnsdk.h"
#include "game/core/mdebug.h"
#include "game/core/player_data_manager.h"
#include "game/core/player_prefs.h"
#include "game/core/reset_table.h"
#include "game/core/save_entries.h"
#include "game/sdk/qkalvora.h"
#include "game/ui/tips_window.h"

Global<bool> VideoPlayManager::isAndroid = true;
static const AtReset filmsOfToday("VideoPlayManager::ClearData", VideoPlayManager::ClearData);

// ---- How many are left --------------------------------------------------------------------------------------------

// Films a day, by their places without the minus
static const std::vector<int>& filmsADay() {
    static const std::vector<int> onAndroid{0, 100, 1, 100, 100, 100, 100, 2, 1, 100, 100, 2, 2},
        elsewhere{0, 3, 3, 2, 3, 10, 10, 1, 10, 5, 5, 3, 3, 2, 2, 2, 2};
    return VideoPlayManager::isAndroid ? onAndroid : elsewhere;
}
static size_t filmPlace(VideoPosEnum film, VideoPosEnumAndroid onAndroid) {
    if (!VideoPlayManager::isAndroid) return size_t(-int(film));
    if (onAndroid == VideoPosEnumAndroid::Null)
        onAndroid = enumValue<VideoPosEnumAndroid>(enumName(film)).value_or(VideoPosEnumAndroid::Null);
    return size_t(-int(onAndroid));
}
static std::vector<int> filmsLeft() {
    auto left = filmsADay();
    SavedValues saved(VideoPlayManager::SAVE_VIDEO, MPlayerPrefs::GetString(VideoPlayManager::SAVE_VIDEO), "_",
                      left.size());
    for (size_t i = 0; i < left.size(); i++) left[i] = saved.number(i, left[i]);
    return left;
}
static void keepFilmsLeft(const std::vector<int>& left) {
    MPlayerPrefs::SetString(VideoPlayManager::SAVE_VIDEO, join(left, "_"));
}

int VideoPlayManager::GetPanelRemainVideoTimes(Film film, AndroidFilm onAndroid) {
    return filmsLeft().at(filmPlace(film, onAndroid));
}
void VideoPlayManager::ReduceRemainTimes(Film film, AndroidFilm onAndroid) {
    auto left = filmsLeft();
    left.at(filmPlace(film, onAndroid))--;
    keepFilmsLeft(left);
}
void VideoPlayManager::ClearData() { keepFilmsLeft(filmsADay()); }

bool VideoPlayManager::CheckDisplayVideo(int position) {
    return position >= 0 || KRNSDK::checkCanDisplayVideoEnter(position);
}
bool VideoPlayManager::isOffered(Film film, AndroidFilm onAndroid) {
    return GetPanelRemainVideoTimes(film, onAndroid) > 0 && CheckDisplayVideo(-int(filmPlace(film, onAndroid)));
}
bool VideoPlayManager::isOfferedInTown(Film film) {
    constexpr int kNewStages = 10;
    return PlayerDataManager::Instance()->Player.Scene >= kNewStages && isOffered(film);
}
std::string VideoPlayManager::remainText(Film film, AndroidFilm onAndroid) {
    return fillIn("<color=#a7c6fd>今日剩余机会：</color><color=#0fd300>{0}</color><color=#a7c6fd>次</color>",
                  GetPanelRemainVideoTimes(film, onAndroid));
}

bool VideoPlayManager::isSpecialChannel() {
    static const std::vector<int> specialChannel{8120011};
    return contains(specialChannel, readInt(QKalvora::getChannelID(), 0));
}

// ---- Watching -----------------------------------------------------------------------------------------------------

void VideoPlayManager::PlayVideo(Film film, Action<> reward, AndroidFilm onAndroid) {
    if (GetPanelRemainVideoTimes(film, onAndroid) < 1) return sayTip("今日观看次数已达上限~");
    auto theatre = FilmScreen::Instance();
    if (theatre->object()->active()) return;  // one at a time
    theatre->Await();
    const int place = -int(filmPlace(film, onAndroid));
    KRNSDK::ShowAdAndVideo(place, [=](bool isSeen, PushType type, AdPlayResultCode code, int wait) {
        const bool isLeft = theatre->Close();
        if (isSeen) {
            SettingsStore::Group together(settings());
            ReduceRemainTimes(film, onAndroid);
            return reward();
        }
        const auto tell = [](const char* why) { TipsWindow::Instance()->CreatPopWindow(why, {}, {}); };
        if (isLeft || code == AdPlayResultCode::跳过) return tell("看完视频才能领取奖励！");
        if (code == AdPlayResultCode::上限) return tell("今天观看视频次数已达上限，请明天再来！");
        MDebug::LogError(fillIn("失败原因{0}+{1}+{2}+{3}+{4}", isSeen, int(type), int(code), wait, place));
        tell("当前视频播放失败，请稍后再试！");
    });
}
