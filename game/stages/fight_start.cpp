#include "game/stages/fight_start.h"

#include "engine/base/text.h"
#include "engine/core/tween.h"
#include "game/ads_mail/video_play_manager.h"
#include "game/flow/screen_parts.h"
#include "game/items/energy.h"
#include "game/ui/base_panel.h"
#include "game/ui/tips_window.h"
#include "game/ui/ui_manager.h"

DESCRIBE_TYPE(FightStart, fields(EnergyCost, MoveEnergy))

constexpr float kFlight = .5f;  // seconds

void FightStart::cost(int points) {
    energy = points;
    EnergyCost->text = textOf(points);
}

void FightStart::offerEnergy() {
    constexpr int kEnergyFilm = -10;
    if (VideoPlayManager::CheckDisplayVideo(kEnergyFilm) &&
        VideoPlayManager::GetPanelRemainVideoTimes(kEnergyFilm, 0) > 0)
        return UIManagerBase::Instances()->OpenPanel(PanelName::AdsEnergy_Window);
    TipsWindow::Instance()->CreatTips("体力不足");
}

void FightStart::block(bool on) {
    isStarting = on;
    object()->get<Button>()->on = !on;
    ScreenParts::Instance()->isCanReturn = !on;
    ScreenParts::Instance()->OpenFinalMask(on);
}

void FightStart::begin(Action<> enter, bool isReported) {
    if (EnergysManager::Instance()->GetEnergys() < energy) return offerEnergy();
    block(true);
    MoveEnergy->show();
    Vec3 start = MoveEnergy->position();
    moveWorldTo(MoveEnergy, object()->worldPosition(), kFlight).onDone(Action<>(this, [=, this] {
        MoveEnergy->hide();
        MoveEnergy->setPosition(start);
        block(false);
        EnergysManager::Instance()->UseEnergys(energy, enter, Action<>(&FightStart::offerEnergy), isReported);
    }));
}

void FightStart::onDisabled() {
    MoveEnergy->hide();
    stopTweens(MoveEnergy);
    if (isStarting) block(false);
}
