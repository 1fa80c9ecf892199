#include "game/heroes/material_swap.h"

DESCRIBE_TYPE(MeshChangeMate, fields(render, orign, changes))
DESCRIBE_TYPE(YaolingMaterail, fields(models))

void YaolingMaterail::onEnabled() {
    for (auto& part : models) part.render->get<Visible>()->materials = part.changes;
}
void YaolingMaterail::onDisabled() {
    for (auto& part : models) part.render->get<Visible>()->materials = part.orign;
}
