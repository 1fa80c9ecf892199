/*
 * Loads the game up to the main panel, enters a stage with a chosen team and plays the fight to
 * its end. A test calls begin, may dress the team, then lets settle decide the outcome and goHome
 * leave through the result panel. All waiting is done in game time, and a wait that runs out fails
 * the test but doesn't stop it.
 */
#pragma once
// A fight in a stage, entered as the player enters it.
//     begin(9, {5001, 5012}, 30);  // stage, heroes, their level
#include "engine/core/scene.h"
#include "game/battle/combatants/joystick.h"
#include "game/battle/combatants/player.h"
#include "game/battle/combatants/player_manager.h"
#include "game/core/panel_name.h"
#include "game/core/player_prefs.h"
#include "game/flow/game_manager.h"
#include "game/flow/levels.h"
#include "game/heroes/hero_data.h"
#include "game/heroes/role_data_manager.h"
#include "game/stages/dialogue_system.h"
#include "game/ui/ui_manager.h"
#include "tests/game/game_fixture.h"
#include "tests/usual_gear.h"

struct FightTest : GameTest {
    // Read by begin, so a change must come before it.
    int stars = HeroData::kTopQuality;  // of the heroes that begin
    FightTest() {
        game.loadTables();
        // Set before the main panel opens, so that the offers don't come up over it.
        MPlayerPrefs::SetInt("mcg", 4);  // today's offers of the month card were seen
        loadScene("0-0");
        UIManagerBase::Instances()->OpenPanel(PanelName::MainPanel);
        game.wait(1);
    }
    void begin(int stage, std::vector<int> ids, int level) {
        Rows<HeroData> heroes;
        for (int id : ids) heroes.push_back(RoleDataManager::Instance()->CreateRole(id, stars, level));
        Levels::Instance()->EnterChallengeTowerLevel(stage, heroes, GameType::Normal);
        untilItIsOn();
    }
    void untilItIsOn() {
        auto isOn = [] {
            if (PlayerManager::Instance.get() && state() == GameState::GameRun) return true;
            if (auto buttons = *MyJoystickManager::Instance) buttons->SetSkill(1);  // some can't wait
            return false;
        };
        waitFor(isOn, 20);
    }
    // Only once the fight is on, as the team's members don't exist before.
    static void equipTeam(int level) {
        for (auto& member : PlayerManager::Instance->roleList) dress(*member, level);
    }
    // Steps by a twentieth of a second, so 20 means about 400 steps. The condition is asked once
    // more at the end and must bear being called again.
    void waitFor(std::function<bool()> done, float most) {
        for (float t = 0; t < most && !done(); t += .05f) game.wait(.05f);
        EXPECT_TRUE(done());
    }
    // The fight that has been entered ends like this, whoever is in it.
    void settle(bool wins) {
        auto isOn = [] {
            // Dialogue is skipped at each step, or the fight might not get to run within the time.
            listen();
            return PlayerManager::Instance.get() && state() == GameState::GameRun;
        };
        waitFor(isOn, 30);
        for (auto& member : PlayerManager::Instance->roleList) {
            RoleInfo& r = *member->roleInfo;
            // Health and attack are both raised or both cut to 1, so that the outcome doesn't hang
            // on the team. setDamages must follow, to take up the new attack.
            r.CurHp = r.HP = wins ? 1e7f : 1;
            r.attckNum = wins ? 1e6f : 1;
            member->setDamages();
        }
        // Nobody plays here, so the team has to fight by itself.
        PlayerManager::Instance->ChangeAutoMod(true);
        waitFor([] { return state() == GameState::Win || state() == GameState::Fail; }, 120);
        EXPECT_EQ(state(), wins ? GameState::Win : GameState::Fail);
    }
    static void listen() {  // to what is said
        while (DialogueSystem::isPlayingDialogue) DialogueSystem::Instance->BtnOfNextDialoge();
    }
    // Dialogue after the result is skipped first, since the button is waited for next. The button
    // depends on the panel: a success leaves by its own, any other result by "Leave".
    void goHome(const std::string& result) {
        game.play("until " + result);
        listen();
        std::string way = result == "SuccessPanel" ? "BtnExit_UI" : "Leave";  // after all that is told first
        game.play("until " + way + "; wait .5; tap " + way);
        game.play("until MainPanel; gone LoadingPanel");
        EXPECT_EQ(sceneName(), "0-0");
    }
    static GameState state() { return GameManager::Instance()->gamestate; }
};
