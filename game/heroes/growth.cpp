#include "engine/base/settings_store.h"
#include "game/core/mdebug.h"
#include "game/core/save_datas.h"
#include "game/heroes/fight_team.h"
#include "game/heroes/hero_ids.h"
#include "game/heroes/role_data_manager.h"
#include "game/items/item_data.h"
#include "game/items/item_data_manager.h"
#include "game/items/items_manager.h"
#include "game/legends/epic_mission_manager.h"
#include "game/tasks/seven_day_data_manager.h"

static int leaving(int level) { return DataManager::Instance()->RoleLevelUpExp.at(level); }  // the experience it takes

// What ends each change: the roster's order and the save. Forms remember how far each has grown.
void RoleDataManager::keep(HeroData& hero, bool send) {
    SettingsStore::Group together(settings());
    SortRoleList();
    if (send) SaveDatas::SaveRole(hero, true);
    else SaveDatas::SaveRoleInCache(hero, true);
    Shared<HeroData> form = hero.hasForms() ? FindSkinInfo(hero.RoleID) : nullptr;
    if (!form) return;
    form->growLike(hero);
    SaveDatas::SaveSkinInfo();
}

// ---- Experience and levels

int RoleDataManager::getRoleLevelUpExp(const HeroData& hero) const {
    return hero.Level >= hero.MaxLevel() ? 0 : leaving(hero.Level);
}

int RoleDataManager::getNeedExp(const HeroData& hero) const {
    int need = -hero.RoleExp;
    for (int level = hero.Level, last = hero.MaxLevel(); level < last; level++) need += leaving(level);
    return need;
}

void RoleDataManager::AddExp(HeroData& hero, int exp, bool saveData) {
    if (hero.Level >= hero.MaxLevel()) hero.RoleExp = 0;
    else if (getNeedExp(hero) >= 1) {
        hero.RoleExp += exp;
        keep(hero, saveData);
    }
}

void RoleDataManager::LevelUp(HeroData& hero, bool saveData) {
    int last = hero.MaxLevel();
    if (hero.Level >= last || hero.RoleExp < leaving(hero.Level)) return;
    while (hero.Level < last && hero.RoleExp >= leaving(hero.Level)) hero.RoleExp -= leaving(hero.Level++);
    if (hero.Level >= last) hero.RoleExp = 0;
    refreshAttributes(hero);
    keep(hero, saveData);
    SevenDayDataManager::Instance()->CountHeroes();
}

std::array<int, 2> RoleDataManager::PreGetLevel(const HeroData& hero, int exp) const {
    int level = hero.Level, left = hero.RoleExp + exp;
    while (level < hero.MaxLevel() && left >= leaving(level)) left -= leaving(level++);
    return {level, left};
}

void RoleDataManager::AddLevelUp(HeroData& hero, int levels) { LevelUpTo(hero, hero.Level + levels); }

void RoleDataManager::LevelUpTo(HeroData& hero, int level) {
    hero.RoleExp = 0;
    hero.Level = std::max(hero.Level, std::min(level, hero.MaxLevel()));
    refreshAttributes(hero);
    keep(hero);
    SevenDayDataManager::Instance()->CountHeroes();
}

// ---- Quality

Shared<RoleQuality> RoleDataManager::getRoleQualityData(int quality) {
    return rowOf(DataManager::Instance()->RoleQualityDatas, std::min(quality, 6), &RoleQuality::Level);
}

static Shared<ItemData> held(const HeroData& hero) {
    return rowOf(ItemDataManager::Instance()->DebrisList, hero.DebrisID, &ItemData::ItemID);
}
Shared<ItemData> RoleDataManager::getDebrisOfRole(const HeroData& hero) const {
    Shared<ItemData> item = held(hero);
    return item ? item : cloneOf(DataManager::Instance()->Items[hero.DebrisID]);
}
int RoleDataManager::getNumofDebris(const HeroData& hero) const {
    Shared<ItemData> item = held(hero);
    return item ? item->Amount : 0;
}
std::array<int, 2> RoleDataManager::getQualityUpMat(const HeroData& hero) const {
    constexpr int kGoldPerQuality = 1000;
    return {getNumofDebris(hero), hero.Quality * kGoldPerQuality};
}
int RoleDataManager::getCommonDribesNumer(const HeroData& hero) {
    Shared<HeroData> fresh = FindRoleNotClone(hero.RoleID);
    return fresh ? getRoleQualityData(*fresh)->Sell : 0;
}
bool RoleDataManager::CanQualityUp(const HeroData& hero) const {
    return hero.Quality < HeroData::kTopQuality && getNumofDebris(hero) > getRoleQualityData(hero)->Need;
}
bool RoleDataManager::hasStarPrice(const HeroData& hero) const {
    return hero.Quality < HeroData::kTopQuality && getNumofDebris(hero) >= getRoleQualityData(hero.Quality + 1)->Need &&
           ItemsManager::Instances()->GetItems(AllItems::金币) >= getQualityUpGold(hero);
}

// One hero gets his first skin with a quality.
static void giveSkin(const HeroData& hero) {
    constexpr int kWithQuality = 5;
    if (hero.heroID() != HeroId::堪砚 || hero.Quality != kWithQuality) return;
    RoleDataManager::Instance()->FindSkin(hero.skins.at(1))->isOwn = true;
    SaveDatas::SaveSkinList();
}

void RoleDataManager::QualityUp(HeroData& hero) {
    SettingsStore::Group together(settings());
    bool isBetter = hero.Quality < HeroData::kTopQuality;
    raise(hero, std::min(hero.Quality + 1, HeroData::kTopQuality));
    refreshAttributes(hero);
    MDebug::Log("-hp-" + textOf(hero.HP));
    if (isBetter) giveSkin(hero);
    keep(hero);
    FightTeam::Instance()->ShowPower(FindRoleInRolelist(hero));
    tellMissions(EPIC_MISSION_TYPE::角色升星, hero.heroID());
    SevenDayDataManager::CompleteHeroTask(hero.Quality, hero.Level, 1);
}

// ---- Breaks

HeroBreakClass RoleDataManager::GetBreakData(int level) {
    auto& rows = *DataManager::Instance()->heroBreak;
    return level >= HeroData::kUsualTopLevel && level < HeroData::kTopLevel ? *rows.at(level - HeroData::kUsualTopLevel)
                                                                            : HeroBreakClass();
}
int RoleDataManager::GetBreakNeedExp(int level) { return GetBreakData(level).NeedExp; }
int RoleDataManager::GetBreakNeedDebris(const HeroData& hero) { return GetBreakData(hero.Level).Debris; }

bool RoleDataManager::HeroBreak(int id, int exp) {
    Shared<HeroData> hero = FindRoleInRolelist(id);
    if (!hero || hero->Level < HeroData::kUsualTopLevel || hero->Level >= HeroData::kTopLevel) return false;
    hero->breakExp += exp;
    bool isHigher = hero->breakExp >= GetBreakNeedExp(hero->Level);
    if (isHigher) {
        hero->breakExp = 0;  // what is too much is lost
        hero->Level++;
        refreshAttributes(*hero);
    }
    keep(*hero);
    return isHigher;
}

void RoleDataManager::TestBreak(HeroData& hero) {
    hero.Level = HeroData::kTopLevel;
    refreshAttributes(hero);
    keep(hero);
}

void RoleDataManager::TestToMaxLevel(HeroData& hero) {
    if (hero.Quality < HeroData::kTopQuality) {
        while (hero.Quality < HeroData::kTopQuality) {
            raise(hero, hero.Quality + 1);
            giveSkin(hero);
        }
    } else hero.Level = hero.Level < HeroData::kUsualTopLevel ? HeroData::kUsualTopLevel : HeroData::kTopLevel;
    refreshAttributes(hero);
    keep(hero);
}
