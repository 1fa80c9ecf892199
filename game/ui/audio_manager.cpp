#include "game/ui/audio_manager.h"

void AudioManager::onCreated() {
    auto source = [this](const char* name) { return Object::make(name, object())->add<AudioSource>(); };
    BGMusicPalyer = source("BGMusicPalyer");
    BGMusicPalyer->loop = true;
    ButtonPalyer = source("ButtonPalyer");
}

void AudioManager::PlayMainBGM() { PlayBGM(AudioName::UI界面); }
void AudioManager::PlaySecondBGM(AudioName name) { PlayBGM(name); }
void AudioManager::PlayBGM(const std::string& name) {
    Clip clip = Clip::find(name);
    if (!clip || (BGMusicPalyer->clip == clip && BGMusicPalyer->isPlaying())) return;
    BGMusicPalyer->clip = clip;
    BGMusicPalyer->play();
}
void AudioManager::PlayButton(const std::string& name) {
    Clip clip = Clip::find(name);
    if (!clip) return;
    ButtonPalyer->clip = clip;
    ButtonPalyer->play();
}
