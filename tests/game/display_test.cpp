// What the display of a fight tells.
#include "engine/app/script.h"
#include "engine/base/paths.h"
#include "engine/base/settings_store.h"
#include "engine/core/template.h"
#include "engine/screen/controls.h"
#include "engine/screen/input.h"
#include "engine/world/camera.h"
#include "game/battle/combatants/crowd.h"
#include "game/battle/combatants/player_states.h"
#include "game/battle/skills/skill_data.h"
#include "game/core/data_manager.h"
#include "game/core/panel_name.h"
#include "game/core/player_prefs.h"
#include "game/flow/play.h"
#include "game/items/lookups.h"
#include "game/stages/fighting_panel_manager.h"
#include "tests/game/fight_fixture.h"

// Gives "" also when the label isn't shown, so the tests can't tell a hidden countdown from an
// empty one, and needn't.
static std::string textIn(const char* label) {
    ObjectRef found = findShown(label);
    return found ? found->get<Label>()->text : "";
}

TEST_F(FightTest, AGuestIsIntroducedAndThenFights) {
    auto heroes = RoleDataManager::Instance();
    bool wasIntroduced = false;
    Levels::Instance()->enter(
        {.stage = 1, .team = {heroes->CreateRole(5001, 3, 60)}, .guest = heroes->CreateRole(5003, 3, 30)});
    waitFor(
        [&] {
            // Remembered across the polls, because the introduction is over by the time the
            // condition as a whole comes true.
            wasIntroduced |= findShown("DisorderlyUI") && state() == GameState::Pause;
            auto team = PlayerManager::Instance.get();
            return team && team->curRadomRole && state() == GameState::GameRun;
        },
        20);
    EXPECT_TRUE(wasIntroduced);
    EXPECT_FALSE(findShown("DisorderlyUI"));
}

TEST_F(FightTest, APressedStateSaysWhatItIs) {
    begin(1, {5001}, 60);
    constexpr int kDizzy = 1;
    display()->AddBuffShow(kDizzy, 5, 1);
    game.wait(.1f);
    // Only pressed, never let go, so the tip is still held open when the state is taken away
    // below.
    postInput({InputEvent::Press, middleOf(findShown("Buffs/BuffCell")), ""});
    game.wait(.1f);
    EXPECT_EQ(textIn("TipName"), "眩晕");
    // The end of the state must close its tip too, though the finger is still on it.
    display()->RemoveBuffShow(kDizzy);
    EXPECT_FALSE(findShown("TipName"));
}

TEST_F(FightTest, WhoHasFallenDoesNotLookAsIfHeCameBackSoon) {
    begin(1, {5001, 5002, 5003}, 60);
    // A rest of zero must not start a countdown, nor may one appear when another hero is called.
    display()->OpenHeroCDMask(0, 0);
    PlayerManager::Instance->choseRole(1, true);
    game.wait(.2f);
    EXPECT_EQ(textIn("Hero1/Seconds"), "");
}

// 5007's second skill takes turns with another, and 5001's great one is another with his sister.
TEST_F(FightTest, ButtonsShowTheSkillsThatTheSteeredHeroHasNowAndHowLongTheyRest) {
    auto picture = [](const char* button) { return findShown(button)->get<Image>()->sprite; };
    auto pictureOf = [](int skill) { return Lookups::GetSprite(DataManager::Instance()->Skills[skill]->Icon); };
    // The part of the ring that is filled, from 0 to 1.
    auto ring = [] { return findShown("Skill1/Rest")->get<Box>()->amount; };
    auto call = [](int i) { PlayerManager::Instance->choseRole(i, false); };
    begin(1, {5001, 5002, 5007}, 60);
    EXPECT_EQ(picture("Skill4/Icon"), pictureOf(10151));
    call(2);
    auto hero = *PlayerManager::curPlayer;
    // A reference, so that each later curCDtime is the rest left at that moment, also while
    // another hero is steered.
    const Skill& skill = hero->roleInfo->skills[1];
    hero->invincible = 1000;
    // Entering the skill state directly uses the skill twice without waiting for its rest. The
    // button must show the one whose turn it is: first 1072, then 10721.
    for (int shown : {1072, 10721}) {
        hero->CurSkill = 1;
        hero->enter(PlayerSkill::Instance());
        EXPECT_EQ(picture("Skill1/Icon"), pictureOf(shown));
        waitFor([&] { return hero->stateType != PlayerStateType::Skill; }, 5);
    }
    EXPECT_NEAR(ring(), skill.curCDtime / skill.cooldown(), .05f);

    call(0);
    EXPECT_EQ(picture("Skill4/Icon"), pictureOf(10151));
    // The hero called now has not used his skill, so the rest of 5007 must not be seen on his
    // button.
    EXPECT_EQ(textIn("Skill1/Seconds"), "");
    call(2);
    const float left = skill.curCDtime;
    EXPECT_EQ(picture("Skill1/Icon"), pictureOf(10721));
    // Rounded up, so the last second reads 1 and not 0: with 3.4 seconds left it shows 4.
    EXPECT_EQ(textIn("Skill1/Seconds"), textOf(int(left) + 1));
    game.wait(left / 2);
    // After a change of heroes the ring starts full with what was left. With a cooldown of 10 and
    // 6 left, 3 seconds later it stands at 3 / 6, where the whole rest would give 3 / 10.
    EXPECT_NEAR(ring(), .5f, .1f);
    Play::now->kind = FROMTYPE::竞技场3v3;  // there it shows the whole rest
    // The new kind takes effect on the ring once the display is refreshed for this hero.
    display()->RefreshRoleInfo(2);
    EXPECT_NEAR(ring(), skill.curCDtime / skill.cooldown(), .05f);
    Play::now->kind = FROMTYPE::普通副本;
    // Half of the rest had passed already, so this surely outlasts it.
    game.wait(left);
    EXPECT_EQ(textIn("Skill1/Seconds"), "");
}

TEST_F(FightTest, FindsOnGuardAreCounted) {
    begin(1, {5001}, 60);
    Play::now->kind = FROMTYPE::警备队;
    // The kind was changed after the fight had begun; showing the panel anew lets it set itself up
    // for the guard.
    FightingPanelManager::Instance()->object()->hide();
    FightingPanelManager::Instance()->object()->show();
    for (int found : {4001, 4002, 4001}) display()->ShowGetItem(found, 0);
    EXPECT_EQ(textIn("GuardCell/Num"), "2");
}

TEST_F(FightTest, TheFightWaitsUntilThePlayerHasChosenHowToSteer) {
    begin(1, {5001}, 60);
    FightingPanelManager::Instance()->ShowPanel(PanelName::SelectModel_Window);
    const Vec3 place = PlayerManager::curPlayer->place();
    // Walking, striking and a skill are all tried while the window is open; the hero must not move
    // from his place.
    game.play("hold w; wait .3; key j; key 1; wait .3; let w");
    EXPECT_EQ(PlayerManager::curPlayer->place(), place);
    UIManagerBase::Instances()->OpenPanel(PanelName::Setting_Window);  // over it
    // Closing a window that lies over the choice must not set time going again, as the choice is
    // still to be made.
    UIManagerBase::Instances()->HidePanel(PanelName::Setting_Window);
    EXPECT_EQ(Clock::scale(), 0);
    EXPECT_EQ(state(), GameState::Pause);
    game.play("tap SelectModel_Window/Tap; wait .3");
    EXPECT_EQ(state(), GameState::GameRun);
    EXPECT_TRUE(PlayerManager::isClickMove);
    EXPECT_FALSE(findShown("FightPanel/Knob"));
    // The choice is stored as well as applied.
    EXPECT_EQ(MPlayerPrefs::GetInt("SelectModel"), 1);
    EXPECT_EQ(Clock::scale(), 1);
}

TEST_F(FightTest, TheWayToWalkIsChangedInTheFightWhereThePlayerHasTheChoice) {
    begin(1, {5001}, 60);
    game.play("tap BtnToClickON; wait .3");
    EXPECT_TRUE(PlayerManager::isClickMove);
    EXPECT_FALSE(findShown("FightPanel/Knob"));
    game.play("tap BtnToJoystickON; wait .3");
    EXPECT_FALSE(PlayerManager::isClickMove);
    EXPECT_TRUE(findShown("FightPanel/Knob"));
    // In these kinds neither button may be offered. The kind is set directly and
    // BtnOfChangeControl makes the panel look at it again.
    for (FROMTYPE kind : {FROMTYPE::教学, FROMTYPE::试招, FROMTYPE::竞技场1v1, FROMTYPE::竞技场3v3}) {
        Play::now->kind = kind;
        FightingPanelManager::Instance()->BtnOfChangeControl(true);
        EXPECT_FALSE(findShown("BtnToClickON") || findShown("BtnToJoystickON")) << enumName(kind);
    }
    Play::now->kind = FROMTYPE::普通副本;
}

TEST_F(FightTest, TheKeysAreNamedUntilThePlayerHasUsedThem) {
    begin(1, {5001}, 60);
    // Two of the three sorts of keys aren't enough: the tip stays until a skill key has been used
    // too.
    game.play("key w; wait .2; key space; wait .2");
    EXPECT_TRUE(findShown("KeysTip"));
    game.play("key 1; wait .2");
    EXPECT_FALSE(findShown("KeysTip"));
    FightingPanelManager::Instance()->BtnOfChangeControl(false);  // as the next fight begins
    EXPECT_FALSE(findShown("KeysTip"));
    // What was read is kept with the settings, so opening another file stands for another player.
    // If it failed to open, the last check would mean nothing.
    ASSERT_TRUE(settings().open(userPath("another.xml")));
    FightingPanelManager::Instance()->BtnOfChangeControl(false);
    EXPECT_TRUE(findShown("KeysTip")) << "the next player on this device hasn't read them";
}

// Strikes one head twelve times, a tenth of a second apart, and after each blow compares all
// labels on show, the life bar among them, since it has the same parent.
TEST_F(GameTest, BlowsInQuickTurnShowNumbersThatCanAllBeRead) {
    constexpr float kApart = 16;  // points, or two of them read as one
    makeFromText("<Camera position='0 12 -14' angles='35 0 0'/>");
    ObjectRef labels = makeFromText("<Screen is='Group'/>");
    for (float height : {3.f, 9.f}) {  // the second is near the upper edge
        ObjectRef head = makeFromText("<Object/>");
        head->setPosition({0, height, 0});
        makeFrom("Prefab/BossBoold", {.parent = labels})->get<Follow>()->target = head;
        game.frames();
        // A point one unit below the top of the head, brought to the same coordinates as the
        // labels, which must leave it free.
        const Vec2 eyes = Screen::toWorld(Camera::main()->toScreen(head->worldPosition() - Vec3{0, 1, 0}).xy());
        for (int blow = 0; blow < 12; blow++) {
            constexpr float kRadius = 1;
            // Every third number is a long one, so that wide and narrow labels have to find room
            // beside each other.
            const int life = blow % 3 ? 78 : 123456;
            makeFrom("Prefab/whiteHitNum", {.parent = labels})->get<DamageNum>()->Init(head, life, kRadius);
            // Gathered anew after each blow, because labels may have moved or gone since the last
            // one.
            std::vector<Box2> places;
            for (auto& label : labels->children()) {
                if (!label->active()) continue;
                const Vec2 at = label->worldPosition().xy();
                // The label's box is relative to its own place, so it is moved there before boxes
                // are compared.
                const Box2 own{label->box().low + at, label->box().high + at};
                for (auto& other : places)
                    EXPECT_TRUE(own.low.x >= other.high.x + kApart || own.high.x <= other.low.x - kApart ||
                                own.low.y >= other.high.y - 1 || own.high.y <= other.low.y + 1)
                        << "after blow " << blow << " at " << height;
                EXPECT_FALSE(own.contains(eyes)) << "after blow " << blow << " at " << height;
                places.push_back(own);
            }
            game.wait(.1f);
        }
        // Clears away the labels of the first height; hidden ones are skipped above and can't
        // disturb the second round.
        for (auto& label : labels->children()) label->hide();
    }
}
