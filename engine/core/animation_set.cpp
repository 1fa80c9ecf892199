/*
 * Reads animation XML into AnimationSets and samples their tracks. load() and add() hand a
 * document to read(), which walks the root's children in order: an include merges another set, a
 * grip derives states from those read before it, and anything else is a state of its own. A
 * finished set is cached by name in loaded() and handed out as const. The checks made on the way,
 * such as rising key times, lengths above 0 and existing choices, are what playing relies on when
 * it divides and dereferences.
 */
#include "engine/core/animation_set.h"

#include <algorithm>
#include <map>

#include "engine/base/paths.h"
#include "engine/base/xml.h"
#include "engine/core/values.h"

// Needs at least one key, and times that rise strictly, or it would divide by zero; readTrack
// refuses anything else. Outside the keys both pointers name the same key and part is 0.
std::pair<const AnimationTrack::Key*, const AnimationTrack::Key*> AnimationTrack::around(float at, float& part) const {
    part = 0;
    if (at <= keys.front().at) return {&keys.front(), &keys.front()};
    for (size_t i = 1; i < keys.size(); i++)
        if (at < keys[i].at) {
            part = (at - keys[i - 1].at) / (keys[i].at - keys[i - 1].at);
            // Eases out of one key and into the next: keys at 0 and 2 asked at .5 give .25, which
            // becomes .0625 * 2.5 = .156.
            part = part * part * (3 - 2 * part);
            return {&keys[i - 1], &keys[i]};
        }
    return {&keys.back(), &keys.back()};
}

Vec3 AnimationTrack::value(float at) const {
    float part;
    auto [a, b] = around(at, part);
    return mix(a->value, b->value, part);
}

// Mirrors across the plane x = 0, so a turn keeps its angle about x and reverses the other two.
// Sizes have no side.
Vec3 mirrored(AnimationTrack::Kind kind, Vec3 v) {
    if (kind == AnimationTrack::Move) return {-v.x, v.y, v.z};
    return kind == AnimationTrack::Turn ? Vec3{v.x, -v.y, -v.z} : v;
}

namespace {
std::string_view trimmed(std::string_view t) {
    while (!t.empty() && t.front() == ' ') t.remove_prefix(1);
    while (!t.empty() && t.back() == ' ') t.remove_suffix(1);
    return t;
}

AnimationTrack::Kind kindOf(std::string_view channel) {
    if (channel == "move") return AnimationTrack::Move;
    if (channel == "turn") return AnimationTrack::Turn;
    if (channel == "scale") return AnimationTrack::Scale;
    return channel == "active" ? AnimationTrack::Active : AnimationTrack::Field;
}

AnimationTrack readTrack(const XmlNode& node, std::string_view channel, std::string_view text) {
    AnimationTrack track;
    track.kind = kindOf(channel);
    track.field = channel;
    while (!trimmed(text).empty()) {
        size_t bar = text.find('|'), colon = text.find(':');
        std::string_view one = text.substr(0, bar);
        // Without a colon find gives npos, and a colon of a later key lies beyond this piece; the
        // one comparison catches both.
        if (colon >= one.size()) node.fail("a key is written \"seconds: value\"");
        AnimationTrack::Key key{};
        try {
            readValue(valueType<float>(), &key.at, one.substr(0, colon));
            key.text = trimmed(one.substr(colon + 1));
            // Relies on the order of the enum: Move, Turn and Scale stand before Active. A field's
            // type isn't known until an object is at hand, so its text is kept and parsed when
            // played.
            if (track.kind < AnimationTrack::Active) parseValue(key.text, key.value);
        } catch (const std::invalid_argument& e) { node.fail(std::string(channel) + ": " + e.what()); }
        if (!track.keys.empty() && key.at <= track.keys.back().at)
            node.fail("keys must stand in the order of their times");
        track.keys.push_back(key);
        text = bar == text.npos ? std::string_view() : text.substr(bar + 1);
    }
    if (track.keys.empty()) node.fail("a track without keys");
    return track;
}

// both="arm" is the right arm as written and the left one mirrored.
void readTracks(const XmlNode& node, std::vector<AnimationTrack>& into) {
    auto pair = node.find("both");
    for (auto [key, value] : node.attributes()) {
        std::string_view channel = key;
        if (channel == "of" || channel == "both") continue;
        AnimationTrack track = readTrack(node, channel, value);
        track.part = pair ? *pair + "R" : node.attribute("of");
        into.push_back(track);
        if (!pair) continue;
        // "armR" becomes "armL". Only the value is mirrored; the text of a field goes to both
        // sides unchanged.
        track.part.back() = 'L';
        for (auto& one : track.keys) one.value = mirrored(track.kind, one.value);
        into.push_back(track);
    }
}

AnimationState readState(const XmlNode& node) {
    AnimationState state;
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
            // "Strike(2)" has its bracket at 6, so one character is taken from 7 and "Strike"
            // remains. The argument must be cut out before resize drops it.
            if (size_t open = event.call.find('('); open != event.call.npos) {
                event.argument = event.call.substr(open + 1, event.call.rfind(')') - open - 1);
                event.call.resize(open);
                event.hasArgument = true;
            }
            state.events.push_back(event);
        } else if (std::string_view(child.name()) == "track") {
            readTracks(child, state.tracks);
        } else child.fail("a state holds tracks and events");
    }
    return state;
}

// How a weapon is held: <grip name="pole" under="Idle Walk"> gives the set the states "Idle-pole" and "Walk-pole",
// which are like the plain ones, but for the turns written here.
struct Hold {
    std::string part;
    Vec3 turn;
    float keep;  // how much of the plain state's motion is left
};

std::vector<Hold> readHolds(const XmlNode& grip) {
    std::vector<Hold> all;
    for (XmlNode node : grip) {
        if (std::string_view(node.name()) != "hold") node.fail("a grip is made of <hold>");
        Hold hold{};
        try {
            parseValue(node.attribute("turn"), hold.turn);
            readValue(valueType<float>(), &hold.keep, node.attribute("keep", "0"));
        } catch (const std::invalid_argument& e) { node.fail(e.what()); }
        auto pair = node.find("both");
        hold.part = pair ? *pair + "R" : node.attribute("of");
        all.push_back(hold);
        if (!pair) continue;
        hold.part.back() = 'L';
        hold.turn = mirrored(AnimationTrack::Turn, hold.turn);
        all.push_back(hold);
    }
    return all;
}

void apply(const Hold& hold, AnimationState& state) {
    for (AnimationTrack& track : state.tracks) {
        if (track.part != hold.part || track.kind != AnimationTrack::Turn) continue;
        for (auto& key : track.keys) key.value = key.value * hold.keep + hold.turn;
        return;
    }
    state.tracks.push_back({AnimationTrack::Turn, hold.part, "turn", {{0, hold.turn, ""}}});
}

// Finds only states that stand before the grip, in this file or an include, and copies them as
// they are then.
void readGrip(const XmlNode& node, AnimationSet& set) {
    std::string name = node.attribute("name"), under = node.attribute("under");
    auto holds = readHolds(node);
    for (size_t at = 0; at < under.size();) {
        // The last name ends at size(). Two spaces in a row ask for a state without a name, which
        // readState never makes, so that fails.
        size_t end = std::min(under.find(' ', at), under.size());
        const AnimationState* plain = set.find(under.substr(at, end - at));
        if (!plain) node.fail("there is no state \"" + under.substr(at, end - at) + "\" to hold it in");
        // Copied before push_back, which may move the states that plain points into.
        AnimationState state = *plain;
        state.name += "-" + name;
        for (const Hold& hold : holds) apply(hold, state);
        set.states.push_back(std::move(state));
        at = end + 1;
    }
}

// An arm that points upward takes its shoulder along, `reach` far, or its hand would stay before the face.
void raiseShoulders(AnimationState& state, float reach) {
    std::vector<AnimationTrack> raised;
    for (const AnimationTrack& turn : state.tracks) {
        if (turn.kind != AnimationTrack::Turn || !turn.part.starts_with("arm")) continue;
        AnimationTrack move{AnimationTrack::Move, turn.part, "move", turn.keys};
        for (auto& key : move.keys) {
            const Vec3 way = Quat::euler(key.value) * -Vec3::up();  // it hangs down at rest
            // Hanging or level, way.y is at most 0 and nothing moves. Straight up it is 1, for the
            // full reach; at .5 the shoulder goes half as far, along the arm.
            key.value = way * (reach * std::max(0.f, way.y));
        }
        raised.push_back(std::move(move));
    }
    // Added after the loop, which growing the vector would invalidate. In Animator::pose the last
    // move of a part wins, so these replace an authored one.
    state.tracks.insert(state.tracks.end(), raised.begin(), raised.end());
}

// A state of the same name is replaced where it stands, so a file can override an include and the
// first state stays first.
void put(AnimationSet& set, const AnimationState& state) {
    for (AnimationState& old : set.states)
        if (old.name == state.name) return void(old = state);
    set.states.push_back(state);
}
}

const AnimationState* AnimationSet::find(std::string_view name) const {
    for (const AnimationState& s : states)
        if (s.name == name) return &s;
    return nullptr;
}

static std::map<std::string, std::shared_ptr<const AnimationSet>>& loaded() {
    static std::map<std::string, std::shared_ptr<const AnimationSet>> all;
    return all;
}

static std::shared_ptr<const AnimationSet> read(const XmlDocument& file) {
    auto made = std::make_shared<AnimationSet>();
    // For the states written in this file; included ones already had the reach of their own.
    float reach = 0;
    if (auto authored = file.root().find("reach")) readValue(valueType<float>(), &reach, *authored);
    for (XmlNode node : file.root()) {
        std::string_view kind = node.name();
        if (kind == "include") {
            auto other = AnimationSet::load(node.attribute("file"));
            for (const AnimationState& state : other->states) put(*made, state);
            // The first include that names a missing state wins. This root's own attributes are
            // read after the loop and override what includes brought.
            if (made->missing.empty()) made->missing = other->missing;
            made->scatter |= other->scatter;
        } else if (kind == "grip") readGrip(node, *made);
        else {
            AnimationState state = readState(node);
            if (reach) raiseShoulders(state, reach);
            put(*made, state);
        }
    }
    if (auto missing = file.root().find("missing")) made->missing = *missing;
    if (auto scatter = file.root().find("scatter")) readValue(valueType<bool>(), &made->scatter, *scatter);
    if (!made->missing.empty() && !made->find(made->missing))
        file.root().fail("there is no state \"" + made->missing + "\"");
    // Animator::clipOf returns the chosen state without another fallback, so each must exist.
    for (const AnimationState& s : made->states)
        for (const std::string& other : s.choices)
            if (!made->find(other)) file.root().fail("there is no state \"" + other + "\" to choose");
    return made;
}

std::shared_ptr<const AnimationSet> AnimationSet::load(const std::string& name) {
    // The reference stays valid while read() loads includes, because inserting into a std::map
    // doesn't move other entries. If read() throws, the entry stays empty and the next load tries
    // again.
    auto& set = loaded()[name];
    if (!set) set = read(XmlDocument::load(contentPath("animations/" + name + ".xml")));
    return set;
}
void AnimationSet::add(const std::string& name, std::string text) {
    // Replaces an earlier set of that name, though holders of the old pointer keep the old one. A
    // later load finds this set and reads no file.
    loaded()[name] = read(XmlDocument::parse(std::move(text), name));
}
