#include "game/heroes/ties_upgrade_window.h"

#include "engine/base/text.h"
#include "engine/screen/controls.h"
#include "game/core/panel_name.h"
#include "game/heroes/role_data_manager.h"
#include "game/items/item_data_manager.h"
#include "game/items/items_manager.h"
#include "game/items/lookups.h"
#include "game/ui/button_effects.h"
#include "game/ui/growth.h"
#include "game/ui/next_step.h"
#include "game/ui/tips_window.h"

Global<Shared<HeroData>> TiesUpgrade_Window::role;
Global<int> TiesUpgrade_Window::part;
Global<Action<>> TiesUpgrade_Window::action;
const PanelName TiesUpgrade_Window::kPanel = PanelName::TiesUpgrade_Window;
DESCRIBE_TYPE(TiesUpgrade_Window,
              fields(iconFrom, iconTo, attributeName, currLevel, nextLevel, currBonus, nextBonus, matrial1Num,
                     matrial2Num, Upgrade),
              calls(BtnOfUpgrade))

static constexpr AllItems kPlasma = AllItems::等离子, kCore = AllItems::羁绊之核;

void TiesUpgrade_Window::OnShow(Shared<HeroData> of, int ofPart, Action<> raise) {
    role = std::move(of);
    part = ofPart;
    action = std::move(raise);
}

void TiesUpgrade_Window::_OnPanelShown() {
    hero = *role ? *role : RoleDataManager::Instance()->RoleList.at(0);
    info = TiesDataManager::GetTiesInfo(hero->heroID());
    iconTo->sprite = Lookups::GetSprite(hero->heroID(), true);
    iconFrom->sprite = Lookups::GetSprite(info->TiesID.at(part), true);
    for (int i = 0; i < 2; i++) attributeName.at(i)->text = attributeNames.at(part * 2 + i);
    draw();
}

void TiesUpgrade_Window::draw() {
    int level = hero->tiesLevel.at(part), next = std::min(level + 1, TiesDataManager::kLastLevel);
    auto show = [&](auto& levels, auto& bonuses, int at) {
        for (auto& label : levels) label->text = "等级." + textOf(at);
        auto row = TiesDataManager::GetTiesPluesByLevel(part, at);
        bonuses.at(0)->text = textOf(row->Plues1) + "%";
        bonuses.at(1)->text = textOf(row->Plues2) + "%";
    };
    show(currLevel, currBonus, level);
    show(nextLevel, nextBonus, next);
    bool isLast = level >= TiesDataManager::kLastLevel;
    if (!isLast) cond = TiesDataManager::GetTiesConditionByLevel(part, level);
    auto showPrice = [&](Ref<Label> label, AllItems goods, int price) {
        int held = ItemDataManager::Instance()->getItemAmount(goods);
        label->text = textOf(held) + "/" + textOf(price);
        label->colour = held < price ? Colour{.89f, .25f, .24f} : Colour{.12f, .62f, .42f};
        return held >= price;
    };
    const bool hasPlasma = showPrice(matrial1Num, kPlasma, isLast ? 0 : cond->Price);
    const bool hasCores = showPrice(matrial2Num, kCore, isLast ? 0 : cond->TiesStone);
    markNext(Upgrade->object(), hasPlasma && hasCores);
    showReady(Upgrade->object(), !isLast);
    const bool waits = !isLast && !TiesDataManager::isFriendReady(*hero, part);
    Upgrade->on = !waits;
    Upgrade->object()->below<Label>()->text = waits ? TiesDataManager::conditionOf(*hero, part) : "提升";
}

void TiesUpgrade_Window::BtnOfUpgrade() {
    int level = hero->tiesLevel.at(part);
    if (level >= TiesDataManager::kLastLevel) return sayTip("已达到最大等级!");
    if (!TiesDataManager::isFriendReady(*hero, part)) return;
    ItemsManager::Instances()->UseItems({int(kPlasma), int(kCore)}, {cond->Price, cond->TiesStone},
                                        Action<>(this, &TiesUpgrade_Window::raised), {}, QPayReason::升级物品,
                                        AllItems::升级羁绊, level);
}

void TiesUpgrade_Window::raised() {
    auto before = TiesDataManager::GetTiesPluesByLevel(part, hero->tiesLevel.at(part));
    if (*action) (*action)();
    else TiesDataManager::UpgradeHeroTies(*hero, part);
    draw();
    auto now = TiesDataManager::GetTiesPluesByLevel(part, hero->tiesLevel.at(part));
    celebrateGrowth(iconTo->object()->parent(), {{currBonus.at(0), double(before->Plues1), double(now->Plues1), "%"},
                                                 {currBonus.at(1), double(before->Plues2), double(now->Plues2), "%"}});
}
