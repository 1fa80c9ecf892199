/*
 * Shows the worn cards and the bag on two tabs and sends presses on to the card window or the
 * sale. Choosing a tab ends in ChangeCardPanel, which resets the page and calls refresh to draw it
 * from the shared card lists. While equipmentCardPos holds a slot, the bag serves to fill that
 * slot; once it is filled, refresh goes back to the first tab.
 */
#include "game/cards_skins/card_management.h"

#include "engine/base/lists.h"
#include "engine/screen/controls.h"
#include "game/cards_skins/card_data_manager.h"
#include "game/cards_skins/card_growth_panels.h"
#include "game/cards_skins/card_sale.h"
#include "game/cards_skins/card_windows.h"
#include "game/core/panel_name.h"
#include "game/ui/tile.h"
#include "game/ui/tile_list.h"
#include "game/ui/ui_manager.h"

DESCRIBE_TYPE(ScienceTechnologyManager,
              fields(Tabs, cardDataList, cardItemPanel, cardBackPanel, Choosing, Nobody, backCardList, Sale,
                     havedCardNum),
              calls(ShowTab, BtnOfShowCard, refresh))

constexpr int kEquipped = 0, kBag = 1;  // tabs
constexpr int kNoPlace = CardInfoManager::kNoPlace;

void ScienceTechnologyManager::_OnPanelCreated() {
    whenChosen(Tabs, {this, &ScienceTechnologyManager::ChangeCardPanel});
}
void ScienceTechnologyManager::_OnPanelShown() {
    UIManagerBase::Instances()->DeletePanel(PanelName::CardLevelUpPanel);
    // The flag is read and cleared in one step, so the bag comes back only once; _OnPanelHidden
    // sets it again if the bag was open.
    ShowTab(std::exchange(LevelUpResultWindowManager::IsFromCardBack.get(), false) ? kBag : kEquipped);
}
void ScienceTechnologyManager::_OnPanelHidden() {
    LevelUpResultWindowManager::IsFromCardBack = Tabs[kBag]->isOn();
    Sale->stop();
}

void ScienceTechnologyManager::ShowTab(int tab) {
    // A toggle that is on already would bring no change to listen to, so the page is laid out
    // directly.
    if (Tabs[size_t(tab)]->isOn()) ChangeCardPanel(tab);
    else Tabs[size_t(tab)]->set(true);
}
void ScienceTechnologyManager::ChangeCardPanel(int tab) {
    Sale->stop();
    equipmentCardPos = kNoPlace;
    cardItemPanel->setActive(tab == kEquipped);
    cardBackPanel->setActive(tab == kBag);
    havedCardNum->object()->setActive(tab == kBag);
    backCardList->jumpTo(0);
    refresh();
}

void ScienceTechnologyManager::refresh() {
    auto& worn = cards()->CardEquipList;
    auto& bag = cards()->CardList;
    // This doesn't go round in circles: ShowTab leads to ChangeCardPanel, which sets
    // equipmentCardPos to kNoPlace before it calls refresh again.
    if (equipmentCardPos != kNoPlace && worn[size_t(equipmentCardPos)]) return ShowTab(kEquipped);
    for (size_t i = 0; i < worn.size(); i++)
        if (auto tile = fillPlace(cardDataList[i], bool(worn[i]))) tile->showCard(*worn[i]);
    Choosing->setActive(equipmentCardPos != kNoPlace && !bag.empty() && !Sale->isOn());
    Nobody->setActive(bag.empty());
    havedCardNum->text = fillIn("共 {0} 张", bag.size());
    backCardList->show(int(bag.size()), {this, &ScienceTechnologyManager::draw},
                       {this, &ScienceTechnologyManager::BtnOfCreatData});
}
void ScienceTechnologyManager::draw(int index, Ref<Tile> tile) {
    auto& card = cards()->CardList[size_t(index)];
    tile->showCard(*card);
    tile->choose(contains(cards()->CardSellList, card));
}

void ScienceTechnologyManager::BtnOfShowCard(int slot) {
    if (cards()->CardEquipList.at(size_t(slot)))
        return ShowPanel<CardInfoManager>(slot, Action<>(this, &ScienceTechnologyManager::refresh));
    ShowTab(kBag);
    // Must come after ShowTab, which resets the slot through ChangeCardPanel; the second refresh
    // then shows Choosing.
    equipmentCardPos = slot;
    refresh();
}
void ScienceTechnologyManager::BtnOfCreatData(int position) {
    auto card = cards()->CardList.at(size_t(position));
    if (Sale->isOn()) return Sale->choose(card);
    ShowPanel<CardInfoManager>(equipmentCardPos, Action<>(this, &ScienceTechnologyManager::refresh), card);
}
