#pragma once
// Melts the scenery below it into one thing for each kind of surface, which is quicker to draw. For what neither moves
// nor is bumped into: the parts themselves are hidden.
#include "engine/world/visible.h"

class SceneCombine : public Visible {
public:
    void onEnabled() override;
    void show(Picture& picture) const override;
    DESCRIBED

protected:
    virtual void hideParts();

private:
    struct Part {
        MeshRef mesh;
        Surface surface;
        bool shadow;
    };
    std::vector<Part> parts;
};

// The same for what is bumped into: only the looks of the parts are melted.
class StaticCombine : public SceneCombine {
    void hideParts() override;
    DESCRIBED
};
