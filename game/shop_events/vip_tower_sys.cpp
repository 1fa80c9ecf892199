#include "game/shop_events/vip_tower_sys.h"

#include "engine/base/text.h"
#include "game/core/data_manager.h"
#include "game/core/mdebug.h"
#include "game/core/player_data_manager.h"
#include "game/core/player_prefs.h"
#include "game/core/reset_table.h"
#include "game/shop_events/vip_data.h"
#include "game/ui/tips_window.h"

Global<Event<>> VipTowerSys::OnTotalTold, VipTowerSys::OnVipUpgradeEvent;

static const AtReset vipKnown("VipTowerSys::CheckUpgrade", [] {
    VipTowerSys::CheckUpgrade();
    VipTowerSys::OnTotalTold.get()();
});

static std::vector<VipAward> awardsOf(const std::string& text) {
    std::vector<VipAward> awards;
    for (auto& entry : splitNonEmpty(text, ",")) {
        auto parts = split(entry, "=");
        awards.push_back({parseInt(parts.at(0)), parseInt(parts.at(1))});
    }
    return awards;
}

VipInfo::VipInfo(const VipXmlInfo& row)
    : vipId(row.vipId),
      totalMoney(row.totalMoney),
      vipName(row.vipName),
      describNew(replace(row.describNew, "\\n", "\n")),
      describOld(replace(row.describOld, "\\n", "\n")),
      awardValue(row.awardValue),
      freeAwardList(awardsOf(row.freeAwardList)),
      addEnergyCeiling(row.addEnergyCeiling),
      expMulitple(row.expMulitple),
      coinMulitple(row.coinMulitple),
      addEnergyTimes(row.addEnergyTimes),
      addPvpTimes(row.addPvpTimes),
      addCoinExchangeTimes(row.addCoinExchangeTimes),
      addSkinRefreshTimes(row.addSkinRefreshTimes),
      headBox(row.headBox),
      giftValue(row.giftValue),
      giftPrice(row.giftPrice),
      giftDiscount(row.giftDiscount),
      vipGiftList(awardsOf(row.vipGiftList)),
      addTownTimes(row.addTownTimes),
      addBigboss(row.addBigboss) {
    if (!row.addPrivilege.empty()) addPrivilege = enumValue<Privilege>(row.addPrivilege).value();
}

int VipTowerSys::VipLevel() { return PlayerDataManager::Instance()->GetVip(); }
int VipTowerSys::TotalPay() { return PlayerDataManager::Instance()->GetTotal(); }

const std::vector<VipInfo>& VipTowerSys::VipList() {
    static Global<std::vector<VipInfo>> all;
    if (all->empty())
        for (auto& row : DataManager::Instance()->vipXmlInfo) all->push_back(VipInfo(*row));
    return *all;
}

const VipInfo& VipTowerSys::GetVipInfo(int ID) {
    static const VipInfo none;
    ID = std::min(ID, int(VipList().size()));
    return ID < 1 ? none : VipList()[size_t(ID - 1)];
}

VipBouns VipTowerSys::GetVipBouns() {
    const VipInfo& now = GetCurrentVipInfo();
    VipBouns bonus{now.addEnergyCeiling,
                   now.expMulitple,
                   now.coinMulitple,
                   now.addEnergyTimes,
                   now.addPvpTimes,
                   now.addCoinExchangeTimes,
                   false,
                   false,
                   now.addTownTimes,
                   now.addBigboss};
    for (int level = 1; level <= VipLevel(); level++) {
        Privilege gained = GetVipInfo(level).addPrivilege;
        bonus.autoFight |= gained == Privilege::自动战斗;
        bonus.sweeping |= gained == Privilege::扫荡;
    }
    return bonus;
}

bool VipTowerSys::CheckUpgrade() {
    int level = VipLevel();
    if (level > MAX_VIP_LEVEL) return false;
    if (MPlayerPrefs::GetInt("MyVIP") < level) {
        VipUpgrade();
        MPlayerPrefs::SetInt("MyVIP", level);
    }
    return true;
}

void VipTowerSys::ForceVipLevel(int level) {
    MDebug::Log(fillIn("VIP {0} is asked for; the developers' page \"VIP\" sets what was paid", level));
}

bool VipTowerSys::VipUpgrade() {
    sayTip(fillIn("恭喜！你现在是{0}了", GetCurrentVipInfo().vipName));
    if (OnVipUpgradeEvent->size()) {
        (*OnVipUpgradeEvent)();
        MDebug::Log("VIP升级事件！！！！！！");
    }
    return true;
}
