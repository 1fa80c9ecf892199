#pragma once
// The frame. Systems take part by entering themselves at their place in it:
//     static const AtPhase physics(Phase::Contacts, [] { ... });
#include <functional>

enum class Phase {
    Input,        // input, UI events and messages
    Contacts,     // physics
    Started,      // started hooks, all of them before any frame hook
    Frame,        // frame hooks
    Routines,     // routines, then delayed calls
    Animation,    // animators and tweens
    LateFrame,    // late frame hooks
    Destruction,  // what was destroyed in this frame
    Layout,       // layout, scroll clamping, size changes
    Draw
};

struct AtPhase {
    AtPhase(Phase phase, std::function<void()> run);  // at program start; lives as long as the program
};

void runStartedHooks();                        // those that are due, earlier than usual
void stepFrame(float realSeconds = 1 / 60.f);  // one whole frame
void appPaused(bool paused);
void appFocused(bool focused);
void appQuits();      // runs the quit hooks, then takes everything down; nothing new can be created meanwhile
bool isEnding();      // all is being taken down: hooks that run now can't create anything
void restartWorld();  // takes everything down and sets all class-wide values and clocks back

// A text message to (object, operation), delivered on the main thread in a later frame. A missing object or operation
// is no error. The operation must be described and take a text, or nothing.
void sendMessage(std::string object, std::string operation, std::string text);
