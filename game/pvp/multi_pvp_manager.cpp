/*
 * Keeps what heroes have left of life and turns from one fight to the next, in two tables that are
 * held in memory and stored as text. ClearData loads them and empties them when a new day has
 * begun. A hero without an entry is unhurt and has all his turns, so an empty table is a full
 * recovery. GetMultiHeros makes states for the pages out of both, and spendFight books turns and
 * stores them at once.
 */
#include "game/pvp/multi_pvp_manager.h"

#include "engine/base/lists.h"
#include "engine/base/settings_store.h"
#include "engine/base/text.h"
#include "game/battle/combatants/player.h"
#include "game/core/data_manager.h"
#include "game/core/player_prefs.h"
#include "game/core/single_mono_once.h"
#include "game/core/time_data_manager.h"
#include "game/heroes/role_data_manager.h"

Global<MultiPVPManager::HeroTable> MultiPVPManager::MutliPvPHp, MultiPVPManager::MutliPvPCout;
template class SingleMono<MultiPVPManager>;
DESCRIBE_TYPE(MultiPVPManager)

// ---- What heroes have left: "5003_812,5017_0" ----------------------------------------------------------------------

static MultiPVPManager::HeroTable readTable(const char* key, int most) {
    // Entries that don't consist of two numbers are left out, which makes those heroes fresh
    // again. Numbers are held between 0 and the limit: with a limit of 5, "5003_9" is read as 5.
    MultiPVPManager::HeroTable table;
    for (auto& entry : splitNonEmpty(MPlayerPrefs::GetString(key), ","))
        if (auto parts = split(entry, "_"); parts.size() == 2)
            if (auto hero = readInt(parts[0]), left = readInt(parts[1]); hero && left)
                table[*hero] = std::clamp(*left, 0, most);
    return table;
}
static void saveTable(const char* key, const MultiPVPManager::HeroTable& table) {
    MPlayerPrefs::SetString(
        key, join(mapped(table, [](auto& entry) { return textOf(entry.first) + "_" + textOf(entry.second); }), ","));
}

MultiPVPManager::HeroTable MultiPVPManager::GetRoleHP() { return readTable(SAVE_ROLE_HP, INT_MAX); }
MultiPVPManager::HeroTable MultiPVPManager::GetRoleCount() {
    return readTable(SAVE_ROLE_COUNT, MultiHeroData::kFightsADay);
}
void MultiPVPManager::SaveRoleHP() { saveTable(SAVE_ROLE_HP, *MutliPvPHp); }
void MultiPVPManager::SaveRoleCount() { saveTable(SAVE_ROLE_COUNT, *MutliPvPCout); }
void MultiPVPManager::SaveRoleRelive(int value) { MPlayerPrefs::SetInt(SAVE_ROLE_RELIVE, value); }
int MultiPVPManager::GetRoleRelive() { return MPlayerPrefs::GetInt(SAVE_ROLE_RELIVE); }

static bool isSameWeekend(DateTime last, DateTime now) {
    // Day 6 is Saturday, so this holds only on the Sunday right after it. A Saturday eight days
    // ago fails the second test, and the tables are set back.
    return last.dayOfWeek() == 6 && (now.midnight() - last.midnight()).days() == 1;
}

void MultiPVPManager::ClearData() {
    const DateTime now = TimeDataManager::NowTime();
    // A day that is missing or can't be read is taken as now.
    const DateTime last = DateTime::parse(MPlayerPrefs::GetString(SAVE_DAY)).value_or(now);
    SettingsStore::Group together(settings());
    // Both are loaded in any case, since on the same day or weekend they go on as they were
    // stored.
    MutliPvPHp = GetRoleHP();
    MutliPvPCout = GetRoleCount();
    if (TimeDataManager::isNewDay(last) && !isSameWeekend(last, now)) {
        MutliPvPHp->clear();
        MutliPvPCout->clear();
        SaveRoleHP();
        SaveRoleCount();
        SaveRoleRelive(0);
    }
    // Without isServerTime the stored day stays as it is, and the next call compares with it
    // again.
    if (TimeDataManager::isServerTime) MPlayerPrefs::SetString(SAVE_DAY, now.dayText());
}

// ---- Who can go ----------------------------------------------------------------------------------------------------

Rows<HeroData> MultiPVPManager::CheckCanUseHeros() {
    return filtered(RoleDataManager::Instance()->RoleList,
                    [](auto& hero) { return hero->isOwn && hero->Level >= kFromLevel; });
}

float MultiPVPManager::fullLife(const HeroData& hero) {
    return RoleInfo::kArenaLife * DataManager::getFightAttribute(hero, false, true).HP *
           RoleBase::lifeWith(Player::passivesOf(hero));
}

float MultiPVPManager::lifeLeft(const HeroData& hero) {
    // Life is stored as a number, not as a part: 812 of 1624 gives 0.5, and if the hero's full
    // life grows, the same 812 is a smaller part. Should full life shrink below it, the part stays
    // at 1.
    auto life = MutliPvPHp->find(hero.heroID());
    return life == MutliPvPHp->end() ? 1 : clamp01(float(life->second) / fullLife(hero));
}

// Who was in a fight that never came to its end has lost a turn, but no life.
std::vector<MultiHeroData> MultiPVPManager::GetMultiHeros(const Rows<HeroData>& canUse) {
    // Replaces what is in memory, so a change that hasn't been saved is lost here.
    MutliPvPHp = GetRoleHP();
    MutliPvPCout = GetRoleCount();
    return mapped(canUse, [](auto& hero) {
        const int id = hero->heroID();
        auto life = MutliPvPHp->find(id), fights = MutliPvPCout->find(id);
        return MultiHeroData(id, life == MutliPvPHp->end() ? fullLife(*hero) : float(life->second),
                             fights == MutliPvPCout->end() ? MultiHeroData::kFightsADay : fights->second);
    });
}

void MultiPVPManager::spendFight(const Rows<HeroData>& team, int fights) {
    // A hero without an entry starts from 5, so his first fight leaves 4; one who has an entry
    // goes on from there. Negative fights give turns back. No limit is kept here: numbers below 0
    // or above 5 are cut when the table is read again.
    for (auto& hero : team)
        MutliPvPCout->try_emplace(hero->heroID(), MultiHeroData::kFightsADay).first->second -= fights;
    SaveRoleCount();
}

// ---- The team ------------------------------------------------------------------------------------------------------

std::vector<int> MultiPVPManager::GetPlayRoleList() {
    // What can't be read becomes -1, an empty place, so the heroes behind it keep theirs.
    return mapped(splitNonEmpty(MPlayerPrefs::GetString(SAVE_PLAY_ROLE_LIST), "_"),
                  [](auto& id) { return readInt(id, -1); });
}
void MultiPVPManager::SavePlayRoleList(const std::vector<int>& heroes) {
    MPlayerPrefs::SetString(SAVE_PLAY_ROLE_LIST, join(heroes, "_"));
}
