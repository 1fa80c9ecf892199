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

// Features tell both what the player did: 3 raised equipment, 4 raised a hero's quality, 5 got a rune, 6 a card, 7 a
// device. The condition is how good it is, or who.
inline void tellMissions(int type, int condition) {
    EpicMissionManager::RecordMissionProgress(type, condition, 0);
    JihanEpicMissionDataManager::RecordMissionProgress(type, condition, false, 0);
}
