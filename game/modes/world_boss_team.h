#pragma once
// Who goes against the world boss: three heroes who haven't won against one today, and up to five more who stay away
// and each lend them a skill.
#include "engine/screen/controls.h"
#include "engine/screen/scroll.h"
#include "game/core/table_reader.h"
#include "game/ui/base_panel.h"

class HeroChoice;
class MultiHeroCell;
class TeamHall;
struct HeroData;
struct Play;
struct SkillData;

class WorldSelectHeroPanel : public BasePanel<class WorldSelectHeroPanel> {
public:
    static constexpr const char* SAVE_YET_USE_HERO = "worldB";
    static constexpr std::array difficult{40, 50, 60};  // the level that heroes need
    static constexpr size_t kFighters = 3, kHelpers = 5;

    // Heroes, whatever skin they wear
    using HeroIds = std::vector<int>;
    static Global<HeroIds> yetUseRoleId;  // who has won today
    static Global<HeroIds> useRoleId, helpRoleId;
    static Global<int> difficultValue, mapId;
    static const PanelName kPanel;
    static void OnShow(int _difficultValue, int _mapId);

    static void ReadData();
    static void SaveData();
    static void ClearData();  // a day begins
    static void OnSuccess(const Play& won);
    static Rows<SkillData> GetHelpSkillData(const Rows<HeroData>& helpers);

    void BtnOfSelectHero(int i);
    void BtnOfSelectHelpHero(int i);
    void BtnOfCancelHelpHero(int pos);
    void BtnOfOpenHelpBlock();
    void BtnOfToFight();
    DESCRIBED

private:
    void _OnPanelCreated() override;
    void _OnPanelShown() override;
    void RefreshUI();
    void fillHelper(int i, ObjectRef row);
    void leave();  // another boss has come

    Rows<HeroData> canUseHeroList;
    Ref<TeamHall> Hall;
    Ref<HeroChoice> Heroes;
    Ref<RecyclingList> Helpers;
    ObjectRef helpHeroBlock, NobodyFits, Fight;
    std::vector<ObjectRef> beSelectIcon;
    Ref<Label> levelTips, ChosenCount;
};
