#pragma once
// How the mountain knight wins a form: two friends come, a ring opens between them, they go into its light, and out of
// it he steps. Who has seen enough presses anywhere. It only shows: what is paid and given happens in `done`, and never
// if the show is torn down before its end.
//     ZhengLuCompoundAnimManager::Play(2, {this, &Page::CloseAnim});
#include "engine/core/action.h"
#include "engine/core/component.h"
#include "engine/core/values.h"

class Animator;

class ZhengLuCompoundAnimManager : public Component {
public:
    static void Play(int compound, Action<> done);

    // ---- Told by its animation, and by a tap
    void OpenRingAnima();
    void OnAnimaEnd();
    void Pose(std::string state);  // of both friends
    void Hear(std::string sound);
    void onDestroyed() override;
    DESCRIBED

private:
    void begin(int compound, Action<> done);
    ObjectRef Left, Right, Form;  // where they stand
    Ref<Animator> ringAnima;
    Action<> done;
    bool couldReturn = true;
};
