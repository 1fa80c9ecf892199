#pragma once
// Films that the player may watch for a reward, each kind so many times a day. This phone has places of its own for
// films of the same names, and two that only it has; what has none is closed here.
//     if (VideoPlayManager::isOffered(VideoPosEnum::免费金币)) ...
//     VideoPlayManager::PlayVideo(VideoPosEnum::免费金币, {this, &Shop::GiveGold});
#include "engine/core/action.h"
#include "engine/core/global.h"

ENUM(VideoPosEnum, Null, 死亡复活 = -1, 红包视频 = -2, 开场视频 = -3, 钻石支援 = -4, 免费金币 = -5, 免费钻石 = -6,
     光柱变异 = -7, 额外经验 = -8, 皮肤试玩 = -9, 体力补充 = -10, 金币支援 = -11, 荣誉币支援 = -12, 免费体力 = -13,
     免费光之石 = -14)
ENUM(VideoPosEnumAndroid, Null, 红包视频 = -1, 开场视频 = -2, 免费金币 = -3, 免费钻石 = -4, 光柱变异 = -5,
     额外经验 = -6, 扫荡 = -7, 结算双倍 = -8, 金币支援 = -9, 钻石支援 = -10, 免费体力 = -11, 免费光之石 = -12)

class VideoPlayManager {
public:
    using Film = VideoPosEnum;
    using AndroidFilm = VideoPosEnumAndroid;

    // The game stands still meanwhile. Who sees it to its end has the reward in the same write that counts the film.
    static void PlayVideo(Film film, Action<> reward, AndroidFilm onAndroid = {});

    static bool isOffered(Film film, AndroidFilm onAndroid = {});  // the publisher has one, and some are left today
    static bool isOfferedInTown(Film film);                        // and the player isn't new there
    static bool CheckDisplayVideo(int position);                                 // the publisher has one for that place
    static int GetPanelRemainVideoTimes(Film film, AndroidFilm onAndroid = {});  // today
    static std::string remainText(Film film, AndroidFilm onAndroid = {});
    static void ClearData();         // a day begins
    static bool isSpecialChannel();  // the store of this copy wants a hint beside each film

    static Global<bool> isAndroid;  // else with the places of other phones, for developers
    static constexpr const char* SAVE_VIDEO = "video";

private:
    static void ReduceRemainTimes(Film film, AndroidFilm onAndroid);
};
