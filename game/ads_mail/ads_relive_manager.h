#pragma once
#include "game/ads_mail/video_play_manager.h"

// A film brings a fallen hero back.
class AdsReliveManager {
public:
    static Global<bool> IsPlayRelive;  // it is offered
    // The player leaves without an answer: the film plays all the same.
    static void PlayIfOffered() {
        constexpr int kRelive = -1;
        if (std::exchange(IsPlayRelive.get(), false)) VideoPlayManager::PlayVideo(kRelive, {});
    }
};
