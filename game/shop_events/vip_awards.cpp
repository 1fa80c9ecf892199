#include "game/shop_events/vip_awards.h"

#include "engine/base/settings_store.h"
#include "engine/base/text.h"
#include "game/core/data_manager.h"
#include "game/core/goods_kinds.h"
#include "game/core/player_prefs.h"
#include "game/core/reset_table.h"
#include "game/core/save_data_manager.h"
#include "game/core/save_entries.h"
#include "game/heroes/role_data_manager.h"
#include "game/items/goods_grants.h"
#include "game/shop_events/vip_tower_sys.h"

static const AtReset oldVipFlags("VipPrivilegeShow::ReadOldData", VipAwards::ReadOldData);

namespace {
constexpr size_t kVipLevels = VipTowerSys::MAX_VIP_LEVEL;
constexpr const char *kOldFree = "gotFreeAward", *kOldGift = "buyPrivilegeGift";

// "1_0_...,0_0_...": twelve flags each. They are read at each question, so that they are always those of the save that
// is played.
struct VipFlags {
    std::array<int, kVipLevels> gotFree{}, gotGift{};

    void save() const {
        SaveDataManager::SaveData(VipAwards::SAVE_VIP_DATA, join(gotFree, "_") + "," + join(gotGift, "_"));
    }
    static VipFlags read();
};

VipFlags adoptOldVipFlags() {
    VipFlags flags;
    for (size_t i = 0; i < kVipLevels; i++) {
        flags.gotFree[i] = MPlayerPrefs::GetString(kOldFree + textOf(i + 1)) == "GotIt";
        flags.gotGift[i] = MPlayerPrefs::GetString(kOldGift + textOf(i + 1)) == "GotIt";
    }
    flags.save();
    return flags;
}

VipFlags VipFlags::read() {
    const std::string text = SaveDataManager::GetGameArchiveDic(VipAwards::SAVE_VIP_DATA);
    if (text.empty()) return adoptOldVipFlags();
    VipFlags flags;
    auto parts = split(text, ",");
    parts.resize(std::max<size_t>(parts.size(), 2));
    bool isWhole = true;
    for (auto& [part, values] : {std::pair(parts[0], &flags.gotFree), std::pair(parts[1], &flags.gotGift)}) {
        auto numbers = split(part, "_");
        numbers.resize(kVipLevels);
        for (size_t i = 0; i < kVipLevels; i++) {
            auto value = readInt(numbers[i]);
            isWhole &= value.has_value();
            (*values)[i] = value.value_or(0);
        }
    }
    if (!isWhole) {
        keepDamaged(VipAwards::SAVE_VIP_DATA, text);
        flags.save();
    }
    return flags;
}

bool hasVipFlag(int vipLevel) { return vipLevel >= 1 && vipLevel <= int(kVipLevels); }
}

bool VipAwards::IsGotFreeAward(int vipLevel) { return hasVipFlag(vipLevel) && VipFlags::read().gotFree[vipLevel - 1]; }
bool VipAwards::IsBuyPrivilegeGift(int vipLevel) {
    return hasVipFlag(vipLevel) && VipFlags::read().gotGift[vipLevel - 1];
}
void VipAwards::SaveGotFreeAward(int vipLevel) {
    auto flags = VipFlags::read();
    flags.gotFree.at(size_t(vipLevel - 1)) = 1;
    flags.save();
}
void VipAwards::SaveBuyGift(int vipLevel) {
    auto flags = VipFlags::read();
    flags.gotGift.at(size_t(vipLevel - 1)) = 1;
    flags.save();
}

bool VipAwards::isWaiting(int vipLevel) {
    return hasVipFlag(vipLevel) && vipLevel <= VipTowerSys::VipLevel() && !IsGotFreeAward(vipLevel);
}
int VipAwards::firstWaiting() {
    const int reached = std::min(VipTowerSys::VipLevel(), int(kVipLevels));
    if (reached < 1) return 0;
    const auto flags = VipFlags::read();
    auto found = std::find(flags.gotFree.begin(), flags.gotFree.begin() + reached, 0);
    return found == flags.gotFree.begin() + reached ? 0 : int(found - flags.gotFree.begin()) + 1;
}

VipAwards::Given VipAwards::give(const std::vector<VipAward>& awards) {
    constexpr int kLevelOfHero = 15;
    SettingsStore::Group together(settings());
    Given given;
    auto heroes = RoleDataManager::Instance();
    for (auto& award : awards) {
        auto hero = kindOf(award.itemId) == GoodsKind::Hero ? heroes->FindRoleInRolelist(award.itemId) : nullptr;
        if (!hero) {
            GoodsGrants::AddAllData(award.itemId, award.itemCount, OUTPUTTYPE::vip特权);
            given.goods.emplace_back(award.itemId, award.itemCount, 1);
        } else if (hero->isOwn) {  // his fragments instead: those of whom the award brings, whatever he has become
            const Rows<HeroData> brought{heroes->CreateRole(award.itemId)};
            for (auto& one : GoodsGrants::GetGoodsInfoList(brought)) given.goods.push_back(one);
        } else {
            heroes->RoleActivation(award.itemId, kLevelOfHero, 1);
            if (!given.hero) given.hero = heroes->FindRoleInRolelist(award.itemId);
        }
    }
    return given;
}

// Asking for them moves them from the settings into the flags.
void VipAwards::ReadOldData() {
    for (size_t i = 1; i <= kVipLevels; i++)
        for (const char* key : {kOldFree, kOldGift}) (void)MPlayerPrefs::GetString(key + textOf(i));
}
