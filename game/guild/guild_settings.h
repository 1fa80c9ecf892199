#pragma once
// What those who lead the guild set: its members' titles, who may join, and its notice.
#include "game/guild/union_records.h"
#include "game/ui/base_panel.h"

class InputField;
class Label;
class Toggle;

// ---- Titles -------------------------------------------------------------------------------------------------------

class UnionLevelManagerWindow : public BasePanel<UnionLevelManagerWindow> {
public:
    void RefreshUI();
    void BtnOfModifyPrefix(int index);
    DESCRIBED

private:
    void _OnPanelShown() override { RefreshUI(); }
    std::vector<Ref<Label>> unionLevelName, unionLevelDescription;  // the lowest first
};
class ModifyUnionLevelWindow : public BasePanel<ModifyUnionLevelWindow> {
public:
    static Global<int> SelectedID;  // of the title, from 0
    void BtnOfModifyLevelName();
    DESCRIBED

private:
    void _OnPanelShown() override;
    void RefreshUI();
    void GetModifyInfo(const URLbackInfo& reply);
    Ref<InputField> NewLevelName;
};

// ---- Who may join -------------------------------------------------------------------------------------------------

class UnionApplySettingWindow : public BasePanel<UnionApplySettingWindow> {
public:
    void BtnOfModifySetting();
    DESCRIBED

private:
    void _OnPanelShown() override;
    void _OnPanelHidden() override;  // what was switched counts from then on
    bool IsModifySetting() const;
    void ModifyAutomaticApproval();
    void GetModifyInfo(const URLbackInfo& reply);
    Ref<Toggle> AutomaticApproval;
    Ref<Label> CurrentFightPowerTxt;
    int NeedApproveTag = 0;
};
class ModifyUnionFightLimitWindow : public BasePanel<ModifyUnionFightLimitWindow> {
public:
    void BtnOfModifyFightPower();
    DESCRIBED

private:
    void _OnPanelShown() override;
    void GetModifyInfo(const URLbackInfo& reply);
    Ref<InputField> NewFightPowerTxt;
};

// ---- Its notice ---------------------------------------------------------------------------------------------------

class ModifyUnionNoticeWindow : public BasePanel<ModifyUnionNoticeWindow> {
public:
    void BtnOfConfirm();
    DESCRIBED

private:
    void _OnPanelShown() override;
    void GetModifyInfo(const URLbackInfo& reply);
    Ref<InputField> NoticeTxt;
};
