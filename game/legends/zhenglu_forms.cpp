/*
 * Tells what each further form of 峥麓 costs and makes it. His stars are the count of his forms, so
 * fuse() compares them with the number asked for, pays with two kinds of fragments and 等离子, and
 * gives skin and star together once that is paid. Compound id makes form id + 1, as form 0 comes
 * with him.
 */
#include "game/legends/zhenglu_forms.h"

#include "game/heroes/hero_data.h"
#include "game/heroes/hero_ids.h"
#include "game/heroes/role_data_manager.h"
#include "game/items/items_manager.h"

const ZhengluForms::Compound& ZhengluForms::compound(int id) {
    static constexpr Compound kCompounds[]{
        {{"yaoling", "ruoqi"}, {2004, 200}, 50, 100, "ZhengLenginePanel1"},
        {{"haomin", "luanlinhurui"}, {200, 2007}, 150, 3600, "ZhengLenginePanel2"},
        {{"yidi", "taoqin"}, {2008, 200}, 250, 17000, "ZhengLenginePanel3"},
        {{"lanhao", "qianliheng"}, {2009, 2010}, 350, 60000, "ZhengLenginePanel4"},
        {{"xieyuedai", "wenpo"}, {2018, 200}, 400, 270000, "ZhengLenginePanel5"},
    };
    // Too high a number gives the last compound. So does a negative one, because as size_t it
    // becomes huge: both 7 and -1 end at 4.
    return kCompounds[std::clamp<size_t>(size_t(id), 0, std::size(kCompounds) - 1)];
}

Shared<HeroData> ZhengluForms::hero() { return RoleDataManager::Instance()->FindRoleInRolelistForTies(HeroId::峥麓); }
Shared<HeroData> ZhengluForms::row(int form) {
    return RoleDataManager::FindRoleNotClone(RoleDataManager::FindRoleNotClone(HeroId::峥麓)->skins.at(size_t(form)));
}
int ZhengluForms::count() {
    auto own = hero();
    // Stars of a hero in the list who isn't owned don't count.
    return own && own->isOwn ? own->Quality : 0;
}

bool ZhengluForms::IsMaterialEnough(int id) {
    auto items = ItemsManager::Instances();
    const Compound& needs = compound(id);
    // The one needDebrisNum is asked of both kinds of fragments, so compound 0 takes 50 of each.
    return items->GetItems(needs.debrisId[0]) >= needs.needDebrisNum &&
           items->GetItems(needs.debrisId[1]) >= needs.needDebrisNum &&
           items->GetItems(AllItems::等离子) >= needs.consumeMaterialNum;
}

bool ZhengluForms::fuse(int id) {
    // Forms come strictly in order: with three stars only id 2 passes, and it makes form 3. One he
    // already has is refused, too.
    if (count() != id + 1 || !IsMaterialEnough(id)) return false;
    const Compound& needs = compound(id);
    return ItemsManager::Instances()->UseItems({needs.debrisId[0], needs.debrisId[1], int(AllItems::等离子)},
                                               {needs.needDebrisNum, needs.needDebrisNum, needs.consumeMaterialNum},
                                               Action<>([id] {
                                                   // Skin and star belong together: count() reads the
                                                   // stars alone, so a skin without its star would not
                                                   // be counted as a form.
                                                   RoleDataManager::Instance()->BuySkin(*hero(), id + 1);
                                                   RoleDataManager::Instance()->QualityUp(*hero());
                                               }),
                                               {}, QPayReason::升级物品, HeroId::峥麓, id + 2);
}
