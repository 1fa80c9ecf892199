// Gift codes, and what else the publisher gives to the player or takes from him.
#include "engine/base/log.h"
#include "engine/base/text.h"
#include "game/sdk/q_item_manager.h"
#include "game/sdk/qkalvora.h"
#include "game/sdk/sdk_control.h"

void QKalvora::GetCDKeyData(Text cdKey, Verdict callback) {
    auto me = Instance();
    me->isCDKeyByGame = false;
    if (!IsHaveInternet()) {
        me->alert("网络异常，请检查你的网络！");
        return callback(false, "网络异常");
    }
    me->mGotCDKeyResult = callback;
    me->cancelCall(&QKalvora::giveUpCode);
    me->callLater(kAnswerSeconds, &QKalvora::giveUpCode);
    QSDKControl::getVyr().GetCDKeyData(cdKey, Answer(me.get(), &QKalvora::OnGotCDKeyData));
}
// An answer that comes later still grants what the code brings.
void QKalvora::giveUpCode() {
    alert("网络异常，请检查你的网络！");
    mGotCDKeyResult(false, "网络异常");
}

void QKalvora::GetCDKeyDataAndDealByGame(Text cdKey, Action<bool, std::vector<QRewardItem>> callback) {
    auto me = Instance();
    me->isCDKeyByGame = true;
    if (!IsHaveInternet()) return callback(false, {});
    me->mGotCDKeyResult = Verdict([callback](bool, const std::string& data) {
        const Json reply = Json::parse(data);
        auto me = Instance();
        if (reply["status"].integer() != 1 || !reply["data"].is(Json::List) || !me->mInf) return callback(false, {});
        callback(true, me->ParseReward(reply["data"].items(), false));
    });
    QSDKControl::getVyr().GetCDKeyData(cdKey, Answer(me.get(), &QKalvora::OnGotCDKeyData));
}

void QKalvora::OnGotCDKeyData(std::string data) {
    cancelCall(&QKalvora::giveUpCode);
    if (isCDKeyByGame) return mGotCDKeyResult(true, data);
    if (data.empty()) alert("无效的操作！");
    Json reply = Json::parse(data);
    bool isGood = reply["status"].integer() == 1;
    if (isGood) {
        reply["from"] = "cdkey";
        giveUserReward(reply.write());
    }
    mGotCDKeyResult(isGood, data);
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
    if (auto item = QItemManager::GetItem(id)) alert("消耗" + item->name + " x " + textOf(std::abs(count)));
}
