#include "game/flow/player_load.h"

#include "engine/screen/widget.h"

DESCRIBE_TYPE(PlayerLoad, fields(waittingMask, touristsTip, loadButtonTxet),
              calls(BtnOfLoad, BtnOfTourists, BtnOfSureTourists, BtnOfCancelTourists, Rgeme))

void PlayerLoad::onCreated() { Instance = Ref<PlayerLoad>(this); }
void PlayerLoad::BtnOfLoad() {}
void PlayerLoad::BtnOfTourists() {}
void PlayerLoad::BtnOfSureTourists() {}
void PlayerLoad::BtnOfCancelTourists() {}
void PlayerLoad::Rgeme() {}
