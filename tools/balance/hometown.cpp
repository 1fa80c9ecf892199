// The hometown: its buildings' costs and abilities level by level, and what comes back from expeditions.
#include "tools/balance/goods.h"
#include "tools/tables/table.h"

// Ids from kFirstAirport up get quest levels. BuildEffect writes ids 1 to kLastBuilding, whatever
// BuildLevel's authors list, so one more building needs that number raised.
static const int kTopLevel = 30, kFirstAirport = 4, kLastBuilding = 6;

// A value that runs evenly from the first level to the last.
static double between(double from, double to, int level) {
    // Rounded to hundredths: from 10 to 20, level 15 gives 10 + 10 * 14 / 29, which is 14.83.
    return std::round(100 * (from + (to - from) * (level - 1) / (kTopLevel - 1))) / 100;
}

// Levels of the quests, and the airport's level that brings them. An airport offers its two or three hardest kinds.
static const int kQuestLevels[] = {5, 10, 20, 30, 40, 50}, kQuestsFrom[] = {1, 4, 8, 13, 18, 23};
// The list rises, so dropping from the front keeps the hardest: level 13 has reached 5, 10, 20 and
// 30 and offers 10, 20 and 30. From level 1 on it is never empty, and BuildEffect relies on that
// when it takes the last one.
static std::vector<int> offeredQuests(int airportLevel) {
    std::vector<int> offered;
    for (int i = 0; i < 6; i++)
        if (airportLevel >= kQuestsFrom[i]) offered.push_back(kQuestLevels[i]);
    size_t most = airportLevel < 10 ? 2 : 3;
    if (offered.size() > most) offered.erase(offered.begin(), offered.end() - most);
    return offered;
}

// What a level costs in goods: its band names them with their counts at the band's first and last level.
static void setMaterials(Row& row, int level, double effort, const std::list<Row>& bands) {
    // A band starts where the one before it ended, so bands must stand in rising order of "to".
    // With bands to 10 and to 20, level 15 is halfway through the second, and level 11 is already
    // a tenth of the way from its first count. A level above the last band gets no goods.
    int start = 1;
    for (const Row& band : bands) {
        if (!band.has("to")) continue;
        int end = band.integer("to");
        if (level > end) {
            start = end;
            continue;
        }
        // A copy, because spreadGoods takes the note away and adds columns for the reckoning,
        // while the same band is read again for other levels and buildings.
        Row costs = band;
        spreadGoods(costs, "materials", {"ids", "first", "last"});
        std::vector<double> first = costs.list("first"), last = costs.list("last"), counts;
        for (size_t i = 0; i < first.size(); i++) {
            double count = first[i] + (last[i] - first[i]) * (level - start) / (end - start);
            counts.push_back(std::round(effort * count));
        }
        row.set("ItemId", costs.text("ids"));
        row.setList("ItemNum", counts);
        return;
    }
}

const Formula buildLevels("BuildLevel", [](Table& table, Tables&) {
    std::list<Row> authored = std::move(table.rows);
    // A list that was moved from is valid but not surely empty, and the new rows must start from
    // nothing.
    table.rows.clear();
    for (Row& building : authored) {
        // Buildings and cost bands share the authored table: what has an Id is a building, what
        // has a "to" is a band for setMaterials.
        if (!building.has("Id")) continue;
        double effort = building.take("effort", 1);
        for (int level = 1; level <= kTopLevel; level++) {
            Row& row = table.rows.emplace_back(building);
            row.tag = table.rowTag();
            row.set("Level", level);
            if (row.integer("Id") >= kFirstAirport) row.setList("QuestLv", offeredQuests(level));
            bool isGiven = level == 1;
            row.set("PriceType", 2);
            // Cut down to a multiple of 50, while the time below is rounded up so that level 2
            // still takes 1 at effort 1. With that effort, level 10 costs 50 * 252 = 12600 and
            // takes 76.
            row.set("Price", isGiven ? 0 : 50 * int(effort * 4 * std::pow(level, 1.8)));
            row.set("Time", isGiven ? 0 : int(std::ceil(effort * .6 * std::pow(level - 1, 2.2))));
            if (level > 2) setMaterials(row, level, effort, authored);
        }
    }
});

// Each remake costs twice what the level before it did, and half a day or a day.
const Formula buildBreaks("BuildBreak", [](Table& table, Tables& others) {
    int step = 0, building = 0;
    for (Row& row : table.rows) {
        row.tag = table.rowTag();
        // Counts the rows of one building, so these must stand together. Three rows in a run get
        // steps 0, 1 and 2, with LvMax 10, 20 and 30 and prices 0, 20000 and 80000. Step 0 is how
        // a building begins and costs no goods.
        step = row.integer("ID") == building ? step + 1 : 0;
        building = row.integer("ID");
        row.preset("ChangeLv", step);
        row.preset("LvMax", 10 * (step + 1));
        row.preset("BreakMax", 2);
        row.preset("VipLv", 0);
        row.preset("PriceType", 2);
        row.preset("Price", 20000 * step * step);
        row.preset("Time", 360 * step);
        if (step == 0) continue;
        // Step 1 looks up level 10, the LvMax of the step before. Only the counts are doubled; the
        // ids are copied as they are, so both lists still match place by place.
        for (const Row& level : others("BuildLevel").rows)
            if (level.integer("Id") == building && level.integer("Level") == 10 * step) {
                std::vector<double> counts = level.list("ItemNum");
                for (double& count : counts) count *= 2;
                row.preset("ItemId", level.text("ItemId"));
                row.presetList("ItemNum", counts);
            }
    }
});

const Formula buildEffects("BuildEffect", [](Table& table, Tables&) {
    std::list<Row> properties = std::move(table.rows);
    table.rows.clear();
    for (int building = 1; building <= kLastBuilding; building++)
        for (int level = 1; level <= kTopLevel; level++) {
            // Values follow the order of the property rows that name this building, so moving a
            // row changes what a place in Num means. A property is the hardest quest on offer, or
            // "each" times the steps reached, or an even run. Steps 5, 10 and 20 with 2 each give
            // 4 at level 12.
            std::vector<double> values;
            for (Row& property : properties) {
                std::vector<double> ids = property.list("Id"), steps = property.list("steps");
                if (!std::count(ids.begin(), ids.end(), building)) continue;
                if (property.has("quests")) values.push_back(offeredQuests(level).back());
                else if (!steps.empty())
                    values.push_back(
                        property.number("each", 1) *
                        double(std::count_if(steps.begin(), steps.end(), [&](double from) { return level >= from; })));
                else values.push_back(between(property.number("from"), property.number("to"), level));
            }
            Row& row = table.add();
            row.set("Id", building);
            row.set("Level", level);
            row.setList("Num", values);
        }
});

const Formula buildRewards("BuildReward", [](Table& table, Tables&) {
    std::list<Row> made = std::move(table.rows);
    table.rows.clear();
    for (int building : {1, 2})
        for (int level = 1; level <= kTopLevel; level++) {
            std::vector<int> ids, counts, weights;
            for (Row& goods : made) {
                if (goods.integer("Id") != building) continue;
                ids.push_back(goods.integer("item"));
                // The fraction is dropped: from 10 to 20, level 15 brings 14. The three lists
                // belong together by place.
                counts.push_back(int(between(goods.number("from"), goods.number("to"), level)));
                weights.push_back(goods.integer("weight"));
            }
            Row& row = table.add();
            row.set("Id", building);
            row.set("Blevel", level);
            row.setList("ItemId", ids);
            row.setList("Num", counts);
            row.setList("Prob", weights);
        }
});

const Formula buildCores("BuildCore", [](Table& table, Tables& others) {
    for (Row& row : table.rows) {
        spreadGoods(row, "goods", {"ItemId", "ItemNum", "Prob"});
        // Finds the first level at which building 3 has a first value as high as this row's Id. It
        // needs BuildEffect's levels in rising order, and the property meant here to be the first
        // that names building 3. If no level reaches the Id, Lv is not set here.
        for (const Row& cabin : others("BuildEffect").rows)
            if (cabin.integer("Id") == 3 && cabin.list("Num")[0] >= row.integer("Id")) {
                row.preset("Lv", cabin.integer("Level"));
                break;
            }
    }
});

// Harder and finer quests take longer and bring more; the fine ones seldom turn up.
const Formula buildQuests("BuildQuest", [](Table& table, Tables&) {
    static const double chance[] = {0, .95, .85, .7, .5, .35, .2};
    static const int minutes[] = {20, 40, 90, 180, 300, 480};
    int airport = 0, count = 0;
    for (Row& row : table.rows) {
        if (row.integer("BuildId") != airport) airport = row.integer("BuildId"), count = 0;
        // Rows of an airport must stand together, three to an area and at most 18, since minutes
        // has six entries. Quality climbs within an area and slowly between them: 1 to 3 in the
        // first, 2 to 4 in the next two, 4 to 6 in the last. count is raised only below, so ids
        // begin at 1 past the hundred.
        int area = count / 3, quality = std::min(6, 1 + (area + 1) / 2 + count % 3);
        row.tag = table.rowTag();
        row.preset("Id", 100 * airport + ++count);
        row.preset("Quality", quality);
        row.preset("QProb", chance[quality]);
        row.preset("Qtime", minutes[area] + minutes[area] * quality / 10);
        row.preset("BigProb", .05 * quality);
        double more = (1 + .8 * area) * (1 + .2 * quality);
        static const struct {
            const char *note, *ids, *counts, *weights;
        } pools[] = {{"sure", "Constant", "ConstantNum", "ConstantProb"},
                     {"bag", "ItemId", "ItemNum", "ItemProb"},
                     {"rare", "RareId", "RareNum", "PareProb"}};
        for (const auto& pool : pools) {
            spreadGoods(row, pool.note, {pool.ids, pool.counts});
            std::vector<int> counts, weights;
            for (double least : row.list(pool.counts)) {  // what comes singly is precious and grows slowly
                // In the third area at quality 3, more is 2.6 * 1.6 = 4.16: five of something
                // become 21, a single one becomes 2.
                counts.push_back(int(std::round(least == 1 ? std::sqrt(more) : least * more)));
                weights.push_back(100);
            }
            row.setList(pool.counts, counts);
            row.setList(pool.weights, weights);
        }
        // Has to follow the pools, which fill both id columns.
        row.preset("RewardPreview", row.text("RareId") + "," + row.text("ItemId"));
    }
});
