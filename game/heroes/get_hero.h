#pragma once
// Presents a hero whom the player has just won: an arrival with light and voice, then who he is and what he can do.
//     GetHeroWindowManager::Welcome(hero, PanelName::BackpackPanel);
#include "engine/core/shared.h"
#include "engine/screen/controls.h"
#include "engine/screen/widget.h"
#include "game/ui/base_panel.h"

struct HeroData;
class HeroStage;

class GetHeroWindowManager : public BasePanel<GetHeroWindowManager> {
public:
    static Global<Shared<HeroData>> role;
    static Global<PanelName> toPanelName;  // where its exit leads
    static Global<bool> ShowSecondHero;    // another comes after this one
    static Global<bool> IsPlayTeach;       // a tutorial goes on from here
    static const PanelName kPanel;
    static void OnShow(PanelName panelName, bool showSecond) {
        toPanelName = panelName;
        ShowSecondHero = showSecond;
    }
    // Opens it over the screen that is there; its exit leads to `next`.
    static void Welcome(const Shared<HeroData>& hero, PanelName next, bool showSecond = false);

    void PointDownShowSkill(int skill);
    void PointUpCloseSkill();
    void BtnExit();
    void SetDefaultInfo();
    DESCRIBED

private:
    void _OnPanelShown() override;
    void _OnPanelHidden() override;
    Routine reveal();
    void clearStage();

    Ref<Label> Title, Name, Level, Race, GetDifficulty, BackInfo, ShowSkillInfo;
    Ref<Image> Tag;
    Ref<Button> Exit;
    std::vector<Ref<Image>> Skill;
    Ref<HeroStage> Stage;
    ObjectRef StarManager, ShowSkillInfoParent, HeroNatureParent;
    std::vector<ObjectRef> CallEffect;  // his call, and his arrival
};
