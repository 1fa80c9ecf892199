// Presents of all kinds: what tasks, levels, seasons and festivals hand out.
#include <cmath>

#include "engine/base/numbers.h"
#include "tools/balance/goods.h"
#include "tools/tables/table.h"

// Tables whose rows just give something: "id:count" entries that end up in two lists.
static Formula presents(const char* table, const char* ids, const char* counts) {
    return Formula(table, [=](Table& table, Tables&) {
        for (Row& row : table.rows) spreadGoods(row, "gives", {ids, counts});
    });
}
const Formula simplePresents[] = {
    presents("Login", "GoodsId", "GoodsNum1"),     presents("SevenDayTask", "Item", "ItemNum"),
    presents("GiftVip", "Goods1", "Goods1num"),    presents("DrawWeek", "Item", "ItemNum"),
    presents("ActivityInvest", "Award", "Number"), presents("Box", "Good", "GoodNum"),
    presents("Bundle", "Good", "GoodNum"),         presents("Present", "Good", "GoodNum")};

// Each pack waits for more honour than the one before it.
const Formula packTurns("PackTurn", [](Table& table, Tables&) {
    int honour = 0;
    for (Row& row : table.rows) row.set("Honour", honour += int(row.take("after")));
});

const Formula battleGifts("GiftBattle", [](Table& table, Tables&) {
    int id = 0;
    for (Row& row : table.rows) {
        row.preset("GiftId", ++id);
        spreadGoods(row, "sure", {"Goods1", "Num1"});
        spreadGoods(row, "first", {"Goods2", "Num2", "Prob2"});
        spreadGoods(row, "second", {"Goods3", "Num3", "Prob3"});
    }
});

const Formula prizeWheels("PrizeWheel", [](Table& table, Tables&) {
    int id = 0;
    for (Row& row : table.rows) row.preset("ID", ++id);
});

// Help is found by its place in the table: what the author left out before it is filled up.
const Formula guildHelp("GroupMsg", [](Table& table, Tables&) {
    for (int place = table.rows.front().integer("id") - 1; place >= 0; place--) {
        Row& row = table.rows.emplace_front(Row{table.rowTag(), table.name, {}});
        row.set("id", place);
        row.set("describe", "");
    }
});

const Formula achievements("Achievement", [](Table& table, Tables&) {
    static const char* numerals[] = {"一", "二", "三", "四", "五", "六"};
    std::list<Row> authored = std::move(table.rows);
    table.rows.clear();
    for (Row& one : authored) {
        std::string target = one.takeText("target"), steps = one.takeText("steps");
        if (target.empty()) table.rows.push_back(one);
        int step = 0;
        for (const std::string& entry : splitNonEmpty(steps, ",")) {
            std::vector<std::string> numbers = split(entry, ":");
            Row& row = table.rows.emplace_back(one);
            row.tag = table.rowTag();
            row.set("ID", one.integer("ID") + step);
            row.set("Name", one.text("Name") + "·" + numerals[step++]);
            row.set(target, trim(numbers.at(0)));
            row.set("AwardDiamond", trim(numbers.at(1)));
        }
    }
});

// Entries that take turns, separated by commas; an entry's own goods by blanks.
static std::string turn(const std::string& entries, int number) {
    std::vector<std::string> all = split(entries, ",");
    return replace(trim(all[number % all.size()]), " ", ",");
}

const Formula medalRewards("MedalReward", [](Table& table, Tables&) {
    std::list<Row> themes = std::move(table.rows);
    table.rows.clear();
    for (Row& theme : themes)
        for (int level = 1; level <= 50; level++) {
            Row& row = table.add();
            bool isTop = level % 10 == 0;
            row.set("Type", theme.integer("Type"));
            row.set("level", level);
            row.set("exp", 200 + 20 * (level / 10));
            row.set("medal1", turn(theme.text(isTop ? "freeTop" : "free"), level - 1 - level / 10));
            row.set("medal2", turn(theme.text(isTop ? "paidTop" : "paid"), level - 1 - level / 10));
        }
});

// What a level of honour brings, one line each. A line that says the same as on the level before isn't new.
struct Perk {
    const char *column, *text;
};
static const Perk kPerks[] = {{"addEnergyCeiling", "体力上限增加{0}点"},
                              {"expMulitple", "过关的经验变为{0}倍"},
                              {"coinMulitple", "过关的金币变为{0}倍"},
                              {"addEnergyTimes", "每天可用{0}次体力回复器"},
                              {"addPvpTimes", "每天可加购{0}0次竞技场挑战"},  // ten at a time
                              {"addCoinExchangeTimes", "每天可兑换{0}次金币"},
                              {"addSkinRefreshTimes", "皮肤商店每天多刷新{0}次"},
                              {"addTownTimes", "每天多登{0}次能量塔"},
                              {"addBigboss", "每天多接{0}次警备队任务"}};

// "id=count,..." at "id:price, ...", in whole steps
static int worthOf(const Row& row, const std::string& goods, const std::string& prices, int step) {
    std::map<std::string, double> priceOf;
    for (const std::string& entry : split(prices, ",")) {
        auto parts = split(trim(entry), ":");
        priceOf[parts.at(0)] = readDouble(parts.at(1)).value();
    }
    double worth = 0;
    for (const std::string& entry : split(goods, ",")) {
        auto parts = split(entry, "=");
        auto price = priceOf.find(parts[0]);
        if (price == priceOf.end() || parts.size() != 2) row.fail("prices don't say what '" + entry + "' is worth");
        worth += price->second * parseInt(parts[1]);
    }
    return step * int(std::round(worth / step));
}

const Formula vips("Vip", [](Table& table, Tables&) {
    std::vector<std::string> privileges;
    const Row* before = nullptr;
    for (Row& row : table.rows) {
        int level = row.integer("vipId");
        std::vector<std::string> fresh, old = privileges;
        if (row.has("addPrivilege")) {
            fresh.push_back(row.text("addPrivilege") == "扫荡" ? "打过三星的关卡可以扫荡" : "战斗中可以自动战斗");
            privileges.push_back(fresh.back());
        }
        for (const Perk& perk : kPerks) {
            std::string value = row.text(perk.column);
            if (value != "0")
                (before && before->text(perk.column) == value ? old : fresh).push_back(fillIn(perk.text, value));
        }
        row.preset("vipName", "至尊" + textOf(level));
        row.preset("describNew", join(fresh, "\\n"));
        row.preset("describOld", join(old, "\\n"));
        row.preset("headBox", (level + 1) / 2);
        row.preset("freeAwardList", replace(replace(row.takeText("free"), " ", ""), ":", "="));
        row.preset("vipGiftList", replace(replace(row.takeText("gift"), " ", ""), ":", "="));
        const std::string prices = row.takeText("prices");
        const int giftValue = worthOf(row, row.text("vipGiftList"), prices, 40);
        row.preset("awardValue", worthOf(row, row.text("freeAwardList"), prices, 10));
        row.preset("giftValue", giftValue);
        row.preset("giftPrice", giftValue / 4);
        row.preset("giftDiscount", "2.5");
        before = &row;
    }
});

const Formula vipInfos("VipInfo", [](Table& table, Tables& others) {
    auto bonus = [&](int level, const char* pattern) -> std::string {
        const Row* vip = others("Vip").find("vipId", level);
        return vip ? fillIn(pattern, vip->text("expMulitple"), vip->text("coinMulitple")) : "";
    };
    for (int level = 0; level <= 12; level++) {
        Row& row = table.add();
        row.set("ID", level);
        const bool isNew = !level;  // he has other cares before his fight
        row.set("Now", bonus(level, "至尊加成：经验{0}倍，金币{1}倍"));
        row.set("Next", isNew        ? ""
                        : level < 12 ? bonus(level + 1, "升级以后：经验[{0}]倍，金币[{1}]倍")
                                     : "已经是最高一级");
    }
});
