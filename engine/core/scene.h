#pragma once
// Scenes are templates under content/scenes; content/scenes/index.xml gives them their numbers. Loading one takes the
// last one down, but for objects that survive scene changes.
#include <memory>
#include <string>

class SceneLoad {  // a load in the background; routines can wait for it
public:
    float progress() const { return done_ ? 1 : progress_; }
    bool done() const { return done_; }
    bool failed() const { return failed_; }

private:
    friend struct SceneLoads;
    std::string name;
    float progress_ = 0;
    bool done_ = false, failed_ = false;
};

void loadScene(std::string_view name = {});  // at once; none: the current one again
void loadScene(int number);
std::shared_ptr<SceneLoad> loadSceneLater(std::string_view name);
const std::string& sceneName();
