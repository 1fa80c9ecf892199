#pragma once
// Music, voices and the sounds of buttons.
#include "engine/sound/sound.h"
#include "game/ui/single_mono.h"

// Each is also the name of its clip.
ENUM(AudioName, None, 按钮点击, 返回取消, UI界面, MainBgm2, MainBgm3, MainBgm4, 峥麓界面BGM, 背包卡牌UIBgm,
     PVP准备界面BGM, 战斗准备场景, BOSS出场音效, boss战1, 主界面开场, 暄铖靖战, 瑛澈场景)

class AudioManager : public SingleMono<AudioManager> {
public:
    static inline Global<bool> SoundControl = true, MusicControl = true;  // the player's switches
    void SetSound(bool isOn);
    void SetMusic(bool isOn);

    void PlayMainBGM();
    void PlayBGM(AudioName name) { PlayBGM(enumName(name)); }
    void PlayBGM(const std::string& clip);
    void StopBGM() { BGMusicPalyer->stop(); }
    void PlaySecondBGM(AudioName name);
    void PlayButton(AudioName name) { PlayButton(enumName(name)); }
    void PlayButton(const std::string& clip);

    Ref<AudioSource> BGMusicPalyer, ButtonPalyer;
    void onCreated() override;
    DESCRIBE(AudioManager)
};
