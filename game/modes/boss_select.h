#pragma once
// The ways to the two bosses that wait every day: that of the guard, and the world boss.
#include "engine/screen/controls.h"
#include "game/ui/base_panel.h"

class HeroStage;

class BossSelectPanel : public BasePanel<class BossSelectPanel> {
public:
    void BtnOfSelectBoss(int i);  // 0: the guard's
    static void toWorldBoss(AnyPanel& from);
    DESCRIBED

private:
    void _OnPanelShown() override;
    void refresh();
    Ref<HeroStage> GuardBoss, WorldBoss;
    Ref<Label> GuardKind, GuardTries, BossTitle, BossTries;
    Ref<Image> GuardIcon;
};

// Invites to the boss of the day.
class WorldBossChallenge_Window : public BasePanel<class WorldBossChallenge_Window> {
public:
    static Global<bool> showChargeWindow;
    static void OnShow(bool _showChargeWindow) { showChargeWindow = _showChargeWindow; }
    void BtnOfViewRole();
    void BtnOfToFight();
    void ButtonOfExit() { HidePanelSelf(); }
    DESCRIBED

private:
    void _OnPanelShown() override;
    void refresh();
    Ref<HeroStage> Boss;
    Ref<Label> BossTitle, BossText;
};
