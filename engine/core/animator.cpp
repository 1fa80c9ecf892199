#include "engine/core/animator.h"

#include <algorithm>
#include <cmath>

#include "engine/base/paths.h"
#include "engine/base/xml.h"
#include "engine/core/values.h"
#include "engine/core/world.h"

// ---- Authored data ------------------------------------------------------------------------------------------------

namespace {
struct Key { float at; Vec3 value; std::string text; };
struct Track {
    enum Kind { Move, Turn, Scale, Active, Field } kind;
    std::string part, field;
    std::vector<Key> keys;

    // The two keys around a moment, and how far it is between them.
    std::pair<const Key*, const Key*> around(float at, float& part) const {
        part = 0;
        if (at <= keys.front().at) return {&keys.front(), &keys.front()};
        for (size_t i = 1; i < keys.size(); i++)
            if (at < keys[i].at) {
                part = (at - keys[i - 1].at) / (keys[i].at - keys[i - 1].at);
                part = part * part * (3 - 2 * part);
                return {&keys[i - 1], &keys[i]};
            }
        return {&keys.back(), &keys.back()};
    }
    Vec3 value(float at) const {
        float part;
        auto [a, b] = around(at, part);
        return mix(a->value, b->value, part);
    }
};
struct ClipEvent { float at; std::string call, argument; bool hasArgument; };
struct State {
    std::string name, next, choiceBy;
    float length = 1;
    bool loops = false;
    Curve speed;
    std::vector<Track> tracks;
    std::vector<ClipEvent> events;
    std::vector<std::string> choices;  // other states whose clip it shows, by the number `choiceBy`
};

std::string_view trimmed(std::string_view t) {
    while (!t.empty() && t.front() == ' ') t.remove_prefix(1);
    while (!t.empty() && t.back() == ' ') t.remove_suffix(1);
    return t;
}

Track readTrack(const XmlNode& node, std::string_view channel, std::string_view text) {
    Track track;
    track.part = node.attribute("of");
    track.kind = channel == "move" ? Track::Move : channel == "turn" ? Track::Turn : channel == "scale" ? Track::Scale
                 : channel == "active" ? Track::Active : Track::Field;
    track.field = channel;
    while (!trimmed(text).empty()) {
        size_t bar = text.find('|'), colon = text.find(':');
        std::string_view one = text.substr(0, bar);
        if (colon >= one.size()) node.fail("a key is written \"seconds: value\"");
        Key key{};
        try {
            readValue(valueType<float>(), &key.at, one.substr(0, colon));
            key.text = trimmed(one.substr(colon + 1));
            if (track.kind < Track::Active) parseValue(key.text, key.value);
        } catch (const std::invalid_argument& e) { node.fail(std::string(channel) + ": " + e.what()); }
        if (!track.keys.empty() && key.at <= track.keys.back().at) node.fail("keys must stand in the order of their times");
        track.keys.push_back(key);
        text = bar == text.npos ? std::string_view() : text.substr(bar + 1);
    }
    if (track.keys.empty()) node.fail("a track without keys");
    return track;
}

State readState(const XmlNode& node) {
    State state;
    for (auto [key, value] : node.attributes()) {
        std::string_view k = key;
        try {
            if (k == "name") state.name = value;
            else if (k == "next") state.next = value;
            else if (k == "length") readValue(valueType<float>(), &state.length, value);
            else if (k == "loops") readValue(valueType<bool>(), &state.loops, value);
            else if (k == "speed") parseValue(value, state.speed);
            else if (k == "by") state.choiceBy = value;
            else if (k == "choices") readValue(valueType<std::vector<std::string>>(), &state.choices, value);
            else node.fail("a state has no \"" + std::string(key) + "\"");
        } catch (const std::invalid_argument& e) { node.fail(std::string(key) + ": " + e.what()); }
    }
    if (state.name.empty() || state.length <= 0) node.fail("a state needs a name and a length above 0");
    for (XmlNode child : node) {
        if (std::string_view(child.name()) == "event") {
            ClipEvent event{};
            readValue(valueType<float>(), &event.at, child.attribute("at", "0"));
            event.call = child.attribute("call");
            if (size_t open = event.call.find('('); open != event.call.npos) {
                event.argument = event.call.substr(open + 1, event.call.rfind(')') - open - 1);
                event.call.resize(open);
                event.hasArgument = true;
            }
            state.events.push_back(event);
        } else if (std::string_view(child.name()) == "track") {
            for (auto [key, value] : child.attributes())
                if (std::string_view(key) != "of") state.tracks.push_back(readTrack(child, key, value));
        } else child.fail("a state holds tracks and events");
    }
    return state;
}
}

struct AnimationSet {
    std::vector<State> states;
    const State* find(std::string_view name) const {
        for (const State& s : states)
            if (s.name == name) return &s;
        return nullptr;
    }

    static std::shared_ptr<const AnimationSet> load(const std::string& name) {
        static std::map<std::string, std::shared_ptr<const AnimationSet>> loaded;
        auto& set = loaded[name];
        if (set) return set;
        auto made = std::make_shared<AnimationSet>();
        XmlDocument file = XmlDocument::load(contentPath("animations/" + name + ".xml"));
        for (XmlNode node : file.root()) {
            if (std::string_view(node.name()) == "include") {
                auto other = load(node.attribute("file"));
                made->states.insert(made->states.end(), other->states.begin(), other->states.end());
                continue;
            }
            State state = readState(node);
            if (auto* same = const_cast<State*>(made->find(state.name))) *same = state;
            else made->states.push_back(state);
        }
        for (const State& s : made->states)
            for (const std::string& other : s.choices)
                if (!made->find(other)) file.root().fail("there is no state \"" + other + "\" to choose");
        return set = made;
    }
};

// Numbers and colours glide from key to key, everything else switches.
static void animateField(Object& object, const std::string& name, const std::string& from, const std::string& to, float part) {
    for (auto& c : object.components()) {
        const Field* field = c->type().field(name);
        if (!field) continue;
        void* value = field->of(c.get());
        if (field->type == &valueType<float>()) {
            float a = 0, b = 0;
            readValue(*field->type, &a, from), readValue(*field->type, &b, to);
            *static_cast<float*>(value) = mix(a, b, part);
        } else if (field->type == &valueType<Colour>()) {
            Colour a, b;
            parseValue(from, a), parseValue(to, b);
            *static_cast<Colour*>(value) = mix(a, b, part);
        } else readValue(*field->type, value, from);
        return;
    }
}

// ---- The component ------------------------------------------------------------------------------------------------

struct Animator::Part {
    ObjectRef object;
    Vec3 place, scale;
    Quat turn;
    Vec3 fromPlace, fromScale;  // the pose that a new state takes over
    Quat fromTurn;
    Vec3 move, angles, size{1, 1, 1};           // as the state wants it now, relative to its rest
    bool moves = false, turns = false, scales = false;  // what animations have ever changed: the rest is left alone
};

DESCRIBE_TYPE(Animator, fields(animations, first, speed, unscaled, blend), calls(Play))

void Animator::load() {
    if (!set && !animations.empty()) set = AnimationSet::load(animations);
}
void Animator::onCreated() { load(); }
void Animator::onShowing() {
    load();
    if (!set || set->states.empty()) return;
    play(first.empty() ? set->states.front().name : first);
    blendLeft = 0;
}
void Animator::use(std::string_view file) {
    animations = file;
    set = nullptr;
    parts.clear();
    onShowing();
}
bool Animator::has(std::string_view state) const { return set && set->find(state); }
float Animator::length(std::string_view state) const {
    const State* s = set ? set->find(state) : nullptr;
    return s ? s->length : 0;
}
float Animator::number(const std::string& name) const {
    auto found = numbers.find(name);
    return found == numbers.end() ? 0 : found->second;
}

void Animator::play(std::string_view state, float from) {
    if (!set || !active() || !set->find(state)) return;
    current = state;
    time = from;
    blendLeft = blend;
    for (auto& [name, part] : parts)
        if (part && part->object) {
            part->fromPlace = part->object->position();
            part->fromTurn = part->object->rotation();
            part->fromScale = part->object->scale();
        }
    if (!blend) pose();
}

void Animator::advance(float seconds) {
    const State* state = set ? set->find(current) : nullptr;
    if (!state) return;
    float before = time;
    time += seconds * speed * state->speed.at(state->loops ? time - std::floor(time) : std::min(time, 1.f)) / state->length;
    blendLeft = std::max(0.f, blendLeft - seconds);
    for (const ClipEvent& event : std::vector(state->events)) {
        float at = event.at / state->length;
        if (state->loops) at += std::floor(before - at) + 1;  // its next round
        if (!(at >= before && at < time)) continue;
        for (ObjectRef o = object(); o; o = o->parent()) {
            bool found = false;
            for (auto& c : o->components())
                if (const Call* call = c->type().call(event.call)) {
                    std::shared_ptr<void> argument = call->parameter ? call->parameter->make() : nullptr;
                    if (argument && event.hasArgument) readValue(*call->parameter, argument.get(), event.argument);
                    guarded(c.get(), event.call, [&] { call->invoke(c.get(), argument.get()); });
                    found = true;
                    break;
                }
            if (found) break;
        }
        if (current != state->name) return;
    }
    if (!state->next.empty() && time >= 1) play(state->next);
    pose();
}

void Animator::pose() {
    const State* state = set ? set->find(current) : nullptr;
    if (!state) return;
    if (!state->choices.empty()) {
        int choice = std::clamp(int(number(state->choiceBy)), 0, int(state->choices.size()) - 1);
        state = set->find(state->choices[choice]);
    }
    float at = (state->loops ? time - std::floor(time) : std::min(time, 1.f)) * state->length;
    auto partOf = [&](const std::string& name) -> Part* {
        auto& part = parts[name];
        if (part && part->object) return part.get();
        ObjectRef found = name.empty() ? object() : name.find('/') == name.npos ? object()->below(name) : object()->child(name);
        if (!found) return nullptr;
        Vec3 place = found->position(), scale = found->scale();
        Quat turn = found->rotation();
        part = std::make_shared<Part>(Part{found, place, scale, turn, place, scale, turn, {}, {}});
        return part.get();
    };
    for (auto& [name, part] : parts)
        if (part) part->move = part->angles = {}, part->size = {1, 1, 1};  // what this state leaves alone goes back to rest
    for (const Track& track : state->tracks) {
        Part* part = partOf(track.part);
        if (!part) continue;
        if (track.kind == Track::Move) part->move = track.value(at), part->moves = true;
        else if (track.kind == Track::Turn) part->angles = track.value(at), part->turns = true;
        else if (track.kind == Track::Scale) part->size = track.value(at), part->scales = true;
        else {
            float between;
            auto [a, b] = track.around(at, between);
            if (track.kind == Track::Active) part->object->setActive(a->text == "true" || a->text == "1");
            else animateField(*part->object, track.field, a->text, b->text, between);
        }
    }
    float old = blend > 0 ? blendLeft / blend : 0;
    for (auto& [name, part] : parts) {
        if (!part || !part->object) continue;
        Object& o = *part->object;
        if (part->moves) o.setPosition(mix(part->place + part->move, part->fromPlace, old));
        if (part->turns) o.setRotation(slerp(part->turn * Quat::euler(part->angles), part->fromTurn, old));
        if (part->scales) o.setScale(mix(part->scale * part->size, part->fromScale, old));
    }
}

struct AnimatorSystem {
    static void run() {
        forEach<Animator>([](Animator& a) {
            if (a.active()) guarded(&a, "an animation", [&] { a.advance(a.unscaled ? Clock::unscaledDelta() : Clock::delta()); });
        });
    }
};
static const AtPhase runAnimators(Phase::Animation, AnimatorSystem::run);
