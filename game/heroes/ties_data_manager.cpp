#include "game/heroes/ties_data_manager.h"

#include "engine/base/text.h"
#include "game/core/save_datas.h"
#include "game/heroes/role_data_manager.h"
#include "game/items/lookups.h"

Shared<TiesInfo> TiesDataManager::GetTiesInfo(int roleId) { return DataManager::Instance()->tiesInfo[roleId]; }

Shared<TiesCondition> TiesDataManager::GetTiesConditionByLevel(int part, int level) {
    for (auto& row : DataManager::Instance()->tiesCondition)
        if (row->Part == part + 1 && row->Level == level) return row;
    return {};
}
Shared<TiesPlues> TiesDataManager::GetTiesPluesByLevel(int part, int level) {
    for (auto& row : DataManager::Instance()->tiesPlues)
        if (row->Id == part + 1 && row->Level == level) return row;
    return {};
}

std::array<Shared<TiesCondition>, 3> TiesDataManager::GetTiesCondition(const HeroData& hero) {
    auto of = [&](int part) { return GetTiesConditionByLevel(part, std::min(hero.tiesLevel[part], kLastLevel - 1)); };
    return {of(0), of(1), of(2)};
}
std::array<Shared<TiesPlues>, 3> TiesDataManager::GetTiesPlues(const HeroData& hero) {
    auto of = [&](int part) { return GetTiesPluesByLevel(part, hero.tiesLevel[part]); };
    return {of(0), of(1), of(2)};
}

int TiesDataManager::opened(const HeroData& hero) {
    return int(std::ranges::count_if(hero.tiesLevel, [](int level) { return level != 0; }));
}

static int friendOf(const HeroData& hero, int part) {
    return TiesDataManager::GetTiesInfo(hero.heroID())->TiesID.at(size_t(part));
}
bool TiesDataManager::isFriendReady(const HeroData& hero, int part) {
    auto friendly = RoleDataManager::Instance()->FindRoleInRolelistForTies(friendOf(hero, part));
    return friendly && friendly->Quality >= GetTiesCondition(hero)[size_t(part)]->Condition;
}
std::string TiesDataManager::conditionOf(const HeroData& hero, int part) {
    const int stars = GetTiesCondition(hero)[size_t(part)]->Condition;
    return fillIn("拥有{0}星{1}", stars, Lookups::GetItmeName(friendOf(hero, part)));
}

void TiesDataManager::OpenHeroTies(HeroData& hero, int part) {
    hero.tiesLevel.at(part) = 1;
    SaveDatas::SaveRole(hero, true);
}
void TiesDataManager::UpgradeHeroTies(HeroData& hero, int part) {
    if (hero.tiesLevel.at(part) >= kLastLevel) return;
    hero.tiesLevel[part]++;
    SaveDatas::SaveRole(hero, true);
}

// The tied heroes count without their own ties, so that two friends don't lift each other up for ever.
FightAttribute TiesDataManager::inherited(const HeroData& hero,
                                          const std::function<std::optional<FightAttribute>(int hero)>& strengthOf) {
    static constexpr std::pair<float FightAttribute::*, float FightAttribute::*> kInherited[]{
        {&FightAttribute::HP, &FightAttribute::Dodge},
        {&FightAttribute::MagicDefense, &FightAttribute::PhysicsDefense},
        {&FightAttribute::CritChance, &FightAttribute::Attack}};
    FightAttribute bonus;
    Shared<TiesInfo> info = GetTiesInfo(hero.heroID());
    if (!info) return bonus;
    auto shares = GetTiesPlues(hero);
    for (int part = 0; part < std::min(opened(hero), int(info->TiesID.size())); part++) {
        auto of = shares[part] ? strengthOf(info->TiesID[part]) : std::nullopt;
        if (!of) continue;
        auto [first, second] = kInherited[part];
        bonus.*first = (*of).*first * float(shares[part]->Plues1) / 100;
        bonus.*second = (*of).*second * float(shares[part]->Plues2) / 100;
    }
    return bonus;
}

FightAttribute TiesDataManager::GetFightAttribute(const HeroData& hero) {
    auto heroes = RoleDataManager::Instance();
    Shared<HeroData> own = heroes->FindRoleInRolelist(hero);
    if (!own) return {};
    return inherited(*own, [&](int friendly) -> std::optional<FightAttribute> {
        auto friendlyHero = heroes->FindRoleInRolelistForTies(friendly);
        if (!friendlyHero) return {};
        return DataManager::getFightAttribute(*friendlyHero, false, false);
    });
}
