// Foes: how many hits of an ordinary hero of their chapter they stand, and how many of theirs bring that hero down.
#include "tools/balance/stages.h"
#include "tools/balance/strength.h"
#include "tools/tables/table.h"

namespace {
struct Trade {
    double hitsToFall, hitsToKill, defence, dodge, crit;
};
const std::map<std::string, Trade> kTrades = {
    {"walker", {5, 42, 0.6, 0, 20}},  {"brute", {11, 34, 1, 0, 10}},  {"shooter", {3.5, 64, 0.4, 20, 40}},
    {"runner", {3, 62, 0.3, 60, 30}}, {"sapper", {2, 80, 0.3, 0, 0}}, {"digger", {5, 42, 0.6, 0, 20}},
};
// How hard they hit more than that, at both ends of a chapter. In the first one they learn it on the way.
constexpr double kHard[][2] = {{.8, 7}, {5.5, 4.2}, {4.2, 2.4}, {2, 1.6}, {1.6, 1.4}, {1.3, 1}};
// And how much longer they stand: who leaves what threatens him has time.
constexpr double kLong[] = {2, 2.5, 2.2, 2.3, 2.6, 2.2};

// Numbers of foes grow by the same amount with every level. The line meets what is wanted at both ends of a chapter, as
// far as it can without starting below nothing.
void setLine(Row& row, const std::string& column, double from, double to, int levelFrom, int levelTo) {
    double gain = (to - from) / (levelTo - levelFrom);
    if (levelFrom > 1) gain = std::min(gain, from * 0.98 / (levelFrom - 1));
    row.preset(column, int(from - gain * (levelFrom - 1) + 0.5));
    row.preset(column + "Inc", int(gain * 100) / 100.0);
}

void finish(Row& row, int levelFrom, int levelTo, bool isElite) {
    auto found = kTrades.find(row.takeText("trade"));
    if (found == kTrades.end()) row.fail("there is no trade '" + row.text("trade") + "'");
    const Trade& trade = found->second;
    int chapter = int(row.take("chapter"));
    if (chapter < 1 || chapter > 6) row.fail("a foe belongs to a chapter from 1 to 6");
    constexpr int kRisesAgain = 407;  // with all his life, once
    const double strong = (isElite ? 2.4 : 1) / (row.integer("Skill") == kRisesAgain ? 2 : 1);

    double life[2], attack[2], defence[2];
    int levels[] = {levelFrom, levelTo};
    for (int end : {0, 1}) {
        Strength hero = expectedAt(levels[end]);
        defence[end] = ordinaryAt(levels[end]).defence * trade.defence;
        double passes = 0.9 - defence[end] / (defence[end] + 300),
               heroPasses = 0.9 - hero.defence / (hero.defence + 300);
        life[end] = hero.attack * trade.hitsToFall * passes * strong * (isElite ? 1 : kLong[chapter - 1]);
        // No armour helps against who explodes.
        if (found->first == "sapper") heroPasses = 1;
        attack[end] = hero.life / trade.hitsToKill / heroPasses * (isElite ? 1.8 : kHard[chapter - 1][end]);
    }
    setLine(row, "HP", life[0], life[1], levelFrom, levelTo);
    setLine(row, "Attack", attack[0], attack[1], levelFrom, levelTo);
    setLine(row, "PhysicsDefense", defence[0], defence[1], levelFrom, levelTo);
    setLine(row, "MagicDefense", defence[0], defence[1], levelFrom, levelTo);
    row.preset("Dodge", trade.dodge);
    row.preset("CritChance", trade.crit);
    row.preset("AttackType", found->first == "shooter" ? 1 : 0);
    row.preset("Quality", std::max(1, expectedAt(levelFrom).stars - 1));
    row.preset("Level", levelFrom);
    row.preset("Skill", 0);
    row.preset("RoleModel", "Enemy_" + row.text("RoleID"));
    row.preset("RoleIcon", row.text("RoleModel"));
    row.set("Trade", found->first);
    row.set("Figure", row.takeText("figure"));
    row.set("Size", row.take("size", 1));
    for (auto [note, column] : {std::pair{"helmet", "Helmet"}, std::pair{"back", "Back"}, std::pair{"weapon", "Weapon"},
                                std::pair{"colours", "Colours"}})
        row.set(column, row.takeText(note));
    row.set("Colours", row.text("Colours") + ",ember");  // as bosses
}
}

const Formula foes("Enemy", [](Table& table, Tables&) {
    for (const Row& row : std::list(table.rows)) {
        Row& elite = table.rows.emplace_back(row);
        elite.set("RoleID", row.integer("RoleID") + kElite);
        elite.set("RoleName", "精英" + row.text("RoleName"));
        elite.set("RoleModel", "Enemy_" + row.text("RoleID"));
        elite.note("isElite", 1);
    }
    for (Row& row : table.rows) {
        int first = (row.integer("chapter") - 1) * kStagesOfChapter + 1, last = first + kStagesOfChapter - 1;
        if (row.has("isElite")) finish(row, eliteLevelOf(first), eliteLevelOf(last), true);
        else finish(row, levelOf(first), levelOf(last), false);
    }
});
