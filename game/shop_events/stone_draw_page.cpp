/*
 * Runs the page of a stone draw: two groups of goods slide by in turn, and two buttons draw. Which
 * draw it is, what slides by and what it is called come from the derived class. SwapIcon moves the
 * groups and refills the one that has left. The buttons pass the result of StoneDraw to show,
 * which updates the numbers before it plays the prizes.
 */
#include "game/shop_events/stone_draw_page.h"

#include "engine/base/random.h"
#include "engine/core/tween.h"
#include "game/core/time_data_manager.h"
#include "game/items/items_manager.h"
#include "game/shop_events/stone_draw.h"
#include "game/shop_events/stone_windows.h"
#include "game/ui/price_button.h"
#include "game/ui/text_format.h"
#include "game/ui/tile.h"
#include "game/ui/tips_window.h"
#include "game/ui/ui_manager.h"

DESCRIBE_TYPE(StoneDrawPage,
              fields(delatX, moveTime, cellParent1, cellParent2, remainNumText, nextFreeText, Held, Free, One, Ten),
              calls(BtnOfCallOne, BtnOfCallTen))

// ---- What slides by -----------------------------------------------------------------------------------------------

void StoneDrawPage::onEnabled() {
    constexpr float kPause = 5;
    SetGroup(cellParent1);
    SetGroup(cellParent2);
    callEvery(kPause, kPause, &StoneDrawPage::SwapIcon);
    LivePage::onEnabled();
}
// Ends the repeated call that onEnabled starts, so that showing the page again doesn't add a
// second one.
void StoneDrawPage::onDisabled() { cancelCall(&StoneDrawPage::SwapIcon); }

void StoneDrawPage::SetGroup(ObjectRef group) {
    auto pool = showPool();
    for (auto& cell : group->children()) {
        cell->setActive(!pool.empty());
        if (pool.empty()) continue;
        // Takes the id out of this local pool, so no entry is used twice in a group. Once the pool
        // is empty, the cells left over are hidden.
        const int id = Random::take(pool);
        cell->child("Face")->get<Tile>()->showGoods(id);
        cell->child("Name")->below<Label>(Hidden::With)->text = nameOf(id);
    }
}

void StoneDrawPage::SwapIcon() {
    // At 1 the first group goes out to -delatX and the second comes to 0. The first is then
    // refilled and set at +delatX, and at 2 the roles are reversed.
    const bool isFirst = posIndex % 2;
    ObjectRef leaving = isFirst ? cellParent1 : cellParent2, coming = isFirst ? cellParent2 : cellParent1;
    moveXTo(coming, 0, moveTime);
    // Refilled after it has slid away, so the goods don't change in view. The index moves on here
    // too, so moveTime must be shorter than the pause, or the next swap would still find the old
    // one.
    moveXTo(leaving, -delatX, moveTime).onDone(Action<>(this, [this, leaving] {
        SetGroup(leaving);
        leaving->setPosition({delatX, leaving->position().y, 0});
        posIndex++;
    }));
}

// ---- The draw -----------------------------------------------------------------------------------------------------

void StoneDrawPage::refresh() {
    const bool isFree = draw().isFree();
    remainNumText->text = fillIn("今日剩余:{0}次", draw().remainNum());
    nextFreeText->text = isFree ? "免费召唤" : "下次免费召唤时间:" + TimeDataManager::CountDownOfDay();
    Held->text = withCommas(ItemsManager::Instances()->GetItems(draw().stone));
    // The free button and the priced one exclude each other; both lead to a single draw.
    Free->object()->setActive(isFree);
    One->object()->setActive(!isFree);
    One->ask(draw().stone, 1);
    Ten->ask(draw().stone, StoneDraw::kTen);
}

void StoneDrawPage::BtnOfCallOne() { show(draw().CallOne({this, &StoneDrawPage::CallFail})); }
void StoneDrawPage::BtnOfCallTen() { show(draw().CallTen({this, &StoneDrawPage::CallFail})); }
void StoneDrawPage::CallFail() { UIManagerBase::Instances()->OpenPanel<NoEnoughStoneWindow>(draw().stone, 1); }

void StoneDrawPage::show(const std::vector<GoodsInfo>& prizes) {
    refresh();
    // An empty list has two causes. With no draw left the tip says so; with too few stones
    // CallFail has already opened its window. After the last draw of the day the list isn't empty,
    // so no tip appears.
    if (!prizes.empty()) SummonShow::Play(prizes, {}, source());
    else if (draw().remainNum() < 1) sayTip("今日剩余次数不足!");
}
