/*
 * Checks how progress is kept: single values, lists within one slot, and small flags sorted by
 * kind. Writes go to the settings on the device and into a cache for the server, and
 * game.restart() drops what is only in memory, so a value read afterwards comes from the store.
 * Damaged entries are carried along and written back instead of being lost. PlayerLoad::isUserLoad
 * and SaveDataManager::canSave decide where values are read from and whether they are written, and
 * some tests switch them midway.
 */
#include "engine/base/text.h"
#include "game/core/player_prefs.h"
#include "game/core/save_data_manager.h"
#include "game/core/save_entries.h"
#include "game/core/table_file.h"
#include "game/flow/player_load.h"
#include "game/sdk/server_save_manager.h"
#include "tests/game/game_fixture.h"

struct SaveArchive : GameTest {};

TEST_F(SaveArchive, GuestsReadTheStoreAndAccountsOnlyWhatTheServerSent) {
    SaveDataManager::SaveData("26", "items");
    EXPECT_EQ(ServerSaveManager::SendDataCache->at("26"), "items");
    game.restart();
    // After the restart the archive in memory is empty, but a guest's read falls through to the
    // store and still finds the value.
    EXPECT_FALSE(SaveDataManager::HasGameArchiveKey("26"));
    EXPECT_EQ(SaveDataManager::GetGameArchiveDic("26"), "items");

    // For an account the value in the store doesn't count, so "26" gives the default although it
    // is still there. Only what was put into the archive is seen.
    PlayerLoad::isUserLoad = true;
    SaveDataManager::SetGameArchiveDic("22", "gear");
    EXPECT_EQ(SaveDataManager::GetGameArchiveDic("26", "none"), "none");
    EXPECT_EQ(SaveDataManager::GetGameArchiveDic("22"), "gear");
}

TEST_F(SaveArchive, AfterARestoredArchiveOnlyWritesInCacheCount) {
    SaveDataManager::canSave = false;
    SaveDataManager::SaveData("26", "items");
    EXPECT_FALSE(settings().has("26") || SaveDataManager::HasGameArchiveKey("26"));
    SaveDataManager::SaveDataInCache("26", "items");
    EXPECT_EQ(settings().text("26"), "items");
}

TEST_F(SaveArchive, SlotNumbers) {
    // These numbers are the keys under which values lie in the saves. If one shifted, what players
    // have stored there would no longer be found, so both the numbers and the count are pinned.
    EXPECT_EQ(SaveKey::GetEnumIntValue(SAVE_KEY_ENUM::星甲勋章), "42");
    EXPECT_EQ(SaveKey::GetEnumIntValue(SAVE_KEY_ENUM::备用15), "50");
    EXPECT_EQ(SaveKey::GetEnumIntValue(SAVE_KEY_ENUM::星甲人46), "5046");
    EXPECT_EQ(enumValues<SAVE_KEY_ENUM>().size(), 97u);
}

TEST_F(SaveArchive, OldValuesAreReadByTheirKindAndDeleted) {
    settings().set("level", 7);
    // Numbers lie open in the old settings, while maps are enciphered JSON. The type asked for
    // decides how the text is read.
    settings().set("stars", encipherText(R"({"3":2,"1":3})"));
    settings().set("broken", "no cipher");
    EXPECT_EQ(SaveDataManager::ReadData<int>("level"), 7);
    EXPECT_FALSE(settings().has("level"));  // it has moved to where the next reader looks
    EXPECT_EQ(SaveDataManager::ReadData<int>("level"), 7);
    using Stars = OrderedMap<std::string, int>;
    EXPECT_EQ(SaveDataManager::ReadData<Stars>("stars"), (Stars{{"3", 2}, {"1", 3}}));
    // A damaged value throws, while an absent one gives the default, so a caller can't mistake a
    // broken save for a new one.
    EXPECT_ANY_THROW(SaveDataManager::ReadData<Stars>("broken"));
    EXPECT_EQ(SaveDataManager::ReadData<int>("absent", 5), 5);
    SaveDataManager::DeleteKey("level");
    EXPECT_FALSE(SaveDataManager::HasKey("level"));
}

TEST_F(SaveArchive, ADamagedEntryCostsOnlyItself) {
    std::vector<int> numbers;
    auto take = [&](const std::string& entry) { numbers.push_back(parseInt(entry)); };
    // The x can't be read and is remembered under "23", while the empty entry is just skipped. The
    // next write puts the x at the end: "4?5?x".
    readEntries("23", "1?x?3??4", "?", take);
    EXPECT_EQ(numbers, (std::vector{1, 3, 4}));
    EXPECT_EQ(writeEntries("23", {"4", "5"}, "?"), "4?5?x");
    // Each reading starts the memory of damaged entries anew, so after an empty text no x is
    // added.
    readEntries("23", "", "?", take);
    EXPECT_EQ(writeEntries("23", {"4"}, "?"), "4");

    std::vector worn{0, 0, 0, 0};
    // Here the position has a meaning, so a damaged entry must keep its place and reads as 0.
    readPlaces("5012", "7,x,0,y", ",", [&](size_t place, auto& entry) { worn.at(place) = parseInt(entry); });
    EXPECT_EQ(worn, (std::vector{7, 0, 0, 0}));
    EXPECT_EQ(writePlaces("5012", {"7", "0", "0", "0"}, ",", "0"), "7,x,0,y");
    // A place that still holds the default gets its damaged text back. The last one now holds a 9,
    // which wins, and the y that it replaces is put aside in the settings.
    EXPECT_EQ(writePlaces("5012", {"7", "0", "0", "9"}, ",", "0"), "7,x,0,9");
    EXPECT_EQ(settings().text("damaged/5012/1"), "y");
}

// What a slot holds beside the flags that the energy keeps up by itself.
static std::string flags(const char* slot) {
    // Entries beginning with "en" or "En" are dropped too, so a flag used in these tests must not
    // be named that way.
    std::vector<std::string> kept;
    for (auto& entry : split(settings().text(slot), ";"))
        if (!entry.starts_with("curr=") && !entry.starts_with("en") && !entry.starts_with("En")) kept.push_back(entry);
    return join(kept, ";");
}

TEST_F(SaveArchive, FlagsOfThreeKinds) {
    // Each kind has a map and a slot of its own: texts in 30, whole numbers in 31, fractions in
    // 32. The same name can therefore stand in two of them at once.
    MPlayerPrefs::SetInt("a", 5);
    EXPECT_EQ(MPlayerPrefs::GetString("a", "x"), "x");
    MPlayerPrefs::SetString("a", "1");
    MPlayerPrefs::SetString("b", "2024-03-07 12:00:00");
    MPlayerPrefs::SetFloat("half", .5f);
    MPlayerPrefs::SetFloat("long", 1 / 3.f);
    EXPECT_EQ(flags("30"), "a=1;b=2024-03-07 12:00:00");
    EXPECT_EQ(flags("32"), "half=0.5;long=0.3333333");
    game.restart();
    EXPECT_EQ(MPlayerPrefs::GetInt("a"), 5);
    EXPECT_EQ(MPlayerPrefs::GetString("b"), "2024-03-07 12:00:00");
    MPlayerPrefs::DeleteKey("a");
    EXPECT_EQ(MPlayerPrefs::GetInt("a"), 5);  // the text map had one of that name
    EXPECT_FALSE(MPlayerPrefs::HasKey("absent"));
    // While saving is off, a flag changes in memory only: it reads as 6, but the slot keeps a=5.
    SaveDataManager::canSave = false;
    MPlayerPrefs::SetInt("a", 6);
    EXPECT_EQ(MPlayerPrefs::GetInt("a"), 6);
    EXPECT_EQ(flags("31"), "a=5");
    EXPECT_EQ(game.errors, std::vector<std::string>());
}

TEST_F(SaveArchive, DamagedFlagsStayAndTheOthersWork) {
    // Of two entries with one name the last wins. The entries b=x and c can't be read as numbers,
    // so b gives the default, and both are written back behind the good ones.
    settings().set("31", "a=1;b=x;c;a=2");
    game.restart();
    EXPECT_EQ(MPlayerPrefs::GetInt("a"), 2);
    EXPECT_EQ(MPlayerPrefs::GetInt("b", 9), 9);
    MPlayerPrefs::SetInt("d", 4);
    EXPECT_EQ(flags("31"), "a=2;d=4;b=x;c");
}

TEST_F(SaveArchive, FlagsAdoptOldSettingsOfTheirKindOnly) {
    settings().set("old", 3);
    EXPECT_TRUE(MPlayerPrefs::HasKey("old"));
    // Asking for a text must not take over the old number. GetInt() does, moving it into slot 31
    // and deleting the old setting.
    EXPECT_EQ(MPlayerPrefs::GetString("old", "none"), "none");
    EXPECT_EQ(MPlayerPrefs::GetInt("old"), 3);
    EXPECT_FALSE(settings().has("old"));
    EXPECT_EQ(flags("31"), "old=3");
}
