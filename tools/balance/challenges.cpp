// The boss of the day, the trial tower and the infinity challenge.
#include <algorithm>

#include "tools/balance/strength.h"
#include "tools/tables/table.h"

const Formula dailyBosses("BossInfo", [](Table& table, Tables& others) {
    constexpr int shares[] = {1, 2, 4};
    std::list<Row> days;
    days.swap(table.rows);
    for (int grade = 0; grade < 3; ++grade)
        for (Row row : days) {
            int day = row.integer("MapId");
            row.set("MapId", day + 10 * grade);
            row.setList("Level", std::vector{day, day + 10, day + 20});
            std::vector<int> goods, counts;
            for (const std::string& one : splitNonEmpty(row.takeText("first"), ",")) {
                std::vector<std::string> pair = split(trim(one), ":");
                if (pair.size() != 2) row.fail("a prize is goods:count, not '" + one + "'");
                goods.push_back(parseInt(pair[0]));
                counts.push_back(parseInt(pair[1]) * shares[grade]);
            }
            row.setList("Drops", goods);
            row.setList("DropNum", counts);
            const Row& boss = others("Hero").at("RoleID", row.integer("RoleId"));
            row.set("Model", boss.text("RoleModel"));
            row.set("Describe", boss.text("Describe"));
            row.set("Info", row.takeText("name"));
            row.takeText("foes");
            row.note("strength", parseInt(split(row.takeText("levels"), " ").at(size_t(grade))));
            row.note("grade", grade);
            table.rows.push_back(row);
        }
});

namespace {
// Every layer of the tower is a path of five places; at the second and the fourth there are two ways to go.
constexpr int kWays = 7;
struct Way {
    int place;
    int power;
    const char* need;
};
const Way kPath[kWays] = {{1, 0, "20级起，谁都可以来。"},
                          {2, 1, "20级起，只要力量型的英雄。"},
                          {2, 2, "20级起，只要敏捷型的英雄。"},
                          {3, 0, "20级起，谁都可以来。"},
                          {4, 3, "20级起，只要能量型的英雄。"},
                          {4, 1, "20级起，只要力量型的英雄。"},
                          {5, 0, "层主等着你，带上最好的。"}};
int mapOf(int layer, int way) { return 700 + (layer - 1) * kWays + way; }
int levelOfLayer(int layer) { return 18 + layer * 5; }
}

const Formula layers("Challenge", [](Table& table, Tables&) {
    for (Row& row : table.rows) {
        int layer = row.integer("Level");
        std::vector<int> levels;
        for (int way = 1; way <= kWays; ++way) levels.push_back(layer * 100 + way);
        row.presetList("LevelId", levels);
        for (const char* note : {"boss", "foes", "names", "say"}) row.takeText(note);
    }
});

const Formula towerLevels("ChallengeLevel", [](Table& table, Tables& others) {
    for (const Row& layer : others("Challenge").rows) {
        int number = layer.integer("Level");
        std::vector<std::string> names = split(layer.text("names"), " "), foes = split(layer.text("foes"), " ");
        if (names.size() != kWays) layer.fail("a layer needs " + textOf(kWays) + " names");
        for (int way = 1; way <= kWays; ++way) {
            const Way& here = kPath[way - 1];
            bool isBoss = way == kWays;
            // On from a place go to the first way of the next one, from the boss to the next layer, from the last into
            // the open.
            int next = way + 1;
            while (next <= kWays && kPath[next - 1].place == here.place) ++next;
            Row& row = table.add();
            row.set("LevelId", number * 100 + way);
            row.set("MapId", mapOf(number, way));
            row.set("Point", here.place);
            row.set("LevelName", names[way - 1]);
            row.set("ElementInfo", here.need);
            row.set("LevelInfo", isBoss ? layer.text("say")
                                        : "推荐等级" + textOf(levelOfLayer(number)) + "。每位英雄每周只能爬三次塔。");
            row.set("RaceNeed", 0);
            row.set("AtkTypeNeed", here.power);
            row.setList("FirstGift", std::vector{1, isBoss ? 200 : 18});
            row.setList("FirstGiftProb", std::vector{(isBoss ? 5000 : 1000), isBoss ? 300 + 100 * number : 500});
            row.setList("Gift", std::vector{2, 6, isBoss ? 2032 : 19});
            row.setList("GiftProb",
                        std::vector{(1000 + 500 * number) * 100, 50 + 25 * number, isBoss ? 3000 * number : 150});
            row.set("Boss", isBoss ? 1 : 0);
            row.note("foes", foes[way % foes.size()] + " " + foes[(way + 1) % foes.size()]);
            row.note("hero", 5001 + (number * kWays + way) % 5);
            row.note("boss", isBoss ? layer.integer("boss") : 5301 + (number * 3 + way) % 5);
            row.note("level", levelOfLayer(number) + here.place);
            row.note("Follow", next <= kWays ? mapOf(number, next) : number < 8 ? mapOf(number + 1, 1) : 0);
        }
    }
});

// The infinity challenge pays its stake times a multiplier. A pool is a row of 34 positions in the list of multipliers;
// the better pools hold more of the high ones. All pools are the same for every player, so they are written out here.
namespace {
const std::vector<double> kMultipliers = {0.5, 0.8, 1, 1.2, 1.5, 1.8, 2, 2.5, 3, 4, 5, 6, 8, 10, 15, 20};
constexpr int kPool = 34;
}

const Formula stakes("BattleTownConfig", [](Table& table, Tables& others) {
    int gifts = int(others("GiftBattle").rows.size());
    for (int level = 1; level <= 5; ++level) {
        std::vector<int> fragments, gift;
        for (size_t i = 0; i < kMultipliers.size(); ++i) {
            fragments.push_back(i < 2 ? 0 : level + int(i) / 3);
            gift.push_back(i < 4 ? 0 : std::min(gifts, 1 + int(i - 4) / 3 + level / 3));
        }
        Row& row = table.add();
        row.set("ID", level);
        row.setList("Rate", kMultipliers);
        row.setList("Debris", fragments);
        row.setList("Gift", gift);
    }
});

const Formula pools("BattleTownRoll", [](Table& table, Tables&) {
    for (int pool = 1; pool <= 6; ++pool) {
        std::vector<int> positions;
        unsigned random = 77 * pool;  // any fixed order will do, as long as it has no pattern to the eye
        for (int i = 0; i < kPool; ++i) {
            random = random * 1103515245 + 12345;
            int roll = random >> 16 & 1023;
            int position = 1;
            // Each step up is a little rarer than the one before, less so in the better pools.
            for (int left = 1024; position < 16 && roll < (left = left * (58 + pool * 4) / 100); ++position) {}
            positions.push_back(position);
        }
        // The very first victory draws from the better half: it brings home two to four times the stake.
        if (pool > 3)
            std::swap(positions[0], *std::ranges::find_if(positions, [](int p) { return p >= 7 && p <= 10; }));
        Row& row = table.add();
        row.set("ID", pool);
        row.setList("Times", positions);
    }
});

const Formula champions("BattleHero", [](Table& table, Tables& others) {
    constexpr int level = 50;
    Strength hero = expectedAt(level), beginner = ordinaryAt(1);
    for (Row& row : table.rows) {
        const Row& own = others("Hero").at("RoleID", row.integer("RoleID"));
        auto share = [&](const char* column, double ordinary) { return own.number(column) / ordinary; };
        row.preset("ID", row.integer("RoleID") - 5000);
        row.preset("RoleName", own.text("RoleName"));
        row.preset("Level", level);
        row.preset("Quality", 6);
        row.preset("HP", int(hero.life * share("HP", beginner.life)));
        row.preset("Attack", int(hero.attack * share("Attack", beginner.attack)));
        row.preset("PhysicsDefense", int(hero.defence * share("PhysicsDefense", beginner.defence)));
        row.preset("MagicDefense", int(hero.defence * share("MagicDefense", beginner.defence)));
        row.preset("Dodge", own.integer("Dodge") * 2);
        row.preset("CritChance", own.integer("CritChance") * 2);
        for (const char* same :
             {"CritDamage", "ColdDown", "IgnoreDefense", "AntiPd", "AntiMd", "HitRate", "AntiIgoD", "AntiCriDmg"})
            row.preset(same, own.integer(same));
        row.preset("AntiCrit", own.integer("AntiCri"));
    }
});
