#pragma once
// The game's window: its OpenGL picture, and what the player does in it.
#include <memory>
#include <string>
#include <vector>

#include "engine/base/math.h"

struct Pixels;

struct WindowEvent {
    enum Kind {
        PointerMoved,
        PointerDown,
        PointerUp,
        Wheel,
        KeyDown,
        KeyUp,
        Text,
        Focused,
        Unfocused,
        Resized,
        Hidden,
        Shown,
        Close
    };
    Kind kind;
    Vec2 at;           // the pointer, in pixels from the lower left
    int button = 0;    // 1 left, 2 middle, 3 right
    Vec2 turned;       // the wheel, in notches; away from the player is up
    std::string text;  // a key's name, as "A", "Space", "Left Ctrl"; or what was typed, as UTF-8
    bool repeated = false;
};

class Window {
public:
    struct Settings {
        std::string title = "Vantorix";
        int width = 1280, height = 720;
        bool fullScreen = false;
        bool softEdges = true;  // where a graphics card does the work
    };
    explicit Window(const Settings& settings);  // throws std::runtime_error when there is no screen or no OpenGL 3.3
    ~Window();

    std::vector<WindowEvent> events();  // since the last call; F11 and Alt+Enter are dealt with here
    Vec2 size() const;                  // in pixels
    void resize(int width, int height);
    void setFullScreen(bool on);
    bool fullScreen() const;
    void type(bool on, Box2 where = {});  // asks for typed text, also from input methods, which open beside `where`

    bool isDrawnByCard() const;  // else a processor does it, and each pixel counts
    void swap();
    Pixels picture() const;  // what has been drawn since the last swap

private:
    struct Data;
    std::unique_ptr<Data> data;
};
