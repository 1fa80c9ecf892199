#pragma once
// The eight towers, and the choice of a team for one of them. A tower's card is turned by the first tap; the second
// goes in.
#include "engine/base/dates.h"
#include "engine/screen/controls.h"
#include "game/core/table_reader.h"
#include "game/ui/base_panel.h"

class HeroChoice;
class MultiHeroCell;
class TeamSlots;
class Tile;
struct HeroData;
struct PSTData;

// A card of two sides: the tower, and who waits at its top.
class TowerCard : public Component {
public:
    float MoveSpeed = .16f;  // seconds for half a turn
    void show(const PSTData& tower, int triesLeft, bool isDone);
    void turn(bool toFront, Action<> done = {});
    DESCRIBED

private:
    ObjectRef FrontdPic, Tower, Boss, Model, LockPic, HavePass;
    Ref<Label> MoneyCount, Honour, BossName, BossLevel, Tries;
    Shared<HeroData> boss;
    bool isFront = false;
};

class WPlasmaTowerManager : public BasePanel<WPlasmaTowerManager> {
public:
    void OnPointDown(int value);  // turns a card
    void ChooseTower(int value);  // to the team, if it is turned
    void Press(int value);
    static void OpenAllTower();
    void onFrame() override;

    static int GetOpenLevel();
    static int GetUnPassedLevel();  // fights left today, in all towers
    static bool CanShowRedpoint();
    DESCRIBED

private:
    void _OnPanelShown() override;
    void showTowers();
    static int GetMaxCheckpoint();  // the one to look at; -1: none
    std::vector<Ref<TowerCard>> CustomsPanel;
    Ref<Label> ResetTime;
    int CurIndex = -1;
    bool IsFlip = false;  // the chosen card has turned
    DateTime shownDay;
};

class WChangeManger : public BasePanel<WChangeManger> {
public:
    void CancleChooseRole(int id);  // who stands at this place
    void StartGame();
    void GoToGloryMall();
    void onFrame() override;
    DESCRIBED

private:
    void _OnPanelCreated() override;
    void _OnPanelShown() override;
    void showAward();
    void drawHero(int index, MultiHeroCell& cell);
    void ChooseRole(int index);
    void RefreshInterface();
    std::string UpdateBtnText() const;

    ObjectRef Start;
    ObjectRef Model;  // where the boss stands
    Ref<Image> bossNature;
    Ref<Label> TowerName, bossName, bossLevel, Info, btnText, ShowCutDownTime;
    std::vector<Ref<Tile>> Awards, SpecialAward;
    Ref<HeroChoice> HeroParents;
    Ref<TeamSlots> ShowChosen;
    DateTime shownDay;
};
