#pragma once
// A skin that the player lacks can be worn for one fight. Closed on this phone.
#include "game/core/table_reader.h"
#include "game/ui/base_panel.h"

class HeroStage;
class Label;
struct HeroData;

class AdsSkinManager : public BasePanel<AdsSkinManager> {
public:
    static Global<Shared<HeroData>> DemoRole;   // whose skin is offered
    static Global<Action<>> PlayEndFunction_2;  // brings the team in its new look into the fight
    static bool HaveReaminNum() { return GetReaminNum() >= 0; }
    static void ClearData();
    void BtnPlay();
    DESCRIBED

private:
    static int GetReaminNum();  // today
    void _OnPanelShown() override;
    Ref<HeroStage> Stage;
    Ref<Label> SkinName;
    Shared<HeroData> SkinRole;
};
