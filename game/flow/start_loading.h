#pragma once
// The loading screen between the login and the title. It gives the tables time to be read, and says so if one can't be.
#include "engine/core/component.h"

class Box;
class Label;
class SceneLoad;

class StartLoading : public Component {
public:
    std::string SceneName;  // opens next
    void onStarted() override;
    void onFrame() override;
    void TryAgain();  // after a table has failed
    DESCRIBED

private:
    Routine waitForTables();
    void show(float progress);
    Ref<Box> SliderImage;
    Ref<Label> LoadProgress, failure;
    ObjectRef failed;
    std::shared_ptr<SceneLoad> async;
};
