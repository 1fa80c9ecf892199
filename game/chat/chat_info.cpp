#include "game/chat/chat_info.h"

#include "engine/base/json.h"
#include "engine/base/lists.h"
#include "game/chat/heard.h"

ChatInfo ChatInfo::Parse(const std::string& text) {
    ChatInfo info;
    const Json data = info.read(text);
    if (!info.isFine()) return info;
    info.allianceName = heardName(data["allianceName"].text());
    info.uid = data["uid"].text();
    info.name = heardName(data["name"].text());
    info.icon = heardIcon(data["icon"].text());
    info.vipLevel = data["vipLevel"].integer();
    info.fight = data["fight"].integer();
    info.rank = data["rank"].integer();
    info.likeNum = data["likeNum"].integer();
    auto numbers = [&](const char* key) {
        return mapped(data["atm"][key].items(), [](const Json& one) { return one.integer(); });
    };
    info.tids = numbers("tids");
    info.lvs = numbers("lvs");
    info.sts = numbers("sts");
    return info;
}

LikeInfo LikeInfo::Parse(const std::string& text) {
    LikeInfo likes;
    const Json data = likes.read(text);
    if (likes.isFine()) likes.num = data["num"].integer();
    return likes;
}
