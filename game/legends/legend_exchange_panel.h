#pragma once
// Things of yesterday for fragments of a skin: one offer at a time, in a ring.
#include "engine/screen/widget.h"
#include "game/core/table_reader.h"
#include "game/ui/base_panel.h"

class GoodsCost;
class HeroStage;
class Tile;
struct LegendExchange;

class LegendExchangePanel : public BasePanel<LegendExchangePanel> {
public:
    void BtnOfChangeRole(bool left);
    void BtnOfExchange();
    DESCRIBED

private:
    void _OnPanelCreated() override;
    void _OnPanelShown() override { RefreshUI(); }
    void RefreshUI();
    void give();
    Rows<LegendExchange> LegendExchangeList;
    int CurSelectID = 0;
    Ref<HeroStage> Stage;
    Ref<Label> RoleName, skinName, skinNum, Turn;
    Ref<Tile> skinIcon;
    std::vector<Ref<GoodsCost>> materialImg;
};
