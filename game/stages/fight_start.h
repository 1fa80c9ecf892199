#pragma once
// The button that starts a fight for energy. A drop of it flies over first; nothing leads away from the page meanwhile,
// and only then it is paid.
//     <FightStart name="Start"/>
//     Start->cost(8);
//     Start->begin({this, &WPrisonReadyManager::enter});
//     Levels::Instance()->enter({.kind = FROMTYPE::监狱, .stage = 901, .team = team, .stake = Start->paid()});
#include "engine/screen/controls.h"
#include "game/stages/map_data.h"

class FightStart : public Component {
public:
    void cost(int energy);
    void begin(Action<> enter, bool isReported = false);  // says what the energy went to
    MapDropThings paid() const;
    void onDisabled() override;
    DESCRIBED

private:
    void block(bool on);
    Ref<Label> EnergyCost;
    ObjectRef MoveEnergy;
    int energy = 0;
    bool isStarting = false;
};
