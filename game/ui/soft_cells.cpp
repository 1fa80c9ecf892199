/*
 * Takes hold in the first late frame after enabling: each active child is made clear and small,
 * then fades and grows back after a delay by its place.
 */
#include "game/ui/soft_cells.h"

#include "engine/screen/widget.h"

DESCRIBE_TYPE(SoftCells, optional(most, pace))

void SoftCells::onLateFrame() {
    if (!std::exchange(isNew, false)) return;
    int place = 0;
    for (ObjectRef cell : object()->children()) {
        if (!cell->active()) continue;
        // With the defaults the third cell waits 0.04 s; the 25th and all after it wait 0.48 s.
        float delay = pace * float(std::min(place++, most));
        auto group = cell->getOrAdd<Group>();
        group->alpha = 0;
        fadeTo(group, 1, .15f).delay(delay).unscaled();
        cell->setScale(.85f);
        scaleTo(cell, {1, 1, 1}, .2f).delay(delay).ease(Ease::OutBack).unscaled();
    }
}
