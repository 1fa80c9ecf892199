#pragma once
// The places behind the screens of the hub scene: the town, the journey, the team's stands, the tower. One shows at a
// time; the screen that shows one hides it again when it closes.
//     if (auto places = Scene3DManager::Instance()) {
//         places->OpenTeam3D();
//         places->ShowTeam(FightTeam::Instance()->ToPlayRole);
//     }
#include "engine/core/component.h"
#include "game/core/table_reader.h"

class Animator;
class Camera;
struct HeroData;

class Scene3DManager : public Component {
public:
    static Ref<Scene3DManager> Instance() { return _instance; }  // none outside the hub scene
    static Ref<Scene3DManager> Enter();                          // comes back from the hometown for it

    void OpenMain3D() { open(Main3D); }
    void OpenToll3D() { open(Toll3D); }
    void OpenTeam3D() { open(Team3D); }
    void StartSpark3D() { open(Spark3D); }
    void EndSpark3D();
    void CloseAll();
    void ShowTeam(const Rows<HeroData>& heroes);  // on the team's stands; an empty place invites to fill it

    ObjectRef Main3D, Toll3D, Team3D, Home3D, Spark3D;

    // ---- In the town. What isn't always there is hidden until the hub shows it
    ObjectRef Camera3D;                                   // what moves when the town is dragged
    Ref<Camera> CameraBig, CameraSmall;                   // the small one films the hero on the stand
    ObjectRef CircleStage, ModelParent;                   // the stand, and where its hero hangs
    ObjectRef MaskObject;                                 // takes the taps that are meant for buildings
    std::vector<ObjectRef> EffectClick;                   // airport, police, prison, science, arena: pressed
    std::vector<ObjectRef> FunctionName, FunctionEffect;  // prison, arena, science, tower, police, airport: open
    ObjectRef callHeroEffect, callHeroNameObj, freeCallHero, lightVariationEffect;  // at the summoning gate

    Ref<Animator> tollCameraAnimator;     // moves over the journey
    Ref<Camera> chooseCamera;             // of the team's stands
    ObjectRef teamCaream;                 // the same, to be moved
    std::vector<ObjectRef> models, plus;  // the team's stands, and what invites to fill them

    void onCreated() override { _instance = Ref<Scene3DManager>(this); }
    DESCRIBED

private:
    static Global<Ref<Scene3DManager>> _instance;
    void open(ObjectRef place);
};

// Shows things again whenever its own object is shown.
class Open3DScene : public Component {
    std::vector<ObjectRef> sthToTrueOrNot;
    void onEnabled() override;
    DESCRIBED
};
