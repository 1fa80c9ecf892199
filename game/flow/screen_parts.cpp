#include "game/flow/screen_parts.h"

#include "game/ads_mail/film_screen.h"
#include "game/core/panel_name.h"
#include "game/flow/current_play.h"
#include "game/flow/game_manager.h"
#include "game/flow/play.h"
#include "game/stages/tutorial_step_analy.h"
#include "game/ui/tips_window.h"
#include "game/ui/ui_manager.h"

void ScreenParts::OpenFinalMask(bool open) { FinalMask->setActive(open); }
void ScreenParts::SetReturnButton(bool value) {
    if (ReturnButton) ReturnButton->setActive(value);  // pages have back buttons of their own
}

void ScreenParts::Return() {
    if (!isCanReturn || LoadingPanel->shown()) return;
    if (FilmScreen::GoBack()) return;
    if (TutorialStepAnaly::TutorialPlaying) return TutorialStepAnaly::Instance()->GoBack();
    if (!Play::now->isLeftByBackKey()) return;
    auto ui = UIManagerBase::Instances();
    if (!CurrentPlay::isInGame) return ui->MyReturn();
    if (TipsWindow::Instance()->GoBack()) return;
    if (ui->GetCurrentOpenPanel() == PanelName::FightPanel) {
        std::string window = ui->JudgeHavePopUpWindow();
        if (!window.empty()) ui->HidePanel(*enumValue<PanelName>(window));
        else if (GameManager::Instance()->gamestate == GameState::GameRun)  // else the fight would never begin
            ui->OpenPanel(PanelName::Setting_Window);
    } else if (PanelName shown = ui->GetCurrentOpenPanel();
               shown == PanelName::SuccessPanel || shown == PanelName::NormalFailPanel) {
        ui->MyReturn();
    }
}
