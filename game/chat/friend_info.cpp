#include "game/chat/friend_info.h"

#include "engine/base/device.h"
#include "engine/base/json.h"
#include "game/chat/bars.h"
#include "game/chat/chat_manager.h"

uint64_t FriendInfo::Uid() const {
    uint64_t uid = 0;
    readPart(uid, id);
    return uid;
}

void FriendInfo::Load(const Json& user) {
    if (!user.exists()) return;
    auto take = [&](auto& value, const char* key, auto fallback) {
        value = QTMUtil::GetOrDefault(user, key, fallback);
    };
    take(id, "id", "-1");
    take(name, "name", "null");
    for (auto [value, key] : {std::pair(&sex, "sex"),
                              {&face, "face"},
                              {&vip, "vip"},
                              {&level, "level"},
                              {&faceType, "faceType"},
                              {&status, "status"},
                              {&shopstatus, "shopStatus"},
                              {&charm, "charm"}})
        take(*value, key, 0);
    take(isNpc, "isNpc", false);
    for (auto [value, key] : {std::pair(&faceName, "faceData"),
                              {&birthday, "birthday"},
                              {&city, "city"},
                              {&suit, "constellation"},
                              {&sign, "sign"},
                              {&skillStr, "skill"},
                              {&partSuit, "partSuit"}})
        take(*value, key, "");
    if (birthday.empty()) birthday = "1900-1-1";
    if (city.empty()) city = Device::language() == "Chinese" ? "地球" : "Earth";
}

FriendInfo FriendInfo::GetNPCInfo() {
    return {
        .id = "0", .name = "小鹿", .vip = 3, .level = 99, .status = 1, .shopstatus = 1, .online = true, .isNpc = true};
}
void FriendInfo::FromChatMsgData(const ChatMsgData& talk) {
    id = textOf(talk.otherId);
    name = talk.name;
    face = talk.face;
    vip = talk.vip;
    level = talk.level;
    isNpc = false;
}

// ---- Members of whatever kind -------------------------------------------------------------------------------------

bool QTMUtil::GetOrDefault(const Json& map, std::string_view key, bool fallback) {
    const Json& value = map[key];
    if (value.is(Json::Absent)) return fallback;
    if (value.is(Json::Number)) return value.real() != 0;
    return !value.is(Json::Null) && parseBool(value.text());
}
int QTMUtil::GetOrDefault(const Json& map, std::string_view key, int fallback) {
    const Json& value = map[key];
    if (value.is(Json::Absent)) return fallback;
    if (value.is(Json::Null) || value.is(Json::Bool)) return value.truth();
    if (value.is(Json::Text)) return parseInt(value.text());
    const double number = value.real();
    const int rounded = roundToEven(number);
    if (!value.is(Json::Number) || std::abs(number - rounded) > .5)
        throw std::invalid_argument("'" + value.text() + "' is no whole number");
    return rounded;
}
std::string QTMUtil::GetOrDefault(const Json& map, std::string_view key, const char* fallback) {
    const Json& value = map[key];
    if (value.is(Json::Absent)) return fallback;
    if (value.is(Json::Null)) return "";
    if (value.is(Json::Bool)) return textOf(value.truth());
    const std::string text = value.text();
    return value.is(Json::Number) && text.find_first_of(".eE") != text.npos ? textOf(value.real()) : text;
}
