// Everything heroes wear. A piece is measured by the ordinary hero of the level at which it is found, and adds the same
// share to whichever stat it is. So a weapon and a pair of boots of one quality are equally good, and stay worth
// wearing.
#include "tools/balance/strength.h"
#include "tools/tables/table.h"

static double ordinary(const std::string& stat, double level) {
    Strength hero = ordinaryAt(level);
    if (stat == "HP") return hero.life;
    if (stat == "Attack") return hero.attack;
    if (stat == "PhysicsDefense" || stat == "MagicDefense") return hero.defence;
    // Heroes are born with little of these; gear brings them. The last six take away from a stat of the other side.
    static const std::map<std::string, double> atLevel60 = {
        {"Dodge", 160},    {"CritChance", 260}, {"CritDamage", 260}, {"IgnoreDefense", 300},
        {"ColdDown", 180}, {"AntiPd", 320},     {"AntiMd", 320},     {"AntiCri", 260},
        {"HitRate", 200},  {"AntiIgoD", 200},   {"AntiCriDmg", 320}};
    return atLevel60.at(stat) * (10 + level) / 70;
}
// Values at level 1 are whole; what a level adds comes in quarters, which floats add up exactly. It is never less than
// one: pages show whole numbers, and each level has to be seen.
static double startValue(const std::string& stat, double level, double share) {
    return std::max(1., std::round(share * ordinary(stat, level)));
}
static double growth(const std::string& stat, double level, double share) {
    return std::max(1., std::round(4 * share * ordinary(stat, level)) / 4);
}

static const double kGearShare = .06, kGearGrowth = .25;     // of a piece at level 1, and of that for every level
static const int kGearLevel[] = {0, 1, 10, 20, 32, 45, 60};  // by quality
static const int kGearPrice[] = {0, 50, 150, 450, 1500, 5000, 15000};
static const std::string kMainStats[][2] = {
    {"Attack", "CritChance"}, {"HP", "PhysicsDefense"}, {"IgnoreDefense", "ColdDown"}, {"MagicDefense", "Dodge"}};

const Formula equipments("Equipments", [](Table& table, Tables& others) {
    int count = 0;
    std::vector<int> best[4];  // by part
    for (Row& row : table.rows) {
        int part = count % 4, quality = row.integer("Quality");
        row.tag = "Equipment";
        row.preset("ID", 6001 + count++);
        row.preset("Part", part + 1);
        row.preset("Price", kGearPrice[quality]);
        double lean = row.take("lean") / 100;
        for (int i : {0, 1}) {
            const std::string& stat = kMainStats[part][i];
            double share = kGearShare * (i ? 1 - lean : 1 + lean);
            row.preset(stat, startValue(stat, kGearLevel[quality], share));
            row.preset(stat + "Inc", growth(stat, kGearLevel[quality], share * kGearGrowth));
        }
        if (quality == 6) best[part].push_back(row.integer("ID"));
    }
    for (Row& row : table.rows) {
        int part = row.integer("Part") - 1, quality = row.integer("Quality");
        if (quality == 5) {
            row.presetList("UpId", best[part]);
            row.preset("UpPrice", 800);
        }
        if (quality == 6) {  // always the best bonus of its first or second main stat
            bool isSecond = row.integer("ID") != best[part].front();
            static const int bonus[][2] = {{4, 24}, {8, 12}, {64, 32}, {16, 20}};
            row.preset("AttributeId", bonus[part][isSecond]);
            row.preset("AttributeValue",
                       2 * others("EquipmentsReset").at("ID", bonus[part][isSecond]).integer("Value"));
        }
    }
});

// Extra attributes: ids name a stat in fours, one for each tier. The fourth comes from remoulding alone.
const Formula resets("EquipmentsReset", [](Table& table, Tables&) {
    static const struct {
        const char *stat, *name;
        int part;
    } groups[] = {{"Attack", "攻击", 1},         {"HP", "生命", 2},
                  {"PhysicsDefense", "物防", 2}, {"MagicDefense", "能防", 4},
                  {"Dodge", "闪避", 4},          {"CritChance", "暴击", 1},
                  {"IgnoreDefense", "穿刺", 1},  {"ColdDown", "冷却", 3},
                  {"AntiPd", "破物防", 1},       {"AntiMd", "破能防", 1},
                  {"AntiCri", "抗暴击", 2},      {"HitRate", "命中", 1},
                  {"AntiIgoD", "抗穿刺", 2},     {"AntiCriDmg", "抗暴伤", 2},
                  {"CritChance", "暴击", 3},     {"IgnoreDefense", "穿刺", 3},
                  {"AntiPd", "破物防", 3},       {"AntiMd", "破能防", 3},
                  {"HitRate", "命中", 3},        {"AntiCri", "抗暴击", 4},
                  {"AntiIgoD", "抗穿刺", 4},     {"AntiCriDmg", "抗暴伤", 4},
                  {"PhysicsDefense", "物防", 4}, {"MagicDefense", "能防", 2}};
    for (const auto& group : groups)
        for (int tier = 1; tier <= 4; tier++) {
            Row& row = table.add();
            row.set("ID", int(table.rows.size()));
            row.set("Attribute", group.name);
            row.set("Value", startValue(group.stat, 15 * tier, .05));
            row.set("Probability", std::vector{0, 50, 30, 15, 5}[tier]);
            row.set("Type", group.part);
            row.set("Color", tier);
        }
});

// One row for each level of ordinary gear, then one for each of quality 6.
const Formula strengthening("Strengthening", [](Table& table, Tables&) {
    for (int place = 1; place <= 58; place++) {
        bool isBest = place > 29;
        int level = isBest ? place - 29 : place;
        Row& row = table.add();
        row.set("Strenglevel", place);
        // Quality 6 begins with the gold of the row before its own, so the two share one curve.
        row.set("GoldCount", int(100 * std::round(std::pow(place, 1.5))));
        row.set("TotalDiamond", 4 + 2 * level);
        row.setList("Material1", std::vector{(isBest ? 10 : 1) + level, std::max(0, level - 8) * (isBest ? 2 : 1),
                                             std::max(0, level - 19) * (isBest ? 10 : 4)});
        row.set("Prob", std::max(isBest ? 30 : 40, 100 - 3 * std::max(0, level - (isBest ? 4 : 8))));
    }
});

const Formula runes("Rune", [](Table& table, Tables&) {
    static const char* grades[] = {"初级", "中级", "高级", "顶级"};
    static const int exp[] = {200, 600, 2000, 6000}, price[] = {300, 1000, 4000, 15000};
    static const int level[] = {10, 25, 42, 60};
    int id = 1001;
    std::list<Row> authored = std::move(table.rows);
    table.rows.clear();
    for (Row& family : authored) {
        std::string stat = family.takeText("stat"), name = family.takeText("name"), say = family.takeText("say"),
                    icon = family.text("Icon");
        int count = stat.empty() ? 1 : 4;  // dust comes alone
        for (int grade = 0; grade < count; grade++) {
            Row& row = table.rows.emplace_back(family);
            row.tag = "Rune";
            row.set("ID", id++);
            row.preset("Quality", stat.empty() ? 1 : 2 + grade);
            row.preset("Level", 1);
            row.preset("MaxLevel", 9);
            row.preset("TotalExp", 0);
            if (stat.empty()) continue;
            row.set("Name", grades[grade] + name + "源晶");
            row.set("Icon", icon + textOf(grade + 1));
            row.set("Describe", say);
            row.set("Exp", exp[grade]);
            row.set("Price", price[grade]);
            row.set(stat, startValue(stat, level[grade], .02));
            row.set(stat + "Inc", growth(stat, level[grade], .01));
        }
    }
});

// Power gems: three kinds, four rarities, nine levels. The hero's rating takes a gem's value as a factor, not as
// percent, so the values that count there stay small.
const Formula powerGems("PowerGem", [](Table& table, Tables&) {
    static const char *kinds[] = {"力量宝石", "防护宝石", "异能宝石"}, *icons[] = {"gempower", "gemguard", "gemtalent"};
    auto idOf = [](int kind, int rarity, int level) { return 15001 + kind + 3 * (level - 1) + 27 * (rarity - 1); };
    for (int rarity = 1; rarity <= 4; rarity++)
        for (int level = 1; level <= 9; level++)
            for (int kind = 0; kind < 3; kind++) {
                Row& row = table.add();
                row.set("ID", idOf(kind, rarity, level));
                row.set("Level", level);
                row.set("Name", kinds[kind]);
                row.set("NameIcon", icons[kind] + textOf(rarity));
                row.set("Type", kind + 1);
                row.set("Rarity", rarity);
                row.set("Attribute", kind + 1);
                double least = .1 * ((level + 2) / 3);
                row.setList("AttributeProb", std::vector{least, least + .05 * rarity});
                // Three make one of the next level, mostly of the same kind; with luck it is rarer. Those of the last
                // level always make a rarer one, and the rarest of them nothing: it could only be less than the three.
                bool isLast = level == 9, isBest = isLast && rarity == 4;
                int up = std::min(level + 1, 9), rarer = std::min(rarity + 1, 4), usual = isLast ? rarer : rarity;
                std::vector<int> targets{idOf(kind, usual, up), idOf((kind + 1) % 3, usual, up),
                                         idOf((kind + 2) % 3, usual, up), idOf(kind, rarer, up)};
                row.setList("ComposeTarget", isBest ? std::vector<int>() : targets);
                row.set("ComposeProb", isBest ? "" : "60,15,15,10");
                std::vector<int> extra;
                for (int id = 7 * rarity - 6; id <= 7 * rarity; id++) extra.push_back(id);
                row.setList("AddId", extra);
                row.set("Price", 100 * rarity * rarity * level * level);
            }
});

// Seven stats, once for each rarity; the first seven are those that the hero's rating reads. The bag is sorted by these
// names.
const Formula gemAttributes("PowerGemAttribute", [](Table& table, Tables&) {
    static const char* names[] = {"攻击力", "生命值", "闪避", "物理防御", "魔法防御", "暴击率", "暴击伤害"};
    static const double least[] = {.1, .1, .1, .2}, most[] = {.1, .2, .3, .4};
    for (int id = 1; id <= 28; id++) {
        Row& row = table.add();
        row.set("ID", id);
        row.set("Attribute", names[(id - 1) % 7]);
        row.set("ValueMin", least[(id - 1) / 7]);
        row.set("ValueMax", most[(id - 1) / 7]);
    }
});
