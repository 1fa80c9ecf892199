#pragma once
// The infinity challenge: a stake, a lent hero and one boss. A victory pays the stake times the next number of a pool,
// which nobody can foresee; a defeat costs it. Five tables, some runs a day, each lent hero once.
#include "engine/screen/widget.h"
#include "game/core/save_keys.h"
#include "game/core/table_reader.h"
#include "game/stages/map_data.h"
#include "game/ui/base_panel.h"

class HeroChoice;
class HeroStage;
class MultiHeroCell;
class PriceButton;
class Tile;
struct BattleTown;
struct HeroData;
struct Play;

// The rules need no screen; the panel is the room with the five tables.
class UniverseChaseOrdersManager : public BasePanel<UniverseChaseOrdersManager> {
public:
    static constexpr const char* SAVE_UCOM_DATA = SaveKey::SAVE_UCOM_DATA;
    static constexpr int kLevels = 5, kFirstStage = 801;

    static Global<int> currentSelectLevel;                           // the table that was chosen last
    static const BattleTown& table(int level = currentSelectLevel);  // its stake, and what it is paid in

    // ---- The day
    static int GetTodayRemainCount();  // runs left
    static int GetAllNums();           // runs that the VIP level allows
    static int GetTodayWin();          // 1 after the first victory
    static const std::vector<int>& GetUsedRoleId();
    static void SetUsedId(int hero);
    static bool hasEverWon();

    // ---- A run
    // The stake is paid, the hero used up and the run counted before it begins: whoever ends the game in it has lost.
    static Play beginRun(const Shared<HeroData>& hero);
    static void OnSuccess();
    static std::vector<MapDropThings> GetCTDropThings(int level);  // what a victory gives; it draws from the pool

    static void ClearData();  // a day begins
    static void ResetData();  // another save has come
    void ButtonOfStartChallenge(int level);
    void onFrame() override;
    DESCRIBED

private:
    struct Record;  // what is saved
    static Record& today();
    static Record ReadData();
    static void beginOnDevice();
    static void SaveData();
    static int GetRatePool(int level, const std::vector<float>& weights);
    static Global<std::shared_ptr<Record>> kept;
    void _OnPanelShown() override;

    Ref<Label> remainTimesText, countDownText;
    ObjectRef FirstGiftText, Tomorrow;
    std::vector<ObjectRef> Tables;
};

// Who fights for the stake
class UniverseChaseOrdersHeroManager : public BasePanel<UniverseChaseOrdersHeroManager> {
public:
    static bool CanShowRedpoint();
    void ButtonOfCard(int hero);
    void BattleButton();
    DESCRIBED

private:
    void _OnPanelShown() override;
    void begin();
    void drawHero(int place, MultiHeroCell& cell);
    void RefreshRole();
    void showStake();

    Ref<HeroChoice> Heroes;
    Ref<HeroStage> roleSelect;
    Ref<Label> Name, TableName, TodayRemainTimesTxt, Best;
    Ref<PriceButton> Start;
    Ref<Tile> firstGift;
    ObjectRef FirstGiftRow;
    Rows<HeroData> lent;  // in the order of their table
    int currentSelected = -1;
};

// Invites who has never played for a stake.
class InfinityChallengeWindow : public BasePanel<InfinityChallengeWindow> {
public:
    void ButtonOfJoin();
    void ButtonOfExit();  // another offer follows
    DESCRIBED
};
