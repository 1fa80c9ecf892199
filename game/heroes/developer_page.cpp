// The developers' page on heroes: raises them and shows where their numbers come from. Type their ids; nothing typed
// means the fight team.
#include "game/core/developer_page.h"

#include "engine/base/text.h"
#include "game/core/panel_name.h"
#include "game/heroes/complete_advance.h"
#include "game/heroes/fight_team.h"
#include "game/heroes/hero_exceptions.h"
#include "game/heroes/role_data_manager.h"
#include "game/heroes/skill_data_manager.h"
#include "game/heroes/skin_data_manager.h"
#include "game/heroes/ties_upgrade_window.h"
#include "game/ui/ui_manager.h"

namespace {
// Gives no heroes until the data is loaded. With nothing typed it takes the team and skips empty
// places; otherwise it looks up each id between spaces. An unreadable id becomes 0, and ids that
// find no hero are left out. The second loop needs no condition, since an empty text has no parts.
Rows<HeroData> chosen(const std::string& typed) {
    Rows<HeroData> heroes;
    if (!DataManager::LoadOver) return heroes;
    for (auto& hero : FightTeam::Instance()->ToPlayRole)
        if (typed.empty() && hero) heroes.push_back(hero);
    for (auto& id : splitNonEmpty(typed, " "))
        if (auto hero = RoleDataManager::Instance()->FindRoleInRolelist(readInt(id, 0))) heroes.push_back(hero);
    return heroes;
}

// Prints three sets side by side: all is the value in a fight, own comes from level and quality
// alone, given from gear, cards and ties. The names must stand in the same order as
// kFightAttributes, because one index serves both.
std::string numbers(HeroData& hero) {
    static constexpr const char* kNames[]{
        "HP",       "Attack",        "PhysicsDefense", "MagicDefense", "Speed",
        "Dodge",    "IgnoreDefense", "CritChance",     "CritDamage",   "AbnormalCondition",
        "ColdDown", "AntiMd",        "AntiCri",        "AntiIgoD",     "AntiCriDmg",
        "HitRate",  "AntiPd"};
    // The first number can differ from the sum in brackets, because the skin multiplies the four
    // main values: own 100, given 20 and a skin bonus of 0.1 show 130 (100 + 20). ColdDown differs
    // as well, since only the fight value is divided by 30.
    FightAttribute all = DataManager::getFightAttribute(hero, false, true);
    FightAttribute own = RoleDataManager::getRoleAttribute(hero, hero.Level, hero.Quality);
    FightAttribute given = DataManager::getExternalAttribute(hero, true);
    std::string text =
        fillIn("{0} {1}  {2}  level {3} of {4}, quality {5}, experience {6}, breaks {7}  power {8}, {9} seen\n",
               hero.RoleID, hero.RoleName, hero.isOwn ? "owned" : "not owned", hero.Level, hero.lastLevel(),
               hero.Quality, hero.RoleExp, hero.breakExp, hero.CalculatePower(), hero.lastPower());
    // The bonus is a fraction, so 0.05 is printed as +5%.
    text += fillIn("skin {0} {1}, level {2}, +{3}%  ties {4}\n", hero.RoleID, hero.BackIcon,
                   SkinDataManager::getSkinLevel(hero.RoleID),
                   SkinDataManager::getSkinFulllAttributeBonus(hero.RoleID) * 100, join(hero.tiesLevel, " "));
    // Counts only the values that are printed, not those skipped for being zero, so that a line
    // breaks after every third one shown.
    int shown = 0;
    for (size_t i = 0; i < kFightAttributes.size(); i++) {
        auto value = kFightAttributes[i];
        if (!(all.*value)) continue;
        text += fillIn("{0} {1} ({2} + {3}){4}", kNames[i], roundTo(all.*value, 1), roundTo(own.*value, 1),
                       roundTo(given.*value, 1), ++shown % 3 ? "    " : "\n");
    }
    return text + "\n";
}

std::string text(const std::string& typed) {
    std::string text =
        "Type ids, or nothing for the team. Numbers: in a fight (the hero's own + from gear, cards and ties)\n";
    if (typed.empty() && DataManager::LoadOver)
        text += fillIn("Team: power {0}\n", FightTeam::Instance()->GetTotalPower());
    for (auto& hero : chosen(typed)) text += numbers(*hero);
    return text;
}

// Turns a change to one hero into a button's action. The heroes are chosen when the button is
// pressed, from what is typed at that moment. It takes a plain function pointer, so the lambdas
// given to it must capture nothing.
std::function<void(const std::string&)> forEach(void (*change)(RoleDataManager&, HeroData&)) {
    return [change](const std::string& typed) {
        for (auto& hero : chosen(typed)) change(*RoleDataManager::Instance().get(), *hero);
    };
}
// Fills the places from 0 upwards with the first three heroes chosen. With fewer, the remaining
// places keep whom they had. The false keeps the power window from opening.
void intoTeam(const std::string& typed) {
    int place = 0;
    for (auto& hero : chosen(typed))
        if (place < 3) FightTeam::Instance()->ChangeToPlayList(place++, hero, false);
}

// Goes round the skins: from the last of three, (2 + 1) % 3 leads back to 0. The hero needs at
// least one skin for this. His place is found before the change, while the team still holds the
// record from before; afterwards the record is looked up anew and put into that place, which also
// saves the id it now has. ChangeToPlayList turns away a place of -1 with a logged error.
void wearNextSkin(RoleDataManager& heroes, HeroData& hero) {
    auto team = FightTeam::Instance();
    int next = (HeroExceptions::FindSkinPos(hero, hero.RoleID) + 1) % int(hero.skins.size());
    int place = indexOf(team->ToPlayRole, heroes.FindRoleInRolelist(hero));
    heroes.BuySkin(hero, next);
    heroes.ChangeSkin(hero, next);
    team->ChangeToPlayList(place, heroes.FindRoleInRolelist(hero), false);  // -1: he isn't in the team
}

// The part that is the least deep, as long as there is one.
void deepenTies(RoleDataManager& heroes, HeroData& hero) {
    // Takes the first of the lowest levels: 2, 1, 1 gives part 1.
    int part = int(std::ranges::min_element(hero.tiesLevel) - hero.tiesLevel.begin());
    // A part at level 0 has to be opened before the window can deepen it.
    if (!hero.tiesLevel[part]) TiesDataManager::OpenHeroTies(hero, part);
    UIManagerBase::Instances()->OpenPanel<TiesUpgrade_Window>(heroes.FindRoleInRolelist(hero), part, Action<>());
}

// Each skill he owns is raised six times, one level per call.
void improveSkills(RoleDataManager&, HeroData& hero) {
    for (auto& skill : hero.OwnSkills)
        for (int level = 0; level < 6; level++) SkillDataManager::SkillLevelUp(hero, skill);
}
// Does nothing for a hero at the top quality. Raise has to come before OpenPanel, because the page
// reads the hero and his former stars from static fields as soon as it is shown. The developers'
// own object is hidden first so that it doesn't cover the celebration.
void celebrateStar(RoleDataManager& heroes, HeroData& hero) {
    if (hero.Quality >= HeroData::kTopQuality) return;
    Object::find("Developer")->hide();
    CompleteAdvanceManager::Raise(heroes.FindRoleInRolelist(hero), hero.Quality + 1);
    UIManagerBase::Instances()->OpenPanel(PanelName::CompleteAdvance);
}

const DeveloperPage page("Heroes", text,
                         {{"Get", forEach([](auto& heroes, auto& hero) { heroes.RoleActivation(hero, true); })},
                          {"+1 level", forEach([](auto& heroes, auto& hero) { heroes.AddLevelUp(hero, 1); })},
                          {"+10", forEach([](auto& heroes, auto& hero) { heroes.AddLevelUp(hero, 10); })},
                          {"+1 quality", forEach([](auto& heroes, auto& hero) { heroes.QualityUp(hero); })},
                          {"Next top", forEach([](auto& heroes, auto& hero) { heroes.TestToMaxLevel(hero); })},
                          {"Into team", intoTeam},
                          {"Next skin", forEach(wearNextSkin)},
                          {"Skin level", forEach([](auto& heroes, auto& hero) { heroes.UpgradeSkin(hero.RoleID); })},
                          {"Ties", forEach(deepenTies)}});
// Shares the text function with the page above, so the effect of these buttons can be read from
// the same numbers.
const DeveloperPage more("Hero tests", text,  // the row of the other one is full
                         {{"Skills +6", forEach(improveSkills)},
                          {"+1 star, celebrated", forEach(celebrateStar)},
                          {"Level 80", forEach([](auto& heroes, auto& hero) { heroes.TestBreak(hero); })}});
}
