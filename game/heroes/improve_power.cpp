#include "game/heroes/improve_power.h"

#include "engine/base/settings_store.h"
#include "engine/base/text.h"
#include "game/heroes/fight_team.h"
#include "game/heroes/hero_data.h"
#include "game/ui/audio_manager.h"
#include "game/ui/text_format.h"

Global<bool> ImprovePowerManager::intoBattle = true;
Global<int> ImprovePowerManager::lastTotalPower;
Global<int> ImprovePowerManager::lastPower;
Global<Shared<HeroData>> ImprovePowerManager::role;

DESCRIBE_TYPE(ImprovePowerManager,
              fields(title, titleSprite, TotalPower, addPower, effect_Open, effect_Close, mainInfo),
              calls(OvrrideReturn))

bool ImprovePowerManager::OnShow(Shared<HeroData> hero) {
    role = hero;
    lastTotalPower = settings().integer(SAVE_LAST_TOTAL_POWER);
    intoBattle = !hero || contains(FightTeam::Instance()->ToPlayRole, hero);
    if (intoBattle) return lastTotalPower < CalculateTotalPower();
    lastPower = hero->lastPower();
    return lastPower < hero->CurrentPower();
}

int ImprovePowerManager::CalculateTotalPower() {
    int total = FightTeam::Instance()->GetTotalPower();
    settings().set(SAVE_LAST_TOTAL_POWER, total);
    return total;
}

void ImprovePowerManager::ShowPower() {
    effect_Open->show();
    effect_Close->hide();
    for (Ref<Thing> moving : {Ref<Thing>(addPower->object()), Ref<Thing>(addPower->get<Group>()), Ref<Thing>(mainInfo)})
        stopTweens(moving);
    mainInfo->setScale(1);
    addPower->object()->hide();
    addPower->object()->setPosition({addPower->object()->position().x, 0, 0});
    addPower->get<Group>()->alpha = 1;

    title->sprite = titleSprite.at(intoBattle ? 0 : 1);
    beginPower = intoBattle ? lastTotalPower : lastPower;
    endPower = intoBattle ? CalculateTotalPower() : role->CurrentPower();
    if (!intoBattle) role->SetLastPower();
    deltaPower = endPower - beginPower;
    since = Clock::real();
    canShowPower = true;
}

void ImprovePowerManager::onFrame() {
    constexpr double kCounts = .4;
    if (!canShowPower) return;
    if (const double part = (Clock::real() - since) / kCounts; part < 1) {
        TotalPower->text = withCommas(beginPower + int(deltaPower * part));
        return;
    }
    canShowPower = false;
    TotalPower->text = withCommas(endPower);
    addPower->text = "+" + withCommas(deltaPower);
    AudioManager::Instance()->PlayButton("combat-power");
    addPower->object()->show();
    leave();
}

void ImprovePowerManager::leave() {
    moveYTo(addPower->object(), 100, 1);
    fadeTo(addPower->get<Group>(), .2f, .7f).delay(.3f).onDone(Action<>(this, [this] {
        addPower->object()->hide();
        scaleTo(mainInfo, {1, .1f, 1}, .25f).onDone(Action<>(this, [this] {
            effect_Close->show();
            DelayAction(.2f, Action<>(this, &ImprovePowerManager::HidePanelSelf));
        }));
    }));
}
