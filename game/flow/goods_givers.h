#pragma once
// Who gives goods, for players who look for more of them (goods_sources.h). Each feature enters beside its own rules
// what it gives, and where:
//     static const GoodsGiver starShop(GiverTurn::StarShop,
//                                      {.page = tabOf<WShopManager>(WShopManager::StarShop), .gives = isInStarShop});
#include <functional>
#include <map>
#include <string>
#include <vector>

#include "game/core/goods_ids.h"
#include "game/ui/screen_tab.h"

// Of those who have some the first in this order is told. Two of one turn never give the same goods.
enum class GiverTurn {
    // Who lacks something is led to these before any stage that drops it:
    Gifts,     // had once, or once a day; nobody else is led to them
    OwnPages,  // made for just these goods; events
    Arena,     // once the plasma towers of the day are done

    // And to these only if no open stage does:
    HomeMaterials,
    Shelves,  // of today
    SmallPacks,
    ValuePacks,
    Draws,
    Home,
    StarShop,
    Vip,
    MonthCards,
    ShelvesOfOtherDays
};

struct GoodsGiving {
    ScreenTab page;
    std::function<bool(GoodsId)> gives;         // now or later
    std::function<std::string(GoodsId)> later;  // when it will, for who finds none anywhere; "", or none: now
    std::function<std::string(GoodsId)> place;  // what to look for there; none: the page shows them by itself
    std::function<void()> onTheWay;             // more that is done for who lacks them and is led there
    const char* name = nullptr;                 // instead of the screen's

    bool hasNow(GoodsId goods) const { return gives(goods) && (!later || later(goods).empty()); }
};

struct GoodsGiver {
    GoodsGiver(GiverTurn turn, GoodsGiving giving);
    static std::multimap<GiverTurn, GoodsGiving>& all();
    static std::string whenIn(GiverTurn turn, GoodsId goods);  // "": those of this turn give them now
};

// ---- What many of them say
inline constexpr const char* kGivenByNobodyNow = "要等活动和礼包里才会有";
std::function<bool(GoodsId)> only(std::vector<GoodsId> goods, std::function<bool()> isThere = {});
std::function<std::string(GoodsId)> always(std::string words);
std::function<std::string(GoodsId)> onceOpen(PanelName screen, const char* then);  // "通关2-5以后，" and what follows
GoodsGiving duringEvent(ScreenTab page, std::vector<GoodsId> goods, std::function<bool()> isOn);  // and never else
