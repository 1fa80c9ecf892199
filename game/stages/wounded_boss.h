#pragma once
// Tells who waits in a stage with the wounds of the last fight; else it isn't seen.
//     <WoundedBoss name="Wounded"/>
//     Wounded->show({.stage = 9});
#include "engine/screen/controls.h"

struct Play;

class WoundedBoss : public Component {
public:
    void show(const Play& fight);
    DESCRIBED

private:
    Ref<Image> Face;
    Ref<Label> Text;
    Ref<Box> Life;
};
