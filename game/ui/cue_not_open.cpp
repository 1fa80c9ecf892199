#include "game/ui/cue_not_open.h"

void CueNotOFuntionManager::_OnPanelShown() {
    int id = ShowID;
    ModelImage->sprite = ModelSprite.at(id);
    ConditionText->text = Conditions.at(id);
    TipText->text = Tips.at(id);
}
