#pragma once
// Three stages of the story offer a strong hero to be tried before their fight. Who accepts plays the stage with him
// alone; nothing that happens to him is saved, and the own team is back when the stage is left.
#include "engine/core/action.h"
#include "engine/core/shared.h"
#include "game/ui/base_panel.h"

class HeroStage;
class Label;
struct HeroData;

class MonthCardDemoManager : public BasePanel<MonthCardDemoManager> {
public:
    static Global<Action<>> function_1;  // brings him into it
    static Global<Action<>> function;    // the fight goes on, whoever fights
    void Accept();
    void Decline();
    void PointDownShowSkill(int skill);
    void PointUpCloseSkill();
    DESCRIBED

private:
    void _OnPanelShown() override;
    void goOn();

    Shared<HeroData> DemoRole;
    Ref<HeroStage> Stage;
    Ref<Label> Name, Kind, Story, SkillText;
    ObjectRef SkillTip;
    std::vector<Ref<Image>> Skills;
};
