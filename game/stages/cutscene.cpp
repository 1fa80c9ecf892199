#include "game/stages/cutscene.h"

#include "engine/core/animator.h"
#include "engine/screen/input.h"
#include "game/flow/levels.h"
#include "game/heroes/hero_data.h"
#include "game/heroes/hero_ids.h"
#include "game/heroes/role_data_manager.h"

DESCRIBE_TYPE(Cutscene, optional(finished), calls(Skip))
DESCRIBE_TYPE(CutsceneMsg, fields(cutscene, button))

void Cutscene::onFrame() {
    if (get<Animator>()->normalizedTime() >= 1 || Keys::pressed("escape")) Skip();
}
void Cutscene::Skip() {
    if (!std::exchange(over, true)) finished();
}

void CutsceneMsg::onStarted() { cutscene->finished.add(this, &CutsceneMsg::Finish); }

void CutsceneMsg::Finish() {
    if (std::exchange(alreadFinsh, true)) return;
    auto heroes = RoleDataManager::Instance();
    heroes->FightRoleList = {heroes->CreateRole(HeroId::翊镝, HeroData::kTopQuality, HeroData::kUsualTopLevel)};
    button->hide();
    Levels::Instance()->EnterLevel("jiaoxue", GameType::Tutorial, true);
}
