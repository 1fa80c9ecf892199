/*
 * Lets the player feed up to five bag runes to the one that RuneDataManager holds as its upgrade
 * rune. The choices live in that manager; the window keeps runeList, the runes on show, whose
 * positions the tiles and clicks use. A click changes the manager and then calls refresh, which
 * draws the window from it again. After an upgrade the same rune stays selected, and a gained
 * level is celebrated.
 */
#include "game/gear/rune_upgrade_window.h"

#include "engine/base/lists.h"
#include "engine/base/settings_store.h"
#include "engine/screen/controls.h"
#include "game/core/panel_name.h"
#include "game/gear/rune_data_manager.h"
#include "game/heroes/fight_team.h"
#include "game/ui/button_effects.h"
#include "game/ui/event_center.h"
#include "game/ui/growth.h"
#include "game/ui/text_format.h"
#include "game/ui/tile.h"
#include "game/ui/tile_list.h"
#include "game/ui/tips_window.h"

// Who wears the rune; handed to SureUpgrade, and may be empty.
Global<Shared<HeroData>> RuneUpgradeWindow::role;
const PanelName RuneUpgradeWindow::kPanel = PanelName::BlessUpgradePanel;
DESCRIBE_TYPE(RuneUpgradeWindow,
              fields(Upgraded, consumeRuneArray, runeBackpack, uName, uattribute, uValue, udescrib, Progress, Name,
                     attribute, describ, oneKeySelectButton, cancelButton, Sure, Nobody, Pressed),
              calls(BtnOfTakeOut, BtnOfOnkeySelect, BtnOfCancelUpgrade, BtnOfSureUpgrade))

void RuneUpgradeWindow::_OnPanelShown() {
    // refresh needs a rune to show. This one lies neither in the bag nor on a hero, so SureUpgrade
    // refuses it.
    if (!runes()->GetUpgradeRune()) runes()->SelectUpgradeRune(RuneDataManager::CreateRune(1007, 1));
    showPressed({});
    refresh();
}

void RuneUpgradeWindow::refresh() {
    auto& rune = runes()->GetUpgradeRune();
    auto& eaten = runes()->GetConsumeRune();
    auto [name, value] = RuneDataManager::getRuneAttribute(*rune);
    Upgraded->showGear(*rune);
    uName->text = fillIn("{0}  等级:{1}", rune->Name, rune->Level);
    uattribute->text = name;
    uValue->text = withCommas(int(value));
    udescrib->text = rune->Describe;
    int gained = 0;
    for (size_t i = 0; i < consumeRuneArray.size(); i++) {
        auto tile = fillPlace(consumeRuneArray[i], bool(eaten[i]));
        if (!tile) continue;
        gained += eaten[i]->Exp;
        tile->showGoods(eaten[i]->ID, 1, eaten[i]->Quality);
    }
    const bool isAny = std::ranges::any_of(eaten, [](auto& one) { return bool(one); });
    oneKeySelectButton->setActive(!isAny);
    cancelButton->setActive(isAny);
    showReady(Sure, isAny);
    Progress->text = isAny ? fillIn("经验 +{0}", gained) : "选出要吃掉的源晶，最多五颗";
    // Renewed before show, since draw and the clicks look runes up in it by position.
    runeList = runes()->GetCloneRuneList();
    Nobody->setActive(runeList.empty());
    runeBackpack->show(int(runeList.size()), {this, &RuneUpgradeWindow::draw},
                       {this, &RuneUpgradeWindow::BtnOfClickBackpack});
}
void RuneUpgradeWindow::draw(int index, Ref<Tile> tile) {
    auto& rune = runeList[size_t(index)];
    tile->showGear(*rune);
    tile->choose(runes()->CurrentRuneSelected(rune));
}

void RuneUpgradeWindow::showPressed(const Shared<RunesData>& rune) {
    Pressed->setActive(bool(rune));
    if (!rune) return;
    auto [name, value] = RuneDataManager::getRuneAttribute(*rune);
    Name->text = rune->Name + " +" + textOf(rune->Level);
    attribute->text = fillIn("{0}:{1}", name, int(value));
    describ->text = rune->Describe;
}

void RuneUpgradeWindow::BtnOfClickBackpack(int pos) {
    showPressed(runeList.at(size_t(pos)));
    runes()->SelectConsumeRune(runeList.at(size_t(pos)));
    refresh();
}
void RuneUpgradeWindow::BtnOfTakeOut(int place) {
    // A copy of the pointer, because SelectConsumeRune empties the place it came from. An empty
    // place is not passed on.
    auto rune = runes()->GetConsumeRune().at(size_t(place));
    showPressed(rune);
    if (rune) runes()->SelectConsumeRune(rune);
    refresh();
}
void RuneUpgradeWindow::BtnOfOnkeySelect() {
    if (!runes()->OnKeySelectRune()) sayTip("源晶达到最高等级！");
    else if (runeList.empty()) sayTip("没有多余的源晶了");
    refresh();
}
void RuneUpgradeWindow::BtnOfCancelUpgrade() {
    runes()->ClearConsumeArray();
    showPressed({});
    refresh();
}

void RuneUpgradeWindow::BtnOfSureUpgrade() {
    if (std::ranges::none_of(runes()->GetConsumeRune(), [](auto& one) { return bool(one); }))
        return sayTip("没有选择可消耗的源晶！");
    auto rune = runes()->GetUpgradeRune();
    // Noted before SureUpgrade, which changes this same rune in place. The text is copied too,
    // because refresh rewrites it.
    const float before = RuneDataManager::getRuneAttribute(*rune).Value;
    const int level = rune->Level;
    const std::string gained = Progress->text;
    SettingsStore::Group together(settings());
    const bool isFed = runes()->SureUpgrade(role);
    if (isFed) EventCenter::Broadcast("SourceDiamonds");
    else sayTip("源晶达到最高等级！");
    // Selecting the rune again clears the places for consumed runes, also after a refusal.
    runes()->SelectUpgradeRune(rune);
    showPressed({});
    refresh();
    // Without a new level the gained exp is told; a refusal has had its tip already.
    if (rune->Level == level) return isFed ? sayTip(gained) : void();
    auto [name, value] = RuneDataManager::getRuneAttribute(*rune);
    // Both ends are cut to whole numbers, as uValue shows them: 12.6 to 15.2 goes from 12 to 15.
    celebrateGrowth(Upgraded->object(),
                    {{.label = uValue, .from = double(int(before)), .to = double(int(value)), .keepsGain = true}});
    if (role.get()) FightTeam::Instance()->ShowPower(role);
}
