#pragma once
// Plays the game by a text, with a window or without one:
//
//     tap Sound; wait 1; tap Setting_Window/Close; key escape; type 星尘; drag 640 360 200 360; picture after.png
//
// Commands are parted by semicolons or lines; # starts a remark. `tap` presses the middle of a shown object, so
// whatever lies over it gets the press, as with a real finger; `tap 640 100` presses a point, counted from the lower
// left corner; `press` and `release` are its halves, and `move 700 100` lies between them. `hold w; wait 2; let w`
// keeps a key down: so a hero walks. `until NAME` waits up to 20 s for an object to show, `gone NAME` for it to go.
// `send TipsWindow CreatTips 你好` calls an operation that templates could call, too; `size 960 720` resizes the
// window; `measure hub` tells how long its pictures take to draw. `read NAME` writes the texts that an object shows to
// the standard output, those of a list with a line for each row, and an empty line after them. A command that can't be
// done ends the script with its reason. The script "-" hears its commands from the standard input, line by line while
// the game goes on, until that ends: it says why one can't be done, and goes on with the next.
#include <functional>
#include <string>
#include <vector>

#include "engine/screen/input.h"

class Script {
public:
    explicit Script(std::string text);
    void step();  // once a frame, before it
    bool over() const { return (at >= commands.size() && !isListening) || !failure.empty(); }
    std::string failure;
    std::function<void(const std::string& file)> takePicture;
    std::function<void(int width, int height)> resizeWindow;
    std::function<void(const std::string& name)> measure;

private:
    struct Command {
        std::string word, rest;
        int line;
    };
    void add(const std::string& text);
    void listen();
    bool read(ObjectRef thing);
    std::vector<Command> commands;
    size_t at = 0;
    double waited = -1;  // seconds since the command that is on was first tried; the game's clocks may begin anew
    int rowsRead = 0;
    const bool isHeard;  // it comes from the standard input
    bool isListening;
    std::string heard;                 // the beginning of a line
    bool run(const Command& command);  // true when it is done
};

void tapAt(Vec2 point);
void pressKey(const std::string& name);
bool tap(std::string_view path);  // false: there is nothing shown of that name
