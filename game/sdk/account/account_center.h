#pragma once
// Accounts with a name and a password of their own, apart from the publisher's login: the service that has them, those
// that this device knows, and the way from there to the message gateway. The game logs in without it.
#include "game/core/single_mono.h"
#include "game/sdk/account/simple_my_json.h"

struct WebAnswer;

class Account {
public:
    Account() = default;
    Account(std::string username, std::string password, std::string server)
        : username(std::move(username)), password(std::move(password)), server(std::move(server)) {}
    const std::string& Username() const { return username; }
    const std::string& Password() const { return password; }  // encrypted: see AccountCenter
    const std::string& Server() const { return server; }
    std::unique_ptr<JsonNodeObject> ToJson() const;
    std::string ToString() const { return ToJson()->ToString(); }

private:
    std::string username, password, server;
};

class AccountCenter : public SingleMono<AccountCenter> {
public:
    enum Key {
        BI_ACTION_REG_SUCCESS = 8880,
        BI_ACTION_REG_FAIL,
        BI_ACTION_QUICKREG_SUCCESS,
        BI_ACTION_QUICKREG_FAIL,
        BI_ACTION_LOGIN_SUCCESS,
        BI_ACTION_LOGIN_FAIL
    };

    // ---- Accounts on this device. Passwords are kept encrypted, with a key that lies in a file beside them.
    static std::string LocalAccountFile();
    int Count() const { return int(accounts.size()); }
    const Account& Item(int index) const;  // the newest first
    void Add(const std::string& user, const std::string& pass, const std::string& ser);
    void Del(const std::string& user);
    void Save() const;
    static std::unique_ptr<IJsonNode> Read();  // none if the file holds no object; throws if it can't be read

    // ---- Logging in. What comes of it is told to AccountCallback.
    void Login();  // with the newest account, or with a new one
    void Login(const std::string& use, const std::string& pwd);
    void QuickReg();  // makes an account and logs in with it
    void AccountCallback(const std::string& jsonstr);
    void Loginn();             // only connects with the gateway
    std::string kalId, token;  // of the last login

    static std::string CheckLoginAccount(const std::string& usename, const std::string& password);  // "" if it may be
    static int IsAccountName(const std::string& account);                                           // 1 if it may be
    static bool NumAndchar(const std::string& password);
    static std::string IsNetworkSuccess(const std::string& data);  // "", or why the service refuses
    DESCRIBED

private:
    void onCreated() override { Init(); }
    void Init();
    Routine makeAccount();
    Routine logIn(std::string user, std::string password);
    void conclude(const WebAnswer& answer, Key success, Key failure);
    void report(Key code, const std::string& info, const std::string& data = "");
    void gatewayAnswers();

    std::vector<Account> accounts;  // the oldest first
};
