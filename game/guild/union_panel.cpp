#include "game/guild/union_panel.h"

#include "engine/base/lists.h"
#include "engine/base/text.h"
#include "game/core/data_manager.h"
#include "game/core/time_data_manager.h"
#include "game/guild/guild_data.h"
#include "game/sdk/qkalvora.h"

Global<UnionInof> UnionPanelManager::MyUnion;
Global<std::vector<UnionMemberInfo>> UnionPanelManager::MembersList;
Global<std::vector<std::string>> UnionPanelManager::PrefixList(std::vector<std::string>{"Lv1", "Lv2", "Lv3", "Lv4",
                                                                                        "Lv5"});
DESCRIBE_TYPE(UnionPanelManager)

const UnionMemberInfo* UnionPanelManager::Me() { return FindUnionMemberByID(QKalvora::UID(), *MembersList); }

// Several changes of a frame are asked for once.
void UnionPanelManager::RefreshUnionUI() { isOutdated = true; }

// ---- Members ------------------------------------------------------------------------------------------------------

int UnionPanelManager::GetMyLevelByContribution(int contribution) {
    int level = 0;
    auto& rows = DataManager::Instance()->GropPrefixs;
    for (size_t i = 1; i < rows.size(); i++) {
        if (rows[i]->contribution > contribution) return rows[i]->level - 1;
        level = rows[i]->level;
    }
    return level;
}
std::string UnionPanelManager::GetPrefixByLevel(int level, const std::vector<std::string>& titles) {
    return level >= 1 && size_t(level) <= titles.size() ? titles[size_t(level) - 1] : "";
}
std::string UnionPanelManager::getUnionPositionByID(int post) {
    return post >= int(UnionPost::会长) && post <= int(UnionPost::普通成员) ? enumName(UnionPost(post)) : "";
}

std::string UnionPanelManager::GetOnLineStatus(const std::string& enterTime, const std::string& exitTime) {
    constexpr int kMinute = 60, kHour = 60 * kMinute, kDay = 24 * kHour, kForgotten = 30 * kDay;
    const DateTime never(1900, 1, 1);
    const DateTime exit = DateTime::parse(exitTime).value_or(never);
    if (exit < DateTime::parse(enterTime).value_or(never)) return "在线";
    const double gone = (TimeDataManager::NowTime() - exit).totalSeconds();
    if (gone < kMinute) return "一分钟";
    if (gone < kHour) return textOf(int(gone / kMinute) + 1) + "分钟前";
    if (gone < kDay) return textOf(int(gone / kHour) + 1) + "小时前";
    return gone < kForgotten ? textOf(int(gone / kDay) + 1) + "天前" : "";
}

const UnionMemberInfo* UnionPanelManager::FindUnionMemberByID(const std::string& uid,
                                                              const std::vector<UnionMemberInfo>& list) {
    auto found = std::ranges::find(list, uid, &UnionMemberInfo::uid);
    return found == list.end() ? nullptr : &*found;
}
std::vector<UnionMemberInfo> UnionPanelManager::FindUnionMemberByPos(int post,
                                                                     const std::vector<UnionMemberInfo>& list) {
    return filtered(list, [&](auto& member) { return member.post == post; });
}

// He counts from when he last came in, however long he stayed.
bool UnionPanelManager::isChairmLeftSevenDays(const UnionMemberInfo& chairman) {
    const DateTime entered = DateTime::parse(chairman.enter_time).value_or(DateTime());
    const DateTime left = DateTime::parse(chairman.exit_time).value_or(DateTime());
    return left >= entered && TimeDataManager::NowTime() - entered >= TimeSpan::ofDays(7);
}
