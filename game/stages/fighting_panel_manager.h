#pragma once
// The display of a running fight. So far there is only the practice ground, where heroes stretch their legs.
#include "engine/core/shared.h"
#include "game/items/goods_info.h"
#include "game/ui/base_panel.h"

struct HeroData;

class FightingPanelManager : public BasePanel<FightingPanelManager> {
public:
    static inline Global<float> GameTime;  // when the fight began, in seconds since the program did
    static int SecondsPlayed() { return int(Clock::real() - GameTime); }
    static inline Global<int> ReviveNum;
    static inline Global<std::vector<GoodsInfo>> GetItemInGame;  // picked up in this fight
    static inline Global<Shared<HeroData>> DisorderlyRole;       // a guest in the next one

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
