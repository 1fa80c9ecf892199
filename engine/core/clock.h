#pragma once
// The clocks of the game. The device's date is in engine/base/dates.h.
class Clock {
public:
    static float delta();          // game time of this frame, at most 0.1 s
    static float unscaledDelta();  // what really passed
    static double now();           // game time since the start
    static double real();          // real time since the start
    static long frame();
    static float scale();  // of game time; 0: it stands still, while input, screens and unscaled things go on
    static void setScale(float scale);
    static void halt(bool on);  // it stands still at any scale, and goes on as that says then
};
