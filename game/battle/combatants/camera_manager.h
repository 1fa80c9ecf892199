#pragma once
// The camera of a fight. It follows the steered hero, looks ahead of him while he runs, keeps bosses in the picture,
// and does what attacks and skills ask for: shakes, slow motion, darkness, a world of its own behind a great skill.
// Such a backdrop is a template "Prefab/SceneFire" and the like, with its ground at height 0 and the hero in its
// middle.
#include "engine/world/camera.h"
#include "game/battle/combatants/clear_view.h"
#include "game/battle/skills/timeline.h"

class Animator;

class CameraManager : public Component {
public:
    static Ref<CameraManager> getInstance();
    Ref<Camera> MainCamera;  // a child of the rig
    float dump = .1f;        // how much of the way it catches up in a frame
    bool Lookat = true;      // it follows
    float restView = 50;
    Ref<Animator> CameraAnima;  // the entrance

    void Shark(float duration, Vec3 strength, int count, bool iscomplete);
    void Blankscreen();
    void CloseBlacksceen();
    void MotionBlurOpen();
    void MotionBlurClose() { MainCamera->radialBlur = 0; }
    void TimeScaleSlow(float t);
    void TimeRest() { Clock::setScale(1); }
    void ViewChange(float view, float duration);
    void ViewRest() { ViewChange(restView, .2f); }
    void SceneEffect(bool seeplayer, bool seeenemy, const std::string& effect);
    void SceneEffectClose();
    void ShowBiaoyangUIbackgroun();
    void CloseBiaoyangUIbackgroun();
    void OpenUIEffect1();
    void OpenUIEffect2();

    void play(const CameraEffectPoint& point);
    void closeScenes();      // what hides the field,
    void closeAll();         // or all of the above, when a skill is cut short
    void holdForABlink();    // time stops when a blow lands
    void LookAway(Vec3 at);  // there and back
    void showFall(Ref<RoleBase> boss);
    void endShow();
    Vec2 wayOf(Vec2 stick) const;  // over the ground
    void lookBelow();              // closer at the hero, who moves up: a page covers the lower half

    void seeThrough(const Object& thing) { clearView.add(thing); }

    void onEnabled() override;
    void onStarted() override;
    void onLateFrame() override;
    DESCRIBED

private:
    static Global<Ref<CameraManager>> instance;
    ObjectRef CenterPoint, LeftPoint, RightPoint, BackPoint, FrontPoint;
    ObjectRef EffectCamera, cameraEffectPoint;
    Ref<Camera> backdropCamera;
    std::vector<ObjectRef> effects;
    ObjectRef darkness;        // what is left to stand on
    Ref<class Player> caster;  // whose skill has hidden the field,
    Vec3 backdropPlace;        // and where he stood
    Vec3 fieldMiddle() const;
    void watchBackdrop();
    Vec3 velocity;
    double heldUntil = 0;
    bool looksAway = false;
    bool isFightSeen() const;
    void follow();
    void watchOpponents();
    struct Seen {
        Vec3 at;  // from the hero, as the rig is turned
        float height, radius;
    };
    void fit(const std::vector<Seen>& all, Vec3& goal, float mostRoom);
    bool fits = false;  // it stands as the places of hero and bosses ask
    float room = 1;     // how much farther away it stands
    Vec3 aside;         // from the hero to what it looks at
    Vec3 asideSpeed;
    ClearView clearView;
    std::vector<Ref<RoleBase>> toBeSeen() const;
    Ref<RoleBase> fallen;
    void lookAhead(const class Player& hero);
    Vec3 swing, swingSpeed;  // degrees
    void showBoth(const class Player& hero);
    void watchCharges(const class Player& hero);
    void backFromAway();
};

// On effects: darkens the field when it is shown.
class CameraShark : public Component {
public:
    SharkType sharkType = SharkType::NormalShark;
    void onEnabled() override;
    DESCRIBED
};

// What the events of a camera's animation call.
class CameraAnimationCtrl : public Component {
public:
    Ref<Animator> ani;
    std::vector<ObjectRef> gameObj;
    void PlayAnimation(std::string AnimationName);
    void OpenGameObject(std::string name) { show(name, true); }
    void CloseGameObject(std::string name) { show(name, false); }
    DESCRIBED

private:
    void show(const std::string& name, bool on);
};
