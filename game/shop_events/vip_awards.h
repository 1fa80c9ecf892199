#pragma once
// What the player has had of the VIP levels: the free award of each, and its gift, which costs diamonds. Both can be
// had once, from that level on.
#include <string>
#include <vector>

#include "engine/core/shared.h"
#include "game/core/save_keys.h"
#include "game/ui/goods_info.h"

struct HeroData;
struct VipAward;

class VipAwards {
public:
    static constexpr auto SAVE_VIP_DATA = SaveKey::SAVE_VIP_DATA;
    static bool HaveNotGot() { return firstWaiting() > 0; }  // a free award waits
    static int firstWaiting();                               // its level; 0: none does
    static bool isWaiting(int vipLevel);
    static bool IsGotFreeAward(int vipLevel);
    static bool IsBuyPrivilegeGift(int vipLevel);
    static void SaveGotFreeAward(int vipLevel);
    static void SaveBuyGift(int vipLevel);

    struct Given {
        std::vector<GoodsInfo> goods;
        Shared<HeroData> hero;  // the first who is new
    };
    static Given give(const std::vector<VipAward>& awards);

    static void ReadOldData();  // flags that older games kept on their own
};
