#pragma once
// Leads the fight against another player's team: brings his heroes into the scene, and lets it begin when everybody has
// come in. One against one, his next hero comes when one has fallen; in the honour battle all of them fight at once.
#include "engine/core/component.h"

class Enemy;

class PvPManager : public Component {
public:
    static Global<Ref<PvPManager>> Instance;  // of this scene
    static Global<Ref<Enemy>> PvpRole;        // who fights now, one against one
    int id = 0;                               // his place in the line-up
    std::vector<Ref<Enemy>> roleList;         // in the order of the line-up
    std::vector<ObjectRef> points;            // where they come in
    std::vector<ObjectRef> escapPoints;
    static ObjectRef shelter();  // where a hurt hero of the honour battle runs to; none in other fights
    bool isInit = false;

    void fell(Enemy& enemy);  // his death has been seen

    void onStarted() override;
    void onFrame() override;
    DESCRIBED

private:
    void Init();
    bool isEverybodyIn() const;
    void begin();
    bool callNext(Vec3 at);
};
