/*
 * Asks the guild service the game's questions and checks that the game can read what comes back.
 * The questions are asynchronous: ask sends one with a callback and lets game time run until it is
 * answered, and askOf adds the guild's id and expects success. The first test joins a guild, reads
 * its pages, leaves it and founds another, so its steps depend on the membership left by those
 * before. The others cover broken replies, a bridge class that isn't there, and questions in
 * another player's name.
 */
#include "game/guild/union_manager.h"

#include "engine/base/bridge.h"
#include "engine/base/json.h"
#include "game/pvp/virtual_players.h"
#include "game/sdk/pc_tester.h"
#include "tests/game/game_fixture.h"

namespace {
struct UnionTest : LoadedGame {
    template <class Reply>
    Reply ask(const std::function<void(Action<Reply>)>& question) {
        std::optional<Reply> heard;
        question(Action<Reply>([&](const Reply& reply) { heard = reply; }));
        // Up to 40 seconds of game time in steps of a tenth, and no longer than the answer takes.
        // Without one the test fails but goes on with an empty reply.
        for (int i = 0; i < 400 && !heard; i++) game.wait(.1f);
        EXPECT_TRUE(heard) << "everybody gets an answer";
        return heard.value_or(Reply());
    }
    template <class Reply>
    Reply askOf(int guild, void (*question)(int, Action<Reply>)) {
        const Reply reply = ask<Reply>([&](Action<Reply> answer) { question(guild, answer); });
        EXPECT_TRUE(reply.isFine()) << reply.msg;
        return reply;
    }
};
}

// What the service sends and what the game reads are written apart: nothing else would tell that a field has two names.
TEST_F(UnionTest, EachAnswerOfTheServiceCanBeRead) {
    QKalvora::doInit(1, {});
    game.frames(5);
    const auto all = ask<UnionJsonAll>(&UnionManager::GetAllUnions);
    ASSERT_EQ(all.infos.size(), 30u);
    // Only a guild without approval, without a limit and with room lets the player in at once,
    // which the following lines need. If several fit, the last one is taken.
    const UnionInof* open = nullptr;
    for (auto& guild : all.infos)
        if (!guild.need_approve && !guild.isFull() && !guild.fighting_limit && guild.current_count > 5) open = &guild;
    ASSERT_TRUE(open);
    EXPECT_EQ(askOf(open->id, &UnionManager::ApplyJoinUnion).data, 1);
    const int id = UnionManager::MyUnionID();
    EXPECT_EQ(id, open->id);
    EXPECT_EQ(ask<UnionIDinfo>(&UnionManager::GetUnionID).id, id);

    const auto guild = ask<UnionJsonSingle>([&](auto answer) { UnionManager::GetUnion(id, answer); });
    EXPECT_EQ(guild.info.Levelprefix.size(), 5u);
    EXPECT_EQ(guild.info.post, int(UnionPost::普通成员));
    EXPECT_GT(guild.info.update_money, 0);
    // GetUnion names only the player himself, GetUnionMembers everybody: the count from before
    // joining plus one.
    ASSERT_EQ(guild.members.size(), 1u);
    EXPECT_EQ(guild.members[0].uid, QKalvora::UID());
    EXPECT_EQ(int(askOf(id, &UnionManager::GetUnionMembers).members.size()), open->current_count + 1);
    EXPECT_GT(askOf(id, &UnionManager::GetDynamicInfo).applyInfos.size(), 0u);
    EXPECT_GT(askOf(id, &UnionManager::GetModelInfo).infos.size(), 0u);
    EXPECT_NE(askOf(id, &UnionManager::GetSystemInfo).SysInfos.back().realmsg.find("已经加入"), std::string::npos);
    askOf(id, &UnionManager::GetRedPack);

    EXPECT_TRUE(
        ask<URLbackInfo>([&](auto answer) { UnionManager::ExitUnionInfo(id, QKalvora::UID(), answer); }).isFine());
    EXPECT_EQ(UnionManager::MyUnionID(), 0);
    const auto founded = ask<UnionJsonSingle>([](auto answer) { UnionManager::CreatUnion("晚风", "hz_03", answer); });
    EXPECT_EQ(founded.info.id, UnionManager::MyUnionID());
    // Requests to join come with time, so the clock goes on before the list is read.
    game.date += TimeSpan::ofHours(3);
    const auto waiting = askOf(founded.info.id, &UnionManager::GetUnionApplyInfo);
    ASSERT_GT(waiting.applyInfos.size(), 0u);
    EXPECT_FALSE(waiting.applyInfos[0].name.empty());
}

TEST_F(UnionTest, WhatCantBeReadIsNoSuccess) {
    // The service's own status, such as 4003, is kept, and numbers may come as text. A status of 1
    // without a usable id counts as 0, so a caller who sees success can rely on the data.
    const std::pair<const char*, int> cases[] = {
        {"", 0},
        {"[]", 0},
        {"{}", 0},
        {"busy", 0},
        {R"({"data":{"id":5}})", 0},
        {R"({"status":4003,"msg":"taken"})", 4003},
        {R"({"status":"1","data":{"id":"5"}})", 1},
        {R"({"status":1,"data":{"id":"five"}})", 0},
        {R"({"status":1})", 0},
    };
    for (auto [text, status] : cases) EXPECT_EQ(UnionIDinfo::Parse(text).status, status) << text;
    EXPECT_EQ(EventInfo::Parse("5-Ann-Lucky-"), "感谢Ann发出的Lucky，老板大气！");
    EXPECT_EQ(EventInfo::Parse("7-Ann-Lucky"), "");

    const WithoutBridgeClass nobody("com.kalv.gamecenter.sdk.offline.api.AllianceAPI");
    EXPECT_EQ(ask<UnionIDinfo>(&UnionManager::GetUnionID).status, 0);
}

TEST_F(UnionTest, WhoMakesTheGameAsksInAnyName) {
    const auto founded =
        ask<UnionJsonSingle>([](auto answer) { UnionManager::CreatUnion("八百万", "hz_01", "8000123", answer); });
    EXPECT_EQ(founded.info.ownerId, "8000123");

    VritualRankInfo::SendVritualData();
    game.wait(8);
    for (const char* uid : {"10010", "10059"}) {
        PCTester::Instance()->uid = uid;
        const Json team = Json::parse(
            ask<std::string>([](auto answer) { PCTester::Instance()->getGameArchive("2|1", answer); }))["data"];
        EXPECT_EQ(team["2"]["ids"].size(), 3u) << uid;
        EXPECT_EQ(team["2"]["gV"].integer(), 1);
        // The 1 after the bar isn't a slot that is asked for: slot 2 comes back and slot 1
        // doesn't.
        EXPECT_FALSE(team["1"].exists());
    }
}
