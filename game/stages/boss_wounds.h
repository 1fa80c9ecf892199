#pragma once
// A great boss of the story keeps his wounds until he is beaten: whoever comes back goes on from there, without those
// who stood before him. So the last one of a chapter can be too much for a first try, and still stops nobody who
// reaches him.
struct Play;

struct BossWounds {
    static constexpr int kWhole = 100;
    static int lifeLeft(const Play& play);  // percent with which he comes
    static bool isHurt(const Play& play) { return lifeLeft(play) < kWhole; }
    static void keep(const Play& play);  // as he is now; a lost fight has also tired him
    static void heal(const Play& play);
};
