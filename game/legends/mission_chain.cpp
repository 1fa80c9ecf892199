/*
 * Carries a player through a chain of table missions. record() weighs a deed with worth() and adds
 * it to the count; once the total is reached, meet() marks the mission as met. claim() then gives
 * the reward, steps to the next mission and lets refresh() look whether that one is met already.
 * The state they share lies with the owner of the chain behind progress(), a reference that is
 * changed in place and then written by save(). current() looks the saved ID up with at(), so a
 * save that was read has to go through corrected() first.
 */
#include "game/legends/mission_chain.h"

#include "engine/base/lists.h"
#include "engine/base/settings_store.h"
#include "game/core/data_manager.h"
#include "game/core/goods_ids.h"
#include "game/heroes/complete_advance.h"
#include "game/heroes/role_data_manager.h"
#include "game/items/goods_grants.h"
#include "game/items/item_data_manager.h"
#include "game/legends/legend_data.h"

// The saved ID is a position in this list and not a number from the table, so a row put in or
// taken out ahead of it moves a player to another mission.
Rows<EpicMissionInfo> MissionChain::missions() const {
    return filtered(*DataManager::Instance()->emInfo,
                    [this](auto& mission) { return mission->Mission == kind.number; });
}

int MissionChain::GetTotalMissionCount(const EpicMissionInfo& mission) {
    switch (EPIC_MISSION_TYPE(mission.Type)) {
        case EPIC_MISSION_TYPE::通关: return mission.Count;
        case EPIC_MISSION_TYPE::消耗: return mission.ItemCount;
        case EPIC_MISSION_TYPE::装备升级: return mission.EquipmentLv;
        case EPIC_MISSION_TYPE::角色升星: return mission.RoleStar;
        case EPIC_MISSION_TYPE::收集源晶: return mission.RuneCount;
        case EPIC_MISSION_TYPE::收集卡牌: return mission.CardCount;
        case EPIC_MISSION_TYPE::收集变身器: return mission.KyvexCount;
        // The second time is looked at where the first is zero.
        case EPIC_MISSION_TYPE::使用光之石: return mission.GiftTime1 ? mission.GiftTime1 : mission.GiftTime2;
    }
    // A type outside the list asks for 0, and corrected() then holds the count at 0.
    return 0;
}

// claim() dereferences the hero when the reward is a promotion, so he has to be the player's by
// then; that is why owning him is asked here.
bool MissionChain::hasThanks() const {
    return RoleDataManager::Instance()->IsOwnRole(kind.hero) && progress().state == EpicMissionSaveData::Met;
}

// Needs a chain with at least one mission, as the place is held between 0 and last. The order
// matters: state, then place, then count, each resting on the one before.
EpicMissionSaveData MissionChain::corrected(EpicMissionSaveData read) const {
    const auto all = missions();
    const int last = int(all.size()) - 1;
    read.state = std::clamp(read.state, int(EpicMissionSaveData::InProgress), int(EpicMissionSaveData::Finished));
    // With mission 4 finished and seven in the table now, last is 6 and he goes on at 5, with a
    // fresh state and a count of 0.
    if (read.ID < last && read.state == EpicMissionSaveData::Finished) read = {read.ID + 1};  // more have come
    read.ID = std::clamp(read.ID, 0, last);
    // The limit depends on the mission, so the ID has to be in range by now.
    read.missonCount = std::clamp(read.missonCount, 0, GetTotalMissionCount(*all[size_t(read.ID)]));
    return read;
}

// ---- What counts --------------------------------------------------------------------------------------------------

static bool isWonThere(const EpicMissionInfo& mission, const MissionDeed& won) {
    // No stages, or a 0 in front, means that the mode decides; otherwise the stage has to be one
    // of the list.
    if (mission.MapID.empty() || !mission.MapID[0]) return won.condition == mission.ArerType;
    return contains(mission.MapID, won.stage);
}

static int starsOf(int heroId) {
    auto hero = RoleDataManager::Instance()->FindRoleInRolelist(heroId);
    return hero ? hero->Quality : 0;
}

// By how much a deed brings the mission forward
static int worth(const MissionChain::Kind& chain, const EpicMissionInfo& mission, const MissionDeed& deed) {
    // Deeds that fulfil a mission at one stroke are worth the whole total.
    const int all = MissionChain::GetTotalMissionCount(mission);
    switch (deed.type) {
        case EPIC_MISSION_TYPE::通关: return isWonThere(mission, deed);
        case EPIC_MISSION_TYPE::消耗: return deed.condition == mission.ItemId ? deed.amount : 0;
        case EPIC_MISSION_TYPE::装备升级: {
            const int above = deed.condition - mission.EquipmentLv;
            // If level 30 is asked, a piece at 30 counts in both kinds of chain, one at 35 only
            // without stopsAtLevel, and one at 28 in neither.
            return above == 0 || (above > 0 && !chain.stopsAtLevel) ? all : 0;
        }
        case EPIC_MISSION_TYPE::角色升星:
            // The stars come from the roster and not from the deed, so the new star has to be
            // there before the deed is recorded.
            return deed.condition == mission.RoleId && starsOf(mission.RoleId) >= mission.RoleStar ? all : 0;
        // A match becomes 1 here and in the next two cases; the amount of the deed plays no part.
        case EPIC_MISSION_TYPE::收集源晶: return deed.condition == mission.RuneColor;
        case EPIC_MISSION_TYPE::收集卡牌: return deed.condition == mission.CardStar;
        case EPIC_MISSION_TYPE::收集变身器: return deed.condition == mission.KyvexStar;
        case EPIC_MISSION_TYPE::使用光之石:
            return (deed.condition == int(AllItems::光之石) && mission.GiftTime1) ||
                           (deed.condition == int(AllItems::闪耀光之石) && mission.GiftTime2)
                       ? deed.amount
                       : 0;
    }
    return 0;
}

void MissionChain::record(const MissionDeed& deed) const {
    EpicMissionSaveData& done = progress();
    const auto mission = current();
    // A deed done while a reward waits is dropped, not kept for the next mission.
    if (done.state != EpicMissionSaveData::InProgress || int(deed.type) != mission->Type) return;
    const int more = worth(kind, *mission, deed);
    if (more <= 0) return;
    done.missonCount += more;
    const int asked = std::max(GetTotalMissionCount(*mission), mission->GiftTime2);
    // meet() saves by itself and sets the count to the total, so what goes beyond it isn't carried
    // over.
    if (done.missonCount >= asked) return meet();
    save();
}

// For a 消耗 mission this is the stock, while record() decides by missonCount. For stars, refresh()
// judges by this very number.
int MissionChain::counted() const {
    const auto mission = current();
    switch (EPIC_MISSION_TYPE(mission->Type)) {
        case EPIC_MISSION_TYPE::消耗: return ItemDataManager::Instance()->getItemAmount(mission->ItemId);
        case EPIC_MISSION_TYPE::角色升星: return starsOf(mission->RoleId);
        default: return progress().missonCount;
    }
}
void MissionChain::refresh() const {
    const auto mission = current();
    if (mission->Type == int(EPIC_MISSION_TYPE::角色升星) && counted() >= mission->RoleStar) meet();
}

void MissionChain::meet() const {
    // Without this a finished mission could become met again, and its reward be claimed twice.
    if (progress().state != EpicMissionSaveData::InProgress) return;
    progress().missonCount = GetTotalMissionCount(*current());
    progress().state = EpicMissionSaveData::Met;
    save();
}

// ---- What it brings -----------------------------------------------------------------------------------------------

std::optional<MissionChain::Promotion> MissionChain::promotionOf(const EpicMissionInfo& mission) const {
    static constexpr std::array kLevels{10, 20, 30, 35, 40, 50, 55, 60};  // then come the stars, from the second on
    // If promotions were 100, reward 103 would be step 3, level 35; reward 108 would be step 8,
    // star 0, and so two stars.
    const int step = mission.RewardItem - kind.promotions, star = step - int(kLevels.size());
    // Numbers below the first promotion, or past the top quality, are taken for ordinary goods.
    if (step < 0 || star + 2 > HeroData::kTopQuality) return {};
    return star < 0 ? Promotion{.level = kLevels.at(size_t(step))} : Promotion{.stars = star + 2};
}

std::vector<GoodsInfo> MissionChain::claim() const {
    EpicMissionSaveData& done = progress();
    if (done.state != EpicMissionSaveData::Met) return {};
    // Lives until the method returns, and so spans both the reward and the step to the next
    // mission.
    SettingsStore::Group together(settings());
    const auto mission = current();
    std::vector<GoodsInfo> goods;
    if (auto promotion = promotionOf(*mission)) {
        auto heroes = RoleDataManager::Instance();
        auto hero = heroes->FindRoleInRolelist(kind.hero);
        // The star branch goes one up from what he has now, whatever number the promotion names.
        if (promotion->level) heroes->LevelUpTo(*hero, promotion->level);
        else CompleteAdvanceManager::Raise(hero, hero->Quality + 1, kind.page);
    } else goods = GoodsGrants::AddAllData(mission->RewardItem, mission->RewardItemCount, kind.output);
    // Setting the ID alone also puts state and count back to their defaults. It comes after the
    // reward, since current() follows the ID.
    if (done.ID + 1 < int(missions().size())) done = {done.ID + 1};
    else done.state = EpicMissionSaveData::Finished;
    save();
    // The next mission may ask for stars he already has. After the last one this changes nothing,
    // as meet() wants a mission in progress.
    refresh();
    return goods;
}
