#include "game/flow/open_new_functions.h"

#include "game/core/player_data_manager.h"
#include "game/core/player_prefs.h"
#include "game/flow/main_panel.h"
#include "game/ui/screens.h"

DESCRIBE_TYPE(OpenNFuntionManager, fields(FuntionImage, FuntionsSprite, Names, Texts, FuntionName, FuntionText))

static constexpr const char* kShown = "YetShow";  // the progress of the last announcement, less one
static int stageReached() { return PlayerDataManager::Instance()->Player.Scene; }

void OpenNFuntionManager::ReadOldData() { MPlayerPrefs::GetInt(kShown); }

void OpenNFuntionManager::_OnPanelShown() {
    if (auto opened = announcedScreen(stageReached())) {
        FuntionImage->sprite = FuntionsSprite.at(opened->announced);
        FuntionName->text = Names.at(opened->announced);
        FuntionText->text = Texts.at(opened->announced);
    }
    MPlayerPrefs::SetInt(kShown, stageReached() - 1);
}

void OpenNFuntionManager::_OnPanelHidden() {
    if (auto hub = MainPanelManager::Instance()) hub->OpenNewFunction(stageReached() - 1, FuntionImage->sprite);
}
