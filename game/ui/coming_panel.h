#pragma once
// Stands for a screen whose feature is still being built.
#include "engine/screen/widget.h"
#include "game/ui/base_panel.h"

class ComingPanel : public AnyPanel {
    Ref<Label> Title;
    void _OnPanelCreated() override;
    void _OnPanelShown() override;
    DESCRIBED
};
