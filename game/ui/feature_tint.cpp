#include "game/ui/feature_tint.h"

#include "engine/screen/widget.h"
#include "game/ui/base_panel.h"
#include "game/ui/screens.h"

DESCRIBE_TYPE(FeatureTint)

void FeatureTint::onEnabled() {
    auto panel = object()->above<AnyPanel>();
    if (!panel || panel->CurrentPanelName == PanelName{}) return;
    Colour colour = screenRow(panel->CurrentPanelName).colour;
    Colour paler = mix(colour, Colour{1, 1, 1, colour.a}, .3f);
    get<Box>()->fill = {colour, paler};
}
