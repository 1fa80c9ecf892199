#pragma once
// More that a button can do without code of its screen.
#include "engine/screen/controls.h"
#include "engine/world/camera.h"
#include "engine/world/visible.h"
#include "game/ui/m_button.h"

// In grey until it can do its thing; unlike one that is off, it still hears a press, and can say what is missing.
void showReady(ObjectRef button, bool isReady);

// Clicks again and again while it is held.
class ButtonLongClikc : public Component {
public:
    bool IsDown = false;
    float DelayTime = .3f;
    double LastClickTime = 0;
    Event<> LongClickEvent;
    void onCreated() override;
    void onFrame() override;
    void onDisabled() override { IsDown = false; }
    DESCRIBED
};

// Shows in its picture whether its button can be used.
class ButtonCandy : public Component {
public:
    Sprite disable, abled, normal;
    Ref<Image> target;
    Ref<MButton> targetButton;

    void SetEnable(bool state);
    void onCreated() override;
    void onEnabled() override;
    DESCRIBED

private:
    bool PreCheck();
};

// Turns the model that the drag began on.
class RoateSth : public Component {
public:
    Ref<Camera> cam;   // none: the main one
    float speed = 10;  // degrees for each axis unit of the pointer
    std::string Tag;   // that the model must carry; empty: this object's own
    Ray ray;
    std::string tags;

    void onCreated() override;
    void aim();
    void turn(Vec2 way);
    DESCRIBED
};

// Moves the tiles of its object's material, as of a conveyor.
class ChangeMaterialOffest : public Component {
public:
    float x = 0, y = 0;  // tiles a second
    Vec2 V2;
    Ref<Visible> thisRenderer;
    void onCreated() override { thisRenderer = get<Visible>(); }
    void onFrame() override;
    DESCRIBED
};

struct SthToTrueOrNot {
    ObjectRef Sth;
    bool isSynchronous = false;  // shown with it, else when it is hidden
    DESCRIBED
};
// Switches other things with its own object.
class SetTrueOrNot : public Component {
public:
    std::vector<SthToTrueOrNot> sthToTrueOrNot;
    void onEnabled() override { switchAll(true); }
    void onDisabled() override { switchAll(false); }
    DESCRIBED

private:
    void switchAll(bool shown);
};
