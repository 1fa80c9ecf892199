#pragma once
// Figures as they are authored in content/figures: rounded parts on joints, in three colours (slots a, b, c) and a
// glow, with helmets, backs, weapons and emblems to tell them apart. One unit is a metre, y up, z forward.
//
// side="2" makes a part or joint twice, mirrored in x. Such joints are called by their side as the figure feels it:
// "arm" becomes "armR" and "armL". A joint's size=".5" is that of all that hangs on it.
#include <array>
#include <functional>
#include <mutex>
#include <string>
#include <string_view>
#include <vector>

#include "engine/world/mesh.h"

struct FigureLook {
    std::string figure = "hero";
    std::string helmet, back, weapon;  // "" or "none" for nothing
    // Slots a, b and c, and what shines: the visor.
    std::array<Colour, 4> colours{Colour{.92f, .93f, .96f}, {.35f, .65f, .95f}, {.95f, .72f, .2f}, {.25f, .85f, 1}};
    float scale = 1;
    std::string emblem;  // on things: one coat of arms for a whole set
    bool operator==(const FigureLook&) const = default;

    void paint(std::string_view colours);  // "coral,rock,gold", and a fourth for the glow
};

struct FigureJoint {
    std::string name;
    int parent;  // -1: the figure itself
    Vec3 at;
    Vec3 angles;
    float loose = 0;  // it lags behind what it hangs on and swings: capes, ribbons, tails
    float beat = 0;   // it beats by itself, that many degrees up and down: wings
};

constexpr int kMostJoints = 32;

// A figure ready to be drawn: one mesh, each of whose vertices hangs on one joint.
// Joint 0 is the figure itself; parents come before their children.
struct FigureModel {
    std::vector<FigureJoint> joints;
    float scale = 1;   // how much larger than authored all of it is
    std::string grip;  // how its weapon is held; animations know what that means
    const MeshRef& mesh() const { return built().mesh; }
    const Span3& around() const { return built().around; }  // standing at rest

    int joint(std::string_view name) const;  // -1 if it has none of that name
    std::vector<Matrix> restPose(const Matrix& place = {}) const;

    struct Body {  // built by another processor, or by who asks before one had the time
        std::function<void(Body&)> build;
        std::once_flag isBuilt;
        MeshRef mesh;
        Span3 around;
    };
    const Body& built() const;
    std::shared_ptr<Body> body = std::make_shared<Body>();
};
using FigureModelRef = std::shared_ptr<const FigureModel>;

// `Fine` has rounder parts, for a portrait, which is drawn once; `Far` is for one that is small in the picture.
enum class Detail { Far, Plain, Fine };
// Kept while somebody wears them, but for fine ones: their portraits are kept. Unknown names throw an AuthoringError.
FigureModelRef figureModel(const FigureLook& look, Detail detail = Detail::Plain);
void checkLook(const FigureLook& look);  // throws what figureModel would throw, and builds nothing

// A character is a figure with all its choices made and a name.
bool hasCharacter(std::string_view name);
const FigureLook& character(std::string_view name);                  // throws an AuthoringError if there is none
void addCharacter(const std::string& name, const FigureLook& look);  // one of the same name is replaced
std::vector<std::string> characterNames();
// "figure", "helmet", "back", "weapon" or "emblem"
std::vector<std::string> shapeNames(std::string_view kind);
Colour namedColour(std::string_view name);  // "teal", or "#RRGGBB"

void readFigures(const std::string& file);  // adds to what is known; content/figures is read at first use
