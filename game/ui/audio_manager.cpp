/*
 * Plays music, voices and button sounds through four sources created under the manager's object.
 * The main track and a second one share the music: the second takes over while it is enabled, and
 * the main track is paused for that time. Two switches, kept in the device settings, decide
 * whether a sound or a track starts. A requested clip is set even when its switch is off, so music
 * turned on later has a track to play.
 */
#include "game/ui/audio_manager.h"

#include <algorithm>

#include "engine/base/random.h"
#include "engine/base/settings_store.h"
#include "engine/base/text.h"
#include "game/core/data_manager.h"
#include "game/core/device_settings.h"
#include "game/core/mdebug.h"
#include "game/core/single_mono_once.h"
#include "game/heroes/hero_data.h"

Global<bool> AudioManager::SoundControl = true;
Global<bool> AudioManager::MusicControl = true;
Global<Ref<BypassAudioManager>> BypassAudioManager::Instance;
template class SingleMono<AudioManager>;
DESCRIBE_TYPE(AudioPoint, fields(AnimaPoint, sound, volum))
DESCRIBE_TYPE(BypassAudioManager)

DESCRIBE_TYPE(AudioManager)

static const char* const kSound = "SoundControl";
static const char* const kMusic = "MusicControl";

// A missing key counts as on. Case doesn't matter, but any text other than "true" means off.
static bool isOn(const char* key) { return lowerCase(deviceSettings().text(key, "True")) == "true"; }
static void keep(const char* key, bool on) { deviceSettings().set(key, textOf(on)); }

void AudioManager::onCreated() {
    auto source = [this](const char* name) { return Object::make(name, object())->add<AudioSource>(); };
    SpeakPlayer = source("SpeakPlayer");
    ButtonPalyer = source("ButtonPalyer");
    BGMusicPalyer = source("BGMusicPalyer");
    secondAudio = source("secondAudio");
    BGMusicPalyer->loop = secondAudio->loop = true;
    // Whether this source is enabled tells SetMusic() which track is current, so it starts
    // disabled.
    secondAudio->disable();
    SoundControl = isOn(kSound);
    MusicControl = isOn(kMusic);
}

// ---- Switches -----------------------------------------------------------------------------------------------------

void AudioManager::SetSound(bool on) {
    MDebug::Log("音效" + textOf(on));
    SoundControl = on;
    keep(kSound, on);
}

void AudioManager::SetMusic(bool on) {
    MDebug::Log("音乐" + textOf(on));
    MusicControl = on;
    if (!on) {
        BGMusicPalyer->stop();
        secondAudio->stop();
    } else if (secondAudio->enabled()) secondAudio->play();
    else if (!BGMusicPalyer->isPlaying()) BGMusicPalyer->play();
    keep(kMusic, on);
}

// ---- Music --------------------------------------------------------------------------------------------------------

static bool plays(const AudioSource& source, const Clip& clip) { return source.isPlaying() && source.clip == clip; }

void AudioManager::playMain(Clip clip) {
    // Set before the switch is asked, so SetMusic(true) can start this track later.
    BGMusicPalyer->clip = clip;
    if (!MusicControl) return;
    BGMusicPalyer->play();
    secondAudio->disable();
}

void AudioManager::PlayMainBGM() {
    static const char* const tracks[] = {"UI界面", "MainBgm2", "MainBgm3", "MainBgm4"};
    // Drawn on each call, but used only if none of the four is playing; a running one goes on to
    // avoid a restart.
    const Clip drawn = Clip::find(tracks[Random::index(std::size(tracks))]);
    if (std::none_of(std::begin(tracks), std::end(tracks),
                     [this](auto track) { return plays(*BGMusicPalyer, Clip::find(track)); }))
        playMain(drawn);
}

void AudioManager::PlayBGM(const std::string& name) {
    // An unknown name leaves the current music alone, and a track that is already playing isn't
    // begun again.
    if (Clip clip = Clip::find(name); clip && !plays(*BGMusicPalyer, clip)) playMain(clip);
}

void AudioManager::PlaySecondBGM(AudioName name) {
    const Clip clip = Clip::find(enumName(name));
    // Must be asked before the clip is replaced: afterwards any playing track would look like the
    // wanted one, and the new clip would never be started.
    const bool goesOn = plays(*secondAudio, clip);
    secondAudio->clip = clip;
    secondAudio->enable();
    BGMusicPalyer->pause();
    if (MusicControl && !goesOn) secondAudio->play();
}

void AudioManager::StopSecondBGM() {
    // With music off the second track isn't playing, so this returns before the main one could be
    // started.
    if (!secondAudio->isPlaying()) return;
    secondAudio->disable();
    BGMusicPalyer->play();
}

void AudioManager::StopBGM() {
    BGMusicPalyer->stop();
    // Disabling the second track leaves the main one as current, the one SetMusic(true) would
    // start.
    secondAudio->disable();
}

// ---- Voices and buttons -------------------------------------------------------------------------------------------

static void playSound(AudioSource& source, Clip clip) {
    source.clip = clip;
    if (AudioManager::SoundControl) source.play();
}

// All skins of a hero speak with the hero's own voice.
void AudioManager::PlaySpeak(const std::string& name) {
    MDebug::LogError("音效" + name);
    // The last four characters are the role's id. For "attack5008" this is 6, the place where
    // "5008" begins. Raising the size to at least 4 keeps the unsigned subtraction from wrapping,
    // so a shorter name is read whole.
    const size_t id = std::max<size_t>(name.size(), 4) - 4;
    std::string speaker = name;
    // If the role is found, its id is replaced by that of its hero: with hero 5001, "attack5008"
    // becomes "voice:attack5001". Without a role the name is looked up unchanged.
    if (auto hero = (*DataManager::Roles)[readInt(name.substr(id), 0)])
        speaker = "voice:" + name.substr(0, id) + std::to_string(hero->heroID());
    MDebug::LogError("音效：" + speaker);
    playSound(*SpeakPlayer, Clip::find(speaker));
}

void AudioManager::PlayButton(const std::string& name) {
    // An unknown name plays nothing and leaves the source's clip as it was.
    if (Clip clip = Clip::find(name)) playSound(*ButtonPalyer, clip);
}

void BypassAudioManager::onCreated() {
    Instance = Ref<BypassAudioManager>(this);
    // These clips are looked up once, at creation, and kept under their names.
    for (const char* name : {"guaiwu-ptgj", "guaiwu-jshugj", "guaiwu-qiu"}) soundtoids[name] = Clip::find(name);
}
