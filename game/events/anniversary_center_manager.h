#pragma once
// The town's birthday party: what its pages count together, and their rules. It lasts as long as the window of time
// that the publisher sends; another party starts it all anew.
//     if (AnniversaryCenterManager::HaveActivity()) ...
//     AnniversaryCenterManager::cake.take(2);
#include "game/core/goods_ids.h"
#include "game/events/event_window.h"
#include "game/sdk/game_logs.h"
#include "game/tasks/presents.h"

// Whoever changes it saves it.
struct AnniversaryRecord {
    std::string window;  // the party that all this belongs to

    DateTime loginDay;  // the last day that was counted
    std::vector<int> loginDayNum{0, 0, 0, 0, 0}, loginGetNum{0, 0, 0, 0, 0};

    std::vector<int> charge_isGotAward{0, 0, 0, 0, 0};
    int charge_totalPay = 0;

    DateTime lotteryTime;  // the day of the wheel
    std::vector<int> CurRewardIDs{0, 0, 0, 0, 0, 0, 0, 0}, IsGetCurReward{0, 0, 0, 0, 0, 0, 0, 0};
    int firstdraw = 0;  // 1: the free turn of the day is used
    int leftResetTime = 6;

    std::vector<int> energys_isGotAward{0, 0, 0, 0, 0};
    int energys_totalConsume = 0;

    DateTime wishTime;     // when the player was last asked what he wishes for
    int wishRewardID = 0;  // what he chose
    int wishIsGet = 0;     // 1: it comes true on another day
    int resetWish = 0;     // 1: he was asked
    std::vector<int> threeWishID{0, 0, 0};

    DateTime buyGiftTime;  // the day of the packs
    int buyGiftCnt1 = 0, buyGiftCnt2 = 0;
};

// Gifts that wait when so much of something is reached, each of them once. The table Present has them.
struct AnniversaryGifts {
    const char* presents;
    OUTPUTTYPE source;  // in the reports
    std::vector<int> AnniversaryRecord::*taken;
    int (*reached)(const AnniversaryRecord&);

    Rows<PresentData> all() const { return presentsOf(presents); }
    int soFar() const;
    bool isTaken(int tier) const;
    bool isReached(int tier) const;
    bool isWaiting(int tier) const { return isReached(tier) && !isTaken(tier); }
    bool anyWaits() const;
    void take(int tier) const;  // and shows it
};

class AnniversaryCenterManager {
public:
    static constexpr const char* AnniversaryName = "2023Anniversary";
    static bool HaveActivity();

    static AnniversaryRecord& Record();
    static void SaveData();
    static void ResetData();  // another save is there

    // ---- What is reached: days, what was paid, and energy for the cake
    static const AnniversaryGifts login, rebate, cake;
    static void SetLoginEveryDay();
    static void CheckCharge(int amount);
    static void CheckConsumeEnergy(int count);

    // ---- The wheel of the day: its first turn is free
    static constexpr int kTurnPrice = 300, kNewWheelPrice = 200;
    static bool StartWheel();   // true: it was yesterday's, and there is a new one
    static int TurnWheel();     // pays, and gives the prize; the slot, or -1 if nothing came of it
    static void ChangeWheel();  // pays for other prizes

    // ---- A wish a day. It comes true on the next one, also when the party is over by then.
    static constexpr int kWishCount = 20;
    static constexpr std::array kWishLevels{0, 1, 5};  // VIP levels that the three choices need
    static bool CanResetWish();                        // he may be asked
    static bool CanGetWishReward();
    static void AskForWish();
    static bool IsChoosing();  // he was asked, and hasn't answered yet
    static bool Wish(int choice);
    static bool GrantWish();   // if its day has come; and shows it
    static bool IsWishLate();  // that day came after the party

    // ---- Packs: one of the first group a day. The other one holds diamonds, and is there once a party.
    struct Pack {
        GoodsId goods;
        int group;
    };
    static constexpr int kDailyPacks = 0;  // a group
    static constexpr std::array<int, 2> kPackLimits{1, 1};
    static const std::array<Pack, 3> packs;
    static int PacksTaken(int group);
    static void CountPack(int group);  // one was handed out
    static void TakePack(int pack);    // and shows it

    // ---- Red dots, in the order of the tabs
    static bool LoginGiftTips() { return login.anyWaits(); }
    static bool ShowChargeTips() { return rebate.anyWaits(); }
    static bool ShowHongxuTips();
    static bool ShowCakeTips() { return cake.anyWaits(); }
    static bool ShowWishTips() { return CanGetWishReward() || CanResetWish(); }
    static bool ShowCheaperGiftTips();
    static bool ShowAnniversaryTips();
};
