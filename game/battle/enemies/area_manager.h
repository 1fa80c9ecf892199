#pragma once
// A part of a battle scene with the waves of foes that come there. The next wave comes when the last one has fallen.
#include "engine/core/component.h"
#include "game/battle/enemies/enemy_wave.h"

class AreaManager : public Component {
public:
    std::vector<ObjectRef> groundPoint;  // groups; in each the places where foes appear
    ObjectRef bossPoint;                 // the same for bosses
    ObjectRef trgBox;                    // its entrance
    ObjectRef AreaDoor, TransDoor;       // opens when it is cleared; leads on to another scene
    bool isCreat = false;                // foes come
    std::vector<AllWaves> EnemyWaves;
    int maxEnemyCount = 10;  // at a time
    void openDoor();

    void onStarted() override;
    void onFrame() override;
    DESCRIBED

private:
    bool cancreat = false;
    size_t curwave = 0, curwaveindex = 0;
    int curCount = 0;
    size_t gpindex = 0, bpindex = 0;
    float temptime = 0;
    void learnWaves();
    void create();
    void SpawEnemy(const EnemyWave& wave);
    bool spawnOne(const EnemyWave& wave);
    ObjectRef birthPoint(const EnemyWave& wave);
};

// Starts the present area when a hero walks in.
class AreaTrg : public Component {
public:
    void onContact(ObjectRef other) override;
    DESCRIBED
};

// Takes the team to the next scene of the stage.
class TransTrg : public Component {
public:
    void onContact(ObjectRef other) override;
    DESCRIBED
};
