#pragma once
// The publisher's auctions: players open boxes, whose contents stay on the servers until they take them out, sell them
// to others or break them down. This game holds none.
#include <string>
#include <vector>

#include "engine/core/action.h"

class Json;

struct BoxItem {  // what a box held
    std::string ownerId, ownerNickName;
    int rewardNum = 1;
    std::string rewardContent;
    int itemType = 0;
    std::string boxType;
    int64_t openTime = 0;
    std::string boxId;
    int rarity = 0;
    std::string status;
    int64_t auctionTs = 0;  // when it was offered
    int64_t countdownSeconds = 0;
    float price = 0, breakPrice = 0;  // whoever offers the second one has it at once
    std::string biddingUserNickname, biddingUserID;
    int64_t remain_seconds = 0;
    static BoxItem parse(const Json& entry);
};
using BoxItems = std::vector<BoxItem>;

// Callbacks get the publisher's answer as it came, its status, whether that is success, and what it lists.
struct AuctionAPI {
    using Text = const std::string&;
    using Verdict = Action<std::string, int, bool>;
    static void openBox(Text boxType, Action<std::string, int, BoxItems> callback);
    static void getOpendBoxRewardList(Action<std::string, BoxItems> callback);
    static void getOpendBoxRewardToLoal(Text boxId, Verdict callback);  // into the player's own bag
    static void auctionOpendBoxReward(Text boxId, float price, float maxPrice, Verdict callback);
    static void cancelAction(Text boxId, Verdict callback);
    static void bidding(bool isBreakPrice, Text boxId, float price, Verdict callback);
    static void breakDownReward(Text boxId, Verdict callback);
    // The number is how many there are on all pages.
    static void getAuctionList(int type, int page, Text filter_type, Text filter_value,
                               Action<std::string, int, BoxItems> callback);
    static void getMyAuctionBids(Action<std::string, int, int, BoxItems> callback);  // status, how many
};
