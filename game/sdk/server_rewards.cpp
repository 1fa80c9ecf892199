// Gift codes, and what else the publisher gives to the player or takes from him.
#include "engine/base/log.h"
#include "engine/base/text.h"
#include "game/sdk/open_requests.h"
#include "game/sdk/q_item_manager.h"
#include "game/sdk/qkalvora.h"
#include "game/sdk/sdk_control.h"

static constexpr const char* kGiftCode = "gift code";

static void redeem(const OpenRequest& code) {
    Action<std::string> answer(QKalvora::Instance().get(), &QKalvora::OnGotCDKeyData);
    QSDKControl::getVyr().GetCDKeyData(code.subject, answer);
}
const RequestKind QKalvora::giftCodes(kGiftCode, {.ask = redeem,
                                                  .granted = QKalvora::grantCode,
                                                  .acknowledge = OpenRequests::AcknowledgeReceipt});

void QKalvora::GetCDKeyData(Text cdKey, Verdict callback) {
    if (cdKey.empty()) return callback(false, "");  // its refusal would be taken for that of another code
    auto me = Instance();
    me->isCDKeyByGame = false;
    if (!IsHaveInternet()) {
        me->alert("网络异常，请检查你的网络！");
        return callback(false, "网络异常");
    }
    me->askForCode(cdKey, callback);
    me->cancelCall(&QKalvora::giveUpCode);
    me->callLater(kAnswerSeconds, &QKalvora::giveUpCode);
}
void QKalvora::askForCode(Text cdKey, Verdict callback) {
    typedCode = cdKey;
    mGotCDKeyResult = callback;
    OpenRequests::Open(kGiftCode, cdKey);
}
// An answer that comes later still grants what the code brings.
void QKalvora::giveUpCode() {
    alert("网络异常，请检查你的网络！");
    mGotCDKeyResult(false, "网络异常");
}

void QKalvora::GetCDKeyDataAndDealByGame(Text cdKey, Action<bool, std::vector<QRewardItem>> callback) {
    auto me = Instance();
    me->isCDKeyByGame = true;
    if (cdKey.empty() || !IsHaveInternet()) return callback(false, {});
    me->askForCode(cdKey, Verdict([callback](bool isGood, const std::string& data) {
                       const Json reply = Json::parse(data);
                       auto me = Instance();
                       if (!isGood || !reply["data"].is(Json::List) || !me->mInf) return callback(false, {});
                       callback(true, me->ParseReward(reply["data"].items(), false));
                   }));
}

// Also of a code that was typed in an earlier run: then nobody waits to hear of it.
void QKalvora::OnGotCDKeyData(std::string data) {
    if (data.empty() && isCalling(&QKalvora::giveUpCode)) alert("无效的操作！");
    const std::string code = Json::parse(data)["subject"].text(typedCode);
    const bool isGood = OpenRequests::Answer(kGiftCode, code, data);
    auto request = OpenRequests::Find(kGiftCode, code);
    bool isAskedAgain = request && request->state == RequestState::Open;
    if (code != typedCode || (isAskedAgain && !data.empty())) return;
    cancelCall(&QKalvora::giveUpCode);
    std::exchange(mGotCDKeyResult, {})(isGood, data);
}
void QKalvora::grantCode(const OpenRequest& code, const Json& answer) {
    auto me = Instance();
    if (me->isCDKeyByGame && code.subject == me->typedCode && me->mGotCDKeyResult)
        return std::exchange(me->mGotCDKeyResult, {})(true, answer.write());  // whoever asked gives it
    Json reply = answer;
    reply["from"] = "cdkey";
    me->giveUserReward(reply.write());
}

void QKalvora::giveUserReward(std::string data) {
    logDebug("giveUserReward:" + data);
    if (data.empty()) return alert("无效的操作！");
    const Json reply = Json::parse(data);
    if (!reply.is(Json::Object)) return logError("解析出来的数据 = " + reply.write());
    if (reply["status"].text() == "0") return alert("无效的操作！");
    if (reply["data"].exists()) {
        if (!reply["data"].is(Json::List)) return logDebug("data value null?");
        ParseReward(reply["data"].items(), true);
    }
    if (mInf) mInf->OnGotServerItemReward(data);
}

// Each entry is "kind_id_count". Granting here changes the SDK's own store and opens levels; the game grants its goods.
std::vector<QRewardItem> QKalvora::ParseReward(const std::vector<Json>& entries, bool giveReward) {
    std::vector<QRewardItem> rewards;
    if (!mInf) return rewards;
    std::string notice;
    for (const Json& entry : entries) {
        auto parts = split(entry.text(), "_");
        parts.resize(3);
        int type = readInt(parts[0], -1), id = readInt(parts[1], -1), count = readInt(parts[2], -1);
        rewards.push_back({id, count, QRewardType(type >= 1 && type <= 3 ? type - 1 : 0)});
        if (!giveReward) continue;
        auto item = QItemManager::GetItem(id);
        if (type == 1) {
            if (item && count >= 1) notice += "恭喜你获得" + item->name + "x" + textOf(count) + "\n";
            if (item) QItemManager::DealChangeItem(id, count, {});
            mInf->ChangeItemCount(id, count, true);
        } else if (type == 2) {
            if (item && count >= 1) notice += "恭喜你升级" + item->name + " x " + textOf(count) + "级\n";
            if (item) QItemManager::UpgradeItem(id, count);
            mInf->UpgradeItem(id, count, true);
        } else if (type == 3) {
            int current = mInf->GetGameLevel(true);
            if (id == -1) {
                mInf->OpenLevel(-1, QOpenLevelType::开启全关卡);
                notice += "恭喜你解锁所有关卡\n";
            } else if (id == 0) {
                mInf->OpenLevel(count, QOpenLevelType::解锁后面关卡);
                notice += "恭喜你解锁了" + textOf(count) + "关卡\n";
            } else if (id == 1 && current < count) {
                mInf->OpenLevel(count, QOpenLevelType::解锁到指定关卡);
                notice += "恭喜你解锁了" + textOf(count - current) + "关卡\n";
            }
        }
    }
    if (giveReward) alert(notice);
    return rewards;
}

void QKalvora::reduceUserItems(std::string value) {
    logDebug("reduceUserItems:" + value);
    auto parts = split(value, "_");
    parts.resize(2);
    int id = readInt(parts[0], 0), count = readInt(parts[1], 0);
    if (id <= 0 || !QItemManager::UseItem(id, count, {})) return;
    if (auto item = QItemManager::GetItem(id)) alert("消耗" + item->name + " x " + textOf(std::abs(int64_t(count))));
}
