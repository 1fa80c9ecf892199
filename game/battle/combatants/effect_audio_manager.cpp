#include "game/battle/combatants/effect_audio_manager.h"

#include "game/battle/combatants/role_base.h"
#include "game/flow/game_manager.h"
#include "game/ui/audio_manager.h"

DESCRIBE_TYPE(EffectAudioManager)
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
    if (role.audioPoints.empty() || time <= role.audioPoints.front().AnimaPoint) return;
    AudioPoint now = role.audioPoints.front();
    role.audioPoints.erase(role.audioPoints.begin());
    auto sounds = *EffectAudioManager::Instance;
    if (sounds && (AudioManager::SoundControl || GameManager::Instance()->isTest))
        sounds->PlaySound(now.sound, now.volum);
}

void playHitSound(const std::string& name) {
    auto sounds = *EffectAudioManager::Instance;
    auto known = *BypassAudioManager::Instance;
    if (!sounds || !known || !AudioManager::SoundControl) return;
    constexpr float kVolume = .4f;
    if (auto found = known->soundtoids.find(name); found != known->soundtoids.end())
        sounds->PlaySound(found->second, kVolume);
}
