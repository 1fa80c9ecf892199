#pragma once
// The two sign-ins: seven gifts on the first seven days on which the player comes for them, and up to 21 a month.
#include "engine/screen/controls.h"
#include "game/tasks/welfare_page.h"
#include "game/ui/base_panel.h"

class Tile;

class SignInSevenDay : public WelfarePage {
public:
    static bool HaveRemainSignInAward();
    static bool CheckCanGetAward();
    void BtnGet();
    DESCRIBED

private:
    void refresh() override;
    std::vector<ObjectRef> DayInfo;
    Ref<Button> Get;
    Ref<Label> btnGetTxt;
};

class SignInTwentyOneDay : public WelfarePage {
public:
    static constexpr int MaxDay = 21;
    static bool CheakCanGetAward();
    void BtnOfGetAward();
    void GetDouble();
    DESCRIBED

private:
    void refresh() override;
    void take();
    void tellOfDouble();  // the day is taken when he has heard it
    std::vector<ObjectRef> signItemList;
    Ref<Button> Get, Double;
    Ref<Label> btnText, SignedDays;
    ObjectRef signMax;
};

// The seven gifts as older games gave them, with a count of its own: who has had them gets them once more. Only the
// developers' page "Old pages" leads here.
class SignInSevenDayManager : public BasePanel<SignInSevenDayManager> {
public:
    static constexpr const char *SaveSignInKey = "SaveSignInKey", *SaveSignInGetDateKey = "SaveSignInGetDateKey";
    void BtnGet();
    DESCRIBED

private:
    static int taken();  // the last day whose gift he has; -1: none
    static bool canGet();
    void _OnPanelShown() override { refresh(); }
    void refresh();
    std::vector<ObjectRef> DayInfo;
    Ref<Button> Get;
};

// Both of them, when the player first comes to the hub on a day
class SignInAwardManager : public BasePanel<SignInAwardManager> {
public:
    static bool isWanted();
    void BtnOfSwapPanel(int id);
    DESCRIBED

private:
    void _OnPanelShown() override;
    void SetRedPoint() override;
    ObjectRef Month, Seven;
    Ref<Toggle> MonthTab, SevenTab;
};
