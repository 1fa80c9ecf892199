#pragma once
// The short sounds of a fight. As many play at once as it takes; sources that have nothing to do go again.
#include "engine/sound/sound.h"

class RoleBase;

// What is heard at a moment of a fight: "hurt" when a hero is struck, "drained" when something eats at his life,
// "fall", or the name of the effect that is shown.
struct FightSound {
    std::string moment;
    Clip sound;
    float volume = 1;
    double heardAt = -1;
    DESCRIBED
};

class EffectAudioManager : public Component {
public:
    static Global<Ref<EffectAudioManager>> Instance;  // of this scene
    std::vector<FightSound> moments;
    std::vector<Ref<AudioSource>> audios;
    void PlaySound(Clip clip, float volume);
    void onStarted() override;
    void onFrame() override;
    DESCRIBED
};

void playPassedSound(RoleBase& role, float time);  // the next one of what he does, once its moment has come
void playHitSound(const std::string& name);
void playMoment(const std::string& moment);  // silent if it has no sound
