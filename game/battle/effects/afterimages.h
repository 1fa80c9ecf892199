#pragma once
// Who is very fast leaves afterimages.
#include "engine/world/figure.h"

// Of the figures on its object and below, for as long as it is switched on. They fade with their owner.
class BladeEffect : public Component {
public:
    int Frame = 30;  // between two of them, at 60 a second
    Colour colour{.45f, .78f, 1};
    void onStarted() override;
    void onEnabled() override;
    void onFrame() override;
    DESCRIBED

private:
    std::vector<Ref<Figure>> figures;
    float since = 0;
};

// Switches them on while its own object is shown.
class BladeControll : public Component {
public:
    Ref<BladeEffect> blade;
    void onEnabled() override { enableBlade(true); }
    void onDisabled() override { enableBlade(false); }
    DESCRIBED

private:
    void enableBlade(bool on) {
        if (blade) blade->enable(on);
    }
};
