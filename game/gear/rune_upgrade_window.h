#pragma once
// Up to five runes give their experience to another one.
//     RuneDataManager::Instance()->SelectUpgradeRune(rune);
//     RuneUpgradeWindow::OnShow(hero);  // who wears it; none for one from the bag
//     ShowPanel(PanelName::BlessUpgradePanel);
#include "engine/screen/widget.h"
#include "game/core/table_reader.h"
#include "game/ui/base_panel.h"

class Tile;
class TileList;
struct HeroData;
struct RunesData;

class RuneUpgradeWindow : public BasePanel<RuneUpgradeWindow> {
public:
    static Global<Shared<HeroData>> role;
    static const PanelName kPanel;
    static void OnShow(const Shared<HeroData>& wearer) { role = wearer; }

    void BtnOfClickBackpack(int pos);
    void BtnOfTakeOut(int place);
    void BtnOfOnkeySelect();
    void BtnOfCancelUpgrade();
    void BtnOfSureUpgrade();
    DESCRIBED

private:
    void _OnPanelShown() override;
    void refresh();
    void draw(int index, Ref<Tile> tile);
    void showPressed(const Shared<RunesData>& rune);  // what it is; none: nothing is said

    Ref<Tile> Upgraded;
    std::vector<ObjectRef> consumeRuneArray;
    Ref<TileList> runeBackpack;
    Ref<Label> uName, uattribute, uValue, udescrib, Progress, Name, attribute, describ;
    ObjectRef oneKeySelectButton, cancelButton, Sure, Nobody, Pressed;
    Rows<RunesData> runeList;
};
