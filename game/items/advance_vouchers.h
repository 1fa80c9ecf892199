#pragma once
// Vouchers that raise a hero's stars without fragments: most by one, the direct ones up to a given number.
#include "game/core/table_reader.h"
#include "game/ui/base_panel.h"

class Button;
class Label;
class Tile;
struct HeroData;
struct ItemData;

int starsAfter(const ItemData& voucher, const HeroData& hero);  // 0: it isn't for him
Rows<HeroData> heroesFor(const ItemData& voucher);              // of the player's own, in the roster's order

// Shows the hero as he is and as he will be, and asks.
class MakeSureUseAdvancedManager : public BasePanel<MakeSureUseAdvancedManager> {
public:
    static Global<Shared<ItemData>> UsedAdvanced;
    static Global<Shared<HeroData>> MakeSureUseAdvancedRole;

    void ClickSure();
    void ClickCancel() { BaseReturn(); }
    DESCRIBED

private:
    void _OnPanelShown() override;

    Ref<Tile> Before, After;
    Ref<Label> Price;
    Ref<Button> Sure;
    std::vector<ObjectRef> Facts;  // life, attack and the two defences
};
