#pragma once
// The moment in which something has grown, the same for levels, qualities, breaks and fusions: who has grown jumps in a
// flash and a ring of light, and his numbers count up.
//     celebrateGrowth(portrait, {{attack, 1136, 1210}, {bonus, 12, 15, "%"}});
#include "engine/screen/widget.h"

struct GrownNumber {
    Ref<Label> label;
    double from, to;
    std::string unit = "";
    std::string (*shown)(float) = nullptr;  // else it is a whole one
    bool keepsGain = false;                 // "+74" stays beside it
};
// `who` is a widget, or holds a figure, like a hero's stage.
void celebrateGrowth(ObjectRef who, const std::vector<GrownNumber>& numbers = {});
