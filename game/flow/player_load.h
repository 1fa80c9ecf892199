#pragma once
// The login screen, the first of the game. An account brings its saved game from the server; a guest plays on what this
// device keeps.
#include "engine/core/component.h"

class Label;

class PlayerLoad : public Component {
public:
    static inline Global<Ref<PlayerLoad>> Instance;
    static inline Global<bool> isUserLoad;  // an account is logged in: all slots are read from its downloaded archive

    void BtnOfLoad();      // with the account
    void BtnOfTourists();  // as a guest, if the player is sure
    void BtnOfSureTourists();
    void BtnOfCancelTourists();  // then with the account
    void Rgeme();                // starts the game anew

    void onCreated() override;
    DESCRIBED

private:
    ObjectRef waittingMask, touristsTip;
    Ref<Label> loadButtonTxet;
};
