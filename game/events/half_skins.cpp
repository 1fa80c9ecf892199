/*
 * Sells eight skins for diamonds at a reduced price, two at most in a festival. A skin is known by
 * its place in two parallel lists, DiscountSkinID and SkinPrice: refresh() draws the places,
 * BuySkin() checks one and asks the player, and buy() pays and records it. The purchases stand in
 * the festival's record, so they are forgotten when another festival begins.
 */
#include "game/events/half_skins.h"

#include "engine/base/lists.h"
#include "engine/base/text.h"
#include "engine/screen/widget.h"
#include "game/ads_mail/ads_egy_sup_manager.h"
#include "game/cards_skins/skin_deals.h"
#include "game/events/festival_center.h"
#include "game/heroes/role_data_manager.h"
#include "game/items/items_manager.h"
#include "game/ui/price_button.h"
#include "game/ui/tile.h"
#include "game/ui/tips_window.h"

DESCRIBE_TYPE(DiscountSkinUI, fields(Face, SkinName, YetBuy, IsOwn, ReayBuy))
DESCRIBE_TYPE(SummerActivity_HalfSkinPurchase, fields(SkinUI, Left), calls(BuySkin))

static FestivalRecord& skinsOfFestival() { return FestivalActivity_CenterManager::Record(); }
static bool isSkinOwned(int skin) { return RoleDataManager::Instance()->FindSkin(skin)->isOwn; }

void SummerActivity_HalfSkinPurchase::refresh() {
    Left->text = fillIn("还能买{0}件", std::max(0, kMost - skinsOfFestival().buySkinCount));
    // The template may hold at most as many tiles as the lists have entries, since at() throws
    // beyond them.
    for (size_t i = 0; i < SkinUI.size(); i++)
        SkinUI[i]->show(DiscountSkinID.at(i), SkinPrice.at(i),
                        contains(skinsOfFestival().buySkinArray, DiscountSkinID[i]));
}

void DiscountSkinUI::show(int skin, int price, bool isBought) {
    const HeroData& row = *RoleDataManager::FindRoleNotClone(skin);
    Face->showGoods(skin);
    SkinName->text = row.BackIcon;
    ReayBuy->ask(AllItems::钻石, price, SkinDeals::priceOf(row).count);
    // One of the three is visible at a time: bought in this festival goes before owned, and the
    // button is left for the rest.
    YetBuy->setActive(isBought);
    IsOwn->setActive(!isBought && isSkinOwned(skin));
    ReayBuy->object()->setActive(!isBought && !isSkinOwned(skin));
}

void SummerActivity_HalfSkinPurchase::BuySkin(int id) {
    const int skin = DiscountSkinID.at(size_t(id));
    if (isSkinOwned(skin)) return sayTip("已经拥有,请勿重复购买!");
    if (skinsOfFestival().buySkinCount >= kMost) return sayTip("限购两次!");
    SkinDeals::askFirst(*RoleDataManager::Instance()->FindRoleInRolelist(skin),
                        {AllItems::钻石, SkinPrice.at(size_t(id))}, {this, [this, id] { buy(id); }});
}
void SummerActivity_HalfSkinPurchase::buy(int id) {
    const int skin = DiscountSkinID.at(size_t(id));
    // Handed to UseItem() as what the payment brings, so the skin, its place in the record and the
    // saving belong to one step.
    Action<> take(this, [skin] {
        FestivalRecord& bought = skinsOfFestival();
        RoleDataManager::Instance()->BuySkin(skin);
        // The count before the purchase is the next free place: the first skin goes to 0, the
        // second to 1. The array has no place 2, which is why BuySkin() refuses at kMost.
        bought.buySkinArray.at(size_t(bought.buySkinCount++)) = skin;
        FestivalActivity_CenterManager::SaveData();
    });
    const bool isPaid = ItemsManager::Instances()->UseItem(AllItems::钻石, SkinPrice.at(size_t(id)), take,
                                                           AdsEgySupManager::haveAward(-4, AdsEgySupManager::IsShowDia),
                                                           QPayReason::购买物品, skin, 1);
    // Without a completed payment nothing has changed, so there is nothing to redraw or announce.
    if (!isPaid) return;
    refresh();
    sayTip("购买成功!");
}
