#include "game/ads_mail/ads_relive_manager.h"

#include "engine/screen/widget.h"
#include "game/ads_mail/video_play_manager.h"
#include "game/flow/current_play.h"
#include "game/stages/normal_fail_panel.h"
#include "game/ui/tips_window.h"

Global<bool> AdsReliveManager::IsPlayRelive;
DESCRIBE_TYPE(AdsReliveManager, fields(PlayCountUI), calls(BtnPlayVideoRelive))

void AdsReliveManager::PlayIfOffered() {
    if (std::exchange(IsPlayRelive.get(), false)) VideoPlayManager::PlayVideo(VideoPosEnum::死亡复活, {});
}

void AdsReliveManager::_OnPanelShown() { PlayCountUI->text = VideoPlayManager::remainText(VideoPosEnum::死亡复活); }

void AdsReliveManager::BtnPlayVideoRelive() {
    auto lost = NormalFailPanel::Instance();
    if (CurrentPlay::isInGame && lost) {
        IsPlayRelive = true;
        lost->Relive();
        sayTip("角色复活并在游戏结束后播放视频");
    }
    HidePanelSelf();
}
