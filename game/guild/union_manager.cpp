/*
 * Passes each question about guilds to the platform's Java service and brings the answer back.
 * Most methods go through askGuilds, which registers the answer under a name and calls the
 * service, and readFor, which turns the text into a reply type. Where an answer changes which
 * guild the player is in, keepMyUnion stores the id before the asker hears of it. That id is what
 * MyUnionID returns, from the device's store and without asking the service. Some methods hand on
 * the bare text, so their askers have to parse it and must expect it to be empty.
 */
#include "game/guild/union_manager.h"

#include "engine/base/bridge.h"
#include "engine/base/json.h"
#include "engine/base/log.h"
#include "engine/base/settings_store.h"
#include "engine/core/frame.h"
#include "game/core/player_data_manager.h"
#include "game/guild/union_names.h"
#include "game/heroes/fight_team.h"
#include "game/sdk/i_vyr.h"
#include "game/sdk/pc_tester.h"
#include "game/sdk/qkalvora.h"
#include "game/sdk/sdk_replies.h"

namespace {
constexpr const char* kGuildClass = "com.kalv.gamecenter.sdk.offline.api.AllianceAPI";
constexpr const char* kMyUnion = "unionID";  // in the device's own store

// Everybody who asks gets one answer, the empty text where there is none to be had.
template <class... Values>
void askGuilds(const char* operation, const Action<std::string>& answer, const Values&... values) {
    // Whoever wants no answer registers nothing, and the service gets an empty name in its place.
    const std::string waiting = answer ? InternalHelper::createPatientCallback(operation, answer) : "";
    try {
        // The values go over in the order given, the callback's name last. Their number, order and
        // types must match the Java method, or the call fails while the game runs.
        AndroidClass(kGuildClass).call(operation, values..., waiting);
    } catch (const std::exception& e) {
        logError(std::string(operation) + ": " + e.what());
        // A failed call answers by the same way as a real one, so askers need no second path for
        // errors and aren't left waiting.
        if (!waiting.empty()) sendMessage(waiting, IVyr::METHOD_CALLBACK, "");
    }
}

// `first` sees a good answer before whoever asked.
template <class Reply>
Action<std::string> readFor(Action<Reply> answer, std::function<void(const Reply&)> first = {}) {
    return Action<std::string>([answer, first](const std::string& text) {
        // The empty text of a failed call comes through here too. isFine keeps `first` from acting
        // on it, but the asker still gets the reply and has to check it himself.
        const Reply reply = Reply::Parse(text);
        if (first && reply.isFine()) first(reply);
        answer(reply);
    });
}

// Zero means no guild. An id that is already kept changes nothing, so a repeated answer neither
// writes the store nor gives up the names again.
void keepMyUnion(int id) {
    if (UnionManager::MyUnionID() == id) return;
    settings().set(kMyUnion, id);
    if (!id) UnionNames::GiveUp();
}
}

// ---- The player's own guild ---------------------------------------------------------------------------------------

int UnionManager::MyUnionID() { return settings().integer(kMyUnion); }

void UnionManager::GetUnionID(Action<UnionIDinfo> answer) {
    // A negative id is kept as 0: -1 becomes no guild. After a failed answer the id from before
    // stays.
    askGuilds("queryUserAllianceId",
              readFor<UnionIDinfo>(answer, [](const UnionIDinfo& mine) { keepMyUnion(std::max(0, mine.id)); }));
}

// ---- To find one, to found one, to come and go --------------------------------------------------------------------

void UnionManager::GetUnion(int id, Action<UnionJsonSingle> answer) {
    askGuilds("queryAllianceById", readFor(answer), id);
}
void UnionManager::GetUnion(const std::string& name, Action<UnionJsonSingle> answer) {
    askGuilds("queryAllianceByName", readFor(answer), name);
}
void UnionManager::GetAllUnions(Action<UnionJsonAll> answer) { askGuilds("getAllAlliance", readFor(answer)); }

void UnionManager::CreatUnion(const std::string& name, const std::string& icon, Action<UnionJsonSingle> answer) {
    askGuilds("createAlliance",
              readFor<UnionJsonSingle>(answer, [](const UnionJsonSingle& founded) { keepMyUnion(founded.info.id); }),
              name, icon, FightTeam::Instance()->GetMaxTotalPower());
}
void UnionManager::CreatUnion(const std::string& name, const std::string& icon, const std::string& uid,
                              Action<UnionJsonSingle> answer) {
    // Founds for the uid given, through PCTester. The player's own guild isn't touched, so no id
    // is kept.
    PCTester::Instance()->CreatUnion(name, icon, readFor(answer), uid);
}
void UnionManager::ApplyJoinUnion(int id, Action<URLbackInfo> answer) {
    askGuilds("intentJoinAlliance",
              readFor<URLbackInfo>(answer,
                                   [id](const URLbackInfo& reply) {
                                       // A good reply is not enough to be in: the id is kept only
                                       // if its data says so.
                                       if (reply.data) keepMyUnion(id);
                                   }),
              id, PlayerDataManager::Instance()->Player.Level, FightTeam::Instance()->GetMaxTotalPower());
}
void UnionManager::ExitUnionInfo(int id, const std::string& uid, Action<URLbackInfo> answer) {
    askGuilds("leaveAlliance",
              readFor<URLbackInfo>(answer,
                                   [uid](const URLbackInfo&) {
                                       // The uid may be that of another member who is sent away,
                                       // and then the player stays in his guild.
                                       if (uid == QKalvora::UID()) keepMyUnion(0);
                                   }),
              id, uid);
}

// ---- Members ------------------------------------------------------------------------------------------------------

void UnionManager::GetUnionMembers(int id, Action<UnionMembersJson> answer) {
    askGuilds("getAllianceUsers", readFor(answer), id);
}
void UnionManager::GetUnionApplyInfo(int id, Action<UnionApplyInfoList> answer) {
    askGuilds("getIntentJoinAllianceDatas", readFor(answer), id);
}
void UnionManager::AgreeUnionApply(int id, const ApplyInfo& who, Action<URLbackInfo> answer) {
    askGuilds("accessJoinAlliance", readFor(answer), id, who.uid, who.fighting);
}
void UnionManager::RefuseUnionApply(int id, const ApplyInfo& who, Action<URLbackInfo> answer) {
    askGuilds("refuseJoinAlliance", readFor(answer), id, who.uid);
}
void UnionManager::ChangeUnionPost(int id, const std::string& uid, PostChange change, Action<URLbackInfo> answer) {
    // The change goes out as its number, so the values of PostChange are part of what the service
    // understands.
    askGuilds("changeAlliancePosition", readFor(answer), id, int(change), uid);
}
void UnionManager::ApplyUnionPost(int id, Action<URLbackInfo> answer) {
    askGuilds("intentAlliancePresident", readFor(answer), id);
}
void UnionManager::GetApplyPerInfo(int id, Action<UnionerApply> answer) {
    askGuilds("getIntentAlliancePresidentInfo", readFor(answer), id);
}
void UnionManager::GetDynamicInfo(int id, Action<UnionDynamicInfo> answer) {
    askGuilds("getAllianceDynamicInfo", readFor(answer), id);
}

// ---- What it is and has -------------------------------------------------------------------------------------------

void UnionManager::UpLevelUnion(int id, int level, Action<URLbackInfo> answer) {
    askGuilds("upgradeAlliance", readFor(answer), id, level);
}
// Packs value and index into one JSON text, as modifyAllianceInfo takes them in a single argument.
// The value "11111" with index 0 gives an object with "value" as text and "index" as a number.
static std::string settingText(const std::string& value, int index) {
    Json content;
    content["value"] = value;
    content["index"] = index;
    return content.write();
}
void UnionManager::ModifyUnionInfo(int id, UnionModifyType type, const std::string& value, Action<URLbackInfo> answer,
                                   int index) {
    // The type travels as the enumerator's own name: UnionModifyType::discount goes out as
    // "discount". Renaming one changes what the service is asked.
    askGuilds("modifyAllianceInfo", readFor(answer), id, std::string(enumName(type)), settingText(value, index));
}

void UnionManager::UpdateUnionData(int id, UnionAssetType asset, int more, const std::string& report,
                                   Action<std::string> answer) {
    // The answer goes to the asker unread. The report is passed on as it is given.
    askGuilds("updateAllianceInfo", answer, id, std::string(enumName(asset)), more, report);
}
void UnionManager::BuyGift(int id, const std::string& report, Action<std::string> answer) {
    // The same operation as in ModifyUnionInfo, but with the report as one more value. For the
    // weekly gift it is the request's subject, such as "100023/638450000000000000", and it stays
    // the same if that request is sent again.
    askGuilds("modifyAllianceInfo", answer, id, std::string(enumName(UnionModifyType::discount)),
              settingText("11111", 0), report);
}

// ---- The hall, news and red packets -------------------------------------------------------------------------------

void UnionManager::EnterUnion(int id) { askGuilds("uploadEnterGameStatus", {}, id); }
void UnionManager::ExitUnion(int id) { askGuilds("uploadExitGameStaus", {}, id); }
void UnionManager::GetModelInfo(int id, Action<UnionModelJson> answer) {
    askGuilds("getAllianceOnlineInfo", readFor(answer), id);
}
void UnionManager::GetSystemInfo(int id, Action<EventInfoJson> answer) {
    askGuilds("getAllianceSystemMessages", readFor(answer), id);
}

// The service is given no kind of message: the text begins with it.
void UnionManager::AddSystemInfo(int id, int type, const std::string& name1, const std::string& name2,
                                 Action<URLbackInfo> answer) {
    // Type 3 with the names A and B becomes "3-A-B".
    askGuilds("addAllianceSystemMessage", readFor(answer), id, std::string(),
              std::to_string(type) + "-" + name1 + "-" + name2);
}
void UnionManager::AddWorldMsg(const std::string& nickname, const std::string& text) {
    constexpr int kEverybody = 0;
    // Guild 0 addresses everybody. Unlike the guild's own messages, this one is parted by
    // underscores: the nickname A with the text hello gives "1001_A_hello".
    askGuilds("addAllianceSystemMessage", {}, kEverybody, std::string(), "1001_" + nickname + "_" + text);
}
void UnionManager::GetRedPack(int id, Action<RedPackJson> answer) {
    askGuilds("queryAllianceRedPackInfo", readFor(answer), id);
}
void UnionManager::ClickRedPack(int id, const PackInfo& pack, Action<GetRedPackJson> answer) {
    // A packet is named by its uid and its time together, both taken unchanged from the list that
    // GetRedPack brought.
    askGuilds("uploadOpenAllianceRedPack", readFor(answer), id, pack.uid, pack.time);
}

// ---- For the chat -------------------------------------------------------------------------------------------------

void UnionManager::GetChatInfo(const std::string& uid, Action<std::string> answer) {
    // This and the two below hand over the bare text, which is empty if the call failed.
    askGuilds("queryRoleInfo", answer, uid);
}
void UnionManager::AddLike(const std::string& uid, Action<std::string> answer) {
    askGuilds("uploadLikeSomeoneEvent", answer, uid);
}
void UnionManager::GetServerID(Action<std::string> answer) { askGuilds("queryChatServerId", answer); }
