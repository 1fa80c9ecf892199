#include "game/ui/scroll_pager.h"

#include <algorithm>
#include <cmath>

#include "engine/base/lists.h"
#include "engine/base/numbers.h"
#include "engine/core/template.h"

DESCRIBE_TYPE(ScrollPagerView, fields(rowOrLineSpacing, maxItemCount, datasNum, btnHideMode),
              optional(itemTemplate, mScrollRect, mContentRect, lastBtn, nextBtn), calls(FlopPage, RefreshScroll))

void ScrollPagerView::onStarted() {
    if (nextBtn) nextBtn->click.add(this, [this] { FlopPage(true); });
    if (lastBtn) lastBtn->click.add(this, [this] { FlopPage(false); });
    if (itemTemplate && !isSet) SetScroller({}, datasNum);
    else if (isSet) UpdateFlopBtnView();
}

// ---- Setting it up ------------------------------------------------------------------------------------------------

void ScrollPagerView::SetScroller(ObjectRef pattern, int count, Action<int> onLast, Action<> refresh) {
    if (pattern) itemTemplate = pattern;
    if (!itemTemplate) return;
    isSet = true;
    refreshAction = refresh;
    datasNum = count;
    firstIndex = lastIndex = 0;
    itemList.clear();
    if (!mScrollRect) mScrollRect = get<ScrollArea>();
    if (!mContentRect) mContentRect = mScrollRect->Content;
    mScrollRect->scrolled.only(this, &ScrollPagerView::RefreshScroll);

    auto cells = mContentRect->children();
    for (size_t i = cells.size(); i-- > 0;) {
        if (!cells[i]->get<ItemMgr>()) {
            cells[i]->destroy();
            continue;
        }
        cells[i]->hide();
        if (!contains(itemsInstancePool, cells[i])) itemsInstancePool.push_back(cells[i]);
    }
    if (itemTemplate->hasRect())
        itemLength = rowOrLineSpacing + (across() ? itemTemplate->size().x : itemTemplate->size().y);
    Vec2 room = mScrollRect->object()->size(), size = mContentRect->size();
    if (maxItemCount < 1) maxItemCount = int(std::ceil((across() ? room.x : room.y) / itemLength)) + 1;
    (across() ? size.x : size.y) = itemLength * datasNum;
    mContentRect->setSize(size);

    for (int i = 0; i < std::min(datasNum, maxItemCount); i++) {
        ObjectRef cell;
        if (itemsInstancePool.empty()) cell = copyOf(itemTemplate, {.parent = mContentRect, .hidden = true});
        else {
            cell = itemsInstancePool.front();
            itemsInstancePool.erase(itemsInstancePool.begin());
        }
        cell->setScale(1);
        place(cell, i);
        fill(cell, i);
        itemList.push_back(cell);
        lastIndex = i;
    }
    if (onLast) {
        onLastIndexChange = onLast;
        onLast(lastIndex);
    }
    RefreshScroll();
}

void ScrollPagerView::place(ObjectRef cell, int index) {
    const Vec2 start = across() ? Vec2{0, .5f} : Vec2{.5f, 1};
    cell->setFloats(true);
    cell->setPivot(start);
    cell->setAnchors(start, start);
    cell->setOffset(across() ? Vec2{itemLength * index, 0} : Vec2{0, -itemLength * index});
}

void ScrollPagerView::fill(ObjectRef cell, int index) {
    cell->rename(std::to_string(index));
    auto item = cell->get<ItemMgr>();
    item->SetRefreshAction(refreshAction);
    item->UpdateInfo(index);
    if (index < int(dataList.size())) {
        item->UpdateInfo(dataList[index]);
        item->UpdateInfo(dataList[index], index);
    }
    cell->show();
}

// ---- Scrolling ----------------------------------------------------------------------------------------------------

float ScrollPagerView::at() const { return across() ? mScrollRect->offset().x : mScrollRect->offset().y; }
bool ScrollPagerView::isAtEnd() const {
    if (!isSet) return false;
    Vec2 room = mContentRect->size() - mScrollRect->object()->size();
    return at() >= (across() ? room.x : room.y);
}
void ScrollPagerView::moveTo(float place) {
    Vec2 offset = mScrollRect->offset();
    (across() ? offset.x : offset.y) = place;
    mScrollRect->setOffset(offset);
}

void ScrollPagerView::RefreshScroll() {
    auto change = [&](ObjectRef cell, int index) {
        place(cell, index);
        fill(cell, index);
        onLastIndexChange(lastIndex);
    };
    while (!itemList.empty() && at() > itemLength * (firstIndex + 1) && datasNum != lastIndex + 1) {
        std::rotate(itemList.begin(), itemList.begin() + 1, itemList.end());
        firstIndex++;
        lastIndex++;
        change(itemList.back(), lastIndex);
    }
    while (!itemList.empty() && firstIndex && at() < itemLength * firstIndex) {
        std::rotate(itemList.begin(), itemList.end() - 1, itemList.end());
        firstIndex--;
        lastIndex--;
        change(itemList.front(), firstIndex);
    }
    UpdateFlopBtnView();
}

int ScrollPagerView::LastShowIndex() {
    lastShowIndex = isSet ? std::max(roundToEven(at() / itemLength), 0) : 0;
    return lastShowIndex;
}
int ScrollPagerView::NextShowIndex() {
    nextShowIndex = std::min(datasNum - 1, LastShowIndex() + maxItemCount - 3);
    return nextShowIndex;
}

void ScrollPagerView::UpdateFlopBtnView() {
    auto set = [this](Ref<Button> button, bool canMove) {
        if (!button) return;
        if (btnHideMode == BtnHideMode::Active) button->object()->setActive(canMove);
        else button->on = canMove;
    };
    set(lastBtn, !CantScrollLast());
    set(nextBtn, !CantScrollNext());
}

void ScrollPagerView::FlopPage(bool isNext) {
    const float goal = itemLength * (roundToEven(at() / itemLength) + (isNext ? 1 : -1));
    tweenNumber(mScrollRect, at(), goal, .1f, [this](float place) { moveTo(place); }).unscaled();
}

void ScrollPagerView::JumpToIndex(int index) {
    index = std::clamp(index, 0, std::max(0, datasNum - maxItemCount + 2));
    int shown = LastShowIndex();
    do {  // cell by cell, so that each change is told
        shown += (index > shown) - (index < shown);
        moveTo(shown * itemLength);
        RefreshScroll();
    } while (shown != index);
}
