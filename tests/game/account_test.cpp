#include "engine/base/files.h"
#include "engine/base/web.h"
#include "game/chat/socket_manager.h"
#include "game/sdk/account/account_center.h"
#include "tests/game/chat_servers.h"
#include "tests/game/game_fixture.h"

struct Accounts : GameTest {
    The<AccountCenter> center;
    std::vector<std::string> asked;
    std::string newAccount = R"({"status":1,"content":{"uname":"ann","password":"pw1"}})", login;
    WebHost service{"accounts.vantorix.example", [this](const WebRequest& request) {
                        if (!request.isPost) return asked.push_back(request.path), WebAnswer{200, newAccount};
                        asked.push_back(request.path + " " + request.field("uname") + " " + request.field("password"));
                        return WebAnswer{200, login};
                    }};
    std::string known() {
        std::string names;
        for (int i = 0; i < center->Count(); i++) names += center->Item(i).Username() + " ";
        return names;
    }
};

TEST_F(Accounts, TheNewestIsFirstAndNobodyReadsAPasswordInTheFile) {
    for (auto name : {"ann", "bob", "cid", "ann", ""}) center->Add(name, "secret1", "4098");
    center->Del("cid");
    center->Del("nobody");
    EXPECT_EQ(known(), "ann bob ");
    EXPECT_EQ(readFile(AccountCenter::LocalAccountFile()).find("secret1"), std::string::npos);

    game.restart();
    EXPECT_EQ(known(), "ann bob ");
    center->Login();
    game.frames(3);
    EXPECT_EQ(asked, std::vector<std::string>{"/user/login ann secret1"});

    game.restart();
    replaceFile(AccountCenter::LocalAccountFile(), "damaged");
    EXPECT_EQ(known(), "");
    center->Add("dan", "secret1", "4098");
    EXPECT_EQ(readFile(AccountCenter::LocalAccountFile() + ".damaged1"), "damaged");
}

TEST_F(Accounts, WithoutOneTheServiceMakesItAndThePlayerIsLoggedIn) {
    login = R"({"status":1,"content":{"uid":77,"token":"S\u0041FE"}})";
    Listener gateway;
    setOption("message-gateway", "127.0.0.1:" + textOf(gateway.port));
    center->Login();
    for (int i = 0; i < 9000 && !game.logged("Connection successfully"); i++) {
        game.frames(1, .001f);
        usleep(1000);
    }
    clearOption("message-gateway");
    EXPECT_TRUE(gateway.accept());
    EXPECT_EQ(asked, (std::vector<std::string>{"/user/quickReg", "/user/login ann pw1"}));
    EXPECT_EQ(center->kalId, "77");
    EXPECT_EQ(center->token, "SAFE");
    EXPECT_EQ(known(), "ann ");
    EXPECT_FALSE(game.logged("pw1"));
    EXPECT_FALSE(game.logged("SAFE"));
}

TEST_F(Accounts, ARefusalIsToldAndNothingGoesOutThatCannotBeRight) {
    const std::tuple<const char*, const char*, const char*> cases[] = {{"", "pw", "账户密码不能为空!"},
                                                                       {"ann", "", "账户密码不能为空!"},
                                                                       {"_ann", "pw", "账户无效!"},
                                                                       {"a-b", "pw", "账户无效!"},
                                                                       {"ann", "p w", "密码无效!"}};
    for (auto [name, password, problem] : cases) {
        center->Login(name, password);
        EXPECT_EQ(game.errors.back(), problem);
    }
    EXPECT_EQ(asked, std::vector<std::string>{});

    for (auto [answer, problem] : {std::pair(R"({"status":0,"msg":"wrong"})", "wrong"),
                                   {"<html>", "the account service gives no answer that can be read"}}) {
        SocketManager::Instance()->ConnectResult = SocketManager::CON_CONNECTING;
        login = answer;
        center->Login("a_1", "pw");
        game.frames(3);
        EXPECT_EQ(game.errors.back(), problem);
        EXPECT_NE(SocketManager::Instance()->ConnectResult, SocketManager::CON_CONNECTING);
    }
    EXPECT_EQ(known(), "a_1 ");  // kept all the same
}
