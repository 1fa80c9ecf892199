#include "game/core/reset_table.h"

#include <map>
#include <stdexcept>
#include <string_view>

#include "engine/core/guard.h"

static std::map<Reset, std::vector<ResetHandler>>& table() {
    static auto& all = *new std::map<Reset, std::vector<ResetHandler>>{
        // outlives those who enter themselves
        {Reset::SecondDay,
         {{"PSTDataManager::ClearData"},     // plasma tower
          {"WSetTeamManager::ClearData"}}},  // guard mode
        {Reset::Week,
         {{"SparkDataManager::ClearData"},         // trial tower
          {"ItemsManager::WeeklyClearData"},       // diamonds spent
          {"UnionShopWindow::ClearDiscountGift"},  // guild shop
          {"MedalDataManager::ResetMedalTask"}}},
        {Reset::Day,
         {{"PVPReadyFightManager::ClearTodayPVPTimes"},
          {"PVPBuyChallengeNum::ClearData"},
          {"VideoPlayManager::ClearData"},
          {"ItemsManager::ClearData"},   // diamonds spent
          {"WSweepManager::ClearData"},  // villain stages
          {"WPrisonManager::ClearData"},
          {"UseEnergyPowerManager::ClearData"},
          {"MonthCardGift::ClearData"},
          {"PvpSelectPanelManager::ClearData"},
          {"RankPanelManager::ClearData"},
          {"GameArchiveManager::ClearData"},
          {"SashenglintaoLevelManager::ClearData"},  // badge mode
          {"WorldBossRedyPanel::ClearData"},
          {"WorldSelectHeroPanel::ClearData"},  // heroes used against the world boss
          {"BackpackManager::ClearData"},
          {"AdsSkinManager::ClearData"},
          {"VictoryLevelChooseManager::ClearData"},
          {"UniverseChaseOrdersManager::ClearData"},  // infinity challenge
          {"AdsMainManager::ClearData"},
          {"AchievementDataManager::ClearData"},
          {"MapDataManager::ClearData"},  // drops of each stage
          {"MultiPvpPanel::ClearData"},
          {"ChargingPanel::ClearData"},  // gold exchanges
          {"SkinShopMonthCard::ClearData"},
          {"SkinShopPurchaseDebris::ClearData"},
          {"YingcheLegendFightPanel::ClearData"},
          {"YingcheCallManager::ClearData"},
          {"YingcheReadyFightPanel::ClearData"},
          {"SkinShopCall::ClearData"},
          {"UnionDailyTaskManagerWindow::ClearData"},
          {"UnionShopWindow::ClearData"},
          {"NewYearLuckyBagManager::ClearData"},
          {"NewYearDiamondReturnManager::UpdateLoginDayNum"},
          {"AllCommodityManager::ClearData"},  // limited goods
          {"FestivalActivity_RedPackage::ClearData"},
          {"TamuActivity_Window::ClearData"},
          {"FreeAdRewardDataManager::ClearData"},
          {"JihanLegendDataManager::ClearData"},
          {"UIGameManager::ClearRunModeData"},
          {"AllValuePromotionManager::ResetData"},
          {"MedalDataManager::GetConfigs"},                             // another season may begin
          {"MainPanelManager::ForgetAnswered"}}},                       // calls of the town
        {Reset::TimeSet, {{"EnergysManager::CalculateBeginEnergys"}}},  // the energy that came back meanwhile
        {Reset::TimeKnown,
         {{"AirportPanelManager::ReadOldData"},      // once they had the same slot
          {"WorldBossRedyPanel::ReadData"},          // a new day renews it
          {"ActivitySystem::GetGetActivityList"}}},  // web activities
        {Reset::VipKnown, {{"EnergysManager::SetMaxEnergy"}, {"VipTowerSys::CheckUpgrade"}}},
        {Reset::OldSave,
         {{"TestSkinEndManager::ReadOldData"},
          {"UIGameManager::ReadOldData"},
          {"CoverManager::ReadOldData"},
          {"VipPrivilegeShow::ReadOldData"},
          {"AirportPanelManager::ReadOldData"},
          {"WorldBossRedyPanel::ReadOldData"},
          {"WorldSelectHeroPanel::ReadOldData"},
          {"BackpackManager::ReadOldData"},
          {"SunzhuohongBox::ReadOldData"},
          {"MainPanelManager::ReadTeachOldData"},
          {"OpenNFuntionManager::ReadOldData"},
          {"SkinShopMonthCard::ReadOldData"},
          {"MultiPvpPanel::ReadOldData"}}},
        {Reset::SaveRead,
         {{"ItemsManager::ReadData"},
          {"ItemsManager::ResetData"},
          {"EpicMissionManager::ReadData"},
          {"MapDataManager::ResetData"},
          {"MailSystem::ReadDeleteMailList"},
          {"OpenRequests::Resume"}}},
        {Reset::SaveReplaced,
         {{"MPlayerPrefs::ResetData"},  // the others read their flags anew
          {"QKalvora::ReadSettings"},
          {"PlayerDataManager::ReadData"},
          {"ItemsManager::ReadData"},
          {"ItemsManager::ResetData"},
          {"EnergysManager::ReadEnergysInfo"},
          {"DataManager::ReadSaveAgain"},  // heroes, bags
          {"AllCommodityManager::ClearData"},
          {"AllValuePromotionManager::ResetData"},
          {"AllChectManager::ResetData"},
          {"ZhengLuLevelSelectManager::ResetData"},
          {"AirportPanelManager::ReadOldData"},
          {"WorldBossRedyPanel::ReadData"},
          {"GiftCenterWindow::ResetData"},
          {"WelfareRecord::ResetData"},
          {"FestivalActivity_CenterManager::ResetData"},
          {"AnniversaryCenterManager::ResetData"},
          {"MainPanelManager::ResetData"},
          {"UniverseChaseOrdersManager::ResetData"},
          {"SparkDataManager::ResetData"},
          {"EpicMissionManager::ReadData"},
          {"JihanLegendDataManager::ReadData"}}},
    };
    return all;
}

AtReset::AtReset(const char* name, std::function<void()> run) {
    for (auto& [when, handlers] : table())
        for (auto& handler : handlers)
            if (std::string_view(handler.name) == name) before.emplace_back(&handler, std::exchange(handler.run, run));
    if (before.empty()) throw std::logic_error(std::string("game/core/reset_table.cpp has no ") + name);
}
AtReset::~AtReset() {
    for (auto& [handler, run] : before) handler->run = std::move(run);
}

const std::vector<ResetHandler>& resetHandlers(Reset when) { return table()[when]; }

void runResets(Reset when) {
    for (auto& handler : resetHandlers(when)) guarded(nullptr, handler.name, handler.run);
}
