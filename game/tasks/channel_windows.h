#pragma once
// Small gifts of the publisher and of single stores: for showing one's real name, for starting the game from the store.
#include "engine/screen/controls.h"
#include "engine/screen/scroll.h"
#include "game/ui/base_panel.h"
#include "game/ui/goods_info.h"

class Tile;

class RealNamePanel : public BasePanel<RealNamePanel> {
public:
    static bool isWanted();  // the gift wasn't taken yet
    void OnButtonClickGetAward();
    void GetAward();
    DESCRIBED

private:
    void _OnPanelShown() override;
    void showGifts(bool adult);
    std::vector<Ref<Tile>> Gifts;
    ObjectRef describePanel, awardPanel;
    Ref<Label> Text;
    bool isAdult = true, isAsking = false;
};

// Each day, for who starts the game from the game centre of the phone's maker
class TamuActivity_Window : public BasePanel<TamuActivity_Window> {
public:
    static constexpr const char* TAMU_ACTIVITY = "TamuActi";
    static void ClearData();
    void BtnOfGetReward(int id);
    void BtnOfLaunchTamuPlatformBridge();
    void onFocus(bool focused) override;
    DESCRIBED

private:
    static std::vector<bool> taken();
    void _OnPanelShown() override { refresh(); }
    void refresh();
    std::vector<ObjectRef> Rows;
    ObjectRef LauchBtn, TipsObj;
};

// Gift codes of one store, and the way to its game centre
class SignTervWindow : public BasePanel<SignTervWindow> {
public:
    void BtnOfSlider(bool right);  // to the next card of the strip
    void BtnOfUseCdKey();
    void GoToTervSignIn();
    DESCRIBED

private:
    void _OnPanelHidden() override { isSendCDKeyData = false; }
    Ref<InputField> inputField;
    Ref<ScrollArea> scrollRect;
    bool isSendCDKeyData = false;
};

// Customer service: where help is, and the wish to close the account
class Kefu_Window : public BasePanel<Kefu_Window> {
public:
    void OpenKefu();
    void OpenRestAccount();
    DESCRIBED

private:
    void _OnPanelShown() override;
    void closeAccount();
    ObjectRef Help;
};

// Leads to the medal season
class RongzhenchenGiftWindow : public BasePanel<RongzhenchenGiftWindow> {
public:
    static bool isWanted();  // once a season
    void Goto();
    DESCRIBED

private:
    void _OnPanelShown() override;
    std::vector<Ref<Tile>> Gifts;
};
