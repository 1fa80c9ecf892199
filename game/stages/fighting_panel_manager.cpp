/*
 * Runs the display of a fight: team boxes, skill buttons, tutorial hints and the clock of the run
 * mode. Opening the panel leads to _OnPanelShown, which resets the parts for the scene and, the
 * first time a team is there, calls begin() to pick the opening for the kind of fight. After that,
 * methods such as UpdateRolesBlood and UpdateCDMask take in changes, while onFrame and onLateFrame
 * redraw what depends on time. Two values tie the team boxes together: steered decides which box
 * shows which hero, and heroReady holds, by team index, the time from which a hero can be called.
 */
#include "game/stages/fighting_panel_manager.h"

#include "engine/base/lists.h"
#include "engine/base/settings_store.h"
#include "engine/base/text.h"
#include "engine/core/frame.h"
#include "engine/core/template.h"
#include "engine/screen/controls.h"
#include "engine/screen/leaving.h"
#include "engine/world/figure_data.h"
#include "game/battle/combatants/buff_data.h"
#include "game/battle/combatants/joystick.h"
#include "game/battle/combatants/player_manager.h"
#include "game/battle/enemies/area_manager.h"
#include "game/battle/enemies/enemy.h"
#include "game/battle/enemies/level_manger.h"
#include "game/battle/skills/skill_data.h"
#include "game/core/data_manager.h"
#include "game/core/enum_of_items.h"
#include "game/core/panel_name.h"
#include "game/core/player_data_manager.h"
#include "game/core/player_prefs.h"
#include "game/flow/game_manager.h"
#include "game/flow/levels.h"
#include "game/flow/main_panel.h"
#include "game/flow/play.h"
#include "game/flow/ui_game_manager.h"
#include "game/heroes/role_data_manager.h"
#include "game/items/lookups.h"
#include "game/shop_events/trial_hero.h"
#include "game/shop_events/vip_tower_sys.h"
#include "game/stages/dialogue_system.h"
#include "game/stages/guide_manager.h"
#include "game/stages/map_data.h"
#include "game/stages/map_data_manager.h"
#include "game/stages/run_mode.h"
#include "game/ui/audio_manager.h"
#include "game/ui/text_format.h"
#include "game/ui/tips_window.h"
#include "game/ui/ui_manager.h"

DESCRIBE_TYPE(FightingPanelManager,
              fields(TutorialTips, DialogueBox, Highlight, Attack, DialogueText, KeyHint, SceneName, BossName, Combo,
                     TimeLeft, Found, FoundIcon, KeysTip, TapTip, Controls, Stick, BossShow, ComboBox, FoundBox,
                     TimeBox, AutoOn, autoFightTip, SwapTip, Exit, Heroes, Skills, Bosses, Buffs, BuffCell,
                     normalTypeUiObj, RunModeObj, runModeHp, runModeGameTmText, Pause, Tip, TipName, TipContext,
                     GuardUI, GuardGoldValue, GuardCell, DisorderlyUI, DisorderlyRoleHead, DisorderlyRoleName, QTEUI,
                     swapSkillTip, modelEffects, TestMode, EnemyActs, PVPUI, PVPEnemyInfo, CountDown, MultiPVPUI, vs,
                     usualLife, lowLife, BtnToClickON, BtnToJoystickON, FoundFrame),
              calls(EndPVPCountDown, BtnOfOpenEnemyAttack, BtnOfAutoAttack, ShowPause, BtnOfExit, SwitchRole,
                    ModeSetJump, ClickQTE, OpenTransModelEffect, BtnOfChangeControl))

FightDisplay* display() { return FightingPanelManager::Instance().operator->(); }
void prepareDisplay() {
    if (!FightingPanelManager::Instance()) UIManagerBase::Instances()->OpenPanel(PanelName::FightPanel, false);
}

void FightingPanelManager::appear() { UIManagerBase::Instances()->OpenPanel(PanelName::FightPanel); }
void FightingPanelManager::conceal() {
    object()->hide();
    DisorderlyUI->hide();
    cancelCall(&FightingPanelManager::CloseDisorderlyShow);  // a guest is introduced to whoever comes now
}
void FightingPanelManager::leave() {
    if (object()->shown()) fadeAway(object());
    HidePanelSelf();
}

Ref<PlayerManager> FightingPanelManager::team() { return *PlayerManager::Instance; }
ObjectRef FightingPanelManager::part(ObjectRef of, const char* name) { return of->below(name); }
// The clamp lets callers pass raw quotients: onLateFrame hands over a negative one when a rest is
// long over, and the bar is simply empty.
void FightingPanelManager::fill(ObjectRef of, const char* bar, float amount) {
    part(of, bar)->get<Box>()->amount = clamp01(amount);
}
// An empty bar says that he has fallen.
void FightingPanelManager::fillLife(ObjectRef of, float share) {
    // Whoever still lives keeps at least 4 points of bar. On a bar 200 wide that is a share of
    // 0.02, so a share of 0.001 is drawn as 0.02 and can't be taken for a fall.
    constexpr float kSeen = 4;  // points
    fill(of, "Life", share > 0 ? std::max(share, kSeen / part(of, "Life")->size().x) : 0);
}

// ---- Shown --------------------------------------------------------------------------------------------------------

Shared<HeroData> FightingPanelManager::Leader() {
    constexpr int kTeacher = 5002;
    auto& heroes = Play::now->team;
    // The fallback serves an empty team as well as one whose first place is null.
    return heroes.empty() || !heroes[0] ? RoleDataManager::FindRoleNotClone(kTeacher) : heroes[0];
}

// Once a fight, when the heroes have come in.
void FightingPanelManager::begin() {
    Play::now->began = Clock::real();
    team()->ChangeAutoMod(false);
    showWayToWalk();
    UpdateAutoFightTip();
    if (Play::now->isTutorial()) {
        MainPanelManager::SetTutorial("FirstCG", 1);
        return Levels::Instance()->PlayDialougue(0);
    }
    // Each return ends begin() for its kind of fight, so a patrol or a trial of skills doesn't
    // reach the stories below.
    if (Play::now->isPatrol() || Play::now->isSkillShow()) return;
    if (Play::now->isAgainstPlayers()) return beginAgainstPlayers();
    if (isAutoLocked()) team()->ChangeAutoMod(MPlayerPrefs::GetString("isAutomatic") == "True");
    if (!Play::now->isStory()) return tellModeStory();
    bool isNewest = Play::now->tellsStory && Play::now->difficulty == TOLLGATE_MODE::普通 &&
                    DialogueDataManager::goesOnAt(Play::now->stage);
    // beginStory hangs on this dialogue: a story stage that isn't the newest opens neither the
    // month card demo nor the choice of controls from here.
    if (isNewest) Levels::Instance()->PlayDialougue(0, Action<>(this, &FightingPanelManager::beginStory));
}

void FightingPanelManager::tellModeStory() {
    if (DialogueDataManager::Instance()->tellsFirst(Play::now->stage, 0)) Levels::Instance()->PlayDialougue(0);
}

void FightingPanelManager::beginStory() {
    if (!Popups::IsMonthCardDemo() || Play::now->isOnLoan) return beginFight();
    // Set before the panel opens, so that the way on to beginFight is in place when it is needed.
    MonthCardDemoManager::function = Action<>(this, &FightingPanelManager::beginFight);
    UIManagerBase::Instances()->OpenPanel(PanelName::MonthCardDemoPanel);
}

void FightingPanelManager::beginFight() {
    if (!MPlayerPrefs::GetInt("SelectModel")) return ShowPanel(PanelName::SelectModel_Window);
    // The tip is used up once it is noted as "true". A hero who fights alone doesn't use it up, as
    // there is nobody to swap with, and neither does a fight that first opened the window above.
    if (MPlayerPrefs::GetString("SwapTip") == "true" || team()->roleList.size() < 2) return;
    MPlayerPrefs::SetString("SwapTip", "true");
    callLater(1.5f, &FightingPanelManager::OpenSwapTip);
}
void FightingPanelManager::OpenSwapTip() { SwapTip->show(); }

// Shown anew in each scene of the fight, and after a revival.
void FightingPanelManager::_OnPanelShown() {
    bool isRun = Play::now->isRun();
    const bool hasTeam = team() && !team()->roleList.empty();
    normalTypeUiObj->setActive(!isRun);
    // The bool becomes 1 or 0: without a team the display is active but can't be seen, until the
    // panel is shown again with heroes in it.
    normalTypeUiObj->get<Group>()->alpha = hasTeam;
    RunModeObj->setActive(isRun);
    // A run has no use for the team's boxes, so it leaves before the lines that need roleList.
    if (isRun) return beginRun();
    if (!hasTeam) return;  // shown again when they have come
    const Action<> unlock(this, &FightingPanelManager::UpdateAutoFightTip);
    // The panel is shown many times in a fight; without this test the same handler would be added
    // again each time. _OnPanelHidden takes it off.
    if (!VipTowerSys::OnTotalTold->has(unlock)) VipTowerSys::OnTotalTold->add(unlock);
    // Has to come before begin(), because beginAgainstPlayers loops over heroReady. Rests that are
    // running are kept, and new entries are 0, which means ready.
    heroReady.resize(team()->roleList.size());
    // exchange sets the flag before begin() runs, so a showing that begin() itself sets off can't
    // begin the fight twice.
    if (!std::exchange(hasBegun, true)) begin();
    // Asked after begin(), which may just have opened MultiPVPUI.
    normalTypeUiObj->setActive(!MultiPVPUI->shown());
    AutoOn->setActive(PlayerManager::isAutomod);
    for (ObjectRef part : {ComboBox, FoundBox, BossShow, SwapTip, QTEUI}) part->hide();
    constexpr int kFirstOnLoan = 4;
    swapSkillTip->setActive(Play::now->isOnLoan && Play::now->stage == kFirstOnLoan);
    if (!Play::now->isPatrol()) TimeBox->hide();
    Controls->show();
    for (auto& bar : Bosses) bar->hide();
    bossBars.clear();
    if (auto level = LevelManger::Instance(); level && !Play::now->isAgainstPlayers())  // fought before a revival
        for (auto& foe : level->LevelEnemys)
            if (foe->isBoss()) foe->openLifeBar();
    Exit->setActive(Play::now->isTutorial());
    SceneName->text = Play::now->title();
    // Comes after the boss bars are cleared and opened anew, because the scene name stays hidden
    // while bossBars holds an entry.
    showTitle();
    bool isGuard = Play::now->isPatrol();
    GuardUI->setActive(isGuard);
    if (isGuard) UpdateGuardGold(Play::now->bossGold);
    AutoOn->parent()->setActive(!Play::now->isAgainstWorldBoss());
    RefreshRoleInfo(PlayerManager::RoleID);
    // Last on purpose: it overrides the scene name and the Exit button that were set above for
    // ordinary fights.
    if (Play::now->isSkillShow()) beginSkillShow();
}

void FightingPanelManager::_OnPanelHidden() {
    VipTowerSys::OnTotalTold->remove(this, &FightingPanelManager::UpdateAutoFightTip);
    if (Play::now->isTutorial()) Levels::Instance()->SendDeathLog(true, 0);
}

// One hero tries his skills: nothing is won or lost, and the way back is always open.
void FightingPanelManager::beginSkillShow() {
    SceneName->text = Leader()->RoleName;
    for (ObjectRef part : {Exit, TestMode}) part->show();
    Exit->below<Label>()->text = "返回";
    Pause->hide();
}
void FightingPanelManager::BtnOfOpenEnemyAttack() {
    auto level = LevelManger::Instance();
    level->EnemyAct = !level->EnemyAct;
    EnemyActs->setActive(level->EnemyAct);
}

void FightingPanelManager::showTitle() {
    SceneName->object()->parent()->setActive(bossBars.empty() && !Play::now->isPatrol() &&
                                             !Play::now->isAgainstPlayers());
}

// Outside GameRun the button does nothing, as in the countdown before EndPVPCountDown.
void FightingPanelManager::ShowPause() {
    if (GameManager::Instance()->gamestate == GameState::GameRun) ShowPanel(PanelName::Setting_Window);
}
void FightingPanelManager::BtnOfExit() { Levels::Instance()->ExitLevel(false); }
// Either way opens it: the VIP bonus, or progress. Without the bonus Scene 9 is still locked and
// Scene 10 is not.
bool FightingPanelManager::isAutoLocked() {
    constexpr int kOpensAt = 10;
    return !VipTowerSys::GetVipBouns().autoFight && PlayerDataManager::Instance()->Player.Scene < kOpensAt;
}
void FightingPanelManager::UpdateAutoFightTip() { autoFightTip->setActive(isAutoLocked()); }
void FightingPanelManager::BtnOfAutoAttack() {
    if (!team()) return;
    bool isTest = GameOptions::Instance()->AllowTestButton;
    if (!isTest && isAutoLocked()) {
        if (GameOptions::isSpecialChannel()) return sayTip("需要通关1-9解锁自动战斗!");
        return UIManagerBase::Instances()->OpenPanel(PanelName::VipTwo_Window);
    }
    team()->ChangeAutoMod(!PlayerManager::isAutomod);
    // What is saved is the state after the change. A test build skips the lock and saves nothing,
    // so trying the button there leaves the stored choice alone.
    if (!isTest) MPlayerPrefs::SetString("isAutomatic", PlayerManager::isAutomod ? "True" : "False");
    AutoOn->setActive(PlayerManager::isAutomod);
}
void FightingPanelManager::BtnOfChangeControl(bool beClick) {
    PlayerManager::isClickMove = beClick;
    showWayToWalk();
}
void FightingPanelManager::showWayToWalk() {
    constexpr int kFirstChapter = 9;  // after so many stages nobody needs to be told
    const bool taps = PlayerManager::walksByTaps();
    Stick->setActive(!taps);  // it would take the taps on the ground below it
    const bool canChange = !Play::now->isTutorial() && !Play::now->isSkillShow() && !Play::now->isAgainstPlayers();
    BtnToClickON->setActive(canChange && !taps);
    BtnToJoystickON->setActive(canChange && taps);
    // Both must hold for a tip to appear: Scene is at most 9, and the keys it names haven't all
    // been used. Which of the two tips it is depends on the way of walking.
    const bool isNew = PlayerDataManager::Instance()->Player.Scene <= kFirstChapter && !knowsKeys();
    TapTip->setActive(isNew && taps);
    KeysTip->setActive(isNew && !taps);
}

// This player has once used all keys that the tip names. They count while he can read it.
static constexpr const char* kUsedKeys = "UsedKeys";
bool FightingPanelManager::knowsKeys() {
    using enum MyJoystickManager::Keyed;
    // Walking by taps needs no keys for it, so Walks isn't asked for then. Going back to the stick
    // asks for it again, and the answer can turn from true to false.
    const int named = Strikes | UsesSkill | (PlayerManager::walksByTaps() ? 0 : Walks);
    // Masking first ignores bits that the tip doesn't name; comparing with the whole mask demands
    // all of the named ones, not just one.
    return (settings().integer(kUsedKeys) & named) == named;
}
void FightingPanelManager::watchKeys() {
    ObjectRef tip = PlayerManager::walksByTaps() ? TapTip : KeysTip;
    // At a time scale of 0 the fight stands still, and keys pressed then don't count as learned.
    if (!tip->shown() || !Clock::scale()) return;
    // Bits are only added, so the keys may be used one after another and in different fights. The
    // test below saves a write in the frames that bring nothing new.
    const int before = settings().integer(kUsedKeys), now = before | MyJoystickManager::pressedByKeys();
    if (now == before) return;
    settings().set(kUsedKeys, now);
    if (!knowsKeys()) return;
    fadeAway(tip);
    tip->hide();
}

// ---- The team -----------------------------------------------------------------------------------------------------

// The first box is the steered hero's, the others follow in the order of the team.
int FightingPanelManager::boxOf(int i, int first) { return i == first ? 0 : i < first ? i + 1 : i; }
int FightingPanelManager::heroOf(int box, int first) { return !box ? first : box <= first ? box - 1 : box; }

void FightingPanelManager::SwitchRole(int box) {
    int i = heroOf(box, steered);
    // Box 0 is the hero who is steered already. The bound is tested before at() is reached, so a
    // box without a hero is ignored, and so is a hero who rests or has fallen.
    if (!team() || !box || i >= int(heroReady.size()) || heroReady.at(size_t(i)) > Clock::now()) return;
    team()->choseRole(i, false);
}

void FightingPanelManager::showTeam() {
    auto& heroes = team()->roleList;
    // Goes over the boxes rather than the heroes, so that boxes left over by a small team are
    // hidden.
    for (size_t box = 0; box < Heroes.size(); box++) {
        size_t i = size_t(heroOf(int(box), steered));
        Heroes[box]->setActive(i < heroes.size());
        if (i >= heroes.size()) continue;
        const RoleInfo& r = *heroes[i]->roleInfo;
        auto row = RoleDataManager::FindRoleNotClone(r.RoleID);
        // try_emplace puts in the usual icon only if none is kept for this hero; a head given
        // through SetRoleHead outlasts each redraw.
        if (row) showHead(int(box), heads.try_emplace(r.RoleID, row->RoleIcon).first->second);
        const std::string level = "等级:" + textOf(r.level);
        if (box) part(Heroes[box], "Level")->get<Label>()->text = level;
        else if (row) part(Heroes[0], "Name")->get<Label>()->text = row->RoleName + " " + level;
        auto record = Play::now->fighter(r.RoleID);
        if (!box) SetShowStar(part(Heroes[0], "HeroStars"), record ? record->Quality : 1);
        // The divisor is at least 1, so a maximum of 0 can't lead to a division by zero.
        showLife(int(box), r.CurHp / std::max(1.f, r.HP));
    }
}

static constexpr double kHeroIsDown = 1e9;  // he can't be called until his team stands up again

void FightingPanelManager::RefreshRoleInfo(int i) {
    constexpr float kRest = 16;
    // The hero who steps back rests 16 seconds. A mere refresh of the same hero costs no rest, and
    // one who has fallen keeps his far-off time; overwriting it would let him be called after 16
    // seconds.
    if (i != steered && steered < int(heroReady.size()) && heroReady[size_t(steered)] < kHeroIsDown)
        heroReady[size_t(steered)] = Clock::now() + kRest;
    // Set before showTeam(), which uses it to find the hero for each box.
    steered = i;
    SwapTip->hide();
    showTeam();
    SwitchSkillIcon(i);
    constexpr int kRuleOfArena = 170;
    if (Play::now->isDuel()) AddBuffShow(kRuleOfArena, kForever, 1);
}

void FightingPanelManager::SetRoleHead(int heroId, const std::string& icon) {
    // Kept even while there is no team, so that showTeam() finds it later.
    heads[heroId] = icon;
    if (!team()) return;
    for (size_t i = 0; i < team()->roleList.size(); i++)
        if (team()->roleList[i] && team()->roleList[i]->roleInfo->RoleID == heroId)
            showHead(boxOf(int(i), steered), icon);
}
void FightingPanelManager::showHead(int box, const std::string& icon) {
    part(Heroes.at(size_t(box)), "Head")->get<Image>()->sprite = Lookups::GetSprite(icon);
}
void FightingPanelManager::UpdateRolesBlood(int i, float life, float all) {
    // A hero beyond the last box is passed over without a word, and a whole of 0 counts as no
    // life.
    if (int box = boxOf(i, steered); box < int(Heroes.size())) showLife(box, all > 0 ? life / all : 0);
}
void FightingPanelManager::showLife(int box, float share) {
    // The bar changes its look strictly below this: a share of 0.29 is low, 0.3 isn't.
    constexpr float kLow = .3f;
    fillLife(Heroes[size_t(box)], share);
    part(Heroes[size_t(box)], "Life")->get<Box>()->fill = share < kLow ? lowLife : usualLife;
}
void FightingPanelManager::OpenHeroCDMask(int i, float time) {
    // A time of 0 or less doesn't mean ready but fallen. closeMask() is what makes everyone ready
    // again.
    if (i < int(heroReady.size())) heroReady[size_t(i)] = time > 0 ? Clock::now() + time : kHeroIsDown;
}
void FightingPanelManager::closeMask() { heroReady.assign(heroReady.size(), 0); }

void FightingPanelManager::onLateFrame() {
    constexpr float kLongest = 16, kNever = 1000;
    if (!team()) return;
    for (size_t box = 1; box < Heroes.size(); box++) {
        size_t i = size_t(heroOf(int(box), steered));
        double left = i < heroReady.size() ? heroReady[i] - Clock::now() : 0;
        // Anything over 1000 seconds is taken for kHeroIsDown: the bar is full and no number is
        // shown. With 12.4 seconds left the bar stands at 0.775 and the label says 13.
        bool isGone = left > kNever;
        fill(Heroes[box], "Rest", isGone ? 1 : float(left) / kLongest);
        part(Heroes[box], "Seconds")->get<Label>()->text = left > 0 && !isGone ? textOf(int(left) + 1) : "";
    }
}

// ---- Skills -------------------------------------------------------------------------------------------------------

void FightingPanelManager::SwitchSkillIcon(int i) {
    // Rebuilds the buttons for hero i from what he has at the moment. It runs at each
    // RefreshRoleInfo and again through changeModel() when his shape changes, so it must take
    // cooldowns over rather than start them.
    auto hero = team()->roleList.at(size_t(i));
    RoleInfo& r = *hero->roleInfo;
    auto record = Play::now->fighter(r.RoleID);
    MyJoystickManager::role = record;
    Rows<SkillData> learned;
    if (r.haveSerialModel) learned = hero->HeroSkills[r.curModel];
    else if (record) learned = RoleDataManager::Instance()->getInitiativeSkill(*record);
    auto& skills = r.skills;
    // A button needs a place on the screen, a skill of the fighter and a learned one. With 5
    // buttons, 5 skills and 3 learned there are 3; without a record or a serial model nothing is
    // learned and all are hidden. has() and showSkill5() rely on this size.
    skillIds.resize(std::min({Skills.size(), skills.size(), learned.size()}));
    for (size_t button = 0; button < Skills.size(); button++) {
        Skills[button]->setActive(button < skillIds.size());
        if (button >= skillIds.size()) continue;
        const Skill& skill = skills[button];
        const float left = skill.isReady() ? 0 : skill.curCDtime;
        // Decided for each button by itself: where transSkills is shorter than the buttons, the
        // rest keep their usual skill.
        const bool isChanged = r.isTrans && button < r.transSkills.size();  // he has fought on in another shape
        r.resticon |= isChanged;
        ChangeSkillIcon(int(button), isChanged ? r.transSkills[button].skillId : skill.shownId());
        // This sets the length that counts as full, the next line the time that is left. With a
        // cooldown of 10 and 4 left, an honour battle shows the bar at 0.4; elsewhere 4 counts as
        // full and the bar starts at 1.
        OpenCDMask(int(button), Play::now->isHonourBattle() ? skill.cooldown() : left);
        UpdateCDMask(int(button), left);
        UpdateCDBlue(int(button), 0);
    }
    if (r.isTrans) showSkill5(false);  // by which he has changed
    OpenSilenceMask(hero->silenttime);
}
void FightingPanelManager::changeModel() {
    if (team() && !team()->roleList.empty()) SwitchSkillIcon(PlayerManager::RoleID);
}
void FightingPanelManager::ChangeSkillIcon(int button, int skillId) {
    auto skill = DataManager::Instance()->Skills[skillId];
    // An id without a skill changes neither the icon nor the stored id, so explainSkill() goes on
    // describing the skill that the button stands for.
    if (!skill || !has(button)) return;
    skillIds[size_t(button)] = skillId;
    part(Skills[size_t(button)], "Icon")->get<Image>()->sprite = Lookups::GetSprite(skill->Icon);
}

void FightingPanelManager::OpenCDMask(int button, float time) {
    fullCooldowns[button] = time;
    UpdateCDMask(button, time);
}
void FightingPanelManager::UpdateCDMask(int button, float left) {
    if (!has(button)) return;
    // A time longer than the known one becomes the whole: 8 left after an opening with 5 gives 8 /
    // 8, a full bar. A button that was not opened before starts from whatever is left.
    float all = std::max(left, fullCooldowns[button]);
    fill(Skills[size_t(button)], "Rest", all > 0 ? left / all : 0);
    part(Skills[size_t(button)], "Seconds")->get<Label>()->text = left > 0 ? textOf(int(left) + 1) : "";
}
void FightingPanelManager::CloseCDMask(int button) {
    // An empty label means that no cooldown was showing. As the next line empties it, the button
    // swells once for each cooldown, however often this is called.
    if (!has(button) || part(Skills[size_t(button)], "Seconds")->get<Label>()->text.empty()) return;
    UpdateCDMask(button, 0);
    Skills[size_t(button)]->setScale(1.18f);  // it is ready
    scaleTo(Skills[size_t(button)], {1, 1, 1}, .25f);
}
void FightingPanelManager::UpdateCDBlue(int button, float rate) {
    if (has(button)) fill(Skills[size_t(button)], "Next", rate);
}
void FightingPanelManager::OpenSilenceMask(bool isOpen) {
    for (auto& skill : Skills) part(skill, "Silent")->setActive(isOpen);
}
void FightingPanelManager::showSkill5(bool on) {
    // Only a hero who fills all buttons has a skill on the last one; for others it stays hidden
    // even when on is true.
    if (skillIds.size() >= Skills.size()) Skills.back()->setActive(on);
}

// Who tries skills can hold a button to read what it does.
void FightingPanelManager::_OnPanelCreated() {
    constexpr float kHeld = .4f;
    for (int i = 0; i < int(Skills.size()); i++) {
        auto touch = Skills[size_t(i)]->get<Touch>();
        touch->press.add(this, [this, i] {
            if (!Play::now->isSkillShow()) return;
            heldSkill = i;
            // A release before 0.4 seconds cancels this, so a short tap uses the button without
            // opening the text. One heldSkill is enough, as the last press decides.
            callLater(kHeld, &FightingPanelManager::explainSkill);
        });
        touch->release.add(this, [this] {
            cancelCall(&FightingPanelManager::explainSkill);
            OnPointUp();
        });
    }
}
void FightingPanelManager::explainSkill() {
    constexpr float kGap = 16;
    // The press was 0.4 seconds ago, and SwitchSkillIcon may have shortened skillIds since; the
    // index has to be tested again here.
    if (!has(heldSkill)) return;  // the next hero isn't there yet
    auto skill = DataManager::Instance()->Skills[skillIds[size_t(heldSkill)]];
    if (!skill) return;
    TipName->text = skill->Name;
    TipContext->text = skill->Describe;
    Vec2 corner = Skills[0]->worldBox().high;  // of all buttons
    // Finds the left edge and the top over all buttons, whichever is held, so the text opens in
    // the same place. With the left edge at 800 and a text 300 wide it starts at 800 - 16 - 300 =
    // 484.
    for (auto& button : Skills)
        corner = {std::min(corner.x, button->worldBox().low.x), std::max(corner.y, button->worldBox().high.y)};
    Tip->setWorldPosition({corner.x - kGap - Tip->size().x, corner.y, 0});
    Tip->show();
}

// ---- The first fight ----------------------------------------------------------------------------------------------

Global<int> FightingPanelManager::CurrentDialogueID;

void FightingPanelManager::InitTutorial() {
    // With 0 the attack button and all skills are hidden; the lessons bring them back one by one.
    CtrlSkillUI(0);
    for (ObjectRef part : {AutoOn->parent(), Pause, KeysTip, TapTip}) part->hide();
    SceneName->text = "教学";
    CurrentDialogueID = 0;
}

void FightingPanelManager::CtrlSkillUI(int id) {
    Attack->setActive(id != 0);
    // With an id of 2 the attack button and the first two skills are shown, but no more than the
    // hero has in skillIds.
    for (int i = 0; i < int(Skills.size()); i++) Skills[size_t(i)]->setActive(i < id && i < int(skillIds.size()));
}

void FightingPanelManager::OpenDialogue(bool isOpen) {
    struct Line {
        std::string text, keys;  // keys: how it is done, as the foes wait for it
    };
    static const std::vector<Line> dialogue{
        {"表现不错！继续朝目标前进吧！", ""},
        {"开始同步数据，普通攻击解锁，点击攻击键即可自动锁定敌人造成伤害", "按空格键，或者点发光的按钮"},
        {"同步水平提升，特殊技能解锁，请运用这些强大的技能消灭敌人！", "按数字键1，或者点发光的按钮"},
        {"数据过载，终极技能已经激活！请尽快打倒敌人!目前的你无法承受如此强大的力量，只能暂时使用!",
         "按数字键5，或者点发光的按钮"}};
    // There are four lines, told one for each opening. A fifth opening finds nothing and hides the
    // box instead; closing doesn't move the count.
    bool hasMore = CurrentDialogueID < int(dialogue.size());
    DialogueBox->setActive(isOpen && hasMore);
    if (!isOpen || !hasMore) return;
    const Line& line = dialogue[size_t(*CurrentDialogueID)];
    DialogueText->text = line.text;
    KeyHint->text = line.keys;
    KeyHint->object()->setActive(!line.keys.empty());
    CurrentDialogueID = CurrentDialogueID + 1;
}

void FightingPanelManager::OpenEffect(bool isOpen, int ID) {
    constexpr int kStick = 6;
    if (!isOpen) {
        // Only the part that is lit now can be put out, so a late call for the step before doesn't
        // take away the light of the next one.
        if (ID == highlit) Highlight->hide();
        return;
    }
    // 0 is the attack button, 6 the stick, and from 1 on the skills follow: 3 means Skills[2].
    // Another number makes at() throw.
    ObjectRef what = ID == 0 ? Attack : ID == kStick ? JoyStick::Instance->object() : Skills.at(size_t(ID - 1));
    highlit = ID;
    // 34 is the margin of both sides together; as the light is centred on the part, it reaches 17
    // beyond each edge.
    Highlight->setSize(what->size() + Vec2{34, 34});
    Highlight->setWorldPosition({what->worldBox().middle().x, what->worldBox().middle().y, 0});
    Highlight->show();
}

// It is won: what is said at its end leads to the choice of the first hero.
void FightingPanelManager::SkipTutorial() {
    // A call during a dialogue or while loading is dropped, not kept for later, so the closing
    // talk isn't started on top of another.
    if (DialogueSystem::isPlayingDialogue || GameManager::Instance()->isLoading) return;
    if (auto level = LevelManger::Instance(); level && level->curArea) level->curArea->isCreat = false;
    Levels::Instance()->PlayDialougue(
        1, Action<>([] { Levels::Instance()->ExitLevel(false, {}, PanelName::SelectDefaultRole); }));
}

// ---- The run ------------------------------------------------------------------------------------------------------

static Ref<RunModelPlayer> runner() {
    // Null until the run's camera is there, which is why the callers test what they get.
    auto camera = RunModelCameraManager::Instance.get();
    return camera ? camera->RunModelPlayer : Ref<RunModelPlayer>();
}

void FightingPanelManager::beginRun() {
    constexpr int kLasts = 180;
    Play::now->began = Clock::real();
    totalRunModeGameTm = kLasts;
    curRunModeGameTm = 0;
    if (auto hero = runner()) SetRunModeHp(hero->Hp);
}
void FightingPanelManager::SetRunModeHp(int hearts) {
    // With 2 hearts left the first two icons are on and the others off; 0 or less puts out all of
    // them.
    for (size_t i = 0; i < runModeHp.size(); i++) runModeHp[i]->setActive(int(i) < hearts);
}
void FightingPanelManager::ModeSetJump() {
    if (auto hero = runner()) hero->SetJump();
}

void FightingPanelManager::onFrame() {
    watchKeys();
    if (Play::now->isRun()) SetShowRunModeGameTm();
}
void FightingPanelManager::SetShowRunModeGameTm() {
    // curRunModeGameTm is the moment of the last tick, not the time that has passed. A frame takes
    // off one second at most, so a long stall isn't made up for.
    if (Clock::now() - curRunModeGameTm > 1) {
        totalRunModeGameTm--;
        curRunModeGameTm = Clock::now();
    }
    runModeGameTmText->text = TextFormatUtil::SetTimeText(totalRunModeGameTm);
    auto hero = runner();
    // While a second is left there is nothing to decide. At 0 the run is won, and isSuccess keeps
    // later frames from opening the panel again.
    if (totalRunModeGameTm >= 1 || !hero || hero->isSuccess) return;
    // A runner who has died doesn't win by the clock running out.
    if (hero->curStateType == RunModelPlayerStateType::Dead) return;
    hero->setSuccess();
    Levels::Instance()->OpenSuccessPanel();
}
