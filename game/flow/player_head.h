#pragma once
// The player chooses whose picture stands for him: one of his heroes, or of their skins.
#include "engine/screen/widget.h"
#include "game/ui/base_panel.h"

class PlayerHeadManager : public BasePanel<PlayerHeadManager> {
public:
    struct PlayerHeadUI {
        ObjectRef PlayerHeadGo;
        Ref<Image> PlayerHeadHighLight, PlayerHeadicon;
    };

    void ClickChoiceHead(int index);
    void BntChoice();
    void BenCancel() { HidePanelSelf(); }
    void BtnOfRename();
    int GetHeadIndex(const std::string& icon) const;  // -1 if it isn't offered
    DESCRIBED

private:
    void _OnPanelCreated() override { CreatHeadCell(8); }
    void _OnPanelShown() override { InitUI(); }
    void _OnPanelHidden() override;
    void CreatHeadCell(int count);
    void SetHeadData(ObjectRef cell);
    void InitUI();

    ObjectRef HeadItem, HeadItemParent;
    std::vector<std::string> activityHead;  // pictures that events unlock
    std::vector<PlayerHeadUI> PlayerHeadUIList;
    std::vector<std::string> headIconList;
    int CurHeadIconIndex = -1;
};
