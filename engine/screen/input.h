#pragma once
// What the player does with pointer and keys. Events come from the window or from a script, and are handled at the
// start of the next frame, before any frame hook.
#include <string>
#include <string_view>

#include "engine/core/component.h"

struct InputEvent {
    enum Kind { Press, Move, Release, Wheel, KeyDown, KeyUp, Text } kind;
    Vec2 point;        // screen points from the bottom left; for Wheel the turn
    std::string text;  // the key's name, or what was typed
};
void postInput(InputEvent event);

class Pointer {
public:
    static bool pressed();  // in this frame
    static bool held();
    static bool released();  // in this frame
    static Vec2 place();     // screen points from the bottom left
    static Vec2 movement();  // in this frame; 20 points are one axis unit
    static bool overWidget();
};

// Keys by name: "a", "7", "space", "escape", "return", "left", "f11". The back key of a phone is "escape".
class Keys {
public:
    static bool pressed(std::string_view key);  // in this frame
    static bool held(std::string_view key);
    static bool released(std::string_view key);
    static void letGo();  // none counts as held until it is pressed anew
};

// Marks its object as something that pick() finds: a widget, a model in a panel or a body in the world.
class Pickable : public Component {
    DESCRIBED
};
// The topmost pickable thing at a point of the screen; none also where a cover lies over it. What is being dragged is
// left out, so that it doesn't hide the place under it.
ObjectRef pick(Vec2 point, ObjectRef dragged = {});
ObjectRef widgetAt(Vec2 point);  // the topmost widget that stops presses

// An active object by its name, or by the end of its path: "Setting_Window/Sound"
ObjectRef findShown(std::string_view path);
Vec2 middleOf(ObjectRef thing);  // on the screen, also of things in the world
