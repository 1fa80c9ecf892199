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

TEST(SettingsStore, DamagedFilesAreKeptAside) {
    TemporaryFolder folder;
    for (std::string damaged : {"", "<settings><int name=\"a\" value=\"1\"/><str"}) {
        replaceFile(folder / "a.xml", damaged);
        SettingsStore store;
        ASSERT_TRUE(store.open(folder / "a.xml"));
        ASSERT_NE(store.keptAside(), "");
        EXPECT_EQ(readFile(store.keptAside()), damaged);
        store.set("a", 2);
    }
    SettingsStore store;
    ASSERT_TRUE(store.open(folder / "a.xml"));
    EXPECT_EQ(store.keptAside(), "");
    EXPECT_EQ(store.integer("a"), 2);
    EXPECT_TRUE(fs::exists(folder / "a.xml.damaged1") && fs::exists(folder / "a.xml.damaged2"));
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
    EXPECT_FALSE(store.open(folder / "b.xml"));  // would lose what isn't written
    EXPECT_NE(readFile(folder / "a.xml").find("value=\"1\""), std::string::npos);
    fs::remove(folder / "a.xml.new");
    EXPECT_TRUE(store.flush());
    EXPECT_NE(readFile(folder / "a.xml").find("value=\"2\""), std::string::npos);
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
    for (int i = 0; i < 500 && !fs::exists(folder / "a.xml"); i++) usleep(10000);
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
        usleep(random() % 15000);
        ::kill(child, SIGKILL);
        int status = 0;
        waitpid(child, &status, 0);
        ASSERT_TRUE(WIFSIGNALED(status));

        SettingsStore store;
        ASSERT_TRUE(store.open(folder / "a.xml"));
        ASSERT_EQ(store.keptAside(), "");
        int round = store.integer("0");
        ASSERT_TRUE(told->flushed <= round && round <= told->begun)
            << told->flushed << " " << round << " " << told->begun;
        for (int key = 0; key < 50; key++) ASSERT_EQ(store.integer(std::to_string(key)), round);
        ASSERT_EQ(store.has("text" + std::to_string(round)), round > 0);
        ASSERT_FALSE(store.has("text" + std::to_string(round - 1)));
        rounds = round;
    }
    EXPECT_GT(rounds, 100);
    munmap(told, sizeof(Told));
}
