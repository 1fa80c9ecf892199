#include "game/sdk/account/account_center.h"

#include <filesystem>

#include "engine/base/cipher.h"
#include "engine/base/files.h"
#include "engine/base/log.h"
#include "engine/base/options.h"
#include "engine/base/paths.h"
#include "engine/base/text.h"
#include "engine/base/web.h"
#include "game/chat/net/network_manager.h"
#include "game/chat/net/requests.h"
#include "game/chat/socket_manager.h"
#include "game/core/single_mono_once.h"
#include "game/sdk/account/simple_my_json_binary.h"

template class SingleMono<AccountCenter>;
DESCRIBE_TYPE(AccountCenter)

static const Option accountService("account-service", "URL", "where accounts of the game's own are made and checked");
static const Option messageGateway("message-gateway", "HOST:PORT", "where such an account enters");

// Passwords go there: no other way is safe.
static std::string serviceUrl(const std::string& operation) {
    const std::string ACCOUNT_SERVER_ADDR = accountService.text("https://accounts.vantorix.example/user/");
    if (!ACCOUNT_SERVER_ADDR.starts_with("https://")) throw std::runtime_error("the account service needs https");
    return ACCOUNT_SERVER_ADDR + operation;
}

// ---- Accounts on this device --------------------------------------------------------------------------------------

// Made when the first password is kept. Without it nobody can read them.
static std::string passwordKey() {
    const std::string path = userPath("Account/Account.key");
    std::error_code missing;
    if (std::filesystem::file_size(path, missing) != SEAL_KEY_SIZE) replaceFile(path, randomBytes(SEAL_KEY_SIZE));
    return readFile(path);
}
static std::string passwordOf(const Account& account) {
    return openSealed(fromBase64Lenient(account.Password()), passwordKey()).value_or("");
}

std::unique_ptr<JsonNodeObject> Account::ToJson() const {
    auto node = std::make_unique<JsonNodeObject>();
    node->SetDictValue("user", username);
    node->SetDictValue("pwd", password);
    node->SetDictValue("server", server);
    return node;
}

std::string AccountCenter::LocalAccountFile() { return userPath("Account/Account.txt"); }
const Account& AccountCenter::Item(int index) const { return accounts.at(accounts.size() - 1 - size_t(index)); }

void AccountCenter::Init() {
    logDebug("AccountCenter AccountCenter");
    if (!std::filesystem::exists(LocalAccountFile())) return Save();
    std::unique_ptr<IJsonNode> root;
    try {
        root = Read();
    } catch (const std::exception&) {  // the next account would write over it
        std::filesystem::rename(LocalAccountFile(), damagedName(LocalAccountFile()));
        throw;
    }
    IJsonNode* list = root ? root->Get("accounts") : nullptr;
    if (!list || list->type() != jsontype::Array) return;
    for (auto& item : list->AsList())
        if (item->type() == jsontype::Object) {
            JsonNodeObject& one = item->asDict();
            accounts.emplace_back(one.Get<std::string>("user", ""), one.Get<std::string>("pwd", ""),
                                  one.Get<std::string>("server", ""));
        }
}

std::unique_ptr<IJsonNode> AccountCenter::Read() {
    const std::string bytes = readFile(LocalAccountFile());
    DataStream file(bytes, false);
    auto root = SimpleMyJsonBinary::Read(file);
    return root->type() == jsontype::Object ? std::move(root) : nullptr;
}
void AccountCenter::Save() const {
    auto list = std::make_unique<JsonNodeArray>();
    for (const Account& account : accounts) list->AddArrayValue(account.ToJson());
    JsonNodeObject root;
    root.SetDictValue("accounts", std::move(list));
    try {
        DataStream file(false);
        SimpleMyJsonBinary::Write(file, root);
        replaceFile(LocalAccountFile(), file.ToByteArray());
    } catch (const std::exception& e) { logError(e.what()); }
}

static bool removeAccount(std::vector<Account>& accounts, const std::string& user) {
    auto found = std::find_if(accounts.begin(), accounts.end(), [&](auto& one) { return one.Username() == user; });
    if (found == accounts.end()) return false;
    accounts.erase(found);
    return true;
}
void AccountCenter::Add(const std::string& user, const std::string& pass, const std::string& ser) {
    if (user.empty() || pass.empty()) return;
    removeAccount(accounts, user);
    accounts.emplace_back(user, toBase64(seal(pass, passwordKey())), ser);
    Save();
}
void AccountCenter::Del(const std::string& user) {
    if (removeAccount(accounts, user)) Save();
}

// ---- What may be sent ---------------------------------------------------------------------------------------------

static bool isPlain(char c) { return uint8_t(c) < 128 && std::isalnum(uint8_t(c)); }
int AccountCenter::IsAccountName(const std::string& account) {
    if (account.starts_with('_')) return 2;
    auto fits = [](char c) { return isPlain(c) || c == '_'; };
    return !account.empty() && std::all_of(account.begin(), account.end(), fits);
}
bool AccountCenter::NumAndchar(const std::string& password) {
    return std::all_of(password.begin(), password.end(), isPlain);
}
std::string AccountCenter::CheckLoginAccount(const std::string& usename, const std::string& password) {
    if (usename.empty() || password.empty()) return "账户密码不能为空!";
    if (IsAccountName(usename) != 1) return "账户无效!";
    return NumAndchar(password) ? "" : "密码无效!";
}

// ---- The service --------------------------------------------------------------------------------------------------

// Passwords and tokens stand in these texts, so none is quoted in a message.
static std::unique_ptr<JsonNodeObject> readReply(const std::string& text) {
    try {
        auto node = SimpleMyJson::Parse(text);
        if (auto object = dynamic_cast<JsonNodeObject*>(node.get())) {
            (void)node.release();
            return std::unique_ptr<JsonNodeObject>(object);
        }
    } catch (const std::exception&) {}
    return std::make_unique<JsonNodeObject>();
}

std::string AccountCenter::IsNetworkSuccess(const std::string& data) {
    const auto reply = readReply(data);
    if (reply->Get("status", 0) >= 1) return "";
    const std::string reason = reply->Get<std::string>("msg", "");
    return reason.empty() ? "the account service gives no answer that can be read" : reason;
}

void AccountCenter::Login() {
    if (accounts.empty()) return QuickReg();
    Login(Item(0).Username(), passwordOf(Item(0)));
}
void AccountCenter::Login(const std::string& use, const std::string& pwd) {
    const std::string problem = CheckLoginAccount(use, pwd);
    if (!problem.empty()) return report(BI_ACTION_LOGIN_FAIL, problem);
    Add(use, pwd, textOf(LiteRequest::SERVER_INSTANCE));
    start(logIn(use, pwd));
}
void AccountCenter::QuickReg() { start(makeAccount()); }

static WebCall askToLogIn(const std::string& user, const std::string& password) {
    return webPost(serviceUrl("login"), {{"uname", user}, {"password", password}});
}
Routine AccountCenter::makeAccount() {
    WebCall call = webGet(serviceUrl("quickReg"));
    co_await call;
    conclude(call.answer(), BI_ACTION_QUICKREG_SUCCESS, BI_ACTION_QUICKREG_FAIL);
}
Routine AccountCenter::logIn(std::string user, std::string password) {
    WebCall call = askToLogIn(user, password);
    co_await call;
    conclude(call.answer(), BI_ACTION_LOGIN_SUCCESS, BI_ACTION_LOGIN_FAIL);
}

void AccountCenter::conclude(const WebAnswer& answer, Key success, Key failure) {
    const bool isHeard = answer.problem.empty(), isLogin = failure == BI_ACTION_LOGIN_FAIL;
    const std::string refusal = isHeard ? IsNetworkSuccess(answer.text) : answer.problem;
    if (!refusal.empty() && (isLogin || !isHeard))
        SocketManager::Instance()->SetConnectResult(isLogin ? SocketManager::CON_FAIL_WEB_LOGIN
                                                            : SocketManager::CON_FAIL_QUICK_REG);
    report(refusal.empty() ? success : failure, refusal.empty() ? "ok" : refusal, isHeard ? answer.text : "");
}
void AccountCenter::report(Key code, const std::string& info, const std::string& data) {
    JsonNodeObject result;
    result.SetDictValue("code", int(code));
    result.SetDictValue("info", info);
    result.SetDictValue("data", data);
    AccountCallback(result.ToString());
}

void AccountCenter::AccountCallback(const std::string& jsonstr) {
    const auto result = readReply(jsonstr);
    const int code = result->Get("code", 0);
    const std::string info = result->Get<std::string>("info", "");
    logDebug(fillIn("account: {0} {1}", code, info));
    const auto data = readReply(result->Get<std::string>("data", ""));
    auto told = [&](const char* what) { return data->Get<std::string>(what, ""); };
    switch (code) {
        case BI_ACTION_REG_FAIL:
        case BI_ACTION_QUICKREG_FAIL:
        case BI_ACTION_LOGIN_FAIL: return logError(info);
        case BI_ACTION_REG_SUCCESS:
        case BI_ACTION_QUICKREG_SUCCESS: return Login(told("content.uname"), told("content.password"));
        case BI_ACTION_LOGIN_SUCCESS:
            kalId = told("content.uid");
            token = told("content.token");
            Loginn();
    }
}

// ---- The gateway --------------------------------------------------------------------------------------------------

// By the connection that the chat has, too: there is only one.
void AccountCenter::Loginn() {
    const auto gateway = readAddress(messageGateway.text());
    if (!gateway) return logError("the option message-gateway names no HOST:PORT");
    auto connector = NetworkManager::Instance()->Connector;
    connector->BindSocket(std::make_unique<NetSocket>(gateway->host, gateway->port));
    connector->UnRegisterAllConnectCallback();
    connector->RegisterConnectCallback({this, &AccountCenter::gatewayAnswers});
    connector->Connect();
}
void AccountCenter::gatewayAnswers() {
    if (NetworkManager::Instance()->Connector->IsConnected()) return logDebug("Connection successfully");
    SocketManager::Instance()->SetConnectResult(SocketManager::CON_FAIL_GATE);
    logDebug("Connection failed");
}
