#pragma once
// A player who is logged in, and whose three heroes are a match for others'.
//     beginFight(); endFight(true);
#include "engine/base/bridge.h"
#include "engine/base/options.h"
#include "game/battle/combatants/player.h"
#include "game/battle/combatants/player_manager.h"
#include "game/battle/enemies/enemy.h"
#include "game/core/panel_name.h"
#include "game/core/player_prefs.h"
#include "game/flow/game_manager.h"
#include "game/heroes/fight_team.h"
#include "game/pvp/pvp_manager.h"
#include "tests/game/online_game.h"
#include "tests/game/page_fixture.h"

struct Contender : PageTest {
    using enum PanelName;
    AndroidClass service{"com.vantorix.publisher.Script"};
    std::array<int, 3> team{5003, 5010, 5012};
    bool isGuest = true;  // a guest's save stays on his machine

    Contender() { enter(); }
    void enter() {
        logIn(isGuest);
        TutorialStepAnaly::noTutorial = true;
        MPlayerPrefs::SetInt("mcg", 4);  // today's offers of the month card were seen
        for (int id : team) heroes->RoleActivation(id, 60, 6);
        for (int i = 0; i < 3; i++) FightTeam::Instance()->ChangeToPlayList(i, hero(team[size_t(i)]), false);
        loadScene("0-0");
        ui()->OpenPanel(MainPanel);
        game.wait(1);
    }
    void comeBack() {  // after the program has ended, or was killed
        game.restart();
        setOption("server-failures", "");
        enter();
    }
    void goTo(DateTime date) {
        PageTest::goTo(date);
        game.wait(6);
    }

    static GameState state() { return GameManager::Instance()->gamestate; }
    void waitFor(std::function<bool()> done) {
        for (int i = 0; i < 400 && !done(); i++) game.wait(.1f);
        ASSERT_TRUE(done());
    }
    void waitForFight() {
        waitFor([] { return *PvPManager::Instance && state() == GameState::GameRun; });
        PlayerManager::Instance->ChangeAutoMod(true);
    }
    void endFight(bool isWon) {
        auto weaken = [](auto& fighters) {
            for (auto& one : fighters) one->roleInfo->CurHp = std::min(one->roleInfo->CurHp, 1.f);
        };
        PlayerManager::Instance->ChangeAutoMod(isWon);  // who waits is beaten
        waitFor([&] {
            isWon ? weaken(PvPManager::Instance->roleList) : weaken(PlayerManager::Instance->roleList);
            return state() != GameState::GameRun;
        });
        EXPECT_EQ(state() == GameState::Win, isWon);
    }
    // Each victory counts once, whatever becomes of the answer to its result.
    void winWithLostAnswers(const std::string& request, int foughtBefore, const std::function<void()>& beginFight,
                            const std::function<std::string()>& counted) {
        int wins = 0;
        for (const char* failure : {"=lost", "=never", ""}) {
            beginFight();
            setOption("server-failures", request + failure);
            endFight(true);
            if (wins) game.play("until PVPEndPanel; wait .5");  // the first time he doesn't wait for it
            comeBack();
            wins++;
            EXPECT_EQ(counted(), textOf(wins) + " of " + textOf(foughtBefore + wins)) << request << failure;
        }
    }
};
