#include "game/ui/panel_layer.h"

#include "engine/screen/widget.h"
#include "engine/world/particles.h"

DESCRIBE_TYPE(ResetPanelChilrenLayer, fields(ThisLayer))
DESCRIBE_TYPE(ResetPanelChilrenLayerForSpeacial, fields(ThisLayer))
DESCRIBE_TYPE(ResetPanelLayer)
DESCRIBE_TYPE(ResetPanelLayerForSpeacial)
DESCRIBE_TYPE(ResetParticleRenderSort)
DESCRIBE_TYPE(ChangeSortingOrder, fields(WantLayer))
DESCRIBE_TYPE(SetPanelScale, fields(canUpdateScale, scale_X, scale_Y))

DESCRIBE_TYPE(PanelLayer, fields(Layer))

// ---- Panels and their marked parts --------------------------------------------------------------------------------

void PanelLayer::onCreated() {
    getOrAdd<Canvas>()->panel = true;
    children = findParts();
}
void PanelLayer::SetLayer() {
    if (active()) UpdateLayer();
}
void PanelLayer::UpdateLayer() {
    getOrAdd<Canvas>()->order = Layer;
    for (auto& [part, above] : children) {
        if (!part) continue;
        auto visible = part->get<Visible>();
        if (visible && !part->get<Canvas>()) visible->order = Layer + above;
        else part->getOrAdd<Canvas>()->order = Layer + above;
    }
}

template <class Marker, class Part>
static std::vector<Part> marked(ObjectRef panel) {
    std::vector<Part> parts;
    for (auto& marker : panel->allBelow<Marker>(Hidden::With)) parts.push_back({marker->object(), marker->ThisLayer});
    return parts;
}
std::vector<PanelLayer::Part> ResetPanelLayer::findParts() const {
    return marked<ResetPanelChilrenLayer, Part>(object());
}
std::vector<PanelLayer::Part> ResetPanelLayerForSpeacial::findParts() const {
    return marked<ResetPanelChilrenLayerForSpeacial, Part>(object());
}

void ResetParticleRenderSort::onCreated() {
    for (auto& effect : object()->allBelow<Particles>(Hidden::With)) {
        effect->enable();
        effect->order += 10;
    }
}
void ChangeSortingOrder::onCreated() {
    if (auto visible = get<Visible>()) visible->order = WantLayer;
}

// ---- Sizes --------------------------------------------------------------------------------------------------------

void SetPanelScale::onCreated() {
    if (!canUpdateScale) return;
    Vec2 screen = Screen::pixels();
    if (screen.x > screen.y) scale_Y = (screen.y * standardWidth) / (screen.x * standardHeight);
    else scale_X = (screen.x * standardHeight) / (screen.y * standardWidth);
    Vec3 own = object()->scale();
    newScale = {scale_X * own.x, scale_Y * own.y, own.z};
    object()->setScale(newScale);
}
