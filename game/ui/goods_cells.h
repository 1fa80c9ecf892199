#pragma once
// Cells that show goods: what is in them is filled from their templates, by name.
#include <any>

#include "engine/screen/widget.h"

// A line of the reward window.
class GoodsUI : public Component {
public:
    ObjectRef Self;  // itself
    Ref<Image> GoodsQualityBG, GoodsImage;
    Ref<Label> GoodsName, GoodsNum;
    ObjectRef Star;  // the parent of the stars
    DESCRIBED
};

// A prize in the results of a fight.
class PrizeUI : public Component {
public:
    ObjectRef PrizeGo;  // itself, with the frame
    Ref<Image> PrizeIcom, Kind;
    Ref<Label> PrizeCount;
    ObjectRef LiuGunagEffect;  // a light over what is worth it

    void show(int goods, int count);  // on the tile of its quality
    void clear();                     // an empty cell
    DESCRIBED
};

class ItemGrid : public Component {
public:
    ObjectRef self;
    Ref<Image> itemIcon;
    Ref<Label> itemNum;
    ObjectRef background, selectBox;
    Ref<Label> levelTxt;
    ObjectRef starManager;
    DESCRIBED
};

// The base of cells in lists that use their cells again and again.
class ItemMgr : public Component {
public:
    Action<> refreshAction;  // asks the cell's owner to refresh
    void SetRefreshAction(Action<> action) { refreshAction = action; }
    virtual void UpdateInfo(int /*index*/) {}
    virtual void UpdateInfo(const std::any& /*data*/) {}
    virtual void UpdateInfo(const std::any& /*data*/, int /*index*/) {}
    DESCRIBED
};
