// What the publisher knows lies in a file, and files are damaged.
#include <signal.h>

#include <random>

#include "engine/base/files.h"
#include "publisher/database.h"
#include "tests/publisher/phone.h"
#include "tests/small_disk.h"

namespace fs = std::filesystem;

namespace {
struct DamageTest : PhoneTest {
    // The program ends, something happens to its files, and it starts again. Each folder has a publisher of its own.
    void restart(const std::function<void()>& meanwhile) {
        // Remembered before the option changes. The start elsewhere lets go of the files here, so
        // meanwhile can alter them while the program doesn't use them.
        std::string here = userPath("");
        setOption("data", folder / "elsewhere");
        start();
        meanwhile();
        setOption("data", here);
        start();
    }
    // Kind 0 is the account set by the option, kind 1 a guest.
    std::string logIn(int kind) {
        EXPECT_EQ(ask("doInit", kind), "1");
        return sdk().call<std::string>("getUid");
    }
    std::string firstNotice() {
        sdk().call("getNotice", std::string("1"), std::string("title"), std::string("OnNotices"));
        return Json::parse(takeReplies(0).at(0).text)["data"][0]["title"].text();
    }
};
}

TEST_F(DamageTest, WhateverHappensToTheFileEverybodyGetsIn) {
    logIn(1);
    set("account", "ann");
    std::string ann = logIn(0);
    EXPECT_EQ(ask("gameArchiveT", std::string(R"({"26":"goods"})")).value_or("").substr(0, 11), R"({"status":1)");
    const std::string path = userPath("publisher.db"), kept = path + ".damaged1",
                      directory = userPath("publisher-accounts.xml");
    std::string whole;
    // Read while the program is elsewhere, so this is a complete file. Each round below damages a
    // fresh copy of it.
    restart([&] { whole = readFile(path); });

    std::mt19937 random(1);
    int same = 0, times = 60;
    quietLog(true);
    // One round with plain text, nine with the file cut short, ten with 4096 bytes set to zero and
    // forty with a single bit turned over.
    for (int i = 0; i < times; i++) {
        std::string bytes = whole;
        if (i == 0) bytes = "no database";
        else if (i < 10) bytes.resize(random() % bytes.size());
        else if (i < 20) bytes.replace(random() % bytes.size(), 4096, 4096, '\0');
        else bytes[random() % bytes.size()] ^= char(1 << random() % 8);
        restart([&] {
            overwrite(path, bytes);
            // In the first round the list of accounts is spoiled too, so that nothing but her save
            // can still tell who she is.
            if (i == 0) overwrite(directory, bytes);
        });
        SCOPED_TRACE(i);
        logIn(1);
        // A lost number is allowed now and then, but more than half of the rounds must give her
        // the old one; a login that fails altogether fails the test in logIn.
        same += logIn(0) == ann;
        if (i == 0) EXPECT_EQ(logIn(0), ann) << "her save on this device bears her number";
        if (i == 0) EXPECT_EQ(readFile(kept), bytes);
        // The notice is shown exactly when the old file was put aside, so that players aren't told
        // of damage that could be mended.
        EXPECT_EQ(firstNotice() == "账号数据曾经损坏", fs::exists(kept));
        // Otherwise the next round would find this copy and take it for its own.
        fs::remove(kept);
    }
    EXPECT_GT(same, times / 2);

    restart([&] { fs::remove(path); });
    clearOption("account");
    EXPECT_EQ(logIn(0), ann) << "who was here last, though only this device remembers";
    quietLog(false);
}

TEST_F(DamageTest, NobodyTakesTheFileFromThoseWhoStillWriteIntoIt) {
    const std::string path = folder / "shared.db";
    // Makes the file; the database is closed again at once, before the fork.
    openDatabase(path);
    int ends[2];
    ASSERT_EQ(pipe(ends), 0);
    const pid_t other = fork();
    if (!other) {
        const OpenedDatabase used = openDatabase(path);
        // The byte tells the parent that the file is in use. Then the child holds it until it is
        // killed.
        if (write(ends[1], "x", 1) == 1) pause();
        _exit(0);
    }
    char isOpen;
    ASSERT_EQ(read(ends[0], &isOpen, 1), 1);
    std::string bytes = readFile(path);
    // The first 4096 bytes stay as they are, so the file still begins like a database and the
    // damage lies behind.
    std::fill(bytes.begin() + 4096, bytes.end(), '\xFF');
    overwrite(path, bytes);

    quietLog(true);
    // While the other process is using the file, it must stay in its place, and this one works
    // with a temporary database. After the other's death the file can be put aside and a lasting
    // one made.
    EXPECT_TRUE(openDatabase(path).isTemporary);
    EXPECT_FALSE(fs::exists(path + ".damaged1"));
    kill(other, SIGKILL);
    waitpid(other, nullptr, 0);
    EXPECT_FALSE(openDatabase(path).isTemporary);
    EXPECT_TRUE(fs::exists(path + ".damaged1"));
    quietLog(false);
}

TEST_F(DamageTest, OnAFullDiskGuestsPlayAndAccountsWait) {
    std::string place = folder / "small";
    OnDisk result = onSmallDisk(place, [&] {
        quietLog(true);
        setOption("data", place);
        fillDisk(place);
        // An account has to be written down to be found again, so it is refused here, while a
        // guest gets in. Once there is room, the same account is let in.
        EXPECT_EQ(ask("doInit", 0), "-28");
        EXPECT_EQ(ask("doInit", 1), "1");
        EXPECT_EQ(firstNotice(), "磁盘无法写入");
        EXPECT_EQ(askJson("getPacksListT")["status"].integer(), 1);
        fs::remove(place + "/filler");
        start();
        EXPECT_EQ(ask("doInit", 0), "1");
    });
    if (result == OnDisk::Impossible) GTEST_SKIP() << "this system lets nobody mount a small disk";
    EXPECT_EQ(result, OnDisk::Passed);
}

// Whatever it is that doesn't fit any more
TEST_F(DamageTest, OnANearlyFullDiskGuestsPlay) {
    // The filler lies beside the game's folder, so it can be removed and made again without
    // touching the game's own files.
    const std::string place = folder / "small", home = place + "/home", filler = place + "/filler";
    const OnDisk result = onSmallDisk(
        place,
        [&] {
            quietLog(true);
            setOption("data", home);
            EXPECT_EQ(ask("doInit", 0), "1");
            // From nothing to 80 kB left in steps of 4, 21 rounds, because with each amount
            // something else is the first that can't be written.
            for (size_t left = 0; left <= 80; left += 4) {
                SCOPED_TRACE(std::to_string(left) + " kB");
                // The disk fills while the game is away, so it meets the lack when it starts.
                // Further down the disk fills under a running game, which is the other way to get
                // there.
                restart([&] {
                    fillDisk(place);
                    fs::resize_file(filler, fs::file_size(filler) - left * 1024);
                });
                EXPECT_EQ(ask("doInit", 1), "1");
                restart([&] { fs::remove(filler); });
                EXPECT_EQ(ask("doInit", 1), "1");
                fillDisk(place);
                fs::resize_file(filler, fs::file_size(filler) - left * 1024);
                EXPECT_EQ(ask("doInit", 1), "1") << "once more";
                restart([&] { fs::remove(filler); });
            }
        },
        1024);
    if (result == OnDisk::Impossible) GTEST_SKIP() << "this system lets nobody mount a small disk";
    EXPECT_EQ(result, OnDisk::Passed);
}
