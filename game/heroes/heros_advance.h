#pragma once
// One more star for a hero: what it brings, and what it takes. Fragments and gold pay for it, or a voucher.
//     HerosAdvanceManager::role = hero;
//     ShowPanel(PanelName::HerosAdvance_Window);
#include "game/core/table_reader.h"
#include "game/ui/base_panel.h"

class GoodsCost;
class HeroStage;
class Image;
class Label;
class RecyclingList;
class Tile;
struct HeroData;
struct ItemData;

class HerosAdvanceManager : public BasePanel<HerosAdvanceManager> {
public:
    static Global<Shared<HeroData>> role;
    static Global<bool> IsPlayerTeah;  // a guide goes on from here

    void BtnOfSure();
    void BtnAddDebris();
    void BtnUseAdvancedVolume();
    DESCRIBED

private:
    void _OnPanelShown() override;
    void _OnPanelHidden() override;
    void onFrame() override;
    void draw();
    void ItemsManager_onAddItems() { isStale = true; }
    Action<> wayToFragments();  // none: the usual question
    void tellWhereFragmentsAre();

    Ref<HeroStage> Stage;
    ObjectRef StarsNow, StarsNext, SkillBox;
    std::vector<ObjectRef> Facts;
    Ref<GoodsCost> Debris, Gold;
    Ref<Image> SkillIcon;
    Ref<Label> SkillName, SkillDes;
    bool isStale = false;
};

// Which of the vouchers that suit him.
class UseAdvancedManager : public BasePanel<UseAdvancedManager> {
public:
    static Global<Shared<HeroData>> UseAdvancedRole;

    void ChoiceAdevanceVolume(int itemIndex);
    void BtnChoice();
    void BtnCancel() { BaseReturn(); }
    DESCRIBED

private:
    void _OnPanelShown() override;

    std::vector<Ref<Tile>> Vouchers;
    Ref<Label> ShowAdvancedName, ShowAdvancedDes;
    Ref<class Button> ChioceAdvanced;
    Rows<ItemData> fitting;
    int chosen = -1;
};
