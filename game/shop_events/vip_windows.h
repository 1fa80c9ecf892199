#pragma once
// The VIP levels on the screen: what each brings, with its free award and its gift; offers where a privilege is
// missing; and the moment in which a level is reached.
#include "engine/screen/controls.h"
#include "game/shop_events/vip_awards.h"
#include "game/ui/base_panel.h"

class PriceButton;
class Tile;
struct VipInfo;

// How far it is to a level. The element `VipHead` has all of it.
class VipHead : public Component {
public:
    void show(int vipLevel);
    DESCRIBED

private:
    Ref<Label> currLevelTxt, upgradeTipTxt;
    Ref<Box> vipExpSlider;
};

class VipPrivilegeShow : public BasePanel<VipPrivilegeShow>, public VipAwards {
public:
    static Global<int> defaultLevel;  // the page to open on; -1: that of the player's level
    static const PanelName kPanel;
    static void OnShow(int level) { defaultLevel = level; }

    void BtnOfPage(int step);
    void BtnOfGetFreeAward();
    void BtnOfBuyGift();
    void BtnOfCharge();
    void SetRedPoint() override { showPage(); }
    DESCRIBED

private:
    void _OnPanelShown() override;
    void showPage();
    void showButtons();
    const VipInfo& level() const;
    void show(const Given& given);

    int vipLevel = 0;  // the page; 0 shows what the first level would bring
    Ref<VipHead> LevelWay;
    Ref<Label> NewPrivilege, OldPrivilege, PrivilegeTitle, FreeTitle, FreeValue, GiftTitle, GiftValue, GiftDiscount;
    ObjectRef OldPrivilegeTitle, GetFree, GotFreeMark, FreeMask, GotGiftMark, GiftMask, Previous, NextLevel;
    Ref<PriceButton> BuyGift;
    std::vector<Ref<Tile>> FreeItems, GiftItems;
};

// Diamonds for who misses a privilege, once, and the way to it. The game stands still meanwhile.
class VipOffer : public AnyPanel {
public:
    void BtnOfTake();
    void BtnOfPrivileges();
    DESCRIBED

protected:
    VipOffer(int vipLevel, int buyDiamondCount) : vipLevel(vipLevel), buyDiamondCount(buyDiamondCount) {}

private:
    void _OnPanelCreated() override;
    void _OnPanelShown() override;
    std::string pack() const;
    bool isNext() const;  // the offers come one level after the other

    static constexpr int kFirstOffer = 2;
    const int vipLevel, buyDiamondCount;
    Ref<VipHead> LevelWay;
    std::vector<Ref<Tile>> awardImg;
    Ref<Label> Diamonds;
    ObjectRef buyVIPButton, TooLow, Taken, Privileges;
};
class VipTowPanel : public VipOffer {
public:
    VipTowPanel() : VipOffer(2, 1408) {}
    DESCRIBED
};
class VipThreePanel : public VipOffer {
public:
    VipThreePanel() : VipOffer(3, 2688) {}
    DESCRIBED
};

// Tells that from the second level on each day's sign-in counts twice.
class VIP2TipWindow : public BasePanel<VIP2TipWindow> {
public:
    static Global<Action<>> action;  // taking it as it is
    static const PanelName kPanel;
    static void OnShow(Action<> confirmed) { action = confirmed; }
    void BtnOfSure();
    void BtnOfVip();
    DESCRIBED
};
