#include "game/ui/fold.h"

#include <algorithm>

#include "engine/screen/controls.h"

DESCRIBE_TYPE(Fold, fields(Sign), calls(Unfold, PutAway))

void Fold::Unfold() {
    const bool wasOpen = object()->shown();
    for (auto& card : object()->parent()->allBelow<Fold>()) card->PutAway();
    object()->setActive(!wasOpen);
}

void Fold::showSign() {
    auto ways = object()->allBelow<Button>(Hidden::With);
    auto shows = [](const Ref<Button>& way, const char* part) {
        ObjectRef there = way->object()->child(part);
        return there && there->shown();
    };
    std::erase_if(ways, [&](auto& way) { return !way->object()->shown() || shows(way, "Lock"); });
    Sign->setActive(!ways.empty());
    Sign->child("Dot")->setActive(std::ranges::any_of(ways, [&](auto& way) { return shows(way, "Dot"); }));
}
