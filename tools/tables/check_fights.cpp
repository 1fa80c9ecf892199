// What must hold for heroes, skills, stages, legends and the other fights.
#include <algorithm>
#include <filesystem>
#include <numeric>
#include <set>

#include "tools/tables/check.h"
#include "tools/tables/table.h"

namespace {
// The numbers that a column holds: "1-12,26".
struct Ids {
    const char *table, *column, *ids;
};
const Ids kNeeded[] = {
    {"Hero", "RoleID", "5001-5046,5050,5052,5101-5121,5123,5127-5141,5150-5156"},
    {"Skill", "ID", "178-190"},
    {"Buffer", "ID", "100,114,125,142,161,170,174"},
    {"Map", "MapID",
     "1-54,200-207,300,400,500-504,601,801-805,901-909,1001-1054,1100-1105,1201-1207,1211-1217,1221-1227,1301-1305,"
     "1311-1315"},
    {"BossInfo", "MapId", "1201-1207,1211-1217,1221-1227"},
    {"Card", "id", "3001-3020"},
};
// Tables that are read by position: the column runs through these numbers, row by row.
const Ids kOrdered[] = {
    {"Star", "Level", "1-6"},        {"HeroLevelUp", "level", "1-59"},  {"UserLevelUp", "level", "1-30"},
    {"HeroBreak", "Level", "60-79"}, {"CardAttribute", "ID", "1-15"},   {"Challenge", "Level", "1-8"},
    {"BattleTown", "ID", "1-5"},     {"BattleTownConfig", "ID", "1-5"}, {"BattleTownRoll", "ID", "1-6"},
};
struct Size {
    const char* table;
    size_t least, most;
};
const Size kSizes[] = {{"TiesCondition", 30, 30},
                       {"TiesPlues", 33, 33},
                       {"SkinLevel", 104, 104},
                       {"BattleHero", 10, 99},
                       {"VirtualData", 60, 999}};

// What a column names must be there; 0 names nothing. Without a key it is goods.
struct Link {
    const char *table, *column, *target = "", *key = "";
};
const Link kLinks[] = {
    {"Hero", "skins", "Hero", "RoleID"},
    {"Hero", "Passive", "Skill", "ID"},
    {"Hero", "CaptainSkill", "Skill", "ID"},
    {"Hero", "AddSkill", "Skill", "ID"},
    {"Hero", "DebrisID"},
    {"Hero", "SkinDebris"},
    {"Skill", "BuffID", "Buffer", "ID"},
    {"Enemy", "Skill", "Skill", "ID"},
    {"Card", "Skill", "Skill", "ID"},
    {"SkinLevel", "Material"},
    {"SkinLevel", "CoreRarity"},
    {"TiesInfo", "RoleID", "Hero", "RoleID"},
    {"TiesInfo", "TiesID", "Hero", "RoleID"},
    {"Map", "BossID", "Hero", "RoleID"},
    {"Map", "HeroId", "Hero", "RoleID"},
    {"Map", "Follow", "Map", "MapID"},
    {"Map", "DropThingsID"},
    {"Map", "DropDebrisID"},
    {"Map", "Firstdrop"},
    {"sceneInfo", "Boss", "Hero", "RoleID"},
    {"sceneInfo", "Enemy", "Enemy", "RoleID"},
    {"sceneInfo", "MapID", "Map", "MapID"},
    {"SceneBox", "MapID", "Map", "MapID"},
    {"SceneBox", "Items"},
    {"BossInfo", "RoleId", "Hero", "RoleID"},
    {"BossInfo", "Level", "BossInfo", "MapId"},
    {"BossInfo", "MapId", "Map", "MapID"},
    {"BossInfo", "Drops"},
    {"Challenge", "LevelId", "ChallengeLevel", "LevelId"},
    {"Challenge", "LevelGift"},
    {"ChallengeLevel", "MapId", "Map", "MapID"},
    {"ChallengeLevel", "FirstGift"},
    {"ChallengeLevel", "Gift"},
    {"Legend", "ItemId"},
    {"Legend", "RewardItem"},
    {"Legend", "RoleId", "Hero", "RoleID"},
    {"LegendExchange", "ItemId"},
    {"LegendExchange", "RewardItem", "Hero", "SkinDebris"},
    {"Capsule", "ID", "Hero", "DebrisID"},
    {"Capsule", "HeroID", "Hero", "RoleID"},
    {"Capsule", "CapsuleId"},
    {"BattleTown", "Rate", "BattleTownRoll", "ID"},
    {"BattleTownConfig", "Gift", "GiftBattle", "GiftId"},
    {"BattleHero", "RoleID", "Hero", "RoleID"},
    {"VirtualData", "roleId", "Hero", "RoleID"},
};

// Lists that are read side by side.
const std::vector<std::vector<std::string>> kParallel = {
    {"Map", "DropThingsID", "DropThingsProbability"},
    {"Map", "HeroId", "HeroProbability"},
    {"HeroBreak", "AddExp", "Pro"},
    {"BossInfo", "Drops", "DropNum"},
    {"ChallengeLevel", "FirstGift", "FirstGiftProb"},
    {"ChallengeLevel", "Gift", "GiftProb"},
    {"LegendExchange", "ItemId", "ItemCount"},
    {"BattleTown", "Rate", "Prob1", "Prob2"},
    {"BattleTownConfig", "Rate", "Debris", "Gift"},
    {"VirtualData", "roleId", "roleLv", "roleStar"},
};
// Columns that tell the rows of a table apart.
const std::vector<std::vector<std::string>> kUnique = {
    {"Hero", "RoleID"},
    {"Skill", "ID"},
    {"Buffer", "ID"},
    {"Enemy", "RoleID"},
    {"Map", "MapID"},
    {"Card", "id"},
    {"Card", "name"},
    {"Dialogue", "ID"},
    {"Legend", "ID"},
    {"Capsule", "ID"},
    {"Charging", "MapID", "Point"},
    {"SceneBox", "MapID", "Scene", "BoxID"},
    {"SkinLevel", "Rarity", "LV"},
    {"TiesCondition", "Part", "Level"},
    {"TiesPlues", "Id", "Level"},
    {"Achievement", "ID"},
    {"SevenDayTask", "ID"},
    {"SevenDay", "ID"},
    {"MedalTask", "id"},
    {"Medal", "Type"},
    {"PackTurn", "Pack"},
    {"MedalReward", "Type", "level"},
};

std::vector<double> numbersOf(const char* spans) {
    std::vector<double> numbers;
    for (const std::string& span : split(spans, ",")) {
        std::vector<std::string> ends = split(span, "-");
        for (int id = parseInt(ends[0]); id <= parseInt(ends.back()); ++id) numbers.push_back(id);
    }
    return numbers;
}

class FightChecks {
public:
    FightChecks(Tables& tables, Mistakes& mistakes) : tables(tables), mistakes(mistakes) {}

    void run() {
        for (const Ids& rule : kNeeded)
            for (double id : numbersOf(rule.ids))
                if (!keys(rule.table, rule.column).contains(id))
                    mistakes.add(tables(rule.table), "code needs the row " + textOf(id));
        for (const Ids& rule : kOrdered) order(rule);
        for (const Size& rule : kSizes)
            if (size_t count = tables(rule.table).rows.size(); count < rule.least || count > rule.most)
                mistakes.add(tables(rule.table),
                             fillIn("has {0} rows, wanted are {1} to {2}", count, rule.least, rule.most));
        for (const Link& link : kLinks) follow(link);
        for (const auto& lists : kParallel) compare(lists);
        for (const auto& columns : kUnique) tellApart(columns);
        for (const Row& row : tables("Hero").rows) hero(row);
        for (const Row& row : tables("Skill").rows)
            if (row.integer("BuffID") && row.number("BuffRound") <= 0) mistakes.add(row, "a state lasts some seconds");
        waves();
        greatBosses();
        chances();
        errands();
        capsulePrices();
    }

private:
    const std::set<double>& keys(const std::string& table, const std::string& column) {
        auto [found, isNew] = known.try_emplace(table + "." + column);
        if (isNew)
            for (const Row& row : tables(table).rows)
                for (double value : row.list(column)) found->second.insert(value);
        return found->second;
    }

    void order(const Ids& rule) {
        std::vector<double> there;
        for (const Row& row : tables(rule.table).rows) there.push_back(row.number(rule.column));
        if (there != numbersOf(rule.ids))
            mistakes.add(tables(rule.table), fillIn("has to have {0} {1}, row by row", rule.column, rule.ids));
    }
    void follow(const Link& link) {
        std::set<double> fine;
        for (const Row& row : tables(link.table).rows)
            for (double id : row.list(link.column)) {
                if (id <= 0 || fine.contains(id)) continue;
                if (*link.key ? keys(link.target, link.key).contains(id) : isGoods(int(id), tables)) fine.insert(id);
                else mistakes.add(row, fillIn("{0} names {1}, which isn't there", link.column, id));
            }
    }
    void compare(const std::vector<std::string>& lists) {
        for (const Row& row : tables(lists[0]).rows)
            for (size_t i = 2; i < lists.size(); ++i)
                if (split(row.text(lists[1]), ",").size() != split(row.text(lists[i]), ",").size())
                    mistakes.add(row, lists[i] + " isn't as long as " + lists[1]);
    }
    void tellApart(const std::vector<std::string>& columns) {
        std::set<std::string> seen;
        for (const Row& row : tables(columns[0]).rows) {
            std::string key;
            for (size_t i = 1; i < columns.size(); ++i) key += " " + columns[i] + " " + row.text(columns[i]);
            if (!seen.insert(key).second) mistakes.add(row, "there is another row with" + key);
        }
    }

    void hero(const Row& row) {
        std::vector<double> skins = row.list("skins");
        if (skins.empty() || !std::is_sorted(skins.begin() + 1, skins.end()) ||
            std::count(skins.begin(), skins.end(), row.number("RoleID")) != 1)
            mistakes.add(row, "skins holds the hero and then its skins, in order");
        if (row.list("SkillBox").size() != 6 || row.list("Skill").size() != 2 || row.list("AddSkill").size() != 3)
            mistakes.add(row, "a hero has 6 skills, 2 of them at once, and 3 to help others");
        auto isMissing = [&](double id) { return !keys("Skill", "ID").contains(id); };
        if (std::ranges::any_of(row.list("SkillBox"), isMissing) || std::ranges::any_of(row.list("Skill"), isMissing))
            mistakes.add(row, "Skill.xml doesn't have this hero's skills: a group of six is his");
        if (!row.text("RoleIcon").ends_with("_1")) mistakes.add(row, "RoleIcon has to end with _1");
        if (row.integer("RoleID") < 5200 && !row.integer("DebrisID")) mistakes.add(row, "a hero has fragments");
        if (row.integer("RoleID") < 5100 && !keys("TiesInfo", "RoleID").contains(row.number("RoleID")))
            mistakes.add(row, "TiesInfo.xml doesn't say who is close to this hero");
    }

    // The waves of an area come in order and without gaps, and somebody waits in every scene of a stage.
    void waves() {
        std::map<std::string, int> last;
        std::set<std::string> scenes;
        for (const Row& row : tables("sceneInfo").rows) {
            std::string scene = row.text("MapID") + ":" + row.text("Scene");
            int& before = last[scene + ":" + row.text("Area")];
            int wave = row.integer("Waves");
            if (wave < 1 || (wave != before && wave != before + 1))
                mistakes.add(row, fillIn("wave {0} follows wave {1}", wave, before));
            before = wave;
            scenes.insert(scene);
            if (row.integer("Quality") < 1 || row.integer("Count") < 1)
                mistakes.add(row, "a wave has somebody in it, of at least one star");
            if (!row.integer("Boss") == !row.integer("Enemy")) mistakes.add(row, "a wave has either a boss or foes");
        }
        for (const Row& map : tables("Map").rows)
            for (int i = 1; i <= 5 && map.text("Scene" + textOf(i)) != "0"; ++i) {
                std::string scene = map.text("Scene" + textOf(i));
                if (!scenes.contains(map.text("MapID") + ":" + scene)) mistakes.add(map, "nobody waits in " + scene);
                if (!std::filesystem::exists(tables.folder() + "/../scenes/" + scene + ".xml"))
                    mistakes.add(map, "there is no place content/scenes/" + scene + ".xml");
            }
    }

    // A great boss whose script names what isn't there would fight like any other.
    void greatBosses() {
        const auto file = std::filesystem::path(tables.folder()) / "../bosses.xml";
        const XmlDocument scripts = XmlDocument::load(file.lexically_normal());
        for (XmlNode script : scripts.root()) {
            const int id = readInt(script.attribute("hero"), 0);
            const Row* boss = tables("Hero").find("RoleID", id);
            if (!boss) {
                mistakes.add(script.place(), fillIn("there is no boss {0}", id));
                continue;
            }
            for (const std::string& stage : splitNonEmpty(script.attribute("stage"), " "))
                if (std::ranges::none_of(tables("sceneInfo").rows, [&](const Row& wave) {
                        return wave.integer("Boss") == id && wave.text("MapID") == stage;
                    }))
                    mistakes.add(script.place(), fillIn("{0} isn't in stage {1}", boss->text("RoleName"), stage));
            std::set<std::string> skills;
            for (double skill : boss->list("SkillBox"))
                if (const Row* row = tables("Skill").find("ID", skill)) skills.insert(row->text("Name"));
            for (XmlNode phase : script) {
                for (const std::string& name : namesIn(phase, "skills"))
                    if (!skills.contains(name))
                        mistakes.add(phase.place(), boss->text("RoleName") + " has no skill '" + name + "'");
                checkStates(phase);
                for (XmlNode summon : phase) checkStates(summon);
            }
        }
    }
    void checkStates(XmlNode node) {
        for (const char* receiver : {"self", "team", "gives"})
            for (const std::string& name : namesIn(node, receiver))
                if (std::ranges::none_of(tables("Buffer").rows, [&](auto& row) { return row.text("Name") == name; }))
                    mistakes.add(node.place(), "there is no state '" + name + "'");
    }
    // "怒火 8, 疾行 10": each stands before its number.
    static std::vector<std::string> namesIn(XmlNode node, const char* attribute) {
        std::vector<std::string> names;
        for (const std::string& one : splitNonEmpty(node.attribute(attribute), ","))
            if (auto words = splitNonEmpty(one, " "); !words.empty()) names.push_back(words[0]);
        return names;
    }

    void chances() {
        auto sum = [](const std::vector<double>& list) { return std::accumulate(list.begin(), list.end(), 0.0); };
        for (const Row& row : tables("HeroBreak").rows)
            if (sum(row.list("Pro")) != 100) mistakes.add(row, "Pro has to add up to 100");
        for (const Row& row : tables("BattleTown").rows) {
            if (sum(row.list("Prob1")) != 10000 || sum(row.list("Prob2")) != 10000)
                mistakes.add(row, "the chances have to add up to 10000");
            const int kind = row.integer("Type");
            if ((kind != 1 && kind != 2) || row.integer("Price") < 1)
                mistakes.add(row, "a stake is some diamonds (1) or gold (2)");
            if (row.list("FirstGift").size() != 2) mistakes.add(row, "FirstGift is goods and their count");
        }
        for (const Row& row : tables("Map").rows)
            if (sum(row.list("HeroProbability")) > 100) mistakes.add(row, "guests can't be more than certain");
        for (const Row& row : tables("BattleTownRoll").rows) {
            std::vector<double> times = row.list("Times");
            if (times.size() < 34 || *std::min_element(times.begin(), times.end()) < 1 ||
                *std::max_element(times.begin(), times.end()) > 16)
                mistakes.add(row, "a pool has 34 positions from 1 to 16");
        }
        for (const Row& row : tables("Card").rows) {
            auto raises = [](const Row::Column& one) {
                return one.name != "id" && one.name != "Quality" && one.name != "Skill" && readFloat(one.value, 0) > 0;
            };
            if (std::count_if(row.columns.begin(), row.columns.end(), raises) != 2)
                mistakes.add(row, "a card raises two stats");
        }
    }

    void errands() {
        int next = 41;
        for (const Row& row : tables("Legend").rows)
            if (row.integer("Mission") == 2 && row.integer("ID") != next++)
                mistakes.add(row, "the second legend's errands run from 41 without gaps");
        if (next <= 79) mistakes.add(tables("Legend"), "the second legend's errands have to reach 79");
        if (tables("Legend").rows.front().integer("Mission") != 1)
            mistakes.add(tables("Legend"), "the first row belongs to the first legend");
        for (const Row& row : tables("Legend").rows) {
            int asked = 0;
            for (const char* column : {"Count", "EquipmentLv", "RoleStar", "RuneCount", "CardCount", "KyvexCount",
                                       "ItemCount", "GiftTime1", "GiftTime2"})
                asked = std::max(asked, row.integer(column));
            if (asked < 1 || row.integer("RewardItemCount") < 1)
                mistakes.add(row, "an errand asks for something, and brings something");
            const int prize = row.integer("RewardItem"), others = row.integer("Mission") == 1 ? 89 : 35;
            if (prize >= others && prize < others + 13) mistakes.add(row, "its prize raises the other legend's hero");
        }
    }

    void capsulePrices() {
        auto isPrice = [](const std::vector<double>& counts) {
            return counts.size() == 6 && std::ranges::all_of(counts, [](double count) { return count >= 1; });
        };
        for (const Row& row : tables("Capsule").rows)
            if (row.list("CapsuleId").size() != 2 || !isPrice(row.list("Capsule1")) || !isPrice(row.list("Capsule2")))
                mistakes.add(row, "each of six stars costs both of two capsules");
    }

    Tables& tables;
    Mistakes& mistakes;
    std::map<std::string, std::set<double>> known;
};
}

void checkFights(Tables& tables, Mistakes& mistakes) { FightChecks(tables, mistakes).run(); }
