#pragma once
// The backpack: six tabs with all that the player owns, what the chosen thing is, and what can be done with it. It owns
// nothing itself: whoever changes the stores while it is open calls refreshPackage.
#include "game/core/table_reader.h"
#include "game/items/backpack_entries.h"
#include "game/ui/base_panel.h"

class Label;
class Button;
class RecyclingList;
class Tile;
class Toggle;
struct HeroData;

// A cell. The last ones of a tab are empty.
class PackageGrid : public Component {
public:
    Ref<Tile> Face;
    ObjectRef Wait;       // covers what opens again tomorrow
    Ref<Label> WaitText;  // and says how long that is
    int index = 0;

    void Press();
    DESCRIBED
};

class BackpackManager : public BasePanel<BackpackManager> {
public:
    void refreshPackage();
    void refreshButtons(bool isOn, int value);  // a tab was chosen, or no longer
    void showInfo(int value);                   // a cell was pressed
    void GoToSource();                          // where there is more of it

    // ---- Selling. Gear is chosen piece by piece, of all else the player says how many.
    void SelectToSell();
    void SelectAlike();  // all that equal those that are chosen
    void SellButton();
    void sell();
    void CancelButton();
    void SureInSelect(const Shared<ItemData>& item, int count);
    void CancelInSelect() { CancelButton(); }

    // ---- Using
    void ManagerButton();
    void GoToManagerPanel();
    void RateButton();
    static bool CanShowRedPoint();  // there is a box to open
    void SetRedPoint() override;

    // ---- A hero for a voucher that advances one
    void createHeroLabel();
    void ChooseHero(int value);
    void SureToUse();
    void CancelToUse();

    // ---- The special box, which can be opened each day for a while (special_box.cpp)
    static constexpr const char *SAVE_SZH_REMAIN_TIMES = "sz35f1d2sa1fa", *SAVE_SZH_TODAY_OPEN = "uwwgn74nc61w";
    static void SaveSunZHRemianTimes();  // it is handed out today
    static int GetSunZHRemainTimes();    // days that are left, with this one
    static bool GetSunZHTodayOpen();
    static void SaveSunZHTodayOpen();
    static void ClearData();  // a day begins
    static void ReadOldData();

    void onFrame() override;
    DESCRIBED

private:
    void _OnPanelCreated() override;
    void _OnPanelShown() override;
    void _OnPanelHidden() override;
    void markStale() { isStale = true; }
    BagTab tab() const { return BagTab(ButtonID); }
    const BagEntry* chosen() const;  // none in an empty tab
    void fillCell(int index, ObjectRef cell);
    void fillHero(int index, ObjectRef cell);
    void showChosen();
    void showAction(const BagEntry& entry);
    void showSelling();
    void pickToSell(int value);
    void use(const Shared<ItemData>& item);
    void openBox(const Shared<GiftData>& box);

    int ButtonID = 0, SelectID = -1, HeroID = -1;
    bool isSelling = false, isStale = false;
    int perLine = 0, worth = 0;  // worth: of what is chosen to be sold
    std::vector<BagEntry> entries;
    Rows<HeroData> SelectList;

    std::vector<Ref<Toggle>> Tabs;
    std::vector<ObjectRef> Empty, Facts;  // Empty: what an empty tab says
    Ref<RecyclingList> Grids, Heroes;
    ObjectRef backpackDot, ShowInfo, ShowAttribute, Source, SellSum, HeroChosen, HeroRoom, NoHero;
    Ref<Tile> Thing;
    Ref<Label> Num, Total, Name, LevelText, ShowDescribe, remainTimes, CountDown, SourceName, SellHint, SellCount,
        SellGold;
    Ref<Button> Manager, SelectSell, Sell, Alike, Cancel, Rate, Sure;
};
