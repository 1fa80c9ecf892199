#pragma once
// The display of a running fight: the stick, the buttons, and how everybody is. Fights tell it what has changed.
#include "engine/core/shared.h"
#include "game/battle/fight_display.h"
#include "game/ui/base_panel.h"
#include "game/ui/goods_info.h"

class Box;
class Group;
class Image;
class Label;
class PlayerManager;
struct HeroData;

class FightingPanelManager : public BasePanel<FightingPanelManager>, public FightDisplay {
public:
    static Shared<HeroData> Leader();  // the first of the team, or who teaches him

    // ---- What the player presses
    void SwitchRole(int i);
    void BtnOfAutoAttack();
    void UpdateAutoFightTip();
    void ShowPause();
    void BtnOfExit();
    void BtnOfChangeControl(bool beClick);
    void BtnOfOpenEnemyAttack();  // whether straw men walk

    void appear() override;
    void leave() override;
    void conceal() override;

    // ---- The team
    void RefreshRoleInfo(int i) override;  // i is steered now
    void SetRoleHead(int heroId, const std::string& icon) override;
    void UpdateRolesBlood(int i, float life, float all) override;
    void OpenHeroCDMask(int i, float time) override;
    void closeMask() override;

    // ---- Skills of the steered hero, by the places of their buttons
    void SwitchSkillIcon(int i);
    void changeModel() override;
    void ChangeSkillIcon(int button, int skillId) override;
    void OpenCDMask(int button, float time) override;
    void UpdateCDMask(int button, float left) override;
    void CloseCDMask(int button) override;
    void UpdateCDBlue(int button, float rate) override;
    void OpenSilenceMask(bool isOpen) override;
    void showSkill5(bool on) override;

    // ---- States and passive skills
    void AddBuffShow(int id, float time, float num) override;
    void UpdateBuffCD(int id, float all, float left, float num) override;
    void RemoveBuffShow(int id) override;
    void AddPassSkillShow(const std::string& icon, int skillId) override;
    void RemovePassSkillShow(const std::string& icon) override;
    void ClearBuff() override;

    // ---- Foes
    void OpenBossShow(const std::string& name) override;
    void CloseBossShow() override;
    void OpenBossBlood(int bossId) override;
    void UpdateBossBoold(int life, int all, int bossId) override;
    void CloseBossBlood(int bossId) override;

    // ---- Against another player's team (fight_rivals.cpp)
    void OpenPVPCountDown();
    void EndPVPCountDown();  // the fight begins
    void OpenMultiPVPCountDown();
    void UpdateEnemysBlood(int i, float life, float all) override;
    void RefreshRivals();  // another of them fights now
    void SetRivalHead(int i, const std::string& icon) override;

    // ---- Other news
    void UpdateCombo(int num) override;
    void CloseCombo() override;
    void ShowGetItem(int goods, int quality) override;
    void UpdateGuardTimeCD(float left) override;
    void UpdateGuardGold(int num) override;
    void ShowGuardItems(int ID, int Num);
    void OpenDisorderlyShow() override;  // introduces the guest, then lets him in
    void OpenBiaoya() override;          // a great skill's own backdrop
    void CloseBiaoya() override;
    void OpenTransModelEffect(int id) override;  // when a hero changes his form: 0 to light, 1 to dark
    void SetQTEPosition(Vec3 place) override;    // a button over a place of the world, to be pressed in time
    void CloseQTE() override { QTEUI->hide(); }
    void ClickQTE();
    bool SkillTipActive() const override { return swapSkillTip->active(); }
    void CloseSKillTip() override { swapSkillTip->hide(); }

    // ---- The first fight of a player: he learns one thing after the other
    void arrive() { _OnPanelShown(); }  // he has come in
    void InitTutorial();
    void CtrlSkillUI(int id);  // -1: the attack alone; 0: nothing; 1 to 4: so many skills; 5: all, the last one lit
    void OpenTips(bool isOpen) { TutorialTips->setActive(isOpen); }
    void OpenDialogue(bool isOpen);  // the next line
    void OpenEffect(bool isOpen, int ID);
    void SkipTutorial() override;

    // ---- The run (run_mode.h)
    void SetRunModeHp(int hearts);
    void ModeSetJump();

    void onFrame() override;
    void onLateFrame() override;
    DESCRIBED

protected:
    void _OnPanelCreated() override;
    void _OnPanelShown() override;
    void _OnPanelHidden() override;

private:
    std::vector<ObjectRef> hiddenForBoss;  // while he is introduced
    struct Shown {                         // an icon of a state or passive skill
        int buff;
        std::string icon, name, meaning;
        ObjectRef cell;
    };
    struct BossBar {
        int id = 0;
        ObjectRef bar;
    };
    Ref<Label> SceneName, BossName, Combo, TimeLeft, Found;
    Ref<Image> FoundIcon, FoundFrame;
    static Global<int> CurrentDialogueID;
    ObjectRef QTEUI, swapSkillTip;
    std::vector<ObjectRef> modelEffects;
    ObjectRef TutorialTips, DialogueBox, Highlight, Attack;
    Ref<Label> DialogueText, KeyHint;
    int highlit = -1;
    ObjectRef KeysTip, TapTip, Controls, Stick, BossShow, ComboBox, FoundBox, TimeBox, AutoOn, autoFightTip, SwapTip,
        Exit, Pause, TestMode, EnemyActs, BtnToClickON, BtnToJoystickON;
    std::vector<ObjectRef> Heroes, Skills, Bosses;
    std::vector<Colour> usualLife, lowLife;
    ObjectRef Buffs, BuffCell, Tip, explained;  // explained: the icon that is pressed
    Ref<Label> TipName, TipContext;
    ObjectRef GuardUI, GuardCell, DisorderlyUI;
    Ref<Label> GuardGoldValue, DisorderlyRoleName;
    Ref<Image> DisorderlyRoleHead;
    std::map<int, ObjectRef> guardItems;  // found on guard, by their ids
    int steered = 0;
    bool hasBegun = false, canReturn = true;  // canReturn: the back key did something before a boss entered
    ObjectRef PVPUI, CountDown;
    std::vector<ObjectRef> PVPEnemyInfo;
    std::array<float, 3> rivalLife{1, 1, 1};
    int rival = 0;  // who has the first box
    void beginAgainstPlayers();
    static int boxOf(int i, int first);
    static int heroOf(int box, int first);
    std::vector<Shown> shown;
    std::vector<BossBar> bossBars;
    std::vector<int> skillIds;           // what the buttons show,
    std::map<int, float> fullCooldowns;  // and from where their rings run down
    bool has(int button) const { return button >= 0 && button < int(skillIds.size()); }
    std::vector<double> heroReady;     // when each can be called again
    std::map<int, std::string> heads;  // by the heroes' ids; some take other forms
    int heldSkill = 0;
    ObjectRef MultiPVPUI, vs;  // who meets whom in the honour battle
    ObjectRef normalTypeUiObj, RunModeObj;
    std::vector<ObjectRef> runModeHp;
    Ref<Label> runModeGameTmText;
    int totalRunModeGameTm = 0;  // seconds that are left
    double curRunModeGameTm = 0;
    void beginRun();
    void SetShowRunModeGameTm();
    void begin();
    void tellModeStory();
    void beginStory();
    void beginFight();
    void OpenSwapTip();
    static bool isAutoLocked();
    void showWayToWalk();
    static bool knowsKeys();
    void watchKeys();
    void showTeam();
    void showTitle();
    void beginSkillShow();
    void explainSkill();
    void CloseDisorderlyShow();
    void OnPointDowm(const Shown& what);
    void OnPointUp();
    void dropCell(ObjectRef cell);
    static Ref<PlayerManager> team();
    static ObjectRef part(ObjectRef of, const char* name);
    static void fill(ObjectRef of, const char* bar, float amount);
    static void fillLife(ObjectRef of, float share);
    void showHead(int box, const std::string& icon);
    void showLife(int box, float share);  // the bar of who is in danger is red
    ObjectRef addIcon(Shown what, const std::string& sprite);
    ObjectRef barOf(int bossId) const;
};
