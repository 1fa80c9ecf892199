#pragma once
// The team is put together: cards of all heroes below, and above them the three stands of a hall. A hero is dragged
// from his card to a stand, from one stand to another, or away. Somebody always leads.
#include "engine/screen/controls.h"
#include "engine/screen/scroll.h"
#include "game/core/table_reader.h"
#include "game/ui/base_panel.h"

class Camera;
class TeamHall;
class Tile;
struct HeroData;

// A hero's card
class RoleInfoUI : public Component {
public:
    Ref<Tile> Face;
    Ref<Box> NumSlider;
    Ref<Label> NumInfo, Name;
    ObjectRef Fragments, CallHeroHintImg;  // the second: there are enough fragments to summon him

    void show(const HeroData& hero, bool isPlaying);
    DESCRIBED
};

class TeamPanelManager : public BasePanel<TeamPanelManager> {
public:
    static constexpr const char* SAVE_MAX_TOTAL_POWER = "MPw";
    enum Place { FromCards = -1, Away = 100 };  // where a drag begins or ends, besides the stands 0 to 2

    void BtnOfSortLable(int kind);  // 0: all; else a way to fight
    void BeginDragModel(int id);    // a hero of the roster, or -1 to -3 for the stands
    void EndDragModel();
    void drop(int at);
    void putWhereLed(const Shared<HeroData>& hero);
    void BtnOfRolesInfoCard(int index);
    void BtnModelEnterHerosPanel(int slot);
    void BtnOfHerosMap();
    void BtnOfHideRolesInfo();
    void UpdateTotalPower();
    void SetRedPoint() override;
    static bool CanShowRedpoint();
    static std::array<bool, 3> CanShowExpDot();  // who could grow with what is in the backpack
    static ObjectRef cardOfWhoWaits();           // the first hero who could be taken into the team
    void onFrame() override;
    DESCRIBED

    bool isSelect = false, isDrag = false;  // a card is pressed; a hero is carried

private:
    void _OnPanelCreated() override;
    void _OnPanelShown() override;
    void _OnPanelHidden() override;
    void UpdateRolesInfo();
    void UpdateModelInfo();
    void OpenArrow(bool open);
    void TransCamera(bool near);
    void place(int slot, const Shared<HeroData>& hero, bool isNew = false);

    std::vector<Ref<RoleInfoUI>> RolesInfo;
    std::vector<ObjectRef> Slots, Arrow, heroDot, Tabs;
    Ref<TeamHall> Hall;
    ObjectRef RoleShow, RolesI, Cards, Carried, Delet, Triangle;
    Ref<ScrollArea> Strip;
    Ref<Label> totalPower;
    Shared<HeroData> CurrRoleData;
    int SortId = 0, id = -1, beginPos = FromCards;
    bool Down = true, isSliding = false;
    float PressTime = 0;
    Vec2 pressedAt;
};
