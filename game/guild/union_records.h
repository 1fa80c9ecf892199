#pragma once
// What the guild service answers. Status 1 is success; else the message says why not.
#include "engine/core/describe.h"

ENUM(UnionPost, 无, 会长, 副会长, 精英, 普通成员)

class Json;
struct UnionReply {
    int status = 0;  // 0: it was refused, or there was no answer that can be read
    std::string msg;
    bool isFine() const { return status == 1; }
    Json read(const std::string& text);  // takes these out of the service's text and gives what comes with them
    std::string reason() const { return msg.empty() ? "公会那边没有回音，请稍后再试！" : msg; }  // why it isn't
};

struct DiscountInfo {  // who bought the guild's gift, and how often
    std::string uid, name;
    int times = 0;
};
struct UnionInof {
    int id = 0;
    std::string name, icon;  // "hz_00" to "hz_09"
    int level = 0;
    std::string role_name, ownerId;  // its president
    int contribution = 0, money = 0;
    std::string create_time, update_time;
    int current_count = 0, total_count = 0;
    int need_approve = 0, fighting_limit = 0;  // for who wants to join
    int daily_money = 0;
    int update_money = 0, update_contribution = 0;  // what its next level costs
    std::string notice;
    int post = 0;                          // of who asks
    int discount = 0;                      // percent off in its shop
    std::vector<std::string> Levelprefix;  // its members' titles
    std::vector<DiscountInfo> Discountinfo;
    bool isFull() const { return current_count >= total_count; }
};
struct UnionMemberInfo {
    std::string uid, role_name;
    int fighting = 0, allianceId = 0, post = 0;
    int contribution = 0, week_contribution = 0, crystal = 0;
    std::string enter_time, exit_time, leave_time;
    const std::string& name() const { return role_name.empty() ? uid : role_name; }
};
struct ApplyInfo {
    std::string uid, name;
    int level = 0, fighting = 0;
};
struct Dynamicmsg {
    std::string time, msg;
    static std::string Parse(const std::string& coded);
};
struct EventInfo {
    int type = 0;
    std::string id, message, time, realmsg;              // as it came, and as it is shown
    static std::string Parse(const std::string& coded);  // "5-Ann-Lucky"
};
struct PackInfo {  // a red packet
    std::string uid, name, icon, redPackName;
    int diamond = 0, number = 0, remainNum = 0;  // of a share; shares, and those that are left
    std::string time;                            // with uid it names the packet
};
struct PackRank {
    std::string uid, name;
    int count = 0;
};
struct UnionModelInfo {  // who is in the hall
    std::string uid, role_name;
    int role_id = 0;  // the hero who stands for him
};

// ---- Replies, read from the service's texts -----------------------------------------------------------------------

struct UnionIDinfo : UnionReply {
    int id = 0;  // 0 or less: he is in no guild
    static UnionIDinfo Parse(const std::string& text);
};
struct UnionJsonAll : UnionReply {
    std::vector<UnionInof> infos;
    static UnionJsonAll Parse(const std::string& text);
};
struct UnionJsonSingle : UnionReply {
    UnionInof info;
    std::string pre_exit_time;
    std::vector<UnionMemberInfo> members;  // only who asks, if he is one
    static UnionJsonSingle Parse(const std::string& text);
};
struct UnionMembersJson : UnionReply {
    std::vector<UnionMemberInfo> members;
    static UnionMembersJson Parse(const std::string& text);
};
struct UnionApplyInfoList : UnionReply {
    std::vector<ApplyInfo> applyInfos;
    static UnionApplyInfoList Parse(const std::string& text);
};
struct UnionDynamicInfo : UnionReply {
    std::vector<Dynamicmsg> applyInfos;
    static UnionDynamicInfo Parse(const std::string& text);
};
struct URLbackInfo : UnionReply {
    int data = 0;  // 1 when something came with it; to a request to join: he is a member now
    static URLbackInfo Parse(const std::string& text);
};
struct UnionerApply : UnionReply {  // who wants to be president
    std::string name, uid, time;
    int contribution = 0;
    static UnionerApply Parse(const std::string& text);
};
struct EventInfoJson : UnionReply {
    std::vector<EventInfo> SysInfos;
    static EventInfoJson Parse(const std::string& text);
};
struct RedPackJson : UnionReply {
    std::vector<PackInfo> packs;
    std::vector<PackRank> ranks;
    static RedPackJson Parse(const std::string& text);
};
struct GetRedPackJson : UnionReply {
    static constexpr int kNoneLeft = 4028, kHadIt = 4029;
    std::vector<PackRank> ranks;  // who has a share of it
    static GetRedPackJson Parse(const std::string& text);
};
struct UnionModelJson : UnionReply {
    std::vector<UnionModelInfo> infos;
    static UnionModelJson Parse(const std::string& text);
};
