#pragma once
// The places behind the screens of the hub scene: the town, the journey, the team's stands, the tower. One shows at a
// time; the screen that shows one hides it again when it closes.
//     if (auto places = Scene3DManager::Instance()) places->OpenTeam3D();
#include "engine/core/component.h"

class Animator;
class Camera;

class Scene3DManager : public Component {
public:
    static Ref<Scene3DManager> Instance() { return _instance; }  // none outside the hub scene

    void OpenMain3D() { open(Main3D); }
    void OpenToll3D() { open(Toll3D); }
    void OpenTeam3D() { open(Team3D); }
    void StartSpark3D() { open(Spark3D); }
    void EndSpark3D();
    void CloseAll();

    ObjectRef Main3D, Toll3D, Team3D, Home3D, Spark3D;
    Ref<Camera> chooseCamera;             // of the team's stands
    Ref<Animator> tollCameraAnimator;     // moves over the journey
    std::vector<ObjectRef> models, plus;  // the team's stands, and what invites to fill them

    void onCreated() override { _instance = Ref<Scene3DManager>(this); }
    DESCRIBED

private:
    static Global<Ref<Scene3DManager>> _instance;
    void open(ObjectRef place);
};
