#include "game/ui/cue_not_open.h"

Global<int> CueNotOFuntionManager::ShowID;
DESCRIBE_TYPE(CueNotOFuntionManager, fields(ModelSprite, Conditions, Tips, ModelImage, ConditionText, TipText))

void CueNotOFuntionManager::_OnPanelShown() {
    int id = ShowID;
    ModelImage->sprite = ModelSprite.at(id);
    ConditionText->text = Conditions.at(id);
    TipText->text = Tips.at(id);
}
