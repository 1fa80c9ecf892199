/*
 * Fills the tab of a hero's ties: a card for each part, a bar for the share that is opened, and
 * the sums of what he inherits. TiesUI::show keeps the hero and hands him to the cards along with
 * their index. Both button handlers work on the hero kept there, so show has to come before them.
 * They change nothing themselves but pass on a callback, which alters the ties and then draws the
 * whole tab anew through changed().
 */
#include "game/heroes/ties_view.h"

#include "engine/base/text.h"
#include "game/heroes/fight_team.h"
#include "game/heroes/role_data_manager.h"
#include "game/heroes/ties_upgrade_window.h"
#include "game/items/items_manager.h"
#include "game/items/lookups.h"
#include "game/ui/ui_manager.h"

DESCRIBE_TYPE(TiesRoleUI, fields(unLock, canUnLock, locked, btnOpenTies, btnOpenMask, Step, tiesLevel, tiesName,
                                 condition, attribute1, attribute2, headIcon, consumeIcon, consumeNum))
DESCRIBE_TYPE(TiesUI, fields(lifeValue, attackValue, mdValue, pdValue, critValue, dodgeValue, roleUI, lightBox),
              calls(BtnOfOpenLock, BtnOfUpgradeLock))

void TiesRoleUI::show(const HeroData& hero, int part) {
    Shared<TiesInfo> info = TiesDataManager::GetTiesInfo(hero.heroID());
    Shared<TiesCondition> step = TiesDataManager::GetTiesCondition(hero)[part];
    Shared<TiesPlues> bonus = TiesDataManager::GetTiesPlues(hero)[part];
    // All three are dereferenced further down, so a part that lacks one of them hides its card and
    // leaves on the next line.
    object()->setActive(info && step && bonus);
    if (!object()->shown()) return;

    const int opened = TiesDataManager::opened(hero), friendID = info->TiesID.at(part);
    const bool isReady = TiesDataManager::isFriendReady(hero, part);
    // Parts open in order, and opened is both their number and the index of the next one: with 2
    // opened, parts 0 and 1 are unLock, part 2 is canUnLock, and from 3 on they are locked.
    unLock->setActive(part < opened);
    canUnLock->setActive(part == opened);
    locked->setActive(part > opened);
    btnOpenTies->setActive(hero.tiesLevel[part] < TiesDataManager::kLastLevel);
    btnOpenMask->setActive(!isReady);
    Step->grey = isReady ? 0 : 1;
    for (auto& head : headIcon) head->sprite = Lookups::GetSprite(friendID, true);
    headIcon.at(1)->grey = isReady ? 0 : 1;
    tiesLevel->text = "等级." + textOf(hero.tiesLevel[part]);
    // One string holds the names of all parts, parted by commas; at() throws if it has fewer names
    // than there are parts.
    tiesName->text = split(info->TiesName, ",").at(part);
    condition->text = TiesDataManager::conditionOf(hero, part);
    attribute1->text = textOf(bonus->Plues1) + "%";
    attribute2->text = textOf(bonus->Plues2) + "%";
    consumeNum.at(0)->text = textOf(step->Price);
    consumeNum.at(1)->text = textOf(step->TiesStone);
}

void TiesUI::show(const Shared<HeroData>& of) {
    hero = of;
    for (size_t part = 0; part < roleUI.size(); part++) roleUI[part]->show(*hero, int(part));
    // Both are made float before the division: 1 of 4 gives .25, where whole numbers would give 0.
    lightBox->amount = float(TiesDataManager::opened(*hero)) / float(roleUI.size());
    FightAttribute all = TiesDataManager::GetFightAttribute(*hero);
    for (auto& [label, value] : {std::pair(lifeValue, all.HP),
                                 {attackValue, all.Attack},
                                 {mdValue, all.MagicDefense},
                                 {pdValue, all.PhysicsDefense},
                                 {critValue, all.CritChance},
                                 {dodgeValue, all.Dodge}})
        label->text = fixedText(value, 2);
}

void TiesUI::changed() {
    show(hero);
    FightTeam::Instance()->ShowPower(hero);
}

void TiesUI::BtnOfOpenLock(int part) {
    // Opening costs what the row of level 0 says.
    auto price = TiesDataManager::GetTiesConditionByLevel(part, 0);
    auto open = [this, part] {
        TiesDataManager::OpenHeroTies(*hero, part);
        changed();
    };
    // Items and amounts belong together by position: Price is for 等离子, TiesStone for 羁绊之核.
    ItemsManager::Instances()->UseItems({int(AllItems::等离子), int(AllItems::羁绊之核)},
                                        {price->Price, price->TiesStone}, Action<>(this, open), {},
                                        QPayReason::购买物品, 0, 1);
}

void TiesUI::BtnOfUpgradeLock(int part) {
    auto raise = [this, part] {
        TiesDataManager::UpgradeHeroTies(*hero, part);
        changed();
    };
    UIManagerBase::Instances()->OpenPanel<TiesUpgrade_Window>(hero, part, Action<>(this, raise));
}
