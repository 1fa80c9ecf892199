// The cloud archive: a whole save goes up and comes back, or nothing has changed.
#include "engine/base/bridge.h"
#include "engine/base/cipher.h"
#include "engine/base/compress.h"
#include "engine/base/device.h"
#include "engine/base/files.h"
#include "engine/base/json.h"
#include "engine/base/settings_file.h"
#include "engine/base/text.h"
#include "engine/screen/widget.h"
#include "game/core/panel_name.h"
#include "game/core/player_data_manager.h"
#include "game/core/player_prefs.h"
#include "game/core/save_data_manager.h"
#include "game/sdk/archive_window.h"
#include "game/sdk/cloud_container.h"
#include "game/sdk/cloud_settings.h"
#include "game/sdk/get_all_archive.h"
#include "game/sdk/q812_cloud_archive_api.h"
#include "game/ui/ui_manager.h"
#include "tests/game/full_save.h"
#include "tests/game/online_game.h"

namespace {
using Cloud = Q812CloudArchiveAPI;
using Slots = std::map<std::string, std::string>;

void save(const char* slot, const char* text) { SaveDataManager::SaveData(slot, text); }
Slots savedSlots() {
    Slots all;
    // Empty slots are left out, so one that was cleared equals one that never was.
    for (const std::string& slot : GetAllArchive::SavedSlots())
        if (std::string text = SaveDataManager::GetGameArchiveDic(slot); !text.empty()) all[slot] = text;
    return all;
}

// The slots that differ, with both texts
std::string changes(const Slots& before) {
    Slots now = savedSlots(), all = before;
    // insert doesn't overwrite, so this adds just the slots that are new. A slot that has vanished
    // appears with an empty text after the arrow.
    all.insert(now.begin(), now.end());
    std::string changed;
    for (auto& [slot, text] : all)
        if (auto old = before.find(slot); old == before.end() || now[slot] != old->second)
            changed += slot + ": " + (old == before.end() ? "" : old->second) + " -> " + now[slot] + "\n";
    return changed;
}

// Turns a question with a callback into a plain call by running frames until the answer is there.
// After 1000 frames, or 100 seconds of game time, it gives "none".
std::string answered(const std::function<void(Action<std::string>)>& ask) {
    std::optional<std::string> answer;
    ask(Action<std::string>([&](const std::string& reply) { answer = reply; }));
    for (int i = 0; i < 1000 && !answer; i++) stepFrame(.1f);
    return answer.value_or("none");
}
void bindCloud() {
    answered([](auto got) {
        // The login's callback has a number as well, which is dropped here to fit answered().
        Cloud::showLogin(Action<int, std::string>([got](int, const std::string& reply) { got(reply); }));
    });
    EXPECT_TRUE(Cloud::hasAccountBindRecord());
}
std::string upload() {
    return answered([](auto got) { Cloud::upload(1, "", got); });
}
int download() {  // gives the "sdk_code", or 0 if that contradicts what was done
    // The key for the download comes from the archive's status, so an archive must have been sent
    // before.
    const Json status = Json::parse(answered([](auto got) { Cloud::getArchiveStatus(0, got); }));
    bool isRestored = false;
    const std::string reply = answered([&](auto got) {
        Cloud::download(status["data"]["secret_key"].text(), "",
                        Action<bool, std::string>([got, &isRestored](bool ok, const std::string& text) {
                            isRestored = ok;
                            got(text);
                        }));
    });
    const int code = Json::parse(reply)["sdk_code"].integer();
    // The flag and the code are told separately. They have to agree: restored with 1, or not
    // restored with anything else.
    return isRestored == (code == 1) ? code : 0;
}

struct CloudArchive : testing::Test {
    // Calling "answer" on it lays down the platform's reply to the named question. One question
    // uses it up, after which the usual replies return.
    AndroidClass publisher{"com.vantorix.publisher.Script"};
};
}

TEST_F(CloudArchive, AWholeSaveGoesToAnotherDeviceAndBack) {
    Game game;
    const std::string home = userPath("");
    // All devices share this folder with the publisher's side, while each has a data folder of its
    // own. A save can thus reach another device only by being sent.
    setOption("publisher", home + "together");
    setOption("account", "Mei");  // a guest's archive needs one, too
    for (bool asGuest : {true, false}) {
        auto playOn = [&](const std::string& device) {
            restartWorld();
            ASSERT_TRUE(settings().open(""));
            setOption("data", home + device);
            logIn(asGuest);
            bindCloud();
        };
        // Gives the slots as they were when sent, to compare with what the next device restores.
        auto send = [] {
            EXPECT_EQ(Json::parse(upload())["status"].integer(), 1);
            return savedSlots();
        };
        playOn("phone");
        game.loadTables();
        giveEverything(50);
        Slots sent = send();
        // Guards against an almost empty save, with which the comparisons below would prove
        // little.
        ASSERT_GT(sent.size(), 50u);
        for (const char* device : {"tablet", "phone"}) {
            playOn(device);
            // One slot that the archive has in another form, and one to be gone after the restore.
            // The setting in the next line must vanish as well, for the whole store is exchanged
            // and not merged.
            save("44", "played on"), save("45", "what the archive doesn't have");
            settings().set("used up today", 1);
            if (!asGuest) waitForUploads();
            ASSERT_EQ(download(), 1);
            // The download only lays the new store ready, and the next login puts it in place.
            // What is saved in between, such as "too late", is lost with the old store.
            EXPECT_EQ(SaveDataManager::GetGameArchiveDic("44"), "played on") << "until the game starts again";
            save("44", "too late");
            if (!asGuest) waitForUploads();
            logIn(asGuest);
            EXPECT_EQ(changes(sent), "") << device;
            EXPECT_FALSE(settings().has("used up today"));
            // The exchange must leave a whole file, not one that had to be mended at the start.
            EXPECT_EQ(settings().mended().how, SettingsRescue::NotNeeded);
            // A different text for each device makes the next archive differ from the last, so an
            // old one would be noticed.
            save("44", device);
            sent = send();
        }
        // A guest has no copy on the game's server. For a logged-in player the third device gets
        // the save by the login alone, without a download.
        if (asGuest) continue;
        waitForUploads();
        sent = savedSlots();
        playOn("a third one");
        EXPECT_EQ(changes(sent), "") << "the server has it, too";
    }
    EXPECT_EQ(game.errors, std::vector<std::string>());
    // These options would otherwise stay in force for the tests that follow.
    for (const char* option : {"publisher", "account"}) clearOption(option);
}

TEST_F(CloudArchive, WhatCantBeRestoredWholeChangesNothing) {
    Game game;
    logIn(true);
    save("44", "mine");
    bindCloud();
    const std::string file = settings().file(), path = userPath("archive"), player = "<player/>";
    // Plays one download: the content lies in a file, and the platform's answer points to it
    // unless the case has an answer of its own.
    auto restore = [&](const std::string& content, const char* answer = nullptr) {
        replaceFile(path, content);
        publisher.call("answer", "downloadClourArchive",
                       answer ? answer : fillIn(R"({"status":1,"path":"{0}","key":"k"})", path));
        return download();
    };
    // The layers of an archive from the inside out: one container for all files, LZMA, then
    // Base64.
    auto packed = [](const QUtil::Files& files) { return toBase64(compressLzma(QUtil::zipFile(files))); };
    auto store = [](const std::string& entries) { return "<map>" + entries + "</map>"; };
    // The slot 1 in the good store holds the player's values, divided by "%2B", an encoded plus.
    // The cases below show that no store is taken without it.
    const std::string slot = R"(<string name="44">theirs</string>)",
                      good = store(R"(<string name="1">Mei%2BHead1%2B120%2B7%2B1%2B9%2B2%2B300%2B0%2B5000</string>)" +
                                   slot);

    // Each download begins with the archive's status, so there has to be an archive, although its
    // content is replaced every time.
    ASSERT_EQ(Json::parse(upload())["status"].integer(), 1);
    const std::string whole = packed({{"game_archive", good}, {"sdk_player", player}});
    std::string damaged = settingsText({{"44", settingLine("44", "theirs")}, {"45", settingLine("45", "theirs")}});
    // Six letters replace six, so the size is still right and the content alone no longer fits its
    // line.
    damaged.replace(damaged.find("theirs"), 6, "THEIRS");
    // The first three cases spoil the platform's answer and the others the archive. Half of it
    // gives -102, a missing or differently named file -104, an empty one -103, and a store with an
    // incomplete entry -106. With -109 the store can be read but is no save for this game: a line
    // is damaged, or slot 1 is missing, no text or too short.
    struct {
        std::string content;
        int code;
        const char* answer = nullptr;
    } cases[]{
        {whole, -105, "no JSON"},
        {whole, -100, R"({"status":1,"key":"k"})"},
        {whole, -101, R"({"status":1,"path":"x"})"},
        {whole.substr(0, whole.size() / 2), -102},
        {packed({{"game_archive", good}}), -104},
        {packed({{"game_archive", good}, {"../player", player}}), -104},
        {packed({{"game_archive", good}, {"sdk_player", ""}}), -103},
        {packed({{"game_archive", ""}, {"sdk_player", player}}), -103},
        {packed(
             {{"game_archive", store(R"(<string name="44">theirs</string><int name="a"/>)")}, {"sdk_player", player}}),
         -106},
        {packed({{"game_archive", damaged}, {"sdk_player", player}}), -109},
        {packed({{"game_archive", store(slot)}, {"sdk_player", player}}), -109},
        {packed({{"game_archive", store(R"(<int name="1" value="7"/>)" + slot)}, {"sdk_player", player}}), -109},
        {packed({{"game_archive", store(R"(<string name="1">Mei</string>)" + slot)}, {"sdk_player", player}}), -109},
        {whole, -107},  // the server doesn't know this key
    };
    for (auto& [content, code, answer] : cases) {
        EXPECT_EQ(restore(content, answer), code);
        // A store left lying here would be put in place by the next login, even though the
        // download had reported a failure.
        EXPECT_FALSE(std::filesystem::exists(nextSettings(file)));
    }
    // The login is what would bring in a store laid ready, so "mine" is checked after it.
    logIn(true);
    EXPECT_EQ(SaveDataManager::GetGameArchiveDic("44"), "mine");

    // Without this answer the restore ends in -107, as in the last case above. It serves for one
    // download and is laid down again for the next.
    publisher.call("answer", "notifyCloudArchiveResult", R"({"status":1})");
    EXPECT_EQ(restore(compressLzma(good)), 1) << "from an old game: one file, and no Base64";
    logIn(true);
    EXPECT_EQ(SaveDataManager::GetGameArchiveDic("44"), "theirs");
    publisher.call("answer", "notifyCloudArchiveResult", R"({"status":1})");
    // The names are those of single values, not of slots. The scene 9 has to be carried over into
    // the player's data.
    const std::string older = R"(<string name="PlayerName">Mei</string><int name="CurrentScene" value="9"/>)";
    EXPECT_EQ(restore(compressLzma(store(older))), 1) << "from a still older one";
    logIn(true);
    EXPECT_EQ(PlayerDataManager::Instance()->Player.Scene, 9);
}

TEST(CloudContainers, LieAsOtherGamesReadThem) {
    // The second file is made of line breaks, so it comes back whole only if the contents are cut
    // out by their sizes.
    const QUtil::Files files{{"game_archive", std::string(1234, 'a')}, {"games_bin", std::string(56, '\n')}};
    const std::string container = QUtil::zipFile(files);
    // The header begins with its own length, filled up to 16 characters: 17 + 2 + 20 + 15 + 20 =
    // 74 with the line breaks. The contents follow without anything between them.
    EXPECT_EQ(container.substr(0, 74),
              "74--------------\n2\n1234|||game_archive\n56|||games_bin\n0123456789876543210\n");
    EXPECT_EQ(container.size(), 74u + 1234 + 56);
    EXPECT_EQ(QUtil::unZipFile(container), files);
    // One byte less than the header promises is an error, not a shorter file.
    EXPECT_ANY_THROW(QUtil::unZipFile(container.substr(0, container.size() - 1)));
}

TEST_F(CloudArchive, WhatBelongsToTheDeviceStaysThere) {
    Game game;
    // The file is taken by value, so each cleaning starts from the same keys. What is left comes
    // back as one text in the file's order.
    auto cleaned = [](void (*clean)(SettingsFile&), SettingsFile file) {
        clean(file);
        std::string keys;
        for (auto& [key, line] : file.lines) keys += key + " ";
        return keys;
    };
    SettingsFile file;
    // Names with "pushitem" or "Screenmanager" go, whether they hold a number or a text.
    // position_3 goes, too, but position_text stays.
    for (const char* key : {"position_3", "a_pushitem_1", "Screenmanager%x", "kept"}) file.set(key, 1);
    for (const char* key : {"pushitem", "Screenmanager%y", "position_text"}) file.set(key, "text");
    EXPECT_EQ(cleaned(XmlHelper::rmInvalidKeys, file), "kept position_text ");
    // This way of cleaning leaves a mark in the store. A store that has the mark is then not
    // touched again.
    EXPECT_EQ(cleaned(XmlHelper::rmInvalidKeysByApi, file), "__fix_cloud_archives__ kept position_text ");
    file.set("__fix_cloud_archives__", 1);
    // Cleaning with a function that does nothing gives the full list of keys to compare with.
    const std::string all = cleaned([](SettingsFile&) {}, file);
    EXPECT_EQ(cleaned(XmlHelper::rmInvalidKeysByApi, file), all) << "once in a store's life";
    // At 0 this setting turns the other way of cleaning off, and all keys stay.
    settings().set("FixLocalArchivesUpload", 0);
    EXPECT_EQ(cleaned(XmlHelper::rmInvalidKeys, file), all);
}

TEST_F(CloudArchive, TheWindowCountsUploadsAndRestores) {
    Game game;
    logIn(true);
    game.loadTables();
    PlayerDataManager::Instance()->Player.vipLevel = 4;
    save("44", "first");
    auto ui = UIManagerBase::Instances();
    ui->OpenPanel(PanelName::GameArchive_Window);
    game.play("until GoOn; wait .5");
    EXPECT_TRUE(findShown("There")->get<Label>()->text.starts_with("还没有存档")) << "he is logged in";
    game.play("tap GoOn; wait .5; tap ShowUpload; wait .5");
    // "gau" counts the uploads. A failed one must not cost him anything: it stays at 1, and the
    // second try makes it 2.
    MPlayerPrefs::SetInt("gau", 1);
    publisher.call("answer", "uploadCloudArchive", R"({"status":0})");
    game.play("tap Send; until SendAgain; wait .5");
    EXPECT_EQ(MPlayerPrefs::GetInt("gau"), 1) << "it was given back";
    game.play("tap SendAgain; until Sent; wait .5; tap Sent; wait .5");
    EXPECT_EQ(MPlayerPrefs::GetInt("gau"), 2);
    // At 3 the limit is reached. The press on Send changes nothing, so the button is still there.
    MPlayerPrefs::SetInt("gau", 3);
    ui->OpenPanel(PanelName::GameArchive_Window);
    game.play("until ShowUpload; wait .5; tap ShowUpload; wait .5; tap Send; wait .5");
    EXPECT_TRUE(findShown("Send")) << "no more today";

    // This is saved after the upload and is in no archive. If "first" is there at the end, the
    // archive was truly restored.
    save("44", "second");
    ui->HidePanel(PanelName::GameArchive_Window);
    // A failed question about the status is not the same as no archive. The window must not invite
    // him to make a first one.
    const char* busy = R"({"status":0,"busy":1})";
    publisher.call("answer", "getClourArchiveStatus", busy);
    ui->OpenPanel(PanelName::GameArchive_Window);
    game.wait(1);
    EXPECT_EQ(findShown("There")->get<Label>()->text, "暂时查不到") << "else he writes over it";
    ui->HidePanel(PanelName::GameArchive_Window);
    // The busy answer was used up, so opening the window again finds the archive.
    ui->OpenPanel(PanelName::GameArchive_Window);
    game.play("until ShowDownload; wait .5; tap ShowDownload; until Fetch; wait .5; tap Fetch; until Restart; wait .5");
    // The restored store takes effect with the next start, so the window can no longer be closed
    // and leaves the restart as the way on.
    EXPECT_FALSE(findShown("GameArchive_Window/Close"));
    game.play("tap Restart; wait .5");
    EXPECT_TRUE(Device::takeWishes().restart);
    logIn(true);
    EXPECT_EQ(SaveDataManager::GetGameArchiveDic("44"), "first");

    game.loadTables();
    ui = UIManagerBase::Instances();
    ui->OpenPanel(PanelName::GameArchive_Window);
    // The platform never answers this question, so the window must show how long it will wait and
    // let him give up.
    setOption("server-failures", "getClourArchiveStatus=never");
    game.play("until ShowDownload; wait .5; tap ShowDownload; until GiveUp");
    EXPECT_NE(findShown("Patience")->get<Label>()->text.find("最多再等"), std::string::npos);
    game.play("tap GiveUp; wait 1");
    EXPECT_FALSE(findShown("GameArchive_Window"));
    setOption("server-failures", "downloadClourArchive=never");
    ui->OpenPanel(PanelName::GameArchive_Window);
    game.play("until ShowDownload; wait .5; tap ShowDownload; until Fetch; wait .5; tap Fetch; wait 20");
    // A download that has begun can't be given up after 20 seconds, unlike the question about the
    // status. When its time is over he may try again.
    EXPECT_FALSE(findShown("GiveUp")) << "it may come yet";
    game.play("until FetchAgain");
    clearOption("server-failures");
    game.play("wait .5; tap FetchAgain; until Fetch");

    auto why = [](const char* reason) { return GameArchiveManager::WhyNot(Json::parse(reason)); };
    // The sentence comes first, then the code and the status in brackets, as far as they were
    // given. The busy answer has a sentence of its own without them.
    EXPECT_EQ(why(R"({"status":1,"sdk_code":-102})"), "解压缩失败![code]-102[status]1");
    EXPECT_EQ(why(R"({"status":-404})"), "云存档不存在！[status]-404");
    EXPECT_EQ(why(busy), "网络不通畅,请稍后再试!");
}

// ---- Kills --------------------------------------------------------------------------------------------------------

// Two slots always change together: a mixture of two saves would show.
static void saveBoth(int value) {
    // Both writes count as one until this goes out of scope. Without it a kill between them would
    // leave two different values.
    SettingsStore::Group together(settings());
    for (const char* slot : {"44", "45"}) save(slot, std::to_string(value).c_str());
}
// Gives -1 if the two slots differ, and 0 if they hold no number yet.
static int savedInBoth() {
    const std::string one = SaveDataManager::GetGameArchiveDic("44");
    return one == SaveDataManager::GetGameArchiveDic("45") ? readInt(one, 0) : -1;
}

// The other process of the test below
TEST_F(CloudArchive, DISABLED_SendsAndFetchesUntilItIsKilled) {
    quietLog(true);
    logIn(true);
    bindCloud();
    // It goes on from the value of the last round, so the values grow from one process to the
    // next.
    for (int value = savedInBoth() + 1;; value++) {
        saveBoth(value);
        upload();
        // The value is reported once it is both saved and sent. From then on neither the store nor
        // the archive may fall behind it.
        if (!report(value)) return;
        // If 1 was sent, 2 is saved now, and the download brings back 1. After the report of 1, a
        // kill thus finds 1 or 2, never less.
        saveBoth(++value);
        download();
        logIn(true);
    }
}

TEST_F(CloudArchive, KilledAtAnyMoment) {
    TemporaryFolder folder;
    // All rounds share this folder, so each one starts from what the last kill left behind.
    const std::string data = folder / "data";
    for (int round = 0; round < 8; round++) {
        // Gives the last value that the other process reported. The moment of the kill moves from
        // 7 to 294 in steps of 41, to hit different places in the loop.
        const int sent =
            killWhilePlaying("CloudArchive.DISABLED_SendsAndFetchesUntilItIsKilled", data, "", 7 + 41 * round);
        ASSERT_GT(sent, 0);
        Game game;
        setOption("data", data);
        logIn(true);
        // A mixture would be -1 and fail here as well, since sent is above 0.
        EXPECT_GE(savedInBoth(), sent);
        EXPECT_EQ(settings().mended().how, SettingsRescue::NotNeeded);
        // The archive is tested like the store: it must come down whole and be no older than the
        // last reported value.
        ASSERT_EQ(download(), 1);
        logIn(true);
        EXPECT_GE(savedInBoth(), sent);
    }
}
