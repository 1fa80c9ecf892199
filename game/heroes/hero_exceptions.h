#pragma once
// Which heroes, skins and fragments other rules hold for. Whoever adds a hero or a skin looks through the lists in the
// source.
#include <array>
#include <vector>

struct HeroData;

class HeroExceptions {
public:
    static constexpr std::array RoleDebrisOfQuality{0, 10, 30, 70, 150, 310, 630};  // for a hero who is there already
    static const std::vector<int> CANNT_USE_DEBRIS_ROLE;  // no vouchers and no universal fragments for these heroes
    static constexpr auto &cannotUseUniversalDebris = CANNT_USE_DEBRIS_ROLE,
                          &canntUseZhiShengQuan = CANNT_USE_DEBRIS_ROLE, &canntSwap = CANNT_USE_DEBRIS_ROLE;
    static const std::vector<int> canntUseMonthCardAndHeroSelect;     // no fragments from month cards and selectors
    static const std::vector<int> CANNT_CREAT_DEBRIS;                 // never drawn at random
    static const std::vector<int> CannotGetExp;                       // heroes who gain none in stages
    static const std::vector<int> skinsForFragments;                  // they are paid with their own
    static const std::vector<int> skinsWithAttributes;                // of their own, in place of the hero's
    static std::vector<int> GetRoleSkinList(int roleId);              // the hero's own id first
    static int FindSkinPos(const HeroData& role, int curRoleSkinID);  // -1 if it isn't his
    static std::vector<int> GetSkinDiffentSkill(const std::vector<int>& roleSkillBox,
                                                const std::vector<int>& skinSkillBox);
    static int GetSkinMoney(const HeroData& skin);  // diamonds; -1: not for sale
    static bool IsSpecialSkin(int skinId);          // comes only from its own event
    static bool IsHaveSkinBouns(int roleId);
};
