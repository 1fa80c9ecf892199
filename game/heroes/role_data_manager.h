#pragma once
// The player's heroes, and the rules by which they grow. The roster has one record for each hero of the table, owned or
// not. The team, screens and fights hold these very records: change them only by the operations here, which also keep
// the roster in order and save what changed.
//     auto heroes = RoleDataManager::Instance();
//     auto hero = heroes->FindRoleInRolelist(5003);  // the id of any of his skins would do
//     heroes->AddExp(*hero, 200, true);
//     heroes->LevelUp(*hero, true);
// Nothing here asks a price: whoever calls has been paid.
#include "game/core/data_manager.h"
#include "game/heroes/growth_data.h"
#include "game/heroes/hero_data.h"

struct ItemData;
struct RoleSaveData;

ENUM(AttributeEnum, RoleAttackType, RoleQuality, RoleSpecies, RoleIsOwn, RoleSkin, EquipmentQuality, EquipmentPart)

class RoleDataManager : public SavedManager<RoleDataManager> {
public:
    Rows<HeroData> RoleList;          // the roster; empty until the tables are there
    Rows<HeroData> FightRoleList{3};  // goes into the next fight; none is an empty place
    int NewestRoleID = -1;            // the hero marked as new last
    static const std::vector<int> legendHeroId;

    void Init() override;

    // ---- Finding (roster.cpp). None if there is no such hero.
    Shared<HeroData> FindRoleInRolelist(int id) const;
    Shared<HeroData> FindRoleInRolelist(const HeroData& hero) const { return FindRoleInRolelistForTies(hero.heroID()); }
    Shared<HeroData> FindRoleInRolelistForTies(int heroID) const;                              // the hero's own id only
    static Shared<HeroData> FindRoleNotClone(int id) { return DataManager::Roles.get()[id]; }  // the row that all share
    static Shared<HeroData> FindRole(int id) { return cloneOf(FindRoleNotClone(id)); }
    static Shared<EnemyData> getEnemyData(int id);

    // ---- Making heroes that aren't the player's
    Shared<HeroData> CreateRole(int id);
    Shared<HeroData> CreateRole(int id, int quality, int level);
    Shared<HeroData> CreateHelpRole(int id, int level);                 // with all six skills
    Shared<HeroData> getBossData(int id, int quality, int level);       // one who fights on the enemies' side
    Shared<HeroData> getNewRole();                                      // any
    Shared<HeroData> CreatRoleFromRoleSave(const RoleSaveData& saved);  // another player's
    Shared<HeroData> CreatRoleFromRoleSave(const std::string& text);    // none if it can't be read

    // ---- Getting heroes
    void RoleActivation(const HeroData& as, bool send);  // at that one's level and quality
    void RoleActivation(int id, int level, int quality);
    bool CanBeCompound(const HeroData& hero) const;
    void RoleCompound(const HeroData& hero);  // from fragments, which it pays
    void SetHeroNew(HeroData& hero, bool mark);
    bool IsOwnRole(int id) const;
    bool CheckRoleOwnOrNot(const HeroData& hero) const { return IsOwnRole(hero.heroID()); }

    // ---- Lists
    void SortRoleList();  // new ones first, then owned ones, by quality and level; before all others those to compose
    Rows<HeroData> ScreenRole(AttributeEnum by, int value = 0) const;
    static Rows<HeroData> ScreenShowRole(const Rows<HeroData>& list, AttributeEnum by, int value = 0);
    Rows<HeroData> getShowRoleList() const;  // copies of all heroes, at their best
    Rows<HeroData> CanUseInWorldBoss(int fromLevel) const;
    std::vector<std::string> getHeadIconList() const;  // which the player can choose for himself
    std::string GetLegendHeroInfo() const;             // "5006-12-3,5040-1-1": id, level, quality
    void ChangePlace(int m, int n);                    // in the team

    // ---- Growth (growth.cpp). Experience first, then the levels that it buys.
    void AddExp(HeroData& hero, int exp, bool saveData);
    void LevelUp(HeroData& hero, bool saveData);
    std::array<int, 2> PreGetLevel(const HeroData& hero, int exp) const;  // level and experience that would come of it
    int getNeedExp(const HeroData& hero) const;                           // to the last level that his quality allows
    int getRoleLevelUpExp(const HeroData& hero) const;                    // to the next level; 0 at the last
    void AddLevelUp(HeroData& hero, int levels);
    void LevelUpTo(HeroData& hero, int level);

    static constexpr std::array QualityUpGold{20000, 40000, 100000, 200000, 400000};  // from quality 1 and on
    int getQualityUpGold(const HeroData& hero) const { return QualityUpGold.at(hero.Quality - 1); }
    std::array<int, 2> getQualityUpMat(const HeroData& hero) const;  // fragments held, and a thousand a quality
    Shared<ItemData> getDebrisOfRole(const HeroData& hero) const;    // his fragments, be it an entry without any
    int getNumofDebris(const HeroData& hero) const;
    int getCommonDribesNumer(const HeroData& hero);
    bool CanQualityUp(const HeroData& hero) const;
    bool hasStarPrice(const HeroData& hero) const;  // the fragments and the gold for one more
    void QualityUp(HeroData& hero);
    static Shared<RoleQuality> getRoleQualityData(int quality);
    static Shared<RoleQuality> getRoleQualityData(const HeroData& hero) { return getRoleQualityData(hero.Quality); }

    // Beyond level 60, up to 80
    static int GetBreakNeedExp(int level);
    static int GetBreakNeedDebris(const HeroData& hero);
    static HeroBreakClass GetBreakData(int level);  // zeros where there is no break
    bool HeroBreak(int id, int exp);                // whether he gained a level
    void TestBreak(HeroData& hero);
    void TestToMaxLevel(HeroData& hero);  // first to the last quality, then to level 60, then to 80

    // ---- Attributes (fight_attributes.cpp, with those that gear and the rest give)
    static FightAttribute getRoleAttribute(const HeroData& hero, int level, int quality);  // of the hero alone
    static FightAttribute grown(const HeroData& row, int level, int quality);  // the same for a row or an enemy
    static void refreshAttributes(HeroData& hero);  // those that his record shows, when level, quality or skin changed

    // ---- Skills (skills.cpp). Of the ten slots, 0 to 5 fill up with quality; 3 is the passive one.
    void setInitialSkills(HeroData& hero);
    void addSkill(HeroData& hero);                                   // the one that his quality brings
    Rows<SkillData> getInitiativeSkill(const HeroData& hero) const;  // in the order of the fight's buttons
    Shared<SkillData> getPassivitySkill(const HeroData& hero) const;
    static Shared<SkillData> getKyvexSkill(const HeroData& hero) { return hero.OwnSkills[7]; }  // his device's
    static const std::array<Shared<SkillData>, 10>& getOwnSkills(const HeroData& hero) { return hero.OwnSkills; }
    Rows<SkillData> getRoleSkills(const HeroData& hero) const;  // all six as the table has them, learnt or not
    Shared<SkillData> getRoleSkill(const HeroData& hero, int index) const;
    int getOpenSkillNum(const HeroData& hero) const;
    int getSkillPosition(const HeroData& hero, int id) const;       // its button; -1 if it has none
    std::vector<int> GetBaseAddSkills(const HeroData& hero) const;  // with which he helps others, by his level
    static int getOpenRuneHole(const HeroData& hero);

    // ---- Skins (skins.cpp). `id` is a place in the hero's skins, `skinId` the id of the skin itself.
    Rows<HeroData> SkinList;       // whether each is owned; a hero's first look is one too
    Rows<HeroData> SkinLevelList;  // SkinLevel of each
    Rows<HeroData> SkinInfoLsit;   // how far each form of a hero who has some has grown
    Shared<HeroData> FindSkin(int id);
    Shared<HeroData> FindLevelSkin(int id);
    Shared<HeroData> FindSkinInfo(int id);
    Shared<HeroData> BuySkin(int skinId);  // none if it was owned already
    Shared<HeroData> BuySkin(const HeroData& role, int id);
    Shared<HeroData> PreviewSkin(const HeroData& role, int id);  // the hero as he would look, and be, in it
    void ChangeSkin(const HeroData& role, int id);               // his record in the roster stays the same one
    void UpgradeSkin(int skinId, int toLevel = -1);              // -1: one level
    void SkinQualityUp(HeroData& role, int skinid);              // of a form
    std::vector<int> GetNoBuySkinList(const HeroData& role);     // which the player lacks, and could get
    int CalculatePowerWithSkinLevel(int skinID, int skinLevel) const;

    DESCRIBED

private:
    void CorrectYingcheArchive();
    static Shared<SkillData> skillOfSlot(const HeroData& hero, int slot);
    static void learn(HeroData& hero, int quality);
    void changeAttribute(HeroData& SkinData, const HeroData& role);  // the skin takes over what the hero is and has
    void addSkinSkill(HeroData& role, int skinid);
    Shared<HeroData> formOf(const HeroData& role, int id);
    void keep(HeroData& hero, bool send = true);
    void raise(HeroData& hero, int quality);  // with the skills of each step
    void activate(HeroData& hero, int level, int quality, bool send);
    bool isReadyToCompose(const HeroData& hero) const;
};
