#pragma once
// Raises one skill of a hero for gold: what it is now, and what it will be.
#include "game/core/table_reader.h"
#include "game/ui/base_panel.h"

class Image;
class Label;
class PriceButton;
struct HeroData;
struct SkillData;

class LevelUpSkillManager : public BasePanel<LevelUpSkillManager> {
public:
    static Global<Shared<HeroData>> LevelUpSkillRole;
    static Global<int> CurLevelSkillIndex;  // in his skills

    void ShowSkillInfo();
    void ClickSure();
    void ClickCancel() { HidePanelSelf(); }
    DESCRIBED

private:
    void _OnPanelShown() override { ShowSkillInfo(); }
    void _OnPanelHidden() override;
    Shared<SkillData> skill() const;

    Ref<Image> skillIcon;
    Ref<Label> skillName, DescText;
    std::vector<Ref<Label>> Now, After;  // level, effect, cooldown
    Ref<PriceButton> Sure;
};
