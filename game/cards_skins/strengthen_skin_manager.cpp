#include "game/cards_skins/strengthen_skin_manager.h"

#include "engine/base/lists.h"
#include "engine/screen/controls.h"
#include "game/cards_skins/skin_growth.h"
#include "game/core/panel_name.h"
#include "game/gear/gem_bag.h"
#include "game/heroes/fight_team.h"
#include "game/heroes/heros_panel_manager.h"
#include "game/heroes/role_data_manager.h"
#include "game/items/backpack_entries.h"
#include "game/ui/audio_manager.h"
#include "game/ui/button_effects.h"
#include "game/ui/next_step.h"
#include "game/ui/text_format.h"
#include "game/ui/tile.h"

Global<int> StrengthenSkinManager::CurrentSkinID;
DESCRIBE_TYPE(StrengthenSkinManager,
              fields(skinIcon, slot, Totals, Gems, powergemSellPriceTxt, NormalBtn, SellBtn, Equip, Unload),
              calls(OnClickSlot, OnClickEquipPowerGem, OnClickUnloadPowerGem, OnClickReallySellPowerGem,
                    OnClickConfirmSellPowerGems, OnClickCancelSellPowerGems, OnClickFusionPowerGem))

void StrengthenSkinManager::_OnPanelShown() {
    if (!CurrentSkinID) CurrentSkinID = RoleDataManager::Instance()->RoleList.front()->RoleID;
    if (std::exchange(LastSkinID, CurrentSkinID.get()) != CurrentSkinID) CurrentSelectedSlotIndex = 0;
    CurrentSelectedSkinPowerGem = {};
    InSalePowerGemsList.clear();
    isReallySell = false;
    Gems->show(
        [this](auto& gem) {
            return isReallySell ? contains(InSalePowerGemsList, gem) : gem == CurrentSelectedSkinPowerGem;
        },
        {this, &StrengthenSkinManager::press});
    refresh();
}

void StrengthenSkinManager::refresh() {
    ShowSkinInfo();
    ShowTotalAttribute();
    NormalBtn->setActive(!isReallySell);
    SellBtn->setActive(isReallySell);
    Equip->get<Button>()->on =
        CurrentSelectedSkinPowerGem && SkinGrowth::isOpen(CurrentSkinID, CurrentSelectedSlotIndex);
    const bool isTaken = bool(SkinGrowth::gemIn(CurrentSkinID, CurrentSelectedSlotIndex));
    markNext(Equip, !isTaken && CurrentSelectedSkinPowerGem &&
                        SkinGrowth::fits(*CurrentSelectedSkinPowerGem, CurrentSelectedSlotIndex));
    Unload->get<Button>()->on = SkinGrowth::isOpen(CurrentSkinID, CurrentSelectedSlotIndex);
    showReady(Unload, isTaken);
    powergemSellPriceTxt->text = withCommas(SkinGrowth::priceOf(InSalePowerGemsList));
}

void StrengthenSkinManager::ShowSkinInfo() {
    skinIcon->showGoods(CurrentSkinID);
    for (int i = 0; i < int(slot.size()); i++) {
        ObjectRef socket = slot[size_t(i)];
        auto gem = SkinGrowth::gemIn(CurrentSkinID, i);
        const bool isOpen = SkinGrowth::isOpen(CurrentSkinID, i);
        socket->child("Free")->setActive(isOpen && !gem);
        socket->child("Face")->setActive(isOpen && gem);
        socket->child("Lock")->setActive(!isOpen);
        socket->child("Lock")->child("Text")->get<Label>()->text = SkinGrowth::lockText(i);
        socket->child("Here")->setActive(isOpen && i == CurrentSelectedSlotIndex);
        if (!gem) continue;
        socket->child("Face")->get<Tile>()->showGoods(gem->ID, 1, gem->Rarity + 1);
        socket->child("Face")->get<Tile>()->showLevel(gem->Level);
    }
}

// Of the seven main attributes, in the order of their ids.
void StrengthenSkinManager::ShowTotalAttribute() {
    std::vector<float> totals(Totals.size());
    for (int i = 0; i < int(slot.size()); i++)
        if (auto gem = SkinGrowth::gemIn(CurrentSkinID, i))
            for (auto& [id, value] : gem->Attribute)
                if (PowerGemDataManager::raisesPower(id)) totals[size_t(id - 1)] += value;
    for (size_t i = 0; i < totals.size(); i++) Totals[i]->child("Value")->get<Label>()->text = powerShare(totals[i]);
}

// ---- Gems in and out ----------------------------------------------------------------------------------------------

void StrengthenSkinManager::press(Shared<SkinPowerGemData> gem) {
    if (!isReallySell) CurrentSelectedSkinPowerGem = gem;
    else if (contains(InSalePowerGemsList, gem)) std::erase(InSalePowerGemsList, gem);
    else InSalePowerGemsList.push_back(gem);
    refresh();
}
void StrengthenSkinManager::OnClickSlot(int socket) {
    CurrentSelectedSlotIndex = socket;
    refresh();
}

// The page of the hero, behind this window, shows his power.
void StrengthenSkinManager::gemMoved() {
    refresh();
    Gems->refresh();
    if (auto page = HerosPanelManager::Instance(); page && page->active()) page->UpdateHerosPanelInfo();
}

void StrengthenSkinManager::OnClickEquipPowerGem() {
    if (!CurrentSelectedSkinPowerGem ||
        !SkinGrowth::equip(CurrentSkinID, CurrentSelectedSlotIndex, CurrentSelectedSkinPowerGem))
        return;
    CurrentSelectedSkinPowerGem = {};  // it lies in the bag no longer
    AudioManager::Instance()->PlayButton("equip");
    gemMoved();
    FightTeam::Instance()->ShowPower(RoleDataManager::Instance()->FindRoleInRolelist(CurrentSkinID));
}
void StrengthenSkinManager::OnClickUnloadPowerGem() {
    if (SkinGrowth::unload(CurrentSkinID, CurrentSelectedSlotIndex)) gemMoved();
}

// ---- Selling ------------------------------------------------------------------------------------------------------

void StrengthenSkinManager::OnClickReallySellPowerGem() {
    isReallySell = true;
    CurrentSelectedSkinPowerGem = {};
    refresh();
    Gems->refresh();
}
void StrengthenSkinManager::OnClickConfirmSellPowerGems() {
    sellAfterAsking(mapped(InSalePowerGemsList, [](auto& gem) { return gem->Rarity + 1; }),
                    {this, [this] {
                         SkinGrowth::sell(InSalePowerGemsList);
                         OnClickCancelSellPowerGems();
                     }});
}
void StrengthenSkinManager::OnClickCancelSellPowerGems() {
    isReallySell = false;
    InSalePowerGemsList.clear();
    refresh();
    Gems->refresh();
}

void StrengthenSkinManager::OnClickFusionPowerGem() {
    HidePanelSelf();
    ShowPanel(PanelName::FusionPowerGemPanel_Window);
}
