/*
 * Runs the page of the five places and the list of the bag, and holds the functions that grow or
 * equip a card on behalf of a panel. Equipping takes two steps: choosePlaceFor keeps the card in
 * beSelectCardToEquip and sets inEquipSate, and the next press on a place reaches equipCard
 * through equip. The list panel remembers a position in the bag, which refresh clamps to the
 * present number of cards. While its sale is on, presses choose cards to sell, and equipping and
 * growing are refused.
 */
#include "game/cards_skins/card_panels.h"

#include "engine/base/lists.h"
#include "engine/base/text.h"
#include "game/ads_mail/krnsdk.h"
#include "game/cards_skins/card_data_manager.h"
#include "game/cards_skins/card_growth_panels.h"
#include "game/cards_skins/card_sale.h"
#include "game/cards_skins/card_view.h"
#include "game/cards_skins/card_windows.h"
#include "game/core/panel_name.h"
#include "game/heroes/fight_team.h"
#include "game/ui/audio_manager.h"
#include "game/ui/button_effects.h"
#include "game/ui/text_format.h"
#include "game/ui/tile.h"
#include "game/ui/tile_list.h"
#include "game/ui/tips_window.h"
#include "game/ui/ui_manager.h"

Global<bool> CardMainPanel::inEquipSate;
Global<Shared<CardData>> CardListPanel::beSelectCardToEquip;
DESCRIBE_TYPE(CardMainPanel, fields(cardObject, Totals, Hint, Nobody),
              calls(BtnOfShowCardInfo, BtnTOCardListPanel, BtnOfGet))
DESCRIBE_TYPE(CardListPanel, fields(Cards, Shown, Sale, levelUpButtonText, Count, Nobody, Aside, Buttons),
              calls(refresh, BtnOfSelectCard, BtnOfEquip, BtnOfUpgrade))

const char* growthOfCard(const CardData& card) {
    // The limits must match those in growCard, or the button names another way than it opens: 6
    // resets, 5 breaks, 1 to 4 rise by stars.
    return card.Quality >= 6 ? "属性重置" : card.Quality == 5 ? "突破" : "升级";
}
void growCard(AnyPanel& from, const Shared<CardData>& card, Action<> then) {
    if (card->Quality >= 6) return from.ShowPanel<CardRemould_Window>(card, then);
    if (card->Quality == 5) return from.ShowPanel<CardBreak>(card, then);
    // The star window's OnShow takes no callback, so then is used only for the break and the
    // reset.
    from.ShowPanel<CardLevelUpmanager>(card);
}

// ---- The five places ----------------------------------------------------------------------------------------------

void CardMainPanel::_OnPanelShown() {
    constexpr int kAdvertisement = 14;
    for (PanelName within : {PanelName::CardLevelUpPanel, PanelName::CardListPanel, PanelName::CardManagePanel})
        UIManagerBase::Instances()->DeletePanel(within);  // going back doesn't lead into the album again
    LevelUpResultWindowManager::IsFromCardBack = false;   // the card management begins with the five, too
    RefreshEquipCard();
    KRNSDK::ShowAdAndVideo(kAdvertisement);
}

void CardMainPanel::RefreshEquipCard() {
    auto& worn = cards()->CardEquipList;
    for (size_t i = 0; i < cardObject.size(); i++) {
        cardObject[i]->child("Arrows")->setActive(inEquipSate);
        if (auto tile = fillPlace(cardObject[i], bool(worn[i]))) tile->showCard(*worn[i]);
    }
    Hint->setActive(inEquipSate);
    GetCardNature();
}

// In the order of the facts on the page; what isn't there isn't shown.
static constexpr std::array kGivenByCards{&FightAttribute::Attack,         &FightAttribute::HP,
                                          &FightAttribute::PhysicsDefense, &FightAttribute::MagicDefense,
                                          &FightAttribute::Dodge,          &FightAttribute::CritChance,
                                          &FightAttribute::CritDamage,     &FightAttribute::IgnoreDefense,
                                          &FightAttribute::ColdDown,       &FightAttribute::AntiPd,
                                          &FightAttribute::AntiMd,         &FightAttribute::HitRate,
                                          &FightAttribute::AntiCri,        &FightAttribute::AntiIgoD,
                                          &FightAttribute::AntiCriDmg};

void CardMainPanel::GetCardNature() {
    FightAttribute all = cards()->getCardAttribute();
    bool isAny = false;
    // Totals must follow the order of kGivenByCards, and at() throws if the page has more than its
    // fifteen entries. A value of 3.5 reads +3.50%, and a zero hides its row.
    for (size_t i = 0; i < Totals.size(); i++) {
        const float value = all.*kGivenByCards.at(i);
        Totals[i]->setActive(value != 0);
        Totals[i]->child("Value")->get<Label>()->text = "+" + fixedText(value, 2) + "%";
        isAny |= value != 0;
    }
    Nobody->setActive(!isAny);
}

void CardMainPanel::BtnOfShowCardInfo(int slot) {
    // The flag is cleared before equip runs, so one press equips at most one card, and the redraw
    // in equip already hides the arrows.
    if (std::exchange(inEquipSate.get(), false)) return equip(slot);
    if (!cards()->CardEquipList.at(size_t(slot))) return ShowPanel(PanelName::CardListPanel);
    ShowPanel<CardInfoManager>(slot, Action<>(this, &CardMainPanel::RefreshEquipCard));
}

void CardMainPanel::equip(int slot) {
    RefreshEquipCard();
    auto card = CardListPanel::beSelectCardToEquip.get();
    if (!card) return sayTip("请先选择卡牌!");
    equipCard(*this, card, slot, {this, &CardMainPanel::RefreshEquipCard});
}
void equipCard(AnyPanel& from, const Shared<CardData>& card, int slot, Action<> then) {
    auto& places = cards()->CardEquipList;
    auto there = places.at(size_t(slot));
    // The card in the target place is left out, because it goes away: a card may replace one of
    // its own name there, but not join one in another place.
    const bool isTwin =
        std::ranges::any_of(places, [&](auto& one) { return one && one != there && one->name == card->name; });
    // The card is put in before then runs, so that the caller redraws the new state. For a free
    // place this runs at once; otherwise it is handed to the replace window together with both
    // cards.
    Action<> put(&from, [card, slot, then] {
        cards()->InlayCard(card, slot);
        AudioManager::Instance()->PlayButton("equip");
        then();
        FightTeam::Instance()->ShowPower();
    });
    if (isTwin) return sayTip("已经有同类型卡牌，不能装备!");
    if (!there) return put();
    from.ShowPanel<ReplaceCardWindowManager>(there, card, put);
}

void CardMainPanel::BtnTOCardListPanel() { ShowPanel(PanelName::CardListPanel); }
void CardMainPanel::BtnOfGet() { InterfaceJump(PanelName::WPrisonPanel); }

// ---- The bag ------------------------------------------------------------------------------------------------------

void CardListPanel::_OnPanelShown() { refresh(); }
void CardListPanel::_OnPanelHidden() { Sale->stop(); }

Shared<CardData> CardListPanel::chosen() const {
    auto& bag = cards()->CardList;
    // Null for an empty bag, as position 0 is then past the end.
    return currentSelectPos < int(bag.size()) ? bag[size_t(currentSelectPos)] : nullptr;
}

void CardListPanel::refresh() {
    auto& bag = cards()->CardList;
    // With the last of eight cards chosen and three sold, 7 becomes 4, the last of five. An empty
    // bag gives 0.
    currentSelectPos = std::clamp(currentSelectPos, 0, std::max(int(bag.size()) - 1, 0));
    auto card = chosen();
    Nobody->setActive(!card);
    for (ObjectRef part : {Cards->object(), Sale->object(), Aside}) part->setActive(bool(card));
    showReady(Buttons, !Sale->isOn());
    Count->text = fillIn("共 {0} 张", bag.size());
    if (card) {
        Shown->show(*card);
        levelUpButtonText->text = growthOfCard(*card);
    }
    Cards->show(int(bag.size()), {this, &CardListPanel::draw}, {this, &CardListPanel::BtnOfSelectCard});
}
void CardListPanel::draw(int index, Ref<Tile> tile) {
    auto& card = cards()->CardList[size_t(index)];
    tile->showCard(*card);
    tile->choose(Sale->isOn() ? contains(cards()->CardSellList, card) : index == currentSelectPos);
}

void CardListPanel::BtnOfSelectCard(int position) {
    currentSelectPos = position;
    // The sale fires its own changed event for the redraw.
    if (Sale->isOn()) Sale->choose(chosen());
    else refresh();
}

void CardListPanel::BtnOfEquip() {
    if (Sale->isOn()) return sayTip("正在出售!");
    if (!chosen()) return sayTip("请先选择卡牌!");
    choosePlaceFor(*this, chosen());
}
void choosePlaceFor(AnyPanel& from, const Shared<CardData>& card) {
    CardListPanel::beSelectCardToEquip = card;
    from.ShowPanel(PanelName::ScienceTechnologyPanel);
    // RefreshEquipCard reads the flag for the arrows and the hint, so the flag is set first and
    // the page drawn once more after opening.
    CardMainPanel::inEquipSate = true;
    CardMainPanel::Instance()->RefreshEquipCard();
}
void CardListPanel::BtnOfUpgrade() {
    if (Sale->isOn()) return sayTip("正在出售!");
    auto card = chosen();
    if (!card) return sayTip("请先选择卡牌!");
    growCard(*this, card, {this, [this, card] {
                               // The card may stand at another position in the bag after the
                               // growth, so it is looked up again; a negative answer becomes 0.
                               currentSelectPos = std::max(0, indexOf(cards()->CardList, card));
                               refresh();
                           }});
}
