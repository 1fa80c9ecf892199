#pragma once
// The publisher's review of names that players choose. A name is handed in, decided upon later, and its result is
// dropped by the publisher once the game has taken note of it.
#include "engine/core/action.h"

ENUM(SensitivityCheckType, NONE, 用户昵称, 公会名称)
ENUM(SensitivityCheckResult, 审核通过, 审核未通过, 审核中)

struct SensitivityCheckResultItem {
    std::string data;  // the whole entry as JSON: guild names bring more than the fields below
    std::string content;
    SensitivityCheckResult is_sensitivity = SensitivityCheckResult::审核中;
    std::string msg;
    SensitivityCheckType type = SensitivityCheckType::NONE;
};
using SensitivityCheckResults = std::vector<SensitivityCheckResultItem>;

struct SensitivityAPI {
    // Whether it was accepted for review
    static void modifyNickName(const std::string& nickname, Action<bool> callback);
    // The same with the publisher's own answer, empty if none came
    static void handInNickName(const std::string& nickname, Action<std::string> callback);
    static void modifyAllianceName(const std::string& name, const std::string& allianceId, Action<bool> callback);
    static void handInAllianceName(const std::string& name, const std::string& allianceId,
                                   Action<std::string> callback);
    static void getSensitivityResult(Action<SensitivityCheckResults> callback);
    static void notifyAccepted(const std::string& content, Action<bool> callback);
};
