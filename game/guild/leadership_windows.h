#pragma once
// What those who lead the guild decide: the menu of it, its next level, and who follows an absent president.
#include <optional>

#include "engine/base/dates.h"
#include "game/guild/union_records.h"
#include "game/ui/base_panel.h"

class Label;

class UnionManagerWindow : public BasePanel<UnionManagerWindow> {
public:
    void BtnOfMemberManager();
    void BtnOfLevelManger();
    void BtnOfRequestSetting();
    void BtnOfModifyNotice();
    DESCRIBED
};

class UpgradeUnionWindow : public BasePanel<UpgradeUnionWindow> {
public:
    void BtnOfConfirmUpgrade();
    DESCRIBED

private:
    void _OnPanelShown() override;
    void GetAgreeInfo(const URLbackInfo& reply);
    Ref<Label> LevelNow, LevelNext, consumContributionTxt, consumMoneyTxt, totalContributionTxt, totalMoneyTxt;
    ObjectRef Upgrade;
};

// Who gave more than the one who has applied takes his place. After two days he is president.
class ApplyChairmanWindow : public BasePanel<ApplyChairmanWindow> {
public:
    void BtnOfApplyChirman();
    void onFrame() override;
    DESCRIBED

private:
    void _OnPanelShown() override;
    void askWho();
    void GetApplyPreInfo(const UnionerApply& reply);
    void ApplyUnionPost();
    void GetApplyInfo(const URLbackInfo& reply);
    void ShowCutDownTime();
    Ref<Label> NameTxt, ContributionTxt, CutDownTxt;
    ObjectRef Applicant, Nobody;
    std::optional<DateTime> endTime;  // while it is counted
};
