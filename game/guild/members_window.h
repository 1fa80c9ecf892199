#pragma once
// The members of the player's guild, who would like to join it, and what has happened there.
#include <optional>

#include "engine/base/dates.h"
#include "game/guild/union_manager.h"
#include "game/ui/base_panel.h"

class Button;
class Label;
class RecyclingList;
class Toggle;

// What one member may do about another one
struct MemberOrder {
    std::string label, question;
    std::optional<UnionManager::PostChange> change;  // none: he has to leave
    static std::vector<MemberOrder> allowed(int myPost, int hisPost);
};

// A member's row. The player's own one stands out.
class UnionMemberItemInfo : public Component {
public:
    void show(const UnionMemberInfo& member, bool isMe);
    void offer(const std::vector<MemberOrder>& orders, Action<MemberOrder> press);
    DESCRIBED

private:
    Ref<Label> name, post, level, totalpower, contribute, exittime;
    Ref<Image> Badge;
    std::vector<Sprite> badges;  // by post
    ObjectRef Mine;
    std::vector<Ref<Button>> Orders;
};

class UnionMemberManagerWindow : public BasePanel<UnionMemberManagerWindow> {
public:
    // The player first, then by post
    static std::vector<UnionMemberInfo> SortUnionMemberList(std::vector<UnionMemberInfo> members);

    void ChangeToggle(int tab);
    void BtnOfExitUnion();
    DESCRIBED

private:
    // What a tab lists. It is asked for again when it has changed, or is looked at after a while.
    template <class Record>
    struct Listed {
        std::vector<Record> records;
        std::optional<DateTime> told;
        bool isOld() const;
        void tell(std::vector<Record> news);
    };
    void _OnPanelShown() override;
    void RefreshMemberUI(bool isFresh);
    void RefreshApplyInfoUI(bool isFresh);
    void RefreshDynamicInfo(bool isFresh);
    void GetMemberInfo(const UnionMembersJson& reply);
    void GetApplyInfoList(const UnionApplyInfoList& reply);
    void GetDynamicInfo(const UnionDynamicInfo& reply);
    const UnionMemberInfo* me() const;
    void fillMember(int i, ObjectRef row);
    void fillRequest(int i, ObjectRef row);
    void fillNews(int i, ObjectRef row);

    void ask(const UnionMemberInfo& member, const MemberOrder& order);
    void carryOut(const std::string& uid, const MemberOrder& order);
    void GetChangeInfo(const URLbackInfo& reply);
    void BtnOfApproveJoinUnion(const ApplyInfo& who);
    void BtnOfRejectJoinUnion(const ApplyInfo& who);
    void GetAgreeInfo(const URLbackInfo& reply);
    void ExitUnion();
    void GetExitUnionInfo(const URLbackInfo& reply);

    std::vector<Ref<Toggle>> memberToggles;
    std::vector<ObjectRef> memberInfoGo;  // their pages
    Ref<RecyclingList> Members, Requests, News;
    ObjectRef NoRequests, NoSay, NoNews;

    int guild = 0;  // whose lists these are
    Listed<UnionMemberInfo> members;
    Listed<ApplyInfo> requests;
    Listed<Dynamicmsg> news;
    bool isClick = false, isAnotherClick = false;  // a member's matter is being decided, or a request
};
