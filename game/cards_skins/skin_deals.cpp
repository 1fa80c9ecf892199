#include "game/cards_skins/skin_deals.h"

#include "engine/base/lists.h"
#include "engine/base/text.h"
#include "game/ads_mail/ads_egy_sup_manager.h"
#include "game/heroes/fight_team.h"
#include "game/heroes/hero_exceptions.h"
#include "game/heroes/hero_ids.h"
#include "game/heroes/role_data_manager.h"
#include "game/items/items_manager.h"
#include "game/items/lookups.h"
#include "game/ui/audio_manager.h"
#include "game/ui/tips_window.h"

SkinDeals::Price SkinDeals::priceOf(const HeroData& skin) {
    constexpr int kFragments = 300;
    if (skin.heroID() == HeroId::峥麓 || skin.heroID() == HeroId::瑛澈) return {AllItems::钻石, 0};
    if (contains(HeroExceptions::skinsForFragments, skin.RoleID)) return {skin.SkinDebris, kFragments};
    return {AllItems::钻石, std::max(0, HeroExceptions::GetSkinMoney(skin))};
}

std::string SkinDeals::originOf(const HeroData& skin) {
    return skin.heroID() == HeroId::堪砚 ? "他升到五星，这套皮肤就来了"
                                         : fillIn("这种形态在{0}传说里等着", skin.RoleName);
}

void SkinDeals::askFirst(const HeroData& hero, Price price, Action<> buy) {
    if (hero.isOwn) return buy();
    TipsWindow::Instance()->CreatPopWindow(
        fillIn("{0}还没有加入队伍，\n皮肤要等主人来了才能穿。\n现在就花{1}{2}买下吗？", hero.RoleName, price.count,
               Lookups::GetItmeName(price.goods)),
        buy, {}, true, true);
}

bool SkinDeals::buy(const Shared<HeroData>& hero, int place) {
    return buy(hero, place, priceOf(*RoleDataManager::FindRoleNotClone(hero->skins.at(size_t(place)))));
}
bool SkinDeals::buy(const Shared<HeroData>& hero, int place, Price price) {
    auto skin = RoleDataManager::Instance()->FindSkin(hero->skins.at(size_t(place)));
    auto [goods, count] = price;
    if (skin->isOwn || !count) return false;
    auto items = ItemsManager::Instances();
    Action<> take(items.get(), [hero, place] { RoleDataManager::Instance()->BuySkin(*hero, place); });
    Action<> film =
        goods == int(AllItems::钻石) ? AdsEgySupManager::haveAward(-4, AdsEgySupManager::IsShowDia) : Action<>();
    return items->UseItem(goods, count, take, film, QPayReason::购买物品, skin->RoleID, 1);
}

void SkinDeals::wear(const Shared<HeroData>& hero, int place) {
    auto team = FightTeam::Instance();
    RoleDataManager::Instance()->ChangeSkin(*hero, place);
    if (int slot = indexOf(team->ToPlayRole, hero); slot >= 0) team->ChangeToPlayList(slot, hero, false);
    AudioManager::Instance()->PlayButton("equip");
    team->ShowPower(hero);
}
