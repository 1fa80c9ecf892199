// Now and then a pillar of light stands at the summoning gate instead of its usual sparks, and a chest on the hero's
// stand: who watches a film may open it.
#include "engine/base/random.h"
#include "engine/screen/widget.h"
#include "game/ads_mail/video_play_manager.h"
#include "game/core/mdebug.h"
#include "game/flow/main_panel.h"
#include "game/flow/models.h"
#include "game/flow/scene_3d_manager.h"
#include "game/shop_events/summons.h"
#include "game/stages/tutorial_step_analy.h"

// A guide may lead to the gate, and means the gate.
static bool canShowLightVariation() {
    constexpr int kPercent = 20;
    if (TutorialStepAnaly::isLeading()) return false;
    return Random::through(0, 99) < kPercent && VideoPlayManager::isOfferedInTown(VideoPosEnum::光柱变异);
}

void MainPanelManager::LightVariation() {
    if (canShowLightVariation()) OnLightVariationAppear();
    else OnLightVariationDisappera();
}

void MainPanelManager::OnLightVariationAppear() {
    MDebug::Log("出现光柱变异事件");
    cancelCall(&MainPanelManager::SwapModel);
    SetModel(ModelParent, Models::GetLightBox());
    showLight(true);
}

void MainPanelManager::OnLightVariationDisappera() {
    MDebug::Log("没有出现光柱变异事件或消失");
    callEvery(.5f, 20, &MainPanelManager::SwapModel);
    showLight(false);
}

ObjectRef MainPanelManager::callHeroName() const { return Signs->child("Sign_召唤")->child("Open"); }

void MainPanelManager::showLight(bool on) {
    apperaLightVariation = on;
    callHeroName()->below<Label>(Hidden::With)->text = on ? "神秘光柱" : "召唤";
    auto name = callHeroName()->getOrAdd<Group>();
    stopTweens(name);  // it may be there still
    name->alpha = 1;
    if (on) fadeTo(name, .5f, .5f).loops(-1, Loop::ThereAndBack);
    if (auto places = Scene3DManager::Instance()) places->lightVariationEffect->setActive(on);
    SetShowFreeCallHero();
}

// While a summon is free, a mark floats in the gate instead of its sparks.
void MainPanelManager::SetShowFreeCallHero() {
    auto places = Scene3DManager::Instance();
    if (!places) return;
    const bool isFree = !apperaLightVariation && AllChectManager::CanShowRedpoint();
    places->freeCallHero->setActive(isFree);
    places->callHeroNameObj->setActive(!isFree);
    places->callHeroEffect->setActive(!isFree && !apperaLightVariation);
}
