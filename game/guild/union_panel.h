#pragma once
// The guild's main page, and what all pages of the guild know: guild, members and their titles, as they were told last.
#include "game/guild/union_records.h"
#include "game/ui/base_panel.h"

class UnionPanelManager : public BasePanel<UnionPanelManager> {
public:
    static Global<UnionInof> MyUnion;
    static Global<std::vector<UnionMemberInfo>> MembersList;
    static Global<std::vector<std::string>> PrefixList;  // titles of its members, the lowest first
    static const UnionMemberInfo* Me();                  // none until the members have been told
    void RefreshUnionUI();                               // asks for all of it again: for who has changed something

    // ---- Members
    static int GetMyLevelByContribution(int contribution);
    static std::string GetPrefixByLevel(int level, const std::vector<std::string>& titles = *PrefixList);
    static std::string titleOf(int contribution) { return GetPrefixByLevel(GetMyLevelByContribution(contribution)); }
    static std::string getUnionPositionByID(int post);
    static std::string GetOnLineStatus(const std::string& enterTime, const std::string& exitTime);
    static const UnionMemberInfo* FindUnionMemberByID(const std::string& uid, const std::vector<UnionMemberInfo>& list);
    static std::vector<UnionMemberInfo> FindUnionMemberByPos(int post, const std::vector<UnionMemberInfo>& list);
    static bool isChairmLeftSevenDays(const UnionMemberInfo& chairman);  // another one may take his place
    DESCRIBED

private:
    bool isOutdated = false;
};
