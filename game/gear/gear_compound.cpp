#include "game/gear/gear_compound.h"

#include "engine/base/lists.h"
#include "engine/screen/controls.h"
#include "game/gear/equipment_data_manager.h"
#include "game/gear/equipment_panel_manager.h"
#include "game/heroes/role_data_manager.h"
#include "game/items/items_manager.h"
#include "game/ui/growth.h"
#include "game/ui/price_button.h"
#include "game/ui/tile.h"
#include "game/ui/tips_window.h"

DESCRIBE_TYPE(GearCompound, fields(Compound, NewEquipment, Info, Unknown, Merge),
              calls(BtnOfTakeOut, BtnOfOneKeyPutIn, BtnOfCompound))

constexpr int kCompoundPrice = 8000;
static Ref<EquipmentDataManager> pieces() { return EquipmentDataManager::Instance(); }

Rows<EquipmentData> GearCompound::candidates() const {
    for (auto& piece : pieces()->EquipmentCompoundList)
        if (piece) return pieces()->ScreenEquipments(AttributeEnum::EquipmentQuality, piece->Quality);
    return pieces()->EquipmentList;
}

void GearCompound::BtnOfPutIn(const Shared<EquipmentData>& piece) {
    if (!piece) return;
    made = latest = {};
    if (int place = indexOf(pieces()->EquipmentCompoundList, piece); place >= 0)
        return pieces()->RemoveFromCompoundList(place);
    if (pieces()->PutInCompoundList(piece) >= 0) latest = piece;
    else sayTip(pieces()->isCompoundListEmpty() ? "品级太高，不能合成！" : "合成栏满了！");
}
void GearCompound::BtnOfTakeOut(int place) {
    pieces()->RemoveFromCompoundList(place);
    latest = {};
    EquipmentPanelManager::Instance()->Refresh();
}
void GearCompound::BtnOfOneKeyPutIn() {
    made = latest = {};
    if (!pieces()->PutInCompoundListOneKey()) sayTip("升级材料不够");
    EquipmentPanelManager::Instance()->Refresh();
}
void GearCompound::ResetCompoundData() {
    pieces()->EquipmentCompoundList = {};
    made = latest = {};
}

void GearCompound::BtnOfCompound() {
    if (pieces()->hasEmpty()) return;
    Action<> merge(this, [this] {
        made = pieces()->EquipmentCompound();
        latest = {};
        if (!made) throw std::runtime_error("five pieces made none");  // which gives the gold back
    });
    if (!ItemsManager::Instances()->UseItem(AllItems::金币, kCompoundPrice, merge, {}, QPayReason::购买物品,
                                            AllItems::装备合成, 1))
        return;
    EquipmentPanelManager::Instance()->Refresh();
    celebrateGrowth(NewEquipment->object());
}

void GearCompound::UpdateCompoundBox() {
    Info->text = latest ? latest->Name + "\n" + latest->Describe : "同品质的五件装备，能拼成一件更好的。";
    for (size_t i = 0; i < Compound.size(); i++) {
        auto& piece = pieces()->EquipmentCompoundList[i];
        if (auto tile = fillPlace(Compound[i], bool(piece))) tile->showGoods(piece->ID, 1, piece->Quality);
    }
    Unknown->setActive(!made);
    NewEquipment->object()->setActive(bool(made));
    if (made) NewEquipment->showGear(*made);
    Merge->ask(AllItems::金币, kCompoundPrice);
    Merge->get<Button>()->on = !pieces()->hasEmpty();
}
