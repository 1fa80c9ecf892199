#pragma once
// Lucky bags of New Year, three of each kind a day. They cost blessings, of which each day of a festival
// brings some.
#include "engine/core/action.h"
#include "game/ui/goods_info.h"

class NewYearLuckyBagManager {
public:
    static constexpr int MaxOpenCount = 3;
    enum class Kind { Normal, Special };

    static void DailyAddBless();
    static void ClearData();      // a day begins
    static void TestClearData();  // for developers: and the first special one comes again
    static int left(Kind kind);
    static int priceOf(Kind kind);
    // What was in it; nothing if it can't be opened today or is too dear
    static std::vector<GoodsInfo> open(Kind kind, Action<> tooPoor);
};
