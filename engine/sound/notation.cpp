/*
 * Turns text into steps, chords and pitches. readSteps cuts bars into timed steps whose text stays
 * unread; PitchReader reads that text later, with the chord that sounds at the time, and
 * Chord::parse makes such chords from names. Pitches count semitones, with a4 at 69. Mistakes
 * leave through fail as exceptions that quote the text.
 */
#include "engine/sound/notation.h"

#include <algorithm>
#include <optional>
#include <stdexcept>

namespace {

[[noreturn]] void fail(const std::string& what, std::string_view text) {
    throw std::invalid_argument(what + " '" + std::string(text) + "'");
}

// Several separators in a row count as one, so no part is empty. The parts are views: Step::text
// is valid only as long as the text given to readSteps.
std::vector<std::string_view> cutAt(std::string_view text, std::string_view separators) {
    std::vector<std::string_view> parts;
    for (size_t start = 0; (start = text.find_first_not_of(separators, start)) != text.npos;) {
        size_t end = std::min(text.find_first_of(separators, start), text.size());
        parts.push_back(text.substr(start, end - start));
        start = end;
    }
    return parts;
}

// The letter's place in the octave; takes it and its signs off the text.
std::optional<int> takeNote(std::string_view& text, char first) {
    constexpr int places[] = {9, 11, 0, 2, 4, 5, 7};  // a to g
    // `first` is 'A' for chord names and 'a' for notes, so letter case tells them apart.
    if (text.empty() || text[0] < first || text[0] > first + 6) return {};
    int place = places[text[0] - first];
    text.remove_prefix(1);
    // The first letter is gone by now, so "bb" is b lowered once, 10. Signs may lead out of the
    // octave: "cb" gives -1, which makes cb4 59, just under c4.
    for (; !text.empty() && (text[0] == '#' || text[0] == 'b'); text.remove_prefix(1)) place += text[0] == '#' ? 1 : -1;
    return place;
}

// The lowest pitch at or over `from` that has the tone's place in the octave: above(60, 7) is 67,
// above(60, -1) is 71. The second % is needed because the first can come out negative.
int above(int from, int tone) { return from + ((tone - from) % 12 + 12) % 12; }

}

Steps readSteps(std::string_view text) {
    Steps result;
    for (std::string_view bar : cutAt(text, "|")) {
        auto tokens = cutAt(bar, " \t\r\n");
        // A blank bar is skipped and not counted; a bar of silence needs a '.'.
        if (tokens.empty()) continue;
        if (result.bars == 0) result.inFirstBar = int(tokens.size());
        for (size_t i = 0; i < tokens.size(); i++) {
            auto parts = cutAt(tokens[i], ",");
            // In "c5 - e,g ." each token has a quarter: c5 is held to .5, e starts at .5 and g at
            // .625, both .125 long.
            float length = 1.f / float(tokens.size()) / float(parts.size());
            for (size_t k = 0; k < parts.size(); k++) {
                float at = float(result.bars) + float(i) / float(tokens.size()) + length * float(k);
                if (parts[k] == "-") {
                    if (result.steps.empty()) fail("nothing to hold in", bar);
                    // This reaches over the bar line too, so a note can be held into the next bar.
                    result.steps.back().length += length;
                } else {
                    result.steps.push_back({at, length, parts[k]});
                }
            }
        }
        result.bars++;
    }
    if (!result.bars) fail("no steps in", text);
    // Rests stay in until now so that a '-' after a '.' lengthens the rest and not the note before
    // it.
    std::erase_if(result.steps, [](const Step& s) { return s.text == "."; });
    return result;
}

Chord Chord::parse(std::string_view name) {
    static const std::pair<std::string_view, std::vector<int>> kinds[] = {
        {"", {0, 4, 7}},
        {"m", {0, 3, 7}},
        {"5", {0, 7}},
        {"dim", {0, 3, 6}},
        {"aug", {0, 4, 8}},
        {"sus2", {0, 2, 7}},
        {"sus4", {0, 5, 7}},
        {"6", {0, 4, 7, 9}},
        {"m6", {0, 3, 7, 9}},
        {"7", {0, 4, 7, 10}},
        {"m7", {0, 3, 7, 10}},
        {"maj7", {0, 4, 7, 11}},
        {"7sus4", {0, 5, 7, 10}},
        {"dim7", {0, 3, 6, 9}},
        {"m7b5", {0, 3, 6, 10}},
        {"add9", {0, 4, 7, 14}},
        {"madd9", {0, 3, 7, 14}},
        {"9", {0, 4, 7, 10, 14}},
        {"m9", {0, 3, 7, 10, 14}},
        {"maj9", {0, 4, 7, 11, 14}},
    };
    Chord chord;
    std::string_view rest = name.substr(0, name.find('/'));
    auto root = takeNote(rest, 'A');
    // What is left after the root must match a kind as a whole: "Am7" leaves "m7", "G" leaves "",
    // the major chord.
    auto kind = std::find_if(std::begin(kinds), std::end(kinds), [&](auto& k) { return k.first == rest; });
    if (!root || kind == std::end(kinds)) fail("unknown chord", name);
    chord.root = chord.bass = *root;
    chord.tones = kind->second;
    if (size_t slash = name.find('/'); slash != name.npos) {
        std::string_view text = name.substr(slash + 1);
        auto bass = takeNote(text, 'A');
        if (!bass || !text.empty()) fail("unknown bass of chord", name);
        chord.bass = *bass;
    }
    return chord;
}

std::vector<Pitch> PitchReader::read(std::string_view step, const Chord* chord) {
    std::vector<Pitch> pitches;
    for (std::string_view one : cutAt(step, "+")) {
        if (one == "*" && chord) {
            // Each tone is folded into the octave that starts at `from`, then sorted: Am from 60
            // gives 60 64 69. Without a chord, '*' goes to readOne and fails there.
            for (int tone : chord->tones) pitches.push_back({float(above(from, chord->root + tone)), 1});
            std::sort(pitches.begin(), pitches.end(), [](Pitch a, Pitch b) { return a.pitch < b.pitch; });
        } else {
            pitches.push_back(readOne(one, chord));
        }
    }
    return pitches;
}

Pitch PitchReader::readOne(std::string_view text, const Chord* chord) {
    if (text == "x") return {own, .8f};
    if (text == "X") return {own, 1};
    if (text == "o") return {own, .45f};
    std::string_view rest = text;
    if (auto place = takeNote(rest, 'a')) {
        if (!rest.empty() && rest[0] >= '0' && rest[0] <= '9') {
            // Kept from call to call: after "c5" a plain "e" is e5. So steps must be read in
            // order, with one reader for each part.
            octave = rest[0] - '0';
            rest.remove_prefix(1);
        }
        if (!rest.empty()) fail("unknown note", text);
        return {float(12 * (octave + 1) + *place), 1};
    }
    if (!chord || text.size() != 1) fail("unknown step", text);
    int bass = above(from, chord->bass);
    if (text == "r") return {float(bass), 1};
    if (text == "R") return {float(bass + 12), 1};
    // The third tone listed in the chord, or the second of a two-tone one, placed over the bass:
    // G/B from 48 has its bass at 59 and this at 62.
    if (text == "v") return {float(above(bass, chord->root + chord->tones[chord->tones.size() > 2 ? 2 : 1])), 1};
    if (text[0] < '1' || text[0] > '9') fail("unknown step", text);
    std::vector<int> packed;
    for (int tone : chord->tones) packed.push_back(above(from, chord->root + tone));
    std::sort(packed.begin(), packed.end());
    int number = text[0] - '1', count = int(packed.size());
    // Counting past the last tone goes on an octave higher: with C from 60, "3" is 67, "4" is 72
    // and "5" is 76.
    return {float(packed[number % count] + 12 * (number / count)), 1};
}
