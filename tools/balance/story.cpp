// The story's lines, the long errands of two heroes, and what they bring.
#include <array>

#include "tools/balance/strength.h"
#include "tools/tables/table.h"

const Formula dialogues("Dialogue", [](Table& table, Tables&) {
    int id = 0;
    for (Row& row : table.rows) {
        // A row may name in "left" who takes position 1; without it that is yidi. The other
        // speakers get 2, and a line that nobody speaks gets 0.
        std::string who = row.takeText("who"), left = row.takeText("left", "yidi");
        // IDs follow the order of the rows, so a line put in between shifts the ID of each one
        // after it.
        row.set("ID", ++id);
        row.set("MapChapter", row.takeText("chapter"));
        row.set("Model", who.empty() ? "null" : who);
        row.set("Position", who.empty() ? 0 : who == left ? 1 : 2);
        row.preset("Icon", "无");
    }
});

namespace {
// The two numbers go to Type and ArerType, and the text becomes TaskInfo unless the row brings its
// own.
struct Errand {
    int type, condition;
    const char* text;
};
// What there is to do: "prison 3" is three wins there. The others name what counts as well: "runes 3:5" is five runes
// of quality 3.
const std::map<std::string, Errand> kWins = {
    {"prison", {1, 1, "在宇宙监狱获胜"}}, {"guard", {1, 2, "完成警备队任务"}},    {"tower", {1, 3, "攻下能量塔"}},
    {"duel", {1, 4, "在竞技场获胜"}},     {"league", {1, 5, "在荣誉之战获胜"}},   {"boss", {1, 6, "打赢今天的首领"}},
    {"story", {1, 7, "通关剧情关卡"}},    {"past", {1, 8, "赢得骥晗的传说之战"}},
};
// The number is the Type. Then come the columns for the two halves of the pair, and the words
// shown: "runes 3:5" puts 3 into RuneColor and 5 into RuneCount.
const std::map<std::string, std::pair<int, std::array<const char*, 3>>> kOthers = {
    {"spend", {2, {"ItemId", "ItemCount", "交出"}}},         {"stars", {4, {"RoleId", "RoleStar", "提升星级："}}},
    {"runes", {5, {"RuneColor", "RuneCount", "源晶"}}},      {"cards", {6, {"CardStar", "CardCount", "卡牌"}}},
    {"devices", {7, {"KyvexStar", "KyvexCount", "变身器"}}},
};
// What exactly is asked for: a hero, some goods, or a quality
std::string askedFor(const std::string& errand, int what, Tables& others) {
    const char* text = kOthers.at(errand).second[2];
    if (errand == "stars") return text + others("Hero").at("RoleID", what).text("RoleName");
    if (errand == "spend") return text + others("Items").at("ItemID", what).text("ItemName");
    // As their names in the bag begin; those of the first quality are dust.
    static constexpr std::array kGrades{"", "初级", "中级", "高级", "顶级", ""};
    static constexpr std::array kStars{"一星", "二星", "三星", "四星", "五星", "六星"};
    // Qualities count from 1: "cards 3:2" takes index 2 and reads 收集三星卡牌. Anything but 1 to 6
    // throws in at(). Both arrays need the same length, or the choice between them has no common
    // type; the blank at the end of kGrades sees to that.
    return std::string("收集") + (errand == "runes" ? kGrades : kStars).at(size_t(what - 1)) + text;
}
}

const Formula errands("Legend", [](Table& table, Tables& others) {
    // Indexed by Mission, which must stay within 0 to 2. Mission 1 counts from 1 and Mission 2
    // from 41, so a 41st errand of Mission 1 would take an ID of Mission 2.
    int ids[] = {0, 0, 40};
    for (Row& row : table.rows) {
        row.set("ID", ++ids[row.integer("Mission")]);
        // Zeros come first, and the branches below then overwrite just the columns that their kind
        // of errand uses.
        for (const char* column :
             {"Type", "ArerType", "Count", "EquipmentId", "EquipmentLv", "RoleId", "RoleStar", "RuneColor", "RuneCount",
              "CardStar", "CardCount", "KyvexStar", "KyvexCount", "ItemId", "ItemCount", "GiftTime1", "GiftTime2"})
            row.preset(column, 0);
        std::vector<std::string> words = split(row.takeText("to"), " ");
        if (words.size() != 2) row.fail("an errand is a word and what counts, like 'prison 3'");
        std::string info;
        if (auto win = kWins.find(words[0]); win != kWins.end()) {
            row.set("Type", win->second.type);
            row.set("ArerType", win->second.condition);
            row.set("Count", words[1]);
            info = win->second.text;
        } else if (words[0] == "gear") {
            row.set("Type", 3);
            row.set("EquipmentLv", words[1]);
            const bool stopsThere = row.integer("Mission") == 2;
            info = "把一件装备升到" + words[1] + (stopsThere ? "级，不多不少" : "级");
        } else if (words[0] == "light") {  // light stones used up, 22 or 23
            std::vector<std::string> pair = split(words[1], ":");
            row.set("Type", 8);
            // "light 22:10" puts 10 into GiftTime1; any other goods count in GiftTime2. Without
            // the colon at(1) throws.
            row.set(pair[0] == "22" ? "GiftTime1" : "GiftTime2", pair.at(1));
            info = "召唤时用掉" + others("Items").at("ItemID", std::stoi(pair[0])).text("ItemName");
        } else if (auto other = kOthers.find(words[0]); other != kOthers.end()) {
            std::vector<std::string> pair = split(words[1], ":");
            auto& [type, columns] = other->second;
            row.set("Type", type);
            row.set(columns[0], pair[0]);
            row.set(columns[1], pair.at(1));
            // Goods to hand over have their number in Count too: "spend 18:500" sets both
            // ItemCount and Count to 500.
            if (type == 2) row.set("Count", pair[1]);
            info = askedFor(words[0], std::stoi(pair[0]), others);
        } else row.fail("there is no errand '" + words[0] + "'");
        // An errand tied to a map names that map instead of what was put together above. This has
        // to come before MapID is preset to 0, since has() tells the two cases apart.
        if (row.has("MapID")) info = "打赢「" + others("Map").at("MapID", row.integer("MapID")).text("MapName") + "」";
        row.preset("TaskInfo", info);
        row.preset("MapID", 0);

        std::vector<std::string> prize = split(row.takeText("prize"), ":");
        row.set("RewardItem", prize[0]);
        // "18:500" is 500 pieces of goods 18, and a bare "18" is one.
        row.set("RewardItemCount", prize.size() > 1 ? prize[1] : "1");
        row.preset("TaskReward", "");
    }
});

// Two kinds of capsules make a form: most of the way is to have him at all, then each star costs more than the last.
const Formula capsules("Capsule", [](Table& table, Tables& others) {
    for (Row& row : table.rows) {
        row.set("ID", others("Hero").at("RoleID", row.integer("HeroID")).integer("DebrisID"));
        double price = row.take("price", 1);
        std::vector<int> first, second;
        // The first number is for having him, the other five for the stars. Fractions are cut off:
        // at a price of 0.5 the 55 becomes 27 of the first kind and 16 of the second.
        for (int star : {40, 20, 30, 40, 55, 75}) {
            first.push_back(int(star * price));
            second.push_back(int(star * price * 0.6));
        }
        row.presetList("Capsule1", first);
        row.presetList("Capsule2", second);
    }
});

// The players whom the publisher brings along: from one who has just found the arena to the best there are. See
// tools/rivals.
const Formula rivals("VirtualData", [](Table& table, Tables& others) {
    std::vector<int> heroes;
    for (const Row& hero : others("Hero").rows)
        if (hero.integer("RoleID") <= 5035 && hero.integer("RoleID") != 5025) heroes.push_back(hero.integer("RoleID"));
    constexpr int count = 80;
    for (int i = 0; i < count; ++i) {
        Row& row = table.add();
        row.set("uid", 900001 + i);
        row.set("PlayerLv", 10 + i * 21 / count);
        row.set("score", 1000 + i * 25);
        // Worked from left to right: the last digit of i * 7, times i, over 60. It jumps between
        // neighbours but its peaks grow, with 0 for i = 70 and 11 for i = 77.
        row.set("vip", i * 7 % 10 * i / 60);
        std::vector<int> team, levels, stars;
        for (int place = 0; place < 3; ++place) {
            // The first player has levels 8, 9 and 10, the last one 59, 60 and 60, where the cap
            // holds.
            const int level = std::min(60, 8 + i * 52 / count + place);
            // Steps of 11 give three different heroes unless the number of heroes divides 22.
            team.push_back(heroes[(i * 7 + place * 11) % heroes.size()]);
            levels.push_back(level);
            stars.push_back(ordinaryAt(level).stars);
        }
        row.setList("roleId", team);
        row.setList("roleLv", levels);
        row.setList("roleStar", stars);
        // A curve of its own, from 6000 to 61537, which doesn't look at the team: changing levels
        // or stars above leaves it as it is.
        row.set("power", 6000 + i * i * 7 + i * 150);
    }
});
