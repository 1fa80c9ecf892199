#pragma once
// How far a hero has come: his level, and how much of the next. It glides over the levels to where he will be, or is
// now. Comes with the element of the same name.
#include "engine/screen/widget.h"

struct HeroData;

class HeroHeight : public Component {
public:
    void begin(const HeroData& hero);  // as he stands
    void glideTo(int level, int exp);
    DESCRIBED

private:
    float heightOf(int level, int exp) const;
    void show(float height);

    Ref<Label> Reached, Percent;
    Ref<Box> HeightBar;
    ObjectRef Last;
    int firstLevel = 0, lastLevel = 0;
    float height = 0;  // the level that is shown, and behind the point how much of the next
};
