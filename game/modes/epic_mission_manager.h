#pragma once
// The mission chains of the legendary heroes. Features tell here what the player did: 3 raised equipment, 4 raised a
// hero's quality, 5 got a rune, 6 a card, 7 a device; the condition is how good it is, or who.
class EpicMissionManager {
public:
    static void RecordMissionProgress(int /*type*/, int /*condition*/, int /*count*/) {}
};

class JihanEpicMissionDataManager {
public:
    static void RecordMissionProgress(int /*type*/, int /*condition*/, bool /*isAuto*/, int /*count*/) {}
};
