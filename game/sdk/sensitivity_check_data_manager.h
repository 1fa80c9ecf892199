#pragma once
// The names that this player has handed in for review, and what became of them. The flags "NameSensitivityCheckData"
// and "UnionSensitivityCheckData" (MPlayerPrefs) stay 1 from handing one in until its verdict has come.
#include "engine/core/global.h"
#include "game/sdk/open_requests.h"
#include "game/sdk/sensitivity_api.h"

class SensitivityCheckDataManager {
public:
    static constexpr const char* SAVE_CHANGE_NAME = "changNameNum";  // not 0: the next change of the nickname costs
    static constexpr const char* NICKNAME_REQUEST = "nickname";      // open from the payment to the verdict
    static SensitivityCheckDataManager* Instance();

    void GetSensitivityCheckState(Action<> action = {});  // asks for all verdicts, then runs the action
    int CheckIsExamine(SensitivityCheckType type) const;  // 2: under review
    const SensitivityCheckResultItem* GetSensitivityCheckResultItem(SensitivityCheckType type) const;
    void DelateSensitivityCheck(SensitivityCheckType type);  // shows a verdict and does what follows from it
    static void Acknowledge(const OpenRequest& name, Action<bool> heard);  // the verdict is saved

    SensitivityCheckResults sensitivityCheckResultItems;

private:
    void SensitivityCheckCallBack(const SensitivityCheckResults& results);
    void SensitivityCheckSuccess(SensitivityCheckType type, const std::string& name, const Json& data, int paid);
    void SensitivityCheckFail(SensitivityCheckType type, const std::string& name, int paid);
    void delateListData(SensitivityCheckType type);

    Action<> UpdateNickNameAct;
};
