#pragma once
// Windows whose goods are for who watches a film. Each only says which film, and what it brings.
#include "game/ads_mail/video_play_manager.h"
#include "game/core/goods_ids.h"
#include "game/ui/base_panel.h"
#include "game/ui/goods_info.h"

class Label;
class Tile;

struct FilmGift {
    VideoPosEnum film{};
    std::vector<GoodsInfo> goods;
};

class FilmGiftWindow : public AnyPanel {
public:
    virtual void BtnPlayVideo();
    DESCRIBED

protected:
    virtual FilmGift gift() const = 0;  // it stays the same while the window is shown
    virtual void onTaken() {}           // in the same write
    void _OnPanelShown() override;
    FilmGift offered;

private:
    void take();
    std::vector<Ref<Tile>> Gifts;
    Ref<Label> PlayCountUI;  // how many films are left today
};

// Once a day, when the player comes into town
class AdsMainManager : public FilmGiftWindow {
public:
    static bool isWanted();
    static void ClearData();
    void BtnPlayVideo() override;
    DESCRIBED

private:
    static constexpr const char* SAVE_PLAYED = "adsp";
    FilmGift gift() const override;
    void onTaken() override;
    static Global<std::vector<GoodsInfo>> rewardList;  // of this run
};

// What the pillar of light in town hides
class LightVariation : public FilmGiftWindow {
public:
    static int RanomHeroDebris();
    DESCRIBED

private:
    FilmGift gift() const override;
    void onTaken() override;
};

// Energy for who would buy some, and a light stone for who comes to the gate
ENUM(FreeADType, 体力, 光之石)
class WatchAdForRewardManager : public FilmGiftWindow {
public:
    // Opens the window if there is something: energy twice a day, a stone until it was taken.
    static bool Offer(FreeADType type);
    static void ClearData();
    DESCRIBED

private:
    FilmGift gift() const override;
    void onTaken() override;
    void _OnPanelShown() override;
    static Global<FreeADType> AdType;
    Ref<Label> Title, descript, ItemNum;
};

// Energy for who has too little for a fight. Closed on this phone.
class AdsEnergyManager : public FilmGiftWindow {
public:
    static void HelpOut();  // opens the window; without a film it only says what is missing
    DESCRIBED

private:
    FilmGift gift() const override;
    void onTaken() override;
};

// Beside the button that begins a film: only there on the copies of one store
class ShowVideoTips : public Component {
public:
    void onCreated() override;
    DESCRIBED
};
