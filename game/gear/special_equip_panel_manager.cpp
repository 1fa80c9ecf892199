#include "game/gear/special_equip_panel_manager.h"

#include "engine/base/lists.h"
#include "engine/base/settings_store.h"
#include "engine/screen/controls.h"
#include "game/battle/skills/skill_data.h"
#include "game/gear/kyvex_data_manager.h"
#include "game/heroes/fight_team.h"
#include "game/heroes/heros_panel_manager.h"
#include "game/heroes/role_data_manager.h"
#include "game/items/backpack_entries.h"
#include "game/items/lookups.h"
#include "game/tasks/seven_day_data_manager.h"
#include "game/ui/audio_manager.h"
#include "game/ui/button_effects.h"
#include "game/ui/event_center.h"
#include "game/ui/growth.h"
#include "game/ui/text_format.h"
#include "game/ui/tile.h"
#include "game/ui/tile_list.h"
#include "game/ui/tips_window.h"

DESCRIBE_TYPE(SpecialEquipPanelManager,
              fields(SEquipment, Thing, Empty, Worn, InfoFace, ImproveFace, SelectSellFace, SellButton, Equip, TakeOff,
                     Improve, AutoSelect, CancelAutoSelect, SureImprove, Facts, ConsumableSEBox, Device, Backpack,
                     HeroName, Name, Describe, ExpValue, SellSum, ExpSlider),
              calls(SelectWorn, BtnOfEquipSE, BtnOfTakeOffSE, BtnOfImprove, BtnOfAutoSelect, BtnOfCancelAutoSelect,
                    BtnOfTakeOut, BtnOfSureImprove, BtnOfCancelImprove, BtnOfSelectSell, BtnOfSureSell,
                    BtnOfCancelSell))

constexpr int kTopDevice = 5;
static Ref<KyvexDataManager> devices() { return KyvexDataManager::Instance(); }
static void showOn(Tile& tile, const KyvexsData& device) {
    tile.showGoods(device.ID, 1, device.Quality);
    tile.showStars(device.Quality);
}

Shared<KyvexsData> SpecialEquipPanelManager::worn() const { return KyvexDataManager::getRoleKyvex(role); }

void SpecialEquipPanelManager::_OnPanelShown() {
    role = HerosPanelManager::role;
    if (!role || !role->isOwn) role = FightTeam::Instance()->ToPlayRole[0];
    if (!role) role = RoleDataManager::Instance()->RoleList.front();
    face = Face::Info;
    shown = worn();
    refresh();
}
void SpecialEquipPanelManager::_OnPanelHidden() {
    devices()->ClearMaterial();
    devices()->CancelSell();
}

// ---- What is shown ------------------------------------------------------------------------------------------------

void SpecialEquipPanelManager::refresh() {
    auto& bag = devices()->KyvexList;
    if (shown != worn() && !contains(bag, shown)) shown = worn();
    if (!shown && !bag.empty()) shown = bag.front();
    HeroName->text = role->RoleName;
    SEquipment->child("Here")->setActive(shown && shown == worn());
    if (auto tile = fillPlace(SEquipment, bool(worn()))) showOn(*tile, *worn());

    Thing->setActive(bool(shown));
    InfoFace->setActive(face == Face::Info);
    ImproveFace->setActive(face == Face::Improve);
    SelectSellFace->setActive(face == Face::Sell);
    SellButton->setActive(face == Face::Info && !bag.empty());
    Empty->setActive(bag.empty());
    if (shown) showDevice();
    if (face == Face::Improve) showFood();
    int gold = 0;
    for (auto& device : devices()->KyvexSellList) gold += device->Price;
    SellSum->text = withCommas(gold);
    Backpack->show(int(bag.size()), {this, &SpecialEquipPanelManager::draw}, {this, &SpecialEquipPanelManager::Select});
}

void SpecialEquipPanelManager::draw(int index, Ref<Tile> tile) {
    auto& device = devices()->KyvexList[size_t(index)];
    showOn(*tile, *device);
    tile->choose(face == Face::Sell      ? contains(devices()->KyvexSellList, device)
                 : face == Face::Improve ? contains(devices()->KyvexExpList, device)
                                         : device == shown);
}

// The skill, which comes third, stands last.
void SpecialEquipPanelManager::showDevice() {
    constexpr size_t kSkill = 2;
    const bool isWorn = shown == worn();
    showOn(*Device, *shown);
    Lookups::SetKyvNameColor(*shown, Name);
    Worn->setActive(isWorn);
    Equip->setActive(!isWorn);
    TakeOff->setActive(isWorn);
    showReady(Improve, shown->Quality < kTopDevice);
    size_t row = 0;
    auto add = [&](const std::string& name, const std::string& value) {
        Facts.at(row)->child("Text")->get<Label>()->text = name;
        Facts[row]->child("Value")->get<Label>()->text = value;
        Facts[row++]->show();
    };
    for (size_t i = 0; i < shown->Attribute.size(); i++)
        if (i != kSkill) add(shown->Attribute[i].Attribute, textOf(shown->Attribute[i].Value) + "%");
    auto skill = KyvexDataManager::getKyvexSkill(shown);
    if (skill) add(shown->Attribute.at(kSkill).Attribute, "<color=#E2413E>" + skill->Name + "</color>");
    Describe->text = skill ? skill->Describe : shown->Describe;
    for (; row < Facts.size(); row++) Facts[row]->hide();
}

void SpecialEquipPanelManager::showFood() {
    auto& food = devices()->KyvexExpList;
    for (size_t i = 0; i < ConsumableSEBox.size(); i++)
        if (auto tile = fillPlace(ConsumableSEBox[i], bool(food[i]))) showOn(*tile, *food[i]);
    const bool isTop = shown->Quality >= kTopDevice, isAny = devices()->getTotalExp() > 0;
    const int need = KyvexDataManager::getQualityUpExp(*shown);
    const float share = isTop || !need ? 1 : float(shown->TotalExp + devices()->getTotalExp()) / float(need);
    ExpSlider->amount = clamp01(share);
    ExpValue->text = isTop ? "达到最大品质" : textOf(std::min(int(share * 100), 100)) + "%";
    AutoSelect->setActive(!isTop && !isAny);
    CancelAutoSelect->setActive(isAny);
    SureImprove->get<Button>()->on = isAny;
}

// ---- Choosing and wearing -----------------------------------------------------------------------------------------

void SpecialEquipPanelManager::Select(int pos) {
    auto device = devices()->KyvexList.at(size_t(pos));
    if (face == Face::Sell) devices()->RefreshSellList(device, !contains(devices()->KyvexSellList, device));
    if (face != Face::Improve) shown = device;
    else if (contains(devices()->KyvexExpList, device)) devices()->CancelChooseMaterial(device);
    else if (device == shown) return;  // it can't eat itself
    else if (!contains(devices()->KyvexExpList, nullptr)) return sayTip("已选择最大数量!");
    else if (devices()->isExpFull(*shown)) return sayTip("经验达到最大值");
    else devices()->ChooseMaterial(device);
    refresh();
}
void SpecialEquipPanelManager::SelectWorn() {
    if (face != Face::Info || !worn()) return;
    shown = worn();
    refresh();
}

void SpecialEquipPanelManager::BtnOfEquipSE() {
    if (!shown || shown == worn()) return sayTip("还未选择用于装备的变身器");
    devices()->PutOn(*role, shown);
    AudioManager::Instance()->PlayButton("equip");
    refresh();
    FightTeam::Instance()->ShowPower(role);
}
void SpecialEquipPanelManager::BtnOfTakeOffSE() {
    if (!worn()) return sayTip("当前还未装备变身器");
    devices()->TakeOff(*role);
    refresh();
    FightTeam::Instance()->ShowPower(role);
}

// ---- Feeding ------------------------------------------------------------------------------------------------------

void SpecialEquipPanelManager::BtnOfImprove() {
    if (!shown) return sayTip("还没选择装备");
    if (shown->Quality >= kTopDevice) return sayTip("装备已满星");
    devices()->ClearMaterial();
    face = Face::Improve;
    refresh();
}
void SpecialEquipPanelManager::BtnOfAutoSelect() {
    devices()->ChooseMaterialOneKey(shown);
    if (!devices()->getTotalExp()) sayTip("没有可以提供升级的变身器材料，请先获取");
    refresh();
}
void SpecialEquipPanelManager::BtnOfCancelAutoSelect() {
    devices()->ClearMaterial();
    refresh();
}
void SpecialEquipPanelManager::BtnOfTakeOut(int place) {
    if (auto device = devices()->KyvexExpList.at(size_t(place))) devices()->CancelChooseMaterial(device);
    refresh();
}

void SpecialEquipPanelManager::BtnOfSureImprove() {
    if (!devices()->getTotalExp()) return sayTip("还未选择材料，请先选择");
    SettingsStore::Group together(settings());  // goals count it with the material
    const int before = shown->Quality;
    devices()->AddExp(shown, shown == worn() ? role : nullptr);
    EventCenter::Broadcast("BodyChange");
    SevenDayDataManager::CompleteEquipTask(EquipTaskType::变身器升级, 0, 1);
    if (shown->Quality >= kTopDevice) face = Face::Info;
    refresh();
    if (shown->Quality > before) celebrateGrowth(Device->object());
    if (shown->Quality >= kTopDevice && shown != worn()) sayTip("装备已满星");
    FightTeam::Instance()->ShowPower(role);
}
void SpecialEquipPanelManager::BtnOfCancelImprove() {
    devices()->ClearMaterial();
    face = Face::Info;
    refresh();
}

// ---- Selling ------------------------------------------------------------------------------------------------------

void SpecialEquipPanelManager::BtnOfSelectSell() {
    if (devices()->KyvexList.empty()) return sayTip("没有可供出售的变身器");
    face = Face::Sell;
    refresh();
}
void SpecialEquipPanelManager::BtnOfSureSell() {
    auto& chosen = devices()->KyvexSellList;
    if (chosen.empty()) return;
    sellAfterAsking(mapped(chosen, [](auto& device) { return device->Quality; }), {this, [this] {
                                                                                       devices()->Sell();
                                                                                       BtnOfCancelSell();
                                                                                       sayTip("出售变身器成功");
                                                                                   }});
}
void SpecialEquipPanelManager::BtnOfCancelSell() {
    devices()->CancelSell();
    face = Face::Info;
    refresh();
}
