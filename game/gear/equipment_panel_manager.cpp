/*
 * Runs the page on which a hero's equipment is worn, raised, compounded and sold. Its state is the
 * hero, the selected place, the tab, the piece chosen in the bag and whether pieces are being
 * picked for sale. The handlers change that state or call EquipmentDataManager, and then Refresh
 * draws the page anew from it. The lists of pieces to sell or compound live outside the page's own
 * state, so leaving it or changing tabs has to clear them.
 */
#include "game/gear/equipment_panel_manager.h"

#include "engine/base/lists.h"
#include "engine/screen/controls.h"
#include "game/ads_mail/ads_egy_sup_manager.h"
#include "game/core/panel_name.h"
#include "game/gear/equipment_data_manager.h"
#include "game/gear/gear_compound.h"
#include "game/gear/gear_detail.h"
#include "game/heroes/fight_team.h"
#include "game/heroes/role_data_manager.h"
#include "game/items/backpack_entries.h"
#include "game/items/items_manager.h"
#include "game/ui/audio_manager.h"
#include "game/ui/text_format.h"
#include "game/ui/tile.h"
#include "game/ui/tile_list.h"
#include "game/ui/tips_window.h"

Global<Shared<HeroData>> EquipmentPanelManager::role;
Global<int> EquipmentPanelManager::SelectedInEquipBox;
const PanelName EquipmentPanelManager::kPanel = PanelName::EquipmentPanel;
DESCRIBE_TYPE(EquipmentPanelManager,
              fields(Tabs, Equipments, Bag, LevelUpBox, CompoundBox, HeroName, SellSum, Empty, Ways, BtnEquiped,
                     TakeOff, SelectSell, Selling),
              calls(BtnOfSelectEquipment, BtnOfEquipEquipment, BtnOfTakeOff, BtnOfSelectToSell, BtnOfSell,
                    BtnOfCancelSell))

static EquipmentDataManager& gear() { return *EquipmentDataManager::Instance().get(); }

void EquipmentPanelManager::OnShow(Shared<HeroData> hero) {
    role = hero;
    SelectedInEquipBox = 0;
    if (!hero) return;
    auto& pieces = EquipmentDataManager::getRoleEquipmentList(*hero);
    const int last = int(pieces.size()) - 1;
    // Both loops run downwards so that the lowest place wins, and the second overrules the first.
    // With pieces on places 1 and 3 and a better one in the bag for place 2, the first loop ends
    // at 1 and the second makes it 2. If neither finds anything, place 0 stays.
    for (int place = last; place >= 0; place--)
        if (pieces[size_t(place)]) SelectedInEquipBox = place;
    for (int place = last; place >= 0; place--)  // to put something on comes first
        if (gear().HaveBetterPartEquip(place + 1, pieces[size_t(place)])) SelectedInEquipBox = place;
}

// Gives the hero's place itself, null when it is empty. The hero must be set, which Refresh sees
// to.
Shared<EquipmentData>& EquipmentPanelManager::worn() const {
    return EquipmentDataManager::getRoleEquipmentList(*role.get()).at(size_t(SelectedInEquipBox));
}

// ---- What is shown ------------------------------------------------------------------------------------------------

void EquipmentPanelManager::_OnPanelCreated() { whenChosen(Tabs, {this, &EquipmentPanelManager::BtnOfSelectPanel}); }

void EquipmentPanelManager::_OnPanelShown() {
    listen(ItemsManager::onAddItems, &EquipmentPanelManager::ItemsManager_onAddItems);
    chosen = {};
    // A tab that is on already is handled by a direct call; otherwise switching it on leads to
    // BtnOfSelectPanel through whenChosen.
    if (Tabs[Growth]->isOn()) BtnOfSelectPanel(Growth);
    else Tabs[Growth]->set(true);
}
void EquipmentPanelManager::_OnPanelHidden() {
    AdsEgySupManager::IsShowCoin = false;
    // A sale or compound that was begun doesn't outlast the page.
    isSelling = false;
    gear().ClearSellList();
    CompoundBox->ResetCompoundData();
}
void EquipmentPanelManager::onFrame() {
    // However often the page was marked during a frame, it is drawn once.
    if (isStale) Refresh();
}

void EquipmentPanelManager::BtnOfSelectPanel(int i) {
    // Set before the rest, since the boxes below and Refresh go by it.
    tab = i;
    isSelling = false;
    gear().ClearSellList();
    CompoundBox->ResetCompoundData();
    LevelUpBox->object()->setActive(tab == Growth);
    CompoundBox->object()->setActive(tab == Compound);
    Bag->jumpTo(0);
    Refresh();
}

void EquipmentPanelManager::Refresh() {
    isStale = false;
    // Notices lead here with the first of the team, also when the page is open and nobody is in it
    if (!role.get()) role = FightTeam::Instance()->ToPlayRole[0];
    // Used when the first place of the team is empty. RoleList must hold a hero by then.
    if (!role.get()) role = RoleDataManager::Instance()->RoleList.front();
    UpdateEquipBox();
    // Has to run before the buttons and the level box, because it may drop or set chosen, which
    // both read.
    UpdateBackpacks();
    UpdateButtonShow();
    if (tab == Compound) CompoundBox->UpdateCompoundBox();
    else LevelUpBox->show(role, chosen ? chosen : worn());
}

void EquipmentPanelManager::UpdateEquipBox() {
    auto& pieces = EquipmentDataManager::getRoleEquipmentList(*role.get());
    HeroName->text = role->RoleName;
    for (size_t i = 0; i < Equipments.size(); i++) {
        auto& piece = pieces[i];
        const bool isHere = tab == Growth && int(i) == SelectedInEquipBox;  // whose tick stands where the dot would
        Equipments[i]->child("Here")->setActive(isHere);
        Equipments[i]->child("Dot")->setActive(!isHere && gear().HaveBetterPartEquip(int(i) + 1, piece));
        if (auto tile = fillPlace(Equipments[i], bool(piece))) tile->showGear(*piece);
    }
}

void EquipmentPanelManager::UpdateBackpacks() {
    // Place 0 lists part 1, and so on.
    EquipInBackpack = tab == Compound ? CompoundBox->candidates()
                                      : gear().ScreenEquipments(AttributeEnum::EquipmentPart, SelectedInEquipBox + 1);
    // The chosen piece may be gone from the list, for instance after a sale or when another place
    // was selected.
    if (!contains(EquipInBackpack, chosen)) chosen = {};
    const bool isFree = tab == Growth && !isSelling && !worn();
    // With an empty place the best piece is chosen in advance.
    if (isFree && !chosen && !EquipInBackpack.empty()) chosen = EquipInBackpack.front();  // only the button is left
    Empty->setActive(EquipInBackpack.empty());
    Bag->object()->setActive(!EquipInBackpack.empty());
    Bag->show(int(EquipInBackpack.size()), {this, &EquipmentPanelManager::draw},
              {this, &EquipmentPanelManager::BtnOfSelectInBackpack});
}

void EquipmentPanelManager::draw(int index, Ref<Tile> tile) {
    auto& piece = EquipInBackpack[size_t(index)];
    tile->showGear(*piece);
    // While selling, the mark shows what is to be sold. Otherwise it shows the chosen piece and,
    // on the compound tab, those already put in.
    tile->choose(isSelling ? contains(gear().EquipmentSellList, piece)
                           : piece == chosen || (tab == Compound && contains(gear().EquipmentCompoundList, piece)));
    const bool isBest = !index;  // they are sorted
    tile->markDot(isBest && tab == Growth && !isSelling && piece != chosen &&
                  EquipmentDataManager::isBetter(*piece, worn()));
}

void EquipmentPanelManager::UpdateButtonShow() {
    const bool isGrowth = tab == Growth;
    Ways->setActive(!isSelling);
    // Putting on and taking off are never offered together: the first needs a chosen piece, the
    // second needs none and something worn.
    BtnEquiped->setActive(isGrowth && chosen);
    TakeOff->setActive(isGrowth && !chosen && worn());
    SelectSell->setActive(isGrowth && !isSelling && !EquipInBackpack.empty());
    Selling->setActive(isSelling);
    int gold = 0;
    for (auto& piece : gear().EquipmentSellList) gold += piece->Price;
    SellSum->text = withCommas(gold);
}

// ---- What is pressed ----------------------------------------------------------------------------------------------

void EquipmentPanelManager::BtnOfSelectEquipment(int ID) {
    SelectedInEquipBox = ID;
    chosen = {};
    isSelling = false;
    gear().ClearSellList();
    // Changing the tab leads to BtnOfSelectPanel, which scrolls back and refreshes, so nothing is
    // left to do here.
    if (tab == Compound) return Tabs[Growth]->set(true);
    Bag->jumpTo(0);
    Refresh();
}

void EquipmentPanelManager::BtnOfSelectInBackpack(int Pos) {
    // The pointer is copied because Refresh replaces EquipInBackpack. A position outside the list
    // gives null.
    auto piece = Pos >= 0 && Pos < int(EquipInBackpack.size()) ? EquipInBackpack[size_t(Pos)] : nullptr;
    // Pressing a piece again takes it off the sale.
    if (isSelling) gear().RefeshSellList(piece, !contains(gear().EquipmentSellList, piece));
    if (tab == Compound) CompoundBox->BtnOfPutIn(piece);
    else chosen = piece == chosen && worn() && !isSelling ? nullptr : piece;
    Refresh();
}

void EquipmentPanelManager::BtnOfEquipEquipment() {
    if (!chosen) return sayTip("您还未选择装备，请先选择");
    // chosen is cleared in the same step, since the piece leaves the bag and is shown as the worn
    // one from now on.
    gear().PutOnEquipment(*role.get(), std::exchange(chosen, nullptr), SelectedInEquipBox);
    AudioManager::Instance()->PlayButton("equip");
    Refresh();
    // Comes after the change, so that the power is that of the hero as now dressed.
    FightTeam::Instance()->ShowPower(role);
}
void EquipmentPanelManager::BtnOfTakeOff() {
    gear().TakeOffEquipment(*role.get(), SelectedInEquipBox);
    Refresh();
    FightTeam::Instance()->ShowPower(role);
}

void EquipmentPanelManager::BtnOfSelectToSell() {
    isSelling = true;
    Refresh();
}
void EquipmentPanelManager::BtnOfSell() {
    sellAfterAsking(mapped(gear().EquipmentSellList, [](auto& piece) { return piece->Quality; }),
                    {this, [this] {
                         // The sale has to come before BtnOfCancelSell, which clears the list it
                         // works on.
                         gear().SellEquipment();
                         BtnOfCancelSell();
                     }});
}
void EquipmentPanelManager::BtnOfCancelSell() {
    isSelling = false;
    gear().ClearSellList();
    Refresh();
}
