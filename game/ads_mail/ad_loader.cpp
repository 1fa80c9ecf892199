// A unit that fails rests for half a minute; after too many failures it waits until they are forgotten, which is some
// minutes after the last one, and only while its pool has nothing else.
#include "game/ads_mail/ad_loader.h"

#include "engine/core/clock.h"
#include "game/ads_mail/ad_platform.h"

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
    if (unit.state == Loading && isPast(kLongestLoad)) LoaderManager::loadResult(unit, false);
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
    if (batch.size()) PlatManager::call("LoadAd", int(type), batch.write());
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
}
