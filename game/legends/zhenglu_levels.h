#pragma once
// The trial of the mountain knight: five dreams, one after the other open with each form that he has. Each can be won
// three times a day, by heroes who haven't won it yet today.
//     ZhengLuLevelSelectManager::selectId = 2;
//     ZhengLuEnterLevelPanel::stage();  // 502, its map
#include <array>

#include "engine/base/dates.h"
#include "engine/screen/controls.h"
#include "game/core/table_reader.h"
#include "game/ui/base_panel.h"

class FightStart;
class HeroChoice;
class MultiHeroCell;
class TeamSlots;
class Tile;
struct HeroData;
struct Play;

// One of the dreams on the page
class ZhengLuLevelInfo : public Component {
public:
    void show(int level, bool isOpen, bool isChosen);
    DESCRIBED

private:
    ObjectRef lockImage, bigBoxLine, Enter, Left;
    Ref<Label> LevelName, Strength, OpensWith, remainNum;
};

// The rules of its days need no screen; the panel is where a dream is chosen.
class ZhengLuLevelSelectManager : public BasePanel<ZhengLuLevelSelectManager> {
public:
    static constexpr int kLevels = 5, kTriesADay = 3, mapBeginId = 500;
    static Global<int> selectId;  // the dream that was chosen last, from 0

    static const std::vector<int>& remainNums();  // wins left today, of each
    static int ChangeQualityToTimes();            // how many are open
    static int GetAllRemainTimes();               // in all that are open
    static bool CanShowRedpoint();
    static void OnSuccess(const Play& won);
    static void BtnOfReduceReaminNum();  // as if the chosen one had been won, by nobody
    static void ResetData();             // another save has come

    void BtnOfSelect(int id);
    void onFrame() override;
    DESCRIBED

private:
    void _OnPanelShown() override;
    void RefreshUI();

    std::vector<Ref<ZhengLuLevelInfo>> levelInfo;
    Ref<Label> ResetTime;
    DateTime shownDay;
};

// Who goes into it
class ZhengLuEnterLevelPanel : public BasePanel<class ZhengLuEnterLevelPanel> {
public:
    static constexpr std::array DENGLIZI_OUTPUT_NUM{20, 100, 300, 600, 1000};  // the plasma that each dream holds
    static constexpr size_t kFighters = 3;
    static int stage() { return ZhengLuLevelSelectManager::mapBeginId + ZhengLuLevelSelectManager::selectId; }
    static const PanelName kPanel;
    static void OnShow(int level) { ZhengLuLevelSelectManager::selectId = level; }

    static const std::vector<int>& usedRoleId(int level);  // who has won it today, whatever he wears

    void SelectHero(int index);
    void BtnOfFight();
    void onFrame() override;
    DESCRIBED

private:
    void _OnPanelCreated() override;
    void _OnPanelShown() override;
    void drawHero(int index, MultiHeroCell& cell);
    void RefreshUI();
    void enter();

    Rows<HeroData> roleList, beselectRoleList;  // who can go, and who will
    Ref<HeroChoice> Heroes;
    Ref<TeamSlots> Team;
    Ref<FightStart> Start;
    std::vector<ObjectRef> Skies;  // of the dreams
    ObjectRef Model, Nobody;       // Model: where the dream's boss stands
    Ref<Label> LevelName, BossName, BossLevel, remainNum;
    std::vector<Ref<Tile>> dropItems;
    DateTime shownDay;
};
