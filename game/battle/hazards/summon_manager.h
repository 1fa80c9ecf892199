#pragma once
// Sends what a great boss summons into the arena, as his life falls. Each boss scene has one.
#include "engine/core/component.h"
#include "game/battle/hazards/summon_data.h"

class Enemy;

class SummonManager : public Component {
public:
    static Global<Ref<SummonManager>> Instance;  // of this scene
    std::vector<SumPoint> AllPoints;
    LevelSummon levelsm;
    bool isStart = false;  // the boss is there
    int argIndex = -1;     // the present step
    void begin(const Enemy& boss);
    void getArgIndex(int percent);
    void bossInCenter();  // what has waited for it may come
    std::vector<ObjectRef> getPoints(int index, int count, bool isRoad) const;

    void onCreated() override { Instance = Ref<SummonManager>(this); }
    void onStarted() override;
    void onFrame() override;
    DESCRIBED

private:
    float attack = 0;  // the boss's: what his summons do counts from it
    void step(SummonTs& track);
    void fire(const SummonTs& track, size_t wave);
    void warn(const SummonTs& track, ObjectRef pt);
    void place(const SummonTs& track, size_t wave, ObjectRef pt);
    void CreatSummons(float delay, const SummonTs& st, size_t curindex, ObjectRef pt) {
        start(WaitWarning(delay, st, curindex, pt));
    }
    Routine WaitWarning(float delay, SummonTs st, size_t curindex, ObjectRef pt);
};
