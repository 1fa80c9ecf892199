/*
 * Gives out the packs of kAdvancePacks one after the other. The number of packs taken, kept by
 * GiftRecord, is also the index of the next one, so isWaiting(), refresh() and BtnOfBuy() all go
 * by it. isWaiting() is the gate: it decides in refresh() whether a pack can be taken, and
 * BtnOfBuy() asks it again before giving anything.
 */
#include "game/shop_events/advance_gift.h"

#include "engine/base/settings_store.h"
#include "engine/base/text.h"
#include "game/heroes/hero_data.h"
#include "game/heroes/role_data_manager.h"
#include "game/items/goods_grants.h"
#include "game/shop_events/bundles.h"
#include "game/shop_events/gift_record.h"
#include "game/shop_events/once_packs.h"
#include "game/ui/tile.h"

DESCRIBE_TYPE(AdvanceGift, fields(Packs), calls(BtnOfBuy))

namespace {
struct AdvancePack {
    GoodsId bundle;
    int stars;  // of as many heroes as a team has
};
constexpr std::array kAdvancePacks{AdvancePack{AllItems::五星直升礼包, 4}, AdvancePack{AllItems::六星进阶礼包, 5}};
constexpr int kTeam = 3;

// At least so many stars: a five-star hero counts for the four-star pack, too.
int heroesWith(int stars) {
    return int(std::ranges::count_if(RoleDataManager::Instance()->RoleList,
                                     [&](auto& hero) { return hero->isOwn && hero->Quality >= stars; }));
}
}

// They come one after the other.
bool AdvanceGift::isWaiting() {
    const size_t next = size_t(GiftRecord::GetAdvanceBuyNum());
    return next < kAdvancePacks.size() && heroesWith(kAdvancePacks[next].stars) >= kTeam &&
           PackTurns::isOpen("advance" + textOf(next));
}

void AdvanceGift::refresh() {
    const int taken = GiftRecord::GetAdvanceBuyNum();
    for (size_t i = 0; i < Packs.size(); i++) {
        // at() throws if Packs is longer than kAdvancePacks. The count stops at the team's size,
        // so five grown heroes still make 3.
        const int pack = int(i), grown = std::min(kTeam, heroesWith(kAdvancePacks.at(i).stars));
        const auto goods = Bundles::Listed(kAdvancePacks[i].bundle);
        for (size_t place = 0; place < goods.size(); place++)
            Packs[i]->below("Gift" + textOf(place))->get<Tile>()->showGoods(goods, place);
        // Just one of the three marks is on for each pack. With one pack taken, pack 0 shows
        // "Got", and pack 1 shows "Take" or "Grown" as isWaiting() decides.
        Packs[i]->below("Take")->setActive(pack == taken && isWaiting());
        Packs[i]->below("Got")->setActive(pack < taken);
        Packs[i]->below("Grown")->setActive(pack > taken || (pack == taken && !isWaiting()));
        Packs[i]->below("Grown")->get<Label>()->text =
            grown < kTeam ? textOf(grown) + "/" + textOf(kTeam) : "先收下前一份";
    }
}

void AdvanceGift::BtnOfBuy() {
    if (!isWaiting()) return;
    SettingsStore::Group together(settings());
    const int next = GiftRecord::GetAdvanceBuyNum();
    // next was read before and keeps the old number, which is the index of the pack to give.
    GiftRecord::SetAdvanceBuyNum(next + 1);
    GoodsGrants::SetGetWindowUI(GoodsGrants::AddAllData(kAdvancePacks.at(size_t(next)).bundle, 1, kPackContents));
}
