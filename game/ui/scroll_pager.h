#pragma once
// A list of any length with few cells: those that leave it at one end come back at the other with new data. It sits on
// a ScrollArea; the cells carry a component derived from ItemMgr.
//     pager->SetScroller(pattern, rewards, {}, Action<>(this, &Panel::Refresh));
#include "engine/screen/scroll.h"
#include "game/ui/goods_cells.h"

ENUM(BtnHideMode, Interactable, Active)  // a button that can't go on is grey, or hidden

class ScrollPagerView : public Component {
public:
    float rowOrLineSpacing = 5;
    ObjectRef itemTemplate;  // stands outside of the content
    int maxItemCount = 0;    // cells that are kept; 0: as many as are needed
    int datasNum = 0;
    Ref<ScrollArea> mScrollRect;
    ObjectRef mContentRect;
    Ref<Button> lastBtn, nextBtn;
    BtnHideMode btnHideMode = BtnHideMode::Interactable;

    // `onLast` hears the index of the last cell, now and whenever it changes.
    void SetScroller(ObjectRef pattern, int count, Action<int> onLast = {}, Action<> refresh = {});
    template <class T>
    void SetScroller(ObjectRef pattern, const std::vector<T>& list, Action<int> onLast = {}, Action<> refresh = {}) {
        dataList.assign(list.begin(), list.end());
        SetScroller(pattern, int(list.size()), onLast, refresh);
    }
    void JumpToIndex(int index);
    void FlopPage(bool isNext);  // one cell on, or back
    void RefreshScroll();
    void UpdateFlopBtnView();

    int LastShowIndex();  // the first entry that shows
    int NextShowIndex();  // the last one that counts as shown
    bool CantScrollLast() { return LastShowIndex() == 0; }
    bool CantScrollNext() { return datasNum == NextShowIndex() + 1 || isAtEnd(); }

    float itemLength = 0;  // from one cell to the next
    int firstIndex = 0, lastIndex = 0;
    int lastShowIndex = 0, nextShowIndex = 0;
    std::vector<ObjectRef> itemList, itemsInstancePool;
    std::vector<std::any> dataList;
    Action<int> onLastIndexChange;
    Action<> refreshAction;

    void onStarted() override;
    DESCRIBED

private:
    float at() const;  // how far the content has moved
    void moveTo(float place);
    bool isAtEnd() const;  // which comes before the last cell is the first one shown
    void place(ObjectRef cell, int index);
    void fill(ObjectRef cell, int index);
    bool across() const { return mScrollRect->across; }
    bool isSet = false;
};
