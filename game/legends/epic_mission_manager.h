#pragma once
// The mission chains of the legendary heroes. There are none yet.

class EpicMissionManager {
public:
    static void RecordMissionProgress(int /*type*/, int /*condition*/, int /*count*/) {}
};

class JihanEpicMissionDataManager {
public:
    static void RecordMissionProgress(int /*type*/, int /*condition*/, bool /*isAuto*/, int /*count*/) {}
};

// Features tell both what the player did. The condition is how good it is, or which hero.
enum class Deed { EquipmentRaised = 3, HeroImproved, RuneGained, CardGained, DeviceGained };
inline void tellMissions(Deed deed, int condition) {
    EpicMissionManager::RecordMissionProgress(int(deed), condition, 0);
    JihanEpicMissionDataManager::RecordMissionProgress(int(deed), condition, false, 0);
}
