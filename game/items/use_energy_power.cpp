#include "game/items/use_energy_power.h"

#include "game/core/mdebug.h"
#include "game/core/player_prefs.h"
#include "game/core/reset_table.h"
#include "game/core/time_data_manager.h"
#include "game/items/energy.h"
#include "game/items/item_data.h"
#include "game/items/item_data_manager.h"
#include "game/items/items_manager.h"
#include "game/items/lookups.h"
#include "game/shop_events/vip_tower_sys.h"
#include "game/ui/tips_window.h"

Global<Shared<ItemData>> UseEnergyPowerManager::EnergyPowerData;
Global<bool> UseEnergyPowerManager::IsFromPackage;

DESCRIBE_TYPE(UseEnergyPowerManager,
              fields(EnergyPowerName, EnergyPowerTile, EnergyPowerIcon, EnergyPowerCount, EnergyCount,
                     ChoiceEnergyPowerSlider, ChoiceEnergyPowerText, BtnAdd, BtnReduce, BtnMax),
              calls(ClickAddOrReduce, ClickSuerUse, ClickCancel))

static const AtReset powersOfDay("UseEnergyPowerManager::ClearData", UseEnergyPowerManager::ClearData);

void UseEnergyPowerManager::ClearData() { MPlayerPrefs::DeleteKey(SAVE_USE_TIMES); }
int UseEnergyPowerManager::RemainTimes() {
    return VipTowerSys::GetVipBouns().addEnergyTimes - MPlayerPrefs::GetInt(SAVE_USE_TIMES);
}

void UseEnergyPowerManager::_OnPanelShown() {
    if (!EnergyPowerData.get())
        EnergyPowerData = ItemDataManager::Instance()->CreateItem(AllItems::低级体力回复器);  // none is held
    ChoicedEnergyCount = 0;
    listen(TimeDataManager::ClearData, &UseEnergyPowerManager::refresh);
    refresh();
}
void UseEnergyPowerManager::refresh() {
    remainTimes = std::max(0, RemainTimes());
    draw();
}

void UseEnergyPowerManager::draw() {
    auto& item = *EnergyPowerData.get();
    EnergyPowerName->text = item.ItemName;
    EnergyPowerTile->sprite = Lookups::GetTile(item.ItemID);
    EnergyPowerIcon->sprite = Lookups::GetSprite(item.ItemIcon);
    EnergyPowerCount->text = textOf(item.Amount - ChoicedEnergyCount);
    EnergyCount->object()->setActive(ChoicedEnergyCount != 0);
    EnergyCount->text = "+" + textOf(ChoicedEnergyCount * item.Value);
    ChoiceEnergyPowerSlider->set(remainTimes ? float(ChoicedEnergyCount) / float(remainTimes) : 0);
    ChoiceEnergyPowerText->text = fillIn("今日还可以使用{0}次", remainTimes);
    BtnReduce->on = ChoicedEnergyCount > 0;
    BtnAdd->on = BtnMax->on = ChoicedEnergyCount != item.Amount;
}

void UseEnergyPowerManager::ClickAddOrReduce(int addOrReduceCount) {
    int held = EnergyPowerData->Amount;
    int wanted = std::min(held, addOrReduceCount ? ChoicedEnergyCount + addOrReduceCount : remainTimes);
    ChoicedEnergyCount = std::clamp(wanted, 0, remainTimes);
    draw();
    if (wanted > remainTimes) sayTip("今日使用次数已不足");
}

void UseEnergyPowerManager::ClickSuerUse() {
    if (remainTimes == 0) return sayTip("今日使用次数已不足");
    if (ChoicedEnergyCount == 0) return sayTip("你还没有选择恢复剂，请先选择");
    auto item = *EnergyPowerData;
    Action<> used(this, [this, gained = ChoicedEnergyCount * item->Value] {
        MDebug::Log("使用成功添加体力");
        MPlayerPrefs::SetInt(SAVE_USE_TIMES, MPlayerPrefs::GetInt(SAVE_USE_TIMES) + ChoicedEnergyCount);
        EnergysManager::Instance()->AddEnergys(gained, -1);
        IsFromPackage = false;
        HidePanelSelf();
    });
    Action<> failed(this, [] { MDebug::Log("使用失败"); });
    ItemsManager::Instances()->UseItem(item->ItemID, ChoicedEnergyCount, used, failed, QPayReason::购买物品, 0, 1);
}
