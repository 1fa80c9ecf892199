/*
 * Plays the states of an AnimationSet over the objects below an Animator. play() chooses a clip,
 * notes the present pose and binds tracks to parts; then the system at the bottom calls advance()
 * on active animators, which moves the time, calls events, goes on to a next state and poses the
 * parts. time counts rounds of the clip, 1 being a full pass, while keys and events stand in
 * seconds. bound runs parallel to the clip's tracks and must be rebuilt with it. Events and
 * switched objects may call play() themselves, so the loops compare clip afterwards.
 */
#include "engine/core/animator.h"

#include <algorithm>
#include <cmath>

#include "engine/base/random.h"
#include "engine/core/animation_set.h"
#include "engine/core/values.h"
#include "engine/core/world.h"

DESCRIBE_TYPE(Animator, fields(animations, first, hold, speed, unscaled, blend), calls(Play))

struct Animator::Part {
    ObjectRef object;
    Vec3 fromPlace, fromScale;  // the pose that a new state takes over
    Quat fromTurn;
    Vec3 move, angles, size{1, 1, 1};                   // as the state wants it now, relative to its rest
    bool moves = false, turns = false, scales = false;  // what animations have ever changed: the rest is left alone
};

// ---- States and their clips ---------------------------------------------------------------------------------------

void Animator::load() {
    if (set || animations.empty()) return;
    set = AnimationSet::load(animations);
    // Shifts only the pose of looping clips; time, and with it the events, runs without it.
    phase = set->scatter ? Random::forPictures() : 0;
}
void Animator::onCreated() { load(); }
// Loads here too, as the file may have been named after creation. play() sets blendLeft, so it is
// cleared afterwards and the first pose shows unblended.
void Animator::onShowing() {
    load();
    if (!set || set->states.empty()) return;
    play(first.empty() ? set->states.front().name : first);
    blendLeft = 0;
}

// Parts go back to rest first, as the new set may never touch them and only their records tell
// what was changed. bound points into parts, so both are emptied together.
void Animator::use(std::string_view file) {
    for (auto& [name, part] : parts) {
        if (!part || !part->object) continue;
        const Object::Rest& rest = *part->object->rest();
        if (part->moves) part->object->setPosition(rest.place);
        if (part->turns) part->object->setRotation(rest.turn);
        if (part->scales) part->object->setScale(rest.scale);
    }
    animations = file;
    set = nullptr;
    clip = nullptr;
    parts.clear();
    bound.clear();
    onShowing();
}

bool Animator::has(std::string_view state) const {
    const Move* move = moveOf(state);
    return set && set->find(move ? std::string_view(move->clip) : state);
}

const Animator::Move* Animator::moveOf(std::string_view state) const {
    auto found = moves.find(state);
    return found == moves.end() ? nullptr : &found->second;
}

std::string_view Animator::held() const {
    if (!hold.empty()) return hold;
    for (const Component* c : object()->rawComponents())
        if (auto grip = c->grip(); !grip.empty()) return grip;
    return {};
}

// "Walk" held as "pole" looks for "Walk-pole", then "Walk", then the missing state. play() asks
// once, so a number or grip that changes later shows only when a state is played again.
const AnimationState* Animator::clipOf(std::string_view state) const {
    if (!set) return nullptr;
    const Move* move = moveOf(state);
    std::string_view name = move ? std::string_view(move->clip) : state;
    std::string_view grip = held();
    const AnimationState* found = grip.empty() ? nullptr : set->find(std::string(name) + "-" + std::string(grip));
    if (!found) found = set->find(name);
    if (!found && !set->missing.empty()) found = set->find(set->missing);
    if (!found || found->choices.empty()) return found;
    // With 3 choices 1.7 takes the second, 5 the last, and a number never set counts as 0.
    int choice = std::clamp(int(number(found->choiceBy)), 0, int(found->choices.size()) - 1);
    return set->find(found->choices[choice]);
}

float Animator::length(std::string_view state) const {
    const AnimationState* shown = clipOf(state);
    const Move* move = moveOf(state);
    // A clip of .3 at tempo 1.5 gives .2. The animator's speed and the state's curve don't count.
    return shown ? shown->length / (move ? move->tempo : 1) : 0;
}
float Animator::number(const std::string& name) const {
    auto found = numbers.find(name);
    return found == numbers.end() ? 0 : found->second;
}

// ---- Playing ------------------------------------------------------------------------------------------------------

void Animator::play(std::string_view state, float from) {
    if (!set || !active()) return;
    const AnimationState* next = clipOf(state);
    if (!next) return;
    const Move* move = moveOf(state);
    clip = next;
    tempo = move ? move->tempo : 1;
    mirrored = move && move->mirrored;
    current = state;
    time = from;
    blendLeft = blend;
    // Includes parts that the new clip leaves alone, since they glide back to rest. Parts met for
    // the first time get their pose in bind().
    for (auto& [name, part] : parts)
        if (part && part->object) {
            part->fromPlace = part->object->position();
            part->fromTurn = part->object->rotation();
            part->fromScale = part->object->scale();
        }
    bind();
    if (!blend) pose();
}

// The other hand of "handR" is "handL".
static std::string otherSide(std::string name) {
    if (name.ends_with('R')) name.back() = 'L';
    else if (name.ends_with('L')) name.back() = 'R';
    return name;
}

// Makes one entry per track, null where no object is found, so that indices match clip->tracks.
// Known parts are kept, for they remember what was ever changed.
void Animator::bind() {
    bound.clear();
    for (const AnimationTrack& track : clip->tracks) {
        std::string name = mirrored ? otherSide(track.part) : track.part;
        auto& part = parts[name];
        if (!part || !part->object) {
            ObjectRef found = name.empty()                  ? object()
                              : name.find('/') == name.npos ? object()->below(name)
                                                            : object()->child(name);
            // Only if it has none: an object met again may be in the middle of a motion, which
            // must not become its rest.
            if (found && !found->rest()) found->setRest({found->position(), found->rotation(), found->scale()});
            part =
                found
                    ? std::make_shared<Part>(Part{found, found->position(), found->scale(), found->rotation(), {}, {}})
                    : nullptr;
        }
        bound.push_back(part.get());
    }
}

void Animator::advance(float seconds) {
    if (!clip) return;
    float before = time, round = std::floor(time);
    // With all factors at 1, half a second in a clip of 2 seconds adds .25.
    time += seconds * speed * tempo * clip->speed.at(clip->loops ? time - round : std::min(time, 1.f)) / clip->length;
    blendLeft = std::max(0.f, blendLeft - seconds);
    const AnimationState* playing = clip;
    for (size_t i = 0; i < playing->events.size(); i++) {
        float at = playing->events[i].at / playing->length;
        // With before at 2.3 an event at .1 gives ceil(2.2) = 3, and so 3.1.
        if (playing->loops) at += std::max(0.f, std::ceil(before - at));  // its next round
        for (; at < time; at++) {                                         // a long frame may hold several
            // The stretch includes before but not time, so an event on the border between two
            // frames is called once.
            if (at >= before) tell(playing->events[i]);
            // A time behind the event means that the same clip was started over.
            if (clip != playing || time < at) return;  // it has started something else
            if (!playing->loops) break;
        }
    }
    // The next state is that of the state asked for, even when a grip or move shows another clip.
    // Time beyond 1 isn't carried over.
    if (time >= 1)
        if (const AnimationState* state = set->find(current); state && !state->next.empty())
            play(std::string(state->next));
    pose();
}

// The nearest object upward that can do it is called.
void Animator::tell(const ClipEvent& event) {
    for (ObjectRef o = object(); o; o = o->parent())
        for (auto& c : o->components())
            if (const Call* call = c->type().call(event.call)) {
                std::shared_ptr<void> argument = call->parameter ? call->parameter->make() : nullptr;
                // An event without brackets passes the value as make() left it.
                if (argument && event.hasArgument) readValue(*call->parameter, argument.get(), event.argument);
                guarded(c.get(), event.call, [&] { call->invoke(c.get(), argument.get()); });
                return;
            }
}

// Numbers and colours glide from key to key, everything else switches.
static void animateField(Object& object, const std::string& name, const std::string& from, const std::string& to,
                         float part) {
    // Only the first component with such a field is written.
    for (auto& c : object.components()) {
        const Field* field = c->type().field(name);
        if (!field) continue;
        void* value = field->of(c.get());
        if (field->type == &valueType<float>()) {
            float a = 0, b = 0;
            readValue(*field->type, &a, from);
            readValue(*field->type, &b, to);
            *static_cast<float*>(value) = mix(a, b, part);
        } else if (field->type == &valueType<Colour>()) {
            Colour a, b;
            parseValue(from, a);
            parseValue(to, b);
            *static_cast<Colour*>(value) = mix(a, b, part);
        } else readValue(*field->type, value, from);
        return;
    }
}

void Animator::pose() {
    if (!clip) return;
    // An object destroyed since bind() is looked up by name again. Tracks that found nothing don't
    // cause a new search.
    if (std::any_of(bound.begin(), bound.end(), [](Part* part) { return part && !part->object; })) bind();
    const AnimationState* playing = clip;
    float shown = clip->loops ? time + phase : std::min(time, 1.f);
    float at = (clip->loops ? shown - std::floor(shown) : shown) * clip->length;
    for (auto& [name, part] : parts)
        if (part)
            part->move = part->angles = {}, part->size = {1, 1, 1};  // what this state leaves alone goes back to rest
    for (size_t i = 0; i < bound.size(); i++) {
        const AnimationTrack& track = clip->tracks[i];
        Part* part = bound[i];
        if (!part) continue;
        // These take no part in the blend, and a later state without such a track leaves them as
        // they are.
        if (track.kind == AnimationTrack::Active || track.kind == AnimationTrack::Field) {
            float between;
            auto [a, b] = track.around(at, between);
            if (track.kind == AnimationTrack::Active) part->object->setActive(a->text == "true" || a->text == "1");
            else animateField(*part->object, track.field, a->text, b->text, between);
            if (clip != playing) return;  // what it has shown or hidden has started something else
            continue;
        }
        Vec3 value = track.value(at);
        // bind() swapped the parts, this turns the values: -40 10 5 written for armR reaches armL
        // as -40 -10 -5.
        if (mirrored) value = ::mirrored(track.kind, value);
        if (track.kind == AnimationTrack::Move) {
            part->move = value;
            part->moves = true;
        } else if (track.kind == AnimationTrack::Turn) {
            part->angles = value;
            part->turns = true;
        } else {
            part->size = value;
            part->scales = true;
        }
    }
    // The share of the old pose: with blend .2 and .15 left it is .75.
    float old = blend > 0 ? blendLeft / blend : 0;
    // Goes over all known parts, so one that an earlier state moved returns to rest.
    for (auto& [name, part] : parts) {
        if (!part || !part->object) continue;
        Object& o = *part->object;
        const Object::Rest& rest = *o.rest();
        if (part->moves) o.setPosition(mix(rest.place + part->move * rest.unit, part->fromPlace, old));
        if (part->turns) o.setRotation(slerp(rest.turn * Quat::euler(part->angles), part->fromTurn, old));
        if (part->scales) o.setScale(mix(rest.scale * part->size, part->fromScale, old));
    }
}

struct AnimatorSystem {
    static void run() {
        forEach<Animator>([](Animator& a) {
            if (a.active())
                guarded(&a, "an animation", [&] { a.advance(a.unscaled ? Clock::unscaledDelta() : Clock::delta()); });
        });
    }
};
static const AtPhase runAnimators(Phase::Animation, AnimatorSystem::run);
