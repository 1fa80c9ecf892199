#pragma once
// The short sounds of a fight. As many play at once as it takes; sources that have nothing to do go again.
#include "engine/sound/sound.h"

class RoleBase;

class EffectAudioManager : public Component {
public:
    static Global<Ref<EffectAudioManager>> Instance;  // of this scene
    std::vector<Ref<AudioSource>> audios;
    void PlaySound(Clip clip, float volume);
    void onStarted() override;
    void onFrame() override;
    DESCRIBED
};

void playPassedSound(RoleBase& role, float time);  // the next one of what he does, once its moment has come
void playHitSound(const std::string& name);
