#pragma once
// From level 60 to 80 a hero breaks through: each try is paid, and brings a little, a good deal, or a lot.
//     ShowPanel<HeroBreakManager>(hero);
#include "engine/screen/widget.h"
#include "game/core/table_reader.h"
#include "game/heroes/growth_data.h"
#include "game/ui/base_panel.h"

class GoodsCost;
class HeroStage;
struct HeroData;

class HeroBreakManager : public BasePanel<HeroBreakManager> {
public:
    static Global<Shared<HeroData>> role;
    static const PanelName kPanel;
    static void OnShow(const Shared<HeroData>& hero) { role = hero; }
    static const std::vector<int> breakUseUniversalDebris;  // who takes universal fragments, three for one

    static int fragmentsFor(const HeroData& hero);  // his own that a try takes; 0: none, or he can't break
    // Pays a try, and tells which of its gains came; none if there was too little for it
    static std::optional<size_t> attempt(const Shared<HeroData>& hero, Action<> tooPoor = {});
    void BtnOfBreak();
    DESCRIBED

private:
    void _OnPanelShown() override;
    void RefreshUI();
    void showCosts();
    void InitEffect();
    void ItemsManager_onAddItems() { showCosts(); }
    void WaitTime() { isCanClick = true; }
    void celebrate(size_t gain, int levelBefore);

    HeroBreakClass heroBreakData;
    bool isCanClick = true;
    Ref<HeroStage> Stage;
    Ref<Label> Name, level, Percent, Gain, GainText;
    Ref<Box> expValue;
    std::vector<Ref<GoodsCost>> needItem;
    ObjectRef breakImage, Costs, Complete, Try;
};
