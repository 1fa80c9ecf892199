#include "game/cards_skins/test_skin_end_manager.h"

#include "engine/base/text.h"
#include "engine/screen/widget.h"
#include "game/cards_skins/skin_deals.h"
#include "game/core/player_prefs.h"
#include "game/core/reset_table.h"
#include "game/heroes/hero_exceptions.h"
#include "game/heroes/hero_stage.h"
#include "game/heroes/role_data_manager.h"
#include "game/items/items_manager.h"
#include "game/ui/price_button.h"
#include "game/ui/tips_window.h"

Global<Shared<HeroData>> TestSkinEndManager::hero;
DESCRIBE_TYPE(TestSkinEndManager, fields(Stage, Name, Buy, discountTip), calls(BtnOfBuy))

// Asking moves what an older game kept into the save.
static const AtReset oldDiscount("TestSkinEndManager::ReadOldData",
                                 [] { MPlayerPrefs::GetString(TestSkinEndManager::SAVE_FRIST_DISCOUNT); });
bool TestSkinEndManager::FristDiscount() { return MPlayerPrefs::HasKey(SAVE_FRIST_DISCOUNT); }

int TestSkinEndManager::price() const {
    const int full = HeroExceptions::GetSkinMoney(*hero.get());
    return FristDiscount() ? full : full / 2;
}

void TestSkinEndManager::_OnPanelShown() {
    auto heroes = RoleDataManager::Instance();
    if (!hero.get()) hero = heroes->FindSkin(heroes->RoleList.front()->skins.back());
    const HeroData& skin = *hero.get();
    if (price() <= 0 || heroes->FindSkin(skin.RoleID)->isOwn) return HidePanelSelf();  // bought elsewhere meanwhile
    Stage->present(skin);
    Name->text = fillIn("{0}·{1}", skin.RoleName, skin.BackIcon);
    discountTip->setActive(!FristDiscount());
    Buy->ask(AllItems::钻石, price(), FristDiscount() ? 0 : HeroExceptions::GetSkinMoney(skin));
}

void TestSkinEndManager::BtnOfBuy() {
    const SkinDeals::Price cost{AllItems::钻石, price()};
    SkinDeals::askFirst(*RoleDataManager::Instance()->FindRoleInRolelist(hero->RoleID), cost,
                        {this, &TestSkinEndManager::buy});
}
void TestSkinEndManager::buy() {
    const int skin = hero->RoleID;
    if (price() <= 0 || RoleDataManager::Instance()->FindSkin(skin)->isOwn) return HidePanelSelf();
    Action<> take(this, [skin] {
        RoleDataManager::Instance()->BuySkin(skin);
        MPlayerPrefs::SetString(SAVE_FRIST_DISCOUNT, "b");
    });
    if (!ItemsManager::Instances()->UseItem(AllItems::钻石, price(), take, {}, QPayReason::购买物品, skin, 1)) return;
    sayTip("购买皮肤成功!");
    HidePanelSelf();
}
