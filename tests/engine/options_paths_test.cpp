#include <gtest/gtest.h>
#include <sys/stat.h>

#include <fstream>

#include "engine/base/options.h"
#include "engine/base/paths.h"
#include "tests/temporary_folder.h"

TEST(Options, CommandLineEnvironmentAndTests) {
    const Option delay("test-delay", "SECONDS", "how long answers take"), offline("test-offline", "", "no network");
    EXPECT_FALSE(offline);
    EXPECT_EQ(delay.real(2), 2);

    setenv("VANTORIX_TEST_DELAY", "1.5", 1);
    setenv("VANTORIX_TEST_OFFLINE", "off", 1);
    EXPECT_EQ(delay.real(), 1.5);
    EXPECT_EQ(delay.integer(7), 7);  // no whole number
    EXPECT_FALSE(offline);

    const char* words[] = {"game", "--test-delay", "-3", "--test-offline"};
    EXPECT_TRUE(readOptions(4, words).empty());
    EXPECT_EQ(delay.integer(), -3);
    EXPECT_TRUE(offline);
    const char* equals[] = {"game", "--test-delay=a=b"};
    EXPECT_TRUE(readOptions(2, equals).empty());
    EXPECT_EQ(delay.text(), "a=b");

    const char* wrong[] = {"game", "--test-dely=1", "--test-delay", "--test-offline", "stray"};
    EXPECT_EQ(readOptions(5, wrong), (std::vector<std::string>{"unknown option --test-dely=1",
                                                               "--test-delay needs a value", "unknown option stray"}));
    clearOption("test-delay");
    clearOption("test-offline");
    EXPECT_EQ(delay.text(), "1.5");
    EXPECT_NE(optionHelp().find("--test-delay SECONDS"), std::string::npos);
    unsetenv("VANTORIX_TEST_DELAY");
    unsetenv("VANTORIX_TEST_OFFLINE");
}

TEST(Paths, ContentIsFoundWhateverItsLetterCase) {
    TemporaryFolder folder;
    setOption("content", folder / "");
    std::filesystem::create_directories(folder / "Figures/角色");
    EXPECT_EQ(contentPath("figures/角色/m1.XML"), folder / "figures/角色/m1.XML");
    std::ofstream(folder / "Figures/角色/M1.xml") << "x";
    EXPECT_EQ(contentPath("figures/角色/m1.XML"), folder / "Figures/角色/M1.xml");
    std::ofstream(folder / "Figures/角色/m1.xml") << "x";
    EXPECT_EQ(contentPath("Figures/角色/m1.xml"), folder / "Figures/角色/m1.xml");  // the exact name comes first
    clearOption("content");
    EXPECT_EQ(contentPath(""), SOURCE_FOLDER "/content");
}

TEST(Paths, PlayerDataIsPrivate) {
    TemporaryFolder folder;
    std::string file = userPath("accounts/7/settings.xml");
    EXPECT_EQ(file, folder / "data/accounts/7/settings.xml");
    for (std::string made : {userPath(""), userPath("accounts/7")}) {
        struct stat facts {};
        ASSERT_EQ(stat(made.c_str(), &facts), 0);
        EXPECT_EQ(facts.st_mode & 07777, 0700u) << made;
    }
    std::string data = folder / "share";
    const char* before = getenv("XDG_DATA_HOME");
    std::string kept = before ? before : "";
    clearOption("data");
    setenv("XDG_DATA_HOME", data.c_str(), 1);
    EXPECT_EQ(userPath("a"), data + "/vantorix/a");
    before ? setenv("XDG_DATA_HOME", kept.c_str(), 1) : unsetenv("XDG_DATA_HOME");
}
