#include "game/ui/cells.h"

#include "engine/core/template.h"

std::vector<ObjectRef> cellsIn(ObjectRef parent, int count) {
    while (parent->childCount() < count) copyOf(parent->child(0), {.parent = parent});
    auto cells = parent->children();
    for (size_t i = 0; i < cells.size(); i++) cells[i]->setActive(int(i) < count);
    cells.resize(size_t(count));
    return cells;
}

void showOnly(const std::vector<ObjectRef>& objects, int chosen) {
    for (size_t i = 0; i < objects.size(); i++) objects[i]->setActive(int(i) == chosen);
}
