/*
 * Lets tests play through pages by pressing what a player would press, and read back what the
 * pages show. A test sets the date and the running events, opens a page from the hub, presses
 * buttons by their paths and compares goods and labels. Opening and moving the clock let some
 * frames pass, so pages have caught up when the next line looks at them.
 */
#pragma once
// A player who presses his way through pages.
//     open(EquipmentPanel);
//     press("EquipmentPanel/BtnEquiped");
#include "engine/screen/controls.h"
#include "game/core/panel_name.h"
#include "game/core/player_data_manager.h"
#include "game/heroes/role_data_manager.h"
#include "tests/game/game_fixture.h"

struct PageTest : LoadedGame {
    The<RoleDataManager> heroes;
    The<ItemsManager> items;
    ~PageTest() override { clearOption("server-parameters"); }

    // An event runs in this period. The publisher says so, too, whenever he is asked again.
    static void holdEvent(const std::string& event, const std::string& period) {
        // The first line works at once, the option for the next time that the publisher is asked;
        // with one alone the two would disagree.
        QBaseData::serverDynamicData[event] = period;
        setOption("server-parameters", event + "=" + period);
    }

    Shared<HeroData> hero(int id) { return heroes->FindRoleInRolelist(id); }
    // Pairs of item and count; a negative count takes away.
    void give(std::initializer_list<std::array<int, 2>> goods) {
        for (auto [id, count] : goods) items->AddItems(id, count);
    }
    void open(PanelName page) {
        ui()->OpenPanel(PanelName::MainPanel);
        ui()->OpenPanel(page);
        game.wait(.5f);
    }
    // All packs are open for who has so much.
    static void earnHonour(int points = 20000) {
        PlayerDataManager::Instance()->SaveTotalPay(std::to_string(points), true);
    }
    void goTo(DateTime date) {
        game.date = date;
        TimeDataManager::SetNowTime(date);
        game.frames(3);
    }
    using GameTest::press;
    // Needs the using above, or this overload would hide the one for a single path.
    void press(std::initializer_list<const char*> paths) {
        for (auto path : paths) press(path);
    }
    void closeRewards() {
        game.wait(1.5f);
        // Rewards may follow one another, so it goes on until neither window can be closed, nine
        // times at most.
        for (int i = 0; i < 9 && (tap("ReceiveReward_Window/Close") || tap("GetHero/Exit")); i++) game.wait(1.5f);
    }
    static bool opened(PanelName panel) { return ui()->PanelOpen(panel) || ui()->GetCurrentOpenPanel() == panel; }
    static std::string text(const char* panel, const char* label) {
        return Object::find(panel)->below(label)->get<Label>()->text;
    }
    static bool canPress(const char* panel, const char* button) {
        ObjectRef found = Object::find(panel)->below(button);
        return found->active() && found->get<Button>()->on;
    }
};
