#pragma once
// All that is asked of the guild service. Each request has one answer, which comes later; when there is none to be had
// its status is 0.
//     UnionManager::GetUnionMembers(UnionManager::MyUnionID(), {this, &MembersPage::show});
#include "engine/core/action.h"
#include "game/guild/union_records.h"

ENUM(UnionModifyType, need_approve, fighting, icon, name, notice, prefix, discount)
ENUM(UnionAssetType, money, crystal, contribution, fighting)

class UnionManager {
public:
    // ---- The player's own guild
    static int MyUnionID();  // as it was told last; 0: none
    static void GetUnionID(Action<UnionIDinfo> answer);

    // ---- To find one, to found one, to come and go
    static void GetUnion(int id, Action<UnionJsonSingle> answer);
    static void GetUnion(const std::string& name, Action<UnionJsonSingle> answer);
    static void GetAllUnions(Action<UnionJsonAll> answer);
    static void CreatUnion(const std::string& name, const std::string& icon, Action<UnionJsonSingle> answer);
    // The same in any player's name, for those who make the game (pc_tester.h)
    static void CreatUnion(const std::string& name, const std::string& icon, const std::string& uid,
                           Action<UnionJsonSingle> answer);
    static void ApplyJoinUnion(int id, Action<URLbackInfo> answer);
    static void ExitUnionInfo(int id, const std::string& uid, Action<URLbackInfo> answer);  // he leaves or is sent away

    // ---- Members
    static void GetUnionMembers(int id, Action<UnionMembersJson> answer);
    static void GetUnionApplyInfo(int id, Action<UnionApplyInfoList> answer);
    static void AgreeUnionApply(int id, const ApplyInfo& who, Action<URLbackInfo> answer);
    static void RefuseUnionApply(int id, const ApplyInfo& who, Action<URLbackInfo> answer);
    enum PostChange { TransferPresidency = 0, AppointVice = 1, RecallVice = -1 };
    static void ChangeUnionPost(int id, const std::string& uid, PostChange change, Action<URLbackInfo> answer);
    static void ApplyUnionPost(int id, Action<URLbackInfo> answer);  // to take the place of an absent president
    static void GetApplyPerInfo(int id, Action<UnionerApply> answer);
    static void GetDynamicInfo(int id, Action<UnionDynamicInfo> answer);

    // ---- What it is and has
    static void UpLevelUnion(int id, int level, Action<URLbackInfo> answer);
    static void ModifyUnionInfo(int id, UnionModifyType type, const std::string& value, Action<URLbackInfo> answer,
                                int index = 0);

    // ---- What counts once, however often it is told: each report has a name. For open requests, the answers' texts
    static void UpdateUnionData(int id, UnionAssetType asset, int more, const std::string& report,
                                Action<std::string> answer);
    static void BuyGift(int id, const std::string& report, Action<std::string> answer);

    // ---- The hall, news and red packets
    static void EnterUnion(int id);
    static void ExitUnion(int id);
    static void GetModelInfo(int id, Action<UnionModelJson> answer);
    static void GetSystemInfo(int id, Action<EventInfoJson> answer);
    static void AddSystemInfo(int id, int type, const std::string& name1, const std::string& name2,
                              Action<URLbackInfo> answer);
    static void AddWorldMsg(const std::string& nickname, const std::string& text);
    static void GetRedPack(int id, Action<RedPackJson> answer);
    static void ClickRedPack(int id, const PackInfo& pack, Action<GetRedPackJson> answer);

    // ---- For the chat: the answers' texts as they come
    static void GetChatInfo(const std::string& uid, Action<std::string> answer);
    static void AddLike(const std::string& uid, Action<std::string> answer);
    static void GetServerID(Action<std::string> answer);
};
