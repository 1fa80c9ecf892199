/*
 * Keeps what the guild's shop sells in two save slots, the day's goods and the week's gift, as
 * rows of numbers. A day's list is made when it is first asked for, counted down by
 * RecordyetBuyNum and emptied by ClearData. The gift takes a longer way: BuyGift opens a request,
 * reportGift sends it to the guild, giftCounted reads the answer, and payGift takes the diamonds
 * and hands out the contents. So diamonds leave after the guild has counted, and a refused gift
 * costs nothing.
 */
#include "game/guild/union_goods.h"

#include "engine/base/lists.h"
#include "engine/base/random.h"
#include "engine/base/text.h"
#include "game/core/data_manager.h"
#include "game/core/player_prefs.h"
#include "game/core/reset_table.h"
#include "game/core/save_data_manager.h"
#include "game/core/save_entries.h"
#include "game/core/time_data_manager.h"
#include "game/guild/union_manager.h"
#include "game/items/gift_data.h"
#include "game/items/goods_grants.h"
#include "game/items/items_manager.h"
#include "game/sdk/open_requests.h"
#include "game/sdk/qkalvora.h"
#include "game/shop_events/buy_windows.h"
#include "game/ui/live_page.h"
#include "game/ui/my_extend_script.h"
#include "game/ui/tips_window.h"

Global<float> UnionGoods::GoodDiscount = 1.f;

static const AtReset goodsOfDay("UnionShopWindow::ClearData", UnionGoods::ClearData);
static const AtReset giftOfWeek("UnionShopWindow::ClearDiscountGift", UnionGoods::ClearDiscountGift);
static const AtPurchase guildGoods(UnionGoods::RecordyetBuyNum);

// ---- The saved lists: "11_1_5_10_3_2_5000;12_1_..." ----------------------------------------------------------------

static const std::string kGoodsSlot = SaveKey::GetEnumIntValue(SAVE_KEY_ENUM::unShopLitmit),
                         kGiftSlot = SaveKey::GetEnumIntValue(SAVE_KEY_ENUM::折扣大礼包);

// The guild has counted a gift, but he had spent his diamonds by then: the next one isn't reported.
static constexpr const char* kUnpaidGift = "unpaidGuildGift";

// The order of the fields is the format of the save, and savedRow reads it by position.
// "11_1_5_10_3_2_5000" is id 11, type 1, itemid 5, number 10, limit 3, cost_type 2 and cost 5000.
static std::string savedText(const GroupShop& row) {
    return join(std::array{row.id, row.type, row.itemid, row.number, row.limit, row.cost_type, row.cost}, "_");
}
static void saveRows(const std::string& slot, const std::vector<GroupShop>& rows) {
    SaveDataManager::SaveData(slot, join(mapped(rows, savedText), ";"));
}
// Takes just the id and the limit from the save; price, item and number come from today's table,
// so a changed table reaches lists that are already saved. Too few values, an id that is gone or a
// gift in the goods' slot (and the reverse) throw, and savedRows catches that.
static GroupShop savedRow(const std::string& slot, const std::string& text) {
    const auto values = MyExtendScript::ToIntArray(text, "_");
    const GroupShop* row = UnionGoods::FindShopItemByID(values.at(0));
    if (!row || (row->type == UnionGoods::Gift) != (slot == kGiftSlot)) throw std::invalid_argument("not sold there");
    GroupShop kept = *row;
    // A saved limit of 5 becomes 3 if the table now allows 3, and a negative one becomes 0.
    kept.limit = std::clamp(values.at(4), 0, row->limit);
    return kept;
}
static std::vector<GroupShop> savedRows(const std::string& slot) {
    std::vector<GroupShop> rows;
    const std::string text = SaveDataManager::GetGameArchiveDic(slot);
    if (text.empty()) return rows;
    for (const std::string& entry : split(text, ";")) {
        // The try is inside the loop, so a bad entry is left out and the good ones around it stay.
        try {
            rows.push_back(savedRow(slot, entry));
        } catch (const std::exception&) { keepDamaged(slot, text); }
    }
    return rows;
}

// ---- What there is -------------------------------------------------------------------------------------------------

std::vector<GroupShop> UnionGoods::FindShopItemsByType(Kind kind) {
    std::vector<GroupShop> rows;
    for (auto& row : DataManager::Instance()->UnionGroupShopData)
        if (row->type == kind) rows.push_back(*row);
    return rows;
}
// The pointer leads into the table that DataManager holds: don't delete it, and copy the row
// before changing it, as savedRow does.
const GroupShop* UnionGoods::FindShopItemByID(int id) {
    return rowOf<GroupShop>(DataManager::Instance()->UnionGroupShopData, id, &GroupShop::id).get();
}

std::vector<GroupShop> UnionGoods::GetSellShopDataList() {
    constexpr size_t kUsual = 8, kDrawn = 4;
    auto goods = FindShopItemsByType(Usual), pool = FindShopItemsByType(Drawn);
    // Without the min, a table with fewer than eight usual goods would be filled up with blank
    // rows.
    goods.resize(std::min(goods.size(), kUsual));
    for (size_t i = 0; i < kDrawn && !pool.empty(); i++) goods.push_back(Random::take(pool));
    return goods;
}

std::vector<GroupShop> UnionGoods::GetDailyGoodsData() {
    auto goods = savedRows(kGoodsSlot);
    if (!goods.empty()) return goods;
    goods = GetSellShopDataList();
    // Saved at once: the draw is random, and the next call today must find the same goods.
    saveRows(kGoodsSlot, goods);
    return goods;
}
// While nothing is saved for the week, the first gift of the table is it, with its full limit. The
// slot is first written when a gift is recorded. A table without gifts makes at(0) throw.
GroupShop UnionGoods::giftShop() {
    auto gifts = savedRows(kGiftSlot);
    return gifts.empty() ? FindShopItemsByType(Gift).at(0) : gifts[0];
}

// An empty slot is enough to begin a day: GetDailyGoodsData then draws and saves a new list.
void UnionGoods::ClearData() { SaveDataManager::SaveData(kGoodsSlot, ""); }
void UnionGoods::ClearDiscountGift() {
    SaveDataManager::SaveData(kGiftSlot, "");
    MPlayerPrefs::DeleteKey(kUnpaidGift);
}

// ---- What is left of it --------------------------------------------------------------------------------------------

// The row may have been handed out yesterday: what counts is today's list.
bool UnionGoods::MaxBuyNum(const GroupShop& row) {
    const auto rows = row.type == Gift ? std::vector{giftShop()} : GetDailyGoodsData();
    auto today = std::ranges::find(rows, row.id, &GroupShop::id);
    return today == rows.end() || today->limit < 1;
}

void UnionGoods::RecordyetBuyNum(const GroupShop& row) {
    auto rows = row.type == Gift ? std::vector{giftShop()} : GetDailyGoodsData();
    auto today = std::ranges::find(rows, row.id, &GroupShop::id);
    // A row from yesterday that today's list lacks has nothing to count down.
    if (today == rows.end()) return;
    today->limit--;
    saveRows(row.type == Gift ? kGiftSlot : kGoodsSlot, rows);
}

// ---- The gift ------------------------------------------------------------------------------------------------------

static constexpr const char* kGuildGift = "guild gift";

bool UnionGoods::isBuyingGift() { return OpenRequests::IsOpen(kGuildGift); }

// The gift's itemid leads to its box. The first entry of each of the box's three lists is handed
// out, and an empty list throws.
std::vector<GoodsInfo> UnionGoods::contentsOf(const GroupShop& gift) {
    auto box = DataManager::Instance()->GiftBags[gift.itemid];
    return {{box->GoodID_1.at(0), box->GoodLv_1.at(0), 1},
            {box->GoodID_2.at(0), box->GoodLv_2.at(0), 1},
            {box->GoodID_3.at(0), box->GoodLv_3.at(0), 1}};
}

static void giveGift(const GroupShop& gift, bool isOfThisWeek) {
    constexpr float kLeast = .5f, kStep = .05f;  // each gift makes the shop cheaper for all
    MPlayerPrefs::DeleteKey(kUnpaidGift);
    GoodsGrants::AddAllData(UnionGoods::contentsOf(gift));
    // A gift that was counted last week is still handed over, but it must not use up this week's.
    if (isOfThisWeek) UnionGoods::RecordyetBuyNum(gift);
    // What members pay falls from 1 to .95 with the first gift, and no further step is taken once
    // it is at a half or below.
    if (UnionGoods::GoodDiscount > kLeast) UnionGoods::GoodDiscount.get() -= kStep;
    sayTip("购买成功");
}

static void payGift(bool isOfThisWeek) {
    const GroupShop gift = UnionGoods::giftShop();
    const bool isPaid = ItemsManager::Instances()->UseItem(
        AllItems::钻石, gift.cost, Action<>([&] { giveGift(gift, isOfThisWeek); }), {}, QPayReason::购买物品, 0, 1);
    // The mark lets the next BuyGift pay without a new report. It isn't set for a gift of last
    // week, or this week's gift would go unreported.
    if (!isPaid && isOfThisWeek) MPlayerPrefs::SetInt(kUnpaidGift, 1);
    LivePage::refreshAll();
}

void UnionGoods::BuyGift() {
    if (isBuyingGift()) return;
    if (!QKalvora::IsHaveInternet()) return sayTip("当前没有网络连接!");
    // Looks ahead before the guild is asked. The diamonds are taken later, in payGift, which
    // therefore has to cope with their being gone by then.
    if (ItemsManager::Instances()->GetItems(AllItems::钻石) < giftShop().cost) return sayTip("钻石不足!");
    if (!GoodsGrants::CanSell(contentsOf(giftShop()))) return;
    if (MPlayerPrefs::HasKey(kUnpaidGift)) return payGift(true);
    // The subject names the guild and a number of its own, and reportGift takes the two apart
    // again.
    OpenRequests::Open(kGuildGift, fillIn("{0}/{1}", UnionManager::MyUnionID(), OpenRequests::newNumber()));
}

static void reportGift(const OpenRequest& gift) {  // "100023/638450000000000000"
    auto parts = split(gift.subject, "/");
    // A subject without a slash gets an empty second part here, so that parts[1] exists.
    parts.resize(2);
    // One that an older game has left open is called by how many he had, "100023/3": the guild may have counted it.
    if (readInt(parts[1])) OpenRequests::Answer(gift.kind, gift.subject, R"({"status":1})");
    else UnionManager::BuyGift(parseInt(parts[0]), gift.subject, OpenRequests::answerTo(gift));
}
static void giftCounted(const OpenRequest&, const Json& reply) {
    const DateTime now = TimeDataManager::NowTime();
    // The guild's date decides which week the gift belongs to. An answer without a readable date,
    // such as the bare status that reportGift gives old requests, counts as now and so as this
    // week.
    payGift(!TimeDataManager::IsNewWeek(DateTime::parse(reply["data"]["date"].text()).value_or(now), now));
}

static const RequestKind guildGifts(kGuildGift,
                                    {.ask = reportGift, .granted = giftCounted, .refused = [](const OpenRequest&) {
                                         sayTip("这次没有买成，钻石没有花掉");
                                     }});
