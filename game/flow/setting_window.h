#pragma once
// Sound, graphics and control, the way out, and what concerns the account. The game stands still meanwhile.
#include "engine/screen/controls.h"
#include "game/ui/base_panel.h"

class SettingWindowManager : public BasePanel<SettingWindowManager> {
public:
    static Global<int> quality;
    static Global<Event<>> controlgamesound;  // the sound was switched

    void SoundControl(bool isOn);
    void MusicControl(bool isOn);
    void BtnOfChangeControl(bool beClick);
    void BtnOfSetQuality(int quality);

    void BtnOfContinue() { HidePanelSelf(); }
    void BtnOfExit();  // of the level, or back to the title
    void BtnOfGameArchive();
    void BtnOfMore();
    void BtnOfProtocol1();
    void BtnOfProtocol2();
    void BtnofKefu();  // customer service, which also closes the account

    DESCRIBED

protected:
    void _OnPanelShown() override;

private:
    void leave();
    void leaveLevel();

    Ref<Toggle> Sound, Music, BtnClickON, BtnJoystickON;
    std::vector<Ref<Toggle>> imageQuality;  // by quality
    ObjectRef BtnChangeControl, BtnSetQuality, BtnExitLevel, BtnExitGame, gameArchive, More;
};
