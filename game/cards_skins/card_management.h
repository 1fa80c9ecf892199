#pragma once
// The equipped cards and the bag on one page, a tab each. Many cards are sold at once here.
#include "engine/screen/widget.h"
#include "game/ui/base_panel.h"

class CardSale;
class Tile;
class TileList;
class Toggle;

class ScienceTechnologyManager : public BasePanel<ScienceTechnologyManager> {
public:
    void ShowTab(int tab);
    void BtnOfShowCard(int slot);
    void BtnOfCreatData(int position);
    DESCRIBED

private:
    void _OnPanelCreated() override;
    void _OnPanelShown() override;
    void _OnPanelHidden() override;
    void ChangeCardPanel(int tab);
    void refresh();
    void draw(int index, Ref<Tile> tile);

    std::vector<Ref<Toggle>> Tabs;
    std::vector<ObjectRef> cardDataList;
    ObjectRef cardItemPanel, cardBackPanel, Choosing, Nobody;
    Ref<TileList> backCardList;
    Ref<CardSale> Sale;
    Ref<Label> havedCardNum;
    int equipmentCardPos = 0;  // the free place for which a card is being chosen
};
