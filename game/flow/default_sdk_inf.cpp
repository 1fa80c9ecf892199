#include "game/flow/default_sdk_inf.h"

#include "engine/base/json.h"
#include "game/ads_mail/told_goods.h"
#include "game/core/goods_kinds.h"
#include "game/core/mdebug.h"
#include "game/core/player_data_manager.h"
#include "game/flow/current_play.h"
#include "game/flow/play.h"
#include "game/items/goods_grants.h"
#include "game/sdk/q_item_manager.h"
#include "game/stages/map_data_manager.h"
#include "game/ui/goods_info.h"

constexpr int kInPractice = -100, kNowhere = -9999;

std::string DefaultSDKInfImpl::getPackageData() { return QItemManager::GetItemDataString(); }

static bool isKnown(bool isBasicDataAlreadyChanged) {
    if (isBasicDataAlreadyChanged) MDebug::LogError("基础表已经处理完成了，不需要同步基础表");
    return isBasicDataAlreadyChanged;
}
bool DefaultSDKInfImpl::ChangeItemCount(int itemId, int count, bool isBasicDataAlreadyChanged) {
    if (!isKnown(isBasicDataAlreadyChanged)) QItemManager::SynchronizeItem(itemId, count + 1, 1);
    return true;
}
void DefaultSDKInfImpl::UpgradeItem(int itemId, int changeLevel, bool isBasicDataAlreadyChanged) {
    if (!isKnown(isBasicDataAlreadyChanged)) QItemManager::SynchronizeItem(itemId, 1, changeLevel);
}

int DefaultSDKInfImpl::GetGameLevel(bool isMaxLevel) {
    if (Play::now->isTutorial()) return kInPractice;
    if (isMaxLevel) return PlayerDataManager::Instance()->Player.Scene;
    if (!CurrentPlay::isInGame) return kNowhere;
    return Play::now->stage + (Play::now->difficulty == TOLLGATE_MODE::普通 ? 0 : MapDataManager::kEliteFrom);
}

void DefaultSDKInfImpl::OpenLevel(int levelCount, QOpenLevelType type) {
    auto players = PlayerDataManager::Instance();
    int64_t last = players->Player.MaxScene;
    int64_t target = last;
    if (type == QOpenLevelType::解锁到指定关卡) target = levelCount;
    else if (type == QOpenLevelType::解锁后面关卡) target = int64_t(players->Player.Scene) + levelCount;
    else if (type != QOpenLevelType::开启全关卡) return;
    players->setCurrentMaxLevel(int(std::min(target, last)), TOLLGATE_MODE::普通);
}

// What the server writes is not trusted: an entry that makes no sense is left out, the others are granted.
void DefaultSDKInfImpl::OnGotServerItemReward(const std::string& serverData) {
    MDebug::Log("获取到服务器的奖励信息:" + serverData);
    const Json reward = Json::parse(serverData);
    OUTPUTTYPE source = reward["from"].exists() ? OUTPUTTYPE::兑换码 : OUTPUTTYPE::H5活动;
    for (const Json& entry : reward["data"].items()) {
        const auto told = goodsToldIn(entry.text());
        if (!told || told->Type <= 0) {
            logWarning("a reward that makes no sense: " + entry.text());
            continue;
        }
        GoodsGrants::AddAllData(told->Type, std::min(told->Num, familyOf(told->Type).most), source, 1, false);
    }
}

void DefaultSDKInfImpl::RegisterItemCountChanged(Action<int, int, Shared<LogData>> callback) {
    QGameEventDispatcher::addListener("QItemCountChangeEvent", OnEvent([callback](Ref<Thing>, const QGameEvent& event) {
                                          auto& change = static_cast<const QItemCountChangeEvent&>(event);
                                          callback(change.itemId, change.nums, {});
                                      }));
}
