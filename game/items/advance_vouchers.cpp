/*
 * Works out which heroes a voucher can raise, shows the result beforehand and carries it out when
 * the player agrees. starsAfter holds the rule for all of it: heroesFor filters by it,
 * _OnPanelShown draws the preview from it, and ClickSure asks it again before the voucher is
 * spent. Hero and voucher reach the window through two globals.
 */
#include "game/items/advance_vouchers.h"

#include "engine/base/lists.h"
#include "engine/base/text.h"
#include "engine/screen/controls.h"
#include "game/core/panel_name.h"
#include "game/heroes/complete_advance.h"
#include "game/heroes/hero_exceptions.h"
#include "game/heroes/raised_facts.h"
#include "game/heroes/role_data_manager.h"
#include "game/items/item_data.h"
#include "game/items/item_data_manager.h"
#include "game/items/items_manager.h"
#include "game/ui/tile.h"

Global<Shared<ItemData>> MakeSureUseAdvancedManager::UsedAdvanced;
Global<Shared<HeroData>> MakeSureUseAdvancedManager::MakeSureUseAdvancedRole;

DESCRIBE_TYPE(MakeSureUseAdvancedManager, fields(Before, After, Price, Facts, Sure), calls(ClickSure, ClickCancel))

int starsAfter(const ItemData& voucher, const HeroData& hero) {
    if (!hero.isOwn || contains(HeroExceptions::canntUseZhiShengQuan, hero.heroID())) return 0;
    // With NeedQuality 4 a hero of 4 gets 5 and others get 0. Without it and with ToQuality 6, a
    // hero of 4 gets 6, and one who has 6 gets 0.
    if (voucher.NeedQuality) return hero.Quality == voucher.NeedQuality ? hero.Quality + 1 : 0;
    return hero.Quality < voucher.ToQuality ? voucher.ToQuality : 0;
}
Rows<HeroData> heroesFor(const ItemData& voucher) {
    return filtered(RoleDataManager::Instance()->RoleList, [&](auto& hero) { return starsAfter(voucher, *hero) > 0; });
}

void MakeSureUseAdvancedManager::_OnPanelShown() {
    auto& hero = MakeSureUseAdvancedRole.get();
    auto& voucher = UsedAdvanced.get();
    if (!hero) hero = RoleDataManager::Instance()->RoleList.front();
    if (!voucher) voucher = ItemDataManager::Instance()->CreateItem(AllItems::六星直升卷);
    const int stars = starsAfter(*voucher, *hero);
    Sure->on = stars > 0;
    // Where starsAfter gives 0, the hero's own quality is kept and both sides show the same stars.
    const HeroData now = withStars(*hero, hero->Quality), next = withStars(*hero, std::max(stars, hero->Quality));
    Before->showHero(*hero);
    After->showHero(next);
    Price->text = fillIn("将用掉1张{0}", voucher->ItemName);
    showRaised(Facts, now, next);
}

void MakeSureUseAdvancedManager::ClickSure() {
    auto hero = MakeSureUseAdvancedRole.get();
    auto voucher = UsedAdvanced.get();
    const int stars = starsAfter(*voucher, *hero);
    if (!stars) return;  // he has them already
    // Hero and stars are captured by value, so the raise doesn't depend on the globals any more.
    Action<> raise(this, [hero, stars] { CompleteAdvanceManager::Raise(hero, stars); });
    if (!ItemsManager::Instances()->UseItem(voucher->ItemID, 1, raise, {}, QPayReason::升级物品, hero->RoleID, 1))
        return;
    HidePanelSelf();
    HidePanel(PanelName::UseAdvanced_Window);  // where it was chosen
    HidePanel(PanelName::HerosAdvance_Window);
    ShowPanel(PanelName::CompleteAdvance);
}
