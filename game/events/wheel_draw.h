#pragma once
// How a wheel of prizes is filled from the table, and where it stops.
//     ids = fillWheel(1);
//     if (int slot = hitSlot(ids, taken, isFree ? 2175 : 0); slot >= 0) give(*wheelRow(ids[slot]));
#include <span>

#include "game/core/table_reader.h"
#include "game/events/prize_wheel.h"

struct PrizeWheelData;

Shared<PrizeWheelData> wheelRow(int id);  // ids are counted
Rows<PrizeWheelData> wheelRows(int place);

// Ids of rows in any order: one of that place of the table, one of the next, and six different ones of the one after
// it.
std::vector<int> fillWheel(int firstPlace);
// One that isn't taken yet, and doesn't hold the barred goods; -1: there is none.
int hitSlot(const std::vector<int>& ids, const std::vector<int>& taken, int barredGoods = 0);
std::vector<PrizeWheel::Prize> prizesOf(const std::vector<int>& ids, const std::vector<int>& taken);

// ---- What a player is asked and told before a wheel turns, or is filled anew
bool payForWheel(int diamonds, Action<> take, Action<> tooPoor = {});  // without `tooPoor` the shop says so
void tellTooPoor();
void askToTurn(bool isEmpty, int diamonds, Action<> turn, Action<> refill);  // 0: a free turn
void askToRefill(bool isEmpty, int diamonds, Action<> refill);

// The first at which the sum of the weights reaches the draw. A draw of 0 takes the first one, whatever it weighs.
size_t reached(std::span<const int> weights, int draw);
