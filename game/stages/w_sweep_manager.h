#pragma once
// What stands between the choice of a stage and its fight: who waits there, what it gives and costs, who goes. Stages
// of the story and those of several modes share it:
//     ShowPanel<WSweepManager>(1);
#include "engine/core/shared.h"
#include "engine/screen/controls.h"
#include "game/core/fragment_sources.h"
#include "game/stages/map_data.h"
#include "game/ui/base_panel.h"

class FightStart;
class GoodsTip;
class PrizeUI;
struct HeroData;

class WSweepManager : public BasePanel<WSweepManager> {
public:
    enum Kind { Story = 1, Victory, DarkBlade, Sashenglintao, Jihan };
    static constexpr const char* SAVE_YQH_DATA = "yunqh";
    static constexpr int YUNQIHU_LEVEL = FragmentSource::kDarkBlade, JiHAN_LEVEL = 1315;
    static Global<int> tollType;   // a Kind
    static Global<int> remainNum;  // fights with the dark blade left today
    static const PanelName kPanel;
    static void OnShow(int kind) { tollType = kind; }

    void ClickStarFight();
    void ClickSweep();
    void BtnOfFreeSweep();
    void ClcikRepalceHero();
    void ChangeCheckpoint(int count);
    void ReWriteReturnFuction();

    static void ReadData();
    static void SaveData();
    static void ClearData();  // a day begins
    static void ReduceRemainNum();

    static Shared<HeroData> JudgeDisorderLrRole();  // a guest, or none
    void showSweepState(int timesLeft);             // after a sweep
    DESCRIBED

private:
    void _OnPanelCreated() override;
    void _OnPanelShown() override;
    void _OnPanelHidden() override;
    void refresh();
    void showStory();
    void showTickets();
    void showStage(int stage);  // of another mode
    void showDrops(const MapData& map);
    void ClickShowMonster(const MapData& map);
    bool offersFreeSweep() const;
    bool canPlayToday();
    void enter();

    ObjectRef Story_, Mode, Left, Right, SweepHint;
    Ref<Label> SceneName, Name, Level, SceneInfo, BossName, BossFragmentCount, SweepValumCount, ModeTries, ModeInfo;
    Ref<Image> EnemyHead, BossIcon;
    Ref<Box> BossFragmentSlider;
    ObjectRef Star, ModeStars, Foes;
    Ref<FightStart> StartFight;
    Ref<Button> BtnSaoDang, freeSweepButton;
    std::vector<Ref<PrizeUI>> PirzeUIList;
    Ref<GoodsTip> Tip;
    std::vector<MapDropThings> NewDropList;
};
