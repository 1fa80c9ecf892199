#pragma once
// The star shop changes star-source, which the lucky draw brings, into other goods. Some of them come only so many
// times a day. Its days are those of the device's calendar.
#include "engine/core/action.h"
#include "game/core/table_reader.h"

struct DrawShop;
struct GoodsInfo;

class StarShop {
public:
    static constexpr const char* SAVE_DRAWSHOP = "2022_XingKongShop";

    static Rows<DrawShop> goods();
    static GoodsInfo goodsOf(const DrawShop& offer);
    static std::vector<int> exchanges();  // of today, by the places of the goods
    static bool isSoldOut(int place);
    static bool Exchange(int place, Action<> tooPoor);  // false: nothing has happened
};
