/*
 * Renders a score into 16-bit stereo samples. For each part, addTone builds its notes from
 * oscillator, filter and envelope; the part is brought to its volume by measured loudness and
 * added to both sides and to the inputs of echo and room. After these effects, the tail of a
 * looping score is folded onto its start, and the whole is levelled, limited and interleaved. No
 * state remains between calls but a constant sine table.
 */
#include "engine/sound/synth.h"

#include <array>

#include "engine/base/math.h"

namespace {

constexpr int kBlock = 32;  // samples between two looks at envelopes and glides
using Buffer = std::vector<float>;

float sine(float phase) {  // phase in rounds, 0 to 1
    constexpr int size = 2048;
    // One entry more than `size`, so table[i + 1] exists for the last i. The phase must stay under
    // 1.
    static const auto table = [] {
        std::array<float, size + 1> t;
        for (int i = 0; i <= size; i++) t[i] = std::sin(2 * kPi * float(i) / size);
        return t;
    }();
    float x = phase * size;
    int i = int(x);
    return table[i] + (table[i + 1] - table[i]) * (x - float(i));
}

// Rounds off the jump of saws and squares, which would ring with foreign tones otherwise.
float smoothJump(float phase, float step) {
    // `step` is how far the phase moves in a sample; only the samples within one step of the jump
    // change. A saw at phase 0 gets -1 taken from its -1 and lands on 0, the middle of the jump.
    // The two ranges don't overlap as long as step is under .5.
    if (phase < step) {
        float t = phase / step;
        return t + t - t * t - 1;
    }
    if (phase > 1 - step) {
        float t = (phase - 1) / step;
        return t * t + t + t + 1;
    }
    return 0;
}

float at(Glide g, float part) { return g.from + (g.to - g.from) * part; }
// Equal ratios in equal times, as the ear hears them: 5000>900 is at about 2121 half way. `from`
// must be over 0, which addTone checks before it filters.
float atGeometric(Glide g, float part) { return g.from * std::pow(g.to / g.from, part); }
float fourth(float x) { return x * x * x * x; }

float level(const Tone& tone, float t, float held) {
    if (t < 0) return 0;
    // With sustain, time stops at `held`, so the release starts from whatever level was reached,
    // even in the middle of the attack. Without it, the tone dies by its decay however long it is
    // held: with no attack and a decay of 1, .0625 is left at .5. The tiny minimum avoids a
    // division by zero.
    float now = std::min(t, tone.sustain > 0 ? held : t), left = 1 - (now - tone.attack) / std::max(tone.decay, 1e-4f);
    float e = now < tone.attack ? now / tone.attack : tone.sustain + (1 - tone.sustain) * fourth(std::max(left, 0.f));
    if (tone.sustain > 0 && t > held) e *= fourth(std::max(0.f, 1 - (t - held) / std::max(tone.release, 1e-4f)));
    return e;
}
float ringTime(const Tone& tone, float held) {
    // Must agree with level: from this time on the tone is silent, and addTone makes no more
    // samples.
    return tone.sustain > 0 ? held + tone.release : tone.attack + tone.decay;
}

struct Filter {
    float low = 0, band = 0;
    void run(float* x, int count, float cutoff, float damping, bool high) {
        // The tangent runs away near half the sample rate, so the cutoff stops at 45% of it. `low`
        // and `band` carry over between calls, which lets the cutoff move from block to block
        // without a break. Less damping makes it ring more at the cutoff.
        float g = std::tan(kPi * clamp(cutoff, 20, kSampleRate * .45f) / kSampleRate), a = 1 / (1 + g * (g + damping));
        for (int i = 0; i < count; i++) {
            float h = (x[i] - (g + damping) * band - low) * a, b = g * h + band, l = g * b + low;
            band = g * h + b;
            low = g * b + l;
            x[i] = high ? h : l;
        }
    }
};

// Adds to `out` without clearing it, so the tones of an instrument pile up in one buffer.
void addTone(const Tone& tone, float pitch, float held, Buffer& out) {
    int count = std::min(int(ringTime(tone, held) * kSampleRate), int(out.size()));
    // Without a glide time, bend and filters take as long as the note is held and then stay at
    // their end.
    float glideTime = tone.glide > 0 ? tone.glide : std::max(held, 1e-3f), phase = 0;
    // The same start each time gives the same noise each time. It must not be 0, which the shifts
    // below would never leave.
    uint32_t random = 0x9e3779b9;
    Filter lowpass, highpass;
    for (int start = 0; start < count; start += kBlock) {
        float t = float(start) / kSampleRate, part = std::min(1.f, t / glideTime), x[kBlock];
        // Vibrato grows to its full depth over the first third of a second.
        float semitones = pitch + tone.detune / 100 + at(tone.bend, part) +
                          tone.vibrato * std::min(1.f, t * 3) * sine(std::fmod(t * tone.vibratoRate, 1.f));
        // Pitch 69 is 440 Hz and 81 is 880. The cap keeps the tone under half the sample rate, and
        // the two ranges of smoothJump apart.
        float step = std::min(.45f, 440 * std::exp2((semitones - 69) / 12) * tone.ratio / kSampleRate);
        for (int i = 0; i < kBlock; i++) {
            switch (tone.wave) {
                case Tone::Sine: x[i] = sine(phase); break;
                case Tone::Triangle: x[i] = 1 - 4 * std::abs(phase - .5f); break;
                case Tone::Saw: x[i] = 2 * phase - 1 - smoothJump(phase, step); break;
                case Tone::Square: {
                    // The phase seen from the square's second jump, half a round on, which goes
                    // the other way and so is taken off.
                    float other = phase < .5f ? phase + .5f : phase - .5f;
                    x[i] = (phase < .5f ? 1.f : -1.f) + smoothJump(phase, step) - smoothJump(other, step);
                    break;
                }
                case Tone::Noise:
                    random ^= random << 13, random ^= random >> 17, random ^= random << 5;
                    x[i] = float(int32_t(random)) / 2147483648.f;
            }
            phase += step;
            if (phase >= 1) phase -= 1;
        }
        if (tone.lowpass.from > 0)
            lowpass.run(x, kBlock, atGeometric(tone.lowpass, part), mix(1.4f, .15f, tone.resonance), false);
        if (tone.highpass.from > 0) highpass.run(x, kBlock, atGeometric(tone.highpass, part), 1.4f, true);
        // The level runs in a straight line through the block and ends where the next one begins,
        // so the envelope makes no clicks.
        float from = level(tone, t, held) * tone.volume;
        float to = level(tone, t + float(kBlock) / kSampleRate, held) * tone.volume;
        for (int i = 0, n = std::min(kBlock, count - start); i < n; i++)
            out[start + i] += x[i] * (from + (to - from) * float(i) / kBlock);
    }
}

// The power of each twentieth of a second. Deep tones count less, as they do for the ear.
std::vector<double> powers(const Buffer& left, const Buffer& right) {
    constexpr int window = kSampleRate / 20;
    float previous = 0, heard = 0;
    std::vector<double> result;
    for (size_t start = 0; start < left.size(); start += window) {
        double sum = 0;
        for (size_t i = start, end = std::min(start + window, left.size()); i < end; i++) {
            float x = (left[i] + right[i]) * .5f;
            heard = .979f * (heard + x - previous), previous = x;  // a high-pass at 150 Hz
            sum += heard * heard;
        }
        // A last window cut short is still divided by the full length and so counts for less.
        result.push_back(sum / window);
    }
    return result;
}
// How loud it is where it is loud.
float loudness(const std::vector<double>& powers) {
    double loudest = powers.empty() ? 0 : *std::max_element(powers.begin(), powers.end()), sum = 0;
    int count = 0;
    for (double p : powers)
        if (p > loudest * .03) sum += p, count++;
    return std::max(count ? float(std::sqrt(sum / count)) : 0, 1e-5f);
}
// How strong a single sound seems: the ear adds up a fifth of a second.
float strength(const std::vector<double>& powers) {
    double strongest = 0;
    for (size_t i = 0; i < powers.size(); i++) {
        double sum = 0;
        // Always a quarter, also near the end: a click that fills one window seems half as strong
        // as a sound that fills four.
        for (size_t k = i; k < std::min(i + 4, powers.size()); k++) sum += powers[k] / 4;
        strongest = std::max(strongest, sum);
    }
    return std::max(float(std::sqrt(strongest)), 1e-5f);
}

// Eight combs and four all-passes a side; the sides differ a little in length, which makes the room wide.
void addRoom(const Buffer& in, Buffer& out, int spread) {
    for (int length : {1116, 1188, 1277, 1356, 1422, 1491, 1557, 1617}) {
        // A ring: the value read at `at` was written one full length ago, and is replaced right
        // after.
        Buffer line(length + spread);
        size_t at = 0;
        float dull = 0;
        for (size_t i = 0; i < in.size(); i++) {
            float y = line[at];
            // Part of the last value is mixed in, so high tones die sooner on each round; .83
            // makes the whole die away. The tiny number keeps the tail from sinking into
            // denormals, which can be very slow.
            dull = y * .7f + dull * .3f + 1e-20f;
            line[at] = in[i] + dull * .83f;
            if (++at == line.size()) at = 0;
            out[i] += y;
        }
    }
    for (int length : {556, 441, 341, 225}) {
        Buffer line(length + spread);
        size_t at = 0;
        // These passes rework `out` in place, with whatever was in it before, so the caller must
        // hand it over zeroed.
        for (float& x : out) {
            float y = line[at];
            line[at] = x + y * .5f;
            x = y - x;
            if (++at == line.size()) at = 0;
        }
    }
}

// From side to side, softer and duller each time.
void addEcho(const Buffer& in, Buffer& left, Buffer& right, float time) {
    size_t length = std::max(1, int(time * kSampleRate));
    Buffer a(length), b(length);
    float dull = 0;
    for (size_t i = 0, at = 0; i < in.size(); i++) {
        float x = a[at], y = b[at];
        dull += (y - dull) * .35f;
        // Input goes into a, a feeds b, and b returns to a. A sound is heard on the left after one
        // `time`, on the right after two at .7, and on the left after three at about .3.
        a[at] = in[i] + dull * .45f;
        b[at] = x * .7f;
        left[i] += x;
        right[i] += y;
        if (++at == length) at = 0;
    }
}

}

float limit(float x) {
    constexpr float knee = .6f;
    float size = std::abs(x);
    // Unchanged up to .6, then bent towards 1 with no kink at the joint: 1 becomes about .905. The
    // mixer uses it for the sum of its channels too.
    return size <= knee ? x : std::copysign(knee + (1 - knee) * std::tanh((size - knee) / (1 - knee)), x);
}

float ringTime(const Instrument& instrument, float held) {
    float longest = 0;
    for (const Tone& tone : instrument.tones) longest = std::max(longest, ringTime(tone, held));
    return longest;
}

Samples render(const Score& score) {
    float end = score.seconds;
    bool wet = false;
    for (const ScorePart& part : score.parts) {
        wet = wet || part.room > 0 || part.echo > 0;
        for (const Note& note : part.notes) end = std::max(end, note.at + ringTime(*part.instrument, note.held));
    }
    size_t length = size_t(score.seconds * kSampleRate);
    // A loop gets room for its last notes, and for 2.5 seconds of echo and room if used, to be
    // folded back below. Other scores are cut at their length.
    size_t total = score.loops ? size_t((end + (wet ? 2.5f : 0.f)) * kSampleRate) : length;
    Buffer left(total), right(total), room(total), echo(total);

    for (const ScorePart& part : score.parts) {
        Buffer sound(total);
        std::map<std::pair<float, float>, Buffer> played;  // music repeats itself: each kind of note is made once
        for (const Note& note : part.notes) {
            // The level isn't part of the key: it is applied when the note is added.
            Buffer& one = played[{note.pitch, note.held}];
            if (one.empty()) {
                // One sample more than needed, or a very short note would leave the buffer empty
                // and look as if it were still to be made.
                one.resize(size_t(ringTime(*part.instrument, note.held) * kSampleRate) + 1);
                for (const Tone& tone : part.instrument->tones) addTone(tone, note.pitch, note.held, one);
            }
            size_t start = size_t(note.at * kSampleRate);
            for (size_t i = 0; i < one.size() && start + i < total; i++) sound[start + i] += one[i] * note.level;
        }
        // Measured first, so part.volume means the same for soft and loud instruments.
        float gain = part.volume / loudness(powers(sound, sound));
        // The squares of both sides add up to the same power wherever the part stands; in the
        // middle each side gets .707.
        float l = gain * std::sqrt((1 - part.pan) / 2), r = gain * std::sqrt((1 + part.pan) / 2);
        for (size_t i = 0; i < total; i++) {
            left[i] += sound[i] * l;
            right[i] += sound[i] * r;
            room[i] += sound[i] * gain * part.room;
            echo[i] += sound[i] * gain * part.echo;
        }
    }
    if (wet) {
        addEcho(echo, left, right, score.echoTime);
        for (float& x : room) x *= .06f;
        Buffer far(total);
        addRoom(room, far, 0);
        for (size_t i = 0; i < total; i++) left[i] += far[i];
        // addRoom adds to what it finds, so the left side's room must go before the right side's
        // is made.
        std::fill(far.begin(), far.end(), 0.f);
        addRoom(room, far, 23);
        for (size_t i = 0; i < total; i++) right[i] += far[i];
    }
    for (Buffer* side : {&left, &right}) {
        float previous = 0, y = 0;
        for (float& x : *side) {
            y = .9985f * (y + x - previous), previous = x;  // takes out what doesn't swing about zero
            x = y;
        }
        // With a length of 100, sample 250 lands on 50, so a tail longer than the loop wraps more
        // than once. The loop then starts with its own end still ringing, and its seam isn't
        // heard. Without looping, total equals length and nothing happens.
        for (size_t i = length; i < total; i++) (*side)[i % length] += (*side)[i];
        side->resize(length);
    }

    float loudest = 0;
    for (size_t i = 0; i < length; i++) loudest = std::max({loudest, std::abs(left[i]), std::abs(right[i])});
    auto heard = powers(left, right);
    // Loops are levelled by their steady loudness, single sounds by their strongest fifth of a
    // second.
    float wanted = score.volume * (score.loops ? .06f / loudness(heard) : .11f / strength(heard));
    // Sharp peaks hold the gain back: none goes past 1.2, which limit brings to about .96.
    float gain = std::min(wanted, 1.2f / std::max(loudest, 1e-5f));
    Samples samples;
    samples.data.resize(length * 2);
    constexpr size_t fade = 256;
    for (size_t i = 0; i < length; i++) {
        // The last 256 samples fall to nearly nothing, so a sound cut short doesn't click. A loop
        // must keep its end whole, as it runs on into its start.
        float ending = score.loops || i + fade < length ? 1 : float(length - i) / fade;
        samples.data[i * 2] = int16_t(std::lround(limit(left[i] * gain) * ending * 32767));
        samples.data[i * 2 + 1] = int16_t(std::lround(limit(right[i] * gain) * ending * 32767));
    }
    return samples;
}
