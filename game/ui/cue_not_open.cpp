#include "game/ui/cue_not_open.h"

#include "engine/base/text.h"
#include "game/core/data_manager.h"
#include "game/core/panel_name.h"
#include "game/stages/map_data.h"
#include "game/ui/screens.h"

Global<int> CueNotOFuntionManager::ShowID;
DESCRIBE_TYPE(CueNotOFuntionManager, fields(ModelSprite, Conditions, Tips, ModelImage, ConditionText, TipText))

std::string stageBefore(PanelName screen) {
    return isUnlocked(screen) ? "" : DataManager::Instance()->MapDatas[screenRow(screen).opensAt - 1]->MapChapter;
}
std::string whenItOpens(PanelName screen) {
    const std::string stage = stageBefore(screen);
    return stage.empty() ? "" : fillIn("通关{0}后开放", stage);
}

PanelName CueNotOFuntionManager::NoticeOf(PanelName closed) {
    ShowID = screenRow(closed).notice;
    return PanelName::CueNotOpen_Window;
}

void CueNotOFuntionManager::_OnPanelShown() {
    int id = ShowID;
    ModelImage->sprite = ModelSprite.at(id);
    ConditionText->text = Conditions.at(id);
    TipText->text = Tips.at(id);
}
