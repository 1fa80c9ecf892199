/*
 * Fills the panel for one piece of gear and starts its growth. show keeps the hero and the piece,
 * and showFacts and showGrowth read that kept piece, so they run only once it is known to be
 * there. The level-up handlers pay through ItemsManager, handing it the action that raises the
 * piece, and then compare the level before and after to tell the result. Breaking and remoulding
 * are left to windows of their own, which get the piece and the action from tellPower.
 */
#include "game/gear/gear_detail.h"

#include "engine/base/lists.h"
#include "engine/base/settings_store.h"
#include "engine/screen/controls.h"
#include "game/ads_mail/ads_egy_sup_manager.h"
#include "game/core/data_manager.h"
#include "game/gear/equipment_data_manager.h"
#include "game/gear/equipment_windows.h"
#include "game/heroes/fight_team.h"
#include "game/heroes/hero_data.h"
#include "game/items/items_manager.h"
#include "game/items/lookups.h"
#include "game/tasks/seven_day_data_manager.h"
#include "game/ui/button_effects.h"
#include "game/ui/event_center.h"
#include "game/ui/goods_cost.h"
#include "game/ui/next_step.h"
#include "game/ui/price_button.h"
#include "game/ui/text_format.h"
#include "game/ui/tile.h"
#include "game/ui/tips_window.h"
#include "game/ui/ui_manager.h"

DESCRIBE_TYPE(GearDetail,
              fields(CurrentEquip, CurrentEquipName, EquipmentsInfo, successRate, MaxTip, Thing, Nobody, Worn, Growing,
                     BtnEquiped, BtnCoinLvUp, BtnBreak, BtnResetAttribute, Facts, Extras, Material, Costs,
                     BtnDiamondLvUp),
              calls(BtnOfCoinLevelUp, BtnOfDiamondLevelUp, BtnOfBreak, BtnOfRemould))

void GearDetail::show(const Shared<HeroData>& hero, const Shared<EquipmentData>& piece) {
    // Both are kept before the check for none, so that the handlers never work on the piece shown
    // earlier.
    role = hero;
    beUpgreadeEquip = piece;
    Thing->setActive(bool(piece));
    Nobody->setActive(!piece);
    if (!piece) return;
    // Part counts from 1 and the list from 0: part 3 is found at index 2.
    auto& worn = hero->Equipments.at(size_t(piece->Part - 1));
    CurrentEquip->showGear(*piece);
    CurrentEquipName->text = piece->Name;
    EquipmentsInfo->text = piece->Describe;
    Worn->setActive(piece == worn);
    // The worn piece has nothing to be compared with, so none is passed; an empty place on the
    // hero comes to the same, and the next level is shown instead.
    showFacts(piece == worn ? nullptr : worn.get());
    // showGrowth also fills the lower half of the panel, so it has to run whatever isBetter turns
    // out to be.
    const bool canGrow = showGrowth(), isBetter = piece != worn && EquipmentDataManager::isBetter(*piece, worn);
    markNext(BtnEquiped, isBetter);
    markNext(BtnBreak, !isBetter);
    markNext(BtnCoinLvUp, !isBetter && canGrow);
}

// Beside a value stands how it differs from that of the worn piece, or what the next level makes of it.
void GearDetail::showFacts(const EquipmentData* worn) {
    const EquipmentData& piece = *beUpgreadeEquip;
    const bool canRise = piece.Level < EquipmentData::MaxLevel();
    auto values = [](const EquipmentData& of, int level) { return EquipmentDataManager::shownOfPart(of, level); };
    size_t row = 0;
    auto add = [&](const std::string& name, const std::string& value, const std::string& change) {
        // Facts beyond the rows that the panel has are dropped.
        if (row >= Facts.size()) return;
        Facts[row]->child("Text")->get<Label>()->text = name;
        Facts[row]->child("Value")->get<Label>()->text = value;
        Facts[row]->child("Change")->get<Label>()->text = change;
        Facts[row++]->show();
    };
    for (size_t i = 0; i < 2; i++) {
        // 1200 against 1000 on the worn piece gives 200 with an upward mark; equal values leave
        // the text empty.
        const int now = values(piece, piece.Level)[i], more = worn ? now - values(*worn, worn->Level)[i] : 0;
        std::string change;
        if (more)
            change = (more > 0 ? "<color=#1E9E6A>▲" : "<color=#E2413E>▼") + withCommas(std::abs(more)) + "</color>";
        else if (!worn && canRise)
            change = "<color=#2F7BEA>→ " + withCommas(values(piece, piece.Level + 1)[i]) + "</color>";
        // The table holds two names for each part: the second value of part 3 is at 2 * 2 + 1 = 5.
        add(Lookups::EquipPartAttribute.at(2 * size_t(piece.Part - 1) + i), withCommas(now), change);
    }
    auto extra = [](int id) { return DataManager::Instance()->GetEquipmentChangeAttribute(id); };
    if (piece.AttributeId) add("附加" + extra(piece.AttributeId)->Attribute, "+" + textOf(piece.AttributeValue), "");
    for (int id : piece.changeAttributeID)
        add("附加" + extra(id)->Attribute,
            fillIn("<color={0}>+{1}</color>", attributeInk(*extra(id)), extra(id)->Value), "");
    // More lines would push the buttons off a wide screen, below what the next level takes: two share one then
    constexpr size_t kMostLines = 5;
    // row still counts the filled rows here, the first two included, so this must stay above the
    // loop that moves it on. Two base values, one extra and three changed ones make 6, and the
    // cells become narrow.
    Extras->cellSize.x = canRise && row > kMostLines ? 172 : 364;
    for (; row < Facts.size(); row++) Facts[row]->hide();
}

// Shared by showGrowth and BtnOfRemould, so that the look of the button and the refusal agree.
static constexpr int kRemouldLevel = 5;

bool GearDetail::showGrowth() {
    constexpr int kBreakable = 5, kRemouldable = 6, kLeastChance = 15;
    const EquipmentData& piece = *beUpgreadeEquip;
    const bool isTop = piece.Level >= EquipmentData::MaxLevel();
    Growing->setActive(!isTop);
    BtnCoinLvUp->setActive(!isTop);
    MaxTip->object()->setActive(isTop);
    // MaxLevel() is the limit for now and kTopLevel the last level there is; the text tells which
    // of them has stopped the piece.
    MaxTip->text = piece.Level == EquipmentData::kTopLevel ? "装备达到最大等级" : "装备的强化等级为当前玩家的等级";
    BtnBreak->setActive(piece.Quality == kBreakable && piece.Level == EquipmentData::kTopLevel);
    BtnResetAttribute->setActive(piece.Quality == kRemouldable);
    showReady(BtnResetAttribute, piece.Level >= kRemouldLevel);
    // At the limit no price is asked for, and a price of 0 hides the button.
    const int diamonds = isTop ? 0 : EquipmentDataManager::getCostDiamond(beUpgreadeEquip);
    BtnDiamondLvUp->object()->setActive(diamonds > 0);
    if (diamonds > 0) BtnDiamondLvUp->ask(AllItems::钻石, diamonds);
    if (isTop) return false;

    const int chance = EquipmentDataManager::getLevelUpProb(piece);
    // Below quality 6 the label shows at least kLeastChance: 8 appears as 15%, while at quality 6
    // it appears as 8%.
    successRate->text = fillIn("当前成功率:{0}%", piece.Quality < 6 ? std::max(chance, kLeastChance) : chance);
    auto counts = EquipmentDataManager::getLevelUpMaterial(beUpgreadeEquip);
    size_t cell = 0;
    bool isEnough = true;
    // A count of zero takes no cell, so the used ones stand without gaps. One shortage doesn't end
    // the round: the other prices must be shown too.
    auto ask = [&](int goods, int count) {
        if (!count || cell >= Material.size()) return;
        Material[cell]->object()->show();
        if (!Material[cell++]->ask(goods, count)) isEnough = false;
    };
    // The counts follow the order of materialIDArray; gold takes the cell after them.
    for (size_t i = 0; i < counts.size(); i++) ask(EquipmentDataManager::materialIDArray.at(i), counts[i]);
    ask(int(AllItems::金币), EquipmentDataManager::getLevelUpGold(piece));
    for (; cell < Material.size(); cell++) Material[cell]->object()->hide();
    constexpr float kRoom = 396;  // large numbers need more
    // Only ever shrinks: a width of 528 gives 396 / 528 = 0.75, and a narrow row stays at 1.
    Costs->object()->setScale(std::min(1.f, kRoom / Costs->contentSize(-1).x));
    return isEnough;
}

// ---- Growth -------------------------------------------------------------------------------------------------------

void GearDetail::tellResult(int levels) {
    UIManagerBase::Instances()->OpenPanel<EquipUpgradeResult>(beUpgreadeEquip, levels > 0, tellPower(), levels);
    // A failed attempt opens the window too, but is neither broadcast nor counted for the task.
    if (levels <= 0) return;
    EventCenter::Broadcast("Equipment");
    SevenDayDataManager::CompleteEquipTask(EquipTaskType::装备升级, 0, 1);
}
Action<> GearDetail::tellPower() {
    // The hero is copied into the action, so a later show for another hero doesn't change whose
    // power is told.
    return {this, [role = role] { FightTeam::Instance()->ShowPower(role); }};
}

void GearDetail::BtnOfCoinLevelUp() {
    auto piece = beUpgreadeEquip;
    if (!piece || piece->Level >= EquipmentData::MaxLevel()) return;
    // goods and counts run in parallel with gold first, which is why counts[0] is the gold price
    // further down.
    std::vector<int> goods{int(AllItems::金币)}, counts{EquipmentDataManager::getLevelUpGold(*piece)};
    auto materials = EquipmentDataManager::getLevelUpMaterial(piece);
    for (size_t i = 0; i < materials.size(); i++) {
        goods.push_back(EquipmentDataManager::materialIDArray.at(i));
        counts.push_back(materials[i]);
    }
    Action<> film;
    if (ItemsManager::Instances()->GetItems(AllItems::金币) < counts[0])
        film = AdsEgySupManager::haveAward(-11, AdsEgySupManager::IsShowCoin);
    SettingsStore::Group together(settings());  // goals count it with the price
    // Must be read before UseItems, which is handed the action that changes it. From 4 to 5 tells
    // 1; a paid attempt that fails tells 0.
    const int before = piece->Level;
    Action<> attempt(this, [piece] { EquipmentDataManager::Instance()->TryLevelUp(piece); });
    if (!ItemsManager::Instances()->UseItems(goods, counts, attempt, film, QPayReason::升级物品, piece->ID, before))
        return;
    tellResult(piece->Level - before);
}

void GearDetail::BtnOfDiamondLevelUp() {
    auto piece = beUpgreadeEquip;
    const int price = EquipmentDataManager::getCostDiamond(piece);
    // The same conditions under which showGrowth hides the button.
    if (!piece || piece->Level >= EquipmentData::MaxLevel() || price <= 0) return;
    const int before = piece->Level;
    SettingsStore::Group together(settings());
    Action<> raise(this, [piece] { EquipmentDataManager::Instance()->EquipmentLevelUpOneKey(piece); });
    if (!ItemsManager::Instances()->UseItem(AllItems::钻石, price, raise, {}, QPayReason::升级物品, piece->ID,
                                            piece->Level))
        return;
    tellResult(piece->Level - before);
}

void GearDetail::BtnOfBreak() {
    if (!beUpgreadeEquip) return sayTip("请先选择可以突破的装备！");
    UIManagerBase::Instances()->OpenPanel<EquipBreakManager>(beUpgreadeEquip, tellPower());
}
void GearDetail::BtnOfRemould() {
    if (beUpgreadeEquip->Level < kRemouldLevel) return sayTip("强化到5级才能变更属性！");
    UIManagerBase::Instances()->OpenPanel<EquipmentRemouldManager>(beUpgreadeEquip, tellPower());
}
