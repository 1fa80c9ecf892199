/*
 * Loads the player's heroes, finds, sorts and filters them, makes separate heroes for fights and
 * display, and turns heroes into owned ones. Init has to run first, since the searches and lists
 * work on the RoleList it fills. RoleList also holds heroes the player doesn't own yet, marked by
 * isOwn. Both forms of RoleActivation and, through them, RoleCompound gain a hero by way of
 * activate. Heroes made by the Create methods and getBossData start from FindRole and don't go
 * into RoleList here.
 */
#include "engine/base/random.h"
#include "game/battle/enemies/enemy_data.h"
#include "game/core/mdebug.h"
#include "game/core/save_datas.h"
#include "game/core/single_mono_once.h"
#include "game/heroes/fight_team.h"
#include "game/heroes/hero_ids.h"
#include "game/heroes/role_data_manager.h"
#include "game/heroes/role_save_data.h"
#include "game/heroes/skin_data_manager.h"
#include "game/items/items_manager.h"
#include "game/sdk/game_logs.h"
#include "game/tasks/achievement_data_manager.h"
#include "game/tasks/seven_day_data_manager.h"

template class SingleMono<RoleDataManager>;
DESCRIBE_TYPE(RoleDataManager)

void RoleDataManager::Init() {
    // The team has three places, so ChangePlace takes 0 to 2; at() throws for others.
    FightRoleList = Rows<HeroData>(3);
    // With -1 SortRoleList finds no newest hero and moves nobody forward for it.
    NewestRoleID = -1;
    SkinLevelList = SaveDatas::ReadSkinLevelList();
    RoleList = SaveDatas::ReadRoleList();
    SkinInfoLsit = SaveDatas::ReadSkinInfoList();
    SkinList = SaveDatas::ReadSkinList();
    // This may change a hero's Quality, which is one of the sorting keys, so it has to come before
    // SortRoleList.
    CorrectYingcheArchive();
    SortRoleList();
    MDebug::Log(SkinLevelList.size());
    FightTeam::lastPowerDic->clear();  // another save's heroes were seen with other powers
    for (auto& hero : RoleList) hero->SetLastPower();
    FightTeam::Instance()->ReadTeam();
}

// The forms of a hero who has some know best how far each has come.
void RoleDataManager::CorrectYingcheArchive() {
    Shared<HeroData> hero = FindRoleInRolelistForTies(HeroId::瑛澈), form = hero ? FindSkinInfo(hero->RoleID) : nullptr;
    if (!form) return;
    // Quality is set before the skill is added and the attributes are refreshed, the same order as
    // in raise and activate. If the hero or his form isn't found, nothing changes.
    hero->Quality = form->Quality;
    addSkill(*hero);
    refreshAttributes(*hero);
}

// ---- Finding

Shared<HeroData> RoleDataManager::FindRoleInRolelist(int id) const {
    // The id is first looked up as a row, and the list is then searched with that row. An id
    // without a row gives null.
    Shared<HeroData> row = FindRoleNotClone(id);
    return row ? FindRoleInRolelist(*row) : nullptr;
}
// Compares heroID() and not RoleID, so the id given must be the hero's own.
Shared<HeroData> RoleDataManager::FindRoleInRolelistForTies(int heroID) const {
    for (auto& hero : RoleList)
        if (hero->heroID() == heroID) return hero;
    return nullptr;
}
Shared<EnemyData> RoleDataManager::getEnemyData(int id) {
    return rowOf(DataManager::Instance()->Enemies, id, &EnemyData::RoleID);
}

// ---- Making heroes

Shared<HeroData> RoleDataManager::CreateRole(int id) {
    Shared<HeroData> hero = FindRole(id);
    if (hero) setInitialSkills(*hero);
    return hero;
}

// A quality no higher than the one he starts with changes nothing, as raise never lowers it.
Shared<HeroData> RoleDataManager::CreateRole(int id, int quality, int level) {
    Shared<HeroData> hero = CreateRole(id);
    if (hero) {
        hero->Level = level;
        raise(*hero, quality);
    }
    return hero;
}

// Goes up one quality at a time because addSkill has to run at each step: from 1 to 4 it runs at
// 2, 3 and 4. Setting the quality directly would skip those calls.
void RoleDataManager::raise(HeroData& hero, int quality) {
    while (hero.Quality < quality) {
        hero.Quality++;
        addSkill(hero);
    }
}

Shared<HeroData> RoleDataManager::CreateHelpRole(int id, int level) {
    Shared<HeroData> hero = FindRole(id);
    if (!hero) return hero;
    hero->Level = level;
    // All six slots are filled directly, without setInitialSkills and raise, so the helper's
    // Quality stays as FindRole gave it.
    for (int slot = 0; slot < 6; slot++) hero->OwnSkills[slot] = skillOfSlot(*hero, slot);
    return hero;
}

Shared<HeroData> RoleDataManager::getBossData(int id, int quality, int level) {
    if (quality < 1) {
        MDebug::LogError("品质太低了");
        return {};
    }
    Shared<HeroData> boss = FindRole(id);
    if (!boss) return boss;
    setInitialSkills(*boss);
    // Starting from 0 makes raise run addSkill for every quality from 1 up, whatever quality the
    // row has. That is also why a quality below 1 is refused above.
    boss->Quality = 0;
    raise(*boss, quality);
    boss->Level = level;
    // The cast assigns only the FightAttribute part of the boss, so the skills given above stay.
    static_cast<FightAttribute&>(*boss) = grown(*boss, level, quality);
    return boss;
}

Shared<HeroData> RoleDataManager::CreatRoleFromRoleSave(const RoleSaveData& saved) {
    // A level outside the range or a quality below 1 refuses the hero, while a quality above the
    // top is only lowered to it.
    if (saved.Level < 1 || saved.Level > HeroData::kTopLevel || saved.Quality < 1) {
        logError(
            fillIn("refused another player's hero {0}: level {1}, quality {2}", saved.ID, saved.Level, saved.Quality));
        return {};
    }
    int quality = std::min(saved.Quality, HeroData::kTopQuality);
    Shared<HeroData> hero = CreateRole(saved.useSkinId, quality, saved.Level);
    if (!hero) return hero;
    hero->SkinLevel = saved.SkinLevel;
    // The attributes are worked out before giveTo, so grown sees the hero without his saved gear,
    // gems and skills. giveTo comes last and replaces the skills that CreateRole gave him.
    static_cast<FightAttribute&>(*hero) = grown(*hero, saved.Level, quality);
    saved.giveTo(*hero);
    return hero;
}
// The try covers the whole body: an error in Parse or while the hero is made is logged and gives
// null instead of reaching the caller.
Shared<HeroData> RoleDataManager::CreatRoleFromRoleSave(const std::string& text) try {
    return CreatRoleFromRoleSave(RoleSaveData::Parse(text));
} catch (const std::exception& e) {
    logError(std::string("refused another player's hero: ") + e.what());
    return {};
}

Shared<HeroData> RoleDataManager::getNewRole() { return FindRole(Random::of(RoleList)->RoleID); }

// ---- Getting heroes

void RoleDataManager::activate(HeroData& hero, int level, int quality, bool send) {
    hero.isOwn = hero.IsNewRole = true;
    NewestRoleID = hero.RoleID;
    hero.Level = level;
    setInitialSkills(hero);
    raise(hero, quality);
    refreshAttributes(hero);
    MDebug::Log("add:" + textOf(SkinDataManager::getSkinFulllAttributeBonus(hero.RoleID)));
    keep(hero, send);
    AchievementDataManager::UpLoadGameData("role", textOf(hero.RoleID));
    SevenDayDataManager::CompleteHeroTask(hero.Quality, hero.Level, 1);
}

// Nothing happens if the player already owns the hero, even if `as` has a higher quality.
void RoleDataManager::RoleActivation(const HeroData& as, bool send) {
    Shared<HeroData> hero = FindRoleInRolelist(as);
    if (hero && !hero->isOwn) activate(*hero, as.Level, as.Quality, send);
}

void RoleDataManager::RoleActivation(int id, int level, int quality) {
    Shared<HeroData> hero = FindRoleInRolelist(id);
    if (!hero) return;
    // For an owned hero only the quality can rise, and `level` is ignored. If he has quality 3, a
    // 5 raises him by two steps and a 2 changes nothing.
    if (hero->isOwn) {
        if (hero->Quality >= quality) return;
        raise(*hero, quality);
        refreshAttributes(*hero);
        return keep(*hero);
    }
    activate(*hero, level, quality, true);
    LogManager::SendOutputGoods(OUTPUTTYPE::不发送, id, 1);
}

bool RoleDataManager::isReadyToCompose(const HeroData& hero) const {
    // The row may be missing, and then he can't be composed. Having exactly Need pieces is enough.
    auto row = getRoleQualityData(hero);
    return !hero.isOwn && row && getNumofDebris(hero) >= row->Need;
}
bool RoleDataManager::CanBeCompound(const HeroData& hero) const {
    Shared<HeroData> own = FindRoleInRolelist(hero);
    return own && isReadyToCompose(*own);
}

void RoleDataManager::RoleCompound(const HeroData& hero) {
    Shared<HeroData> own = FindRoleInRolelist(hero);
    if (!own || !isReadyToCompose(*own)) return;
    // The hero is activated only in the callback. It holds its own copy of the shared pointer, so
    // he stays alive until then. RoleActivation checks isOwn again, so a second call would do
    // nothing.
    ItemsManager::Instances()->UseItem(
        own->DebrisID, getRoleQualityData(*own)->Need, [=, this] { RoleActivation(*own, true); }, {},
        QPayReason::购买物品, own->RoleID, 1);
}

void RoleDataManager::SetHeroNew(HeroData& hero, bool mark) {
    hero.IsNewRole = mark;
    NewestRoleID = mark ? hero.RoleID : -1;
    // Only taking the mark away sorts the list; a hero newly marked moves forward at the next
    // sort.
    if (!mark) SortRoleList();
    SaveDatas::SaveRole(hero, true);
}

bool RoleDataManager::IsOwnRole(int id) const {
    Shared<HeroData> hero = FindRoleInRolelist(id);
    return hero && hero->isOwn;
}

// ---- Lists

void RoleDataManager::SortRoleList() {
    // Smaller tuples come first and false is less than true, hence the negations: new heroes, then
    // owned ones, then higher quality, higher level and lower id. An owned hero of quality 3 at
    // level 10 thus stands before one of quality 2 at level 40.
    std::ranges::sort(RoleList, {}, [](auto& hero) {
        return std::tuple(!hero->IsNewRole, !hero->isOwn, -hero->Quality, -hero->Level, hero->heroID());
    });
    // The rotation moves one hero to the front and the others back by one, keeping their order.
    auto toFront = [this](auto place) { std::rotate(RoleList.begin(), place, place + 1); };
    auto newest = std::ranges::find_if(RoleList, [&](auto& hero) { return hero->RoleID == NewestRoleID; });
    if (newest != RoleList.end()) toFront(newest);
    // Heroes ready to compose go ahead even of the newest one. Each goes to the very front, so two
    // of them, A before B, end up as B, A. Nothing behind the current place moves, so the loop can
    // go on.
    for (auto hero = RoleList.begin(); hero != RoleList.end(); ++hero)
        if (isReadyToCompose(**hero)) toFront(hero);
}

// For RoleIsOwn and RoleSkin `value` isn't used; a hero matches RoleSkin only with more than one
// skin. An attribute not named here matches nobody.
static bool fits(const HeroData& hero, AttributeEnum by, int value) {
    switch (by) {
        case AttributeEnum::RoleAttackType: return hero.AttackType == value;
        case AttributeEnum::RoleQuality: return hero.Quality == value;
        case AttributeEnum::RoleSpecies: return hero.Species == value;
        case AttributeEnum::RoleIsOwn: return hero.isOwn;
        case AttributeEnum::RoleSkin: return hero.skins.size() > 1;
        default: return false;
    }
}

Rows<HeroData> RoleDataManager::ScreenRole(AttributeEnum by, int value) const {
    Rows<HeroData> found = filtered(RoleList, [&](auto& hero) { return fits(*hero, by, value); });
    // The other filters keep the order of RoleList; this one puts owned heroes first, each group
    // by id.
    if (by == AttributeEnum::RoleSkin)
        std::ranges::sort(found, {}, [](auto& hero) { return std::pair(!hero->isOwn, hero->heroID()); });
    return found;
}
Rows<HeroData> RoleDataManager::ScreenShowRole(const Rows<HeroData>& list, AttributeEnum by, int value) {
    if (by != AttributeEnum::RoleAttackType && by != AttributeEnum::RoleIsOwn) return {};
    return filtered(list, [&](auto& hero) { return fits(*hero, by, value); });
}
Rows<HeroData> RoleDataManager::CanUseInWorldBoss(int fromLevel) const {
    return filtered(RoleList, [&](auto& hero) { return hero->isOwn && hero->Level >= fromLevel; });
}

Rows<HeroData> RoleDataManager::getShowRoleList() const {
    Rows<HeroData> all;
    // Goes from the highest id down and skips ids without a hero. Quality and level are set for
    // show, but isOwn comes from the player's real list.
    for (int id = HeroId::kLast; id >= HeroId::kFirst; id--) {
        Shared<HeroData> hero = FindRole(id);
        if (!hero) continue;
        hero->isOwn = IsOwnRole(id);
        hero->Quality = HeroData::kTopQuality;
        hero->Level = HeroData::kUsualTopLevel;
        all.push_back(hero);
    }
    return all;
}

std::vector<std::string> RoleDataManager::getHeadIconList() const {
    std::vector<std::string> icons;
    for (auto& skin : SkinList)
        if (HeroId::isSkin(skin->RoleID) ? skin->isOwn : IsOwnRole(skin->RoleID)) icons.push_back(skin->RoleIcon);
    return icons;
}

std::string RoleDataManager::GetLegendHeroInfo() const {
    auto legends = filtered(RoleList, [](auto& hero) { return contains(legendHeroId, hero->heroID()); });
    // One hero at level 25 and quality 3 reads "5003-25-3". Heroes not yet owned are included.
    auto textOfOne = [](auto& hero) { return fillIn("{0}-{1}-{2}", hero->heroID(), hero->Level, hero->Quality); };
    return join(mapped(legends, textOfOne), ",");
}

void RoleDataManager::ChangePlace(int m, int n) {
    std::swap(FightRoleList.at(m), FightRoleList.at(n));
    MDebug::Log("!!!!!!!!!!!!!!!!!!!!");
}
