#pragma once
// What can be seen in the world. Each frame the renderer asks all of them for what they show; without a window nobody
// asks.
//
// The look of a surface is a material: authored in content/materials.xml, shared by all that name it. Code may swap the
// list of materials and put the old one back, or give a thing a copy of its own and change that.
#include "engine/core/component.h"
#include "engine/core/tween.h"
#include "engine/world/picture.h"

struct Material {
    std::string name;
    Surface surface;
};
using MaterialRef = std::shared_ptr<Material>;
MaterialRef findMaterial(std::string_view name);  // throws an AuthoringError if there is none
void parseValue(std::string_view text, MaterialRef& material);
std::string printValue(const MaterialRef& material);

class Visible : public Component {
public:
    std::vector<MaterialRef> materials;  // the first one counts; none: plain
    Colour tint;                         // alpha below 1: see-through
    Colour flash{1, 1, 1, 0};            // laid over all by its alpha, whatever the material lays over it
    float grey = 0;
    int order = 0;  // among see-through things: lower ones are drawn first
    bool shadow = true;
    bool shinesThrough = false;  // what stands before it shows its shape

    Material& ownMaterial();  // from now on a copy that nobody shares
    virtual void show(Picture& picture) const = 0;

protected:
    Visible() = default;
    Surface surface() const;
    void finish(RenderItem& item) const;  // what all of them have in common
    DESCRIBED
};
Tween fadeTo(Ref<Visible> thing, float alpha, float seconds);
Tween flashOver(Ref<Visible> thing, Colour colour, float seconds);  // at once, and away again

// A single shape.
ENUM(Form, Box, Ball, Cone, Cylinder, Ring, Plane)
class Block : public Visible {
public:
    Form form = Form::Box;
    Colour colour;
    float glow = 0;
    MeshRef mesh;  // instead of the form, for what code has built

    void show(Picture& picture) const override;
    DESCRIBED

private:
    mutable struct Kept {
        Form form;
        int segments;
        Colour colour;
        float glow;
        MeshRef mesh;
    } kept{};
};

bool isOnScreen(const Object& object);  // it hangs below a widget: the screen draws it, not the cameras
