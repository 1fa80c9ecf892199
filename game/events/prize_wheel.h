#pragma once
// A big wheel of prizes with a needle that runs round and stops at one of them. It only shows: what is won was paid,
// given and saved before it turns. Who doesn't want to wait presses anywhere.
//     <PrizeWheel name="Wheel"><Label text="抽奖"/></PrizeWheel>        what stands in it is in the middle of the wheel
//     Wheel->lay({{.goods = 2, .count = 500, .isTaken = true}, {.goods = 1, .count = 60}});
//     Wheel->turn(1, 5, {this, &Page::showPrize});
// How the prizes get on a wheel and which one comes is in wheel_draw.h.
#include "engine/core/tween.h"
#include "engine/screen/controls.h"

class Tile;

class PrizeWheel : public Component {
public:
    struct Prize {
        int goods = 0, count = 1;
        bool isTaken = false;
        std::string text;  // instead of the count
    };
    void lay(const std::vector<Prize>& prizes);
    void rest(int slot);  // the needle stands there; -1: at the top
    void turn(int slot, float seconds, Action<> afterwards);
    bool isTurning() const { return bool(cover); }
    void Finish();  // what is still to be seen of a turn

    void onFrame() override;
    void onDisabled() override;  // the needle has arrived then, and nothing comes after it
    DESCRIBED

private:
    void build(size_t count);
    float placeOf(int slot) const;  // of the needle, in degrees
    Vec3 way(float degrees, float length) const;
    void point(float degrees);
    void light(int slot);
    void celebrate();
    void uncover();

    ObjectRef Sectors, Prizes, Lamps, Needle, Light;
    Ref<Tile> Won;
    std::vector<Prize> prizes;
    float angle = 0, lampTime = 0, tickTime = 0;
    int lit = -1, goal = -1;
    Tween running;
    ObjectRef cover;  // over the whole screen, as long as it turns
    bool couldReturn = true;
    Action<> afterwards;
};
