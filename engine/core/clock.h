#pragma once
// The clocks of the game. The device's date is in engine/base/dates.h.
class Clock {
public:
    static float delta();          // game time of this frame, at most 0.1 s
    static float unscaledDelta();  // what really passed
    static double now();           // game time since the start
    static double real();          // real time since the start
    static long frame();
    static float scale();  // 0 stops game time; input, screens and unscaled things go on
    static void setScale(float scale);
};
