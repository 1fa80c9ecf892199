#include "game/ads_mail/ad_pools.h"

#include "engine/base/dates.h"
#include "engine/base/lists.h"
#include "engine/base/log.h"
#include "engine/base/text.h"
#include "engine/core/clock.h"
#include "game/ads_mail/ad_platform.h"
#include "game/ads_mail/ad_store.h"

Global<std::map<AdType, AdPool>> PushDataManager::pools;
Global<std::map<int, AdCoverParam>> PushDataManager::mConvertParams;
Global<int> PushDataManager::resetDelay = 5;

// ---- Units --------------------------------------------------------------------------------------------------------

void AdDetail::become(State next) {
    state = next;
    since = Clock::real();
}
std::string AdDetail::dayKey() const {
    return DateTime::now().dayText() + "_pushitem_" + enumName(mAdUnitType) + "_" + mAdAppID + "_" + mAdUnitID;
}
int AdDetail::playsToday() const { return DataHelper::GetInt(dayKey(), 0); }
void AdDetail::countPlay() { DataHelper::Increase(dayKey()); }

Json AdDetail::toJson(int play, const Json& layout) const {
    Json unit;
    unit["channel"] = mAdPlat;
    unit["type"] = int(mAdUnitType);
    unit["appId"] = mAdAppID;
    unit["appKey"] = mAdAppKey;
    unit["unit"] = mAdUnitID;
    unit["bottom"] = false;
    unit["bgColor"] = nullptr;
    for (auto [key, value] : layout.members()) unit[key] = value;

    Json& revert = unit["revert"];
    revert["channel"] = mAdPlat;
    revert["ecpm"] = mAdUnitECPM;
    revert["limit"] = mAdUnitLimit;
    revert["unitType"] = int(mAdUnitType);
    revert["appId"] = mAdAppID;
    revert["appKey"] = mAdAppKey;
    revert["unit"] = mAdUnitID;
    revert["pool"] = int(mPoolType);
    if (play) revert["play"] = play;
    return unit;
}

// ---- Places -------------------------------------------------------------------------------------------------------

static std::string placeKey(int position) { return "position_" + textOf(position) + "_" + DateTime::now().dayText(); }
int AdCoverParam::playsToday(int position) { return DataHelper::GetInt(placeKey(position), 0); }
void AdCoverParam::countPlay(int position) { DataHelper::Increase(placeKey(position)); }

// ---- Pools --------------------------------------------------------------------------------------------------------

int AdPool::count(AdDetail::State state) const { return int(std::ranges::count(units, state, &AdDetail::state)); }
AdDetail* AdPool::ready() {
    auto found = std::ranges::find_if(
        units, [](const AdDetail& unit) { return unit.state == AdDetail::State::Ready && unit.hasPlays(); });
    return found == units.end() ? nullptr : &*found;
}
bool AdPool::hasPlays() const { return std::ranges::any_of(units, &AdDetail::hasPlays); }
bool AdPool::mayShowAt(int position) const {
    if (pos_control.empty() || pos_control == "all") return true;
    auto places = mapped(split(pos_control, ","), [](auto& place) { return readInt(place, 0); });
    return pos_control != "none" && contains(places, position);
}

std::string AdPool::printStatus(AdType type) const {
    using enum AdDetail::State;
    const std::string name = enumName(type);
    if (units.empty()) return fillIn("广告池 {0}没有广告配置数据\n", name);
    std::string text = fillIn(">>>>>>>>>> 广告池 {0} 的当前状态开始 <<<<<<<<<<\n", name);
    for (const AdDetail& unit : units) {
        text += fillIn("[{0}, {1}, {2}] ", unit.mAdPlat, unit.mAdUnitID, unit.mAdUnitECPM);
        if (unit.state == Ready) text += "缓存成功";
        else if (unit.state == Loading) text += "缓存中";
        else text += fillIn("失败: {0}, 失败列表? {1}", unit.failures, unit.state == Resting);
        text += fillIn(", 已播放次数为: {0} / {1}\n", unit.playsToday(), unit.mAdUnitLimit);
    }
    if (!count(Ready)) text += fillIn("广告池{0}没有加载好的广告位\n", name);
    return text + fillIn(">>>>>>>>>> 广告池 {0} 的当前状态结束 <<<<<<<<<<\n", name);
}

AdPool* PushDataManager::find(AdType pool) {
    auto found = pools->find(pool);
    return found == pools->end() ? nullptr : &found->second;
}
AdDetail* PushDataManager::findAdDetail(AdType pool, const std::string& platform, const std::string& unit) {
    if (AdPool* all = find(pool))
        for (AdDetail& one : all->units)
            if (one.mAdPlat == platform && one.mAdUnitID == unit) return &one;
    return nullptr;
}
const AdCoverParam* PushDataManager::findConvertParam(int position) {
    auto found = mConvertParams->find(position);
    return found == mConvertParams->end() ? nullptr : &found->second;
}
bool PushDataManager::checkCanPlayToday(int position, AdType pool) {
    const AdPool* all = find(pool);
    if (!all || !all->hasPlays()) return false;
    const AdCoverParam* place = findConvertParam(position);
    return pool != AdType::AD || (place && AdCoverParam::playsToday(position) < place->maxPlayTimeOneDay);
}

// ---- The publisher's configuration --------------------------------------------------------------------------------

// "platform|application|its key|unit|type|plays a day|what a play brings"
static std::optional<AdDetail> readUnit(const std::string& line, AdType pool) {
    auto fields = mapped(split(line, "|"), [](auto& field) { return trim(field); });
    const bool isWhole = fields.size() >= 7 && !fields[0].empty();
    const int type = isWhole ? parseInt(fields[4]) : -1;
    if (type == -1) {
        logWarning("广告详情格式不正确: " + line);
        return {};
    }
    if (!PlatManager::call<bool>("hasAdType", fields[0], type)) {
        logWarning("没有实现的广告： [" + fields[0] + ", " + enumName(AdType(type)) + "]");
        return {};
    }
    return AdDetail{.mAdPlat = fields[0],
                    .mAdUnitECPM = readFloat(fields[6], 0),
                    .mAdUnitLimit = readInt(fields[5], 0),
                    .mAdUnitType = AdType(type),
                    .mAdAppID = fields[1],
                    .mAdAppKey = fields[2],
                    .mAdUnitID = fields[3],
                    .mPoolType = pool};
}

void PushDataManager::ParseADConfig(const Json& config) {
    for (const Json& place : config["coverParam"].items())
        if (auto site = readInt(place["site"].text()))
            mConvertParams[*site] = {*site, place["rate"].integer(), place["limit"].integer()};
    resetDelay = config["resetDelay"].integer(5);
    for (const Json& entry : config["data"].items()) {
        const AdType type = AdType(entry["pool_type"].integer(-1));
        if (type == AdType::Null || !entry["ad_detail"].is(Json::List)) {
            logWarning("广告类型下发错误[" + textOf(int(type)) + "]");
            continue;
        }
        AdPool& pool = pools[type];
        pool.pos_control = trim(entry["pos_control"].text());
        pool.retryTimes = entry["retryTimes"].integer(3);
        pool.batchSize = entry["batchSize"].integer(3);
        pool.cacheSize = entry["cacheSize"].integer(3);
        for (const Json& line : entry["ad_detail"].items())
            if (auto unit = readUnit(line.text(), type)) pool.units.push_back(*unit);
        std::ranges::stable_sort(pool.units, std::greater(), &AdDetail::mAdUnitECPM);
    }
}
