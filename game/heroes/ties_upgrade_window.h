#pragma once
// Raises one part of a hero's ties: what he inherits now, what he would inherit, and the price.
//     UIManagerBase::Instances()->OpenPanel<TiesUpgrade_Window>(hero, part, Action<>(this, raise));
#include "engine/screen/widget.h"
#include "game/heroes/ties_data_manager.h"
#include "game/ui/base_panel.h"

class TiesUpgrade_Window : public BasePanel<TiesUpgrade_Window> {
public:
    static const PanelName kPanel;
    static void OnShow(Shared<HeroData> role, int part, Action<> action);  // action: raises it, once it is paid
    static Global<Shared<HeroData>> role;
    static Global<int> part;  // 0 to 2
    static Global<Action<>> action;
    static constexpr std::array attributeNames{"生命继承", "闪避继承",   "能防继承",
                                               "物防继承", "暴击率继承", "攻击力继承"};  // two a part

    void BtnOfUpgrade();
    void _OnPanelShown() override;

private:
    void draw();
    void raised();

    Shared<HeroData> hero;
    Shared<TiesInfo> info;
    Shared<TiesCondition> cond;  // of the next step
    Ref<Image> iconFrom, iconTo;
    std::vector<Ref<Label>> attributeName, currLevel, nextLevel, currBonus, nextBonus;  // one for each attribute
    Ref<Label> matrial1Num, matrial2Num;
    Ref<class Button> Upgrade;  // says what the friend lacks for the next step
    DESCRIBED
};
