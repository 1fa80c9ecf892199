#include "game/gear/rune_upgrade_window.h"

#include "engine/base/lists.h"
#include "engine/base/settings_store.h"
#include "engine/screen/controls.h"
#include "game/core/panel_name.h"
#include "game/gear/rune_data_manager.h"
#include "game/heroes/fight_team.h"
#include "game/ui/event_center.h"
#include "game/ui/growth.h"
#include "game/ui/text_format.h"
#include "game/ui/tile.h"
#include "game/ui/tile_list.h"
#include "game/ui/tips_window.h"

Global<Shared<HeroData>> RuneUpgradeWindow::role;
const PanelName RuneUpgradeWindow::kPanel = PanelName::BlessUpgradePanel;
DESCRIBE_TYPE(RuneUpgradeWindow,
              fields(Upgraded, consumeRuneArray, runeBackpack, uName, uattribute, uValue, Progress, oneKeySelectButton,
                     cancelButton, Sure, Nobody),
              calls(BtnOfTakeOut, BtnOfOnkeySelect, BtnOfCancelUpgrade, BtnOfSureUpgrade))

void RuneUpgradeWindow::_OnPanelShown() {
    if (!runes()->GetUpgradeRune()) runes()->SelectUpgradeRune(RuneDataManager::CreateRune(1007, 1));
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
    Sure->get<Button>()->on = isAny;
    Progress->text = isAny ? fillIn("经验 +{0}", gained) : "选出要吃掉的源晶，最多五颗";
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

void RuneUpgradeWindow::BtnOfClickBackpack(int pos) {
    runes()->SelectConsumeRune(runeList.at(size_t(pos)));
    refresh();
}
void RuneUpgradeWindow::BtnOfTakeOut(int place) {
    if (auto rune = runes()->GetConsumeRune().at(size_t(place))) runes()->SelectConsumeRune(rune);
    refresh();
}
void RuneUpgradeWindow::BtnOfOnkeySelect() {
    if (!runes()->OnKeySelectRune()) sayTip("源晶达到最高等级！");
    else if (runeList.empty()) sayTip("没有多余的源晶了");
    refresh();
}
void RuneUpgradeWindow::BtnOfCancelUpgrade() {
    runes()->ClearConsumeArray();
    refresh();
}

void RuneUpgradeWindow::BtnOfSureUpgrade() {
    auto rune = runes()->GetUpgradeRune();
    const float before = RuneDataManager::getRuneAttribute(*rune).Value;
    const int level = rune->Level;
    SettingsStore::Group together(settings());
    if (runes()->SureUpgrade(role)) EventCenter::Broadcast("SourceDiamonds");
    else sayTip("源晶达到最高等级！");
    runes()->SelectUpgradeRune(rune);
    refresh();
    if (rune->Level == level) return;
    auto [name, value] = RuneDataManager::getRuneAttribute(*rune);
    celebrateGrowth(Upgraded->object(),
                    {{.label = uValue, .from = double(int(before)), .to = double(int(value)), .keepsGain = true}});
    if (role.get()) FightTeam::Instance()->ShowPower(role);
}
