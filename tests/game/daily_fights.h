#pragma once
// A player who fights in a mode from its page on, over days and restarts.
#include "game/core/time_data_manager.h"
#include "tests/game/fight_fixture.h"

struct DailyFights : FightTest {
    The<ItemsManager> items;

    void open(PanelName page) {
        ui()->OpenPanel(page);
        game.wait(1);
    }
    static bool isOpen(PanelName page) { return ui()->GetCurrentOpenPanel() == page; }
    void fight(bool isWon) {
        game.play("until FightPanel; gone LoadingPanel");
        waitFor([] { return state() == GameState::GameRun; }, 30);
        if (isWon) {
            PlayerManager::Instance->ChangeAutoMod(true);
            waitFor([] { return state() == GameState::Win; }, 240);
        } else {
            Levels::Instance()->OpenFailPanel(GameType::Normal);
            game.wait(12);  // until it no longer offers a revival
        }
        goHome(isWon ? "SuccessPanel" : "NormalFailPanel");
    }
    void goTo(DateTime date) {
        game.date = date;
        TimeDataManager::SetNowTime(date);
        game.wait(6);  // it looks now and then
    }
    void restart() {
        game.restart();
        game.loadTables();
        loadScene("0-0");
        ui()->OpenPanel(MainPanel);
        game.wait(6);
    }
};
