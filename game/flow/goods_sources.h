#pragma once
// Where the player finds more of what he has or lacks: a stage that drops it, or the screen that gives it.
//     GoodsSource source = GoodsSource::of(2003);
//     Way->text = source.name;                 // "关卡1-2 打翻的水桶"
//     ShowPanel(source.choose());
// Features that give goods enter themselves (goods_givers.h); here one of them is chosen.
#include <functional>
#include <string>

#include "game/core/goods_ids.h"
#include "game/ui/screen_tab.h"

struct GoodsSource : ScreenTab {  // no screen: nothing gives it
    std::string name;
    int stage = 0;                   // 0: it comes from none
    std::string later;               // nothing gives it yet, or today: what the player is told
    std::string place;               // what to look for there; "": the page shows it by itself
    std::function<void()> onTheWay;  // for who lacks it

    static GoodsSource of(GoodsId goods);
    static GoodsSource forWhoLacks(GoodsId goods);  // some have a page that comes first
    PanelName choose() const;  // the stage, if there is one and it is open; gives the screen that leads on
};
