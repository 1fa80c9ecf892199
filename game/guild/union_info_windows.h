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

// Help, which the guild's windows offer: <GuildHelp about="20"/>. What it is about is a row of GroupMsg.
class UnionIntroduction_Window : public BasePanel<UnionIntroduction_Window> {
public:
    static const PanelName kPanel;
    static void OnShow(int message);  // a row of GroupMsg
    DESCRIBED

private:
    void _OnPanelShown() override;
    static Global<std::vector<std::string>> Introbution;  // its lines
    Ref<Label> IntrobutionTxt;
};

class UnionHelp : public Component {
public:
    void BtnOfTips();
    DESCRIBED

private:
    int about = 0;
};
