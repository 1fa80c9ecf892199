#pragma once
// A dark spot under everybody and every shot where nothing else has a shadow, or what flies would hang in the air.
#include "engine/world/visible.h"

class SpotShadows : public Visible {
public:
    void show(Picture& picture) const override;
    DESCRIBED
};
