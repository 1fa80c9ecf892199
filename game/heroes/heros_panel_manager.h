#pragma once
// The screen of one hero: his figure and what he wears, beside it a page on each side of him. From here lead the ways
// to all that makes him stronger.
//     HerosPanelManager::role = hero;
//     ShowPanel(PanelName::HerosPanel);
#include "game/core/table_reader.h"
#include "game/ui/base_panel.h"

class HeroStage;
class HeroTab;
class Label;
class Toggle;
struct HeroData;

class HerosPanelManager : public BasePanel<HerosPanelManager> {
public:
    static Global<Shared<HeroData>> role;         // whom it shows: a record of the roster
    static const std::vector<int> specailRoleId;  // heroes who grow on a way of their own
    static bool CanShowRedpoint(const HeroData& hero);

    void UpdateHerosPanelInfo();  // it sees by itself when goods have changed
    void BtnOfSelectPanel(int ID);
    void BtnChangeRole(int num);  // -1: the one before, 1: the next
    ObjectRef figure() const;

    // ---- Ways to what makes him stronger
    void BtnOfAddExp();
    void OpenAdsChipWindow();
    void ShowRoleQualityUp();
    void BtnOfHeroBreak();
    void ChoiceHeroDes();
    void GoToUniversalDebrisPanel();
    void BtnOfEquipment(int slot);
    void BtnOfKyvex();
    void BtnOfEquipBless();
    void BtnOfOpenGrowthGift();
    void BtnOfSkillShow();
    void BtnOfSpecial();

    void onFrame() override;
    DESCRIBED

private:
    void _OnPanelCreated() override;
    void _OnPanelShown() override;
    void _OnPanelHidden() override;
    void SetRedPoint() override;
    void SetBaseInfo();
    void present();
    void ItemsManager_onAddItems() { isStale = true; }

    std::vector<Ref<Toggle>> Tabs;
    std::vector<Ref<HeroTab>> Panel;
    std::vector<ObjectRef> Equipmens;
    ObjectRef Kyvex, SkinQuality, Stars, forSpecial, Others;
    Ref<HeroStage> Stage;
    Ref<Image> Tag;
    Ref<Label> Name, KyvexName, rolePower;
    Rows<HeroData> owned;  // as they stood when the page opened: who has been seen changes his place
    int tab = 0;
    bool isStale = false;
};
