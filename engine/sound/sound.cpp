/*
 * Connects named clips and the sources in the scene to the mixer. A source keeps its own state and
 * start time and holds the mixer's number for its playing, through which it pauses, stops and sets
 * volume. Once a frame, SoundFrame passes on the volumes, hides objects whose sound is over, and
 * then lets the mixer step.
 */
#include "engine/sound/sound.h"

#include "engine/core/frame.h"
#include "engine/sound/library.h"
#include "engine/sound/mixer.h"

DESCRIBE_TYPE(AudioSource, fields(clip, volume, loop, playOnShow, hidesWhenOver), calls(play, pause, stop))

Clip Clip::find(std::string_view name) {
    Clip clip;
    if (!name.empty()) clip.data = SoundLibrary::get().find(name);
    return clip;
}
const std::string& Clip::name() const {
    static const std::string none;
    return data ? data->name : none;
}
float Clip::seconds() const { return data ? data->score.seconds : 0; }

void parseValue(std::string_view name, Clip& clip) {
    // The clip is already none when this throws.
    clip = Clip::find(name);
    if (!clip && !name.empty()) throw std::invalid_argument("no sound clip '" + std::string(name) + "'");
}
std::string printValue(const Clip& clip) { return clip.name(); }

void AudioSource::play() {
    if (!active()) return;
    if (state == Paused && current == clip) {
        // Takes the pause out of the played time: started at 10, paused at 12 and resumed at 20,
        // it counts from 18.
        startedAt += Clock::real() - pausedAt;
        Mixer::get().pause(playing, false);
    } else {
        // The old playing fades on its own channel while the new one starts on another, if one is
        // free.
        stop();
        if (!clip) return;
        current = clip;
        startedAt = Clock::real();
        playing = Mixer::get().play(clip.data, volume, loop);
    }
    state = Playing;
}

void AudioSource::pause() {
    // A sound that has run out can't be paused, so over() stays true for it.
    if (!isPlaying()) return;
    state = Paused;
    pausedAt = Clock::real();
    Mixer::get().pause(playing, true);
}

void AudioSource::stop() {
    if (state != Stopped) Mixer::get().stop(playing);
    state = Stopped;
}

bool AudioSource::isPlaying() const {
    // Asks the clock and not the mixer, so a sound whose channel was taken still lasts its time.
    // It measures `current`, since `clip` may have been changed meanwhile.
    return state == Playing && (loop || Clock::real() - startedAt < current.seconds());
}

void AudioSource::onEnabled() {
    if (playOnShow) play();
}

void AudioSource::onPause(bool paused) {
    Mixer::get().hold(paused);  // the whole game goes silent, whichever source is told first
}

void playSound(std::string_view name, float volume) {
    if (Clip clip = Clip::find(name)) Mixer::get().play(clip.data, volume, false);
}

void useSoundDevice() { Mixer::get().useDevice(); }

struct SoundFrame {
    static void run() {
        Mixer& mixer = Mixer::get();
        forEach<AudioSource>([&](AudioSource& source) {
            mixer.setVolume(source.playing, source.volume);
            if (source.hidesWhenOver && source.over()) source.object()->hide();
        });
        // After the volumes, so they count in this same frame. Unscaled time keeps fades
        // independent of the game's speed.
        mixer.step(Clock::unscaledDelta());
    }
};
static const AtPhase soundFrame(Phase::Draw, SoundFrame::run);
