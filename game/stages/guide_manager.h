#pragma once
// The first fight of every player: he learns to walk, to strike and to cast, one after the other. It drives the display
// and the areas of its scene.
#include "engine/core/component.h"

ENUM(GuideType, JoystickMove, Attack, Skill0, Skill4, Pause)

class GuideManager : public Component {
public:
    static Global<Ref<GuideManager>> Instance;  // of this scene; none in other fights
    GuideType guideType = GuideType::JoystickMove;
    std::vector<ObjectRef> guidePoints;  // where he is to go, in their order
    int curGuidept = 0;

    void startGuide();
    void heard(int pressed);  // 0: he strikes; 1 to 5: his skills
    void showLastSkill();     // a boss has come, and waits for it

    void onStarted() override;
    void onFrame() override;
    DESCRIBED

private:
    void arrive();
    void walkOn();
    void startArea();
    void turnArrow();
    void stepBack();
    bool init = false, isLastShown = false;
    float rests = 0;  // so long he has stood still
};
