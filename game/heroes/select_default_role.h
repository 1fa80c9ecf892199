#pragma once
// A new player chooses his first hero, once.
#include <array>

#include "engine/core/shared.h"
#include "engine/screen/widget.h"
#include "game/ui/base_panel.h"

struct HeroData;

class SelectDRoleManager : public BasePanel<SelectDRoleManager> {
public:
    static constexpr std::array offered{5016, 5017, 5015};

    std::vector<Shared<HeroData>> Roles;
    int beSelectRoleID = 0;  // which of them

    void BtnOfSelectRole(int id);
    void BtnDownOfShowSkill(int skill);  // of the chosen hero
    void BtnUpOfShowSkill();
    void BtnOfSureSelect();
    DESCRIBED

private:
    void _OnPanelCreated() override;
    void showHero(ObjectRef card, const HeroData& hero);

    std::vector<ObjectRef> Cards, SelectPanel;  // SelectPanel: what shows that one is chosen
    std::vector<Ref<Image>> Skills;
    std::vector<std::string> Ways;  // how each kind of hero fights
    Ref<Label> ChosenName, Story;
    ObjectRef SkillTip;
    Ref<Label> SkillDescrib;
};
