#pragma once
// A film helps out who has too little gold or diamonds. Whoever asks a price passes the offer on:
//     items->UseItem(AllItems::金币, 500, buy, AdsEgySupManager::haveAward(-11, AdsEgySupManager::IsShowCoin), ...);
// It comes once while his page is open: a page that closes takes back its flag.
#include "game/ads_mail/film_gifts.h"

class AdsEgySupManager : public FilmGiftWindow {
public:
    static Global<bool> IsShowCoin, IsShowDia, IsShowHor;  // it has been offered
    // What to do when there is too little of a currency: -11 gold, -4 diamonds, -12 honour. None if there is no film.
    static Action<> haveAward(int supportType, bool isShow, Action<> onVideoSuccess = {});
    DESCRIBED

private:
    FilmGift gift() const override;
    void onTaken() override;
    void _OnPanelShown() override;
    Ref<Label> TypeCountUI;
    static Global<VideoPosEnum> SupportType;
    static Global<Action<>> OnVideoSuccess;
};
