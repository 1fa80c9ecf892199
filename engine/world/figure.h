#pragma once
// A figure in the world. Its joints are objects below it: animations turn them, and effects hang on "head" or "handR".
#include "engine/world/figure_data.h"
#include "engine/world/visible.h"

class Figure : public Visible {
public:
    std::string character;             // or the single choices:
    std::string figure = "hero", helmet, back, weapon, colours;

    void wear(const FigureLook& look);         // at any time; joints that stay keep their pose and what hangs on them
    void wear(const std::string& character) { wear(::character(character)); }
    const FigureLook& look() const { return chosen; }
    const FigureModel& model();                // makes the joints if they aren't there yet
    ObjectRef joint(std::string_view name);    // none if it has no such joint
    float height() const;                      // in the world, standing upright

    void onCreated() override;
    void show(Picture& picture) const override;
    void showPose(Picture& picture, const std::vector<Matrix>& pose) const;  // an earlier one: afterimages
    std::vector<Matrix> pose() const;                                        // in the world, as it is now

    DESCRIBED

private:
    void build(const FigureModel* before);
    FigureLook chosen;
    FigureModelRef plain, fine;
    std::vector<ObjectRef> joints;
};

// The renderer's part: head and shoulders on a clear background, for icons. None without a window.
struct Pixels;
inline std::function<Pixels(const FigureLook& look, int size)> drawPortrait;
