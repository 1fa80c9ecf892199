#pragma once
// Particle effects, authored in content/effects/*.xml as a few emitters each. They start afresh whenever they are
// shown.
//
//     <effect name="hit">
//       <emitter mark="Spark" burst="14" life=".2 .4" speed="3 7" size=".1 .25" colours="white,gold,#FF660000"
//       light="1"/>
//     </effect>
//
// Two numbers are a range to choose from. `colours` and `sizes` run over a particle's life. Places are metres, scaled
// by the object; particles then go their own way, unless the emitter says follow="true".
#include "engine/world/visible.h"

struct Emitter {
    Mark mark = Mark::Dot;
    float light = 0;  // 1: adds light, 0: covers
    int burst = 0;    // at the start of each round
    float rate = 0;   // a second, while it lasts
    float delay = 0, lasts = 1;
    bool loops = false, follow = false;
    Vec3 at;             // the middle of where they start,
    Vec3 area;           // and how far around it
    bool ring = false;   // on the edge of the area, seen from above
    Vec3 way{0, 1, 0};   // the middle of their directions,
    float spread = 180;  // and how many degrees they stray from it
    Vec2 speed{0, 0}, life{1, 1}, size{.2f, .2f}, turn{0, 0}, spin{0, 0};
    float gravity = 0, drag = 0;
    float stretch = 0;  // how long they are drawn out: seconds of their way
    bool flat = false;  // they lie on the ground
    std::vector<Colour> colours{Colour{}};
    std::vector<float> sizes{1};
    DESCRIBED
};
using EffectRef = std::shared_ptr<const std::vector<Emitter>>;
EffectRef findEffect(std::string_view name);  // throws an AuthoringError if there is none
std::vector<std::string> effectNames();

class Particles : public Visible {
public:
    std::string effect;
    bool unscaled = false;       // goes on while game time is slowed down or stands still
    bool hidesWhenOver = false;  // its object: a pool finds it free then
    // What is changed about it as authored
    float delay = 0;
    float size = 1, speed = 1, weight = 1, turn = 0;
    float share = 1;         // of its particles, where there are many: for weak devices
    Mark sign = Mark::Star;  // what stands for Mark::Own,
    Colour signTint;         // and how it is tinted

    void restart();
    void advance(float seconds);     // by hand, on top of the time that passes by itself
    void stop() { stopped = true; }  // nothing new; what is there lives on
    bool over() const;

    void onShowing() override { restart(); }
    void onLateFrame() override;
    void show(Picture& picture) const override;
    DESCRIBED

private:
    struct Particle {
        Vec3 at, way;
        float size, turn, spin, age, life;
    };
    struct Running {
        float due = 0;  // of the next round's particles, in parts of one
        bool burst = false;
        std::vector<Particle> particles;
    };
    void emit(const Emitter& emitter, Running& running, int count);
    EffectRef authored;
    std::string loaded;
    std::vector<Running> running;
    float age = 0;
    bool stopped = false;
};
