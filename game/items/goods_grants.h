#pragma once
// The one way in which goods come to the player, whatever they are and whoever gives them:
//     auto goods = GoodsGrants::AddAllData(6003, 1, OUTPUTTYPE::邮件);
//     GoodsGrants::SetGetWindowUI(goods);
// What is given in one call is saved together, or not at all. It gives back what the reward window shows. Heroes come
// with `Num` as their level, and aren't in it; who has one already gets his fragments.
#include "engine/core/action.h"
#include "game/core/goods_ids.h"
#include "game/core/table_reader.h"
#include "game/sdk/game_logs.h"
#include "game/ui/goods_info.h"

struct GiftData;

class GoodsGrants {
public:
    static std::vector<GoodsInfo> AddAllData(GoodsId ID, int Num, OUTPUTTYPE type = OUTPUTTYPE::不发送, int Quality = 1,
                                             bool checkEqu = true);
    // And shows them
    static void AddAllData(const std::vector<GoodsInfo>& goods, OUTPUTTYPE type = OUTPUTTYPE::不发送);
    static bool CanGive(GoodsId ID, int Num);  // there are such goods, and so many can come at once
    // Whoever takes a price for goods asks before he does. If they can't come, the player is told.
    static bool CanSell(const std::vector<GoodsInfo>& goods);
    // The same for things that exist already: heroes, items, gear, cards, gift boxes. Instead of a hero who is there
    // already the player gets his fragments.
    template <class T>
    static std::vector<GoodsInfo> GetGoodsInfoList(const Rows<T>& Other, const std::vector<int>& OtherNum = {});
    // One that the player holds, or as many like it as he holds and has room for, up to `most`. Gives and shows what
    // comes out, equal prizes added up.
    static bool OpenGiftBox(const Shared<GiftData>& gift, int most = 1);
    static void AddTo(std::vector<GoodsInfo>& all, const std::vector<GoodsInfo>& more);  // equal ones are added up
    // The reward window only shows.
    static void SetGetWindowUI(const std::vector<GoodsInfo>& goods, Action<> onClose = {});
    static void SetGetWindowUI(const std::vector<int>& Items, const std::vector<int>& Num,
                               const std::vector<int>& Quality = {}, Action<> onClose = {});
    static void SetGetWindowUI(GoodsId ItemsId, int Num, int Quality = 0, Action<> onClose = {});
    static void SetPlayData(int ExpData, bool send);  // experience, and the levels that it brings
};
