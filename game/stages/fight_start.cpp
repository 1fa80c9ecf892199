/*
 * Checks, shows and books the energy that a fight costs. cost() has to come first, because begin()
 * compares and spends that number and paid() reports it as the stake. begin() turns to the offer
 * of help when too little is left; otherwise it locks the page, and the lock is lifted either when
 * the flight ends or in onDisabled().
 */
#include "game/stages/fight_start.h"

#include "engine/base/text.h"
#include "engine/core/tween.h"
#include "game/ads_mail/film_gifts.h"
#include "game/flow/screen_parts.h"
#include "game/items/energy.h"
#include "game/ui/base_panel.h"
#include "game/ui/tips_window.h"

DESCRIBE_TYPE(FightStart, fields(EnergyCost, MoveEnergy))

constexpr float kFlight = .5f;  // seconds

void FightStart::cost(int points) {
    energy = points;
    EnergyCost->text = textOf(points);
}

MapDropThings FightStart::paid() const { return {int(AllItems::体力), energy}; }

void FightStart::block(bool on) {
    isStarting = on;
    ScreenParts::Instance()->isCanReturn = !on;
    ScreenParts::Instance()->OpenFinalMask(on);
}

void FightStart::begin(Action<> enter, bool isReported) {
    // Having exactly the cost is enough: with a cost of 8, 8 starts the flight and 7 doesn't.
    if (EnergysManager::Instance()->GetEnergys() < energy) return AdsEnergyManager::HelpOut();
    block(true);
    MoveEnergy->show();
    Vec3 start = MoveEnergy->position();
    moveWorldTo(MoveEnergy, object()->worldPosition(), kFlight).onDone(Action<>(this, [=, this] {
        MoveEnergy->hide();
        MoveEnergy->setPosition(start);
        // Unlocked before the energy is spent, so that enter doesn't start with the mask still up.
        block(false);
        EnergysManager::Instance()->UseEnergys(energy, enter, Action<>(AdsEnergyManager::HelpOut), isReported);
    }));
}

void FightStart::onDisabled() {
    MoveEnergy->hide();
    stopTweens(MoveEnergy);
    // The lock lies in the shared ScreenParts, so it is lifted only if this button has set it.
    if (isStarting) block(false);
}
