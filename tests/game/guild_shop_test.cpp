// The guild's shop, its daily tasks and its red packets, with the guild service behind them.
#include "engine/base/bridge.h"
#include "engine/base/text.h"
#include "engine/screen/scroll.h"
#include "game/core/player_prefs.h"
#include "game/core/save_data_manager.h"
#include "game/guild/red_packets.h"
#include "game/guild/union_goods.h"
#include "game/guild/union_manager.h"
#include "game/guild/union_tasks.h"
#include "game/sdk/i_vyr.h"
#include "game/sdk/open_requests.h"
#include "game/tasks/achievement_data_manager.h"
#include "tests/game/online_game.h"
#include "tests/game/page_fixture.h"

namespace {
constexpr const char* kService = "com.kalv.gamecenter.sdk.offline.api.AllianceAPI";

struct GuildShop : PageTest {
    // Every test starts with 10000 of item 1, 1000000 of item 2 and a guild of the player's own.
    // give adds to what is held, hence the differences. An ASSERT can't stand in a constructor
    // because it returns a value, so EXPECT is used.
    GuildShop() {
        logIn(true);
        give({{1, 10000 - held(1)}, {2, 1000000 - held(2)}});
        UnionManager::CreatUnion("晚风", "hz_00", {});
        game.wait(1);
        EXPECT_GT(UnionManager::MyUnionID(), 0);
    }
    // The three seconds give requests left open before the restart time to be taken up and
    // answered.
    void comeBack() {
        game.restart();
        logIn(true);
        game.wait(3);
    }
    // Turns a callback into a return value by letting the game run for a second. The answer must
    // come within it, since the callback writes to a local variable; without one the result is a
    // default Reply.
    template <class Reply>
    Reply answerOf(std::function<void(Action<Reply>)> ask) {
        Reply reply;
        ask(Action<Reply>([&](const Reply& answer) { reply = answer; }));
        game.wait(1);
        return reply;
    }
    UnionInof guild() {
        return answerOf<UnionJsonSingle>([](auto answer) { UnionManager::GetUnion(UnionManager::MyUnionID(), answer); })
            .info;
    }
    // Asks the guild and not the game's own record, so it shows whether a repeated request was
    // booked twice.
    int giftsCounted() {
        const UnionInof record = guild();
        return record.Discountinfo.empty() ? 0 : record.Discountinfo[0].times;
    }
    void buyGift() { press({"UnionShop_Window/purchaseGo", "GameWindow/Right"}); }
};
}

TEST_F(GuildShop, TwelveGoodsADayAreSoldToTheirLimits) {
    const auto goods = UnionGoods::GetDailyGoodsData();
    std::set<int> drawn;
    // The goods from index 8 on must differ from one another: a repeated id would leave the set
    // smaller than 4.
    for (size_t i = 8; i < goods.size(); i++) drawn.insert(goods[i].id);
    ASSERT_EQ(goods.size(), 12u);
    EXPECT_EQ(drawn.size(), 4u);

    open(UnionShop_Window);
    const GroupShop& first = goods[0];
    // goods is a copy, so first.limit stays fixed while the shop's own limit falls to 0.
    for (int time = 0; time < first.limit; time++) {
        const int before = held(first.itemid);
        press({"Good0/goodPrice", "PurchaseConfirm_Window/godPrice"});
        EXPECT_EQ(held(first.itemid), before + first.number);
        closeRewards();
    }
    EXPECT_TRUE(findShown("Good0/HaveBuyGood"));
    EXPECT_TRUE(UnionTasks::canTake(UnionTasks::Shop));

    restart();
    EXPECT_EQ(UnionGoods::GetDailyGoodsData()[0].limit, 0);
    EXPECT_EQ(UnionGoods::GetDailyGoodsData()[9].id, goods[9].id);
    open(UnionShop_Window);
    // One second after midnight; the wait below lets the open window notice the new day and offer
    // the good again.
    goTo({2024, 3, 8, 0, 0, 1});
    game.wait(6);
    EXPECT_TRUE(findShown("Good0/goodPrice")) << "with the window open";
}

TEST_F(GuildShop, AGiftIsPaidOnceAndOnlyWhenTheGuildHasCountedIt) {
    const int price = UnionGoods::giftShop().cost, purse = held(1);
    open(UnionShop_Window);
    setOption("server-failures", "modifyAllianceInfo=never");  // the guild counts the gift, and nobody hears of it
    buyGift();
    game.wait(2);
    // While the answer is missing, the purse stays whole and the purchase stays open.
    EXPECT_EQ(held(1), purse);
    EXPECT_TRUE(UnionGoods::isBuyingGift());
    clearOption("server-failures");
    comeBack();
    // The purchase is taken up after the login and paid. The guild still counts 1, so asking again
    // didn't book a second gift.
    EXPECT_EQ(held(1), purse - price);
    EXPECT_EQ(UnionGoods::giftShop().limit, 1);
    EXPECT_EQ(giftsCounted(), 1);

    closeRewards();
    open(UnionShop_Window);
    buyGift();
    game.wait(2);
    EXPECT_EQ(held(1), purse - 2 * price);
    EXPECT_EQ(giftsCounted(), 2);
    EXPECT_TRUE(findShown("UnionShop_Window/sellOutGo"));
    closeRewards();
    press("UnionShop_Window/RankTab");
    game.wait(1);
    ObjectRef first = Object::find("Buyers")->get<RecyclingList>()->row(0);
    ASSERT_TRUE(first);
    EXPECT_EQ(first->below("Place")->get<Label>()->text, "1");
    EXPECT_EQ(first->below("Value")->get<Label>()->text, "2");
    // The 11th is a Monday, when the limit of two starts afresh.
    goTo({2024, 3, 11, 0, 0, 1});
    game.wait(6);
    EXPECT_EQ(UnionGoods::giftShop().limit, 2) << "a new week";
}

TEST_F(GuildShop, AGiftWaitsForItsDiamondsOnceTheGuildHasCountedIt) {
    const int price = UnionGoods::giftShop().cost;
    UnionGoods::BuyGift();
    setOption("server-failures", "modifyAllianceInfo=never");
    game.wait(3);
    clearOption("server-failures");
    // Leaves him 10 diamonds, too few for the gift. The payment then waits and takes nothing.
    give({{1, 10 - held(1)}});
    game.wait(70);
    EXPECT_EQ(held(1), 10);
    // Of three prices, one goes to the waiting gift and one to the first BuyGift below; the second
    // BuyGift meets the limit of two, so one price is left.
    give({{1, 3 * price - held(1)}});
    game.wait(70);
    for (int i = 0; i < 2; i++) {
        UnionGoods::BuyGift();
        game.wait(3);
    }
    EXPECT_EQ(held(1), price);
    EXPECT_EQ(UnionGoods::giftShop().limit, 0);
    EXPECT_EQ(giftsCounted(), 2);
}

TEST_F(GuildShop, AGiftBelongsToTheWeekInWhichTheGuildCountedIt) {
    const int price = UnionGoods::giftShop().cost, purse = held(1);
    goTo({2024, 3, 10, 23, 59, 30});  // a Sunday
    setOption("server-failures", "modifyAllianceInfo=never");
    UnionGoods::BuyGift();
    game.wait(5);
    clearOption("server-failures");
    goTo({2024, 3, 11, 0, 0, 1});
    // Counted on Sunday and paid on Monday, the gift uses up none of the new week's two.
    game.wait(70);
    EXPECT_EQ(held(1), purse - price);
    EXPECT_EQ(giftsCounted(), 1);
    EXPECT_EQ(UnionGoods::giftShop().limit, 2);

    OpenRequests::Open("guild gift", fillIn("{0}/2", UnionManager::MyUnionID()));  // as an older game left it
    game.wait(3);
    EXPECT_EQ(held(1), purse - 2 * price);
    EXPECT_EQ(UnionGoods::giftShop().limit, 1);
}

TEST_F(GuildShop, ADamagedSaveBringsNothingAndStopsNothing) {
    const int gift = UnionGoods::giftShop().id;
    // The limit is read from the fifth number of an entry: 900 is cut to what good 11 allows, -3
    // is raised to 0, and the third entry is dropped. Save 41 names a good that isn't the gift, so
    // the gift stays as it was.
    SaveDataManager::SaveData("40", "11_1_5_10_900_2_5000;12_1_18_15_-3_2_6000;1_0_4031_1_2_1_880");
    SaveDataManager::SaveData("41", "11_1_5_10_3_2_5000");
    const auto goods = UnionGoods::GetDailyGoodsData();
    ASSERT_EQ(goods.size(), 2u);
    EXPECT_EQ(goods[0].limit, UnionGoods::FindShopItemByID(11)->limit);
    EXPECT_EQ(goods[1].limit, 0);
    EXPECT_EQ(UnionGoods::giftShop().id, gift);

    MPlayerPrefs::SetInt("getureward4", -50);
    EXPECT_FALSE(UnionTasks::canTake(UnionTasks::GiveGold));
    // Requests with data like this are closed instead of being repeated for ever.
    OpenRequests::Open("guild gift", "x");
    OpenRequests::Open("guild asset", "1001/nothing/5/1");
    game.wait(3);
    EXPECT_TRUE(OpenRequests::All().empty()) << "nobody could answer them";
}

TEST_F(GuildShop, TasksBringContributionAndTheGuildHearsOfItOnce) {
    using enum UnionTasks::Task;
    auto counters = AchievementDataManager::Instance();
    // Four stages are one short; the fifth, counted below, completes the task.
    for (int i = 0; i < 4; i++) counters->CountStoryMode();
    open(UnionDailyTaskManager_Window);
    EXPECT_TRUE(UnionTasks::canTake(LogIn));
    EXPECT_FALSE(UnionTasks::canTake(Stages));
    counters->CountStoryMode();
    game.wait(1.5f);
    EXPECT_TRUE(UnionTasks::canTake(Stages)) << "with the window open";

    const int diamonds = held(1);
    auto list = Object::find("DailyTasks")->get<RecyclingList>();
    // Rows can share button names, so the button is sought below its own row and tapped at its
    // place. The task's value serves as the row's index, and the pause lets the list settle first.
    auto pressInRow = [&](const char* button) {
        game.wait(.4f);
        tapAt(middleOf(list->row(GiveDiamonds)->below(button)));
        game.frames(3);
    };
    // Go pays 50 diamonds and completes the task, Take collects the reward, and the task is then
    // open again until the third time.
    for (int time = 1; time <= 3; time++) {
        list->jumpTo(GiveDiamonds);
        game.frames(3);
        EXPECT_FALSE(UnionTasks::canTake(GiveDiamonds));
        pressInRow("Go");
        EXPECT_EQ(held(1), diamonds - 50 * time);
        ASSERT_TRUE(UnionTasks::canTake(GiveDiamonds));
        pressInRow("Take");
        closeRewards();
    }
    EXPECT_TRUE(UnionTasks::isOver(GiveDiamonds));
    // Three rewards of 40 make 120, which is enough for the second prize below but not for the
    // third.
    EXPECT_EQ(UnionTasks::contribution(), 120);
    game.wait(5);
    EXPECT_EQ(guild().money, 360);

    press("Prizes/Reward2");
    EXPECT_TRUE(UnionTasks::isPrizeTaken(2));
    closeRewards();
    press("Prizes/Reward3");
    EXPECT_FALSE(UnionTasks::isPrizeTaken(3)) << "it takes 160";

    goTo({2024, 3, 8, 0, 0, 1});
    game.wait(6);
    EXPECT_EQ(UnionTasks::contribution(), 0);
    EXPECT_FALSE(UnionTasks::isOver(GiveDiamonds) || UnionTasks::isPrizeTaken(2));
    EXPECT_FALSE(OpenRequests::IsOpen("guild asset"));
}

TEST_F(GuildShop, WhatWasPaidForTheGuildWaitsOverMidnight) {
    using enum UnionTasks::Task;
    // Both are finished, but only the reward for the gold is collected before midnight. The one
    // for the diamonds outlasts the day.
    for (auto task : {GiveGold, GiveDiamonds}) UnionTasks::finish(task);
    UnionTasks::GetDailyReward(GiveGold);
    goTo({2024, 3, 8, 0, 0, 1});
    game.wait(6);
    EXPECT_TRUE(UnionTasks::canTake(GiveDiamonds));
    EXPECT_FALSE(UnionTasks::canTake(GiveGold));
    UnionTasks::GetDailyReward(GiveDiamonds);
    EXPECT_GT(UnionTasks::contribution(), 0);
}

TEST_F(GuildShop, WhatWasDoneForTheGuildReachesItLater) {
    using enum UnionTasks::Task;
    setOption("server-failures", "updateAllianceInfo=lost");
    // Does a day's tasks, with GiveDiamonds as often as a day allows, and returns that day's
    // contribution.
    auto giveAll = [&] {
        for (auto task : {LogIn, Stages, Arena, Shop, GiveDiamonds, GiveDiamonds, GiveDiamonds}) {
            UnionTasks::finish(task);
            UnionTasks::GetDailyReward(task);
            game.frames(1);
        }
        return UnionTasks::contribution();
    };
    int given = giveAll();
    goTo({2024, 3, 8, 0, 0, 1});
    game.wait(6);
    // Contribution starts at 0 each day, so the two days are added up; the guild must end with
    // exactly this sum, nothing lost and nothing booked twice.
    given += giveAll();
    clearOption("server-failures");
    game.wait(70);
    EXPECT_EQ(guild().contribution, given);

    // He has to go before his last gift has arrived: what he has paid for waits for his next guild.
    goTo({2024, 3, 9, 0, 0, 1});
    game.wait(6);
    setOption("server-failures", "updateAllianceInfo=error");
    // LogIn costs him nothing and GiveGold does, so once he has left, GiveGold alone can be taken
    // again.
    for (auto task : {LogIn, GiveGold}) {
        UnionTasks::finish(task);
        UnionTasks::GetDailyReward(task);
    }
    game.wait(2);
    clearOption("server-failures");
    UnionManager::ExitUnionInfo(UnionManager::MyUnionID(), QKalvora::UID(), {});
    game.wait(70);
    EXPECT_TRUE(UnionTasks::canTake(GiveGold));
    EXPECT_FALSE(UnionTasks::canTake(LogIn));
}

TEST_F(GuildShop, APacketIsReleasedForWhatWasPaidSinceHeCame) {
    const AndroidClass publisher("com.vantorix.publisher.Script");
    UnionManager::ExitUnionInfo(UnionManager::MyUnionID(), QKalvora::UID(), {});
    // Paid before the new guild was founded, so it doesn't count there; the 510 paid later release
    // the one packet.
    publisher.call("paid", 500);
    game.wait(1);
    UnionManager::CreatUnion("晨光", "hz_00", {});
    game.wait(1);
    publisher.call("paid", 510);
    game.wait(400);
    const auto reply =
        answerOf<RedPackJson>([](auto answer) { UnionManager::GetRedPack(UnionManager::MyUnionID(), answer); });
    ASSERT_EQ(reply.packs.size(), 1u);
    EXPECT_EQ(reply.packs[0].redPackName, "小红包");
}

TEST_F(GuildShop, ATitleThatTheGuildRefusesIsntShownForLong) {
    MPlayerPrefs::SetInt("firstenterunion", 1);  // no guide
    open(UnionPanel);
    game.wait(2);
    ui()->OpenPanel(UnionLevelManager_Window);
    game.wait(.5f);
    const std::string before = text("UnionLevelManager_Window", "Title3");
    press("UnionLevelManager_Window/Change3");
    // A title of spaces is refused, and the former one has to be back within two seconds.
    Object::find("NewLevelName")->get<InputField>()->set("  ");
    press("ModifyUnionLevel_Window/Sure");
    game.wait(2);
    EXPECT_EQ(text("UnionLevelManager_Window", "Title3"), before);
}

TEST_F(GuildShop, ARedPacketIsBookedOnceAndWhereItWasPressed) {
    const PackInfo small{.uid = "7", .diamond = 5, .remainNum = 3, .time = "2024-03-07 10:00:00"};
    const PackInfo large{.uid = "8", .diamond = 40, .remainNum = 3, .time = "2024-03-07 11:00:00"};
    std::vector<std::string> waiting;
    // Answers in place of the online service but holds each reply back, so the test can choose its
    // time and status. waiting is declared first because the function refers to it.
    const BridgeClass slow(kService,
                           {{"uploadOpenAllianceRedPack",
                             [&](int, std::string, std::string, std::string object) { waiting.push_back(object); }}});
    auto answer = [&](const std::string& object, int status) {
        sendReply(
            {object, IVyr::METHOD_CALLBACK, fillIn(R"({"status":{0},"data":[{"uid":"1","name":"Ann"}]})", status)});
        game.wait(.5f);
    };
    auto grab = [&](const PackInfo& pack) {
        RedPackets::grab(pack, {});
        game.frames();
    };
    const int purse = held(1);
    grab(large);
    grab(small);
    // This answer belongs to the large packet, though the small one was pressed last: 40 are
    // booked, not 5.
    answer(waiting.at(0), 1);
    EXPECT_EQ(held(1), purse + 40);
    answer(waiting.at(1), GetRedPackJson::kNoneLeft);
    EXPECT_EQ(held(1), purse + 40);
    EXPECT_TRUE(RedPackets::isReceived(large));
    EXPECT_FALSE(RedPackets::isReceived(small));
    // A packet that he already has is asked for again, and the second good answer books nothing.
    grab(large);
    answer(waiting.at(2), 1);
    EXPECT_EQ(held(1), purse + 40);

    grab(small);
    // The earlier grab of the small packet was answered with kNoneLeft, so kHadIt brings nothing
    // here.
    answer(waiting.at(3), GetRedPackJson::kHadIt);
    EXPECT_EQ(held(1), purse + 40);
    PackInfo empty = small;
    empty.remainNum = 0;
    EXPECT_TRUE(RedPackets::isGone(empty));
    grab(small);  // the answer gets lost
    EXPECT_FALSE(RedPackets::isGone(empty)) << "it may be his";
    grab(small);
    // The grab at index 4 got no answer and may be the one that the guild booked, so kHadIt now
    // pays the 5: 40 + 5 = 45.
    answer(waiting.at(5), GetRedPackJson::kHadIt);
    EXPECT_EQ(held(1), purse + 45);
}
