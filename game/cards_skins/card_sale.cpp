/*
 * Switches a card list into selling and back, and sells what was chosen. The choice is kept in the
 * shared CardSellList, which turn empties in both directions, so a panel that closes should stop
 * its sale.
 */
#include "game/cards_skins/card_sale.h"

#include "engine/base/lists.h"
#include "game/cards_skins/card_data_manager.h"
#include "game/items/backpack_entries.h"
#include "game/ui/text_format.h"
#include "game/ui/tips_window.h"

DESCRIBE_TYPE(CardSale, fields(none, most, changed, sold, Selling, quicklySellButton, Price),
              calls(BtnOfQuicklySell, BtnOfSureSell, BtnOfCancelSell))

void sellAfterAsking(const Rows<CardData>& chosen, Action<> sell) {
    const auto free =
        std::ranges::count_if(chosen, [](auto& card) { return !CardDataManager::getCardSellPrice(*card); });
    // If each chosen card fetches a price, the list of qualities goes to the overload instead.
    if (!free) return sellAfterAsking(mapped(chosen, [](auto& card) { return card->Quality; }), sell);
    TipsWindow::Instance()->CreatPopWindow(
        fillIn("这里有{0}张六星卡牌，\n商人出不起价，一枚金币也换不到。\n卖掉就拿不回来了，真的要卖吗？", free), sell,
        {});
}

void CardSale::turn(bool on) {
    cards()->CardSellList.clear();
    Price->text = "0";
    Selling->setActive(on);
    quicklySellButton->setActive(!on);
}

void CardSale::choose(const Shared<CardData>& card) {
    auto& chosen = cards()->CardSellList;
    // Only an addition is refused: with most at 5 and five chosen, a sixth gets the tip, but one
    // of the five can still be taken out.
    if (most && int(chosen.size()) >= most && !contains(chosen, card)) return sayTip("不能选择更多！");
    cards()->RefreshSellList(card);
    int gold = 0;
    for (auto& one : chosen) gold += CardDataManager::getCardSellPrice(*one);
    Price->text = withCommas(gold);
    changed();
}

void CardSale::BtnOfQuicklySell() {
    if (cards()->CardList.empty()) return sayTip(none);
    turn(true);
    changed();
}
void CardSale::BtnOfSureSell() {
    sellAfterAsking(cards()->CardSellList, {this, [this] {
                                                // Selling comes first, because BtnOfCancelSell
                                                // empties the list of chosen cards.
                                                cards()->SellChooseCard();
                                                BtnOfCancelSell();
                                                sold();
                                            }});
}
void CardSale::BtnOfCancelSell() {
    stop();
    changed();
}
