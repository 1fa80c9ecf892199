/*
 * Runs the entrance pages of two hero legends. A page that is shown puts its hero on the stage and
 * sets its locks and dots from what the managers and the mission chain report; its buttons then
 * open the pages behind it. The first legend also has an invitation that depends on the player's
 * level, and two tutorials. Their progress is one saved number that moves from NeverHere through
 * ToldOfCapsules to ToldOfFusion.
 */
#include "game/legends/legend_doors.h"

#include "game/core/mdebug.h"
#include "game/core/panel_name.h"
#include "game/core/player_data_manager.h"
#include "game/core/player_prefs.h"
#include "game/core/time_data_manager.h"
#include "game/heroes/hero_ids.h"
#include "game/heroes/hero_stage.h"
#include "game/heroes/role_data_manager.h"
#include "game/legends/capsule_form.h"
#include "game/legends/epic_mission_manager.h"
#include "game/legends/jihan_stories.h"
#include "game/legends/yingche_call_manager.h"
#include "game/shop_events/hero_packs.h"
#include "game/stages/tutorial_step_analy.h"
#include "game/ui/tips_window.h"

DESCRIBE_TYPE(YingcheMainPanel, fields(Stage, CallDot, FuseDot, GiftDot),
              calls(BtnOfPlot, BtnOfFuse, BtnOfLodge, BtnOfGift))
DESCRIBE_TYPE(YingcheActivityWindow, fields(Stage, lockShow, unlockShow), calls(BtnOfOpen, BtnOfExit))
DESCRIBE_TYPE(JihanMainPanel, fields(Stage, FinalLock, ThanksDot),
              calls(BtnOfPlot, BtnOfSublimate, BtnOfFuse, BtnOfFinal))

static Shared<HeroData> legendHero(int id) { return RoleDataManager::Instance()->FindRoleInRolelist(id); }

// ---- 瑛澈 ---------------------------------------------------------------------------------------------------------

void YingcheMainPanel::_OnPanelShown() {
    Stage->present(*legendHero(HeroId::瑛澈));
    // The dots are set again when ClearData is raised while the page is in use; the direct call
    // after it sets them for now.
    listen(TimeDataManager::ClearData, &YingcheMainPanel::showCalls);
    showCalls();
    // Without a free draw the saved state stays NeverHere, so the tutorial can still begin at a
    // later visit. Once it begins, the new state is saved first and this branch is not taken
    // again.
    if (MPlayerPrefs::GetInt(SAVE_PLAY_TEACH) != NeverHere || !YingcheCallManager::draw.isFree()) return;
    MPlayerPrefs::SetInt(SAVE_PLAY_TEACH, ToldOfCapsules);
    TutorialStepAnaly::Instance()->BeginTutorial("yingcheTeach1");
}

void YingcheMainPanel::showCalls() {
    CallDot->setActive(YingcheCallManager::draw.isFree());
    FuseDot->setActive(CapsuleForm::isAnyReady());
    GiftDot->setActive(YingcheFinalGiftPanel::isWanted());
}

// Follows the capsule tutorial: from NeverHere nothing happens, and from ToldOfFusion nothing
// happens again. If the hero is already owned, the state is left as it is.
void YingcheMainPanel::tellOfFusion() {
    if (MPlayerPrefs::GetInt(SAVE_PLAY_TEACH) != ToldOfCapsules || legendHero(HeroId::瑛澈)->isOwn) return;
    MPlayerPrefs::SetInt(SAVE_PLAY_TEACH, ToldOfFusion);
    TutorialStepAnaly::Instance()->BeginTutorial("FuseTeach");
}

void YingcheMainPanel::BtnOfPlot() {
    MDebug::Log("剧情");
    ShowPanel(PanelName::YingcheLegendFightPanel);
}
void YingcheMainPanel::BtnOfFuse() {
    MDebug::Log("融合");
    ShowPanel(PanelName::YingcheFusePanel);
}
void YingcheMainPanel::BtnOfLodge() {
    MDebug::Log("寄宿");
    ShowPanel(PanelName::YingcheCallPanel);
}
void YingcheMainPanel::BtnOfGift() {
    MDebug::Log("礼包");
    ShowPanel(PanelName::YingcheFinalGiftPanel);
}

void YingcheActivityWindow::_OnPanelShown() {
    // At level 14 lockShow is on, at 15 unlockShow is. The legend selection page has the same 15
    // in its own table, so the two numbers must change together.
    constexpr int kOpensAt = 15;
    const bool isOpen = PlayerDataManager::Instance()->Player.Level >= kOpensAt;
    Stage->present(*legendHero(HeroId::瑛澈));
    lockShow->setActive(!isOpen);
    unlockShow->setActive(isOpen);
}
void YingcheActivityWindow::BtnOfOpen(bool isOpen) {
    if (!isOpen) return sayTip("未达到领取要求");
    HidePanelSelf();
    ShowPanel(PanelName::YingcheMainPanel);
}

// ---- 骥晗 ---------------------------------------------------------------------------------------------------------

void JihanMainPanel::_OnPanelShown() {
    Stage->present(*legendHero(HeroId::骥晗));
    FinalLock->setActive(!JihanLegendFightPanel::isReached(JihanLegendFightPanel::kFinal));
    ThanksDot->setActive(JihanEpicMissionDataManager::chain.hasThanks());
}
void JihanMainPanel::BtnOfPlot() { ShowPanel(PanelName::JihanLegendFightPanel); }
void JihanMainPanel::BtnOfSublimate() { ShowPanel(PanelName::JihanEpicMissionPanel); }
void JihanMainPanel::BtnOfFuse() { ShowPanel(PanelName::LegendExchangePanel); }

void JihanMainPanel::BtnOfFinal() {
    using List = JihanLegendFightPanel;
    // kFinal is 4, the fifth place in mapLimit, behind mission 78. This door leads there without
    // the list page, so it has to ask isReached itself and tell what is missing.
    List::isReached(List::kFinal) ? List::toFinal(*this) : List::tellMissing(List::kFinal);
}
