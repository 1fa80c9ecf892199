#pragma once
// The player's mailbox. The server keeps it; here it is in memory, and all letters are new again after a restart. The
// goods of a letter join the save together with the request that the server delete it (game/sdk/open_requests.h). Until
// he has done so, the letter isn't listed any more, also after a restart or on another device.
#include <optional>
#include <string>
#include <vector>

#include "engine/core/action.h"
#include "engine/core/global.h"

struct GoodsInfo;

ENUM(MAIL_TYPE, 无回调 = 1, 奖励)  // a notice that the server doesn't let the player delete; a letter with goods

struct MailInfo {
    std::string mailId;
    MAIL_TYPE mailType;  // of others the server hears when they go, too
    std::string mailTitle, mailContent, mailDateTime;
    std::string mailValue;  // {"status":1,"data":["1_1_10000"]}
    bool isRead = false;

    std::optional<std::vector<GoodsInfo>> goods() const;  // none if they can't be read
};

class MailSystem {
public:
    static Global<Event<>> onUpdateMail;  // the mailbox has changed
    static void FetchServerMail();
    static void GetSeverMailList(const std::string& mails);  // adds what is new

    static std::vector<MailInfo> GetMailList();  // the newest first
    static int GetNotReadMailNum();
    static int GetTotalMailNum() { return int(GetMailList().size()); }
    static void ReadMail(const std::string& id);

    static void GetAward(Action<> taken, const std::string& id);
    static void GetAward();  // of all letters, which go with it
    static void DeletMail(const std::vector<std::string>& ids);

    static void ReadDeleteMailList();
    static void DelteAllMail();  // what older games saved of their mailbox
};
