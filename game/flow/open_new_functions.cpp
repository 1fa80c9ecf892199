#include "game/flow/open_new_functions.h"

#include "game/core/player_data_manager.h"
#include "game/core/player_prefs.h"
#include "game/flow/main_panel.h"

DESCRIBE_TYPE(OpenNFuntionManager, fields(FuntionImage, FuntionsSprite, Names, Texts, FuntionName, FuntionText))

static constexpr const char* kShown = "YetShow";  // the progress of the last announcement, less one
static int stageReached() { return PlayerDataManager::Instance()->Player.Scene; }

void OpenNFuntionManager::ReadOldData() { MPlayerPrefs::GetInt(kShown); }

void OpenNFuntionManager::_OnPanelShown() {
    static const std::map<int, size_t> pictures{{6, 0}, {8, 2}, {10, 1}, {15, 3}, {19, 4}, {24, 5}, {28, 6}};
    if (auto found = pictures.find(stageReached()); found != pictures.end()) {
        FuntionImage->sprite = FuntionsSprite.at(found->second);
        FuntionName->text = Names.at(found->second);
        FuntionText->text = Texts.at(found->second);
    }
    MPlayerPrefs::SetInt(kShown, stageReached() - 1);
}

void OpenNFuntionManager::_OnPanelHidden() {
    if (auto hub = MainPanelManager::Instance()) hub->OpenNewFunction(stageReached() - 1, FuntionImage->sprite);
}
