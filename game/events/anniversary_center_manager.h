#pragma once
// The game's birthday party.

class AnniversaryCenterManager {
public:
    static bool HaveActivity() { return false; }
    static void CheckConsumeEnergy(int /*count*/) {}  // there is no party yet
};
