#pragma once
// What gives the panels and their parts a draw order and a size.
#include "engine/core/component.h"

// Marks a part of a panel that is drawn above the rest of it.
class ResetPanelChilrenLayer : public Component {
public:
    int ThisLayer = 0;  // above its panel
    DESCRIBED
};
class ResetPanelChilrenLayerForSpeacial : public Component {
public:
    int ThisLayer = 0;
    DESCRIBED
};

// Draws its object as a panel of the given order, and the marked parts above it.
class PanelLayer : public Component {
public:
    int Layer = 0;
    void SetLayer();  // now, if it is shown; else when it will be
    void UpdateLayer();
    void onCreated() override;
    void onEnabled() override { UpdateLayer(); }
    DESCRIBED

protected:
    struct Part {
        ObjectRef object;
        int above;
    };
    virtual std::vector<Part> findParts() const = 0;

private:
    std::vector<Part> children;
};

class ResetPanelLayer : public PanelLayer {
public:
    bool overMask = true;     // what lies behind the window is dimmed
    bool sharesMask = false;  // it lies over a window that has one, which stays as it is
    DESCRIBED

private:
    std::vector<Part> findParts() const override;
};

// The same for parts with a marker of their own.
class ResetPanelLayerForSpeacial : public PanelLayer {
    std::vector<Part> findParts() const override;
    DESCRIBED
};

// Lifts the effects below it over what else is there.
class ResetParticleRenderSort : public Component {
public:
    void onCreated() override;
    DESCRIBED
};

// Gives a model or an effect its place among others.
class ChangeSortingOrder : public Component {
public:
    int WantLayer = 0;
    void onCreated() override;
    DESCRIBED
};

// Scales a panel that was made for 1280 x 720 to the shape of this screen.
class SetPanelScale : public Component {
public:
    static constexpr float standardWidth = 1280, standardHeight = 720;
    bool canUpdateScale = false;
    float scale_X = 1, scale_Y = 1;
    Vec3 newScale;
    void onCreated() override;
    DESCRIBED
};
