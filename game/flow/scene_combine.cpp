#include "game/flow/scene_combine.h"

DESCRIBE_TYPE(SceneCombine)
DESCRIBE_TYPE(StaticCombine)

void SceneCombine::onEnabled() {
    if (!parts.empty()) return;
    Picture scenery;
    for (auto& thing : object()->allBelow<Visible>())
        if (thing != Ref<Visible>(this) && thing->enabled()) thing->show(scenery);
    hideParts();

    const Matrix toHere = Matrix::of(*object()).inverse();
    for (Matrix& joint : scenery.joints) joint = toHere * joint;
    std::vector<bool> taken(scenery.items.size());
    for (size_t i = 0; i < scenery.items.size(); i++) {
        if (taken[i]) continue;
        const RenderItem& like = scenery.items[i];
        MeshBuilder all;
        for (size_t k = i; k < scenery.items.size(); k++) {
            const RenderItem& item = scenery.items[k];
            bool fits =
                item.surface == like.surface && item.shadow == like.shadow && all.fits(item.mesh->vertices.size());
            if (taken[k] || !fits) continue;
            all.add(*item.mesh, &scenery.joints[size_t(item.joint)]);
            taken[k] = true;
        }
        parts.push_back({all.finish(), like.surface, like.shadow});
    }
}

void SceneCombine::hideParts() {
    for (auto& child : object()->children()) child->hide();
}
void StaticCombine::hideParts() {
    for (auto& thing : object()->allBelow<Visible>())
        if (thing != Ref<Visible>(this)) thing->disable();
}

void SceneCombine::show(Picture& picture) const {
    for (const Part& part : parts) {
        RenderItem& item = picture.add(part.mesh, Matrix::of(*object()), part.surface);
        finish(item);
        item.shadow = part.shadow;
    }
}
