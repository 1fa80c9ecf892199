#pragma once
// The player's cards: the five that strengthen all heroes, and the bag with all others. A card that was chosen in the
// bag is equipped by a press on one of the five places.
#include "engine/screen/widget.h"
#include "game/core/table_reader.h"
#include "game/ui/base_panel.h"

class CardSale;
class CardView;
class Tile;
class TileList;
struct CardData;

class CardMainPanel : public BasePanel<CardMainPanel> {
public:
    static Global<bool> inEquipSate;  // the next press on a place equips

    void BtnOfShowCardInfo(int slot);
    void BtnTOCardListPanel();
    void BtnOfGet();
    void RefreshEquipCard();
    DESCRIBED

private:
    void _OnPanelShown() override;
    void _OnPanelHidden() override { inEquipSate = false; }
    void GetCardNature();
    void equip(int slot);

    std::vector<ObjectRef> cardObject, Totals;
    ObjectRef Hint, Nobody;
};

class CardListPanel : public BasePanel<CardListPanel> {
public:
    static Global<Shared<CardData>> beSelectCardToEquip;

    void BtnOfSelectCard(int position);
    void BtnOfEquip();
    void BtnOfUpgrade();
    DESCRIBED

private:
    void _OnPanelShown() override;
    void _OnPanelHidden() override;
    void refresh();
    void draw(int index, Ref<Tile> tile);
    Shared<CardData> chosen() const;

    Ref<TileList> Cards;
    Ref<CardView> Shown;
    Ref<CardSale> Sale;
    Ref<Label> levelUpButtonText, Count;
    ObjectRef Nobody, Aside, Buttons;
    int currentSelectPos = 0;
};

// Opens what makes a card of this quality better: stars, the break, or other attributes.
void growCard(AnyPanel& from, const Shared<CardData>& card, Action<> then);
const char* growthOfCard(const CardData& card);  // what the button says
// Puts a card of the bag into a place, after a question if another one has to leave it.
void equipCard(AnyPanel& from, const Shared<CardData>& card, int slot, Action<> then);
void choosePlaceFor(AnyPanel& from, const Shared<CardData>& card);  // the next press on a place equips it
