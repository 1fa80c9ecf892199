#include "game/flow/open_new_functions.h"

#include "engine/base/lists.h"
#include "engine/base/numbers.h"
#include "engine/base/text.h"
#include "game/core/player_data_manager.h"
#include "game/core/player_prefs.h"
#include "game/core/reset_table.h"
#include "game/flow/main_panel.h"
#include "game/ui/screens.h"

DESCRIBE_TYPE(OpenNFuntionManager, fields(FuntionImage, FuntionsSprite, Names, Texts, FuntionName, FuntionText))

static constexpr const char* kShown = "YetShow";        // the progress of the last announcement, less one
static constexpr const char* kUntold = "openedUntold";  // when he won on and on without a look at the town
int stageReached() { return PlayerDataManager::Instance()->Player.Scene; }

void OpenNFuntionManager::ReadOldData() { MPlayerPrefs::GetInt(kShown); }
static const AtReset oldAnnouncement("OpenNFuntionManager::ReadOldData", OpenNFuntionManager::ReadOldData);

static std::vector<int> untold() {
    std::vector<int> stages;
    for (auto& text : split(MPlayerPrefs::GetString(kUntold), ","))
        if (int stage = readInt(text, 0); announcedScreen(stage)) stages.push_back(stage);
    return stages;
}
static void keepUntold(const std::vector<int>& stages) { MPlayerPrefs::SetString(kUntold, join(stages, ",")); }

void OpenNFuntionManager::remember(int progress) {
    auto stages = untold();
    if (!announcedScreen(progress) || contains(stages, progress)) return;
    stages.push_back(progress);
    keepUntold(stages);
}

int OpenNFuntionManager::due() {
    if (auto stages = untold(); !stages.empty()) return stages.front();
    const bool isNews = MPlayerPrefs::GetInt(kShown) != stageReached() - 1 && announcedScreen(stageReached());
    return isNews ? stageReached() : 0;
}

void OpenNFuntionManager::_OnPanelShown() {
    told = due();
    if (auto opened = announcedScreen(told)) {
        FuntionImage->sprite = FuntionsSprite.at(opened->announced);
        FuntionName->text = Names.at(opened->announced);
        FuntionText->text = Texts.at(opened->announced);
    }
    MPlayerPrefs::SetInt(kShown, stageReached() - 1);
    auto stages = untold();
    std::erase(stages, told);
    keepUntold(stages);
}

void OpenNFuntionManager::_OnPanelHidden() {
    if (auto hub = MainPanelManager::Instance()) hub->OpenNewFunction(told - 1, FuntionImage->sprite);
}
