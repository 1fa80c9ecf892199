#pragma once
// The player's mailbox.
#include <string>

#include "engine/core/action.h"
#include "engine/core/global.h"

class MailSystem {
public:
    static Global<Event<>> onUpdateMail;          // the mailbox has changed
    static int GetNotReadMailNum() { return 0; }  // there is no mail yet
    static Global<std::string> serverMails;       // as the server told them last
    static void GetSeverMailList(const std::string& mails) { serverMails = mails; }
};
