#include "game/sdk/sensitivity_check_data_manager.h"

#include "engine/base/json.h"
#include "engine/base/lists.h"
#include "engine/base/text.h"
#include "game/core/mdebug.h"
#include "game/core/panel_name.h"
#include "game/core/player_data_manager.h"
#include "game/core/player_prefs.h"
#include "game/flow/main_panel.h"
#include "game/guild/union_names.h"
#include "game/items/items_manager.h"
#include "game/ui/tips_window.h"

using enum SensitivityCheckType;
using enum SensitivityCheckResult;

constexpr int kNicknamePrice = 200;

static Global<SensitivityCheckDataManager> one;
SensitivityCheckDataManager* SensitivityCheckDataManager::Instance() { return &one.get(); }

static const char* pendingFlag(SensitivityCheckType type) {
    return type == 用户昵称 ? "NameSensitivityCheckData" : "UnionSensitivityCheckData";
}
static const char* requestOf(SensitivityCheckType type) {
    return type == 用户昵称 ? SensitivityCheckDataManager::NICKNAME_REQUEST : UnionNames::REQUEST;
}

// ---- Asking -------------------------------------------------------------------------------------------------------

void SensitivityCheckDataManager::GetSensitivityCheckState(Action<> action) {
    if (action) UpdateNickNameAct = action;
    SensitivityAPI::getSensitivityResult(Action<SensitivityCheckResults>(
        [](const SensitivityCheckResults& results) { Instance()->SensitivityCheckCallBack(results); }));
}

void SensitivityCheckDataManager::SensitivityCheckCallBack(const SensitivityCheckResults& results) {
    MDebug::Log("获取所有待审核的结果:", results.size());
    sensitivityCheckResultItems = results;
    std::exchange(UpdateNickNameAct, {})();
}

const SensitivityCheckResultItem* SensitivityCheckDataManager::GetSensitivityCheckResultItem(
    SensitivityCheckType type) const {
    for (auto& item : sensitivityCheckResultItems)
        if (item.type == type) return &item;
    return nullptr;
}

int SensitivityCheckDataManager::CheckIsExamine(SensitivityCheckType type) const {
    auto* item = GetSensitivityCheckResultItem(type);
    return item ? int(item->is_sensitivity) : 0;
}

// ---- Verdicts -----------------------------------------------------------------------------------------------------

// They wait for a quiet moment, and if the game ends before it, for the next start.
static constexpr const char* kUntold = "untoldVerdicts";
static std::vector<std::string> untold() { return splitNonEmpty(MPlayerPrefs::GetString(kUntold), ","); }
static void tellWhenIdle() {
    static const Action<> tell([] {
        auto left = untold();
        if (left.empty()) return;
        const std::vector<std::string> parts = split(unescapeUrl(left[0]), "\n");
        left.erase(left.begin());
        MPlayerPrefs::SetString(kUntold, join(left, ","));
        TipsWindow::Instance()->CreatNameUpdatewindow(parts.at(0), parts.at(1));
        tellWhenIdle();
    });
    if (!untold().empty()) TipsWindow::whenIdle(PanelName::Null, tell);
}
static void tellVerdict(const char* title, const char* verdict, const std::string& name) {
    auto all = untold();
    all.push_back(escapeUrl(std::string(title) + "\n" + fillIn(verdict, name)));
    MPlayerPrefs::SetString(kUntold, join(all, ","));
    tellWhenIdle();
}

// What a name without a request of its own has cost: a guild's always does; a nickname was handed in by an earlier
// version of the game, or it was given back already.
static int priceOf(SensitivityCheckType type, const std::string& name) {
    if (auto request = OpenRequests::Find(requestOf(type), name)) return request->paid;
    if (type == 公会名称) return UnionNames::kRenamePrice;
    bool isOlder = MPlayerPrefs::GetInt(pendingFlag(type)) && !OpenRequests::IsOpen(requestOf(type));
    return isOlder && MPlayerPrefs::GetInt(SensitivityCheckDataManager::SAVE_CHANGE_NAME) ? kNicknamePrice : 0;
}

void SensitivityCheckDataManager::DelateSensitivityCheck(SensitivityCheckType type) {
    tellWhenIdle();
    auto* found = GetSensitivityCheckResultItem(type);
    if (!found || found->is_sensitivity == 审核中) return;
    const SensitivityCheckResultItem item = *found;
    const Json data = Json::parse(item.data);
    const bool isPassed = item.is_sensitivity == 审核通过;
    if (type == 公会名称 && isPassed && !data["game_res"].size())
        return MDebug::LogError("可能不是json或者没有内容，解析不成功");
    const int paid = priceOf(type, item.content);
    OpenRequests::Settle(requestOf(type), item.content, data["receipt"].text(), [&] {
        if (isPassed) SensitivityCheckSuccess(type, item.content, data, paid);
        else SensitivityCheckFail(type, item.content, paid);
    });
}

void SensitivityCheckDataManager::Acknowledge(const OpenRequest& name, Action<bool> heard) {
    SensitivityAPI::notifyAccepted(name.subject, heard);
}

static void giveBack(int diamonds) {
    if (diamonds) ItemsManager::Instances()->AddItems(AllItems::钻石, diamonds);
}

void SensitivityCheckDataManager::SensitivityCheckSuccess(SensitivityCheckType type, const std::string& name,
                                                          const Json& data, int paid) {
    if (type == 用户昵称) {
        PlayerDataManager::Instance()->SavePlayerName(name);
        if (auto hub = MainPanelManager::Instance()) hub->SetPlayerName();
        tellVerdict("恭 喜！", "您的昵称:<color=cyan>\"{0}\"</color>已审核通过！请至相关详情界面中查看", name);
    }
    if (type == 公会名称) {
        const Json& result = data["game_res"];
        if (!result["status"].exists()) MDebug::LogError("没有content参数");
        else if (result["status"].text() == "4003") {  // somebody else was faster
            tellVerdict("很遗憾！",
                        "您所提交的公会名:<color=red>\"{0}\"</color>已存在,您可以在公会名修改界面重新提交修改", name);
            giveBack(paid);
        } else if (result["status"].text() == "4004") {  // there was nothing to rename any more
            tellVerdict("很遗憾！", UnionNames::NOT_PRESIDENT, name);
            giveBack(paid);
        } else {
            tellVerdict("恭 喜！",
                        "您的公会名:<color=cyan>\"{0}\"</color>已审核通过！临时公会名已被替换，请至公会界面查看详情",
                        name);
            MDebug::LogError("公会名修改成功！！！！！！！！！！！！！！！！");
        }
    }
    delateListData(type);
}

void SensitivityCheckDataManager::SensitivityCheckFail(SensitivityCheckType type, const std::string& name, int paid) {
    if (type == 公会名称) {
        tellVerdict("很遗憾！",
                    "您所提交的公会名:<color=red>\"{0}\"</color>因含有敏感字符导致审核未通过无法使用,"
                    "您可以在公会名修改界面重新提交修改",
                    name);
        giveBack(paid);
    }
    if (type == 用户昵称) {
        tellVerdict("很遗憾！",
                    "您所提交的昵称:<color=red>\"{0}\"</color>因含有敏感字符导致审核未通过无法使用,"
                    "请尝试重新提交其他昵称进行审核修改",
                    name);
        giveBack(paid);
    }
    delateListData(type);
}

void SensitivityCheckDataManager::delateListData(SensitivityCheckType type) {
    if (type != NONE) MPlayerPrefs::SetInt(pendingFlag(type), 0);
    auto& all = sensitivityCheckResultItems;
    auto first = std::find_if(all.begin(), all.end(), [&](auto& item) { return item.type == type; });
    if (first != all.end()) all.erase(first);
}
