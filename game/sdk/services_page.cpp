// The developers' page on services of the publisher that this game doesn't use: asks them, and shows what they say and
// what the game reads in it.
#include "engine/base/text.h"
#include "game/chat/net/network_manager.h"
#include "game/core/developer_page.h"
#include "game/sdk/account/account_center.h"
#include "game/sdk/account_api.h"
#include "game/sdk/alliance_modules.h"
#include "game/sdk/auction_api.h"
#include "game/sdk/host_ping.h"
#include "game/sdk/new_server_activity.h"
#include "game/sdk/qkalvora.h"
#include "game/sdk/res_model.h"

namespace {
using Words = std::vector<std::string>;
using Show = Action<std::string>;

struct Service {
    const char *name, *takes;  // what to type behind the name
    std::function<void(const Words&, Show)> ask;
};

std::string summary(const BoxItems& items) {
    std::string text = fillIn("{0} listed", items.size());
    for (auto& item : items)
        text += fillIn("; {0}: {1} x {2} of {3}, price {4}", item.boxId, item.rewardContent, item.rewardNum,
                       item.ownerNickName, item.price);
    return text;
}
std::string summary(const std::optional<QServerActivityConfig>& config) {
    if (!config) return "no activities";
    return fillIn("pay {0}, gift {1}, draw {2}, spend {3}, wishes {4}, exchange {5}, races {6}",
                  config->TotalPayActivity.has_value(), config->LittleGiftActivity.has_value(),
                  config->LuckyLotteryActivity.has_value(), config->TotalConsumeActivity.has_value(),
                  config->WishingActivity.has_value(), config->ExchangeActivity.has_value(),
                  config->RankActivities.size());
}
std::string summary(const std::optional<NewServerActivityRankData>& data) {
    if (!data) return "no ranks";
    std::string text = "ranks";
    for (auto& [type, rank] : data->ranks)
        if (rank) text += fillIn("; {0}: {1} has {2}", type, rank->uid, rank->score);
    return text;
}

Action<std::string, int, bool> verdict(Show show) {
    return Action<std::string, int, bool>([show](const std::string& reply, int status, bool isDone) {
        show(fillIn("{0}\n= {1}, status {2}", reply, isDone ? "done" : "refused", status));
    });
}
Action<std::string, int, BoxItems> listing(Show show) {
    return Action<std::string, int, BoxItems>([show](const std::string& reply, int number, const BoxItems& items) {
        show(fillIn("{0}\n= {1}, {2}", reply, number, summary(items)));
    });
}

void logInAtPlatform(const Words&, Show show) {
    AccountAPI::doGameLogin(
        [show](int status, const std::string& msg, const std::optional<GamePlatLoginResult>& result) {
            std::string text = fillIn("= status {0} {1}", status, msg);
            if (result)
                for (auto& server : result->servers) text += fillIn("; {0} {1}", server.id, server.name);
            show(text);
        });
}
void logInAtServer(const Words& words, Show show) {
    AccountAPI::doGameServerLogin(
        words[0], words[1],
        [show](int status, const std::string& msg, const std::optional<GameServerLoginResult>& result) {
            show(fillIn("= status {0} {1}; {2} {3}", status, msg, result ? result->uid : "nobody",
                        result ? result->nickname : ""));
        });
}
void askActivities(const Words&, Show show) {
    QNewServerActivityAPI::getNewServerActivityConfig(
        [show](const std::string& reply, const std::optional<QServerActivityConfig>& config) {
            show(reply + "\n= " + summary(config));
        });
}
void uploadRank(const Words& words, Show show) {
    QNewServerActivityAPI::uploadRank(
        words[0], readInt(words[1], 0), [show](const std::string& reply, bool isDone, int stage, const auto& ranks) {
            show(fillIn("{0}\n= {1}, stage {2}, {3}", reply, isDone ? "done" : "refused", stage, summary(ranks)));
        });
}
void askRanks(const Words& words, Show show) {
    QNewServerActivityAPI::getRanks(
        words[0], [show](const std::string& reply, const auto& ranks) { show(reply + "\n= " + summary(ranks)); });
}
void askFiles(const Words& words, Show show) {
    QKalvora::getResVersion(words[0], words[1], Show([show](const std::string& reply) {
                                auto model = QResModel::parse(reply);
                                std::string text = reply + "\n= files";
                                if (model && model->models)
                                    for (auto& file : *model->models)
                                        text += fillIn("; {0} {1} at {2}", file.name, file.version, file.url);
                                show(text);
                            }));
}

// Whether the platform knows a forbidden word in it
void checkWord(const Words& words, Show show) {
    QKalvora::checkInvalidWord(words[0],
                               Action<bool>([show](bool isFound) { show(isFound ? "= forbidden" : "= fine"); }));
}
void handInScore(const Words& words, Show show) {
    QKalvora::submitRankScore(readInt(words[0], 0));
    show("= handed in");
}

const std::vector<Service> services{
    {"checkInvalidContentT", "TEXT", checkWord},
    {"getClipboardStr", "",
     [](auto&, Show show) {
         QKalvora::GetClipboardContent(Show([show](const std::string& text) { show("= \"" + text + "\""); }));
     }},
    {"get812H5UrlOversea", "", [](auto&, Show show) { show(QKalvora::get812H5UrlOversea()); }},
    {"addRankDataT", "SCORE", handInScore},
    {"getAddRankT", "", [](auto&, Show show) { QKalvora::GetGameRank(show); }},
    {"getPVPWarRewardListT", "KIND", [](auto& words, Show show) { QKalvora::getPVPWarRewardList(words[0], show); }},
    {"doGameLogin", "", logInAtPlatform},
    {"doGameServerLogin", "SERVER CLIENT", logInAtServer},
    {"getServerActivityConfig", "", askActivities},
    {"setSeverRankData", "RANKING SCORE", uploadRank},
    {"getSeverRankData", "RANKING", askRanks},
    {"getGameResourceVersion", "NAME VERSION", askFiles},
    {"openBox", "KIND", [](auto& words, Show show) { AuctionAPI::openBox(words[0], listing(show)); }},
    {"getOpendBoxRewardList", "",
     [](auto&, Show show) {
         AuctionAPI::getOpendBoxRewardList(
             [show](const std::string& reply, const BoxItems& items) { show(reply + "\n= " + summary(items)); });
     }},
    {"getOpendBoxRewardToLoal", "BOX",
     [](auto& words, Show show) { AuctionAPI::getOpendBoxRewardToLoal(words[0], verdict(show)); }},
    {"auctionOpendBoxReward", "BOX PRICE HIGHEST",
     [](auto& words, Show show) {
         AuctionAPI::auctionOpendBoxReward(words[0], readFloat(words[1], 0), readFloat(words[2], 0), verdict(show));
     }},
    {"cancelAction", "BOX", [](auto& words, Show show) { AuctionAPI::cancelAction(words[0], verdict(show)); }},
    {"bidding", "BOX PRICE 0|1",
     [](auto& words, Show show) {
         AuctionAPI::bidding(words[2] == "1", words[0], readFloat(words[1], 0), verdict(show));
     }},
    {"breakDownReward", "BOX", [](auto& words, Show show) { AuctionAPI::breakDownReward(words[0], verdict(show)); }},
    {"getAuctionList", "KIND PAGE FILTER VALUE",
     [](auto& words, Show show) {
         AuctionAPI::getAuctionList(readInt(words[0], 0), readInt(words[1], 0), words[2], words[3], listing(show));
     }},
    {"getMyAuctionBids", "",
     [](auto&, Show show) {
         AuctionAPI::getMyAuctionBids([show](const std::string& reply, int status, int count, const BoxItems& items) {
             show(fillIn("{0}\n= status {1}, {2} bids, {3}", reply, status, count, summary(items)));
         });
     }},
    {"getPlanetList", "", [](auto&, Show show) { QAllianceBattleModule::getPlanetList(show); }},
    {"getPlanetWarRank", "PLANET GUILD",
     [](auto& words, Show show) { QAllianceBattleModule::getPlanetWarRank(words[0], words[1], show); }},
    {"getPlanetWarRivalInfo", "PLANET GUILD",
     [](auto& words, Show show) { QAllianceBattleModule::getPlanetWarRivalInfo(words[0], words[1], show); }},
    {"setPlanetWarResult", "PLANET FIGHTS 0|1",
     [](auto& words, Show show) { QAllianceBattleModule::setPlanetWarResult(words[0], words[1], words[2], show); }},
    {"fetchRankByType", "RANKING PLANET GUILD",
     [](auto& words, Show show) { QAllianceBattleModule::fetchRankByType(words[0], words[1], words[2], show); }},
    {"blessPublish", "TEXT", [](auto& words, Show show) { QAllianceBlessModule::blessPublish(words[0], show); }},
    {"blessPray", "BLESSING", [](auto& words, Show show) { QAllianceBlessModule::blessPray(words[0], show); }},
    {"blessList", "", [](auto&, Show show) { QAllianceBlessModule::blessList(show); }},
    {"blessBeenWs", "", [](auto&, Show show) { QAllianceBlessModule::blessBeenWs(show); }},
};

Global<std::map<std::string, std::string>> answers;  // the last ones, by service

Words wordsOf(const std::string& typed) {
    Words words = splitNonEmpty(typed, " ");
    words.resize(5, "1");
    return words;
}
void ask(const std::string& typed) {
    Words words = wordsOf(typed);
    const std::string name = words[0];
    words.erase(words.begin());
    for (auto& service : services)
        if (name == service.name) {
            answers.get()[name] = "...";
            service.ask(words, Show([name](const std::string& text) {
                            answers.get()[name] = text.empty() ? "no answer" : text;
                        }));
        }
}
void askAll(const std::string&) {
    for (auto& service : services) ask(service.name);
}

// ---- Accounts with a password of their own, and the check of the network

void logInWithAccount(const std::string& typed) {
    const Words words = splitNonEmpty(typed, " ");
    if (words.size() == 2) AccountCenter::Instance()->Login(words[0], words[1]);
    else AccountCenter::Instance()->Login();
}
std::string accountsText() {
    if (!AccountCenter::Exists()) return "";
    auto center = AccountCenter::Instance();
    std::string text = "Accounts on this device:";
    for (int i = 0; i < center->Count(); i++) text += " " + center->Item(i).Username();
    const bool isConnected = NetworkManager::Instance()->Connector->IsConnected();
    return text + fillIn("\nLogged in: {0}; the gateway is {1}. The page \"Log\" tells what went wrong\n",
                         center->kalId.empty() ? "nobody" : center->kalId, isConnected ? "connected" : "not connected");
}

Global<std::string> pinged;
void pingHosts(const std::string&) {
    pinged = "...";
    const ObjectRef home = Object::make("HostPing");
    home->add<HostPing>()->StartPing([home](const std::string& problem) {
        pinged = problem.empty() ? "both hosts answer" : problem;
        home->destroy();
    });
}

std::string text(const std::string& typed) {
    std::string text = "Type a request and what it takes, as in \"bidding b7f2 12.5 1\". What isn't typed is 1.\n";
    text += "\"Log in\" takes NAME PASSWORD, or the newest account.\n" + accountsText();
    if (!pinged->empty()) text += "Network: " + *pinged + "\n";
    for (auto& service : services) {
        if (!std::string(service.name).starts_with(typed.substr(0, typed.find(' ')))) continue;
        text += fillIn("{0} {1}\n", service.name, service.takes);
        for (auto& line : splitNonEmpty(answers.get()[service.name], "\n")) text += "    " + line + "\n";
    }
    return text;
}

const DeveloperPage page("Services", text,
                         {{"Ask", ask},
                          {"Ask all", askAll},
                          {"Register", [](auto&) { AccountCenter::Instance()->QuickReg(); }},
                          {"Log in", logInWithAccount},
                          {"Check network", pingHosts}});
}
