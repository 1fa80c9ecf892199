#pragma once
// Shows what can be in a box, before it is opened. What it shows is set before the window is opened.
#include "engine/screen/controls.h"
#include "game/ui/base_panel.h"
#include "game/ui/goods_cells.h"

class PreviewWindow : public BasePanel<PreviewWindow> {
public:
    static Global<std::vector<int>> iconId;  // goods
    static Global<int> num;                  // how many of each
    static Global<int> curId;                // the box
    static const PanelName kPanel;
    static void OnShow(const std::vector<int>& _iconId, int _num) {
        iconId = _iconId;
        num = _num;
    }
    static void OnShowJ(int _Id) { curId = _Id; }
    void ShowRateWindow(int id);
    DESCRIBED

protected:
    void _OnPanelCreated() override;
    void _OnPanelShown() override;

private:
    Ref<ItemGrid> itemGridPrefab;
    ObjectRef gridParent;
    std::vector<Ref<ItemGrid>> gridList;
    Ref<Button> rateButton;
};
