#pragma once
// The copy of a saved game that an account keeps in the cloud.
#include "engine/core/action.h"

struct Q812CloudArchiveAPI {
    static void getArchiveStatus(int type,
                                 Action<std::string> callback);  // gets the raw reply, "" if nobody is logged in
};
