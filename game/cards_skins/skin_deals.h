#pragma once
// Getting a skin and putting it on. `place` is its place in the hero's skins.
//     auto [goods, price] = SkinDeals::priceOf(*skin);
//     if (SkinDeals::buy(hero, 2)) SkinDeals::wear(hero, 2);
#include "engine/core/action.h"
#include "engine/core/shared.h"
#include "game/core/goods_ids.h"

struct HeroData;

struct SkinDeals {
    struct Price {
        GoodsId goods;
        int count;  // 0: it can't be bought; an event or a legend brings it
    };
    static Price priceOf(const HeroData& skin);
    static std::string originOf(const HeroData& skin);  // what to tell of one that can't be bought
    // Nobody can wear it before his hero has come: whoever buys it then is asked first, all others buy at once.
    static void askFirst(const HeroData& hero, Price price, Action<> buy);
    static bool buy(const Shared<HeroData>& hero, int place);  // tells the player what is missing
    static bool buy(const Shared<HeroData>& hero, int place, Price price);
    static void wear(const Shared<HeroData>& hero, int place);  // in his team and in the save, too
};
