#pragma once
// The home of the mountain knight's legend, and the page on which two friends lend him their strength for a form.
#include "engine/screen/controls.h"
#include "game/ui/base_panel.h"

class GoodsCost;

class ZhengLuMainPanelManager : public BasePanel<ZhengLuMainPanelManager> {
public:
    static constexpr const char* SAVE_TEACH = "df54a531fds4f5112sd5sa456";  // he has told of himself

    void BtnOfTeach();
    void BtnOfZhengluOrigin();
    void BtnOfDrakBlade();
    void BtnOfChallenge();
    void BtnOfToZhengLuCompound(int id);
    void BtnOfZhengLuCompoundTips(int id);
    DESCRIBED

private:
    void _OnPanelShown() override;
    void RefreshUI();
    std::vector<ObjectRef> Forms, compoundButtonMask;
    ObjectRef challengeMask, redPoint, trialPoint, Origin, Growth, KnightStars;
    Ref<Label> KnightLevel;
    int zhengluQuality = 0;
};

class ZhengLuCompoundManager : public BasePanel<ZhengLuCompoundManager> {
public:
    static Global<int> zhengluCompoundId;
    static const PanelName kPanel;
    static void OnShow(int id) { zhengluCompoundId = id; }

    void BtnOfCompound();
    void CloseAnim();  // what it is all about was seen
    DESCRIBED

private:
    void _OnPanelShown() override;
    void RefreshUI();
    void ItemsManager_onAddItems();

    ObjectRef notGetParent, gotParent, compoundMask, modelLParent, modelRParent, Skills;
    std::vector<ObjectRef> Form;  // before he has it, and then
    Ref<GoodsCost> CostL, CostR, CostPlasma;
    Ref<Label> NameL, NameR, FormName;
};
