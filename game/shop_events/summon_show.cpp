#include "game/shop_events/summon_show.h"

#include "game/flow/goods_grants.h"

void SummonShow::Play(const std::vector<GoodsInfo>& prizes, Action<> afterwards) {
    GoodsGrants::SetGetWindowUI(prizes, afterwards);
}
