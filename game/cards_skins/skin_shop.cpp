/*
 * Opens the skin shop on the wanted tab and keeps the dots on its tabs. OnShow leaves a tab in
 * nextTab, and showing the panel takes it and puts Skins back, so that a later plain opening
 * begins with the skins. The dots come from hasGift, which asks the parts that own the offers.
 */
#include "game/cards_skins/skin_shop.h"

#include "game/ads_mail/ads_egy_sup_manager.h"
#include "game/cards_skins/skin_draw.h"
#include "game/cards_skins/skin_month_card.h"
#include "game/cards_skins/skin_offers.h"
#include "game/core/panel_name.h"
#include "game/core/player_prefs.h"
#include "game/ui/tab_pages.h"

Global<int> SkinShopManager::nextTab;
const PanelName SkinShopManager::kPanel = PanelName::SkinShopPanel;
DESCRIBE_TYPE(SkinShopManager, fields(Pages))

static constexpr const char* kWasHere = "snst";

bool SkinShopManager::hasGift(int tab) {
    switch (tab) {
        case Fragments: return SkinOffers::isCanRefresh();
        case Draw: return SkinDraw::draw.isFree() && SkinDraw::draw.remainNum();
        case MonthCard: return SkinMonthCard::canBegin() || SkinMonthCard::canPick();
        default: return false;
    }
}
// Narrower than hasGift: a waiting discount draw or a month card that could begin does not count
// here.
bool SkinShopManager::CanShowRedpoint() {
    return !MPlayerPrefs::GetInt(kWasHere) || hasGift(Draw) || SkinMonthCard::canPick();
}

void SkinShopManager::_OnPanelCreated() { MPlayerPrefs::SetInt(kWasHere, 1); }
void SkinShopManager::_OnPanelShown() { SelectGift(std::exchange(nextTab.get(), int(Skins))); }
void SkinShopManager::_OnPanelHidden() { AdsEgySupManager::IsShowDia = false; }
void SkinShopManager::SelectGift(int tab) { Pages->choose(tab); }
void SkinShopManager::onFrame() {
    for (int tab : {Fragments, Draw, MonthCard}) Pages->markDot(tab, hasGift(tab));
}
