#pragma once
// Energy is what starting a stage costs. It comes back one point every five minutes, also while the game is closed, up
// to a maximum that rises with the VIP level. What the player holds is counted by ItemsManager.
#include "game/core/single_mono.h"

class EnergysManager : public SingleMono<EnergysManager> {
public:
    static constexpr const char *EnergysTimeKey = "EnergysTime", *RemainingTimeKey = "enRT";
    static constexpr int PreEnergysTime = 300;  // seconds for a point

    int MaxEnergys = 0;
    float ShowTime = 0;  // seconds until the next point

    int GetEnergys() const;
    static int GetMaxEnergys();
    void AddEnergys(int num, int tag);  // the tag says in the log who did it
    void UseEnergys(int num, Action<> PaySuccess, Action<> PayFail, bool send = true);
    void SetMaxEnergy();
    void CalculateBeginEnergys();  // what came back while the game was closed

    void SaveEnergysInfo();
    void ReadEnergysInfo();

    void onCreated() override;
    void onFrame() override;
    void onPause(bool paused) override;
    DESCRIBED

private:
    void showEnergy();
    int Energys = 0, RemainingTime = 0;  // as last saved: the count, and the seconds until all is back
    double exitTime = 0;                 // when the game went to the background; 0: never yet
    bool isBack = false;                 // since this frame
};
