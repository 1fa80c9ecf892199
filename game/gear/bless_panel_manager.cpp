#include "game/gear/bless_panel_manager.h"

#include "engine/screen/controls.h"
#include "game/ads_mail/ads_egy_sup_manager.h"
#include "game/core/goods_kinds.h"
#include "game/core/panel_name.h"
#include "game/flow/goods_givers.h"
#include "game/gear/rune_data_manager.h"
#include "game/gear/rune_upgrade_window.h"
#include "game/heroes/fight_team.h"
#include "game/heroes/role_data_manager.h"
#include "game/items/items_manager.h"
#include "game/tasks/achievement_data_manager.h"
#include "game/ui/audio_manager.h"
#include "game/ui/growth.h"
#include "game/ui/price_button.h"
#include "game/ui/text_format.h"
#include "game/ui/tile.h"
#include "game/ui/tile_list.h"
#include "game/ui/tips_window.h"

Global<Shared<HeroData>> BlessPanelManager::role;
DESCRIBE_TYPE(BlessPanelManager,
              fields(equipPart, Luck, Package, BlessButton, DiamondButton, checkAuto, Found, Capacity, HeroName, Name,
                     Describe, Attribute, Info, Equip, Cancel, TakeOff, Lock, Unlock, Upgrade, Sphere, Nobody),
              calls(BtnOfBless, BlessByDiamond, OnToggleValueChange, LockButton, SellOneKey, ComPoundOneKey,
                    BtnOfUpgrade, EquipButton, CancelButton, ChooseEquipRune, TakeOffButton))

static bool isRune(GoodsId goods) { return kindOf(goods) == GoodsKind::Rune; }
static const GoodsGiver altar(GiverTurn::OwnPages,
                              {.page = {PanelName::BlessPanel}, .gives = isRune, .name = "祈福台"});

static std::array<Shared<RunesData>, 8>& wornBy(const Shared<HeroData>& hero) {
    return RuneDataManager::getRoleRuneList(*hero);
}
static std::string mainOf(const RunesData& rune) {
    if (rune.Quality == 1) return "";  // dust gives nothing
    auto [name, value] = RuneDataManager::getRuneAttribute(rune);
    return fillIn("{0}: +{1}", name, int(value));
}

void BlessPanelManager::_OnPanelShown() {
    if (!role.get()) role = FightTeam::Instance()->ToPlayRole[0];
    if (!role.get()) role = RoleDataManager::Instance()->RoleList.front();
    selectInEquip = -1;
    selectInPackage = 0;
    equipKey = false;
    Found->object()->hide();
    refreshBlessPart();
    refreshEquipPart();
    refreshPackage();
}
void BlessPanelManager::_OnPanelHidden() {
    stopAuto();
    AdsEgySupManager::IsShowDia = AdsEgySupManager::IsShowCoin = false;
}

// ---- The bless ----------------------------------------------------------------------------------------------------

void BlessPanelManager::refreshBlessPart() {
    for (size_t i = 0; i < Luck.size(); i++) Luck[i]->get<Image>()->grey = int(i) <= RuneDataManager::BlessKey ? 0 : 1;
    BlessButton->ask(AllItems::金币, RuneDataManager::getBlessPrice("Gold"));
    DiamondButton->ask(AllItems::钻石, RuneDataManager::getBlessPrice("Diamond"));
}

void BlessPanelManager::present(const RunesData& rune) {
    Found->object()->show();
    Found->showGear(rune);
    celebrateGrowth(Found->object());
}

bool BlessPanelManager::hasRoom() {
    if (runes()->HasPlaceOrNot()) return true;
    sayTip("背包已满，请先清理背包");
    stopAuto();
    return false;
}

void BlessPanelManager::found(const Shared<RunesData>& rune) {
    auto kept = equipKey ? chosen() : rune;  // what waits for its place isn't exchanged
    runes()->AddToPackage(rune);
    selectInPackage = indexOf(runes()->RuneList, kept);
    AchievementDataManager::Instance()->FinishIntensify(3);
}

void BlessPanelManager::OnToggleValueChange(bool value) {
    isAuto = value;
    BlessButton->object()->below("Text")->get<Label>()->text = isAuto ? "自动探索" : "探索";
    if (!isAuto) cancelCall(&BlessPanelManager::Bless);
}
void BlessPanelManager::stopAuto() {
    cancelCall(&BlessPanelManager::Bless);
    checkAuto->set(false);
}

void BlessPanelManager::BtnOfBless() {
    if (isCalling(&BlessPanelManager::Bless)) stopAuto();
    Bless();
}

void BlessPanelManager::Bless() {
    constexpr float kPace = .25f;
    if (!hasRoom()) return;
    Shared<RunesData> rune;
    Action<> take(this, [&] { found(rune = RuneDataManager::BlessProduceRune()); });
    Action<> refused = isAuto ? Action<>(this, &BlessPanelManager::stopAuto)
                              : AdsEgySupManager::haveAward(-11, AdsEgySupManager::IsShowCoin,
                                                            {this, &BlessPanelManager::refreshBlessPart});
    const bool isPaid = ItemsManager::Instances()->UseItem(AllItems::金币, RuneDataManager::getBlessPrice("Gold"), take,
                                                           refused, QPayReason::购买物品, AllItems::源晶祈福, 1);
    if (isPaid) present(*rune);
    refreshBlessPart();
    refreshPackage();
    if (isPaid && isAuto) callLater(kPace, &BlessPanelManager::Bless);
}

void BlessPanelManager::BlessByDiamond() {
    if (!hasRoom()) return;
    Shared<RunesData> rune;
    Action<> take(this, [&] { found(rune = RuneDataManager::BlessByDiamond()); });
    Action<> film = AdsEgySupManager::haveAward(-4, AdsEgySupManager::IsShowDia);
    if (!ItemsManager::Instances()->UseItem(AllItems::钻石, RuneDataManager::getBlessPrice("Diamond"), take, film,
                                            QPayReason::购买物品, AllItems::源晶祈福, 1))
        return;
    present(*rune);
    refreshBlessPart();
    refreshPackage();
}

// ---- The bag ------------------------------------------------------------------------------------------------------

void BlessPanelManager::refreshPackage() {
    const int count = int(runes()->RuneList.size());
    selectInPackage = std::min(std::max(selectInPackage, 0), count - 1);
    Nobody->setActive(!count);
    Capacity->text = fillIn("容量：{0}/{1}", count, RuneDataManager::kBagSize);
    Package->show(count, {this, &BlessPanelManager::draw}, {this, &BlessPanelManager::chooseRune});
    showChosen();
}
void BlessPanelManager::draw(int index, Ref<Tile> tile) {
    auto& rune = runes()->RuneList[size_t(index)];
    tile->showGear(*rune);
    tile->markKept(rune->isLocked);
    tile->choose(selectInEquip < 0 && index == selectInPackage);
}

Shared<RunesData> BlessPanelManager::chosen() const {
    if (selectInEquip >= 0) return wornBy(role)[size_t(selectInEquip)];
    return selectInPackage >= 0 ? runes()->RuneList[size_t(selectInPackage)] : nullptr;
}

void BlessPanelManager::showChosen() {
    auto rune = chosen();
    const bool isWorn = selectInEquip >= 0;
    Info->setActive(bool(rune));
    for (ObjectRef button : {Equip, Cancel, TakeOff, Lock, Unlock, Upgrade}) button->hide();
    if (!rune) return;
    const bool isDust = rune->Quality == 1;
    Name->text = rune->Name + " +" + textOf(rune->Level);
    Describe->text = rune->Describe;
    Attribute->text = mainOf(*rune);
    Equip->setActive(!isWorn && !equipKey && !isDust);
    Cancel->setActive(equipKey);
    TakeOff->setActive(isWorn);
    Lock->setActive(!isWorn && !rune->isLocked);
    Unlock->setActive(!isWorn && rune->isLocked);
    Upgrade->setActive(!isDust);
}

void BlessPanelManager::chooseRune(int value) {
    selectInPackage = value;
    selectInEquip = -1;
    equipKey = false;
    refreshEquipPart();
    refreshPackage();
}
void BlessPanelManager::LockButton() {
    auto rune = chosen();
    if (!rune || selectInEquip >= 0) return;
    runes()->LockRune(rune);
    selectInPackage = indexOf(runes()->RuneList, rune);
    refreshPackage();
}
void BlessPanelManager::SellOneKey() {
    runes()->SaleRunesOneKey();
    refreshPackage();
    sayTip("出售源晶成功");
}
void BlessPanelManager::ComPoundOneKey() {
    Action<> compound(this, [this] {
        auto grown = runes()->CompoundRunesOneKey();
        chooseRune(grown ? indexOf(runes()->RuneList, grown) : 0);
        if (grown) present(*grown);
    });
    if (!runes()->IsContainSeniorRune()) return compound();
    TipsWindow::Instance()->CreatPopWindow("会用掉高品质的源晶，真的要合成吗？", compound, {}, true);
}

void BlessPanelManager::BtnOfUpgrade() {
    auto rune = chosen();
    if (!rune || rune->Quality == 1 || rune->Level >= rune->MaxLevel) return sayTip("未选择源晶或源晶达到最高等级！");
    runes()->SelectUpgradeRune(rune);
    ShowPanel<RuneUpgradeWindow>(selectInEquip >= 0 ? role.get() : nullptr);
}

// ---- The hero's places --------------------------------------------------------------------------------------------

void BlessPanelManager::refreshEquipPart() {
    const int open = RoleDataManager::getOpenRuneHole(*role.get());
    HeroName->text = role->RoleName;
    for (size_t i = 0; i < equipPart.size(); i++) {
        auto& rune = wornBy(role)[i];
        const bool isOpen = rune || int(i) < open;
        equipPart[i]->child("Face")->setActive(bool(rune));
        equipPart[i]->child("Free")->setActive(!rune && isOpen);
        equipPart[i]->child("Lock")->setActive(!isOpen);
        equipPart[i]->child("Arrows")->setActive(isOpen && equipKey);
        equipPart[i]->get<Button>()->on = isOpen;
        if (!rune) continue;
        auto tile = equipPart[i]->child("Face")->get<Tile>();
        tile->showGear(*rune);
        tile->choose(int(i) == selectInEquip);
    }
}

void BlessPanelManager::EquipButton() {
    if (selectInPackage < 0) return sayTip("还未选择装备的源晶,请先选择");
    equipKey = true;
    refreshEquipPart();
    showChosen();
}
void BlessPanelManager::CancelButton() {
    equipKey = false;
    refreshEquipPart();
    showChosen();
}

void BlessPanelManager::ChooseEquipRune(int id) {
    if (std::exchange(equipKey, false)) {
        runes()->InlayRune(*role.get(), runes()->RuneList.at(size_t(selectInPackage)), id);
        AudioManager::Instance()->PlayButton("equip");
        FightTeam::Instance()->ShowPower(role);
    } else if (!wornBy(role)[size_t(id)]) {
        return sayTip("当前装备栏没有装备源晶！");
    }
    selectInEquip = id;
    refreshEquipPart();
    refreshPackage();
}
void BlessPanelManager::TakeOffButton() {
    if (selectInEquip < 0) return sayTip("请选择要卸下的源晶");
    runes()->TakeOffRune(*role.get(), std::exchange(selectInEquip, -1));
    refreshEquipPart();
    refreshPackage();
    FightTeam::Instance()->ShowPower(role);
}
