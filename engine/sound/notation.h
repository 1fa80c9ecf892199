#pragma once
// Music written as text. Bars are parted by '|'; the steps of a bar share its time evenly.
//
//     c5 - e g | a,g e - .     notes: a figure is the octave, also for the notes after it; # and b raise and lower
//     1 2 3 5  | r v R v       tones of the chord, counted upward; r its bass, v the fifth over it, R the octave
//     x . X o  | * - - -       a drum, loud or soft; * is the whole chord
//
// '-' holds, '.' rests, ',' halves a step (or parts it in three), '+' joins what sounds together.
// Mistakes are thrown as std::invalid_argument.
#include <string>
#include <string_view>
#include <vector>

struct Step {
    float at, length;  // in bars
    std::string_view text;
};
struct Steps {
    std::vector<Step> steps;  // rests are left out
    int bars = 0;
    int inFirstBar = 0;
};
Steps readSteps(std::string_view text);

// Its tones in semitones: root and bass from 0 (c) to 11, the others over the root.
struct Chord {
    int root = 0, bass = 0;
    std::vector<int> tones;
    static Chord parse(std::string_view name);  // "Am7", "F/C"
};

struct Pitch {
    float pitch, level;
};

// Reads the steps of one part in their order. `from` is where chords begin: they are packed upward from there, so
// that neighbouring chords share their tones.
class PitchReader {
public:
    PitchReader(int from, float own) : from(from), own(own) {}
    std::vector<Pitch> read(std::string_view step, const Chord* chord);

private:
    Pitch readOne(std::string_view text, const Chord* chord);
    int from;
    float own;
    int octave = 4;
};
