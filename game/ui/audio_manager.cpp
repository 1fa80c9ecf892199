#include "game/ui/audio_manager.h"

#include "engine/base/settings_store.h"
#include "engine/base/text.h"

void AudioManager::onCreated() {
    auto isOn = [](const char* key) { return !equalIgnoringCase(settings().text(key, "True"), "False"); };
    SoundControl = isOn("SoundControl"), MusicControl = isOn("MusicControl");
    auto source = [this](const char* name) { return Object::make(name, object())->add<AudioSource>(); };
    BGMusicPalyer = source("BGMusicPalyer");
    BGMusicPalyer->loop = true;
    ButtonPalyer = source("ButtonPalyer");
}

static void keep(const char* key, bool isOn) { settings().set(key, isOn ? "True" : "False"); }
void AudioManager::SetSound(bool isOn) {
    SoundControl = isOn;
    keep("SoundControl", isOn);
}
void AudioManager::SetMusic(bool isOn) {
    MusicControl = isOn;
    if (!isOn) BGMusicPalyer->stop();
    else if (!BGMusicPalyer->isPlaying()) BGMusicPalyer->play();
    keep("MusicControl", isOn);
}

void AudioManager::PlayMainBGM() { PlayBGM(AudioName::UI界面); }
void AudioManager::PlaySecondBGM(AudioName name) { PlayBGM(name); }
void AudioManager::PlayBGM(const std::string& name) {
    Clip clip = Clip::find(name);
    if (!clip || (BGMusicPalyer->clip == clip && BGMusicPalyer->isPlaying())) return;
    BGMusicPalyer->clip = clip;
    if (MusicControl) BGMusicPalyer->play();
}
void AudioManager::PlayButton(const std::string& name) {
    Clip clip = Clip::find(name);
    if (!clip || !SoundControl) return;
    ButtonPalyer->clip = clip;
    ButtonPalyer->play();
}
