#include "game/gear/equipment_windows.h"

#include "engine/base/lists.h"
#include "engine/screen/controls.h"
#include "game/core/panel_name.h"
#include "game/items/goods_grants.h"
#include "game/items/items_manager.h"
#include "game/items/lookups.h"
#include "game/ui/audio_manager.h"
#include "game/ui/button_effects.h"
#include "game/ui/goods_cost.h"
#include "game/ui/growth.h"
#include "game/ui/price_button.h"
#include "game/ui/text_format.h"
#include "game/ui/tile.h"
#include "game/ui/tile_list.h"
#include "game/ui/tips_window.h"

Global<Shared<EquipmentData>> EquipUpgradeResult::equip;
Global<bool> EquipUpgradeResult::type;
Global<int> EquipUpgradeResult::levels;
Global<Action<>> EquipUpgradeResult::onSeen;
Global<Shared<EquipmentData>> EquipBreakManager::mainEquipment;
Global<Action<>> EquipBreakManager::onSuccess;
Global<Shared<EquipmentData>> EquipmentRemouldManager::equip;
Global<Action<>> EquipmentRemouldManager::onClose;
const PanelName EquipUpgradeResult::kPanel = PanelName::EquipUpgradeResult_Window;
DESCRIBE_TYPE(EquipUpgradeResult, fields(Piece, Verdict, Name, Comfort, Facts))
const PanelName EquipBreakManager::kPanel = PanelName::EquipmentBreak_Window;
DESCRIBE_TYPE(EquipBreakManager, fields(Main, Result, Materials, Candidates, Price, Break, Nobody, Moment),
              calls(BtnOfTakeOut, BtnOfBreak, OnEffectOver))
const PanelName EquipmentRemouldManager::kPanel = PanelName::EquipmentRemould_Window;
DESCRIBE_TYPE(EquipmentRemouldManager, fields(Piece, Rolled, Possible, Change), calls(BtnOfSelect, BtnOfChange))

static Shared<EquipmentResetAttribute> attributeOf(int id) {
    return DataManager::Instance()->GetEquipmentChangeAttribute(id);
}
const char* attributeInk(const EquipmentResetAttribute& attribute) {
    static constexpr std::array kInks{"#1D2B5A", "#1E9E6A", "#8A3FD0", "#C77A08", "#E2413E"};
    return kInks.at(size_t(std::clamp(attribute.Color, 0, int(kInks.size()) - 1)));
}
static std::string inkedValue(const EquipmentResetAttribute& attribute) {
    return fillIn("<color={0}>+{1}</color>", attributeInk(attribute), attribute.Value);
}
static Shared<EquipmentData> anyPiece() { return EquipmentDataManager::CreateEquipment(6001, 1, false); }

// ---- How a strengthening went -------------------------------------------------------------------------------------

void EquipUpgradeResult::_OnPanelShown() {
    if (!equip.get()) equip = anyPiece();
    const EquipmentData& piece = *equip.get();
    const bool isRisen = type;
    Piece->showGear(piece);
    Piece->object()->getOrAdd<Group>()->grey = isRisen ? 0 : 1;
    Verdict->text = isRisen ? "强化成功！" : "差一点点……";
    Name->text = piece.Name + " +" + textOf(piece.Level);
    Comfort->object()->setActive(!isRisen);
    auto now = EquipmentDataManager::shownOfPart(piece, piece.Level);
    auto before = EquipmentDataManager::shownOfPart(piece, piece.Level - levels);
    std::vector<GrownNumber> numbers;
    size_t row = 0;
    auto add = [&](const std::string& name, const std::string& text) {
        Facts.at(row)->show();
        Facts[row]->child("Text")->get<Label>()->text = name;
        auto value = Facts[row++]->child("Value")->get<Label>();
        value->text = text;
        return value;
    };
    for (auto& fact : Facts) fact->hide();
    for (size_t i = 0; i < now.size(); i++) {
        const std::string& name = Lookups::EquipPartAttribute.at(2 * size_t(piece.Part - 1) + i);
        numbers.push_back({.label = add(name, withCommas(now[i])),
                           .from = double(before[i]),
                           .to = double(now[i]),
                           .keepsGain = true});
    }
    if (piece.AttributeId) add(attributeOf(piece.AttributeId)->Attribute, "+" + textOf(piece.AttributeValue));
    for (size_t i = 0; i < piece.changeAttributeID.size(); i++) {
        auto attribute = attributeOf(piece.changeAttributeID[i]);
        add(attribute->Attribute, inkedValue(*attribute));
    }
    if (isRisen) celebrateGrowth(Piece->object(), numbers);
    else AudioManager::Instance()->PlayButton("error");
}

// ---- The break ----------------------------------------------------------------------------------------------------

constexpr size_t kBreakMaterials = 4;

void EquipBreakManager::_OnPanelShown() {
    if (!mainEquipment.get()) mainEquipment = anyPiece();
    chosen.clear();
    Moment->hide();
    refresh();
}

void EquipBreakManager::refresh() {
    auto& piece = mainEquipment.get();
    fitting = filtered(EquipmentDataManager::Instance()->ScreenBreakEquip(piece->Part),
                       [&](auto& other) { return other != piece; });
    Main->showGear(*piece);
    for (size_t i = 0; i < Materials.size(); i++)
        if (auto tile = fillPlace(Materials[i], i < chosen.size())) tile->showGear(*chosen[i]);
    Price->ask(AllItems::等离子, piece->UpPrice);
    showReady(Break, chosen.size() == kBreakMaterials);
    Nobody->setActive(fitting.empty());
    Candidates->show(int(fitting.size()), {this, &EquipBreakManager::draw},
                     {this, &EquipBreakManager::BtnOfSelectMaterial});
}
void EquipBreakManager::draw(int index, Ref<Tile> tile) {
    tile->showGear(*fitting[size_t(index)]);
    tile->choose(contains(chosen, fitting[size_t(index)]));
}

void EquipBreakManager::BtnOfSelectMaterial(int i) {
    auto& piece = fitting.at(size_t(i));
    if (contains(chosen, piece)) std::erase(chosen, piece);
    else if (chosen.size() < kBreakMaterials) chosen.push_back(piece);
    else sayTip("材料填充完毕，可以突破！");
    refresh();
}

void EquipBreakManager::BtnOfTakeOut(int place) {
    if (size_t(place) < chosen.size()) chosen.erase(chosen.begin() + place);
    refresh();
}

void EquipBreakManager::BtnOfBreak() {
    if (chosen.size() < kBreakMaterials) return sayTip("请先选满四件装备！");
    auto piece = mainEquipment.get();
    Shared<EquipmentData> better;
    Action<> turn(this, [&] {
        better = EquipmentDataManager::Instance()->BreakEquip(piece, chosen);
        if (!better) throw std::runtime_error("the break made nothing");  // which gives the price back
    });
    if (!ItemsManager::Instances()->UseItem(AllItems::等离子, piece->UpPrice, turn, {}, QPayReason::购买物品, piece->ID,
                                            piece->Level))
        return;
    constexpr float kShown = .9f;
    mainEquipment = better;
    Moment->show();
    Result->showGear(*better);
    celebrateGrowth(Result->object());
    callLater(kShown, &EquipBreakManager::OnEffectOver);
}
void EquipBreakManager::OnEffectOver() {
    HidePanelSelf();
    GoodsGrants::SetGetWindowUI(mainEquipment->ID, 1, mainEquipment->Quality, onSuccess);
}

// ---- Other extra attributes ---------------------------------------------------------------------------------------

void EquipmentRemouldManager::_OnPanelShown() {
    if (!equip.get()) equip = anyPiece();
    Piece->showGear(*equip.get());
    Change->ask(AllItems::钻石, kPrice);
    Change->get<Button>()->on = !equip->changeAttributeID.empty();
    auto possible = EquipmentDataManager::GetAttributeShowList(equip->Part);
    for (size_t i = 0; i < Possible.size(); i++) {
        Possible[i]->setActive(i < possible.size());
        if (i >= possible.size()) continue;
        Possible[i]->child("Text")->get<Label>()->text = attributeOf(possible[i].attributeID)->Attribute;
        Possible[i]->child("Value")->get<Label>()->text =
            fillIn("+{0}~{1}", possible[i].minValue, possible[i].maxValue);
    }
    BtnOfSelect(0);
}

void EquipmentRemouldManager::BtnOfSelect(int pos) {
    chosen = pos;
    auto& rolled = equip->changeAttributeID;
    for (size_t i = 0; i < Rolled.size(); i++) {
        Rolled[i]->setActive(i < rolled.size());
        if (i >= rolled.size()) continue;
        auto attribute = attributeOf(rolled[i]);
        Rolled[i]->child("Chosen")->setActive(int(i) == chosen);
        Rolled[i]->below("Text")->get<Label>()->text = attribute->Attribute;
        Rolled[i]->below("Value")->get<Label>()->text = inkedValue(*attribute);
    }
}

void EquipmentRemouldManager::BtnOfChange() {
    auto piece = equip.get();
    if (chosen >= int(piece->changeAttributeID.size())) return sayTip("请先选择要变更的属性！");
    Action<> change(this, [piece, at = chosen] { EquipmentDataManager::Instance()->RemouldAttribute(piece, at); });
    if (!ItemsManager::Instances()->UseItem(AllItems::钻石, kPrice, change, {}, QPayReason::购买物品, piece->ID,
                                            piece->Level))
        return;
    BtnOfSelect(chosen);
    celebrateGrowth(Rolled.at(size_t(chosen)));
}
