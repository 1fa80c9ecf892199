#pragma once
// Shows what the player has just received; the game stands still behind it. GoodsGrants::SetGetWindowUI opens it.
#include <deque>

#include "engine/screen/controls.h"
#include "engine/world/camera.h"
#include "game/ui/base_panel.h"
#include "game/ui/goods_cells.h"
#include "game/ui/goods_info.h"

class GetGoodsWindowManager : public BasePanel<GetGoodsWindowManager> {
public:
    static constexpr size_t kMost = 20;
    static Global<std::vector<GoodsInfo>> GoodsList;  // no more than that
    static Global<Action<>> OnClose;
    // To be called before it is opened. If it is open, this shows when what is there has been closed.
    static const PanelName kPanel;
    static void OnShow(const std::vector<GoodsInfo>& goodsList, Action<> onClose = {});
    static void ShowWaiting();  // the next one, if none is open

    void BtnOfClosePanel();                    // or any other press: the first one ends the show, the next closes it
    void OnUIComplete(ObjectRef FlashEffect);  // a cell has appeared
    void SetGetItemAnimation();                // one cell after the other
    void AddItems() {}

    bool isCanClick = false;  // all have appeared
    DESCRIBED

protected:
    void _OnPanelShown() override;
    void _OnPanelHidden() override;

private:
    float layOut();  // and how high they are
    void fill(GoodsUI& cell, const GoodsInfo& goods);
    void letGo();
    void blurBehind(bool on);

    struct Reward {
        std::vector<GoodsInfo> goods;
        Action<> onClose;
    };
    static Global<std::deque<Reward>> later;

    std::vector<Ref<GoodsUI>> GoodsUIList;
    std::vector<ObjectRef> Rows;
    ObjectRef Close;
    Ref<Camera> blurred;
    float ScaleDelayTime = .01f;
};
