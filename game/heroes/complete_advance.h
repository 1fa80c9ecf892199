#pragma once
// Celebrates a hero's new stars.
//     CompleteAdvanceManager::Raise(hero, hero->Quality + 1);  // when he has been paid for
#include "engine/screen/widget.h"
#include "game/core/table_reader.h"
#include "game/ui/base_panel.h"

class HeroStage;
struct HeroData;

class CompleteAdvanceManager : public BasePanel<CompleteAdvanceManager> {
public:
    static Global<Shared<HeroData>> CompleteAdvanceRole;
    static Global<PanelName> backPanel;              // where its exit leads
    static Global<int> UnComleteAdvanceRoleQuality;  // his stars before
    static const PanelName kPanel, kUsualWay;
    static void OnShow(const Shared<HeroData>& hero, PanelName back = kUsualWay);
    static void Raise(const Shared<HeroData>& hero, int stars, PanelName back = kUsualWay);

    void BtnExit();
    DESCRIBED

private:
    void _OnPanelShown() override;
    void _OnPanelHidden() override;
    Routine reveal();

    Ref<HeroStage> Stage;
    std::vector<ObjectRef> CallEffect, EffectStarParent, Facts;
    ObjectRef HeroNatureParent;
    Ref<Image> Tag;
    Ref<Label> Name, Level;
};
