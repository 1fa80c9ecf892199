#pragma once
// The end of a fight that was won. It tells what the victory has brought: the stars, who has grown, the chest, the
// prizes. A tap goes on to the next page. All of it is the player's already (victories.h).
#include "engine/screen/controls.h"
#include "game/stages/victories.h"
#include "game/ui/base_panel.h"

class GoodsTip;
class PrizeUI;
class Tile;

class SuccessManager : public BasePanel<SuccessManager> {
public:
    static constexpr const char* FristSuccess = "FS";  // the first win of a stage has given its prize
    static constexpr const char* Untold = "untold";    // what is said when it is won, until he has heard it

    void BtnExit();
    void BtnContinue();
    void BtnOfPlayVideo();
    void CallHero();
    void Skip();  // to the next page
    DESCRIBED

private:
    void _OnPanelShown() override;
    void _OnPanelHidden() override;

    void tell();
    Routine pages();
    Routine waitFor(float seconds);
    Routine showMoment();
    Routine showStars();
    void showGrowth();
    void growBar(Ref<Box> bar, Ref<Label> text, const Growth& growth, Ref<Label> percent = {});
    void ShowPirce();
    void ShowGetHeroFragemt();
    void offerMore();
    void showOffer(bool isOffered);
    const Victory& won() const { return *fight.victory; }
    bool foundHero() const;  // his fragments were the prize of the first win

    Play fight;
    Shared<HeroData> CallRole;
    bool isSkipped = false;

    ObjectRef First, Second, BoxPage, Prizes, Chest, Plot, Money, FragmentCard, FragmentTimes;
    std::vector<ObjectRef> SuccessStars, Heroes;
    Ref<Label> Title, MoneyNum, timePrice, playerLevelText, LeaveFragmentCount, FragmentOwned, FragmentName;
    Ref<Box> playerLevelSldier, FragmentBar;
    Ref<Tile> FragmentHero;
    Ref<Button> BtnCallHero;
    std::vector<Ref<PrizeUI>> PrizeUIList;
    Ref<GoodsTip> Tip;
    ObjectRef WaysOn, FilmOffer;
};
