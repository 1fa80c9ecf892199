#pragma once
// The login screen, the first of the game. An account brings its saved game from the server; a guest plays on what this
// device keeps. Each has a settings file of its own.
#include "engine/core/component.h"
#include "engine/core/shared.h"

class Label;
class SceneLoad;
struct SDKAccount;

class PlayerLoad : public Component {
public:
    static Global<Ref<PlayerLoad>> Instance;
    static Global<bool> isUserLoad;  // an account is logged in: all slots are read from its downloaded archive
    static bool isAsked;  // also who has been here says who he is; it outlives the game that was ended to ask him

    void BtnOfLoad();      // with the account
    void BtnOfTourists();  // as a guest, if the player is sure or was one here
    void BtnOfSureTourists();
    void BtnOfCancelTourists();  // then with the account
    void Rgeme();                // starts the game anew, if the server doesn't answer
    void Fail();                 // the archive didn't come: nobody is logged in, and the player can try again

    static void Test(const std::string& jsonData);  // for developers: its entries go into the settings

    void onCreated() override;
    void onFrame() override;
    DESCRIBED

private:
    void comeBack();  // whoever played last
    void enterWithAccount(const Shared<SDKAccount>& account);
    void enterAsGuest(const Shared<SDKAccount>& account);
    void readMarker(const std::string& reply);
    void enterDownloaded();
    void leave();
    bool openSave(const std::string& file);
    void wait(const char* forWhat);
    void giveUp(const std::string& why);

    ObjectRef waittingMask, touristsTip, problem;
    Ref<Label> loadButtonTxet, waitingFor;
    std::shared_ptr<SceneLoad> async;
    std::string accountSave;  // its file
};
