// Items that follow from the heroes, gift boxes, and the shops' rows.
#include "game/core/fragment_sources.h"
#include "tools/balance/goods.h"
#include "tools/tables/table.h"

static Row& itemAt(Table& items, int id) {
    for (Row& row : items.rows)
        if (row.integer("ItemID") == id) return row;
    Row& row = items.add();
    row.set("ItemID", id);
    row.set("PileAmount", 9999);
    return row;
}

// Where a hero's fragments are found: stages that the fragment window leads to, or else codes for other sources.
static std::vector<int> sourcesOf(const Row& hero, Tables& others) {
    using namespace FragmentSource;
    std::vector<int> stages;
    for (const Row& stage : others("Map").rows) {
        const int id = stage.integer("MapID");
        const bool drops =
            (isStory(id) || isPrison(id) || isWorldBoss(id)) && stage.number("DropDebrisProbability") > 0;
        // Badge events give badges for a hero instead of fragments.
        if ((isBadgeEvent(id) || drops) && stage.integer("DropDebrisID") == hero.integer("DebrisID"))
            stages.push_back(id);
    }
    if (!stages.empty()) return stages;
    const int id = hero.integer("RoleID");
    if (std::ranges::count(kTravellers, id)) return {kOwnJourney};
    std::vector<int> givers;
    if (others("Map").at("MapID", kDarkBlade).integer("DropDebrisID") == hero.integer("DebrisID"))
        givers.push_back(kDarkBlade);
    if (hero.integer("Rarity") == 5) givers.push_back(kValuePacks);
    if (isOnMonthCard(id)) givers.push_back(kMonthCard);
    const std::string offer = hero.text("DebrisID") + ":";
    if (std::ranges::any_of(others("DrawShop").rows, [&](auto& row) { return row.text("Item").starts_with(offer); }))
        givers.push_back(kStarShop);
    return givers;
}

const Formula items("Items", [](Table& table, Tables& others) {
    for (const Row& hero : others("Hero").rows) {
        int id = hero.integer("RoleID");
        if (id < 5100 && hero.integer("DebrisID")) {
            int rarity = hero.integer("Rarity");
            Row& item = itemAt(table, hero.integer("DebrisID"));
            item.set("ItemType", 5);
            item.preset("ItemName", "英雄碎片：" + hero.text("RoleName"));
            item.preset("ItemIcon", hero.text("RoleIcon"));
            item.preset("Quality", rarity);
            item.preset("SellPrice", 50 * rarity);
            item.preset("Describe",
                        "拼图的一角，上面画着" + hero.text("RoleName") + "。攒够了就能请到本人，还能进阶。");
            if (const auto sources = sourcesOf(hero, others); !sources.empty()) item.presetList("SceneID", sources);
        }
        if (id > 5100 && id < 5200 && hero.integer("SkinDebris")) {
            // The skin shop shows the description as the skin's title.
            Row& item = itemAt(table, hero.integer("SkinDebris"));
            item.set("ItemType", 12);
            item.preset("ItemName", hero.text("RoleName") + "皮肤碎片");
            item.preset("ItemIcon", hero.text("RoleIcon"));
            item.preset("Quality", hero.integer("SkinRarity"));
            item.preset("SellPrice", 40 * hero.integer("SkinRarity"));
            item.preset("Describe", hero.text("BackIcon"));
        }
    }
    // Rewards of two legends are no goods but promote their hero: codes 35 to 47 and 89 to 101.
    static const int levels[] = {10, 20, 30, 35, 40, 50, 55, 60};
    for (int first : {35, 89})
        for (int i = 0; i < 13; i++) {
            Row& item = itemAt(table, first + i);
            bool isLevel = i < 8;
            item.set("ItemType", 14);
            item.preset("ItemName", isLevel ? "晋升到" + textOf(levels[i]) + "级" : "晋升一星");
            item.preset("ItemIcon", isLevel ? "promotelevel" : "promotestar");
            item.preset("Quality", isLevel ? 4 : 6);
            item.preset("Describe", "任务做到这一步，英雄自己也没想到会长这么快。");
        }
});

const Formula gifts("Gift", [](Table& table, Tables& others) {
    for (Row& row : table.rows)
        for (const char* group : {"GoodID_1", "GoodID_2", "GoodID_3"}) nameGoods(row, group, others);
});

const Formula monthCards("MonthCard", [](Table& table, Tables& others) {
    int id = 0;
    for (Row& row : table.rows) {
        const Row& skin = others("Hero").at("RoleID", row.integer("HeroId"));
        row.preset("ID", ++id);
        row.preset("ItemID", skin.integer("SkinDebris"));
        row.preset("Name", skin.text("BackIcon"));
        row.preset("Quality", skin.integer("SkinRarity"));
    }
});

const Formula shops("Shop", [](Table& table, Tables& others) {
    std::list<Row> authored = std::move(table.rows);
    table.rows.clear();
    int slot = 0, shop = 0;
    for (Row& offer : authored) {
        nameGoods(offer, "GoodsID", others);
        for (double goods : offer.list("GoodsID")) {
            Row& row = table.rows.emplace_back(offer);
            if (row.integer("ShopID") != shop) shop = row.integer("ShopID"), slot = 0;
            row.set("ID", int(table.rows.size()));
            row.set("GoodsID", goods);
            row.preset("Order", ++slot);
            if (shop == 4)
                row.preset("Price", std::vector{0, 300, 500, 750, 1000}.at(
                                        others("Hero").at("RoleID", goods).integer("SkinRarity")));
            if (shop == 5)
                row.preset("Price", 5 * row.integer("Num") * others("Items").at("ItemID", goods).integer("Quality"));
        }
    }
});
