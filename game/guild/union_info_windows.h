#pragma once
// Small windows of the guild: what it is, what the player is in it, and help.
#include "game/ui/base_panel.h"

class Image;
class Label;

class GameUnionInfoWindow : public BasePanel<GameUnionInfoWindow> {
    DESCRIBED

private:
    void _OnPanelShown() override;
    Ref<Label> UnionNameTxt, UnionIdTxt, UnionLevelTxt, UnionNumTxt, UnionRoleNameTxt, UnionTotalContributionTxt,
        UnionMoneyTxt;
    Ref<Image> UnionIcon;
};

class UnionPersonalInfoWindow : public BasePanel<UnionPersonalInfoWindow> {
    DESCRIBED

private:
    void _OnPanelShown() override;
    Ref<Label> UnionPost, Leveltxt, Moneytxt, MonthyContributeTxt, totalContributionTxt;
};

// Help, which the guild's windows offer:
//     UnionIntroduction_Window::OnShow(20);
//     ShowPanel(PanelName::UnionIntroduction_Window);
class UnionIntroduction_Window : public BasePanel<UnionIntroduction_Window> {
public:
    static void OnShow(int message);  // a row of GroupMsg
    DESCRIBED

private:
    void _OnPanelShown() override;
    static Global<std::vector<std::string>> Introbution;  // its lines
    Ref<Label> IntrobutionTxt;
};
