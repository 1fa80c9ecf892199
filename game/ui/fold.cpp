#include "game/ui/fold.h"

#include <algorithm>

#include "engine/screen/controls.h"

DESCRIBE_TYPE(Fold, fields(Sign), calls(Unfold, PutAway))

void Fold::Unfold() {
    const bool wasOpen = object()->shown();
    for (auto& card : object()->parent()->allBelow<Fold>()) card->PutAway();
    object()->setActive(!wasOpen);
}

bool Fold::canBeGone(ObjectRef way) {
    ObjectRef lock = way->child("Lock");
    return way->shown() && !(lock && lock->shown());
}
void Fold::showSign() {
    auto ways = object()->allBelow<Button>(Hidden::With);
    Sign->setActive(std::ranges::any_of(ways, [](auto& way) { return canBeGone(way->object()); }));
}
