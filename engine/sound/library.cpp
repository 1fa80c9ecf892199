/*
 * Reads instruments, sounds and music from XML into scores of timed notes, and hands them out as
 * clips by name, whatever its capitals. Instruments are read before the clips that use them; a
 * sound is then placed in seconds, while music is placed in bars and turned into seconds by its
 * metre. Parsing errors get the place of their element and are collected, so that a bad element
 * costs only itself. The shared library is built at the first call of get(), and find() adds to it
 * later: spoken lines made from their name, and empty entries for names it doesn't know.
 */
#include "engine/sound/library.h"

#include <filesystem>

#include "engine/base/log.h"
#include "engine/base/math.h"
#include "engine/base/paths.h"
#include "engine/base/text.h"
#include "engine/sound/notation.h"

namespace {

// What is wrong with a text becomes an error with the place of its element.
template <class F>
auto at(XmlNode node, F&& read) {
    try {
        // Gives back what `read` returns, so it can stand around a single expression. Exceptions
        // of other kinds pass through unchanged.
        return read();
    } catch (const std::invalid_argument& e) { node.fail(e.what()); }
}

float number(XmlNode node, const char* name, float fallback) {
    auto text = node.find(name);
    return text ? at(node, [&] { return parseFloat(*text); }) : fallback;
}
float pitch(XmlNode node, const char* name, const char* fallback) {
    return at(node, [&] { return PitchReader(0, 0).read(node.attribute(name, fallback), nullptr).at(0).pitch; });
}
// "800>200" moves, "800" stays.
Glide parseGlide(const std::string& text) {
    size_t arrow = text.find('>');
    if (arrow == text.npos) return {parseFloat(text), parseFloat(text)};
    return {parseFloat(text.substr(0, arrow)), parseFloat(text.substr(arrow + 1))};
}

Tone readTone(XmlNode node, std::initializer_list<std::string_view> others = {}) {
    static const std::map<std::string_view, Tone::Wave> waves = {{"sine", Tone::Sine},
                                                                 {"triangle", Tone::Triangle},
                                                                 {"square", Tone::Square},
                                                                 {"saw", Tone::Saw},
                                                                 {"noise", Tone::Noise}};
    static const std::map<std::string_view, float Tone::*> numbers = {
        {"volume", &Tone::volume},       {"ratio", &Tone::ratio},     {"detune", &Tone::detune},
        {"attack", &Tone::attack},       {"decay", &Tone::decay},     {"sustain", &Tone::sustain},
        {"release", &Tone::release},     {"vibrato", &Tone::vibrato}, {"rate", &Tone::vibratoRate},
        {"resonance", &Tone::resonance}, {"glide", &Tone::glide}};
    static const std::map<std::string_view, Glide Tone::*> glides = {
        {"bend", &Tone::bend}, {"lowpass", &Tone::lowpass}, {"highpass", &Tone::highpass}};
    Tone tone;
    for (auto [name, value] : node.attributes()) {
        // Has to come first: a sound's tone lists "volume" here, which then sets the loudness of
        // its part. For an instrument's tone the same name reaches the table below and sets
        // Tone::volume.
        if (std::find(others.begin(), others.end(), name) != others.end()) continue;
        if (name == std::string_view("wave")) {
            auto wave = waves.find(value);
            if (wave == waves.end()) node.fail("unknown wave '" + std::string(value) + "'");
            tone.wave = wave->second;
        } else if (auto field = numbers.find(name); field != numbers.end()) {
            tone.*field->second = number(node, name, 0);
        } else if (auto glide = glides.find(name); glide != glides.end()) {
            tone.*glide->second = at(node, [&] { return parseGlide(value); });
        } else {
            node.fail("unknown attribute '" + std::string(name) + "'");
        }
    }
    // 0 at both ends means no filter, so one end alone can't be 0: "800>200" and "0" pass, "800>0"
    // doesn't.
    for (Glide g : {tone.lowpass, tone.highpass})
        if (g.from < 0 || g.to < 0 || (g.from == 0) != (g.to == 0))
            node.fail("a filter can't glide to or from nothing");
    if (tone.attack < 0 || tone.decay < 0 || tone.release < 0) node.fail("a time below 0");
    return tone;
}

// Ends a one-shot score when its last note and the room around it have died away.
void finish(Score& score) {
    for (const ScorePart& part : score.parts) {
        // Echo counts before room: a note at .5 that rings for .3 ends the score at 1.8 with echo,
        // at 1.4 with room only, and at .8 with neither. A part added after this call wouldn't be
        // counted.
        float after = part.echo > 0 ? 1 : part.room > 0 ? .6f : 0;
        for (const Note& note : part.notes)
            score.seconds = std::max(score.seconds, note.at + ringTime(*part.instrument, note.held) + after);
    }
}

// Where the beats of a piece fall.
struct Metre {
    float tempo, beats, swing;
    float seconds(float bars) const {
        // The small addition keeps a beat that rounding left just below a whole number from
        // falling into the one before. `half` is where the middle of a beat lands: at tempo 120
        // and swing .1, half a beat ends after about .3 seconds instead of .25, and the second
        // half is squeezed into the rest.
        float beat = bars * beats + 1e-4f, whole = std::floor(beat), part = beat - whole, half = .5f + swing;
        part = part < .5f ? part * half * 2 : half + (part - .5f) * (1 - half) * 2;
        return (whole + part) * 60 / tempo;
    }
    float accent(float bars) const {
        // With 4 beats, bar 2 is a first beat and gets 1, bar 2.25 is another beat and gets .9,
        // and bar 2.125 lies between beats and gets .8.
        float beat = (bars - std::floor(bars + 1e-4f)) * beats, off = std::abs(beat - std::round(beat));
        return off > .01f ? .8f : beat < .5f ? 1.f : .9f;
    }
};

struct Sections {
    // The order in which sections are played; a name may come more than once, while its chords are
    // stored once.
    std::vector<std::string> form;
    std::map<std::string, Steps> chords;
};
void writePart(ScorePart& part, XmlNode node, const Sections& sections, const Metre& metre) {
    Steps steps = readSteps(node.text());
    auto in = splitNonEmpty(node.attribute("in"), " ");
    // A misspelt section would otherwise go unnoticed, and the part would just stay silent there.
    for (auto& section : in)
        if (!sections.chords.contains(section)) throw std::invalid_argument("no chords for section '" + section + "'");
    float strum = number(node, "strum", 0);
    int from = int(pitch(node, "from", "c4")), start = 0;
    for (auto& section : sections.form) {
        const Steps& chords = sections.chords.at(section);
        bool plays = in.empty() || std::find(in.begin(), in.end(), section) != in.end();
        // The pattern is repeated until the section is full: 2 bars go into 8 four times, 3 bars
        // don't fit.
        if (plays && chords.bars % steps.bars)
            throw std::invalid_argument("its " + std::to_string(steps.bars) + " bars don't fill the " +
                                        std::to_string(chords.bars) + " of section '" + section + "'");
        for (int bar = 0; plays && bar < chords.bars; bar += steps.bars) {
            // A new reader for each round, so that each starts from the same pitch again.
            PitchReader reader(from, part.instrument->pitch);
            for (const Step& step : steps.steps) {
                // The last chord that has begun by the time of the step holds, with a little room
                // for rounding. This relies on chords in order of time and at least one of them,
                // which readMusic checks.
                const Step* current = &chords.steps.front();
                for (const Step& chord : chords.steps)
                    if (chord.at <= float(bar) + step.at + 1e-3f) current = &chord;
                Chord chord = Chord::parse(current->text);
                float bars = float(start + bar) + step.at, begin = metre.seconds(bars);
                // The length is the distance between two converted times, not a converted length,
                // because swing makes the halves of a beat unequal.
                float held = metre.seconds(bars + step.length) - begin;
                auto pitches = reader.read(step.text, &chord);
                // A strum of .02 starts the pitches of a chord at 0, .02 and .04 seconds after the
                // step.
                for (size_t i = 0; i < pitches.size(); i++)
                    part.notes.push_back({begin + strum * float(i), std::round(held * 1000) / 1000, pitches[i].pitch,
                                          pitches[i].level * metre.accent(bars)});
            }
        }
        // Also counted where the part is silent, or its later notes would come too early.
        start += chords.bars;
    }
}

}

SoundLibrary::SoundLibrary(const std::vector<XmlDocument>& files) {
    // Elements of unknown kind wait for the second pass, so they are reported once.
    for (bool readInstruments : {true, false})  // clips may use the instruments of any file
        for (const XmlDocument& file : files)
            for (XmlNode node : file.root()) {
                std::string_view kind = node.name();
                if ((kind == "instrument") != readInstruments) continue;
                guarded(node, [&] {
                    if (kind == "sound") return add(node, readSound(node), false);
                    if (kind == "music") return add(node, readMusic(node), true);
                    if (kind != "instrument") node.fail("unknown element '" + std::string(kind) + "'");
                    node.allow({"name", "note"});
                    auto made =
                        std::make_shared<Instrument>(Instrument{node.attribute("name"), pitch(node, "note", "c4"), {}});
                    for (XmlNode tone : node) made->tones.push_back(readTone(tone));
                    // Stored only after its tones were read without error, so a clip that names a
                    // broken instrument fails as well. Of two with one name the first stays.
                    if (!instruments.emplace(made->name, made).second)
                        node.fail("a second instrument '" + made->name + "'");
                });
            }
}

SoundLibrary& SoundLibrary::get() {
    static SoundLibrary library = [] {
        std::vector<std::string> names;
        std::error_code missing;
        // With the error code, a missing folder gives an empty library instead of an exception.
        for (auto& file : std::filesystem::directory_iterator(contentPath("sounds"), missing))
            if (file.path().extension() == ".xml") names.push_back(file.path());
        // The folder lists its files in no fixed order, and the order decides which of two clips
        // with one name is kept.
        std::sort(names.begin(), names.end());
        std::vector<XmlDocument> files;
        for (auto& name : names) {
            try {
                files.push_back(XmlDocument::load(name));
            } catch (const AuthoringError& e) { logError(e.what()); }
        }
        SoundLibrary library(files);
        for (auto& error : library.errors) logError(error);
        return library;
    }();
    return library;
}

template <class F>
void SoundLibrary::guarded(XmlNode node, F&& read) {
    try {
        at(node, read);
    } catch (const AuthoringError& e) { errors.push_back(e.what()); }
}

void SoundLibrary::add(XmlNode node, Score score, bool music) {
    auto clip = std::make_shared<ClipData>();
    clip->name = node.attribute("name");
    clip->score = std::move(score);
    clip->music = music;
    if (clip->name.empty()) node.fail("a clip without a name");
    // The key is in lower case, so "Coin" and "coin" clash; the clip itself keeps its spelling.
    if (!byName.emplace(lowerCase(clip->name), clip).second) node.fail("a second clip '" + clip->name + "'");
}

std::shared_ptr<const Instrument> SoundLibrary::instrument(XmlNode user) const {
    auto found = instruments.find(user.attribute("instrument"));
    if (found == instruments.end()) user.fail("unknown instrument '" + std::string(user.attribute("instrument")) + "'");
    return found->second;
}

Score SoundLibrary::readSound(XmlNode node) const {
    node.allow({"name", "volume", "room", "echo"});
    Score score;
    score.volume = number(node, "volume", 1);
    for (XmlNode child : node) {
        ScorePart part;
        float start = number(child, "at", 0);
        if (child.name() == std::string_view("tone")) {
            // A tone gets an instrument of its own that no other element can name. The attributes
            // listed here belong to the note or the part and are read further down.
            Instrument one{"", 0, {readTone(child, {"at", "for", "note", "volume", "pan"})}};
            std::string note = child.attribute("note", "c4");
            size_t arrow = note.find('>');
            auto pitchOf = [&](const std::string& text) {
                return at(child, [&] { return PitchReader(0, 0).read(text, nullptr).at(0).pitch; });
            };
            float from = pitchOf(note.substr(0, arrow));
            // The bend is relative to the note, so it starts at 0 and ends at the difference of
            // the two pitches. It replaces a "bend" attribute.
            if (arrow != note.npos) one.tones[0].bend = {0, pitchOf(note.substr(arrow + 1)) - from};
            part.notes.push_back({start, number(child, "for", .1f), from});
            part.instrument = std::make_shared<Instrument>(std::move(one));
        } else if (child.name() == std::string_view("notes")) {
            child.allow({"instrument", "at", "step", "volume", "pan"});
            part.instrument = instrument(child);
            at(child, [&] {
                Steps steps = readSteps(child.text());
                // Steps are placed in bars, while "step" is the seconds of one step in the first
                // bar: .1 with 8 steps makes a bar of .8 seconds, and a step at bar 1.5 starts
                // after 1.2.
                float bar = number(child, "step", .1f) * float(steps.inFirstBar);
                PitchReader reader(0, part.instrument->pitch);
                for (const Step& step : steps.steps)
                    for (Pitch p : reader.read(step.text, nullptr))
                        part.notes.push_back({start + step.at * bar, step.length * bar, p.pitch, p.level});
            });
        } else {
            child.fail("unknown element '" + std::string(child.name()) + "'");
        }
        part.volume = number(child, "volume", 1);
        part.pan = clamp(number(child, "pan", 0), -1, 1);
        // Room and echo come from the sound and are the same for all its parts; in music each part
        // has its own.
        part.room = number(node, "room", 0);
        part.echo = number(node, "echo", 0);
        score.parts.push_back(std::move(part));
    }
    if (score.parts.empty()) node.fail("a sound without tones");
    finish(score);
    return score;
}

Score SoundLibrary::readMusic(XmlNode node) const {
    node.allow({"name", "tempo", "beats", "swing", "form", "volume"});
    Metre metre{number(node, "tempo", 100), number(node, "beats", 4), number(node, "swing", 0)};
    if (metre.tempo < 20 || metre.beats < 1) node.fail("no such tempo or metre");
    Sections sections{splitNonEmpty(node.attribute("form", "A"), " "), {}};
    // Chords are gathered before the parts are read, so they may stand below them in the file.
    for (XmlNode child : node)
        if (child.name() == std::string_view("chords"))
            at(child, [&] {
                Steps chords = readSteps(child.text());
                if (chords.steps.empty()) throw std::invalid_argument("no chords");
                // The result is dropped: parsing here puts the error at the chords, not at a part
                // that plays them.
                for (const Step& step : chords.steps) Chord::parse(step.text);
                for (auto& section : splitNonEmpty(child.attribute("in", "A"), " ")) sections.chords[section] = chords;
            });
    int bars = 0;
    for (auto& section : sections.form) {
        if (!sections.chords.contains(section)) node.fail("no chords for section '" + section + "'");
        bars += sections.chords[section].bars;
    }
    Score score;
    score.loops = true;
    // The exact length of the form, without the time for dying away that finish() adds, so that
    // the loop stays in time. 16 bars of 4 beats at tempo 100 take 38.4 seconds.
    score.seconds = metre.seconds(float(bars));
    // Three quarters of a beat: .45 seconds at tempo 100.
    score.echoTime = 45 / metre.tempo;
    score.volume = number(node, "volume", 1);
    for (XmlNode child : node) {
        if (child.name() == std::string_view("chords")) continue;
        if (child.name() != std::string_view("part")) child.fail("unknown element '" + std::string(child.name()) + "'");
        child.allow({"instrument", "in", "from", "volume", "pan", "room", "echo", "strum"});
        ScorePart part{instrument(child),           {},
                       number(child, "volume", 1),  clamp(number(child, "pan", 0), -1, 1),
                       number(child, "room", .25f), number(child, "echo", 0)};
        at(child, [&] { writePart(part, child, sections, metre); });
        score.parts.push_back(std::move(part));
    }
    return score;
}

std::shared_ptr<const ClipData> SoundLibrary::find(std::string_view name) {
    std::string key = lowerCase(name);
    // This may be an empty pointer, stored when the name was first asked for in vain, so callers
    // have to check the result.
    if (auto found = byName.find(key); found != byName.end()) return found->second;
    std::shared_ptr<ClipData> voice;
    if (key.starts_with("voice:")) {
        voice = std::make_shared<ClipData>();
        voice->name = name;
        voice->score = makeVoice(key);
    } else {
        logWarning("no sound clip '" + std::string(name) + "'");
    }
    return byName[key] = voice;  // a missing one is told once
}

std::vector<std::shared_ptr<const ClipData>> SoundLibrary::clips() const {
    std::vector<std::shared_ptr<const ClipData>> all;
    for (auto& [name, clip] : byName)
        if (clip) all.push_back(clip);
    return all;
}

// A short line in a robot's own language: the name decides who speaks, how high, and the melody of the words.
Score SoundLibrary::makeVoice(std::string_view name) const {
    uint32_t seed = 2166136261u;
    // The seed comes from the name alone, so a line sounds the same each time as long as the voice
    // instruments stay the same.
    for (char c : name) seed = (seed ^ uint8_t(c)) * 16777619u;
    auto draw = [&](int count) {
        // Gives 0 to count - 1 and moves the seed on. The order of the draws is thus part of the
        // result: one more in between changes what follows for every name.
        seed ^= seed << 13, seed ^= seed >> 17, seed ^= seed << 5;
        return int(seed % uint32_t(count));
    };
    std::vector<std::shared_ptr<const Instrument>> speakers;
    for (auto& [id, instrument] : instruments)
        if (id.starts_with("voice")) speakers.push_back(instrument);
    Score score;
    score.volume = .9f;
    // Without a voice instrument the score has no parts; draw(0) would divide by 0.
    if (speakers.empty()) return score;
    constexpr int steps[] = {0, 0, 2, 4, 7, 9, -3, -5};
    ScorePart part;
    part.instrument = speakers[draw(int(speakers.size()))];
    part.room = .15f;
    float at = 0, pitch = float(50 + draw(15)), pace = .085f + .01f * float(draw(6));
    // 4 to 7 syllables, with a longer gap after the second, third or fourth, as `i` counts from 0.
    int syllables = 4 + draw(4), pauseAfter = 1 + draw(3);
    for (int i = 0; i < syllables; i++) {
        // The last syllable is drawn out. Of the others, about one in three is half as long again,
        // since draw(3) gives 0 that often.
        float held = i + 1 == syllables ? pace * 2.2f : pace * (draw(3) ? 1 : 1.5f);
        part.notes.push_back({at, held, pitch + float(steps[draw(8)]), i ? .9f : 1});
        at += held + (i == pauseAfter ? pace * .8f : .012f);
    }
    score.parts.push_back(std::move(part));
    finish(score);
    return score;
}
