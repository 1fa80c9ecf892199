#include "game/guild/leadership_windows.h"
#include "game/core/panel_name.h"

#include "engine/base/text.h"
#include "engine/screen/widget.h"
#include "game/core/time_data_manager.h"
#include "game/guild/guild_changes.h"
#include "game/guild/union_manager.h"
#include "game/guild/union_panel.h"
#include "game/ui/next_step.h"
#include "game/ui/text_format.h"
#include "game/ui/tips_window.h"

DESCRIBE_TYPE(UnionManagerWindow, calls(BtnOfMemberManager, BtnOfLevelManger, BtnOfRequestSetting, BtnOfModifyNotice))
void UnionManagerWindow::BtnOfMemberManager() { ShowPanel(PanelName::UnionMembersManager_Window); }
void UnionManagerWindow::BtnOfLevelManger() { ShowPanel(PanelName::UnionLevelManager_Window); }
void UnionManagerWindow::BtnOfRequestSetting() { ShowPanel(PanelName::UnionApplySetting_Window); }
void UnionManagerWindow::BtnOfModifyNotice() { ShowPanel(PanelName::ModifyUnionNotice_Window); }
DESCRIBE_TYPE(UpgradeUnionWindow,
              fields(LevelNow, LevelNext, consumContributionTxt, consumMoneyTxt, totalContributionTxt, totalMoneyTxt,
                     Upgrade),
              calls(BtnOfConfirmUpgrade))
DESCRIBE_TYPE(ApplyChairmanWindow, fields(NameTxt, ContributionTxt, CutDownTxt, Applicant, Nobody),
              calls(BtnOfApplyChirman))

// ---- Its next level -----------------------------------------------------------------------------------------------

void UpgradeUnionWindow::_OnPanelShown() {
    const UnionInof& guild = *UnionPanelManager::MyUnion;
    if (!guild.id) return;
    const bool isTop = !guild.update_contribution && !guild.update_money;
    LevelNow->text = "等级" + textOf(guild.level);
    LevelNext->text = isTop ? "已满级" : "等级" + textOf(guild.level + 1);
    consumContributionTxt->text = neededText(guild.update_contribution, guild.contribution);
    consumMoneyTxt->text = neededText(guild.update_money, guild.money);
    totalContributionTxt->text = withCommas(guild.contribution);
    totalMoneyTxt->text = withCommas(guild.money);
    const bool isEnough = guild.contribution >= guild.update_contribution && guild.money >= guild.update_money;
    markNext(Upgrade, isEnough && !isTop);
}
void UpgradeUnionWindow::BtnOfConfirmUpgrade() {
    UnionManager::UpLevelUnion(UnionManager::MyUnionID(), UnionPanelManager::MyUnion->level,
                               {this, &UpgradeUnionWindow::GetAgreeInfo});
}
void UpgradeUnionWindow::GetAgreeInfo(const URLbackInfo& reply) {
    if (!wasDone(reply, "升级成功!")) return;
    HidePanelSelf();
    refreshGuild();
}

// ---- Who follows the president ------------------------------------------------------------------------------------

void ApplyChairmanWindow::_OnPanelShown() {
    GetApplyPreInfo({});
    askWho();
}
void ApplyChairmanWindow::askWho() {
    UnionManager::GetApplyPerInfo(UnionManager::MyUnionID(), {this, &ApplyChairmanWindow::GetApplyPreInfo});
}
void ApplyChairmanWindow::GetApplyPreInfo(const UnionerApply& reply) {
    const TimeSpan kWait = TimeSpan::ofHours(48);
    endTime.reset();
    Applicant->setActive(reply.isFine());
    Nobody->setActive(!reply.isFine());
    if (!reply.isFine()) return;
    NameTxt->text = reply.name.empty() ? reply.uid : reply.name;
    ContributionTxt->text = textOf(reply.contribution);
    CutDownTxt->text = "48:00:00";
    if (auto start = DateTime::parse(reply.time); start && TimeDataManager::NowTime() - *start < kWait) {
        endTime = *start + kWait;
        ShowCutDownTime();
    }
}
void ApplyChairmanWindow::onFrame() {
    if (endTime) ShowCutDownTime();
}
void ApplyChairmanWindow::ShowCutDownTime() { CutDownTxt->text = TimeDataManager::CountDownTo(*endTime); }

void ApplyChairmanWindow::BtnOfApplyChirman() {
    TipsWindow::Instance()->CreatPopWindow("申请成为会长需要高于当前申请人的贡献值，是否确认申请成为新的会长？",
                                           Action<>(this, &ApplyChairmanWindow::ApplyUnionPost), {});
}
void ApplyChairmanWindow::ApplyUnionPost() {
    UnionManager::ApplyUnionPost(UnionManager::MyUnionID(), {this, &ApplyChairmanWindow::GetApplyInfo});
}
void ApplyChairmanWindow::GetApplyInfo(const URLbackInfo& reply) {
    if (reply.isFine()) askWho();
    else sayTip(reply.reason());
}
