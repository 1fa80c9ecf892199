#pragma once
// A draw that takes stones: one buys a prize, ten buy ten better ones. The first single one of a day is free. There are
// fifty a day, ten at once being one of them.
//     if (auto prizes = SkinDraw::draw.CallTen(CallFail); !prizes.empty()) SummonShow::Play(prizes);
#include "engine/core/action.h"
#include "game/core/goods_ids.h"
#include "game/core/table_reader.h"
#include "game/ui/goods_info.h"

struct GiftData;

struct StoneDraw {
    static constexpr int kTen = 10;  // stones, and prizes
    int singleGift, tenGift;         // of the table with gift boxes
    AllItems stone;
    const char *SAVE_FREE_CALL, *SAVE_TODAY_REMAIN_NUM;
    bool staysHere = false;  // what is left today doesn't travel with the save

    bool isFree() const;    // the next single one
    int remainNum() const;  // today
    // What came out of it, which is the player's already. Nothing if no draw is left, or there are too few stones.
    std::vector<GoodsInfo> CallOne(Action<> CallFail) const;
    std::vector<GoodsInfo> CallTen(Action<> CallFail) const;
    std::vector<GoodsInfo> TestAdd() const;     // ten for no stones
    std::vector<GoodsInfo> drawSingle() const;  // gives nothing yet
    std::vector<GoodsInfo> drawTen() const;
    std::vector<int> tenPool() const;  // all that ten at once may bring, in the table's order
    bool gives(GoodsId goods) const;
    void ClearData() const;  // a day begins

private:
    std::vector<GoodsInfo> pay(int stones, const Action<>& CallFail) const;
    void take(const std::vector<GoodsInfo>& prizes) const;
    int kept(const char* key, int fallback) const;
    void keep(const char* key, int value) const;
};
