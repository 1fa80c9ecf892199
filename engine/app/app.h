#pragma once
// The running program: window, frames, pictures and scripts, or the same without a window.
#include <functional>

// Reads the start options, calls `open` for the first scene and runs until the player leaves. Returns the exit code.
int runApp(int count, char** words, const std::function<void()>& open);
