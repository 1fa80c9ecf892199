#pragma once
// The boss of the day, in three difficulties. Five wins a day; a defeat costs nothing. The first win of each difficulty
// brings a prize.
#include "engine/base/dates.h"
#include "engine/core/shared.h"
#include "engine/screen/controls.h"
#include "game/core/save_keys.h"
#include "game/ui/base_panel.h"

class HeroStage;
class Tile;
struct BossInfo;
struct Play;

class WorldBossRedyPanel : public BasePanel<WorldBossRedyPanel> {
public:
    static constexpr const char* SAVE_WB_DATA = SaveKey::SAVE_WB_DATA;
    static constexpr int kFightsADay = 5, kDays = 7, kDifficulties = 3, kFirstBoss = 1201;
    static constexpr size_t kPrizes = kDays * kDifficulties;
    using Flags = std::array<int, kPrizes>;

    static Global<int> remainNum;              // fights that can still be won today
    static Global<Flags> gotAward, firstPass;  // for each day its three difficulties
    static Global<DateTime> currentDate;       // whose fights those are
    static Global<int> todayFightNum;          // 1: one was won today
    static Global<int> todayIndex, index;      // 0: Monday; its row among the bosses
    static Global<int> currentPos;             // the chosen difficulty

    static void ReadData();
    static void SaveData();
    static void ClearData();  // a day begins
    static void ReadOldData();
    static void OnSuccess(const Play& won);
    static int GetTodayWorldBoss() { return todayFightNum; }
    static Shared<BossInfo> bossOfToday();

    void BtnOfSelectBoss(int i);
    void BtnOfToReady();
    void BntOfSelectDifficult(int to);
    void BtnOfGetFirstAward();
    void BtnOfToFight();
    void onFrame() override;
    DESCRIBED

private:
    static size_t prize() { return size_t(currentPos + todayIndex * kDifficulties); }
    void _OnPanelCreated() override;
    void _OnPanelShown() override;
    void InitData();  // today's boss, before the choice of a difficulty
    void RefreshFirstUI();
    void RefreshSecondUI();
    void RefreshRemainTime();
    void showPrize();
    void showDrops();

    Shared<BossInfo> bossInfo;  // of the chosen difficulty
    ObjectRef firstPanel, secondPanel, bossInfoTrans, toLeftButton, toRightButton, getFirstAwardButtonMask;
    ObjectRef Days, attributes;
    std::vector<Ref<Tile>> firstPassIcon, secondPassIcon;
    Ref<HeroStage> Stage;
    Ref<Box> difficultBox;
    Ref<Label> BossTitle, BossName, describeText, difficultText, LevelText, remainTime, remainNumTxt;
};
