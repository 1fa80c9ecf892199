#include "game/ads_mail/ad_store.h"

#include "engine/base/dates.h"
#include "engine/base/files.h"
#include "engine/base/json.h"
#include "engine/base/log.h"
#include "engine/base/paths.h"
#include "engine/core/clock.h"
#include "engine/core/global.h"

namespace {
Global<Json> configMap;  // texts alone; absent until it is read
Global<bool> adStoreChanged;
Global<double> lastSaveTime;

std::string adStorePath() { return userPath("__sdk_ads.conf"); }
Json& adStore() {
    if (!configMap->exists()) DataHelper::load();
    return configMap;
}
bool isOfAnotherDay(const std::string& key) {
    bool isCount = key.starts_with("position_") || key.find("_pushitem_") != key.npos;
    return isCount && key.find(DateTime::now().dayText()) == key.npos;
}
}

void DataHelper::load() {
    configMap = Json::object();
    finishFiles();
    try {
        const Json file = Json::parse(readFile(adStorePath()));
        for (auto [key, value] : file.members())
            if (!isOfAnotherDay(key)) configMap.get()[key] = value.text();
    } catch (const std::exception&) { logDebug("no films have been seen on this device"); }
}

int DataHelper::GetInt(const std::string& key, int defaultVal) {
    return std::as_const(adStore())[key].integer(defaultVal);
}
std::string DataHelper::GetString(const std::string& key, const std::string& defaultVal) {
    return std::as_const(adStore())[key].text(defaultVal);
}
void DataHelper::SetString(const std::string& key, const std::string& value) {
    Json& old = adStore()[key];
    adStoreChanged |= old.text() != value;
    old = value;
}
int DataHelper::Increase(const std::string& key) {
    SetInt(key, GetInt(key, 0) + 1);
    return GetInt(key, 0);
}

void DataHelper::save() {
    if (Clock::real() - lastSaveTime >= 1) flush();
}
void DataHelper::flush() {
    if (!adStoreChanged) return;
    adStoreChanged = false;
    lastSaveTime = Clock::real();
    replaceFileLater(adStorePath(), configMap->write());
}
