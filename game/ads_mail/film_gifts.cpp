#include "game/ads_mail/film_gifts.h"

#include "engine/base/random.h"
#include "engine/base/text.h"
#include "engine/screen/widget.h"
#include "game/core/panel_name.h"
#include "game/core/player_prefs.h"
#include "game/core/reset_table.h"
#include "game/core/save_entries.h"
#include "game/flow/main_panel.h"
#include "game/items/goods_grants.h"
#include "game/ui/tile.h"
#include "game/ui/tips_window.h"
#include "game/ui/ui_manager.h"

Global<std::vector<GoodsInfo>> AdsMainManager::rewardList;
Global<FreeADType> WatchAdForRewardManager::AdType;
DESCRIBE_TYPE(FilmGiftWindow, fields(Gifts), optional(PlayCountUI), calls(BtnPlayVideo))
DESCRIBE_TYPE(AdsMainManager)
DESCRIBE_TYPE(LightVariation)
DESCRIBE_TYPE(WatchAdForRewardManager, fields(Title, descript, ItemNum))
DESCRIBE_TYPE(AdsEnergyManager)
DESCRIBE_TYPE(ShowVideoTips)

static GoodsInfo oneOf(const std::vector<GoodsInfo>& goods) { return Random::of(goods); }
static GoodsInfo anyBox() { return oneOf({{4002, 1, 1}, {4005, 1, 1}, {4008, 1, 1}}); }

// ---- All of them --------------------------------------------------------------------------------------------------

void FilmGiftWindow::_OnPanelShown() {
    offered = gift();
    Tile::showRow(Gifts, offered.goods);
    if (PlayCountUI) PlayCountUI->text = VideoPlayManager::remainText(offered.film);
}

void FilmGiftWindow::BtnPlayVideo() {
    VideoPlayManager::PlayVideo(offered.film, Action<>(this, &FilmGiftWindow::take));
}

void FilmGiftWindow::take() {
    for (auto& goods : offered.goods) GoodsGrants::AddAllData(goods.Type, goods.Num, OUTPUTTYPE::看视频);
    onTaken();
    GoodsGrants::SetGetWindowUI(offered.goods);
    HidePanelSelf();
}

// ---- On the way into town -----------------------------------------------------------------------------------------

static const AtReset openingFilm("AdsMainManager::ClearData", AdsMainManager::ClearData);

bool AdsMainManager::isWanted() {
    return !MPlayerPrefs::GetInt(SAVE_PLAYED) && VideoPlayManager::isOfferedInTown(VideoPosEnum::开场视频);
}
void AdsMainManager::ClearData() { MPlayerPrefs::SetInt(SAVE_PLAYED, 0); }

void AdsMainManager::BtnPlayVideo() {
    if (VideoPlayManager::isOffered(offered.film)) FilmGiftWindow::BtnPlayVideo();
    else sayTip("已观看完当天所有视频");
}

FilmGift AdsMainManager::gift() const {
    if (rewardList->empty()) rewardList = std::vector{anyBox(), oneOf({{1, 15, 1}, {2, 8000, 1}}), {200, 3, 1}};
    return {VideoPosEnum::开场视频, rewardList};
}
void AdsMainManager::onTaken() { MPlayerPrefs::SetInt(SAVE_PLAYED, 1); }

// ---- The pillar of light ------------------------------------------------------------------------------------------

int LightVariation::RanomHeroDebris() {
    static const std::vector<int> fragments{2001, 2002, 2003, 2004, 2005, 2007, 2008, 2009, 2010, 2011, 2012,
                                            2013, 2015, 2016, 2017, 2019, 2020, 2021, 2022, 2023, 2024};
    return Random::of(fragments);
}
FilmGift LightVariation::gift() const {
    return {VideoPosEnum::光柱变异, {anyBox(), oneOf({{1, 10, 1}, {2, 8000, 1}}), {RanomHeroDebris(), 3, 1}}};
}
void LightVariation::onTaken() {
    if (auto hub = MainPanelManager::Instance()) hub->OnLightVariationDisappera();
}

// ---- Energy and light stones --------------------------------------------------------------------------------------

namespace {
struct FreeFilm {
    FilmGift gift;
    const char *title, *item, *text;
};
const FreeFilm& freeFilm(FreeADType type) {
    static const FreeFilm energy{{VideoPosEnum::免费体力, {{9, 1, 1}}},
                                 "免费体力回复",
                                 "低级体力回复器X1",
                                 "观看赞助视频免费获得一个低级体力回复器"},
        stone{{VideoPosEnum::免费光之石, {{22, 1, 1}}}, "免费光之石", "光之石X1", "观看赞助视频免费获得一个光之石"};
    return type == FreeADType::体力 ? energy : stone;
}

// Today: how often the window with energy has opened, and whether the stone was taken
struct FreeFilmsToday {
    static constexpr const char* FreeADKey = "watchfreead";
    int energy = 0, stones = 0;
    FreeFilmsToday() {
        SavedValues saved(FreeADKey, MPlayerPrefs::GetString(FreeADKey), ",", 2);
        energy = saved.number(0);
        stones = saved.number(1);
    }
    void save() const { MPlayerPrefs::SetString(FreeADKey, textOf(energy) + "," + textOf(stones)); }
};
const AtReset freeFilms("FreeAdRewardDataManager::ClearData", WatchAdForRewardManager::ClearData);
}

void WatchAdForRewardManager::ClearData() { MPlayerPrefs::DeleteKey(FreeFilmsToday::FreeADKey); }

bool WatchAdForRewardManager::Offer(FreeADType type) {
    constexpr int kEnergyOffers = 2;
    FreeFilmsToday today;
    const bool isEnergy = type == FreeADType::体力;
    if (isEnergy ? today.energy >= kEnergyOffers : today.stones > 0) return false;
    if (!VideoPlayManager::isOffered(freeFilm(type).gift.film)) return false;
    AdType = type;
    UIManagerBase::Instances()->OpenPanel(PanelName::WatchADForReward_Window);
    if (!isEnergy) return true;
    today.energy++;
    today.save();
    return true;
}

FilmGift WatchAdForRewardManager::gift() const { return freeFilm(AdType).gift; }
void WatchAdForRewardManager::_OnPanelShown() {
    FilmGiftWindow::_OnPanelShown();
    const FreeFilm& film = freeFilm(AdType);
    Title->text = film.title;
    ItemNum->text = film.item;
    descript->text = film.text;
}
void WatchAdForRewardManager::onTaken() {
    if (AdType != FreeADType::光之石) return;
    FreeFilmsToday today;
    today.stones = 1;
    today.save();
}

// ---- Energy for a fight -------------------------------------------------------------------------------------------

void AdsEnergyManager::HelpOut() {
    if (!VideoPlayManager::isOffered(VideoPosEnum::体力补充)) return sayTip("体力不足");
    UIManagerBase::Instances()->OpenPanel(PanelName::AdsEnergy_Window);
}
FilmGift AdsEnergyManager::gift() const { return {VideoPosEnum::体力补充, {{3, 30, 1}}}; }
void AdsEnergyManager::onTaken() { sayTip("观看视频成功，并获取体力补充"); }

// ---- On one store's copies ----------------------------------------------------------------------------------------

void ShowVideoTips::onCreated() { object()->setActive(VideoPlayManager::isSpecialChannel()); }
