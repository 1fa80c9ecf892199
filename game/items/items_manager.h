#pragma once
// What the player holds, gains and spends: diamonds 1, gold 2, energy 3 and honour 21 are kept here, all other goods in
// the backpack. Whoever sells something spends first and gives in `PaySuccess`; both are saved together or not at all:
//     items->UseItem(AllItems::金币, 500, Action<>(this, &Forge::Harden), {}, QPayReason::升级物品, 6003, 1);
// What was spent in all, today and this week is in spent_goods.cpp.
#include "engine/base/ordered_map.h"
#include "engine/core/action.h"
#include "game/core/goods_ids.h"
#include "game/core/single_mono.h"
#include "game/sdk/game_logs.h"

class ItemsManager : public SingleMono<ItemsManager> {
public:
    static Ref<ItemsManager> Instances() { return Instance(); }
    static Global<OrderedMap<int, int>> ItemsDic;
    static Global<Event<>> onAddItems;  // after each change, whatever it was

    int GetItems(GoodsId item) const;
    // Below 0 it takes away; nobody checks then that there is enough. Gives what is there afterwards.
    int AddItems(GoodsId item, int Num, OUTPUTTYPE type = OUTPUTTYPE::不发送, GoodsId forItemID = 0);
    int AddItemsInCache(GoodsId item, int Num, OUTPUTTYPE type = OUTPUTTYPE::不发送) {
        return AddItems(item, Num, type);
    }
    int SetItems(GoodsId item, int Num);
    // What came of nothing is undone: a price is his again and wasn't spent; below 0, what he had got goes, unspent.
    void GiveBack(GoodsId item, int Num);

    // ---- Spending. If there is too little nothing is spent, and PayFail runs; without one the player is asked whether
    // he wants to go where there is more. The reason, the purpose and the level are only for the reports.
    bool UseItem(GoodsId item, int Num, Action<> PaySuccess, Action<> PayFail, QPayReason Type, GoodsId forItemID,
                 int Level, bool send = true);
    bool UseItem(GoodsId item, int Num, Action<> PaySuccess = {}, Action<> PayFail = {}, bool send = true);
    bool UseItems(const std::vector<int>& items, const std::vector<int>& counts, Action<> PaySuccess, Action<> PayFail,
                  QPayReason Type, GoodsId forItemID, int Level, bool send = true);
    void JudgePanel(GoodsId item);  // opens the place where there is more (game/flow/goods_sources.cpp)

    // ---- What was spent
    static int GetTodayConsumeDiamond();
    static int GetWeeklyDiamondConsume();
    static int64_t GetConsumeData(GoodsId item);  // ever: of diamonds, gold, honour and plasma
    static void SaveConsumeData(GoodsId item, int count);
    static void SaveTodayConsumeDiamond(int delta);
    static void SaveWeeklyDiamondConsume(int num);
    static void ClearData();  // a day begins
    static void WeeklyClearData();
    static void ReadData();  // again, after a login or a download
    void ResetData();        // the same for the currencies

    void onCreated() override { ResetData(); }
    DESCRIBED

private:
    struct Report {  // of a spend
        QPayReason reason;
        int forItemID, level;
        bool send;
    };
    bool spend(const std::vector<int>& items, const std::vector<int>& counts, const char* verb,
               const Action<>& PaySuccess, const Action<>& PayFail, const Report& report);
    bool change(GoodsId item, int Num);  // counts nothing; false: he has none that could be taken
    static void countSpent(GoodsId item, int count, GoodsId forItemID);
    void SaveCurrency();
    void ReadItemsValue();
};
