#pragma once
// What stands between the choice of a stage and its fight: who waits there, what it gives and costs, who goes. Stages
// of the story and those of several modes share it:
//     WSweepManager::OnShow(1);
//     ShowPanel(PanelName::WSweepPanel);
#include "engine/core/shared.h"
#include "engine/screen/controls.h"
#include "game/stages/map_data.h"
#include "game/ui/base_panel.h"

class GoodsTip;
class PrizeUI;
class Tile;
struct HeroData;

class WSweepManager : public BasePanel<WSweepManager> {
public:
    enum Kind { Story = 1, Victory, DarkBlade, Sashenglintao, Jihan };
    static constexpr const char* SAVE_YQH_DATA = "yunqh";
    static constexpr int YUNQIHU_LEVEL = 601, JiHAN_LEVEL = 1315;
    static Global<int> tollType;   // a Kind
    static Global<int> remainNum;  // fights with the dark blade left today
    static void OnShow(int kind) { tollType = kind; }

    int EnterNeedEnerys = 4;
    float EnergyMoveSpeed = .5f;

    void ClickStarFight();
    void ClickSweep();
    void BtnOfFreeSweep();
    void ClcikRepalceHero();
    void ChangeCheckpoint(int count);
    void ReWriteReturnFuction();
    void OnPointDownShowSkill();
    void OnPointUp();

    // ---- The team, by dragging
    void BeginDrag(int slot);
    void EndDrag();

    static void ReadData();
    static void SaveData();
    static void ClearData();  // a day begins
    static void ReduceRemainNum();

    static Shared<HeroData> JudgeDisorderLrRole();  // a guest, or none
    void showSweepState(int timesLeft);             // after a sweep
    void showTickets();
    void onFrame() override;
    DESCRIBED

private:
    void _OnPanelCreated() override;
    void _OnPanelShown() override;
    void _OnPanelHidden() override;
    void refresh();
    void RefreshVIPAddtionUI();
    void showTeam();
    void showStory();
    void showStage(int stage);  // of another mode
    void showDrops(const MapData& map);
    void ClickShowMonster(const MapData& map);
    bool offersFreeSweep() const;
    bool canPlayToday();
    bool hasTriesLeft() const;
    void offerEnergy();
    void enter();
    void block(bool on);
    int specialStage() const;

    ObjectRef Story_, Mode, Left, Right, MoveEnergy, BossCount, SkillInfo, DragHero;
    Ref<Label> SceneName, Name, Level, SceneInfo, BossName, BossFragmentCount, SweepValumCount, currentAddtion,
        nextAddtion, ModeTries, SkillText, EnergyCost;
    Ref<Image> EnemyHead, BossIcon, CaptainSkill;
    Ref<Box> BossFragmentSlider;
    ObjectRef Star, ModeStars, Foes;
    Ref<Button> StartFight, BtnSaoDang, freeSweepButton;
    std::vector<Ref<PrizeUI>> PirzeUIList;
    Ref<GoodsTip> Tip;
    std::vector<Ref<Tile>> SweepHeroUIList;
    std::vector<ObjectRef> Slots, Plus, Arrows;
    std::vector<MapDropThings> NewDropList;
    int CurRoleIndex = -1;  // who is dragged
};
