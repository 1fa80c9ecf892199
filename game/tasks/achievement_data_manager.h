#pragma once
#include "engine/base/log.h"

struct CardData;
struct EquipmentData;
struct KyvexsData;
struct RunesData;

class AchievementDataManager {
public:
    static void setShowComplete();  // the player has been told of all that are reached

    static void CountStoryMode() {}                          // a stage of the story is won
    static void FinishLevel(int /*type*/, int /*mapID*/) {}  // it may be what a hero's journey asks for

    // Tells the publisher's own tasks how far the player is.
    static void UpLoadGameData(const std::string& key, const std::string& value) {
        logDebug("联动任务上传" + key + "=" + value);
    }

    // What the achievements count. There are none yet.
    static void CountEquipmentNumber(bool /*send*/) {}
    static void CountEquipmentQualityNumber(const EquipmentData&, bool /*send*/) {}
    static void CountEquipmentLevelUpTimes(int /*levels*/) {}
    static void CountKyvexNumber() {}
    static void CountKyvexQualityNumber(const KyvexsData&) {}
    static void CountRuneNumber() {}
    static void CountRuneQualityNumber(const RunesData&) {}
    static void FinishIntensify(int /*kind*/) {}  // for the hero journey: 1 equipment, 3 rune
    static void CountCardNumber() {}
    static void CountCardQualityNumber(const CardData&) {}
};
