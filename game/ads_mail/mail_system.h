#pragma once
// The player's mailbox.
#include "engine/core/action.h"
#include "engine/core/global.h"

class MailSystem {
public:
    static inline Global<Event<>> onUpdateMail;  // the mailbox has changed
    static int GetNotReadMailNum() { return 0; }  // there is no mail yet
};
