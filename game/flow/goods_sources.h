#pragma once
// Where the player finds more of what he has or lacks: a stage that drops it, or the screen that gives it.
//     GoodsSource source = GoodsSource::of(2003);
//     Way->text = source.name;                 // "关卡1-2 打翻的水桶"
//     ShowPanel(source.choose());
#include <string>

#include "game/core/goods_ids.h"

enum class PanelName : int;

struct GoodsSource {
    std::string name;
    PanelName screen{};  // nothing gives it
    int stage = 0;       // 0: it comes from none
    int tab = 0;         // of a screen that has some
    std::string later;   // nothing gives it yet, or today: what the player is told

    static GoodsSource of(GoodsId goods);
    static GoodsSource forWhoLacks(GoodsId goods);  // some have a page that comes first
    PanelName choose() const;  // the stage, if there is one and it is open; gives the screen that leads on
};
