/*
 * Shares out a fixed set of channels among the clips being played and steers their volume, fades
 * and end. play claims a channel and asks make for a future of its samples; update, called once by
 * play and then by step, hands them to SDL_mixer when ready, and end frees the channel. Outside, a
 * playing is known by its number, which find turns back into a channel. Timing runs on the seconds
 * given to step, so channels also end without a device.
 */
#include "engine/sound/mixer.h"

#include <SDL.h>
#include <SDL_mixer.h>

#include "engine/base/log.h"
#include "engine/base/math.h"
#include "engine/base/options.h"

static const Option mute("mute", "", "start without sound");

static constexpr int kHeadroom = 2;

// The doubling is done in int, so it can't wrap. 8000 becomes 16000 unchanged by limit, while
// 16384 would reach full scale and is bent down to about 29600.
void Mixer::giveStrength(std::span<int16_t> mixed) {
    constexpr float kLoudest = 32767;
    for (int16_t& sample : mixed) sample = int16_t(std::lround(limit(sample * kHeadroom / kLoudest) * kLoudest));
}
static void giveStrengthTo(void*, Uint8* bytes, int count) {
    Mixer::giveStrength({reinterpret_cast<int16_t*>(bytes), size_t(count) / sizeof(int16_t)});
}

Mixer& Mixer::get() {
    static Mixer mixer;
    return mixer;
}

Mixer::~Mixer() {
    if (open) Mix_CloseAudio();  // before the samples go
}

// Numbers only count up, so that of an ended playing matches no channel; 0 is refused because free
// channels carry it.
Mixer::Channel* Mixer::find(int playing) {
    for (Channel& channel : channels)
        if (playing && channel.playing == playing) return &channel;
    return nullptr;
}

int Mixer::busy() const {
    return int(std::count_if(channels.begin(), channels.end(), [](const Channel& c) { return c.playing != 0; }));
}

void Mixer::openDevice() {
    wanted = false;  // one attempt
    if (mute) return;
    if (SDL_InitSubSystem(SDL_INIT_AUDIO) || Mix_OpenAudioDevice(kSampleRate, AUDIO_S16SYS, 2, 1024, nullptr, 0)) {
        logWarning("no sound: " + std::string(SDL_GetError()));
        return;
    }
    open = true;
    // As many as in channels, since update uses the index there as SDL_mixer's channel number.
    Mix_AllocateChannels(int(channels.size()));
    Mix_SetPostMix(giveStrengthTo, nullptr);
    std::vector<Made> all;
    for (auto& clip : SoundLibrary::get().clips())
        if (!clip->music) all.push_back(make(clip));
    // The short clips' futures are deferred, so waiting on them here renders them one by one on
    // this thread. The thread has its own copies of the futures and never touches the map.
    preparing = std::async(std::launch::async, [all] {
        for (auto& made : all) made.wait();
    });
}

// A short clip is made by whoever needs it first, music always on a thread of its own.
Mixer::Made Mixer::make(std::shared_ptr<const ClipData> clip) {
    auto work = [clip] { return std::make_shared<const Samples>(render(clip->score)); };
    if (!clip->music) {
        Made& made = shortClips[clip.get()];
        if (!made.valid()) made = std::async(std::launch::deferred, work).share();
        return made;
    }
    // The list runs from longest unused to latest. With a b c d in it, asking for b gives a c d b;
    // a new e then pushes out a. A channel still playing a keeps the samples through its own
    // future.
    auto known = std::find_if(music.begin(), music.end(), [&](auto& m) { return m.first == clip.get(); });
    if (known == music.end()) music.emplace_back(clip.get(), std::async(std::launch::async, work).share());
    else std::rotate(known, known + 1, music.end());
    Made made = music.back().second;
    if (music.size() > 4) music.erase(music.begin());
    return made;
}

int Mixer::play(std::shared_ptr<const ClipData> clip, float volume, bool loop) {
    if (wanted) openDevice();
    auto first = channels.begin() + (clip->music ? kShort : 0), last = clip->music ? channels.end() : first + kShort;
    auto age = [](const Channel& c) { return c.playing; };  // free ones have 0, later ones higher numbers
    Channel& channel = *std::min_element(first, last, [&](auto& a, auto& b) { return age(a) < age(b); });
    // With no free channel this cuts off the oldest playing in its group.
    end(channel);
    channel.playing = ++numbers;
    channel.clip = clip;
    channel.volume = volume;
    channel.loop = loop;
    channel.left = clip->score.seconds;
    channel.fade = clip->music ? 0 : 1;
    if (open) channel.made = make(clip);
    // No time passes yet, but a short clip starts within this call.
    update(channel, 0);
    return channel.playing;
}

void Mixer::setVolume(int playing, float volume) {
    if (Channel* channel = find(playing)) channel->volume = volume;
}
void Mixer::pause(int playing, bool paused) {
    if (Channel* channel = find(playing)) channel->paused = paused;
}
void Mixer::stop(int playing) {
    if (Channel* channel = find(playing)) channel->ending = true;
}

// Nothing is resumed here when the hold ends: the next step does it in update, which leaves silent
// paused channels alone.
void Mixer::hold(bool on) {
    held = on;
    if (open && on) Mix_Pause(-1);
}

void Mixer::step(float seconds) {
    if (held) return;
    for (Channel& channel : channels)
        if (channel.playing) update(channel, seconds);
}

void Mixer::update(Channel& channel, float seconds) {
    int number = int(&channel - channels.data());
    bool quiet = channel.paused || channel.ending;
    bool waits = open && !channel.chunk && !quiet;
    // A deferred future never reports ready, so short clips skip the question and get() renders
    // them on the spot if need be. Music is left for a later step, without blocking.
    if (waits &&
        (!channel.clip->music || channel.made.wait_for(std::chrono::seconds(0)) == std::future_status::ready)) {
        const auto& data = channel.made.get()->data;
        auto bytes = reinterpret_cast<Uint8*>(const_cast<int16_t*>(data.data()));
        // The chunk points into the samples without copying them; channel.made keeps them alive
        // until end. The volume goes to 0 first, so nothing sounds before the fade is applied
        // below.
        channel.chunk = Mix_QuickLoad_RAW(bytes, Uint32(data.size() * 2));
        Mix_Volume(number, 0);
        Mix_PlayChannel(number, static_cast<Mix_Chunk*>(channel.chunk), channel.loop ? -1 : 0);
        waits = false;
    }
    float fadeTime = !channel.clip->music ? .03f : quiet ? .8f : .3f;
    // The fade stands still while music is being made, so its fade-in begins when it is heard;
    // left runs on meanwhile.
    if (!waits) channel.fade = clamp01(channel.fade + (quiet ? -seconds : seconds) / fadeTime);
    bool silent = quiet && channel.fade == 0;
    if (!silent) channel.left -= seconds;
    if ((channel.ending && silent) || (!channel.loop && channel.left < -.1f)) return end(channel);
    if (!channel.chunk) return;
    // Squaring makes the fade gentler near silence: half way, a quarter of the volume is left.
    // Full volume is 64 of 128, which giveStrength makes up for.
    Mix_Volume(number,
               int(std::lround(clamp01(channel.volume) * channel.fade * channel.fade * MIX_MAX_VOLUME / kHeadroom)));
    // The device's channel stops only after the fade-out and keeps its place, so a resumed clip
    // goes on from there.
    if (silent) Mix_Pause(number);
    else if (Mix_Paused(number)) Mix_Resume(number);
}

void Mixer::end(Channel& channel) {
    if (channel.chunk) Mix_FreeChunk(static_cast<Mix_Chunk*>(channel.chunk));  // falls silent before it goes
    // Sets playing to 0, which marks the channel free, and lets go of the samples; hence after the
    // chunk.
    channel = {};
}
