#include "engine/base/settings_store.h"

#include <gtest/gtest.h>
#include <signal.h>
#include <sys/mman.h>
#include <sys/stat.h>
#include <sys/wait.h>
#include <unistd.h>

#include <random>

#include "engine/base/files.h"
#include "engine/base/log.h"
#include "engine/base/settings_file.h"
#include "tests/held_disk.h"
#include "tests/small_disk.h"
#include "tests/temporary_folder.h"

namespace fs = std::filesystem;

TEST(SettingsStore, TypesShareOneKeySpace) {
    SettingsStore store;
    store.set("a", 5);
    store.set("b", 1.5f);
    store.set("c", "");
    EXPECT_EQ(store.integer("a", 7), 5);
    EXPECT_EQ(store.text("a", "none"), "none");
    EXPECT_EQ(store.real("a", 2), 2);
    EXPECT_EQ(store.real("b"), 1.5f);
    EXPECT_EQ(store.text("c", "none"), "");
    store.set("a", "five");
    EXPECT_EQ(store.integer("a", 7), 7);
    EXPECT_EQ(store.text("a"), "five");
    store.remove("c");
    EXPECT_FALSE(store.has("c"));
    store.clear();
    EXPECT_FALSE(store.has("a"));
}

TEST(SettingsStore, EveryTextSurvivesTheFile) {
    TemporaryFolder folder;
    std::string all256;
    for (int c = 0; c < 256; c++) all256 += char(c);
    std::vector<std::string> texts = {
        "",    " ",    "  two  ", "a\r\nb\tc", "100%25+1", "{\"名\": [1, '<&>']}", "\xC3", "\xEF\xBF\xBF",
        "]]>", all256, "😀\x7f"};
    std::vector<float> numbers = {0.1f, 16777217.f, -1e-42f, 3.4028235e38f, INFINITY};
    {
        SettingsStore store;
        ASSERT_TRUE(store.open(folder / "a.xml"));
        for (auto& text : texts) store.set("key " + text, text);
        for (float number : numbers) store.set(std::to_string(number), number);
        store.set("int", -2147483647 - 1);
    }
    SettingsStore store;
    ASSERT_TRUE(store.open(folder / "a.xml"));
    for (auto& text : texts) EXPECT_EQ(store.text("key " + text, "lost"), text);
    for (float number : numbers) EXPECT_EQ(store.real(std::to_string(number)), number);
    EXPECT_EQ(store.integer("int"), -2147483647 - 1);

    std::string file = readFile(folder / "a.xml");
    EXPECT_NE(file.find("{&quot;名&quot;: [1, "), std::string::npos) << file;  // ordinary text stays readable
    struct stat facts {};
    stat((folder / "a.xml").c_str(), &facts);
    EXPECT_EQ(facts.st_mode & 0777, 0600u);
}

TEST(SettingsStore, ReadsForeignFilesAndKeepsWhatItCantRead) {
    TemporaryFolder folder;
    replaceFile(folder / "a.xml", R"(<?xml version='1.0' encoding='utf-8' standalone='yes' ?>
        <map>
            <string name="user%20name">A+b%26%E5%90%8D</string>
            <string name="short" value="x"/>
            <int name="count">12</int>
            <float name="part" value="0.25" />
            <int name="huge" value="99999999999"/>
            <long name="when" value="5"/>
        </map>)");
    SettingsStore store;
    ASSERT_TRUE(store.open(folder / "a.xml"));
    EXPECT_EQ(store.text("user name"), "A b&名");
    EXPECT_EQ(store.text("short"), "x");
    EXPECT_EQ(store.integer("count"), 12);
    EXPECT_EQ(store.real("part"), .25f);
    EXPECT_FALSE(store.has("huge"));
    store.set("new", 1);
    ASSERT_TRUE(store.flush());
    std::string file = readFile(folder / "a.xml");
    for (const char* kept : {"<int name=\"huge\" value=\"99999999999\">", "<long name=\"when\" value=\"5\">"})
        EXPECT_NE(file.find(kept), std::string::npos) << file;
}

namespace {
std::string heroOf(int i) { return std::string(size_t(i) * 3, 'a') + "\n等级"; }

// What the file says of a purse, of the sword that was bought in the last write, and of much else.
std::string goodsIn(const SettingsFile& file) {
    auto number = [&](const char* key) {
        auto found = file.values.find(key);
        return found == file.values.end() ? "none" : std::to_string(std::get<int>(found->second));
    };
    int heroes = 0;
    for (int i = 0; i < 40; i++) {
        auto found = file.values.find("hero/" + std::to_string(i));
        heroes += found != file.values.end() && found->second == SettingValue(heroOf(i));
    }
    return number("gold") + " gold, " + number("sword") + " swords, " + std::to_string(heroes) + " heroes";
}

}

// Whatever happens to the file, all is as after the last write or as before it: never the sword and its price.
TEST(SettingsStore, DamagedFilesAreMendedWithoutMixingStates) {
    const std::string before = "100 gold, 0 swords, 40 heroes", last = "70 gold, 1 swords, 40 heroes";
    TemporaryFolder folder;
    std::string file = folder / "a.xml";
    SettingsStore store;
    ASSERT_TRUE(store.open(file));
    for (int i = 0; i < 40; i++) store.set("hero/" + std::to_string(i), heroOf(i));
    store.set("gold", 100);
    store.set("sword", 0);
    ASSERT_TRUE(store.flush());
    store.set("gold", 70);
    store.set("sword", 1);
    ASSERT_TRUE(store.flush());
    const std::string whole = readFile(file), earlier = readFile(earlierSettings(file));  // as a kill leaves them
    ASSERT_TRUE(store.open(""));
    EXPECT_EQ(readFile(earlierSettings(file)), whole) << "after a proper end any damage to one file can be mended";
    overwrite(earlierSettings(file), earlier);

    std::mt19937 random(1);
    auto place = [&](const std::string& bytes) { return random() % bytes.size(); };
    struct Case {
        const char* what;
        int times;
        std::function<void(std::string&)> damage;
    };
    const Case cases[] = {
        {"one bit", 2000, [&](std::string& bytes) { bytes[place(bytes)] ^= char(1 << random() % 8); }},
        {"one byte", 2000, [&](std::string& bytes) { bytes[place(bytes)] = char(random()); }},
        {"a lost line break", 40,
         [&](std::string& bytes) { bytes[std::min(bytes.find('\n', place(bytes)), bytes.size() - 1)] = 'x'; }},
        {"a lost line", 100,
         [&](std::string& bytes) {
             const size_t start = bytes.find('\n', place(bytes) / 2) + 1;
             bytes.erase(start, bytes.find('\n', start) + 1 - start);
         }},
        {"cut short", 500, [&](std::string& bytes) { bytes.resize(place(bytes)); }},
        {"a block of zeros", 100, [&](std::string& bytes) { bytes.replace(place(bytes) / 2, 512, 512, '\0'); }},
        {"a start of zeros", 400, [&](std::string& bytes) { std::fill_n(bytes.begin(), 1 + place(bytes), '\0'); }},
        {"other bytes", 1, [](std::string& bytes) { bytes = "\x7f\x45LF\1\2"; }},
        {"empty", 1, [](std::string& bytes) { bytes.clear(); }},
    };
    quietLog(true);
    for (auto& [what, times, damage] : cases) {
        int complete = 0;
        for (int i = 0; i < times; i++) {
            std::string bytes = whole;
            damage(bytes);
            overwrite(file, bytes);
            SCOPED_TRACE(std::string(what) + " " + std::to_string(i) + "\n" + bytes);
            OpenedSettings opened = openSettings(file);
            auto& [how, kept] = opened.mended;
            ASSERT_EQ(goodsIn(opened), how == SettingsRescue::Earlier ? before : last);
            ASSERT_NE(how, SettingsRescue::Partial);
            complete += how != SettingsRescue::Earlier;
            if (how == SettingsRescue::NotNeeded) continue;  // the damage changes nothing
            ASSERT_EQ(readFile(kept), bytes);
            fs::remove(kept);
        }
        if (times == 2000) EXPECT_GT(complete, times * .9) << what;
    }

    ASSERT_TRUE(store.open(file));  // it is still empty
    std::string kept = store.mended().damaged;
    ASSERT_TRUE(store.open(file));
    EXPECT_EQ(store.mended().how, SettingsRescue::NotNeeded) << "what was mended is written at once";
    EXPECT_EQ(store.integer("gold"), 100);
    EXPECT_EQ(readFile(kept), "");
    quietLog(false);
}

// A kill in the midst of a write: the old file has its second name, and the new one may have taken its place or not.
TEST(SettingsStore, AKillNeverLeavesTheSaveAndItsCopyAsOneFile) {
    for (bool isReplaced : {false, true}) {
        TemporaryFolder folder;
        std::string file = folder / "a.xml", copy = earlierSettings(file);
        SettingsStore store;
        ASSERT_TRUE(store.open(file));
        for (int gold : {1, 2, 3}) {
            store.set("gold", gold);
            ASSERT_TRUE(store.flush());
        }
        const std::string last = readFile(file), before = readFile(copy);
        ASSERT_TRUE(store.open(""));
        overwrite(copy, before);
        fs::create_hard_link(file, copy + ".waiting");
        if (isReplaced) replaceFile(file, last);
        quietLog(true);
        EXPECT_TRUE(openSettings(file).isWhole);
        EXPECT_FALSE(fs::exists(copy + ".waiting"));
        EXPECT_FALSE(fs::equivalent(file, copy));
        EXPECT_EQ(readFile(copy), isReplaced ? last : before);
        overwrite(copy + ".new", "");  // the copy was being written anew
        EXPECT_TRUE(openSettings(file).isWhole);
        EXPECT_EQ(readFile(copy), isReplaced ? last : before);
        quietLog(false);
    }
}

TEST(SettingsStore, WithoutAGoodCopyAllThatCanBeReadIsKept) {
    TemporaryFolder folder;
    std::string file = folder / "a.xml", old = "<settings>\n";
    for (int i = 0; i < 9; i++) old += "<int name=\"" + std::to_string(i) + "\" value=\"5\"/>\n";
    old[old.find("\"4\"")] = '<';
    overwrite(file, old + "</settings>\n");  // as older games wrote them
    quietLog(true);
    SettingsStore store;
    ASSERT_TRUE(store.open(file));
    EXPECT_EQ(store.mended().how, SettingsRescue::Partial);
    for (int i = 0; i < 9; i++) EXPECT_EQ(store.integer(std::to_string(i)), i == 4 ? 0 : 5);

    for (int key : {0, 1, 2}) {
        store.set(std::to_string(key), 6);
        ASSERT_TRUE(store.flush());
    }
    ASSERT_TRUE(store.open(""));
    for (auto [damaged, key] : {std::pair{file, "7"}, {file + ".earlier", "8"}}) {
        std::string bytes = readFile(damaged);
        bytes[bytes.find(std::string("name=\"") + key)] = 'm';
        overwrite(damaged, bytes);
    }
    ASSERT_TRUE(store.open(file));
    for (int i = 0; i < 9; i++) EXPECT_EQ(store.integer(std::to_string(i)), i == 4 ? 0 : i < 3 ? 6 : 5);

    for (int i : {1, 2}) {
        store.set("0", i);
        ASSERT_TRUE(store.flush());
    }
    ASSERT_TRUE(store.open(""));
    fs::remove(file);
    ASSERT_TRUE(store.open(file));
    EXPECT_EQ(store.mended().how, SettingsRescue::Earlier);
    EXPECT_EQ(store.integer("0"), 2);
    quietLog(false);
}

TEST(SettingsStore, AFileThatCantBeReadIsNotReplaced) {
    TemporaryFolder folder;
    fs::create_directory(folder / "a.xml");  // rights would do as well, but not for root
    SettingsStore store;
    store.set("a", 1);
    EXPECT_FALSE(store.open(folder / "a.xml"));
    EXPECT_NE(store.problem().find("a.xml"), std::string::npos);
    EXPECT_EQ(store.integer("a"), 1);
    store.set("a", 2);
    EXPECT_TRUE(store.flush());
    EXPECT_TRUE(fs::is_directory(folder / "a.xml"));
}

TEST(SettingsStore, GoesOnTryingWhenTheDiskRefuses) {
    TemporaryFolder folder;
    SettingsStore store;
    ASSERT_TRUE(store.open(folder / "a.xml"));
    store.set("a", 1);
    ASSERT_TRUE(store.flush());
    fs::create_directory(folder / "a.xml.new");  // the temporary file can't be made
    store.set("a", 2);
    EXPECT_FALSE(store.flush());
    EXPECT_EQ(store.writeError(), std::errc::is_a_directory);
    EXPECT_FALSE(store.open(folder / "b.xml"));  // would lose what isn't written
    EXPECT_TRUE(store.open(folder / "a.xml"));
    EXPECT_EQ(store.integer("a"), 2);
    EXPECT_NE(readFile(folder / "a.xml").find("value=\"1\""), std::string::npos);
    fs::remove(folder / "a.xml.new");
    EXPECT_TRUE(store.flush());
    EXPECT_FALSE(store.writeError());
    EXPECT_NE(readFile(folder / "a.xml").find("value=\"2\""), std::string::npos);
}

TEST(SettingsStore, TellsWhatIsSavedAndNobodyWaits) {
    TemporaryFolder folder;
    SettingsStore store;
    ASSERT_TRUE(store.open(folder / "a.xml"));
    std::string told;
    auto change = [&](const char* key) {
        store.set(key, 1);
        store.whenSaved([&told, key](bool isSaved) { told += key + std::string(isSaved ? " " : " not "); });
    };
    HeldDisk disk;
    change("a");
    {
        SettingsStore::Group purchase(store);
        change("b");
    }
    for (int frame = 0; frame < 100; frame++) mainQueue().runAll();
    EXPECT_EQ(told, "");
    disk.letGo();
    mainQueue().runAll();
    EXPECT_EQ(told, "a b ");
    EXPECT_NE(readFile(folder / "a.xml").find("\"b\""), std::string::npos);

    fs::create_directory(folder / "a.xml.new");
    change("c");
    mainQueue().runAll();
    fs::remove(folder / "a.xml.new");
    change("d");
    mainQueue().runAll();
    EXPECT_EQ(told, "a b c not d ");
}

TEST(SettingsStore, GoesOnTryingWithoutRights) {
    constexpr uid_t kNobody = 65534;
    TemporaryFolder folder;
    std::string place = folder / "closed";
    fs::create_directory(place);
    SettingsStore store;
    ASSERT_TRUE(store.open(place + "/a.xml"));
    chmod(place.c_str(), 0555);
    const bool isRoot = geteuid() == 0;  // who may write everywhere
    if (isRoot) ASSERT_EQ(seteuid(kNobody), 0);
    store.set("a", 1);
    EXPECT_FALSE(store.flush());
    EXPECT_EQ(store.writeError(), std::errc::permission_denied);
    if (isRoot) ASSERT_EQ(seteuid(0), 0);
    chmod(place.c_str(), 0700);
    EXPECT_TRUE(store.flush());
    EXPECT_TRUE(fs::exists(place + "/a.xml"));
}

TEST(SettingsStore, GoesOnTryingWhenTheDiskIsFull) {
    TemporaryFolder folder;
    std::string place = folder / "small";
    OnDisk result = onSmallDisk(place, [&] {
        SettingsStore store;
        EXPECT_TRUE(store.open(place + "/a.xml"));
        store.set("a", 1);
        EXPECT_TRUE(store.flush());
        fillDisk(place);
        store.set("a", 2);
        EXPECT_FALSE(store.flush());
        EXPECT_EQ(store.writeError(), std::errc::no_space_on_device);
        EXPECT_NE(readFile(place + "/a.xml").find("value=\"1\""), std::string::npos);
        fs::remove(place + "/filler");
        EXPECT_TRUE(store.flush());
        EXPECT_NE(readFile(place + "/a.xml").find("value=\"2\""), std::string::npos);
    });
    if (result == OnDisk::Impossible) GTEST_SKIP() << "this system lets nobody mount a small disk";
    EXPECT_EQ(result, OnDisk::Passed);
}

TEST(SettingsStore, EachLoginHasAFileOfItsOwn) {
    TemporaryFolder folder;
    SettingsStore store;
    ASSERT_TRUE(store.open(folder / "guest.xml"));
    store.set("name", "guest");
    ASSERT_TRUE(store.open(folder / "7.xml"));
    EXPECT_FALSE(store.has("name"));
    store.set("name", "seven");
    ASSERT_TRUE(store.open(folder / "guest.xml"));
    EXPECT_EQ(store.text("name"), "guest");
}

TEST(SettingsStore, FrozenFilesCanBeReplaced) {
    TemporaryFolder folder;
    SettingsStore store;
    ASSERT_TRUE(store.open(folder / "a.xml"));
    store.set("a", 1);
    ASSERT_TRUE(store.flush());
    store.freeze();
    store.set("a", 2);
    EXPECT_FALSE(store.flush());
    replaceFile(folder / "a.xml", "<map><int name=\"a\" value=\"3\"/></map>");
    ASSERT_TRUE(store.reload());
    EXPECT_EQ(store.integer("a"), 3);
    store.freeze();
    store.set("a", 4);
    store.unfreeze();
    ASSERT_TRUE(store.flush());
    EXPECT_NE(readFile(folder / "a.xml").find("value=\"4\""), std::string::npos);
}

TEST(SettingsStore, WritesByItselfAndGroupsWhole) {
    TemporaryFolder folder;
    SettingsStore store;
    ASSERT_TRUE(store.open(folder / "a.xml"));
    {
        SettingsStore::Group outer(store);
        store.set("gold", 5);
        { SettingsStore::Group inner(store); }
        EXPECT_TRUE(store.flush());
        EXPECT_FALSE(fs::exists(folder / "a.xml"));
        store.set("gems", 6);
    }
    for (int i = 0; i < 6000 && !fs::exists(folder / "a.xml"); i++) usleep(10000);
    std::string file = readFile(folder / "a.xml");
    EXPECT_TRUE(file.find("gold") != std::string::npos && file.find("gems") != std::string::npos) << file;
}

// A child changes all keys together, over and over, and tells which round it began and which is on disk for sure. After
// each kill the file must hold one of the rounds between them, whole.
TEST(SettingsStore, SurvivesKillsAtAnyMoment) {
    TemporaryFolder folder;
    struct Told {
        volatile int begun, flushed;
    };
    auto* told =
        static_cast<Told*>(mmap(nullptr, sizeof(Told), PROT_READ | PROT_WRITE, MAP_SHARED | MAP_ANONYMOUS, -1, 0));
    ASSERT_NE(told, MAP_FAILED);
    std::mt19937 random(1);
    int rounds = 0;
    for (int kill = 0; kill < 300; kill++) {
        pid_t child = fork();
        if (child == 0) {
            SettingsStore store;
            if (!store.open(folder / "a.xml")) _exit(1);
            for (int round = store.integer("0") + 1;; round++) {
                told->begun = round;
                {
                    SettingsStore::Group group(store);
                    for (int key = 0; key < 50; key++) store.set(std::to_string(key), round);
                    store.remove("text" + std::to_string(round - 1));
                    store.set("text" + std::to_string(round), std::string(size_t(round % 7) * 2000, 'x'));
                }
                if (round % 3 && store.flush()) told->flushed = round;
            }
        }
        // Any moment may be the last, but a slow machine, too, has to get on now and then.
        const int flushed = told->flushed;
        for (int i = 0; kill % 10 == 0 && told->flushed == flushed && i < 100000; i++) usleep(100);
        usleep(random() % 15000);
        ::kill(child, SIGKILL);
        int status = 0;
        waitpid(child, &status, 0);
        ASSERT_TRUE(WIFSIGNALED(status));

        SettingsStore store;
        ASSERT_TRUE(store.open(folder / "a.xml"));
        ASSERT_EQ(store.mended().how, SettingsRescue::NotNeeded);
        int round = store.integer("0");
        ASSERT_TRUE(told->flushed <= round && round <= told->begun)
            << told->flushed << " " << round << " " << told->begun;
        for (int key = 0; key < 50; key++) ASSERT_EQ(store.integer(std::to_string(key)), round);
        ASSERT_EQ(store.has("text" + std::to_string(round)), round > 0);
        ASSERT_FALSE(store.has("text" + std::to_string(round - 1)));
        rounds = round;
    }
    EXPECT_GT(rounds, 0);
    munmap(told, sizeof(Told));
}

TEST(SettingsStore, ANextStateTakesTheFilesPlaceIfItIsWhole) {
    TemporaryFolder folder;
    const std::string file = folder / "a.xml";
    auto reopened = [&] {
        SettingsStore store;
        EXPECT_TRUE(store.open(file));
        return store.integer("a");
    };
    replaceFile(file, settingsText({{"a", settingLine("a", 1)}}));
    std::string next = settingsText({{"a", settingLine("a", 2)}});
    replaceFile(nextSettings(file), next.substr(0, next.size() - 20));
    EXPECT_EQ(reopened(), 1);
    replaceFile(nextSettings(file), next);
    EXPECT_EQ(reopened(), 2);
    replaceFile(file, "damaged");
    EXPECT_EQ(reopened(), 2) << "its copy isn't that of the old state";

    std::filesystem::remove(earlierSettings(file));
    std::filesystem::create_directory(earlierSettings(file));  // as if the disk were full
    replaceFile(nextSettings(file), settingsText({{"a", settingLine("a", 3)}}));
    EXPECT_EQ(reopened(), 3);
}
