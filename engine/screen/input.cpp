/*
 * Turns waiting events into calls on widgets and into the state that Pointer and Keys report. Once
 * a frame InputSystem::run resets what holds for one frame only, handles the events in order and
 * then looks at what lies under the pointer. Presses, drags and clicks all start from hitsAt,
 * which lists what lies at a point, and touchAbove, which climbs from there to the widget that
 * acts. pick also considers models in panels and, if no widget is in the way, bodies in the world.
 */
#include "engine/screen/input.h"

#include <algorithm>
#include <set>

#include "engine/base/text.h"
#include "engine/core/frame.h"
#include "engine/core/world.h"
#include "engine/screen/screen.h"
#include "engine/screen/scroll.h"
#include "engine/world/camera.h"
#include "engine/world/collider.h"
#include "engine/world/visible.h"

DESCRIBE_TYPE(Pickable)

namespace {
struct State {
    std::vector<InputEvent> waiting;
    // The place starts outside the screen, so nothing is hovered before the first event; start is
    // where the last press was.
    Vec2 place{-1, -1}, movement, start;
    bool pressed = false, held = false, released = false;
    // keysLetGo holds keys that are still down but no longer count as held; each leaves it with
    // its own release.
    std::set<std::string, std::less<>> keysDown, keysPressed, keysReleased, keysLetGo;
    ObjectRef hit;  // what the press hit
    // down waits for its release and perhaps a click, dragging has taken over the movement, over
    // is under the pointer.
    Ref<Touch> down, dragging, over;
    Ref<InputField> writing;
};
Global<State> state;

struct Hit {
    Object* object;
    bool covers;
};
// Everything at a point that stops presses, the topmost last.
std::vector<Hit> hitsAt(Vec2 point, Object* except = nullptr) {
    std::vector<Hit> hits;
    walkScreen([&](Object& o, const Look& look, Box2 box) {
        if (look.clickThrough || !look.clip.contains(point)) return;
        bool stops = false, covers = false;
        for (Component* c : o.rawComponents())
            if (c->type().hasRect && c->enabled()) {
                stops |= static_cast<Widget*>(c)->stopsPress();
                covers |= static_cast<Widget*>(c)->coversPress();
            }
        if (!stops) return;
        const Affine& a = look.at;
        // The point is taken back into the object's own coordinates, so turned and scaled widgets
        // are hit correctly. One that is squashed flat has no inverse and is skipped first.
        if (std::abs(a.x.x * a.y.y - a.x.y * a.y.x) < 1e-9f || !box.contains(a.inverse() * point)) return;
        // Leaves out the exception and everything below it.
        for (ObjectRef up = &o; except && up; up = up->parent())
            if (up.get() == except) return;
        hits.push_back({&o, covers});
    });
    return hits;
}

// The nearest one upward that acts on presses. A cover on the way swallows them.
template <class Fits>
Ref<Touch> touchAbove(ObjectRef from, Fits fits) {
    for (ObjectRef o = from; o; o = o->parent()) {
        bool covers = false;
        for (Component* c : o->rawComponents()) {
            if (!c->type().hasRect || !c->enabled()) continue;
            if (auto* touch = dynamic_cast<Touch*>(c); touch && fits(*touch)) return touch;
            covers |= static_cast<Widget*>(c)->coversPress();
        }
        // Asked only after all components of the object: a window that both covers and acts on
        // presses still gets its own.
        if (covers) break;
    }
    return {};
}
Ref<Touch> touchAbove(ObjectRef from) {
    return touchAbove(from, [](Touch&) { return true; });
}

template <class F>
void tell(const Ref<Touch>& touch, const char* doing, F&& call) {
    if (touch && touch->active()) guarded(touch.get(), doing, [&] { call(*touch); });
}

// Also who was hidden in the meantime: else he would stay pressed.
void tellRelease(const Ref<Touch>& touch) {
    if (touch) guarded(touch.get(), "release", [&] { touch->onRelease(); });
}

void press(Vec2 point) {
    State& s = state;
    // Set without adding to movement: a finger that comes down elsewhere has not moved there.
    s.place = s.start = point;
    s.pressed = s.held = true;
    s.hit = widgetAt(point);
    s.down = touchAbove(s.hit);
    s.dragging = {};
    // A press anywhere but on the field ends the writing, before the pressed widget hears of it.
    if (s.writing && s.down != Ref<Touch>(s.writing)) s.writing->leave();
    tell(s.down, "press", [&](Touch& t) { t.onPress(point); });
}

void move(Vec2 point) {
    State& s = state;
    Vec2 way = point - s.place;
    if (way == Vec2{}) return;
    s.movement += way;
    s.place = point;
    if (!s.held) return;
    // Up to 10 points away from the start it is still a click, so an unsteady finger doesn't drag.
    if (!s.dragging && s.hit && (point - s.start).length() > 10) {
        // Searched from what the press hit, not from what is under the pointer now.
        s.dragging = touchAbove(s.hit, [](Touch& t) { return t.drags(); });
        if (!s.dragging) return;
        // The first drag gets the whole way since the press: from (100, 100) to (100, 112) it is
        // 12 points, not just the last step.
        way = point - s.start;
        // A button in a scrolled list loses its press to the list and gets no click. A widget that
        // drags itself stays down, and can still be clicked at the end.
        if (s.dragging != s.down) {
            tellRelease(s.down);
            s.down = {};
        }
        tell(s.dragging, "drag start", [](Touch& t) { t.onDragStart(); });
    }
    if (s.dragging) tell(s.dragging, "drag", [&](Touch& t) { t.onDrag(way); });
}

void release(Vec2 point) {
    State& s = state;
    // While held is still set, so that the last stretch counts as dragging.
    move(point);
    s.held = false;
    s.released = true;
    auto down = std::exchange(s.down, {}), dragging = std::exchange(s.dragging, {});
    tell(dragging, "drag end", [](Touch& t) { t.onDragEnd(); });
    // Found out before onRelease, which may change what lies under the pointer. If it hides the
    // widget, tell() drops the click.
    bool stillOver = down && touchAbove(widgetAt(point)) == down;
    tellRelease(down);
    if (stillOver) tell(down, "click", [](Touch& t) { t.onClick(); });
}

void hover() {
    State& s = state;
    auto now = touchAbove(widgetAt(s.place));
    if (now == s.over) return;
    auto before = std::exchange(s.over, now);
    tell(before, "exit", [](Touch& t) { t.onExit(); });
    tell(now, "enter", [](Touch& t) { t.onEnter(); });
}
}

struct InputSystem {
    static void run() {
        State& s = state;
        s.pressed = s.released = false;
        s.movement = {};
        s.keysPressed.clear();
        s.keysReleased.clear();
        // Taken out first: what a handler posts meanwhile lands in waiting and comes in the next
        // frame.
        auto events = std::move(s.waiting);
        s.waiting.clear();
        for (size_t i = 0; i < events.size(); i++) {
            const InputEvent& e = events[i];
            // A press and its release that came together are two frames of the game.
            if ((e.kind == InputEvent::Release && s.pressed) || (e.kind == InputEvent::Press && s.released)) {
                // In front of anything posted just now, so the order stays. Press, release and
                // press in one batch take three frames.
                s.waiting.insert(s.waiting.begin(), events.begin() + i, events.end());
                break;
            }
            handle(e);
        }
        // Without events nothing is compared: a widget that slides under a resting pointer is
        // entered at the next event.
        if (!events.empty()) hover();
    }
    static void handle(const InputEvent& e) {
        State& s = state;
        switch (e.kind) {
            case InputEvent::Press: press(e.point); break;
            case InputEvent::Move: move(e.point); break;
            case InputEvent::Release: release(e.point); break;
            case InputEvent::Wheel:
                // Here the event's point is the turn, so the last known place of the pointer
                // counts. Other widgets on the way up are passed over, but a cover ends the
                // search.
                if (auto area = touchAbove(widgetAt(s.place),
                                           [](Touch& t) { return dynamic_cast<ScrollArea*>(&t) != nullptr; }))
                    static_cast<ScrollArea&>(*area).wheel(e.point);
                break;
            case InputEvent::KeyDown:
                // A field that is being written in takes the key, and the game doesn't see it as
                // pressed. Otherwise only the first of repeated events counts, as insert fails for
                // a key already down.
                if (s.writing) s.writing->key(e.text);
                else if (s.keysDown.insert(e.text).second) s.keysPressed.insert(e.text);
                break;
            case InputEvent::KeyUp:
                // A key whose press went to a field was never down here, so its release isn't
                // reported either.
                if (s.keysDown.erase(e.text)) s.keysReleased.insert(e.text);
                s.keysLetGo.erase(e.text);
                break;
            case InputEvent::Text:
                if (s.writing) s.writing->type(e.text);
                break;
        }
    }
};
static const AtPhase runInput(Phase::Input, InputSystem::run);

void postInput(InputEvent event) { state->waiting.push_back(std::move(event)); }

bool Pointer::pressed() { return state->pressed; }
bool Pointer::held() { return state->held; }
bool Pointer::released() { return state->released; }
Vec2 Pointer::place() { return state->place; }
Vec2 Pointer::movement() { return state->movement; }
bool Pointer::overWidget() { return bool(widgetAt(state->place)); }
bool Keys::pressed(std::string_view key) { return state->keysPressed.contains(key); }
bool Keys::held(std::string_view key) { return state->keysDown.contains(key) && !state->keysLetGo.contains(key); }
bool Keys::released(std::string_view key) { return state->keysReleased.contains(key); }
// With "a" down, held("a") is false from here on. Repeated key events don't change that, only
// letting the key go and pressing it again.
void Keys::letGo() { state->keysLetGo = state->keysDown; }

ObjectRef widgetAt(Vec2 point) {
    auto hits = hitsAt(point);
    return hits.empty() ? ObjectRef() : ObjectRef(hits.back().object);
}

// What stands in a panel is picked by the room that its picture takes.
static bool isModelAt(Object& model, Vec2 place) {
    Picture picture;
    for (auto& thing : model.allBelow<Visible>())
        if (thing->enabled()) thing->show(picture);
    // One box around all parts, of which only width and height count: a point between two parts
    // hits as well.
    Span3 around;
    for (const RenderItem& item : picture.items) {
        around.add(item.around.low);
        around.add(item.around.high);
    }
    return !around.empty() && Box2{around.low.xy(), around.high.xy()}.contains(place);
}

ObjectRef pick(Vec2 point, ObjectRef dragged) {
    auto hits = hitsAt(point, dragged.get());
    forEach<Pickable>([&](Pickable& p) {
        Object& model = *p.object();
        ObjectRef above = model.parent();
        if (model.hasRect() || !above || !above->hasRect() || !p.active() || !isModelAt(model, Screen::toWorld(point)))
            return;
        // It lies over the widget it stands on, and under what is drawn after that.
        auto at = std::find_if(hits.begin(), hits.end(), [&](const Hit& hit) { return hit.object == above.get(); });
        // If the panel itself stops no presses it isn't in the list, and the model goes to the
        // very bottom.
        hits.insert(at == hits.end() ? hits.begin() : at + 1, {&model, false});
    });
    // From the top down. A hit with nothing pickable above it lets the search go on below, unless
    // it covers; then the world is out of reach too.
    for (size_t i = hits.size(); i-- > 0;) {
        if (auto found = hits[i].object->above<Pickable>()) return found->object();
        if (hits[i].covers) return {};
    }
    auto camera = Camera::main();
    if (!camera) return {};
    Ray ray = camera->rayThrough(point);
    auto body = physics().ray(ray.from, ray.way);
    auto found = body ? body->owner->above<Pickable>() : Ref<Pickable>();
    return found ? found->object() : ObjectRef();
}

ObjectRef findShown(std::string_view path) {
    std::vector<std::string> parts = split(path, "/");
    ObjectRef found;
    auto search = [&](auto& self, Object* o) -> void {
        // An inactive object hides its whole branch. After the first find the remaining calls
        // return at once.
        if (!o->active() || o->dying() || found) return;
        if (o->name() == parts.back()) {
            size_t left = parts.size() - 1;  // the parts before must be met on the way up, with others between
            // For "Setting_Window/Sound", left starts at 1 and drops to 0 once a "Setting_Window"
            // is met anywhere above "Sound".
            for (ObjectRef up = o->parent(); up && left; up = up->parent())
                if (up->name() == parts[left - 1]) left--;
            if (!left) found = o;
        }
        for (Object* child : o->rawChildren()) self(self, child);
    };
    for (Object* root : World::get().roots) search(search, root);
    return found;
}

Vec2 middleOf(ObjectRef thing) {
    if (thing->hasRect()) return Screen::fromWorld(thing->worldBox().middle());
    auto camera = Camera::main();
    // Without a camera it is the corner (0, 0).
    return camera ? camera->toScreen(thing->worldPosition()).xy() : Vec2();
}

bool InputField::writing() const { return state->writing == Ref<InputField>(this); }
Ref<InputField> InputField::current() { return state->writing; }
void InputField::write() {
    if (writing()) return;
    if (state->writing) state->writing->leave();
    state->writing = this;
    caret = 1u << 30;
}
// Does nothing for a field that isn't the current one, so a late call can't take the writing from
// its successor.
void InputField::leave() {
    if (writing()) state->writing = {};
}
