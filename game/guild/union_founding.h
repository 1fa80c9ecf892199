/*
 * Declares the two windows for founding a guild: one with a crest, a name field and the button to
 * found it, the other for picking a crest. The second is opened through a static OnShow, which
 * takes the crest chosen so far and the action for the new choice.
 */
#pragma once
// Founding a guild: a crest, a name, and what it costs once it is there.
#include "engine/screen/controls.h"
#include "game/ui/base_panel.h"

class CreateAnUnionWindow : public BasePanel<CreateAnUnionWindow> {
public:
    static constexpr int BuildUnionPrice = 2000;  // diamonds
    void BtnOfModifyIcon();
    void BtnOfCreateUnion();
    void RefreshIcon(int index);
    void onFrame() override;
    DESCRIBED

private:
    void _OnPanelShown() override;
    Ref<Image> UnionIcon;
    Ref<InputField> UnionName;
    Ref<Button> Found;
    ObjectRef Waiting;
    int RandomIconIndex = 0;
};

class ModifyUnionIcon_Window : public BasePanel<ModifyUnionIcon_Window> {
public:
    static const PanelName kPanel;
    static void OnShow(int chosen, Action<int> choose);
    void BtnOfSelectIcon();
    DESCRIBED

private:
    void _OnPanelCreated() override;
    void _OnPanelShown() override;
    void ClickChoiceUnionIcon(int index);
    static Global<int> CurrentSelectIndex;
    static Global<Action<int>> choose;
    ObjectRef Crests;
};
