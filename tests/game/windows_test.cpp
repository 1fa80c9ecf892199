#include "engine/app/script.h"
#include "engine/base/log.h"
#include "engine/screen/input.h"
#include "engine/screen/paint.h"
#include "engine/world/camera.h"
#include "engine/world/still.h"
#include "game/battle/enemies/enemy_data.h"
#include "game/cards_skins/card_data.h"
#include "game/core/panel_name.h"
#include "game/core/save_datas.h"
#include "game/flow/screen_parts.h"
#include "game/flow/ui_game_manager.h"
#include "game/gear/equipment_data.h"
#include "game/gear/equipment_panel_manager.h"
#include "game/heroes/hero_data.h"
#include "game/items/goods_grants.h"
#include "game/items/preview_window.h"
#include "game/items/reward_window.h"
#include "game/shop_events/rate_show_window.h"
#include "game/stages/sweep_results_manager.h"
#include "game/tasks/achievement_data.h"
#include "game/ui/tips_window.h"
#include "game/ui/ui_manager.h"
#include "game/ui/waiting_window.h"
#include "tests/game/game_fixture.h"

namespace {
struct WindowsTest : GameTest {
    WindowsTest() {
        game.loadTables();
        ui->OpenPanel(PanelName::MainPanel);
        game.frames(2);
    }
    Ref<UIManagerBase> ui = UIManagerBase::Instances();
    Ref<TipsWindow> tips = TipsWindow::Instance();
    int shownToasts() {
        return int(
            std::count_if(tips->tipsList.begin(), tips->tipsList.end(), [](ObjectRef t) { return t->active(); }));
    }
};
}

TEST_F(WindowsTest, ToastsGoByThemselvesAlsoWhileTheGameStandsStill) {
    Clock::setScale(0);
    tips->CreatTips("一");
    tips->CreatTips("二");
    game.frames(2);
    EXPECT_EQ(shownToasts(), 2);
    game.wait(3);
    EXPECT_EQ(shownToasts(), 0);
    tips->CreatTips("三");
    EXPECT_EQ(tips->tipsList.size(), 2u);
    EXPECT_EQ(tips->tipsList[0]->below<Label>()->text, "三");
}

TEST_F(WindowsTest, OnlyTheQuestionOnTheScreenIsAnswered) {
    std::string answers;
    auto say = [&](const char* word) { return Action<>([&answers, word] { answers += word; }); };
    tips->CreatPopWindow("一？", say("lost "), say("lost "));
    tips->CreatPopWindow("二？", [&] { tips->CreatPopWindow("三？", {}, say("no ")); }, {});
    press("GameWindow/Right");
    EXPECT_TRUE(TipsWindow::isHaveWindow);  // the answer has asked the next one
    EXPECT_TRUE(findShown("GameWindow"));
    press("GameWindow/Left");
    EXPECT_EQ(answers, "no ");
    EXPECT_FALSE(TipsWindow::isHaveWindow);
    ui->OpenPanel(PanelName::HerosPanel);
    ui->MyReturn();
    tips->BtnSure(false);
    EXPECT_EQ(answers, "no ");
}

TEST_F(WindowsTest, RewardsWaitForEachOtherAndTheGameForThem) {
    std::string closed;
    auto show = [&](int count, const char* name, Action<> then = {}) {
        std::vector<GoodsInfo> goods(count, GoodsInfo(2, 5, 0));
        GoodsGrants::SetGetWindowUI(goods, [&closed, name, then] { closed += name, then(); });
    };
    auto cells = [] {
        int shown = 0;
        forEach<GoodsUI>([&](GoodsUI&) { shown++; });
        return shown;
    };
    show(25, "a ", [&] { show(1, "c "); });
    show(2, "b ");
    EXPECT_EQ(Clock::scale(), 0);
    game.wait(.3f);
    EXPECT_FALSE(findShown("ReceiveReward_Window/Close"));
    GetGoodsWindowManager::Instance()->BtnOfClosePanel();  // who can't wait sees all at once
    game.frames(2);
    EXPECT_TRUE(findShown("ReceiveReward_Window/Close"));
    EXPECT_EQ(cells(), 20);
    for (int left : {1, 2}) {
        game.wait(1.2f);
        press("ReceiveReward_Window/Close");
        EXPECT_EQ(cells(), left);
        EXPECT_EQ(Clock::scale(), 0);
    }
    game.wait(1.2f);
    ui->MyReturn();
    EXPECT_EQ(closed, "a c b ");
    EXPECT_EQ(Clock::scale(), 1);
    EXPECT_TRUE(GetGoodsWindowManager::GoodsList->empty());

    ui->OpenPanel(PanelName::ReceiveReward_Window);  // with nothing in it
    press("ReceiveReward_Window/Close");
    EXPECT_EQ(ui->JudgeHavePopUpWindow(), "");
}

TEST_F(WindowsTest, WaitingEndsAfterFifteenSecondsAlsoWhileTheGameStandsStill) {
    auto isWaiting = [&] { return ui->PanelOpen(PanelName::Waitting_Window); };
    ui->OpenPanel(PanelName::HerosPanel);
    ui->OpenPanel(PanelName::Waitting_Window);
    Clock::setScale(0);
    game.wait(14.8f);
    ScreenParts::Instance()->Return();  // the back key has to wait as well
    EXPECT_TRUE(isWaiting());
    game.wait(.4f);
    EXPECT_FALSE(isWaiting());
    EXPECT_TRUE(game.logged("数据获取失败！"));
    EXPECT_EQ(ui->GetCurrentOpenPanel(), PanelName::MainPanel);

    int givenUp = 0;
    WaittingWindow::OnShow([&] { givenUp++; }, 2);
    ui->OpenPanel(PanelName::Waitting_Window);
    game.wait(2.2f);
    EXPECT_EQ(givenUp, 1);
    EXPECT_FALSE(isWaiting());
    EXPECT_EQ(WaittingWindow::endTime, 15);
}

TEST_F(WindowsTest, APreviewLeadsToTheOddsOfItsBox) {
    for (auto [box, page] : {std::pair(4012, 0), {4001, 1}}) {
        PreviewWindow::OnShowJ(box);
        ui->OpenPanel<PreviewWindow>(box == 4012 ? std::vector{1, 2, 2001} : std::vector{1}, 3);
        game.frames(2);
        ObjectRef grid = findShown("gridParent");
        EXPECT_EQ(grid->childCount(), 3);
        EXPECT_EQ(grid->child(1)->shown(), box == 4012);
        press("Preview_Window/rateButton");
        EXPECT_EQ(RateShowWindow::curId, page);
        EXPECT_TRUE(ui->PanelOpen(PanelName::RateShow_Window));
        ui->MyReturn();
        ui->MyReturn();
    }
}

TEST_F(WindowsTest, BetterEquipmentIsPutOnWhereItBelongs) {
    Shared<EquipmentData> better = DataManager::Instance()->Equipments[2];
    auto show = [&] {
        GoodsGrants::SetGetWindowUI(better->ID, 1, better->Quality);
        tips->OpenEquWindow(true, better);
    };
    show();
    ui->HidePanel(PanelName::ReceiveReward_Window);
    EXPECT_FALSE(findShown("EquWindow"));
    show();
    SweepResultsManager::IsSweepIng = true;
    press("EquWindow/Go");
    EXPECT_TRUE(findShown("EquWindow"));  // the sweep goes on
    SweepResultsManager::IsSweepIng = false;
    press("EquWindow/Go");
    EXPECT_EQ(EquipmentPanelManager::SelectedInEquipBox, better->Part - 1);
    EXPECT_EQ(ui->GetCurrentOpenPanel(), PanelName::EquipmentPanel);
    press("EquipmentPanel/Tab1");  // there, five pieces become a better one
    show();
    press("EquWindow/Go");
    EXPECT_TRUE(findShown("EquipmentPanel/LevelUpBox"));
    EXPECT_EQ(ui->JudgeHavePopUpWindow(), "");
    EXPECT_EQ(Clock::scale(), 1);
}

TEST_F(WindowsTest, AReachedAchievementIsToldOnce) {
    auto& list = DataManager::Instance()->Achievements;
    auto reached = list[1], other = list[0];
    reached->isReached = true;
    tips->CreatAchievementWindow(reached->Name);
    press("AchievementWindow/Right");
    SaveDatas::ReadAchievementList();
    EXPECT_TRUE(reached->isShow) << "also after a restart";
    EXPECT_FALSE(other->isShow);
    EXPECT_EQ(ui->GetCurrentOpenPanel(), PanelName::AchievementPanel);

    ui->OpenPanel(PanelName::MainPanel);
    other->isReached = true;
    ui->OpenPanel(PanelName::AchievementPanel);
    SaveDatas::ReadAchievementList();
    EXPECT_TRUE(other->isShow) << "he has seen it on their page";
}

TEST_F(WindowsTest, TheWorldRestsWhileALargeWindowHidesMostOfIt) {
    auto rests = [&] {
        game.frames(2);
        return *Camera::resting;
    };
    EXPECT_FALSE(rests());
    ui->OpenPanel(PanelName::RankManagerPanel_Window);
    EXPECT_TRUE(rests());
    ui->OpenPanel(PanelName::Setting_Window);
    EXPECT_TRUE(rests()) << "a smaller one lies over it";
    ui->HidePanel(PanelName::RankManagerPanel_Window);
    EXPECT_FALSE(rests());
}

TEST_F(WindowsTest, WhatOpensByItselfDoesNotComeUnderTheFinger) {
    ui->OpenPanel(PanelName::HerosPanel);
    for (const char* name : {"晨跑", "早操"}) UIGameManager::Instance()->OpenAchievementWindow(name, 1);
    game.wait(2);
    EXPECT_FALSE(findShown("AchievementWindow")) << "it is told in town";
    game.play("tap HerosPanel/Back; until MainPanel; wait .6; tap Today; wait .6; tap Today; wait .6");
    EXPECT_FALSE(findShown("AchievementWindow"));
    game.wait(1);
    EXPECT_EQ(findShown("AchievementWindow")->below("Title")->get<Label>()->text, "早操") << "one window tells of all";
    int others = 0;
    TipsWindow::whenIdle(PanelName::MainPanel, Action<>([&] { others++; }));
    game.play("tap AchievementWindow/Fine; wait 3");
    EXPECT_FALSE(findShown("AchievementWindow"));
    EXPECT_EQ(others, 0) << "one on a visit";
    ui->OpenPanel(PanelName::HerosPanel);
    game.wait(1);
    ui->OpenPanel(PanelName::MainPanel);
    game.wait(2);
    EXPECT_EQ(others, 1);
}

TEST_F(WindowsTest, TheTextThatWasTypedIsPassedOn) {
    std::string typed;
    tips->CreatInputWindow("兑换码", [&](const std::string& text) { typed = text; });
    press("InputContent");
    for (const char* letter : {"星", "尘"}) postInput({InputEvent::Text, {}, letter});
    press("InputWindowObj/Right");
    EXPECT_EQ(typed, "星尘");
    EXPECT_FALSE(findShown("InputWindowObj"));
}

TEST_F(WindowsTest, TheBackKeyClosesWhatLiesOnTop) {
    ui->OpenPanel(PanelName::Setting_Window);
    tips->CreatInputWindow("兑换码", {});
    tips->CreatNameUpdatewindow("提交完成", "请等待");
    for (const char* window : {"NameUpdatewindowObj", "InputWindowObj", "Setting_Window"}) {
        EXPECT_TRUE(findShown(window));
        ui->MyReturn();
        EXPECT_FALSE(findShown(window)) << window;
    }
    EXPECT_TRUE(findShown("MainPanel"));
}

TEST_F(WindowsTest, AMessageThatComesOnTheWayIsReadAtTheGoal) {
    ui->IsChangingScene = true;
    tips->CreatNameUpdatewindow("创建成功", "请等待");
    game.wait(5);
    EXPECT_FALSE(findShown("NameUpdatewindowObj"));
    EXPECT_TRUE(tips->isTelling()) << "no other one takes its place";
    ui->IsChangingScene = false;
    game.frames(2);
    EXPECT_TRUE(findShown("NameUpdatewindowObj"));
}

TEST_F(WindowsTest, EveryHeroAndFoeHasAPortrait) {
    for (auto& hero : *DataManager::Roles) EXPECT_TRUE(findSprite(hero->RoleIcon).isPortrait()) << hero->RoleIcon;
    for (auto& foe : DataManager::Instance()->Enemies) EXPECT_TRUE(findSprite(foe->RoleIcon).isPortrait());
    EXPECT_TRUE(findSprite("yaoling").isPortrait());
    EXPECT_TRUE(findSprite("name_yaoling").isPortrait());
}

TEST_F(WindowsTest, CardsShowOnlyWhoAndWhatExists) {
    std::string wrong;
    LogListener listener([&](LogLevel level, const std::string& line) {
        level == LogLevel::Error ? void(wrong += line + '\n') : void();
    });
    int scenes = 0;
    drawStill = [&](const Picture&, int, int) { return scenes++, Pixels{1, 1, {0, 0, 0, 0}}; };
    Paint paint;
    paint.begin({1280, 720});
    for (auto& card : *DataManager::Cards) paint.image(findSprite(card->icon), {{0, 0}, {104, 146}});
    paint.finish();
    drawStill = nullptr;
    EXPECT_EQ(wrong, "");
    EXPECT_GT(scenes, 0);
}

TEST_F(WindowsTest, ASignStaysForAsLongAsNothingCanBeSaved) {
    std::string blocked = settings().file() + ".new";
    ASSERT_TRUE(settings().flush());  // who still writes has such a file
    std::filesystem::create_directory(blocked);
    settings().set("a", 1);
    EXPECT_FALSE(settings().flush());
    game.wait(60);
    EXPECT_TRUE(findShown("SaveWarning/Reason"));
    press("TopBar/Settings");
    EXPECT_TRUE(ui->PanelOpen(PanelName::Setting_Window)) << "it takes no presses";
    std::filesystem::remove(blocked);
    EXPECT_TRUE(settings().flush());
    game.frames(2);
    EXPECT_FALSE(findShown("SaveWarning/Reason"));
}
