// What must hold for goods and for all that hands them out.
#include <filesystem>
#include <set>
#include <utility>

#include "game/core/fragment_sources.h"
#include "game/core/goods_kinds.h"
#include "tools/tables/check.h"
#include "tools/tables/table.h"

static std::vector<std::vector<std::string>> entries(std::string_view text) {
    std::vector<std::vector<std::string>> all;
    for (const std::string& entry : split(replace(text, "\n", " "), ";")) all.push_back(splitNonEmpty(entry, " "));
    return all;
}

// The table that knows the goods of a kind, and its column. Tables hand out no others.
static const struct {
    GoodsKind kind;
    const char *table, *column;
} kTableOfKind[]{{GoodsKind::Item, "Items", "ItemID"},     {GoodsKind::Rune, "Rune", "ID"},
                 {GoodsKind::Fragment, "Items", "ItemID"}, {GoodsKind::Card, "Card", "id"},
                 {GoodsKind::GiftBox, "Gift", "ID"},       {GoodsKind::Hero, "Hero", "RoleID"},
                 {GoodsKind::Skin, "Hero", "RoleID"},      {GoodsKind::Equipment, "Equipments", "ID"},
                 {GoodsKind::Device, "Kyvex", "ID"},       {GoodsKind::Pack, "Box", "ID"},
                 {GoodsKind::PowerGem, "PowerGem", "ID"}};

// Table and column that name goods: an id, a list of them, or entries like 22:3 and 22=3. Then the lists that run
// beside it.
static const auto kGoods = entries(R"(
    Gift GoodID_1; Gift GoodID_2; Gift GoodID_3; GiftBattle Goods1 Num1; GiftBattle Goods2 Num2 Prob2;
    GiftBattle Goods3 Num3 Prob3; GiftVip Goods1 Goods1num; Box Good GoodNum; Bundle Good GoodNum; Present Good GoodNum;
    MonthCard ItemID; MonthCard HeroId; Shop GoodsID; DrawShop Item; Draw Item; DrawWeek Item ItemNum; PrizeWheel Item;
    LotteryBox itemId; GroupShop itemid; GrouptaskReward item; Login GoodsId GoodsNum1;
    SevenDayTask Item ItemNum; SevenDay Item; Achievement AwardItemID; Medal reward1; Medal reward2;
    MedalReward medal1; MedalReward medal2; Vip freeAwardList; Vip vipGiftList; ActivityInvest Award Number;
    ActivityContinu Award; ActivityWish Award; BuildLevel ItemId ItemNum; BuildBreak ItemId ItemNum;
    BuildBreak ItemShow; BuildReward ItemId Num Prob; BuildCore ItemId ItemNum Prob;
    BuildQuest Constant ConstantNum ConstantProb; BuildQuest ItemId ItemNum ItemProb;
    BuildQuest RareId RareNum PareProb; BuildQuest RewardPreview; Equipments UpId;
    PowerGem ComposeTarget ComposeProb)");

// Fewest and most rows of tables that code reads by place, and the column that counts the places from 1.
static const auto kSizes = entries(R"(
    EquipmentsReset 96 96 ID; Strengthening 58 58 Strenglevel; PowerGemAttribute 28 28 ID;
    KyvexAttribute 10 10 ID; Kyvex 9 9; Rune 35 35; Vip 12 12 vipId; VipInfo 13 13; Box 22 22; GiftVip 6 6 ID;
    GiftBattle 1 99 GiftId; GiftControl 7 7; PrizeWheel 15 999 ID; Login 21 31 id; ActivityInvest 5 5 ID;
    ActivityContinu 1 5; BuildCore 6 6 Id; BuildLevel 180 180; BuildEffect 180 180; BuildReward 60 60;
    GroupTask 6 6 id; GrouptaskReward 5 5 id; GroupPrefix 5 5 level; GroupMsg 23 99; DrawShop 8 99;
    MedalTask 2 99; Airport 12 12 ID; Present 36 36)");

static const auto kRising = entries(R"(
    Vip totalMoney; SevenDay AwardSeven; GrouptaskReward degree; GroupPrefix contribution; ActivityInvest Taget;
    DrawWeek Target; GroupRedPacket chargemin; GroupShop id)");

// Entries like 22:3, and amounts that can't be none
static const auto kCounted =
    entries("Medal reward1; Medal reward2; MedalReward medal1; MedalReward medal2; SevenDay Item");
static const auto kPositive =
    entries(R"(Medal limit; MedalReward exp; MedalTask week_time; MedalTask exp; SevenDayTask Target;
    Airport NeedLevel; Airport AwardExp; Airport Time; BuildReward Num; BuildReward Prob; BuildCore Power;
    BuildCore Time; BuildCore ItemNum; BuildCore Prob; BuildQuest Level; BuildQuest Qtime; BuildQuest ConstantNum;
    BuildQuest ConstantProb; BuildQuest ItemNum; BuildQuest ItemProb; BuildQuest RareNum; BuildQuest PareProb;
    LegendExchange ItemCount; LegendExchange RewardItemCount;
    GroupShop number; GroupShop limit; GroupShop cost; GroupTask day_time; GroupTask contribution; GroupTask money;
    GrouptaskReward number; GroupRedPacket chargemin; GroupRedPacket diamond; GroupRedPacket number)");

static const auto kIcons = entries(R"(
    Items ItemIcon; Gift Icon; Equipments Icon; Rune Icon; Kyvex Icon; PowerGem NameIcon; BuildCore PicName;
    BuildQuest PicName; Medal photo; Buffer Icon; Card icon; Skill Icon)");

// Rows that code names, one by one or as a span.
static const auto kNeeded = entries(R"(
    Items ItemID 1-24 26-32 48 57-64 84-88 102-111 200 501 502 2001-2005 2007-2013 2015-2024 2032 2055-2057 2063 2067
                 2106 2175 2176 2193 2197-2199 2201 2207;
    Gift ID 4001-4020 4023-4027; GiftControl GiftId 10-16; IosDailyActivityConfig ID 100; Achievement ID 125;
    PackTurn Pack card0-1 medal0-1 gold0-4 diamonds0-5 pack0-15 growth0-1 advance0-1 again0-4 double skincard member
                  chengjun jinghuan brothers lastform)");

bool isGoods(int id, Tables& tables) {
    for (auto& [kind, table, column] : kTableOfKind)
        if (kind == kindOf(id)) return tables(table).find(column, id);
    return false;
}

static void checkReferences(Tables& tables, Mistakes& mistakes) {
    std::set<int> known = {0};  // for none
    for (const auto& columns : kGoods)
        for (const Row& row : tables(columns[0]).rows) {
            std::vector<std::string> entries = splitNonEmpty(row.text(columns[1]), ",");
            for (const std::string& entry : entries) {
                int id = readInt(entry.substr(0, entry.find_first_of(":=")), -1);
                if (known.contains(id)) continue;
                if (isGoods(id, tables)) known.insert(id);
                else mistakes.add(row, columns[1] + " names unknown goods: " + entry);
            }
            for (size_t i = 2; i < columns.size(); i++)
                if (splitNonEmpty(row.text(columns[i]), ",").size() != entries.size())
                    mistakes.add(row, columns[i] + " isn't as long as " + columns[1]);
        }
}

static void checkAmounts(Tables& tables, Mistakes& mistakes) {
    for (const auto& column : kCounted)
        for (const Row& row : tables(column[0]).rows)
            for (const std::string& entry : splitNonEmpty(row.text(column[1]), ",")) {
                std::vector<std::string> parts = split(trim(entry), ":");
                if (parts[0] != "0" && (parts.size() < 2 || readInt(parts[1], 0) < 1))
                    mistakes.add(row, column[1] + " doesn't say how many: " + entry);
            }
    for (const auto& column : kPositive)
        for (const Row& row : tables(column[0]).rows)
            if (const auto values = row.list(column[1]); values.empty() || std::ranges::min(values) < 1)
                mistakes.add(row, column[1] + " has to be more than 0");
}

// "gold0-4": gold0, gold1 and so on
static std::vector<std::string> namesOf(const std::string& span) {
    const size_t number = span.find_first_of("0123456789"), dash = span.find('-');
    if (dash == std::string::npos) return {span};
    std::vector<std::string> names;
    for (int i = parseInt(span.substr(number, dash - number)); i <= parseInt(span.substr(dash + 1)); i++)
        names.push_back(span.substr(0, number) + textOf(i));
    return names;
}

static void checkPlaces(Tables& tables, Mistakes& mistakes) {
    for (const auto& size : kSizes) {
        const Table& table = tables(size[0]);
        int count = int(table.rows.size()), place = 0;
        if (count < parseInt(size[1]) || count > parseInt(size[2]))
            mistakes.add(table, fillIn("has {0} rows, wanted are {1} to {2}", count, size[1], size[2]));
        if (size.size() < 4) continue;
        for (const Row& row : table.rows)
            if (row.integer(size[3]) != ++place) mistakes.add(row, fillIn("{0} should be {1}", size[3], place));
    }
    for (const auto& column : kRising) {
        double last = -1;
        for (const Row& row : tables(column[0]).rows) {
            if (row.number(column[1]) <= last) mistakes.add(row, column[1] + " has to rise");
            last = row.number(column[1]);
        }
    }
    for (const auto& needed : kNeeded) {
        std::set<std::string> there;
        for (const Row& row : tables(needed[0]).rows) there.insert(row.text(needed[1]));
        for (size_t i = 2; i < needed.size(); i++)
            for (const std::string& name : namesOf(needed[i]))
                if (!there.contains(name)) mistakes.add(tables(needed[0]), "code needs the row " + name);
    }
    int honour = 0;
    for (const Row& row : tables("PackTurn").rows)
        if (row.integer("Honour") < std::exchange(honour, row.integer("Honour")))
            mistakes.add(row, "a pack can't open before the one above it");
}

// Portraits, which end in _1, are drawn by the game itself.
static void checkIcons(Tables& tables, Mistakes& mistakes) {
    std::set<std::string> sprites;
    for (auto& file : std::filesystem::directory_iterator(tables.folder() + "/../sprites")) {
        XmlDocument document = XmlDocument::load(file.path());
        for (XmlNode sprite : document.root()) sprites.insert(lowerCase(sprite.attribute("name")));
    }
    for (const auto& column : kIcons)
        for (const Row& row : tables(column[0]).rows)
            if (std::string name = row.text(column[1]); !name.ends_with("_1") && !sprites.contains(lowerCase(name)))
                mistakes.add(row, "there is no sprite '" + name + "'");
}

static void checkShops(Tables& tables, Mistakes& mistakes) {
    constexpr int kGloryMall = 3, kGloryPlaces = 6, kSlots = 6;
    std::map<int, int> odds;
    std::set<int> seen;
    int glory = 0;
    for (const Row& row : tables("Shop").rows) {
        bool isNew = seen.insert(row.integer("GoodsID")).second;
        if (row.integer("ShopID") == 1) {
            odds[row.integer("Order")] += row.integer("AppearOdds");
            if (row.integer("Order") > kSlots)
                mistakes.add(row, "the first shop shows " + textOf(kSlots) + " slots, not this one");
            if (!isNew) mistakes.add(row, "the first shop finds its goods by their id: they may stand there only once");
        }
        if (row.integer("ShopID") == kGloryMall && ++glory > kGloryPlaces)
            mistakes.add(row, "the glory mall shows " + textOf(kGloryPlaces) + " rows, not this one");
        if (row.integer("Order") == -1 && row.integer("Price") % 10)
            mistakes.add(row, "the legendary offer is cut by tenths: its price has to end in 0");
    }
    for (auto [slot, sum] : odds)
        if (sum != 100) mistakes.add(tables("Shop"), fillIn("the odds of slot {0} add up to {1}", slot, sum));

    for (int id : {4012, 4014, 4017, 4019}) {
        const Row& draw = tables("Gift").at("ID", id);
        if (draw.integer("GoodNum_1") + draw.integer("GoodNum_2") + draw.integer("GoodNum_3") != 10)
            mistakes.add(draw, "ten draws are not ten");
    }
}

// Somebody gives them, and those that are told to be in the shop's packs are there.
static void checkFragments(Tables& tables, Mistakes& mistakes) {
    std::set<double> packed;
    for (const Row& pack : tables("Box").rows)
        for (double goods : pack.list("Good")) packed.insert(goods);
    for (const Row& hero : tables("Hero").rows) {
        const int fragment = hero.integer("DebrisID");
        const Row* item =
            kindOf(hero.integer("RoleID")) == GoodsKind::Hero ? tables("Items").find("ItemID", fragment) : nullptr;
        const auto sources = item ? item->list("SceneID") : std::vector<double>();
        const bool isInPacks = std::ranges::count(sources, FragmentSource::kValuePacks);
        if (item && (sources.empty() || (isInPacks && !packed.contains(fragment))))
            mistakes.add(hero, "no stage of Map.xml and no pack of Box.xml gives this hero's fragments");
    }
}

// Its buildings never stand still: each step takes something, and each ability does something. Only rare quests wait
// for a great airport.
static void checkHometown(Tables& tables, Mistakes& mistakes) {
    constexpr int kCabin = 3, kRareQuests = 3, kTopLevel = 30;
    for (const Row& row : tables("BuildLevel").rows) {
        std::vector<double> costs = row.list("ItemNum");
        if (row.integer("Level") > 1) costs.insert(costs.end(), {row.number("Price"), row.number("Time")});
        if (!costs.empty() && std::ranges::min(costs) < 1) mistakes.add(row, "a level takes goods, gold and time");
        if (row.integer("TagLv") > kTopLevel) mistakes.add(row, "the command tower never gets to TagLv");
    }
    for (const Row& row : tables("BuildEffect").rows) {
        const int building = row.integer("Id"), timeSaved = building < kCabin ? -1 : building == kCabin;
        int place = 0;
        for (double value : row.list("Num")) {
            const bool isShare = place == timeSaved || (building > kCabin && place == kRareQuests);
            place++;
            if (isShare ? value < 0 || value >= 1 : value <= 0)
                mistakes.add(row, fillIn("its ability {0} can't be {1}", place, value));
        }
    }
}

// Its shop sells one gift, which is a box, and always has something to choose from. What is given to it costs
// something.
static void checkGuild(Tables& tables, Mistakes& mistakes) {
    constexpr int kLeast[]{1, 8, 4}, kGiveGold = 5, kGiveDiamonds = 6;
    int ofType[std::size(kLeast)]{};
    for (const Row& row : tables("GroupShop").rows) {
        const int type = row.integer("type"), currency = row.integer("cost_type");
        if (type < 0 || type >= int(std::size(kLeast))) mistakes.add(row, "type has to be 0, 1 or 2");
        else ofType[type]++;
        if (currency != 1 && currency != 2) mistakes.add(row, "cost_type has to be 1 or 2");
        if ((type == 0) != (kindOf(row.integer("itemid")) == GoodsKind::GiftBox))
            mistakes.add(row, "the gift has to be a box, and nothing else");
    }
    for (size_t type = 0; type < std::size(kLeast); type++)
        if (ofType[type] < kLeast[type] || (!type && ofType[type] > 1))
            mistakes.add(tables("GroupShop"), fillIn("has {0} rows of type {1}", ofType[type], int(type)));
    for (const Row& row : tables("GroupTask").rows)
        if ((row.integer("gold") > 0) != (row.integer("id") == kGiveGold) ||
            (row.integer("diamond") > 0) != (row.integer("id") == kGiveDiamonds) || row.integer("gold") < 0 ||
            row.integer("diamond") < 0)
            mistakes.add(row, "only the two donations cost something");
}

void checkGoods(Tables& tables, Mistakes& mistakes) {
    checkReferences(tables, mistakes);
    checkAmounts(tables, mistakes);
    checkPlaces(tables, mistakes);
    checkIcons(tables, mistakes);
    checkShops(tables, mistakes);
    checkFragments(tables, mistakes);
    checkHometown(tables, mistakes);
    checkGuild(tables, mistakes);
}
