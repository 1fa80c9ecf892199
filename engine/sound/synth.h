#pragma once
// A small synthesiser. A score says which notes sound when and on what; rendering it gives the same samples every time.
#include <cstdint>
#include <memory>
#include <string>
#include <vector>

constexpr int kSampleRate = 44100;

struct Glide {
    float from = 0, to = 0;
};

// One oscillator with its own envelope and filters. An instrument is a handful of them.
struct Tone {
    enum Wave { Sine, Triangle, Square, Saw, Noise };
    Wave wave = Sine;
    float volume = 1;
    float ratio = 1;   // its frequency against that of the note
    float detune = 0;  // cents
    // Full after the attack, at the sustained level after the decay. Without a sustained level a note rings out by
    // itself.
    float attack = .004f, decay = .3f, sustain = 0, release = .1f;
    float vibrato = 0, vibratoRate = 5.2f;  // semitones, times a second
    float resonance = 0;                    // of the low-pass, 0 to 1
    Glide bend;                             // semitones
    Glide lowpass, highpass;                // Hz; 0 is none
    float glide = 0;                        // seconds that bend and filters take; 0: as long as the note is held
};

struct Instrument {
    std::string name;
    float pitch = 60;  // of notes that name none, as in drum parts
    std::vector<Tone> tones;
};

struct Note {
    float at, held;  // seconds
    float pitch;     // semitones; 69 is a4, 440 Hz
    float level = 1;
};

// Parts are brought to the same loudness before their volume is applied, so a volume is what one hears.
struct ScorePart {
    std::shared_ptr<const Instrument> instrument;
    std::vector<Note> notes;
    float volume = 1;
    float pan = 0;             // -1 left, 1 right
    float room = 0, echo = 0;  // how much of it goes there
};

struct Score {
    std::vector<ScorePart> parts;
    float seconds = 0;
    bool loops = false;  // what rings on past the end is heard at the start
    float volume = 1;
    float echoTime = .25f;
};

struct Samples {
    std::vector<int16_t> data;  // left, right, left, right ...
    float seconds() const { return float(data.size() / 2) / kSampleRate; }
};

float limit(float x);  // what is too loud for a device comes near 1 instead of being cut off there
float ringTime(const Instrument& instrument, float held);  // until a note can't be heard any more
Samples render(const Score& score);
