#pragma once
// Sounds are clips, known by name, and sources that play them. Music is a clip like any other: a source that loops
// one is a music layer, and a source given a new one fades over to it.
#include "engine/core/component.h"

struct ClipData;

// A sound from content/sounds. Names are found whatever their letter case; a missing one reads as none and is logged
// once. "voice:NAME" always exists: a short line in a robot's language, for each name another speaker.
class Clip {
public:
    Clip() = default;
    static Clip find(std::string_view name);
    explicit operator bool() const { return data != nullptr; }
    bool operator==(const Clip&) const = default;
    const std::string& name() const;  // "" for none
    float seconds() const;

private:
    friend class AudioSource;
    friend void playSound(std::string_view clip, float volume);
    std::shared_ptr<const ClipData> data;
};
void parseValue(std::string_view name, Clip& clip);  // an authored name must exist
std::string printValue(const Clip& clip);

// Plays one clip at a time. When more short sounds play than can be mixed, the oldest is no longer heard; for its
// source it still lasts its time. Times are the same without a sound device.
class AudioSource : public Component {
public:
    Clip clip;
    float volume = 1;
    bool loop = false;
    bool playOnShow = false;
    bool hidesWhenOver = false;  // its object: a pool finds it free then

    void play();  // from the start, or from where it was paused; nothing happens while it is hidden or switched off
    void pause();
    void stop();
    bool isPlaying() const;  // not while paused
    bool over() const { return state == Playing && !isPlaying(); }

    void onEnabled() override;
    void onDisabled() override { stop(); }
    void onPause(bool paused) override;

    DESCRIBED

private:
    friend struct SoundFrame;
    enum { Stopped, Playing, Paused } state = Stopped;
    Clip current;
    double startedAt = 0, pausedAt = 0;
    int playing = 0;  // its number at the mixer
};

void playSound(std::string_view clip, float volume = 1);  // once, without a source; an unknown name is logged

// Sounds are heard from now on. Until then, and without a device, all goes on in silence.
void useSoundDevice();
