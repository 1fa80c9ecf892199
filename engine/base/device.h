#pragma once
// The device under the game. It passes for an Android phone whose classes are all there, played by a stand-in.
// Tests and developers change its facts with setOption: "editor", "offline", "memory", "language".
#include <string>
#include <vector>

class Device {
public:
    static bool isEditor();                     // inside the desktop editor; otherwise on a phone
    static bool isOnline();                     // there is a network, unless the option "offline" is set
    static int memory();                        // in MB
    static inline bool hasGraphicsCard = true;  // unless the program around it knows that a processor draws
    static std::string id();                    // random, made once for this player folder
    static std::string name();
    static std::string language();  // an English word: "Chinese"

    // What the game asks of the program around it. The program's loop takes these up, tests just read them.
    struct Wishes {
        bool exit = false, restart = false;
        std::vector<std::string> pages;
    };
    static void exit();
    static void restart();
    static bool openPage(const std::string& url);  // in the browser; false for anything but http and https
    static Wishes takeWishes();

    static void showInBrowser(const std::string& url);  // for the program's loop
};
