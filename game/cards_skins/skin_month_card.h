#pragma once
// The skin month card: for thirty days the player picks the fragments of one skin each day.
#include "engine/base/dates.h"
#include "game/core/table_reader.h"
#include "game/shop_events/once_packs.h"
#include "game/shop_events/pack_data.h"
#include "game/ui/goods_info.h"

struct SkinMonthCard {
    static constexpr int kPicked = 40;                // fragments
    static constexpr const char* kTurn = "skincard";  // among the packs that open one after another
    static int missing() { return timeLeft() ? 0 : PackTurns::missing(kTurn); }  // points of honour that it waits for
    static bool canBegin() { return !timeLeft() && !missing(); }
    static void PaySuccess();                   // begins today, with today's pick
    static std::optional<TimeSpan> timeLeft();  // none: no card runs
    static bool isPickTaken();                  // today
    static bool canPick() { return timeLeft() && !isPickTaken(); }
    static Rows<MonthCardData> rows();  // what there is to pick
    static std::optional<GoodsInfo> Pick(const MonthCardData& row);

    static void ClearData();  // a day begins
};
