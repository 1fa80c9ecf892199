// The show of a summon: whoever watches it, skips it or leaves in its midst goes on afterwards.
#include "game/shop_events/summon_show.h"
#include "game/core/panel_name.h"
#include "game/flow/screen_parts.h"
#include "game/ui/tips_window.h"
#include "tests/game/page_fixture.h"

using SummonShows = PageTest;

TEST_F(SummonShows, EndsHoweverItIsWatched) {
    open(PanelName::TeamPanel);
    int ended = 0;
    const std::vector<GoodsInfo> ten(10, GoodsInfo(2005, 3, 1));
    // Each call hands over an action that counts, so a show that ended twice or not at all would
    // be seen.
    auto play = [&] {
        SummonShow::Play(ten, Action<>(ui().operator->(), [&ended] { ended++; }));
        game.frames(2);
    };
    int offered = 0;
    play();
    // This offer waits for a quiet TeamPanel. The show lies over it without closing it, and still
    // has to hold the offer back until it has ended.
    TipsWindow::whenIdle(PanelName::TeamPanel, Action<>([&offered] { offered++; }));
    EXPECT_FALSE(tap("SummonShow/Exit")) << "the prizes have to come first";
    game.wait(8);
    EXPECT_EQ(offered, 0) << "it would open behind the show";
    press("SummonShow/Exit");
    EXPECT_EQ(ended, 1);
    game.wait(2);
    EXPECT_EQ(offered, 1);

    play();
    // Pressing the sky skips ahead: the last of the ten, numbered from 0, is open after 0.3
    // seconds.
    press("SummonShow/Sky");
    EXPECT_FALSE(ScreenParts::Instance()->isCanReturn);
    game.wait(.3f);
    EXPECT_TRUE(findShown("Prize9/Open"));
    press("SummonShow/Exit");
    EXPECT_EQ(ended, 2);
    EXPECT_TRUE(ScreenParts::Instance()->isCanReturn);
    EXPECT_FALSE(findShown("SummonShow"));
}
