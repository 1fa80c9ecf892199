#pragma once
// A building of the hometown as one sees it: its look after each remake, the scaffolding while it is raised, and the
// ship that travels while an expedition is under way.
#include "engine/core/component.h"
#include "game/hometown/home_records.h"

class Animator;

class HomeBuilding : public Component {
public:
    HomeBuildingType homeType = HomeBuildingType::指挥塔;
    std::vector<ObjectRef> Looks;  // at first, and after each remake
    ObjectRef Site;                // scaffolding, and who works there
    Ref<Animator> Harbour;         // moves the ship of an airport
    std::string waits, travels;    // what it shows of it

    void Refresh();
    void showLook(size_t look);
    void fallAsleep(bool on);  // nobody works there yet
    void press(bool down);     // it gives way a little
    Vec3 top() const;          // right over its roof

    void onCreated() override;
    void onEnabled() override;
    void onFrame() override;
    DESCRIBED

private:
    bool isAway() const;
    void noteGrowth(HomeBuildingType raised);
    void celebrate();
    bool hasGrown = false;
    ObjectRef shown;
};
