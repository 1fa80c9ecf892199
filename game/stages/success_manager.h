#pragma once
// The end of a fight that was won. All that it brings is given and saved before anything is shown: experience, stars,
// the way to the next stage, goods. Then the pages tell it: the stars, who has grown, the chest, the prizes. A tap goes
// on to the next one.
#include "engine/screen/controls.h"
#include "game/core/player_data.h"
#include "game/core/table_reader.h"
#include "game/sdk/game_logs.h"
#include "game/stages/map_data.h"
#include "game/ui/base_panel.h"

class GoodsTip;
class PrizeUI;
class Tile;
struct HeroData;

ENUM(FROMTYPE, 普通副本, 监狱, 能量塔, 峥麓, 昀麒鹄, 胜利, 无限挑战, 暄铖靖挑战, 飒晟麟韬, 瑛澈, 骥晗, 火花试炼, 跑酷)

// What a mode does when one of its fights was won or lost, what it gives instead of the stage's usual drops, and a
// template of its own that shows for some time before the prizes. Each mode enters its own beside its rules:
//     static const VictoryOf prison(FROMTYPE::监狱, {.won = countPrison, .give = giveCards});
struct VictoryHooks {
    std::function<void(const MapData& map)> won;
    std::function<std::vector<MapDropThings>(const MapData& map)> give;     // gives them, and tells what it was
    std::function<std::vector<MapDropThings>(const MapData& map)> promise;  // what who has lost would have got
    std::function<void(const MapData& map)> lost;                           // of modes that let nobody try again
    std::function<MapDropThings()> stake;                                   // what it has cost, if not energy
    const char* moment = nullptr;
    float seconds = 0;  // that the moment lasts
};
struct VictoryOf {
    VictoryOf(FROMTYPE kind, VictoryHooks hooks);
    static const VictoryHooks& now();         // of what is being fought
    static void log(bool isWon, int energy);  // that it is over, and what it has cost
};

class SuccessManager : public BasePanel<SuccessManager> {
public:
    static Global<FROMTYPE> levelType;                 // what is being fought; back to the story when the result closes
    static constexpr const char* FristSuccess = "FS";  // the first win of a stage has given its prize
    static OUTPUTTYPE GetOutputType();
    static std::vector<MapDropThings> promised(const MapData& map);  // what a victory would have given, or could have

    void BtnExit();
    void BtnContinue();
    void BtnOfPlayVideo();
    void CallHero();
    void Skip();  // to the next page
    DESCRIBED

private:
    void _OnPanelCreated() override;
    void _OnPanelShown() override;
    void _OnPanelHidden() override;

    // ---- What it brings
    struct Grown {  // a hero of the team, before and now
        Shared<HeroData> hero;
        int level = 0;
        float way = 0;  // to the next level
        bool isDown = false;
    };
    void book();
    void giveExperience();
    void CheckGetStar();
    void unlockNext();
    void AddPriceData();
    void SetPlayerGold();
    void SetFirstSuccessPrice();
    void SetHeroFragmet();

    // ---- Its pages
    void tell();
    Routine pages();
    Routine waitFor(float seconds);
    Routine showMoment();
    Routine showStars();
    void showGrowth();
    void growBar(Ref<Box> bar, Ref<Label> text, int fromLevel, float from, int toLevel, float to);
    void ShowPirce();
    void ShowGetHeroFragemt();
    void offerFilm();
    void showOffer(bool isOffered);
    std::string nameOfPrize(int cell) const;

    Shared<MapData> FightMapData;
    PlayerData before;
    std::vector<Grown> team;
    int won = 0, stars = 0, HeroFragmentCount = 0, gold = 0;
    std::vector<MapDropThings> NewDropList, prizes;  // prizes: all that is shown
    std::array<int, 2> FristSuccessItem{};
    Shared<HeroData> CallRole;
    bool isCalledHome = false;  // by a guide: something has opened there
    bool isNewest = false, IsFirstDropRole = false, IsNormalGetFragment = false, IsGetNewEqu = false, isSkipped = false;

    ObjectRef First, Second, BoxPage, Prizes, Chest, Plot, Money, FragmentCard, FragmentTimes;
    std::vector<ObjectRef> SuccessStars, Heroes;
    Ref<Label> Title, MoneyNum, timePrice, playerLevelText, LeaveFragmentCount, FragmentOwned, FragmentName;
    Ref<Box> playerLevelSldier, FragmentBar;
    Ref<Tile> FragmentHero;
    Ref<Button> BtnCallHero;
    std::vector<Ref<PrizeUI>> PrizeUIList;
    Ref<GoodsTip> Tip;
    ObjectRef WaysOn, FilmOffer;
};
