#pragma once
// Ways that lie together on a card, behind one sign. The sign is there while one of them can be gone.
#include "engine/core/component.h"

class Fold : public Component {
public:
    ObjectRef Sign;
    void Unfold();  // or puts it away again; one is open at a time
    void PutAway() { object()->hide(); }
    void showSign();
    static bool canBeGone(ObjectRef way);  // it is there, and no lock lies over it
    DESCRIBED
};
