#pragma once
// The running program: window, frames, pictures and scripts, or the same without a window.
#include <functional>

struct FirstScene {
    std::function<void()> open;
    std::function<void()> openInUse;  // instead, if another game plays in the player's folder: says so, and can end
};

// Reads the start options, opens the first scene and runs until the player leaves. Returns the exit code: not 0 also if
// the last progress isn't on disk.
int runApp(int count, char** words, const FirstScene& first);
