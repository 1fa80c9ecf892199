/*
 * Sends box and auction requests to the platform through kAuctions and reads the JSON answers for
 * the caller. Each callback first gets the reply as it came, followed by what was picked out of
 * it. Calls that act on one box share asVerdict, while those that return lists build them with
 * readItems. No state is kept here, so a list shows the auctions as they were when the answer was
 * made.
 */
#include "game/sdk/auction_api.h"

#include "engine/base/json.h"
#include "engine/base/numbers.h"
#include "game/sdk/qandroid.h"

static constexpr QAndroid kAuctions{
    .classPath = "com/kalv/sdk/auction/AuctionAPI", .editorType = "QSDK_Auction", .namesOperation = true};

// Serves opened boxes and auction entries alike, so fields that a reply leaves out get their
// defaults. A missing item_num counts as 1 piece, not 0.
BoxItem BoxItem::parse(const Json& entry) {
    return {.ownerId = entry["uid"].text(),
            .ownerNickName = entry["nickname"].text(),
            .rewardNum = entry["item_num"].integer(1),
            .rewardContent = entry["item_value"].text(),
            .itemType = entry["item_type"].integer(),
            .boxType = entry["box_type"].text(),
            .openTime = entry["ts"].integer64(),
            .boxId = entry["hash_code"].text(),
            .rarity = entry["rarity"].integer(),
            .status = entry["status"].text(),
            .auctionTs = entry["on_shelf_ts"].integer64(),
            .countdownSeconds = entry["countdown_seconds"].integer(),
            .price = float(entry["price"].real()),
            .breakPrice = float(entry["break_price"].real()),
            .biddingUserNickname = entry["offer_making_nickname"].text(),
            .biddingUserID = entry["offer_making_uid"].text(),
            .remain_seconds = entry["remain_seconds"].integer64()};
}

// Keeps the order of the reply.
static BoxItems readItems(const Json& list) {
    BoxItems items;
    for (auto& entry : list.items()) items.push_back(BoxItem::parse(entry));
    return items;
}

// Only status 1 is a success: {"status":1} gives 1 and true, {"status":-3} gives -3 and false. The
// callback is copied, as the answer may come later.
static Action<std::string> asVerdict(AuctionAPI::Verdict callback) {
    return Action<std::string>([callback](const std::string& text) {
        int status = Json::parse(text)["status"].integer();
        callback(text, status, status == 1);
    });
}

void AuctionAPI::openBox(Text boxType, Action<std::string, int, BoxItems> callback) {
    Action<std::string> answer([callback](const std::string& text) {
        const Json reply = Json::parse(text);
        // The items lie directly in "data" here, not in "data.list" as in the auction lists.
        callback(text, reply["status"].integer(), readItems(reply["data"]));
    });
    kAuctions.tryCallMethod("openBox", answer, {boxType});
}
void AuctionAPI::getOpendBoxRewardList(Action<std::string, BoxItems> callback) {
    Action<std::string> answer(
        [callback](const std::string& text) { callback(text, readItems(Json::parse(text)["data"])); });
    kAuctions.tryCallMethod("getOpendBoxRewardList", answer);
}

void AuctionAPI::getOpendBoxRewardToLoal(Text boxId, Verdict callback) {
    kAuctions.tryCallMethod("getOpendBoxRewardToLoal", asVerdict(callback), {boxId});
}
void AuctionAPI::auctionOpendBoxReward(Text boxId, float price, float maxPrice, Verdict callback) {
    // Numbers go over as texts, with the starting price before the maximum.
    kAuctions.tryCallMethod("auctionOpendBoxReward", asVerdict(callback), {boxId, textOf(price), textOf(maxPrice)});
}
void AuctionAPI::cancelAction(Text boxId, Verdict callback) {
    kAuctions.tryCallMethod("cancelAction", asVerdict(callback), {boxId});
}
void AuctionAPI::bidding(bool isBreakPrice, Text boxId, float price, Verdict callback) {
    // The flag moves from first parameter to last argument: (true, "a1", 5) is sent as box "a1",
    // the price, then "1".
    kAuctions.tryCallMethod("bidding", asVerdict(callback), {boxId, textOf(price), isBreakPrice ? "1" : "0"});
}
void AuctionAPI::breakDownReward(Text boxId, Verdict callback) {
    kAuctions.tryCallMethod("breakDownReward", asVerdict(callback), {boxId});
}

void AuctionAPI::getAuctionList(int type, int page, Text filter_type, Text filter_value,
                                Action<std::string, int, BoxItems> callback) {
    Action<std::string> answer([callback](const std::string& text) {
        // Copied rather than referenced, because the parsed reply is gone after this statement.
        const Json data = Json::parse(text)["data"];
        // The number is the count from the reply, not its status as in openBox; a caller that
        // needs the status finds it in the text.
        callback(text, data["counts"].integer(), readItems(data["list"]));
    });
    kAuctions.tryCallMethod("getAuctionList", answer, {textOf(type), textOf(page), filter_type, filter_value});
}
void AuctionAPI::getMyAuctionBids(Action<std::string, int, int, BoxItems> callback) {
    Action<std::string> answer([callback](const std::string& text) {
        // Here data only refers into reply, which lives until the callback has returned.
        const Json reply = Json::parse(text), &data = reply["data"];
        // Status comes before count, and both are int, so a callback that swaps them still
        // compiles. The field is "count" here, but "counts" in getAuctionList.
        callback(text, reply["status"].integer(), data["count"].integer(), readItems(data["list"]));
    });
    kAuctions.tryCallMethod("getMyAuctionBids", answer);
}
