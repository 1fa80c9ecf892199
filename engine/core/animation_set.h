#pragma once
// The states that an animator plays, as authored in content/animations. How they are written stands in animator.h.
#include <memory>
#include <string>
#include <string_view>
#include <vector>

#include "engine/core/curve.h"

struct AnimationTrack {
    enum Kind { Move, Turn, Scale, Active, Field } kind;
    std::string part, field;
    struct Key {
        float at;
        Vec3 value;
        std::string text;
    };
    std::vector<Key> keys;

    // The two keys around a moment, and how far it is between them.
    std::pair<const Key*, const Key*> around(float at, float& part) const;
    Vec3 value(float at) const;
};

Vec3 mirrored(AnimationTrack::Kind kind, Vec3 value);  // as the other side of the body does it

struct ClipEvent {
    float at;  // seconds
    std::string call, argument;
    bool hasArgument;
};

struct AnimationState {
    std::string name, next, choiceBy;
    float length = 1;
    bool loops = false;
    Curve speed;
    std::vector<AnimationTrack> tracks;
    std::vector<ClipEvent> events;
    std::vector<std::string> choices;  // other states whose clip it shows, by the number `choiceBy`
};

struct AnimationSet {
    std::vector<AnimationState> states;
    std::string missing;   // the state whose clip stands in for those that aren't there
    bool scatter = false;  // who stands or walks side by side isn't in step

    const AnimationState* find(std::string_view name) const;
    static std::shared_ptr<const AnimationSet> load(const std::string& name);  // read once
    static void add(const std::string& name, std::string text);                // one that isn't in content/animations
};
