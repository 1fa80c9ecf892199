/*
 * Knows the screen's size and takes its objects through layout and drawing. settle() fits the
 * outermost canvases to the screen; Walk then goes down from them, passing a Look from parent to
 * child, and calls a visitor in the order of drawing. draw() is such a visitor that paints the
 * widgets, and walkScreen() offers the same order to others. Both settle() and Walk count from the
 * middle of the screen, so they have to change together.
 */
#include "engine/screen/screen.h"

#include <algorithm>
#include <climits>

#include "engine/core/world.h"
#include "engine/screen/layout.h"
#include "engine/screen/leaving.h"
#include "engine/screen/widget.h"

static Vec2 pixelSize{1280, 720};

Vec2 Screen::pixels() { return pixelSize; }
// At least one pixel each way, because size() divides by a scale made from them.
void Screen::setPixels(Vec2 pixels) { pixelSize = {std::max(pixels.x, 1.f), std::max(pixels.y, 1.f)}; }
// Screens twice as wide as high, or wider, are 720 points high, others 1280 points wide: 2400x1080
// gives 1.5 and 1600x720 points, 2560x1440 gives 2 and 1280x720.
float Screen::pixelsPerPoint() { return pixelSize.x >= 2 * pixelSize.y ? pixelSize.y / 720 : pixelSize.x / 1280; }
Vec2 Screen::size() { return pixelSize / pixelsPerPoint(); }

// ---- Walking in the order of drawing ------------------------------------------------------------------------------

namespace {
using Visit = std::function<void(Object&, const Look&, Box2)>;

// Goes through each tree depth first, but a canvas with its own place in the order leaves the tree
// and waits in `panels` or `raised`. Raised ones come at the end of their panel, before the next
// panel starts.
class Walk {
public:
    explicit Walk(const Visit& visit, std::function<void(int order)> begins = {}) : visit(visit), begins(begins) {}
    void run() {
        Look look;
        look.at.origin = Screen::size() * .5f;
        forEach<Canvas>([&](Canvas& canvas) {
            // Only outermost canvases start here; object() finds those further down.
            ObjectRef above = canvas.object()->parent();
            if (!above || !above->hasRect())
                panels.push_back({canvas.order, count++, canvas.object().get(), look, {}, {}});
        });
        // object() may add to both lists, so the lowest is looked up anew each time. A panel found
        // inside another comes after it, even with a lower order.
        while (!panels.empty()) {
            Part panel = takeLowest(panels);
            if (begins) begins(panel.order);
            object(*panel.object, panel.look, panel.parentSize, panel.parentPivot, true);
            while (!raised.empty()) {
                Part part = takeLowest(raised);
                object(*part.object, part.look, part.parentSize, part.parentPivot, true);
            }
        }
    }

private:
    struct Part {
        int order, number;
        Object* object;
        Look look;
        Vec2 parentSize, parentPivot;
        // The number settles equal orders: what was found first is drawn first.
        bool operator<(const Part& o) const { return order != o.order ? order < o.order : number < o.number; }
    };
    static Part takeLowest(std::vector<Part>& parts) {
        auto lowest = std::min_element(parts.begin(), parts.end());
        // A copy, since the lists may move in memory while object() runs.
        Part part = *lowest;
        parts.erase(lowest);
        return part;
    }

    // `look` is a copy: changes reach the children but not the siblings. Without itsTurn a waiting
    // canvas would queue itself again forever.
    void object(Object& o, Look look, Vec2 parentSize, Vec2 parentPivot, bool itsTurn = false) {
        if (!o.active() || o.dying()) return;
        const auto& components = o.rawComponents();
        if (!itsTurn)
            for (Component* c : components)
                if (&c->type() == canvasType) {
                    auto* canvas = static_cast<Canvas*>(c);
                    if (!canvas->enabled() || (!canvas->panel && !canvas->order)) continue;
                    (canvas->panel ? panels : raised)
                        .push_back({canvas->order, count++, &o, look, parentSize, parentPivot});
                    return;
                }
        Object::Laid laid = o.laidIn(parentSize, parentPivot);
        Vec3 scale = o.scale();
        bool plain = scale.x == 1 && scale.y == 1 && o.rotation() == Quat{};
        // The shortcut for most objects: the axes stay, only the origin moves.
        if (plain) look.at.origin = look.at * laid.pivotAt;
        else look.at = look.at * Affine::place(laid.pivotAt, o.rotation(), {scale.x, scale.y});
        Vec2 pivot = o.hasRect() ? o.pivot() : Vec2{};
        // Points count from the pivot, so scaling and turning go about it: 100x40 with its pivot
        // in the middle runs from (-50, -20) to (50, 20).
        Vec2 low = -(laid.size * pivot);
        Box2 box{low, low + laid.size};
        // All widgets change the look before the visit, so their order doesn't matter to what is
        // drawn with it.
        for (Component* c : components)
            if (c->type().hasRect && c->enabled()) static_cast<Widget*>(c)->changeLook(look, box);
        // Leaves out the children too, with any canvases among them.
        if (look.alpha <= 0) return;
        visit(o, look, box);
        for (Object* child : o.rawChildren()) object(*child, look, laid.size, pivot);
    }

    // Only a reference: the visitor has to live until run() is over.
    const Visit& visit;
    std::function<void(int order)> begins;  // before each panel
    const TypeInfo* canvasType = &typeOf<Canvas>();
    std::vector<Part> panels, raised;
    int count = 0;
};
}

void walkScreen(const Visit& visit) { Walk(visit).run(); }

static void limit(Paint& paint, const Look& look) {
    paint.clip(look.clip, look.clipRadius);
    if (look.solid != kEverywhere) paint.paleBeyond(look.solid, kPaling);
}

void Screen::draw(Paint& paint, float patience) {
    LeavingPictures leaving(paint);
    int panel = 0;
    const Visit show = [&](Object& o, const Look& look, Box2 box) {
        Paint::Scope scope(paint);
        paint.beginPart(&o, panel);
        // An object without a rect shows as a picture of a model, if it hangs directly below one
        // that has a rect; its own children are passed over here.
        if (!o.hasRect()) {
            ObjectRef above = o.parent();
            if (!modelPicture || !above || !above->hasRect()) return;
            Box2 place;
            TextureId texture = modelPicture(o, place);
            if (!texture) return;
            limit(paint, look);
            paint.fade(look.alpha);
            ImageStyle style;
            style.grey = look.grey;
            paint.texture(texture, {fromWorld(place.low), fromWorld(place.high)}, style);
            return;
        }
        bool begun = false;
        for (Component* c : o.rawComponents()) {
            if (!c->type().hasRect || !c->enabled()) continue;
            if (!begun) {
                // Comes before transform(), so clip and paling are set in the screen's points, as
                // for the models above.
                limit(paint, look);
                paint.transform(look.at);
                paint.fade(look.alpha);
                begun = true;
            }
            static_cast<Widget*>(c)->draw(paint, box, look);
        }
    };
    // Pictures of what is leaving slip in before each panel; the call with INT_MAX paints those
    // left over. finish() must be last, as it may swap the whole frame.
    Walk(show, [&](int order) { leaving.paintBelow(panel = order); }).run();
    leaving.paintBelow(INT_MAX);
    paint.finish(patience);
}

// ---- Settling the layout ------------------------------------------------------------------------------------------

void Screen::settle() {
    forEach<Canvas>([&](Canvas& canvas) {
        Object& o = *canvas.object();
        // Canvases inside others get their place from the layout around them.
        if (o.parent() && o.parent()->hasRect()) return;
        // Size, pivot and position come first, because settleLayout() starts from them.
        o.setSize(size());
        o.setPivot({.5f, .5f});
        o.setWorldPosition({});
        settleLayout(o);
    });
}
static const AtPhase settleAll(Phase::Layout, Screen::settle);
