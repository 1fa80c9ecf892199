#pragma once
// Lets the cells of a list come in softly, one after the other, each time the list is shown; from the last of `most` on
// all together. What is scrolled to later is there at once.
//     <Grid name="Heads" is="SoftCells" .../>
#include "engine/core/component.h"

class SoftCells : public Component {
public:
    int most = 24;
    float pace = .02f;  // seconds from one to the next
    void onEnabled() override { isNew = true; }
    void onLateFrame() override;
    DESCRIBED

private:
    bool isNew = false;
};
