/*
 * Gathers the sound sources of its object if none were given, then enables or disables them by
 * AudioManager::SoundControl, at once and again when controlgamesound is raised.
 */
#include "game/stages/sound_pause.h"

#include "game/flow/setting_window.h"
#include "game/ui/audio_manager.h"

DESCRIBE_TYPE(SoundPause, optional(Audio))

void SoundPause::onEnabled() {
    if (Audio.empty())
        for (auto& part : object()->components())
            if (auto source = part.as<AudioSource>()) Audio.push_back(source);
    listen(SettingWindowManager::controlgamesound, &SoundPause::SetGameAudio);
    SetGameAudio();
}

void SoundPause::SetGameAudio() {
    for (auto& source : Audio) {
        if (AudioManager::SoundControl) source->enable();
        else source->disable();
    }
}
