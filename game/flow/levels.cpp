// The ways into levels and out of them, and the screens at their end.
#include "engine/core/scene.h"
#include "game/core/data_manager.h"
#include "game/flow/game_manager.h"
#include "game/flow/scene_loaders.h"
#include "game/flow/ui_game_manager.h"
#include "game/heroes/role_data_manager.h"
#include "game/stages/map_data.h"
#include "game/ui/ui_manager.h"

constexpr int kTutorialStage = 300;

// Whatever changes scenes does so behind the loading panel, once that covers the screen.
void UIGameManager::coverThen(Action<> action) {
    GameManager::Instance()->gamestate = GameState::Loading;
    GameManager::Instance()->isLoading = true;
    LoadingPanel->get<LoadingManager>()->OnShow(action);
}

void UIGameManager::EnterLevel(const std::string& LevelName, GameType type, bool recordPanel) {
    coverThen(Action<>(this, [this, LevelName, type, recordPanel] {
        gameType = type;
        if (!LevelName.empty()) EnterLoadingManager::SceneName = LevelName;
        EnterLoadingManager::recordPanel = recordPanel;
        LoadingPanel->get<EnterLoadingManager>()->enable();
        isInGame = true;
        if (type == GameType::Tutorial) saveCurrentLevel = std::exchange(CurrentLevel.get(), kTutorialStage);
    }));
    UIManagerBase::Instances()->HidePanel(PanelName::PVPReadyFightPanel);
    LoadingPanel->show();
}

void UIGameManager::ExitLevel(bool ToMianPanel, DoSthExitComplete sth, PanelName JumpToPanel) {
    coverThen(Action<>(this, [this, ToMianPanel, sth, JumpToPanel] {
        if (saveCurrentLevel != -1) CurrentLevel = std::exchange(saveCurrentLevel, -1);
        bool wasTutorial = gameType == GameType::Tutorial;  // after it the player chooses a first hero
        ExitLoadingManager::ToMainPanel = ToMianPanel && !wasTutorial;
        ExitLoadingManager::JumpPanelName = wasTutorial ? PanelName::SelectDefaultRole : JumpToPanel;
        ExitLoadingManager::sth = wasTutorial ? DoSthExitComplete() : sth;
        LoadingPanel->get<ExitLoadingManager>()->enable();
        isInGame = false;
    }));
    LoadingPanel->show();
}

void UIGameManager::SetCover_MainMask(bool active) {
    if (active) LoadingPanel->get<LoadingManager>()->OnShow({});
    LoadingPanel->setActive(active);
}
void UIGameManager::JudgeOpenNFuntion() {}
