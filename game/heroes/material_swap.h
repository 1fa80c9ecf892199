#pragma once
// Heroes who look different while something lasts: other materials on some of their parts.
#include "engine/world/visible.h"

struct MeshChangeMate {
    ObjectRef render;  // what wears them
    std::vector<MaterialRef> orign, changes;
    DESCRIBED
};

class YaolingMaterail : public Component {
public:
    std::vector<MeshChangeMate> models;
    void onEnabled() override;
    void onDisabled() override;
    DESCRIBED
};
