#include "game/heroes/hero_break.h"

#include "engine/base/lists.h"
#include "engine/base/random.h"
#include "engine/base/text.h"
#include "game/core/panel_name.h"
#include "game/heroes/fight_team.h"
#include "game/heroes/hero_stage.h"
#include "game/heroes/role_data_manager.h"
#include "game/items/items_manager.h"
#include "game/ui/goods_cost.h"
#include "game/ui/growth.h"
#include "game/ui/tips_window.h"

Global<Shared<HeroData>> HeroBreakManager::role;
const PanelName HeroBreakManager::kPanel = PanelName::HeroBreakPanel;
DESCRIBE_TYPE(HeroBreakManager,
              fields(Stage, Name, level, Percent, Gain, GainText, expValue, needItem, breakImage, Costs, Complete, Try),
              calls(BtnOfBreak))

void HeroBreakManager::_OnPanelShown() {
    if (!role.get()) role = RoleDataManager::Instance()->RoleList.front();
    listen(ItemsManager::onAddItems, &HeroBreakManager::ItemsManager_onAddItems);
    InitEffect();
    RefreshUI();
}

void HeroBreakManager::InitEffect() { breakImage->hide(); }

void HeroBreakManager::RefreshUI() {
    const HeroData& hero = *role.get();
    const bool isComplete = hero.Level >= HeroData::kTopLevel;
    heroBreakData = RoleDataManager::GetBreakData(hero.Level);
    Stage->present(hero);
    Name->text = hero.RoleName;
    level->text = textOf(hero.Level);
    const float share = isComplete ? 1 : float(hero.breakExp) / float(std::max(heroBreakData.NeedExp, 1));
    expValue->amount = clamp01(share);
    Percent->text = isComplete ? "已突破至最高等级！" : fillIn("{0}/{1}", hero.breakExp, heroBreakData.NeedExp);
    Costs->setActive(!isComplete);
    Try->setActive(!heroBreakData.AddExp.empty());
    Complete->setActive(isComplete);
    showCosts();
}

// Gold, plasma, and fragments
static std::pair<std::vector<int>, std::vector<int>> pricesOf(const HeroData& hero, const HeroBreakClass& step) {
    const bool isUniversal = contains(HeroBreakManager::breakUseUniversalDebris, hero.heroID());
    return {{int(AllItems::金币), int(AllItems::等离子), isUniversal ? int(AllItems::万能碎片) : hero.DebrisID},
            {step.Coin, step.Plasma, isUniversal ? step.Debris * 3 : step.Debris}};
}

int HeroBreakManager::fragmentsFor(const HeroData& hero) {
    if (hero.Level < HeroData::kUsualTopLevel || hero.Level >= HeroData::kTopLevel) return 0;
    auto [goods, counts] = pricesOf(hero, RoleDataManager::GetBreakData(hero.Level));
    return goods.back() == hero.DebrisID ? counts.back() : 0;
}

void HeroBreakManager::showCosts() {
    auto [goods, counts] = pricesOf(*role.get(), heroBreakData);
    for (size_t i = 0; i < needItem.size(); i++) needItem[i]->ask(goods.at(i), counts.at(i));
}

// The weights share the draws from 0 to 99; a draw of 100 brings the first gain, too.
static size_t drawGain(const HeroBreakClass& step) {
    int draw = Random::through(0, 100);
    for (size_t i = 0; i < step.Pro.size(); i++)
        if ((draw -= step.Pro[i]) < 0) return i;
    return 0;
}

std::optional<size_t> HeroBreakManager::attempt(const Shared<HeroData>& hero, Action<> tooPoor) {
    const HeroBreakClass step = RoleDataManager::GetBreakData(hero->Level);
    if (step.AddExp.empty()) return {};
    const size_t gain = drawGain(step);
    Action<> take([&] { RoleDataManager::Instance()->HeroBreak(hero->RoleID, step.AddExp.at(gain)); });
    auto [goods, counts] = pricesOf(*hero, step);
    const bool isPaid = ItemsManager::Instances()->UseItems(goods, counts, take, tooPoor, QPayReason::升级物品,
                                                            hero->RoleID, hero->Level);
    return isPaid ? std::optional(gain) : std::nullopt;
}

void HeroBreakManager::BtnOfBreak() {
    auto hero = role.get();
    if (hero->Level >= HeroData::kTopLevel) return sayTip("已突破至最高等级！");
    if (heroBreakData.AddExp.empty() || !std::exchange(isCanClick, false)) return;
    callLater(1, &HeroBreakManager::WaitTime);
    InitEffect();
    const int before = hero->Level;
    if (auto gain = attempt(hero)) celebrate(*gain, before);
}

void HeroBreakManager::celebrate(size_t gain, int levelBefore) {
    static constexpr std::array kWords{"有所领悟", "豁然开朗", "势如破竹！"};
    const int exp = heroBreakData.AddExp.at(gain), now = role->Level;
    const bool isHigher = now > levelBefore;
    const float shown = expValue->amount;
    RefreshUI();
    if (!isHigher) {
        const float goal = expValue->amount;
        tweenNumber(expValue, shown, goal, .4f, [this](float amount) { expValue->amount = amount; });
    }
    GainText->text = isHigher ? "突破成功！" : kWords.at(std::min(gain, kWords.size() - 1));
    Gain->text = isHigher ? "等级 " + textOf(now) : "+" + textOf(exp);
    breakImage->show();
    Stage->react(isHigher ? "Jump" : "Wave");
    if (!isHigher) return;
    celebrateGrowth(Stage->object(), {{level, double(levelBefore), double(now)}});
    FightTeam::Instance()->ShowPower(role);
}
