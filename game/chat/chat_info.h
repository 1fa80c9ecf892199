#pragma once
// What the guild service tells of another player, and of a like for him.
#include "game/guild/union_records.h"

struct ChatInfo : UnionReply {
    std::string allianceName, uid, name, icon;
    int vipLevel = 0, fight = 0, rank = 0, likeNum = 0;
    std::vector<int> tids, lvs, sts;  // the heroes whom he shows, their levels and stars
    static ChatInfo Parse(const std::string& text);
};
struct LikeInfo : UnionReply {
    int num = 0;  // of likes that he has now
    static LikeInfo Parse(const std::string& text);
};
