#pragma once
// A figure in the world. Its joints are objects below it: animations turn them, and effects hang on "head" or "handR".
// Templates can name them, too: <Figure figure="hero"><Trail joint="handR"/></Figure>.
#include "engine/world/figure_data.h"
#include "engine/world/visible.h"

class Figure : public Visible {
public:
    std::string character;  // or the single choices:
    std::string figure = "hero", helmet, back, weapon, colours;

    void wear(const FigureLook& look);  // at any time; joints that stay keep their pose and what hangs on them
    void wear(const std::string& character) { wear(::character(character)); }
    const FigureLook& look() const { return chosen; }
    const FigureModel& model();              // makes the joints if they aren't there yet
    ObjectRef joint(std::string_view name);  // none if it has no such joint
    float height() const;                    // in the world, standing upright

    void leaveImage(float seconds, Colour colour);  // of its pose as it is now, fading away

    void onAuthored() override;
    void onCreated() override;
    void onShowing() override { images.clear(); }
    void onLateFrame() override;
    void show(Picture& picture) const override;
    std::string_view grip() const override { return plain ? std::string_view(plain->grip) : std::string_view(); }
    std::vector<Matrix> pose() const;  // in the world, as it is now

    DESCRIBED

private:
    // Capes, ribbons and tails lag behind and swing, wings beat.
    struct Swing {
        int joint;
        Vec3 last, lean, speed;  // where the joint was; degrees, and degrees a second
        Quat written, base;      // the turn it was given here, and the one under it
    };
    struct Image {
        std::vector<Matrix> pose;
        float left, lasts;
        Colour colour;
    };
    FigureLook authoredLook() const;
    void build();
    void showPose(Picture& picture, const std::vector<Matrix>& pose, const Surface& surface) const;
    void swing(Swing& loose, float seconds);
    bool isSmall(const Picture& picture) const;
    FigureLook chosen;
    FigureModelRef plain, far;
    std::vector<ObjectRef> joints;
    std::vector<Swing> swings;
    std::vector<Image> images;
};
