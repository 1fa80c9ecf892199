#pragma once
// What is closed fades away instead of vanishing: the last picture of it goes on showing for a moment, where it lay.
#include "engine/core/object.h"
#include "engine/screen/painted.h"

// Call it before the object is hidden. If it hasn't been seen, nothing happens.
void fadeAway(ObjectRef closed, float toSize = 1);

// ---- The screen's part --------------------------------------------------------------------------------------------

class Paint;
class LeavingPictures {
public:
    explicit LeavingPictures(Paint& paint);  // which still holds the last frame, and is begun anew
    void paintBelow(int order);              // those whose panel has a lower order, if they aren't painted yet

private:
    Paint& paint;
    size_t next = 0;
};
