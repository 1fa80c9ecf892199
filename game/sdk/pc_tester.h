/*
 * Offers the publisher's web requests as plain methods of a single shared object, so that they can
 * be tried from a computer. Nothing is returned directly: a result comes through the callback that
 * was passed in. The private helpers form a chain, from the guild's number over the uid to the
 * routine that does the waiting, and a new request only has to choose where to join it.
 */
#pragma once
// Asks the publisher's servers without a phone, in any player's name: for those who make the game. Each answer is the
// text as it comes, empty if there is none.
//     PCTester::Instance()->GetUnionInfo("name", "晚风", show);
#include "game/core/single_mono.h"
#include "game/guild/union_manager.h"

// Text is just a reference, so a method must not keep one past its own return; what has to last is
// copied into the parameters of `ask`.
class PCTester : public SingleMono<PCTester> {
public:
    using Text = const std::string&;
    using Answer = Action<std::string>;
    // A change counts for later requests only, as those under way carry their own copy of the
    // name.
    std::string uid;  // who asks; empty: the player

    // ---- Saves, arena and boards
    void GameArchive(Text data, Action<bool, std::string> callback);  // whether it was taken
    // Unlike GameArchive, this takes the name for one request and leaves the member `uid` alone.
    void VirtulGameArchive(Text data, Action<bool, std::string> callback, Text uid);
    void getGameArchive(Text archive_type, Answer callback);
    void getPvpUserList(Answer callback);
    void getPvpUserData(Text fuid, Answer callback);
    void addPvpScore(bool is_win, int rival_score, int max_count, int my_score, Answer callback);
    void getPvpRank(int limit, Answer callback);
    void save3V3Archive(Text data, Answer callback);  // no longer in use
    void get3V3RandomByRange(Answer callback);
    void save3V3Score(bool is_win, int max_count, Answer callback);
    void get3V3Top10(Answer callback);
    void get3V3Rank(int limit, Answer callback);
    void setAllRanks(Text type, Text value, Answer callback);
    void getAllRanks(Text type, Answer callback);
    void GetGameParam(Text json);

    // ---- Guilds: as in UnionManager
    void CreatUnion(Text UnionName, Text icon, Answer onSuccess, Text uid = "");
    void GetUnionID(Answer onSuccess);
    void ApplyJoinUnion(int UnionNameId, int fightPower, Answer onSuccess);
    void GetUnionInfo(Text type, Text arg, Answer onSuccess);  // "all", "id" or "name"
    void ExitUnionInfo(int UnionId, Text tagetId, Answer onSuccess);
    void GetApplyPerInfo(int UnionId, Answer onSuccess);
    void AgreeUnionApply(int UnionId, Text joinId, int joinfight, Answer onSuccess);
    void RefuseUnionApply(int UnionId, Text joinId, Answer onSuccess);
    void UpLevelUnion(int UnionId, int level, Answer onSuccess);
    void UpdateUnionData(int UnionId, UnionAssetType assetType, int num, Answer onSuccess);
    void GetUnionMembers(int UnionId, Answer onSuccess);
    // `index` matters only for UnionModifyType::prefix.
    void ModifyUnionInfo(int UnionId, UnionModifyType type, Text value, Answer onSuccess, int index = 0);
    void EnterUnion(int UnionId, Answer onSuccess);
    void ExitUnion(int UnionId, Answer onSuccess);
    void GetDynamicInfo(int Unionid, Answer onSuccess);
    void ChangeUnionPost(int Unionid, Text targetID, int type, Answer onSuccess);
    void ApplyUnionPost(int Unionid, Answer onSuccess);
    void GetUnionApplyInfo(int UnionId, Answer onSuccess);
    void GetRedPack(int unionId, Answer onSuccess);
    void ClickRedPack(int unionId, Text targetId, Text time, Answer onSuccess);
    void GetModelInfo(int unionId, Answer onSuccess);
    void AddSystemInfo(int unionId, int type, Text name1, Text name2, Answer onSuccess);
    void GetSystemInfo(int unionId, Answer onSuccess);

    // ---- Chat, heartbeat and mail
    void AddWorldMsg(Text nickname, Text msg, Answer onSuccess);
    void GetChatInfo(Text targetUID, Answer onSuccess);
    void AddLike(Text targetUID, Answer onSuccess);
    void GetServerID(Answer onSuccess);
    void CheckHeart(Answer onSuccess);
    void GetMailist(Answer callback);
    DESCRIBED

private:
    using Fields = std::vector<std::pair<std::string, std::string>>;
    // Passes the member `uid` along even if it's empty; the replacement by the player's UID
    // happens one step further on.
    void getFromServer(const char* path, Fields fields, Answer callback) {
        getFromServerByuid(path, uid, fields, callback);
    }
    void getFromServerByuid(const char* path, Text uid, Fields fields, Answer callback);
    // For requests about one guild. `more` holds what the path needs besides the guild's number
    // and may stay empty.
    void askGuild(const char* path, int guild, Answer callback, Fields more = {});
    // Takes values, not Text, because it goes on after its caller has returned.
    Routine ask(std::string path, std::string uid, Fields fields, Answer callback);
};
