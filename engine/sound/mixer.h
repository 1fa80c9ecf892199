#pragma once
// What is heard at the moment: a fixed number of channels, some for short sounds, some for music. Main thread only; the
// device's own thread sees finished samples and nothing else. Without a device the channels are kept all the same.
#include <array>
#include <future>
#include <memory>
#include <span>
#include <unordered_map>

#include "engine/sound/library.h"

class Mixer {
public:
    static constexpr int kShort = 16, kMusic = 4;  // two layers of music, each with one that fades away

    static Mixer& get();
    ~Mixer();
    void useDevice() { wanted = true; }  // opened when the first clip plays

    // The number it gives stands for this playing of the clip. It is harmless once that has ended.
    int play(std::shared_ptr<const ClipData> clip, float volume, bool loop);
    void setVolume(int playing, float volume);
    void pause(int playing, bool paused);
    void stop(int playing);  // music fades away
    void hold(bool on);      // everything, at once
    void step(float seconds);
    int busy() const;

    // Channels are mixed at half their strength: several loud ones together would go past the largest number and be cut
    // off there. This gives their sum its full strength, within what a device can play.
    static void giveStrength(std::span<int16_t> mixed);

private:
    using Made = std::shared_future<std::shared_ptr<const Samples>>;
    struct Channel {
        int playing = 0;  // 0: free
        std::shared_ptr<const ClipData> clip;
        Made made;
        void* chunk = nullptr;  // what the device plays
        bool loop = false, paused = false, ending = false;
        float volume = 1, fade = 1, left = 0;
    };
    Channel* find(int playing);
    Made make(std::shared_ptr<const ClipData> clip);
    void openDevice();
    void update(Channel& channel, float seconds);
    void end(Channel& channel);

    std::array<Channel, kShort + kMusic> channels;
    int numbers = 0;
    bool wanted = false, open = false, held = false;
    std::unordered_map<const ClipData*, Made> shortClips;
    std::vector<std::pair<const ClipData*, Made>> music;  // a minute takes 10 MB, so only the latest are kept
    std::future<void> preparing;
};
