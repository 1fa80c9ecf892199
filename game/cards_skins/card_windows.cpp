#include "game/cards_skins/card_windows.h"

#include "game/cards_skins/card_data_manager.h"
#include "game/cards_skins/card_panels.h"
#include "game/cards_skins/card_sale.h"
#include "game/cards_skins/card_view.h"
#include "game/core/panel_name.h"
#include "game/heroes/fight_team.h"
#include "game/ui/text_format.h"
#include "game/ui/tile.h"
#include "game/ui/tips_window.h"

Global<int> CardInfoManager::cardIndex;
Global<Shared<CardData>> CardInfoManager::inBag;
Global<Action<>> CardInfoManager::onHide;
Global<Shared<CardData>> ReplaceCardWindowManager::from;
Global<Shared<CardData>> ReplaceCardWindowManager::to;
Global<Action<>> ReplaceCardWindowManager::action;
Global<Shared<CardData>> CardSellWindowManager::card;
const PanelName CardInfoManager::kPanel = PanelName::CardInfoPanel_Window;
DESCRIBE_TYPE(CardInfoManager, fields(Shown, levelUpButtonContent, Remove, Equip),
              calls(ClickBtnLevelUp, RemoveCard, EquipCard))
const PanelName ReplaceCardWindowManager::kPanel = PanelName::ReplaceCard_Window;
DESCRIBE_TYPE(ReplaceCardWindowManager, fields(There, Comes), calls(ClickBtnSure))
DESCRIBE_TYPE(CardEffectWindowManager, fields(Totals, Nobody))
DESCRIBE_TYPE(CardSellWindowManager, fields(Face, cardPrice), calls(ClickBtnSureSell))

static Shared<CardData> anyCard() { return CardDataManager::CreateCard(3001, 1, false); }
static Shared<CardData> cardAt(int slot) { return CardDataManager::Instance()->CardEquipList.at(size_t(slot)); }

// ---- A card -------------------------------------------------------------------------------------------------------

static Shared<CardData> shownCard() {
    auto free = CardInfoManager::inBag.get();
    return free ? free : cardAt(CardInfoManager::cardIndex);
}
void CardInfoManager::_OnPanelShown() {
    auto card = shownCard();
    Shown->show(card ? *card : *anyCard());
    levelUpButtonContent->text = growthOfCard(card ? *card : *anyCard());
    Remove->setActive(!inBag.get());
    Equip->setActive(bool(inBag.get()));
}
void CardInfoManager::ClickBtnLevelUp() {
    auto card = shownCard();
    HidePanelSelf();
    if (card) growCard(*this, card, onHide);
}
void CardInfoManager::RemoveCard() {
    CardDataManager::Instance()->DemountCard(cardIndex);
    HidePanelSelf();
}
void CardInfoManager::EquipCard() {
    HidePanelSelf();
    if (cardIndex == kNoPlace) choosePlaceFor(*this, inBag);
    else equipCard(*this, inBag, cardIndex, onHide);
}

// ---- One for another ----------------------------------------------------------------------------------------------

void ReplaceCardWindowManager::_OnPanelShown() {
    if (!from.get() || !to.get()) OnShow(anyCard(), anyCard(), {});
    There->show(*from.get());
    Comes->show(*to.get());
}
void ReplaceCardWindowManager::ClickBtnSure() {
    HidePanelSelf();
    action.get()();
}

// ---- What all give ------------------------------------------------------------------------------------------------

void CardEffectWindowManager::_OnPanelShown() {
    static constexpr std::array kShown{
        &FightAttribute::Attack,         &FightAttribute::CritChance,   &FightAttribute::CritDamage,
        &FightAttribute::IgnoreDefense,  &FightAttribute::HP,           &FightAttribute::Dodge,
        &FightAttribute::PhysicsDefense, &FightAttribute::MagicDefense, &FightAttribute::ColdDown};
    FightAttribute all = CardDataManager::Instance()->getCardAttribute();
    for (size_t i = 0; i < Totals.size(); i++) {
        Totals[i]->setActive(all.*kShown.at(i) != 0);
        Totals[i]->child("Value")->get<Label>()->text = textOf(all.*kShown[i]) + "%";
    }
    Nobody->setActive(std::ranges::none_of(Totals, [](auto& row) { return row->shown(); }));
}

// ---- The sale of one ----------------------------------------------------------------------------------------------

void CardSellWindowManager::_OnPanelShown() {
    if (!card.get()) card = anyCard();
    Face->showCard(*card.get());
    cardPrice->text = withCommas(CardDataManager::getCardSellPrice(*card.get()));
}
void CardSellWindowManager::ClickBtnSureSell() {
    HidePanelSelf();
    sellAfterAsking({card}, {this, [this, sold = card.get()] {
                                 CardDataManager::Instance()->SellCard(sold);
                                 ShowPanel(PanelName::ScienceTechnologyPanel);
                                 sayTip("出售卡片成功");
                             }});
}
