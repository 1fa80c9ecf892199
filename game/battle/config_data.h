#pragma once
// The waves of all battle scenes, read on the way to the first battle.
//     auto& waves = ConfigData::Instance()->SceneInfoData["1011:Scene3:2"];  // stage, scene, area from 1
#include "engine/core/component.h"
#include "game/battle/enemies/enemy_wave.h"

class ConfigData : public Component {
public:
    static Ref<ConfigData> Instance();
    std::map<std::string, std::vector<AllWaves>> SceneInfoData;

private:
    void onCreated() override;
    static Global<Ref<ConfigData>> instance;
    DESCRIBED
};
