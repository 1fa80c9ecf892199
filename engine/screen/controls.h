#pragma once
// Widgets that the player acts on.
#include "engine/screen/widget.h"

// Gets presses in its rectangle and from the pictures below it in the tree. Put it on anything: <Image is="Touch"
// .../>.
class Touch : public Widget {
public:
    Event<> press, release, click, enter, exit, dragStart, dragEnd;
    Event<Vec2> drag;         // the way since the last one, in points
    bool takesDrags = false;  // authored drag events and code that listens switch it on by themselves

    bool stopsPress() const override { return true; }
    virtual bool drags() const { return takesDrags || !drag.authored.empty() || drag.size(); }
    virtual void onPress(Vec2 point) {
        (void)point;
        press.send();
    }
    virtual void onRelease() { release.send(); }
    virtual void onClick() { click.send(); }
    virtual void onDragStart() { dragStart.send(); }
    virtual void onDrag(Vec2 way) { drag.send(way); }
    virtual void onDragEnd() { dragEnd.send(); }
    virtual void onEnter() { enter.send(); }
    virtual void onExit() { exit.send(); }
    DESCRIBED
};

class Button : public Touch {
public:
    bool on = true;         // a switched-off one is grey and swallows its clicks
    bool selected = false;  // shows "Selected" instead of "Normal", where it has children of these names
    float sink = 4;         // how deep a press pushes it

    bool drags() const override { return false; }
    void changeLook(Look& look, Box2 box) const override;
    void onPress(Vec2 point) override;
    void onRelease() override;
    void onClick() override;
    void onLateFrame() override;
    void onDisabled() override;
    DESCRIBED

private:
    bool down = false;
    float depth = 0;
};

class ToggleGroup;

// Reports only real changes, also those made by code, inside the call and before its click handlers.
class Toggle : public Button {
public:
    Event<bool> changed;
    bool chosen = false;     // on from the start
    Ref<ToggleGroup> group;  // none: the nearest one above it
    ObjectRef On, Off;       // what shows in either state

    bool isOn() const { return state; }
    void set(bool on);
    void onCreated() override { begin(); }
    void onClick() override;
    DESCRIBED

private:
    friend class ToggleGroup;
    void begin();
    void change(bool on);
    bool state = false, hasBegun = false;
};

// At most one of its toggles is on. The old one's "off" comes before the new one's "on".
class ToggleGroup : public Widget {
public:
    bool allowNone = false;  // the player may switch the last one off; code always can
    Ref<Toggle> chosen() const { return current; }
    DESCRIBED

private:
    friend class Toggle;
    Ref<Toggle> current;
};

// For tabs: hears the place of each one that comes on.
void whenChosen(const std::vector<Ref<Toggle>>& tabs, const Action<int>& then);

class Slider : public Touch {
public:
    Event<float> changed;
    float low = 0, high = 1, value = 0;
    bool whole = false;  // whole numbers only
    bool on = true;      // else it only shows
    Ref<Box> Bar;        // filled up to the value
    ObjectRef Handle;    // moves inside the call that sets the value

    void set(float value);  // clamped
    float fraction() const { return high > low ? (value - low) / (high - low) : 0; }
    bool drags() const override { return on; }
    void onPress(Vec2 point) override;
    void onDrag(Vec2 way) override;
    void onEnabled() override;
    void onResized() override { showValue(); }
    DESCRIBED

private:
    void follow(Vec2 point);
    void showValue();
    float inset() const { return Handle ? Handle->size().x / 2 : 0; }  // at both ends the handle stays inside
};

class InputField : public Touch {
public:
    Event<std::string> changed;  // handlers may set the text again
    Event<std::string> entered;  // return was pressed
    std::string text, hint;
    int limit = 0;  // characters; 0: none
    bool digits = false, secret = false;
    bool on = true;

    void set(std::string text);
    bool writing() const;              // has the keyboard
    static Ref<InputField> current();  // the one that has it
    void write();
    void leave();
    void onClick() override {
        if (on) write();
    }
    void onDisabled() override { leave(); }
    void draw(Paint& paint, Box2 box, const Look& look) override;
    DESCRIBED

private:
    friend struct InputSystem;
    void type(const std::string& typed);
    void key(const std::string& name);
    size_t caret = 0;  // characters before it
};

class DropDown : public Button {
public:
    Event<int> changed;
    std::vector<std::string> choices;
    int value = 0;
    Ref<Label> Chosen;

    void set(int value);
    void onClick() override;
    void onEnabled() override;
    void onDisabled() override { close(); }  // its page has gone, and the list with it
    void Choose(int index);
    bool close();  // its list; false if that isn't open
    DESCRIBED

private:
    ObjectRef list;
};
