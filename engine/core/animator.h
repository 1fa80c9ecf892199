#pragma once
// Plays named states over the objects below it. States and their clips are authored, for figures and widgets alike:
//
//     <animations missing="Idle">
//       <state name="Idle" length="2" loops="true">
//         <track of="body" move="0: 0 0 0 | 1: 0 .03 0 | 2: 0 0 0"/>
//         <track both="arm" turn="0: 0 0 0 | 1: -6 0 5 | 2: 0 0 0"/>
//         <track of="Icon" alpha="0: 0 | .5: 1" sprite="0: star"/>
//       </state>
//       <state name="Hit" length=".3" next="Idle" speed="0:1 1:.5"><event at=".1" call="Strike(2)"/></state>
//       <grip name="pole" under="Idle"><hold of="armR" turn="-40 0 0" keep=".2"/></grip>
//     </animations>
//
// move, turn and scale are relative to where a part rests; active switches it; anything else is a field of one of the
// part's components. Keys stand at seconds; `both` is the right side as written and the left one mirrored. A grip is
// how a weapon is held: in the named states its parts are turned like that, and keep some of their motion. A state that
// isn't there shows the clip of the `missing` one. The files lie in content/animations.
#include <map>
#include <memory>

#include "engine/core/component.h"
#include "engine/core/curve.h"

struct AnimationSet;
struct AnimationState;

class Animator : public Component {
public:
    std::string animations;  // the file
    std::string first;       // the state it starts each time it is shown; empty: the file's first one
    std::string hold;        // how it holds its weapon, if not as its figure says
    float speed = 1;         // 0 holds the pose
    bool unscaled = false;
    float blend = 0;  // seconds in which a new state takes over the last pose

    // Harmless on a hidden or switched-off animator, and for a state that doesn't exist.
    void play(std::string_view state, float fromNormalized = 0);
    void Play(std::string state) { play(state); }         // for authored events
    bool has(std::string_view state) const;               // authored, whatever stands in for missing ones
    const std::string& state() const { return current; }  // right at once after play()
    // 0 to 1 and on: a looping state counts its rounds, a finished one goes on growing.
    float normalizedTime() const { return time; }
    bool plays(std::string_view state) const { return current == state; }
    float length(std::string_view state) const;  // seconds, 0 if absent
    void setNumber(const std::string& name, float value) { numbers[name] = value; }
    float number(const std::string& name) const;
    void use(std::string_view animationFile);  // another set, starting its first state

    // From now on a state shows the clip of another one, faster or slower, or with its sides changed. It keeps its
    // name.
    struct Move {
        std::string clip;
        float tempo = 1;
        bool mirrored = false;
    };
    void setMove(const std::string& state, Move move) { moves[state] = std::move(move); }

    void onShowing() override;
    void onCreated() override;
    DESCRIBED

private:
    friend struct AnimatorSystem;
    struct Part;  // an object that is moved
    void load();
    std::string_view held() const;
    const Move* moveOf(std::string_view state) const;
    const AnimationState* clipOf(std::string_view state) const;
    void bind();
    void advance(float seconds);
    void tell(const struct ClipEvent& event);
    void pose();

    std::shared_ptr<const AnimationSet> set;
    std::string current;
    const AnimationState* clip = nullptr;  // what the current state shows
    float tempo = 1;
    bool mirrored = false;
    float time = 0, phase = 0;
    std::map<std::string, float> numbers;
    std::map<std::string, Move, std::less<>> moves;
    std::map<std::string, std::shared_ptr<Part>> parts;
    std::vector<Part*> bound;  // the part of each of the clip's tracks; none if it isn't there
    float blendLeft = 0;
};
