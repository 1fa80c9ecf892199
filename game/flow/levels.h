#pragma once
// The ways into levels and out of them, and the screens at their end.
#include "engine/core/action.h"
#include "engine/core/routine.h"
#include "game/core/table_reader.h"
#include "game/flow/play.h"
#include "game/flow/topic.h"

enum class PanelName : int;
class SceneLoad;
struct SkillData;
using DoSthExitComplete = Action<>;

// The words in which the oldest ways in and out are told a kind of fight. Everybody else asks the fight (play.h).
ENUM(GameType, UI, Tutorial, SkillShow, Normal, PVP, Guard, Other, MultiPvp, DoubleBoss, Yunqihu,
     XuanchengjingChallenge, RunMode)

class Levels : public Topic<Levels> {
public:
    std::shared_ptr<SceneLoad> async;
    void enter(const Play& play, const std::string& scene = "");  // where its stage lies, if no scene is named
    // In few words: what they don't say is as it was chosen in town.
    void EnterLevel(const std::string& LevelName, GameType type, bool recordPanel = true);
    void EnterSpecialLevel(int Level, const Rows<HeroData>& roleList, GameType type);
    void EnterChallengeTowerLevel(int Level, const Rows<HeroData>& roleList, GameType type);
    void EnterSkillShow(const HeroData& role, PanelName pn = {});
    void tryAgain();  // the level that was lost
    void EnterSceondScene(const std::string& LevelName);
    void ExitLevel(bool ToMianPanel, DoSthExitComplete sth = {}, PanelName JumpToPanel = {});
    void leaveBroken();  // a part of the fight can't be loaded: the player comes home with all that it has cost
    void OpenSuccessPanel(GameType = GameType::Normal);  // first all that the victory brings is the player's
    void OpenFailPanel(GameType = GameType::Normal);
    Routine ToCover(Action<> action = {});
    void SetCover_MainMask(bool active);
    // Where no fight is: the town, the hometown
    void EnterPlace(const std::string& scene, PanelName opens, Action<> arrived = {});
    bool isArriving = false;  // at such a place, from another one
    void PlayDialougue(int Before, Action<> DiaOver = {});
    void SendDeathLog(bool Pass, int coins = -1);
    Rows<SkillData> GetWorldBossHelpSkill();

private:
    void begin(const std::string& scene, const Play& play, bool recordPanel = true);
    static void end(bool isWon);
    Routine changePlace(std::string scene, PanelName opens, Action<> arrived);
};
