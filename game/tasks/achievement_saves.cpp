// How far the player is with his achievements. The rows of the table carry it; those not begun aren't written.
#include "engine/base/text.h"
#include "game/core/data_manager.h"
#include "game/core/save_data_manager.h"
#include "game/core/save_datas.h"
#include "game/core/save_entries.h"
#include "game/tasks/achievement_data.h"

bool AchievementSaveData::hasBegun() const {
    return isReached || isAwardGet || isTeachFinish || isShow || passedTimes > 0 || intensifyTimes > 0;
}
std::string AchievementSaveData::ToString() const {
    return fillIn("{0}_{1}_{2}_{3}_{4}_{5}_{6}", ID, isReached, isAwardGet, isTeachFinish, isShow, passedTimes,
                  intensifyTimes);
}
AchievementSaveData AchievementSaveData::Parse(const std::string& text) {
    auto parts = split(text, "_");
    if (parts.size() != 7) throw std::invalid_argument("no achievement: " + text);
    return {parseInt(parts[0]),  parseBool(parts[1]), parseBool(parts[2]), parseBool(parts[3]),
            parseBool(parts[4]), parseInt(parts[5]),  parseInt(parts[6])};
}

static constexpr const char *kSlot = SaveKey::AchievementSaving, *kBetween = ";";

void SaveDatas::SaveAchievementList(bool send) {
    auto begun = filtered(DataManager::Instance()->Achievements, [](auto& one) { return one->hasBegun(); });
    std::string text = writeEntries(kSlot, mapped(begun, [](auto& one) { return one->ToString(); }), kBetween);
    if (send) SaveDataManager::SaveData(kSlot, text);
    else SaveDataManager::SaveDataInCache(kSlot, text);
}

// An enciphered text like today's, or before that records by their ids
static std::string oldText(const std::string& key) {
    std::string text = EncryptionTool::Decrypt(settings().text(key));
    if (!text.starts_with("{")) return text;
    auto records = SaveDataManager::ReadData<OrderedMap<std::string, AchievementSaveData>>(key);
    return join(mapped(records, [](auto& entry) { return entry.second.ToString(); }), kBetween);
}

const Rows<Achievement>& SaveDatas::ReadAchievementList() {
    auto& achievements = DataManager::Instance()->Achievements;
    for (auto& achievement : achievements) static_cast<AchievementSaveData&>(*achievement) = {.ID = achievement->ID};
    SaveDataManager::AdoptOldKeys(kSlot, {"AchievementSaving"}, oldText);
    readEntries(kSlot, SaveDataManager::GetGameArchiveDic(kSlot), kBetween, [&](const std::string& entry) {
        auto progress = AchievementSaveData::Parse(entry);
        auto achievement = rowOf(achievements, progress.ID);
        if (!achievement) throw std::invalid_argument("there is no such achievement");
        static_cast<AchievementSaveData&>(*achievement) = progress;
    });
    return achievements;
}

DESCRIBE_TYPE(AchievementSaveData,
              fields(ID, isReached, isAwardGet, isTeachFinish, isShow, passedTimes, intensifyTimes))
