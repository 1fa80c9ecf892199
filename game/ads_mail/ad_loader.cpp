// A unit that fails rests for half a minute; after too many failures it waits until they are forgotten, which is some
// minutes after the last one, and only while its pool has nothing else.
#include "game/ads_mail/ad_loader.h"

#include "engine/base/log.h"
#include "engine/base/text.h"
#include "engine/core/clock.h"
#include "game/ads_mail/ad_platform.h"

Global<bool> LogHelper::openLog, LogHelper::useSDKLog;
void LogHelper::logI(const std::string& text) {
    if (!openLog) return;
    if (useSDKLog) PlatManager::call("log", text);
    else logDebug(text);
}

namespace {
constexpr double kLongestLoad = 60, kRest = 30;

bool needsUnits(AdType type, const AdPool& pool) {
    using enum AdDetail::State;
    const int held = pool.count(Ready) + pool.count(Loading);
    const bool isSingle = type == AdType::OpenScreen || type == AdType::Banner;
    return isSingle ? held == 0 : held < pool.cacheSize;
}
bool canLoad(const AdDetail& unit, const AdPool& pool) {
    const int limit = unit.mAdPlat == "marlowad" ? 2 : pool.retryTimes;
    return unit.state == AdDetail::State::Idle && unit.failures < limit &&
           (unit.mPoolType == AdType::Banner || unit.hasPlays());
}

void letPass(AdDetail& unit, const AdPool& pool) {
    using enum AdDetail::State;
    const auto isPast = [&](double seconds) { return Clock::real() - unit.since >= seconds; };
    if (unit.state == Loading && isPast(kLongestLoad)) {
        LogHelper::logI(fillIn("[{0}, {1}, {2}] 加载超时， 尝试下一家加载", unit.mAdPlat, enumName(unit.mAdUnitType),
                               unit.mAdUnitID));
        LoaderManager::loadResult(unit, false);
    }
    if (unit.state == Resting && isPast(kRest)) unit.state = Idle;  // the time of its failure stays
    const int delay = PushDataManager::resetDelay;
    const bool isForgiven = unit.state == Idle && delay >= 1 && isPast(delay * 60);
    if (isForgiven && !pool.count(Ready) && !pool.count(Loading)) unit.failures = 0;
}

void loadBatch(AdType type, AdPool& pool) {
    Json batch = Json::list();
    for (AdDetail& unit : pool.units) {
        if (int(batch.size()) >= pool.batchSize || int(batch.size()) > pool.cacheSize) break;
        if (!canLoad(unit, pool)) continue;
        batch.add(unit.toJson());
        unit.become(AdDetail::State::Loading);
    }
    if (!batch.size()) return;
    LogHelper::logI("开始加载广告池: " + std::string(enumName(type)));
    PlatManager::call("LoadAd", int(type), batch.write());
}
}

void LoaderManager::keepSupplied(AdType type, AdPool& pool) {
    for (AdDetail& unit : pool.units) letPass(unit, pool);
    if (needsUnits(type, pool)) loadBatch(type, pool);
}

void LoaderManager::loadResult(AdDetail& unit, bool isLoaded) {
    if (!isLoaded && unit.state != AdDetail::State::Loading) return;  // it has been given up already
    unit.become(isLoaded ? AdDetail::State::Ready : AdDetail::State::Resting);
    unit.failures = isLoaded ? 0 : unit.failures + 1;
    const std::string key = unit.mAdPlat + "_" + unit.mAdUnitID, pool = enumName(unit.mPoolType),
                      kind = enumName(unit.mAdUnitType);
    LogHelper::logI(isLoaded ? fillIn("{0}, 加载成功[{1}, {2}]， 清除失败次数", key, pool, kind)
                             : fillIn("{0}, 加载失败[{1}, {2}]， 当前失败次数为: {3}", key, pool, kind, unit.failures));
    if (const AdPool* all = PushDataManager::find(unit.mPoolType)) LogHelper::logI(all->printStatus(unit.mPoolType));
}
