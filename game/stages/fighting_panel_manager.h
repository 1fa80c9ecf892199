#pragma once
// The display of a running fight. So far there is only the practice ground, where heroes stretch their legs.
#include "engine/core/shared.h"
#include "game/ui/base_panel.h"
#include "game/ui/goods_info.h"

struct HeroData;

class FightingPanelManager : public BasePanel<FightingPanelManager> {
public:
    static Global<float> GameTime;  // when the fight began, in seconds since the program did
    static int SecondsPlayed() { return int(Clock::real() - GameTime); }
    static Global<int> ReviveNum;
    static Global<std::vector<GoodsInfo>> GetItemInGame;  // picked up in this fight
    static Global<Shared<HeroData>> DisorderlyRole;       // a guest in the next one

    static Shared<HeroData> Leader();  // whom the player controls: the first of his team, or who teaches him

    void BtnOfAttack();
    void BtnOfSetting();
    void BtnOfExit();
    void BtnOfChangeControl(bool beClick);

    DESCRIBED

protected:
    void _OnPanelShown() override;

private:
    Ref<class Label> SceneName, RoleName, RoleLevel;
    Ref<class Image> RoleHead;
    ObjectRef KeysTip, TapTip;
};
