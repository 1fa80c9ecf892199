#include "game/heroes/hero_exceptions.h"

#include "engine/base/lists.h"
#include "game/core/data_manager.h"
#include "game/core/fragment_sources.h"
#include "game/heroes/hero_break.h"
#include "game/heroes/hero_data.h"
#include "game/heroes/heros_panel_manager.h"
#include "game/heroes/role_data_manager.h"

static std::vector<int> ids(std::initializer_list<std::array<int, 2>> spans) {
    std::vector<int> all;
    for (auto [first, last] : spans)
        for (int id = first; id <= std::max(first, last); id++) all.push_back(id);
    return all;
}

const std::vector<int> HeroExceptions::CANNT_USE_DEBRIS_ROLE =
    ids({{5006}, {5014}, {5018}, {5025, 5026}, {5029, 5036}, {5038, 5046}, {5048}, {5050, 5053}, {5056, 5060}});
const std::vector<int> HeroExceptions::canntUseMonthCardAndHeroSelect = ids(FragmentSource::kNotOnMonthCard);
const std::vector<int> HeroExceptions::CANNT_CREAT_DEBRIS =
    ids({{2006}, {2014}, {2018}, {2025}, {2035, 2041}, {2044, 2046}, {2055}, {2194}, {2067, 2071}});
const std::vector<int> HeroExceptions::CannotGetExp = ids({{5036}, {5038, 5043}, {5050}});
const std::vector<int> HerosPanelManager::specailRoleId = FragmentSource::kTravellers;
const std::vector<int> HeroBreakManager::breakUseUniversalDebris{5025, 5036, 5040, 5038, 5039,
                                                                 5041, 5042, 5043, 5050, 5060};
const std::vector<int> RoleDataManager::legendHeroId{5006, 5014, 5018, 5019, 5025, 5026, 5029, 5036, 5040};

const std::vector<int> HeroExceptions::skinsForFragments = ids({{5132}, {5141}, {5150, 5156}});
const std::vector<int> HeroExceptions::skinsWithAttributes = ids({{5132}, {5136, 5140}});

static const std::vector<int> noSkinBouns = ids({{5025}, {5127, 5131}, {5029}, {5134}});
static const std::vector<int> notSellSkin = ids({{5025}, {5127, 5131}, {5136, 5137}, {5150, 5156}});
static const std::vector<int> specialSkin = ids({{5132}, {5134}, {5136, 5137}, {5141}, {5150, 5156}});

std::vector<int> HeroExceptions::GetRoleSkinList(int roleId) {
    auto row = DataManager::Roles[roleId];
    return row ? row->skins : std::vector<int>();
}
int HeroExceptions::FindSkinPos(const HeroData& role, int curRoleSkinID) { return indexOf(role.skins, curRoleSkinID); }
std::vector<int> HeroExceptions::GetSkinDiffentSkill(const std::vector<int>& roleSkillBox,
                                                     const std::vector<int>& skinSkillBox) {
    std::vector<int> changed;
    for (size_t i = 0; i < std::min(roleSkillBox.size(), skinSkillBox.size()); i++)
        if (roleSkillBox[i] != skinSkillBox[i]) changed.push_back(skinSkillBox[i]);
    return changed;
}
int HeroExceptions::GetSkinMoney(const HeroData& skin) {
    if (contains(notSellSkin, skin.RoleID) || IsSpecialSkin(skin.RoleID)) return -1;
    if (skin.skins.size() < 2) return 0;
    return skin.SkinRarity == 2 ? 500 : skin.SkinRarity == 3 ? 750 : 1000;
}
bool HeroExceptions::IsSpecialSkin(int skinId) { return contains(specialSkin, skinId); }
bool HeroExceptions::IsHaveSkinBouns(int roleId) { return !contains(noSkinBouns, roleId); }
