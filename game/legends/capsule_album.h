#pragma once
// The album of all capsules. One that was ever the player's stays in it.
#include "engine/screen/widget.h"
#include "game/core/table_reader.h"
#include "game/ui/base_panel.h"

struct ItemData;
class CapsuleItem;

class YingcheCapsuleMapPanel : public BasePanel<YingcheCapsuleMapPanel> {
public:
    DESCRIBED

private:
    void _OnPanelCreated() override;
    void _OnPanelShown() override { RefreshUI(); }
    void RefreshUI();
    Rows<ItemData> capsuleData;
    std::vector<Ref<CapsuleItem>> capsuleList;
    ObjectRef capsuleItemPrefab, capsuleParent;
    Ref<Label> Known;
};

class CapsuleItem : public Component {
public:
    void show(const ItemData& capsule, bool wasHad);
    DESCRIBED

private:
    // By how rare it is; the first of each for one that was never there
    std::vector<Sprite> bgImage, bgLine;
    std::vector<std::string> fontColor;
    Ref<Image> Room, Line, icon;
    Ref<Label> CapsuleName, num;
    ObjectRef starParent, dontHave;
};
