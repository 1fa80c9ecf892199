#pragma once
// Energy is what starting a stage costs. It comes back one point every five minutes, also while the game is closed, up
// to a maximum that rises with the VIP level. What the player holds is counted by ItemsManager.
#include "engine/base/dates.h"
#include "game/core/single_mono.h"

struct EnergyCount {
    int energy;
    float next;  // seconds until the next point; 0: nothing comes back, it is full
};
EnergyCount energyAfter(double seconds, EnergyCount before, int maximum);

class EnergysManager : public SingleMono<EnergysManager> {
public:
    static constexpr const char *EnergysTimeKey = "EnergysTime", *RemainingTimeKey = "enRT";
    static constexpr int PreEnergysTime = 300;  // seconds for a point

    int MaxEnergys = 0;
    float ShowTime = 0;  // seconds until the next point; 0 when it is full

    int GetEnergys() const;
    static int GetMaxEnergys();
    void AddEnergys(int num, int tag);  // the tag says in the log who did it
    void UseEnergys(int num, Action<> PaySuccess, Action<> PayFail, bool send = true);
    void SetMaxEnergy();
    void CalculateBeginEnergys();  // the time was set: what came back while the game was closed or asleep

    void SaveEnergysInfo();
    void ReadEnergysInfo();

    void onCreated() override;
    void onFrame() override;
    DESCRIBED

private:
    void comeBack();
    void showEnergy();
    DateTime countedTo;  // what came back until then is counted
};
