#pragma once
// The button that starts a fight for energy. A drop of it flies over first; nothing leads away from the page meanwhile,
// and only then it is paid.
//     <FightStart name="Start"/>
//     Start->cost(8);
//     Start->begin({this, &WPrisonReadyManager::enter});
#include "engine/screen/controls.h"

class FightStart : public Component {
public:
    void cost(int energy);
    void begin(Action<> enter, bool isReported = false);  // says what the energy went to
    void onDisabled() override;
    DESCRIBED

private:
    void block(bool on);
    Ref<Label> EnergyCost;
    ObjectRef MoveEnergy;
    int energy = 0;
    bool isStarting = false;
};
