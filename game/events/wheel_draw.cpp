#include "game/events/wheel_draw.h"

#include <numeric>

#include "engine/base/lists.h"
#include "engine/base/random.h"
#include "engine/base/text.h"
#include "game/core/data_manager.h"
#include "game/core/mdebug.h"
#include "game/items/items_manager.h"
#include "game/shop_events/lottery_data.h"
#include "game/ui/tips_window.h"

namespace {
constexpr int kMostTries = 999;
constexpr size_t kPlainOnes = 6;

size_t drawOf(std::span<const int> weights) {
    return reached(weights, Random::until(0, std::accumulate(weights.begin(), weights.end(), 0)));
}
int pick(const Rows<PrizeWheelData>& rows) {
    return rows.at(drawOf(mapped(rows, [](auto& row) { return row->Prob1; })))->ID;
}
}

size_t reached(std::span<const int> weights, int draw) {
    int sum = 0;
    for (size_t i = 0; i < weights.size(); i++)
        if ((sum += weights[i]) >= draw) return i;
    return weights.size() - 1;
}

Shared<PrizeWheelData> wheelRow(int id) {
    auto& rows = DataManager::Instance()->PrizeWheels;
    return id >= 1 && id <= int(rows.size()) ? rows[id - 1] : nullptr;
}
Rows<PrizeWheelData> wheelRows(int place) {
    return filtered(DataManager::Instance()->PrizeWheels, [place](auto& row) { return row->Place == place; });
}

std::vector<int> fillWheel(int firstPlace) {
    std::vector<int> ids{pick(wheelRows(firstPlace)), pick(wheelRows(firstPlace + 1))};
    const auto plain = wheelRows(firstPlace + 2);
    const size_t wanted = ids.size() + kPlainOnes;
    if (plain.size() < kPlainOnes) MDebug::LogError("BUG--------------------普通奖品数量太少！！！");
    for (int tries = 0; plain.size() >= kPlainOnes && ids.size() < wanted; tries++) {
        if (tries == kMostTries) {
            MDebug::LogError("BUG--------------------随不到6个不同的物品，强制中断！！！");
            break;
        }
        if (const int id = pick(plain); !contains(ids, id)) ids.push_back(id);
    }
    for (size_t i = 0; i + 1 < ids.size(); i++) std::swap(ids[i], ids[Random::index(ids.size())]);
    return ids;
}

int hitSlot(const std::vector<int>& ids, const std::vector<int>& taken, int barredGoods) {
    auto isOpen = [&](size_t slot) { return !taken.at(slot) && wheelRow(ids[slot])->Item != barredGoods; };
    std::vector<int> weights, open;
    for (size_t i = 0; i < ids.size(); i++) {
        weights.push_back(wheelRow(ids[i])->Prob2);
        open.push_back(isOpen(i) ? weights[i] : 0);
    }
    for (int tries = 0; tries < kMostTries && !ids.empty(); tries++)
        if (const size_t slot = drawOf(weights); isOpen(slot)) return int(slot);
    MDebug::LogError("BUG----------找不到没有获取的物品！！");
    return Random::weighted(open);  // the player doesn't pay for our bad luck
}

std::vector<PrizeWheel::Prize> prizesOf(const std::vector<int>& ids, const std::vector<int>& taken) {
    std::vector<PrizeWheel::Prize> prizes;
    for (size_t i = 0; i < ids.size(); i++)
        prizes.push_back(
            {.goods = wheelRow(ids[i])->Item, .count = wheelRow(ids[i])->Num, .isTaken = taken.at(i) != 0});
    return prizes;
}

// ---- Asked and told -----------------------------------------------------------------------------------------------

bool payForWheel(int diamonds, Action<> take, Action<> tooPoor) {
    return ItemsManager::Instances()->UseItem(AllItems::钻石, diamonds, take, tooPoor, QPayReason::购买物品,
                                              AllItems::购买奖券, 1);
}
void tellTooPoor() { sayTip("钻石不足！"); }

static void ask(const std::string& question, const char* yes, Action<> then) {
    TipsWindow::Instance()->CreatPopWindow(question, yes, "取消", then, {});
}
void askToTurn(bool isEmpty, int diamonds, Action<> turn, Action<> refill) {
    if (isEmpty) return ask("已经获得本次全部奖励，是否重置奖池继续抽取奖励？", "确定", refill);
    ask(diamonds ? fillIn("是否花费{0}钻石购买一张奖券？", diamonds) : "是否使用今天的免费抽奖机会？", "确定并抽奖",
        turn);
}
void askToRefill(bool isEmpty, int diamonds, Action<> refill) {
    ask(fillIn("是否花费{0}钻石重置？", diamonds) + (isEmpty ? "" : "\n您还有未获取的物品!"), "重置", refill);
}
