#pragma once
// A fallen team stands up again at once, and its film follows when the fight is over. Closed on this phone.
#include "game/ui/base_panel.h"

class Label;

class AdsReliveManager : public BasePanel<AdsReliveManager> {
public:
    static Global<bool> IsPlayRelive;  // a film is owed
    static void PlayIfOffered();       // now it is time for it
    void BtnPlayVideoRelive();
    DESCRIBED

private:
    void _OnPanelShown() override;
    Ref<Label> PlayCountUI;
};
