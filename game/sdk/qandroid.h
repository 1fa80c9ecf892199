#pragma once
// A part of the publisher's SDK with an Android class of its own. All its operations take texts, and who asks is
// answered once: by the phone, in the desktop editor by a developer's hook (test_helper.h), or with the empty text at
// once if nobody there can answer.
//     constexpr QAndroid kAuctions{.classPath = "com/kalv/sdk/auction/AuctionAPI", .namesOperation = true};
//     kAuctions.tryCallMethod("openBox", answer, {boxType});
#include <string>
#include <vector>

#include "engine/core/action.h"

struct QAndroid {
    const char* classPath;
    const char* editorType = "";  // whose hook answers in the editor
    bool namesOperation = false;  // it wants to know the operation, too, at which the answer is awaited

    void tryCallMethod(const std::string& methodName, Action<std::string> callback,
                       std::vector<std::string> values = {}) const;
};
