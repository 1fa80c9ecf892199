/*
 * Builds the show from the panel that the forms table names for the compound, stands three models
 * in it and leaves the pace to the calls its animation makes. From begin to destruction the return
 * flag of ScreenParts is off and both kinds of music are stopped. OnAnimaEnd ends the object and
 * hands control back to the caller; onDestroyed restores flag and music, unless isEnding holds.
 */
#include "game/legends/zhenglu_fusion.h"

#include "engine/core/animator.h"
#include "engine/core/frame.h"
#include "engine/core/template.h"
#include "game/flow/models.h"
#include "game/flow/screen_parts.h"
#include "game/heroes/hero_data.h"
#include "game/legends/zhenglu_forms.h"
#include "game/ui/audio_manager.h"
#include "game/ui/base_panel.h"
#include "game/ui/ui_manager.h"

DESCRIBE_TYPE(ZhengLuCompoundAnimManager, fields(Left, Right, Form, ringAnima),
              calls(OpenRingAnima, OnAnimaEnd, Pose, Hear))

void ZhengLuCompoundAnimManager::Play(int compound, Action<> done) {
    const std::string name = std::string("legends/") + ZhengluForms::compound(compound).animatorPanelName;
    auto show = makeFrom(name, {.parent = UIManagerBase::Instances()->object()})->get<ZhengLuCompoundAnimManager>();
    show->begin(compound, done);
}

void ZhengLuCompoundAnimManager::begin(int compound, Action<> then) {
    done = then;
    // The old value is kept, so a flag that was already off stays off afterwards.
    couldReturn = std::exchange(ScreenParts::Instance()->isCanReturn, false);
    AudioManager::Instance()->StopSecondBGM();
    AudioManager::Instance()->StopBGM();
    auto& [left, right] = ZhengluForms::compound(compound).modelName;
    AnyPanel::SetModel(Left, Models::GetRoleModel(left));
    AnyPanel::SetModel(Right, Models::GetRoleModel(right));
    // Compound 0 shows the model of row 1: the row is one past the compound.
    AnyPanel::SetModel(Form, Models::GetSRoleModel(ZhengluForms::row(compound + 1)->RoleModel));
}

void ZhengLuCompoundAnimManager::Pose(std::string state) {
    for (ObjectRef side : {Left, Right})
        if (auto animator = side->below<Animator>()) animator->play(state);
}
void ZhengLuCompoundAnimManager::Hear(std::string sound) { AudioManager::Instance()->PlayButton(sound); }

void ZhengLuCompoundAnimManager::OpenRingAnima() { ringAnima->play("Open"); }
void ZhengLuCompoundAnimManager::OnAnimaEnd() {
    // The action moves to a local first, because destroying the object can take its members with
    // it.
    Action<> next = std::exchange(done, {});
    object()->destroy();
    next();
}

void ZhengLuCompoundAnimManager::onDestroyed() {
    if (isEnding()) return;
    ScreenParts::Instance()->isCanReturn = couldReturn;
    auto screens = UIManagerBase::Instances();
    screens->PlayBGM(screens->GetCurrentOpenPanel());
}
