#include "game/items/advance_vouchers.h"

#include "engine/base/lists.h"
#include "engine/base/text.h"
#include "engine/screen/controls.h"
#include "game/flow/hero_exceptions.h"
#include "game/heroes/role_data_manager.h"
#include "game/items/item_data.h"
#include "game/items/item_data_manager.h"
#include "game/items/items_manager.h"
#include "game/ui/growth.h"
#include "game/ui/text_format.h"
#include "game/ui/tile.h"
#include "game/ui/tips_window.h"

Global<Shared<ItemData>> MakeSureUseAdvancedManager::UsedAdvanced;
Global<Shared<HeroData>> MakeSureUseAdvancedManager::MakeSureUseAdvancedRole;

DESCRIBE_TYPE(MakeSureUseAdvancedManager, fields(Before, After, Price, Facts, Question, Done, Sure),
              calls(ClickSure, ClickCancel))

int starsAfter(const ItemData& voucher, const HeroData& hero) {
    if (!hero.isOwn || contains(HeroExceptions::canntUseZhiShengQuan, hero.heroID())) return 0;
    if (voucher.NeedQuality) return hero.Quality == voucher.NeedQuality ? hero.Quality + 1 : 0;
    return hero.Quality < voucher.ToQuality ? voucher.ToQuality : 0;
}
Rows<HeroData> heroesFor(const ItemData& voucher) {
    return filtered(RoleDataManager::Instance()->RoleList, [&](auto& hero) { return starsAfter(voucher, *hero) > 0; });
}

static std::array<int, 4> strengthOf(const HeroData& hero) {
    auto now = RoleDataManager::getRoleAttribute(hero, hero.Level, hero.Quality);
    return {int(now.HP), int(now.Attack), int(now.PhysicsDefense), int(now.MagicDefense)};
}

void MakeSureUseAdvancedManager::_OnPanelShown() {
    auto& hero = MakeSureUseAdvancedRole.get();
    auto& voucher = UsedAdvanced.get();
    if (!hero) hero = RoleDataManager::Instance()->RoleList.front();
    if (!voucher) voucher = ItemDataManager::Instance()->CreateItem(AllItems::六星直升卷);
    const int stars = starsAfter(*voucher, *hero);
    Sure->on = stars > 0;
    HeroData next = *hero;
    next.Quality = std::max(stars, hero->Quality);
    Before->showHero(*hero);
    After->showHero(next);
    Price->text = fillIn("将用掉 1 张{0}", voucher->ItemName);
    Question->show();
    Done->hide();
    auto now = strengthOf(*hero), then = strengthOf(next);
    for (size_t i = 0; i < Facts.size(); i++) {
        Facts[i]->below("Was")->get<Label>()->text = withCommas(now[i]);
        Facts[i]->below("Value")->get<Label>()->text = withCommas(then[i]);
    }
}

void MakeSureUseAdvancedManager::ClickSure() {
    auto hero = MakeSureUseAdvancedRole.get();
    auto voucher = UsedAdvanced.get();
    const int stars = starsAfter(*voucher, *hero);
    if (!stars) return;  // he has them already
    const HeroData before = *hero;
    Action<> raise(this, [hero, stars] {
        while (hero->Quality < stars) RoleDataManager::Instance()->QualityUp(*hero);
    });
    if (!ItemsManager::Instances()->UseItem(voucher->ItemID, 1, raise, {}, QPayReason::升级物品, hero->RoleID, 1))
        return;
    Question->hide();
    Done->show();
    celebrate(before);
}

void MakeSureUseAdvancedManager::celebrate(const HeroData& before) {
    auto was = strengthOf(before), is = strengthOf(*MakeSureUseAdvancedRole.get());
    std::vector<GrownNumber> numbers;
    for (size_t i = 0; i < Facts.size(); i++)
        numbers.push_back({Facts[i]->below("Value")->get<Label>(), double(was[i]), double(is[i])});
    celebrateGrowth(After->object(), numbers);
}
