#pragma once
// Music, voices and the sounds of buttons, and the player's switches for them.
//
// Music has two layers: the main one, and another that some screens lay over it while the main one waits. A clip that
// plays already goes on.
#include "engine/sound/sound.h"
#include "game/core/single_mono.h"

// Each is also the name of its clip.
ENUM(AudioName, None, 按钮点击, 返回取消, UI界面, MainBgm2, MainBgm3, MainBgm4, 峥麓界面BGM, 背包卡牌UIBgm,
     PVP准备界面BGM, 战斗准备场景, BOSS出场音效, boss战1, 主界面开场, 暄铖靖战, 瑛澈场景)

class AudioManager : public SingleMono<AudioManager> {
public:
    // ---- The switches. They belong to this device, whoever plays on it, and are kept.
    static Global<bool> SoundControl;  // voices, buttons and fights
    static Global<bool> MusicControl;
    void SetSound(bool on);
    void SetMusic(bool on);

    // ---- Music
    void PlayMainBGM();  // one of the four tracks of the town, unless one of them is playing
    void PlayBGM(AudioName name) { PlayBGM(enumName(name)); }
    void PlayBGM(const std::string& clip);
    void PlaySecondBGM(AudioName name);
    void StopSecondBGM();
    void StopBGM();

    // ---- Voices are called by the hero's name and id: "赤岩5001"
    void PlaySpeak(AudioName name) { PlaySpeak(enumName(name)); }
    void PlaySpeak(const std::string& clip);
    void StopSpeak() { SpeakPlayer->stop(); }

    void PlayButton(AudioName name) { PlayButton(enumName(name)); }
    void PlayButton(const std::string& clip);

    Ref<AudioSource> SpeakPlayer, ButtonPalyer, BGMusicPalyer, secondAudio;
    void onCreated() override;
    DESCRIBED

private:
    void playMain(Clip clip);
};

// A sound at a moment of an attack or a skill.
struct AudioPoint {
    float AnimaPoint = 0;  // of the animation, from 0 to 1
    Clip sound;
    float volum = 1;
    DESCRIBED
};

// The sounds of enemies that are hit, by the names in their data.
class BypassAudioManager : public Component {
public:
    static Global<Ref<BypassAudioManager>> Instance;  // the last one that was created
    std::map<std::string, Clip> soundtoids;
    void onCreated() override;
    DESCRIBED
};
