/*
 * Checks how packed tables become typed rows, and how the game's start, the late tables and the
 * battle waves depend on them. The fixture copies the real tables into a user folder and points
 * the "tables" option at it, so that a test can replace a single table and keep the others. Knife
 * and Fork are row types of the test's own for the generic loaders; the later tests go through
 * DataManager and ConfigData. A table has to be written before the code that reads it runs,
 * because a table once read may be kept.
 */
#include <filesystem>
#include <set>

#include "engine/base/files.h"
#include "game/battle/config_data.h"
#include "game/battle/enemies/enemy_data.h"
#include "game/core/data_manager.h"
#include "game/core/mdebug.h"
#include "game/core/table_file.h"
#include "game/events/festival_data.h"
#include "game/gear/equipment_data.h"
#include "game/gear/equipment_data_manager.h"
#include "game/gear/kyvex_data.h"
#include "game/heroes/growth_data.h"
#include "game/heroes/hero_data.h"
#include "game/heroes/ties_data.h"
#include "game/hometown/airport_data.h"
#include "game/hometown/build_data.h"
#include "game/items/gift_data.h"
#include "game/items/item_data.h"
#include "game/items/item_data_manager.h"
#include "game/legends/legend_data.h"
#include "game/modes/battle_town_data.h"
#include "game/modes/boss_data.h"
#include "game/pvp/virtual_player_data.h"
#include "game/shop_events/lottery_data.h"
#include "game/shop_events/once_packs.h"
#include "game/shop_events/pack_data.h"
#include "game/shop_events/vip_data.h"
#include "game/tasks/login_data.h"
#include "game/tasks/medal_data.h"
#include "game/tasks/presents.h"
#include "tests/game/game_fixture.h"

namespace {
// Tables of the test's own, over the real ones.
struct TablesTest : GameTest {
    TablesTest() {
        // The source path is worked out before the option is set, since from then on tablePath
        // leads into the copy. The member folder stands further down, but members are initialised
        // before the constructor's body, so it is ready here.
        std::filesystem::copy(std::filesystem::path(tablePath("Hero")).parent_path(), folder);
        setOption("tables", folder);
    }
    // The option lives outside the fixture; left set, it would send the next test to this one's
    // altered tables.
    ~TablesTest() override { clearOption("tables"); }
    void write(const std::string& name, const std::string& rows) {
        // Rows need one element around them to be a document. Empty rows still give a valid table,
        // which is how a test gets one without content.
        replaceFile(tablePath(name), packTable("<Any>" + rows + "</Any>"));
    }
    const std::string folder = userPath("tables");
};

struct Knife {
    // Defaults such as 3, "?" and 1 differ from zero, so the expected texts show which fields a
    // row has left untouched.
    int Level = 3;
    std::string Name = "?";
    bool sharp = false;
    float weight = 1;
    std::vector<int> sizes;
    std::vector<float> weights;
    std::vector<std::string> makers;
    // Columns are matched with the names listed here, so a field left out of the list would never
    // be filled.
    DESCRIBE(Knife, fields(Level, Name, sharp, weight, sizes, weights, makers))
};
struct Fork {
    // ItemID is what LoadDataToDic takes as the key of a Fork. Knife has no such field and shows
    // what happens without one.
    int ItemID = 0, tines = 0;
    DESCRIBE(Fork, fields(ItemID, tines))
};
}

// Spaces around a number are allowed, an empty number is not. A list of numbers refuses a gap
// ('3,,5') while a list of texts keeps it as an empty entry, hence the two blanks in [a  b]. For a
// bool, '2' and 'true' both count as true, but 'True' fails the table.
TEST_F(TablesTest, ColumnsFillTheFieldsOfTheirName) {
    // A row's columns, and the fields that they give. Nothing: the whole table fails.
    const std::pair<const char*, const char*> cases[] = {
        {"Level=' -7 '", "-7 ? 0 1 [] [] []"},
        {"Name='' sharp='2' weight='0.5'", "3  1 0.5 [] [] []"},
        {"sizes='3,4' weights='1,2.5' makers='a,,b' other='x'", "3 ? 0 1 [3 4] [1 2.5] [a  b]"},
        {"Name='&lt;b&#62; &amp; &quot;&apos;' sharp='true'", "3 &lt;b&gt; &amp; &quot;&apos; 1 1 [] [] []"},
        {"sizes='3' sharp='0'", "3 ? 0 1 [3] [] []"},
        {"Level=''", ""},
        {"Level='1.5'", ""},
        {"weight='heavy'", ""},
        {"sharp='True'", ""},
        {"sizes='3,,5'", ""},
        {"sizes='1.5,2'", ""},
        {"makers='a.b'", ""},
    };
    for (auto [columns, expected] : cases) {
        write("Knife", std::string("<Knife ") + columns + "/>");
        // Stays empty when the loader throws. A row that was read always leaves some text, at
        // least the brackets, so an expected "" can't be met by a row with odd values.
        std::string read;
        try {
            for (auto& k : LoadDatas::LoadData<Knife>("ConfigData/Knife", "Knife"))
                read = fillIn("{0} {1} {2} {3} [{4}] [{5}] [{6}]", k->Level, k->Name, int(k->sharp), k->weight,
                              join(k->sizes, " "), join(k->weights, " "), join(k->makers, " "));
        } catch (const AuthoringError& e) {
            // The message has to name the table and the place in it. The table is one line with
            // one row, so that place is 1.
            EXPECT_NE(std::string(e.what()).find("Knife.bin:1"), std::string::npos) << e.what();
        }
        EXPECT_EQ(read, expected) << columns;
    }
    // A column without a field is no error: the row that had 'other' was read, and the log tells
    // of the column.
    EXPECT_TRUE(game.logged("nothing reads other"));
}

TEST_F(TablesTest, RowsAreListedOrFoundByTheirKey) {
    MDebug::AllowLog = true;
    // Four rows, of which the list below keeps the two with Level 5: the Spoon has another element
    // name and is logged, and one Knife has no columns.
    write("Knife", "<Knife Level='5'/><Spoon Level='1'/><Knife/><Knife Level='5'/>");
    EXPECT_EQ(LoadDatas::LoadData<Knife>("ConfigData/Knife", "Knife").size(), 2);  // a row without columns is none
    EXPECT_TRUE(game.logged("Null -- Spoon"));
    // Without an id the rows are numbered from 1. Here the Knife without columns does count: it is
    // number 2 and has the default Level 3, while the Spoon takes no number. Looking up 5 finds
    // nothing, which proves that Level wasn't used as the key.
    auto byNumber = LoadDatas::LoadDataToDic<Knife>("ConfigData/Knife", "Knife");  // Level is no id
    EXPECT_TRUE(byNumber[1]->Level == 5 && byNumber[2]->Level == 3 && byNumber[3]->Level == 5 && !byNumber[5]);

    write("Fork", "<Fork ItemID='9' tines='2'/><Fork ItemID='4' tines='3'/><Fork ItemID='9' tines='4'/>");
    auto byId = LoadDatas::LoadDataToDic<Fork>("ConfigData/Fork", "Fork");
    std::string rows;
    // Going through the rows follows the order in which the ids first appeared, not their size, so
    // 9 comes before 4.
    for (auto& fork : byId) rows += fillIn("{0}:{1} ", fork->ItemID, fork->tines);
    EXPECT_EQ(rows, "9:4 4:3 ");  // the later row of an id takes the place of the first
    EXPECT_EQ(byId[4]->tines, 3);
    // Reads two columns into a map from the first to the second. ItemID 9 comes twice, and unlike
    // LoadDataToDic this loader refuses a repeated key; the other way round, the tines 2, 3 and 4
    // are all different.
    EXPECT_THROW(LoadDatas::LoadSingleData("Fork", "Fork", "ItemID", "tines"), AuthoringError);
    EXPECT_EQ(LoadDatas::LoadSingleData("Fork", "Fork", "tines", "ItemID"),
              (std::map<int, int>{{2, 9}, {3, 4}, {4, 9}}));
    // A type that has an id must get one in its row; the default 0 is not taken instead. A table
    // without any rows, however, is fine.
    write("Fork", "<Fork tines='2'/>");
    EXPECT_THROW(LoadDatas::LoadDataToDic<Fork>("Fork", "Fork"), AuthoringError);
    write("Fork", "");
    EXPECT_TRUE(LoadDatas::LoadDataToDic<Fork>("Fork", "Fork").empty());
}

TEST_F(TablesTest, TheStartReadsAFewInEachOfTwelveFrames) {
    EXPECT_FALSE(DataManager::LoadOver);
    auto tables = DataManager::Instance();
    // How many tables each step has read. The first entry is taken right after Instance(), before
    // a frame has run, and each later one after one more frame.
    std::vector<size_t> read;
    for (size_t before = 0;; game.frames()) {
        read.push_back(LoadDatas::TablesRead->size() - before);
        before = LoadDatas::TablesRead->size();
        // The limit of 20 ends the test if the start never finishes; the comparison of the list
        // then fails instead of the loop running forever.
        if (DataManager::LoadOver || read.size() > 20) break;
        // Items is filled by the third step, so it must be empty at the first two looks and filled
        // from then on.
        EXPECT_EQ(tables->Items.empty(), read.size() < 3);
    }
    // Moving a table to another step, or adding one to the start, changes these numbers; together
    // they make 45 tables.
    EXPECT_EQ(read, (std::vector<size_t>{2, 3, 3, 3, 2, 2, 6, 3, 1, 5, 4, 11}));
    EXPECT_EQ(DataManager::Roles[5001]->RoleID, 5001);
    EXPECT_GT(tables->RoleLevelUpExp.at(1), 0);
    // Counted from 1: the first entry has ID 1, and 0 is out of range rather than the first.
    EXPECT_EQ(tables->GetEquipmentChangeAttribute(1)->ID, 1);
    EXPECT_THROW(tables->GetEquipmentChangeAttribute(0), std::out_of_range);

    // Roles is shared by the whole game, so a clone must have a skins list of its own. Writing 1
    // and 50 into the copy has to leave 5001 and 1 in the original.
    auto copy = DataManager::Clone(DataManager::Roles[5001]);
    copy->skins[0] = 1, copy->Level = 50;
    EXPECT_TRUE(DataManager::Roles[5001]->skins[0] == 5001 && DataManager::Roles[5001]->Level == 1);
    EXPECT_EQ(game.errors, std::vector<std::string>());
}

TEST_F(TablesTest, OneThatCantBeReadStopsTheStartAndIsNamed) {
    std::string cards = readFile(tablePath("Card"));
    // Half a file can't be unpacked into a whole table, which makes the reading fail in the middle
    // of the start.
    replaceFile(tablePath("Card"), cards.substr(0, cards.size() / 2));
    auto tables = DataManager::Instance();
    game.frames(30);
    EXPECT_FALSE(DataManager::LoadOver);
    EXPECT_EQ(DataManager::FailedTable.get(), "Card");
    // What was read before Card stays, and what comes after it is not read: the start stops at the
    // failure instead of going on with a gap.
    EXPECT_TRUE(tables->Kyvexs.size() && tables->SparkLevels.empty() && tables->MapDatas.empty());
    // Thirty frames have passed but only one error was reported, so the failed step is not tried
    // again in each frame.
    EXPECT_EQ(game.errors.size(), 1);
    EXPECT_THROW(tables->LoadNow(), std::runtime_error) << "who can't wait is told, too";
    EXPECT_FALSE(DataManager::LoadOver);

    // The game starts again, now with the table in order.
    replaceFile(tablePath("Card"), cards);
    game.restart();
    DataManager::Instance();
    game.frames(12);
    EXPECT_TRUE(DataManager::LoadOver && DataManager::FailedTable->empty());
}

TEST_F(TablesTest, LateTablesAreReadWhenAskedFor) {
    // Chargings are found by MapID and Point together, so these two rows have the same key, 101_2,
    // and the table is refused.
    write("Charging", "<Charging MapID='101' Point='2'/><Charging MapID='101' Point='2'/>");
    write("MonthCard", "<MonthCard ID='1' Type='1'/><MonthCard ID='2' Type='3'/><MonthCard ID='3' Type='3'/>");
    auto tables = DataManager::Instance();
    EXPECT_THROW(tables->Chargings(), std::runtime_error);
    // The second call must fail like the first; a failed reading may not leave an empty table
    // behind that looks like a good one.
    EXPECT_THROW(tables->Chargings(), std::runtime_error);
    // 'x' is no number. LoadNow still succeeds, because this table is read only when somebody uses
    // giftBoxData.
    write("Box", "<Box ID='x'/>");
    tables->LoadNow();
    for (int i = 0; i < 2; i++) EXPECT_THROW(tables->giftBoxData.size(), std::runtime_error);
    // Both uses throw, but the player is told only once that the table can't be read.
    EXPECT_EQ(std::count(game.log.begin(), game.log.end(), "数据表 Box 读取失败，请重新安装游戏"), 1);
    // With the double row gone the same call succeeds without a restart, since the failures above
    // were not kept. The single '4' becomes a list of one number.
    write("Charging", "<Charging MapID='101' Point='2' Num='4'/>");
    EXPECT_EQ(tables->Chargings().at("101_2")->Num, std::vector{4});

    auto cards = tables->GetMonthCardDataByType(3);
    ASSERT_EQ(cards.size(), 2);
    EXPECT_TRUE(cards[0]->ID == 2 && cards[1]->ID == 3);
    // Type 2 is in neither version of the table. Type 1 was only in the first, so finding it below
    // shows that the emptied file wasn't read again.
    write("MonthCard", "");
    EXPECT_TRUE(tables->GetMonthCardDataByType(2).empty());
    EXPECT_EQ(tables->GetMonthCardDataByType(1).size(), 1);  // it has been kept
}

TEST_F(TablesTest, AllPackedTablesAreReadWithoutAComplaint) {
    auto tables = DataManager::Instance();
    game.frames(12);
    // Asking a late table for its size makes it read itself. The sum is of no interest; the fold
    // only touches every argument.
    auto all = [](auto&... late) { return (late->size() + ...); };
    all(tables->Airport, DataManager::playerDataXml.get(), tables->giftBoxData, tables->heroBreak,
        tables->equipmentReset, tables->loginItem, tables->giftVIPInfo, tables->vipAddtionInfoXml,
        tables->battleTownInfo, tables->battleTownConfigInfo, tables->battleTownRollInfo, tables->battleHeroInfo,
        tables->giftBattleInfo, tables->tiesCondition, tables->tiesInfo, tables->tiesPlues, tables->bossInfo,
        tables->emInfo, tables->capsuleInfo, tables->monthCardInfo, tables->BuildRewardInfo, tables->BuildCoreInfo,
        tables->BuildQuestInfo);
    tables->Chargings();
    ConfigData::Instance();
    // Features keep these for themselves.
    LoadDatas::LoadDataToDic<GiftControlData>("GiftControl", "GiftControl");
    LoadDatas::LoadDataToDic<BundleData>("Bundle", "Bundle");
    LoadDatas::LoadData<PresentData>("Present", "Present");
    LoadDatas::LoadData<PackTurn>("PackTurn", "PackTurn");
    LoadDatas::LoadData<Medal>("Medal", "Medal");
    LoadDatas::LoadData<MedalReward>("MedalReward", "MedalReward");
    LoadDatas::LoadData<MedalTask>("MedalTask", "MedalTask");
    // The first argument names the table and the second the element of its rows, and the two may
    // differ as they do here.
    LoadDatas::LoadData<LotteryItemInfo>("LotteryBox", "Box");
    LoadDatas::LoadData<Draw>("Draw", "Draw");
    LoadDatas::LoadData<DrawWeek>("DrawWeek", "DrawWeek");
    LoadDatas::LoadData<ActivityInvest>("ActivityInvest", "ActivityInvest");
    LoadDatas::LoadData<ActivityContinu>("ActivityContinu", "ActivityContinu");
    LoadDatas::LoadData<ActivityWish>("ActivityWish", "ActivityWish");
    LoadDatas::LoadData<Activity>("Activity", "Activity");
    LoadDatas::LoadData<Festival>("Festival", "Festival");

    // This is the start of the message about a column without a field, so every column of the
    // tables read above must have one.
    EXPECT_FALSE(game.logged("nothing reads"));
    EXPECT_EQ(game.errors, std::vector<std::string>());
    std::set<std::string> read(LoadDatas::TablesRead->begin(), LoadDatas::TablesRead->end());
    // Each packed table in the folder must have been read by now, compared by its name without the
    // extension. A new table therefore needs a reader, either in the start or in the calls above.
    for (auto& file : std::filesystem::directory_iterator(folder))
        EXPECT_TRUE(file.path().extension() != ".bin" || read.contains(file.path().stem())) << file;
}

TEST_F(TablesTest, WavesAreGroupedByAreaAndBadRowsAreLeftOut) {
    // The placeholders are MapID, Waves, Boss, Enemy, Quality and Deley. A row names either a boss
    // or an enemy and has 0 for the other.
    const char* row =
        "<Row MapID='{0}' Scene='Sea' Area='1' Waves='{1}' Boss='{2}' Enemy='{3}' Quality='{4}' Level='8'"
        " PointName='1' Money='6' Count='2' Deley='{5}'/>";
    // ConfigData must not be asked for before this is written. MapID is compared as text, so "07"
    // opens an area beside "7", which makes the two areas expected below. The row with a Deley of
    // 1.5 is left out, as the first wave keeps a single enemy.
    write("sceneInfo", fillIn(row, "7", 1, 0, 101, 1, 5) + fillIn(row, "07", 1, 0, 102, 1, 0) +
                           fillIn(row, "7", 1, 0, 101, 1, 1.5f) + fillIn(row, "7", 3, 5001, 0, 2, 0) +
                           fillIn(row, "7", 3, 5001, 0, 0, 0) + fillIn(row, "7", 3, 0, 99999, 1, 0) +
                           fillIn(row, "7", 2, 0, 102, 1, 0));
    auto& areas = ConfigData::Instance()->SceneInfoData;
    EXPECT_EQ(areas.size(), 2);
    auto& waves = areas["7:Sea:1"];
    // Wave numbers don't serve as positions: the boss has Waves 3 and yet stands in the second
    // group.
    ASSERT_TRUE(waves.size() == 2 && waves[0].waves.size() == 1 && waves[1].waves.size() == 2);
    EnemyWave first = waves[0].waves[0], boss = waves[1].waves[0];
    EXPECT_TRUE(first.ID == 101 && !first.isBoss && first.deley == 5 && first.count == 2 && first.level == 8);
    // An enemy's model comes from the Enemies table, a boss's from the Roles that players can have
    // too.
    EXPECT_EQ(first.enemy, DataManager::Instance()->Enemies[0]->RoleModel);
    EXPECT_TRUE(boss.ID == 5001 && boss.isBoss && boss.Slv == 2);
    EXPECT_EQ(boss.enemy, DataManager::Roles[5001]->RoleModel);
    EXPECT_EQ(game.errors.size(), 3);
}

TEST_F(TablesTest, TheBackpackCountsWhatNobodyWears) {
    ItemDataManager::Instance()->PropList.resize(10);
    ItemDataManager::Instance()->DebrisList.resize(2);
    EquipmentDataManager::Instance()->EquipmentList.resize(3);
    // 10 props, 2 pieces of debris and 3 pieces of equipment take one grid each. The field is
    // looked at after the call and must hold the same sum.
    EXPECT_EQ(DataManager::Instance()->getUsedPackageGrids(), 15);
    EXPECT_EQ(DataManager::Instance()->UsedPackageGrids, 15);
}
