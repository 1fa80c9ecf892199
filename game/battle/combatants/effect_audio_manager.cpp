/*
 * Plays the short sounds of a fight through a pool of audio sources on one object. A source counts
 * as free when its clip is empty: onFrame empties the clips of those that have finished, and
 * PlaySound takes the first free one or adds another. The free functions below decide whether
 * something is heard at all. They reach the pool through Instance, so they are silent until
 * onStarted has set it.
 */
#include "game/battle/combatants/effect_audio_manager.h"

#include "game/battle/combatants/role_base.h"
#include "game/flow/game_manager.h"
#include "game/ui/audio_manager.h"

DESCRIBE_TYPE(FightSound, fields(moment, sound, volume))
DESCRIBE_TYPE(EffectAudioManager, fields(moments))
Global<Ref<EffectAudioManager>> EffectAudioManager::Instance;

void EffectAudioManager::onStarted() {
    Instance = Ref<EffectAudioManager>(this);
    audios.clear();
    for (auto& c : object()->components())
        if (auto source = c.as<AudioSource>()) audios.push_back(source);
}

void EffectAudioManager::onFrame() {
    constexpr long kTrims = 100;
    constexpr size_t kKept = 10;
    for (auto& source : audios)
        if (source->clip && !source->isPlaying()) source->clip = {};
    // Looks only at every hundredth frame and only if there are more than ten sources. Then each
    // idle one goes, even if fewer than ten are left; PlaySound adds them again as needed.
    if (Clock::frame() % kTrims || audios.size() <= kKept) return;
    std::erase_if(audios, [](auto& source) {
        bool isIdle = !source->clip;
        if (isIdle) source->destroy();
        return isIdle;
    });
}

void EffectAudioManager::PlaySound(Clip clip, float volume) {
    auto free = std::find_if(audios.begin(), audios.end(), [](auto& source) { return !source->clip; });
    if (free == audios.end()) free = audios.insert(audios.end(), object()->add<AudioSource>());
    (*free)->clip = clip;
    (*free)->volume = volume;
    (*free)->play();
}

void playPassedSound(RoleBase& role, float time) {
    // Only the front point is looked at, so the points must be in order of time, and one call
    // plays at most one of them.
    if (role.audioPoints.empty() || time <= role.audioPoints.front().AnimaPoint) return;
    AudioPoint now = role.audioPoints.front();
    // It is used up even when sound is off, so it isn't heard late once sound is on again.
    role.audioPoints.erase(role.audioPoints.begin());
    auto sounds = *EffectAudioManager::Instance;
    if (sounds && (AudioManager::SoundControl || GameManager::Instance()->isTest))
        sounds->PlaySound(now.sound, now.volum);
}

void playHitSound(const std::string& name) {
    auto sounds = *EffectAudioManager::Instance;
    auto known = *BypassAudioManager::Instance;
    if (!sounds || !known || !AudioManager::SoundControl || !known->soundtoids.contains(name)) return;
    constexpr float kVolume = .4f;
    static const char* const kPitches[] = {"", "-high", "-low"};  // in turn, so that a row of blows doesn't drone
    static size_t blows = 0;
    static long frame = -1;
    if (std::exchange(frame, Clock::frame()) == Clock::frame()) return;  // a sweep through a crowd would be too loud
    sounds->PlaySound(Clip::find(name + kPitches[blows++ % std::size(kPitches)]), kVolume);
}

void playMoment(const std::string& moment) {
    constexpr double kGap = .15;  // between two that sound alike
    auto sounds = *EffectAudioManager::Instance;
    if (!sounds || !AudioManager::SoundControl) return;
    for (FightSound& one : sounds->moments) {
        // The gap is kept for each entry by itself, so several entries with the same moment all
        // sound together. As heardAt starts at -1, the first one is never held back.
        if (one.moment != moment || Clock::real() - one.heardAt < kGap) continue;
        one.heardAt = Clock::real();
        sounds->PlaySound(one.sound, one.volume);
    }
}
