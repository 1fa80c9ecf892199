#pragma once
// The bar that stays over the hub's screens: gold, diamonds and energy, mail and settings.
#include "engine/screen/widget.h"

class ConsumeAndSettingManager : public Component {
public:
    static Global<Ref<ConsumeAndSettingManager>> Instance;

    void UpdateCoins();
    void UpdateDiamonds();
    void UpdateEnergy();
    void UpdateCountDown();
    void GetMailNum();
    void OpenMailRedPoint(bool yes);

    void BtnOfOpenMail();
    void BtnOfOpenSetting();
    void BtnOfReturn();
    void BtnOfBuyEnergy();
    void BtnOfMoreDiamonds();

    static std::string shortCount(int count, int from = 1000000);  // 100万, from a million on

    void onCreated() override;
    void onEnabled() override;
    void onFrame() override;
    DESCRIBED

private:
    void showCounts();
    Ref<Label> DiamondsText, CoinsText, EnergysText, CountDown;
    ObjectRef MailRedPoint;
};
