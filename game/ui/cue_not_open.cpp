#include "game/ui/cue_not_open.h"

#include "game/ui/screens.h"

Global<int> CueNotOFuntionManager::ShowID;
DESCRIBE_TYPE(CueNotOFuntionManager, fields(ModelSprite, Conditions, Tips, ModelImage, ConditionText, TipText))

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
