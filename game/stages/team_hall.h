#pragma once
// The hall behind a page, where a team stands, and a plate over each hero who is there.
//     <TeamHall name="Hall"/>     Hall->open(), Hall->show(team);
// It closes with its page.
#include "engine/core/component.h"
#include "game/core/table_reader.h"

struct HeroData;

class TeamHall : public Component {
public:
    std::vector<ObjectRef> Plates;
    float seenFrom = 16, height = 2.05f;  // how far away and how high the camera is
    float overHeads = 3.3f;               // where the plates begin, from the stand

    void open();
    void show(const Rows<HeroData>& heroes);
    void onDisabled() override;
    DESCRIBED
};
