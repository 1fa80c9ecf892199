#pragma once
// Silences sound sources while the player has switched sounds off.
#include "engine/sound/sound.h"

class SoundPause : public Component {
public:
    std::vector<Ref<AudioSource>> Audio;  // none: those of its object
    void SetGameAudio();
    void onEnabled() override;
    DESCRIBED
};
