// Accounts with a name and a password of their own. They open nothing of the game, whose players log in at the SDK; the
// developers' page "Services" makes them.
#include "engine/base/cipher.h"
#include "engine/base/text.h"
#include "publisher/server.h"

namespace {
const Table ownAccounts("own_accounts", "name TEXT PRIMARY KEY, sign TEXT");

std::string secret(size_t letters) { return hmacSha256(randomBytes(SEAL_KEY_SIZE), "").substr(0, letters); }
Json told(std::initializer_list<std::pair<const char*, std::string>> content) {
    Json reply = accepted();
    for (auto& [name, value] : content) reply["content"][name] = value;
    return reply;
}

Json makeAccount() {
    const std::string name = "knight" + secret(8), password = secret(16);
    database().run("INSERT INTO own_accounts VALUES (?, ?)", name, hmacSha256(password, name));
    return told({{"uname", name}, {"password", password}});
}
Json logIn(const WebRequest& request) {
    const std::string name = request.field("uname"), sign = hmacSha256(request.field("password"), name);
    if (database().run("SELECT 1 FROM own_accounts WHERE name = ? AND sign = ?", name, sign).empty())
        throw Refusal{0, "账户或密码错误!"};
    return told({{"uid", name}, {"token", secret(32)}});
}

const WebHost service("accounts.vantorix.example", [](const WebRequest& request, WebHost::Reply reply) {
    if (request.path == "/user/quickReg") requestPage("quickReg", reply, makeAccount);
    else if (request.path == "/user/login") requestPage("login", reply, logIn, request);
    else reply({404});
});
}
