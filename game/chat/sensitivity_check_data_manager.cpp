#include "game/chat/sensitivity_check_data_manager.h"

#include "engine/base/json.h"
#include "engine/base/lists.h"
#include "engine/base/text.h"
#include "game/core/mdebug.h"
#include "game/core/player_data_manager.h"
#include "game/core/player_prefs.h"
#include "game/flow/main_panel.h"
#include "game/items/items_manager.h"
#include "game/ui/tips_window.h"

using enum SensitivityCheckType;
using enum SensitivityCheckResult;

constexpr int kUnionNamePrice = 1000, kNicknamePrice = 200;

static Global<SensitivityCheckDataManager> one;
SensitivityCheckDataManager* SensitivityCheckDataManager::Instance() { return &one.get(); }

static const char* pendingFlag(SensitivityCheckType type) {
    return type == 用户昵称 ? "NameSensitivityCheckData" : "UnionSensitivityCheckData";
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

void SensitivityCheckDataManager::DelateSensitivityCheck(SensitivityCheckType type) {
    auto* found = GetSensitivityCheckResultItem(type);
    if (!found || found->is_sensitivity == 审核中 || contains(acknowledging, type)) return;
    acknowledging.push_back(type);
    SensitivityAPI::notifyAccepted(found->content, Action<bool>([type, item = *found](bool accepted) {
                                       SensitivityCheckDataManager& self = *Instance();
                                       std::erase(self.acknowledging, type);
                                       if (!accepted) return;
                                       if (item.is_sensitivity == 审核通过)
                                           self.SensitivityCheckSuccess(type, item.content, item.data);
                                       else self.SensitivityCheckFail(type, item.content);
                                   }));
}

static void tell(const char* title, const char* lead, const std::string& name, const char* rest) {
    TipsWindow::Instance()->CreatNameUpdatewindow(title, lead + ("\"" + name + "\"") + rest);
}
static void giveBack(int diamonds) { ItemsManager::Instances()->AddItems(AllItems::钻石, diamonds); }

void SensitivityCheckDataManager::SensitivityCheckSuccess(SensitivityCheckType type, const std::string& name,
                                                          const std::string& data) {
    if (type == 用户昵称) {
        PlayerDataManager::Instance()->SavePlayerName(name);
        if (auto hub = MainPanelManager::Instance()) hub->SetPlayerName();
        tell("恭 喜！", "您的昵称:<color=cyan>", name, "</color>已审核通过！请至相关详情界面中查看");
    }
    if (type == 公会名称) {
        const Json result = Json::parse(data)["game_res"];
        if (!result.is(Json::Object) || !result.size()) return MDebug::LogError("可能不是json或者没有内容，解析不成功");
        if (!result["status"].exists()) MDebug::LogError("没有content参数");
        else if (result["status"].text() == "4003") {  // somebody else was faster
            tell("很遗憾！", "您所提交的公会名:<color=red>", name, "</color>已存在,您可以在公会名修改界面重新提交修改");
            giveBack(kUnionNamePrice);
        } else {
            tell("恭 喜！", "您的公会名:<color=cyan>", name,
                 "</color>已审核通过！临时公会名已被替换，请至公会界面查看详情");
            MDebug::LogError("公会名修改成功！！！！！！！！！！！！！！！！");
        }
    }
    delateListData(type);
}

void SensitivityCheckDataManager::SensitivityCheckFail(SensitivityCheckType type, const std::string& name) {
    if (type == 公会名称) {
        tell("很遗憾！", "您所提交的公会名:<color=red>", name,
             "</color>因含有敏感字符导致审核未通过无法使用,您可以在公会名修改界面重新提交修改");
        giveBack(kUnionNamePrice);
    }
    if (type == 用户昵称) {
        tell("很遗憾！", "您所提交的昵称:<color=red>", name,
             "</color>因含有敏感字符导致审核未通过无法使用,请尝试重新提交其他昵称进行审核修改");
        if (MPlayerPrefs::GetInt(SAVE_CHANGE_NAME) != 0) giveBack(kNicknamePrice);
    }
    delateListData(type);
}

void SensitivityCheckDataManager::delateListData(SensitivityCheckType type) {
    if (type != NONE) MPlayerPrefs::SetInt(pendingFlag(type), 0);
    auto& all = sensitivityCheckResultItems;
    auto first = std::find_if(all.begin(), all.end(), [&](auto& item) { return item.type == type; });
    if (first != all.end()) all.erase(first);
}
