#include "game/flow/rename.h"

#include "engine/base/random.h"
#include "engine/base/text.h"
#include "game/chat/filter_sensitive_words.h"
#include "game/core/player_data_manager.h"
#include "game/core/player_prefs.h"
#include "game/flow/main_panel.h"
#include "game/items/items_manager.h"
#include "game/sdk/qkalvora.h"
#include "game/sdk/sensitivity_api.h"
#include "game/sdk/sensitivity_check_data_manager.h"
#include "game/ui/tips_window.h"

DESCRIBE_TYPE(ReNamePanelManager, fields(input, free, diamond), calls(BtnOfSure))

static constexpr int kRenamePrice = 200;

static bool costs() { return MPlayerPrefs::GetInt(SensitivityCheckDataManager::SAVE_CHANGE_NAME) != 0; }
static std::string& playerName() { return PlayerDataManager::Instance()->Player.PlayerName; }

void ReNamePanelManager::_OnPanelShown() {
    free->setActive(!costs());
    diamond->setActive(costs());
    input->set("");
}

// ---- What a name may be -------------------------------------------------------------------------------------------

std::string ReNamePanelManager::withoutForbidden(const std::string& name) {
    std::u32string kept;
    for (char32_t c : toCharacters(name))
        if ((c >= U'一' && c <= U'龥') || c == U',' || (c >= U'a' && c <= U'z') || (c >= U'A' && c <= U'Z') ||
            (c >= U'0' && c <= U'9'))
            kept += c;
    return toUtf8(kept);
}

std::string ReNamePanelManager::problemOf(const std::string& name, const std::string& current) {
    if (withoutForbidden(name) != name) return FORBIDDEN;
    if (name.size() < 6) return "太短!(应大于5个字母或1个汉字) 请重新提交其它昵称进行审核";
    if (name.size() > 18) return "太长!(应小于19个字母或7个汉字) 请重新提交其它昵称进行审核";
    if (name == current) return "重复! 请重新提交其它昵称进行审核";
    return FilterSensitiveWords::isSensitiveWords(name) ? FORBIDDEN : "";
}

bool ReNamePanelManager::JudgeName(const std::string& name) {
    std::string problem = problemOf(name, playerName());
    if (!problem.empty()) refuse(name, problem);
    return problem.empty();
}
void ReNamePanelManager::refuse(const std::string& name, const std::string& why) {
    TipsWindow::Instance()->CreatNameUpdatewindow("修改失败", fillIn("昵称:<color=red>\"{0}\"</color>{1}", name, why));
}

void ReNamePanelManager::CheckName() {
    std::string name = withoutForbidden(playerName());
    if (name.empty()) name = textOf(Random::through(100, 998));
    if (name != playerName()) PlayerDataManager::Instance()->SavePlayerName(name);
}
void ReNamePanelManager::tellName() {
    if (QKalvora::NickName() != playerName()) QKalvora::UpdateNickName(playerName(), "", {});
}
void ReNamePanelManager::ReadData() { MPlayerPrefs::GetInt(SensitivityCheckDataManager::SAVE_CHANGE_NAME); }

// ---- Handing it in ------------------------------------------------------------------------------------------------

static constexpr const char* kRequest = SensitivityCheckDataManager::NICKNAME_REQUEST;

static void handIn(const OpenRequest& name) {
    SensitivityAPI::handInNickName(name.subject, OpenRequests::answerTo(name));
}
static const RequestKind nicknames(kRequest, {.ask = handIn,
                                              .accepted = ReNamePanelManager::UpdateSuccess,
                                              .refused = ReNamePanelManager::giveUp,
                                              .acknowledge = SensitivityCheckDataManager::Acknowledge});

void ReNamePanelManager::BtnOfSure() {
    if (OpenRequests::IsOpen(kRequest)) return sayTip("正在修改昵称，请不要重复点击!");
    if (!QKalvora::IsHaveInternet()) return sayTip("修改昵称失败,请连接网络后重试!");
    if (costs() && ItemsManager::Instances()->GetItems(AllItems::钻石) < kRenamePrice)
        return sayTip(fillIn("钻石不足，修改昵称需要{0}钻石！", kRenamePrice));
    Name = input->text;
    if (!JudgeName(Name)) return;
    if (!costs()) return OpenRequests::Open(kRequest, Name);
    ItemsManager::Instances()->UseItem(AllItems::钻石, kRenamePrice,
                                       Action<>([name = Name] { OpenRequests::Open(kRequest, name, kRenamePrice); }),
                                       {}, QPayReason(1), AllItems::修改名字, 1);
}

// The window may be gone by now, and the game may have been started anew.
void ReNamePanelManager::UpdateSuccess(const OpenRequest& name) {
    if (auto window = Instance()) window->HidePanelSelf();
    TipsWindow::Instance()->CreatNameUpdatewindow(
        "提交完成", fillIn("您的昵称:<color=cyan>\"{0}\"</color>已提交审核,预计将于一个工作日内审核完成,"
                           "系统将于审核通过后自动替换,请耐心等待",
                           name.subject));
    MPlayerPrefs::SetInt("NameSensitivityCheckData", 1);
    SensitivityCheckDataManager::Instance()->GetSensitivityCheckState(Action<>([] {
        if (auto hub = MainPanelManager::Instance()) hub->SetPlayerName();
    }));
}

void ReNamePanelManager::giveUp(const OpenRequest& name) {
    MPlayerPrefs::SetInt("NameSensitivityCheckData", 0);
    refuse(name.subject, FORBIDDEN);
}
