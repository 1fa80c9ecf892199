// Heroes: style and rarity make the numbers. The tables of how they grow are here as well.
#include <cmath>
#include <set>

#include "game/core/goods_kinds.h"
#include "tools/balance/strength.h"
#include "tools/tables/table.h"

namespace {
// What an ordinary hero of rarity 2 starts with and gains; a style and a rarity multiply it.
constexpr double kLife = 2000, kAttack = 160, kDefence = 20;
constexpr double kLifeGain = 124, kAttackGain = 10, kDefenceGain = 3;
constexpr double kLifeBend = 1.2, kAttackBend = 1.18;
constexpr double kPowerOfStar[] = {1, 1.25, 1.6, 2.05, 2.6, 3.3}, kDefenceOfStar[] = {1, 1.15, 1.35, 1.6, 1.9, 2.25};
constexpr double kRarity[] = {0, 0.94, 1, 1.08, 1.17, 1.28};

// The first three grow. The others stay as they are and weigh much in the combat power: large ones would make a
// beginner look like a master.
struct Style {
    double life, attack, defence, dodge, crit, critDamage, pierce, cooldown;
};
const std::map<std::string, Style> kStyles = {
    {"guard", {1.35, 0.8, 1.04, 5, 10, 20, 3, 6}},  {"blade", {1.05, 1.08, 1.03, 10, 16, 30, 6, 6}},
    {"breaker", {1.15, 1.12, 1, 6, 12, 40, 14, 5}}, {"hunter", {0.88, 1.25, 0.94, 12, 22, 45, 8, 8}},
    {"mage", {0.85, 1.3, 0.92, 8, 12, 30, 10, 18}}, {"mender", {1.1, 0.92, 1.06, 10, 8, 20, 3, 20}},
    {"shade", {0.8, 1.3, 0.9, 22, 25, 50, 10, 8}},
};

// Who has to come near is struck more often.
constexpr double kNearLife = 1.15, kFarLife = 1.08, kFarBlows = .7;
bool fightsNear(const Row& hero) {
    static const std::set<std::string> far{"bow", "blaster", "cannon", "dart", "disc", "staff", "fan"};
    return !far.contains(hero.text("weapon"));
}

constexpr int kOfManyForms = 5025;  // each has skills of its own, and he changes them in a fight
int fragmentOf(int hero) { return hero <= 5025 ? hero - 3000 : hero - 2989; }
constexpr int kFirstMet = 5003;  // in 1-3, where many come with one hero and hold the attack button
double round1(double value) { return std::round(value * 10) / 10; }
}

Strength ordinaryAt(double level) {
    int star = 0;
    while (star < 5 && level > kLevelOfStar[star] - 4) ++star;
    double steps = std::max(0.0, level - 1);
    return {(kLife + kLifeGain * std::pow(steps, kLifeBend)) * kPowerOfStar[star],
            (kAttack + kAttackGain * std::pow(steps, kAttackBend)) * kPowerOfStar[star],
            (kDefence + kDefenceGain * steps) * kDefenceOfStar[star], star + 1};
}

// Players' heroes gain their stars one at a time, weeks apart in the end. What they meet grows evenly: else a stage
// would be a wall until the next star comes.
static double starsAt(double level) {
    constexpr double kLast = 58;
    const double way = std::max(0., level - 1) / (kLast - 1);
    return std::min(6., 1 + 3.7 * way + 1.2 * way * way);
}
static double lifeAt(double level, double powerOfStars) {
    return (kLife + kLifeGain * std::pow(std::max(0., level - 1), kLifeBend)) * powerOfStars;
}
constexpr double kMoreOfStar = 1.27, kMoreDefence = 1.176;

// Gear, cards and devices bring another quarter on the way to level 60.
Strength expectedAt(double level) {
    const double stars = starsAt(level), steps = std::max(0., level - 1), gear = 1 + .25 * steps / 59,
                 power = std::pow(kMoreOfStar, stars - 1);
    return {lifeAt(level, power) * gear, (kAttack + kAttackGain * std::pow(steps, kAttackBend)) * power * gear,
            (kDefence + kDefenceGain * steps) * std::pow(kMoreDefence, stars - 1) * gear, int(stars + .5)};
}

Rival rivalAt(double level, int advised) {
    const double stars = starsAt(level), wanted = lifeAt(level, std::pow(kMoreOfStar, stars - 1));
    const auto top = std::lower_bound(std::begin(kLevelOfStar), std::end(kLevelOfStar) - 1, advised);
    Rival rival{std::min(int(stars), int(top - std::begin(kLevelOfStar)) + 1), 1};
    while (lifeAt(rival.level, kPowerOfStar[rival.stars - 1]) < wanted) ++rival.level;
    return rival;
}

// ---- Heroes -------------------------------------------------------------------------------------------------------

// The stolen light of every hero walks about as a shadow.
static void addShadows(Table& table) {
    for (const Row& row : std::list(table.rows))
        if (row.tag == "Hero") {
            Row& shadow = table.rows.emplace_back(row);
            shadow.tag = "Shadow";
            shadow.set("RoleID", row.integer("RoleID") + kShadowOfHero);
            shadow.set("RoleName", row.text("RoleName") + "的影子");
            shadow.set("Describe",
                       "被偷走的那一点心灯，照出了" + row.text("RoleName") + "的样子。打散它，光就会回家。");
            shadow.set("colours", "shadow,dark," + split(row.text("colours"), ",").back());
            shadow.set("life", row.integer("RoleID") == kFirstMet ? 1 : 3.4);
            shadow.take("stronger");  // which makes up for what a hero lacks when he fights alone
        }
}

// By hero, himself first
static std::map<int, std::vector<int>> allSkins(const Table& table) {
    std::map<int, std::vector<int>> skins;
    int hero = 0;
    for (const Row& row : table.rows) {
        if (row.tag == "Hero") hero = row.integer("RoleID");
        const bool isHe = row.tag == "Hero" || row.tag == "Skin";
        if (!hero || (!isHe && row.tag != "Boss" && row.tag != "Shadow"))
            row.fail("a hero table has heroes, with skins and bosses inside them");
        if (isHe) skins[hero].push_back(row.integer("RoleID"));
    }
    return skins;
}

namespace {
struct Role {
    Row& row;
    bool isSkin = row.tag == "Skin", isShadow = row.tag == "Shadow", isBoss = isShadow || row.tag == "Boss";
    int id = row.integer("RoleID");
    int first = id;                                          // the hero who it is another self of
    bool isForm() const { return first == 5040 && isSkin; }  // a skin that is won like a hero
};
}

// A skin's model is its hero's with a letter, so that the icon names stay apart as well.
static void fillNames(const Role& role, const Row& base, const std::vector<int>& skins) {
    Row& row = role.row;
    int number = int(std::find(skins.begin(), skins.end(), role.id) - skins.begin());
    if (&row != &base && (role.isShadow || row.text("RoleModel") == base.text("RoleModel")))
        row.set("RoleModel", row.text("RoleModel") + (role.isShadow ? "Shadow"
                                                      : role.isBoss ? "Boss"
                                                                    : std::string(1, char('A' + number))));
    row.preset("RoleIcon", row.text("RoleModel") + "_1");
    row.preset("BackIcon", role.isSkin ? row.takeText("name") : row.takeText("form", "本色"));
}

static void fillFragments(const Role& role) {
    Row& row = role.row;
    const int own = role.id - 3000, heros = fragmentOf(role.first), named = int(row.take("fragments"));
    if (role.isBoss) return;
    row.preset("DebrisID", role.isForm() ? own : heros);
    row.preset("SkinDebris", !role.isSkin ? heros : named ? named : own);
}

static void fillNumbers(Row& row, const Style& style, bool isBoss) {
    if (row.integer("Rarity") < 1 || row.integer("Rarity") > 5) row.fail("Rarity is 1 to 5");
    // What makes up for a hero's way of fighting goes into his life, which weighs little when players compare heroes.
    const double worth = kRarity[row.integer("Rarity")], tough = std::pow(1 + row.take("stronger") / 100, 2);
    // Defence leans to the side that the hero fights on itself.
    double physical = row.integer("AttackType") == 3 ? 0.9 : 1.1, magic = 2 - physical;
    double life = worth * tough *
                  (isBoss            ? row.take("life")
                   : fightsNear(row) ? kNearLife
                                     : kFarLife),
           hard = isBoss ? 0.8 : 1;
    row.preset("HP", round1(kLife * style.life * life));
    // Bosses hit softly in the first chapters, while players have one hero and no gear. One who shoots never has to
    // walk, so his blows are lighter.
    const double blows = style.attack * worth * (isBoss && !fightsNear(row) ? kFarBlows : 1);
    row.preset("Attack", round1(kAttack * blows * (isBoss ? 0.6 : 1)));
    row.preset("PhysicsDefense", round1(kDefence * style.defence * physical * worth));
    row.preset("MagicDefense", round1(kDefence * style.defence * magic * worth));
    row.preset("HPInc", round1(kLifeGain * style.life * life));
    row.preset("AttackInc", std::round(kAttackGain * blows * (isBoss ? 1.1 : 1) * 100) / 100);
    row.preset("PhysicsDefenseInc", std::round(kDefenceGain * style.defence * physical * worth * hard * 100) / 100);
    row.preset("MagicDefenseInc", std::round(kDefenceGain * style.defence * magic * worth * hard * 100) / 100);
    row.preset("HPWeighing", kLifeBend);
    // Bosses grow harder hands instead of wearing something.
    row.preset("AttactWeighing", kAttackBend + (isBoss ? 0.05 : 0));
    row.preset("HPWeighingsuper", kLifeBend + 0.01);
    row.preset("AttactWeighingsuper", kAttackBend + (isBoss ? 0.1 : 0.01));
    row.preset("Speed", 100 + style.dodge);
    row.preset("Dodge", style.dodge);
    row.preset("CritChance", style.crit);
    row.preset("CritDamage", style.critDamage);
    row.preset("IgnoreDefense", style.pierce);
    row.preset("ColdDown", style.cooldown);
    row.preset("AbnormalCondition", 0);
    for (const char* counter : {"AntiMd", "AntiCri", "AntiIgoD", "AntiCriDmg", "HitRate", "AntiPd"})
        row.preset(counter, row.integer("Rarity"));
}

// A skin fights like its hero unless it is a form with skills of its own.
static void fillSkills(const Role& role, int style) {
    Row& row = role.row;
    auto skillsOf = [](int hero) { return 1000 + (hero - 5000) * 10; };
    const bool hasOwn = role.isForm() || (role.first == kOfManyForms && role.isSkin);
    const int skill = skillsOf(hasOwn ? role.id : int(row.take("skills", role.first)));
    row.presetList("SkillBox", std::vector{skill + 1, skill + 2, skill + 3, skill + 4, skill + 5, skill + 6});
    row.presetList("Skill", std::vector{skill + 1, skill + 2});
    row.preset("CaptainSkill", role.isBoss ? 1000 : skillsOf(role.first) + 7);
    const int help = 301 + 3 * style;
    row.presetList("AddSkill", std::vector{help, help + 1, help + 2});
    row.preset("Passive", 0);
}

// What shines on a hero is blue, on whoever stands against him red: among many, that tells friend from foe.
static void fillLook(Row& row, bool isBoss) {
    row.set("Helmet", row.takeText("helmet"));
    row.set("Back", row.takeText("back"));
    row.set("Weapon", row.takeText("weapon"));
    row.set("Colours", row.takeText("colours") + (isBoss ? ",ember" : ""));
    row.set("Sign", row.takeText("sign", "Starlet"));
    row.set("Figure", row.takeText("figure", "hero"));
    row.set("Size", row.take("size", 1));
}

const Formula heroes("Hero", [](Table& table, Tables&) {
    addShadows(table);
    const auto skins = allSkins(table);
    const Row* base = nullptr;
    for (Row& row : table.rows) {
        Role role{row};
        if (row.tag == "Hero") base = &row;
        row.tag = "Hero";
        if (role.isShadow) role.first -= kShadowOfHero;
        else if (role.isSkin || row.text("RoleModel") == base->text("RoleModel")) role.first = base->integer("RoleID");
        std::vector<int> all{role.id};
        if (!role.isShadow && (!role.isBoss || role.first == kOfManyForms)) all = skins.at(role.first);
        if (role.isBoss) all[0] = role.id;  // he of many forms dreams of them all
        if (const int second = int(row.take("second"))) all.push_back(second);
        row.setList("skins", all);

        fillNames(role, *base, all);
        fillFragments(role);
        for (const char* note : {"form", "motto", "fragments"}) row.takeText(note);
        row.preset("SkinRarity", 1);
        row.preset("SkinLevel", 0);
        row.preset("Level", 1);
        row.preset("Quality", 1);
        auto style = kStyles.find(row.text("style"));
        if (style == kStyles.end()) row.fail("there is no style '" + row.text("style") + "'");
        row.takeText("style");
        row.set("Style", style->first);
        fillNumbers(row, style->second, role.isBoss);
        fillSkills(role, int(std::distance(kStyles.begin(), style)));
        fillLook(row, role.isBoss);
    }
});

// ---- How they grow ------------------------------------------------------------------------------------------------

// Stars. Need adds up to the 630 fragments that a second copy of a finished hero is worth.
const Formula stars("Star", [](Table& table, Tables&) {
    for (int star = 1; star <= 6; ++star) {
        Row& row = table.add();
        row.set("Level", star);
        row.set("Sell", 500 << (star - 1));
        row.set("Need", 5 << star);
        row.set("MaxLevel", kLevelOfStar[star - 1]);
        row.set("HPRatio", kPowerOfStar[star - 1]);
        row.set("AttackRatio", kPowerOfStar[star - 1]);
        row.set("PDRatio", kDefenceOfStar[star - 1]);
        row.set("MDRatio", kDefenceOfStar[star - 1]);
    }
});

const Formula heroLevels("HeroLevelUp", [](Table& table, Tables&) {
    for (int level = 1; level < 60; ++level) {
        Row& row = table.add();
        row.set("level", level);
        row.set("Exp", int(60 * std::pow(level, 1.3) / 10) * 10);
    }
});

const Formula playerLevels("UserLevelUp", [](Table& table, Tables&) {
    for (int level = 1; level <= 30;
         ++level) {  // nobody leaves level 30; the last row keeps the bar from dividing by nothing
        Row& row = table.add();
        row.set("level", level);
        row.set("levelExp", 20 + int(14 * std::pow(level, 1.4) / 5) * 5);
    }
});

// Levels 60 to 80 are broken through: every try costs the same and brings a little, a good deal, or a lot. Mostly it
// takes the hero's own fragments: plasma is left for others, and what finished heroes find has a use.
const Formula breaks("HeroBreak", [](Table& table, Tables&) {
    for (int level = 60; level < 80; ++level) {
        Row& row = table.add();
        int step = level - 60;
        row.set("ID", step + 1);
        row.set("Level", level);
        row.set("NeedExp", 100 + 20 * step);
        row.set("Plasma", 25 + 6 * step);
        row.set("Debris", 3 + step / 2);
        row.set("Coin", 10000 + 2000 * step);
        row.setList("AddExp", std::vector{10, 25, 60});
        row.setList("Pro", std::vector{60, 30, 10});
    }
});

// What a skin's level adds to its hero, and what the level costs: five levels make a star.
const Formula skinLevels("SkinLevel", [](Table& table, Tables&) {
    constexpr int full[] = {0, 1000, 1500, 2000, 2500};
    for (int rarity = 1; rarity <= 4; ++rarity)
        for (int level = 0; level <= 25; ++level) {
            Row& row = table.add();
            bool isStar = level > 0 && level % 5 == 0;
            row.set("ID", rarity * 100 + level);
            row.set("LV", level);
            row.set("Rarity", rarity);
            row.set("SkinDebris", isStar ? level / 5 * 5 * rarity : 0);
            row.set("Material", 121);
            row.set("MaterialNum", level ? rarity * (1 + level / 3) : 0);
            row.set("CoreRarity", 121 + rarity);
            row.set("CoreNum", isStar ? level / 5 * rarity * 2 : 0);
            row.set("Gold", level * level * 60 * rarity + level * 400);
            row.set("Value", full[rarity] * level / 25);
        }
});

// Ties: three friends for every hero, and what the friendship costs and gives.
const Formula ties("TiesInfo", [](Table& table, Tables& others) {
    for (Row& row : table.rows) {
        std::vector<std::string> names;
        for (double friendId : row.list("TiesID")) {
            const Row& one = others("Hero").at("RoleID", friendId);
            if (one.integer("RoleID") == row.integer("RoleID")) row.fail("nobody is tied to oneself");
            names.push_back(one.text("RoleName"));
        }
        row.presetList("TiesName", names);
    }
});

const Formula tiePrices("TiesCondition", [](Table& table, Tables&) {
    constexpr int stars[] = {1, 2, 2, 3, 3, 4, 4, 5, 5, 6};
    for (int part = 1; part <= 3; ++part)
        for (int level = 0; level < 10; ++level) {
            Row& row = table.add();
            row.set("ID", (part - 1) * 10 + level + 1);
            row.set("Part", part);
            row.set("Condition", stars[level]);
            row.set("Level", level);
            row.set("Price", 20 * part * (level + 1) * (level + 2) / 2);
            row.set("TiesStone", part * (1 + level));
        }
});

const Formula tieBonuses("TiesPlues", [](Table& table, Tables&) {
    for (int part = 1; part <= 3; ++part)
        for (int level = 0; level <= 10; ++level) {
            Row& row = table.add();
            row.set("Id", part);
            row.set("Level", level);
            row.set("Plues1", level);
            row.set("Plues2", level ? level / 2 + 1 : 0);
        }
});
