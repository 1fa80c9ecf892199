#include "engine/app/script.h"
#include "engine/screen/input.h"
#include "game/battle/enemies/enemy_data.h"
#include "game/heroes/hero_data.h"
#include "game/tasks/achievement_data.h"
#include "game/ui/tips_window.h"
#include "game/ui/ui_manager.h"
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
    void press(std::string_view path) {
        game.wait(.3f);
        ASSERT_TRUE(tap(path)) << path;
        game.frames(2);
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

TEST_F(WindowsTest, AReachedAchievementIsToldOnce) {
    auto& list = DataManager::Instance()->Achievements;
    list[1]->isReached = true;
    tips->CreatAchievementWindow(list[1]->Name);
    press("AchievementWindow/Right");
    EXPECT_TRUE(list[1]->isShow);
    EXPECT_FALSE(list[0]->isShow);
    EXPECT_EQ(ui->GetCurrentOpenPanel(), PanelName::AchievementPanel);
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

TEST_F(WindowsTest, EveryHeroAndFoeHasAPortrait) {
    for (auto& hero : *DataManager::Roles) EXPECT_TRUE(findSprite(hero->RoleIcon).isPortrait()) << hero->RoleIcon;
    for (auto& foe : DataManager::Instance()->Enemies) EXPECT_TRUE(findSprite(foe->RoleIcon).isPortrait());
    EXPECT_TRUE(findSprite("yaoling").isPortrait());
    EXPECT_TRUE(findSprite("name_yaoling").isPortrait());
}
