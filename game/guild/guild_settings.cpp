#include "game/guild/guild_settings.h"

#include "engine/base/text.h"
#include "engine/screen/controls.h"
#include "game/chat/filter_sensitive_words.h"
#include "game/core/data_manager.h"
#include "game/core/panel_name.h"
#include "game/guild/guild_changes.h"
#include "game/guild/guild_data.h"
#include "game/guild/union_manager.h"
#include "game/guild/union_panel.h"
#include "game/ui/tips_window.h"

static constexpr const char* kChanged = "修改成功!";

// ---- Titles -------------------------------------------------------------------------------------------------------

DESCRIBE_TYPE(UnionLevelManagerWindow, fields(unionLevelName, unionLevelDescription), calls(BtnOfModifyPrefix))
void UnionLevelManagerWindow::RefreshUI() {
    auto& titles = DataManager::Instance()->GropPrefixs;
    for (size_t i = 0; i < unionLevelName.size(); i++) {
        const std::string level = textOf(i + 1);
        unionLevelName[i]->text = UnionPanelManager::GetPrefixByLevel(int(i) + 1);
        unionLevelDescription[i]->text = "等级" + level + "(" + textOf(titles[i]->contribution) + "贡献度)";
    }
}
void UnionLevelManagerWindow::BtnOfModifyPrefix(int index) {
    ModifyUnionLevelWindow::SelectedID = index;
    ShowPanel(PanelName::ModifyUnionLevel_Window);
}

Global<int> ModifyUnionLevelWindow::SelectedID;
DESCRIBE_TYPE(ModifyUnionLevelWindow, fields(NewLevelName), calls(BtnOfModifyLevelName))
void ModifyUnionLevelWindow::_OnPanelShown() { NewLevelName->set(""); }

// The title is shown at once. A while later the guild is asked what it really is.
void ModifyUnionLevelWindow::BtnOfModifyLevelName() {
    constexpr float kWhile = .5f;
    const auto place = size_t(*SelectedID);
    const std::string title = NewLevelName->text;
    if (title.empty()) return sayTip("头衔不能为空");
    UnionManager::ModifyUnionInfo(UnionManager::MyUnionID(), UnionModifyType::prefix, title,
                                  {this, &ModifyUnionLevelWindow::GetModifyInfo}, int(place) + 1);
    auto& titles = *UnionPanelManager::PrefixList;
    if (titles.size() <= place) titles.resize(place + 1);
    titles[place] = title;
    callLater(kWhile, &ModifyUnionLevelWindow::RefreshUI);
    HidePanelSelf();
}
void ModifyUnionLevelWindow::RefreshUI() {
    if (auto list = UnionLevelManagerWindow::Instance()) list->RefreshUI();
    refreshGuild();
}
void ModifyUnionLevelWindow::GetModifyInfo(const URLbackInfo& reply) { wasDone(reply, kChanged); }

// ---- Who may join -------------------------------------------------------------------------------------------------

DESCRIBE_TYPE(UnionApplySettingWindow, fields(AutomaticApproval, CurrentFightPowerTxt), calls(BtnOfModifySetting))
void UnionApplySettingWindow::BtnOfModifySetting() { ShowPanel(PanelName::ModifyUnionFightLimit_Window); }
void UnionApplySettingWindow::_OnPanelShown() {
    const UnionInof& guild = *UnionPanelManager::MyUnion;
    refreshGuild();
    NeedApproveTag = guild.need_approve;
    AutomaticApproval->set(guild.need_approve == 0);
    CurrentFightPowerTxt->text = guild.id ? textOf(guild.fighting_limit) : "";
}
bool UnionApplySettingWindow::IsModifySetting() const {
    return UnionPanelManager::MyUnion->id && AutomaticApproval->isOn() != (NeedApproveTag == 0);
}
void UnionApplySettingWindow::_OnPanelHidden() {
    if (IsModifySetting()) ModifyAutomaticApproval();
}
void UnionApplySettingWindow::ModifyAutomaticApproval() {
    UnionManager::ModifyUnionInfo(UnionManager::MyUnionID(), UnionModifyType::need_approve,
                                  AutomaticApproval->isOn() ? "0" : "1",
                                  {this, &UnionApplySettingWindow::GetModifyInfo});
}
void UnionApplySettingWindow::GetModifyInfo(const URLbackInfo& reply) {
    wasDone(reply, kChanged);
    refreshGuild();
}

DESCRIBE_TYPE(ModifyUnionFightLimitWindow, fields(NewFightPowerTxt), calls(BtnOfModifyFightPower))
void ModifyUnionFightLimitWindow::_OnPanelShown() { NewFightPowerTxt->set(""); }
void ModifyUnionFightLimitWindow::BtnOfModifyFightPower() {
    if (NewFightPowerTxt->text.empty()) return sayTip("战力不能为空");
    UnionManager::ModifyUnionInfo(UnionManager::MyUnionID(), UnionModifyType::fighting, NewFightPowerTxt->text,
                                  {this, &ModifyUnionFightLimitWindow::GetModifyInfo});
}
void ModifyUnionFightLimitWindow::GetModifyInfo(const URLbackInfo& reply) {
    if (!wasDone(reply, kChanged)) return;
    HidePanelSelf();
    refreshGuild();
    HidePanel(PanelName::UnionApplySetting_Window);
}

// ---- Its notice ---------------------------------------------------------------------------------------------------

DESCRIBE_TYPE(ModifyUnionNoticeWindow, fields(NoticeTxt), calls(BtnOfConfirm))
void ModifyUnionNoticeWindow::_OnPanelShown() { NoticeTxt->set(""); }
void ModifyUnionNoticeWindow::BtnOfConfirm() {
    const std::string& notice = NoticeTxt->text;
    if (notice.empty()) return sayTip("公告不能为空");
    if (FilterSensitiveWords::isSensitiveWords(notice)) return sayTip("含有敏感字,请重新输入！");
    UnionManager::ModifyUnionInfo(UnionManager::MyUnionID(), UnionModifyType::notice, notice,
                                  {this, &ModifyUnionNoticeWindow::GetModifyInfo});
}
void ModifyUnionNoticeWindow::GetModifyInfo(const URLbackInfo& reply) {
    if (!wasDone(reply, kChanged)) return;
    HidePanelSelf();
    refreshGuild();
}
