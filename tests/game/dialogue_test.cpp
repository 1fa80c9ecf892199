/*
 * Plays short dialogues that the tests make up, and checks who is named on which side, what moves
 * them on and what their end sets free. The fixture puts its own lines in place of the loaded
 * dialogue table, starts them for stage 1 and counts the callback in a field. Taps or keys then
 * lead from line to line, while the tests read the names shown and the global flags for a running
 * dialogue and the back key.
 */
#include "engine/app/script.h"
#include "engine/core/template.h"
#include "engine/screen/widget.h"
#include "game/flow/screen_parts.h"
#include "game/stages/dialogue_data.h"
#include "game/stages/dialogue_system.h"
#include "game/stages/map_data.h"
#include "tests/game/game_fixture.h"

struct Dialogue : GameTest {
    int ended = 0;
    // Each line takes the chapter of stage 1, for which the dialogue is begun, and its place in
    // the list as key: 0, 1, 2. The tables must be loaded first, since the chapter is read from
    // them.
    Ref<DialogueSystem> begin(const Rows<DialogueData>& lines) {
        game.loadTables();
        auto tables = DataManager::Instance();
        tables->Dialogues = {};
        for (auto& line : lines) {
            line->MapChapter = tables->MapDatas[1]->MapChapter;
            tables->Dialogues.put(int(tables->Dialogues.size()), line);
        }
        auto player = makeFrom("DialogueSystem")->get<DialogueSystem>();
        player->BeginDialogue(1, 0, Action<>([this] { ended++; }));
        return player;
    }
    // Position 1 names the speaker on the left, 2 on the right, and 3 shows no name at all.
    static Shared<DialogueData> line(int position, const char* model, const char* text) {
        return Shared{DialogueData{.Icon = "无", .Describe = text, .Position = position, .Model = model}};
    }
    void next() {  // the first tap shows the whole line
        for (int i = 0; i < 2; i++) {
            tap("BG");
            game.frames(2);
        }
    }
    // Gives an empty text also when the label isn't shown, so a hidden side compares equal to "".
    static std::string shownText(const char* name) {
        ObjectRef found = findShown(name);
        return found ? found->below<Label>()->text : "";
    }
};

TEST_F(Dialogue, SpeakersTakeTurnsAndTheCallbackWaitsForTheLastLine) {
    begin({line(1, "yidi", "出发"), line(2, "jilan", "等等我"), line(1, "null", "快来"), line(3, "null", "他们走了")});
    EXPECT_TRUE(DialogueSystem::isPlayingDialogue);
    EXPECT_FALSE(ScreenParts::Instance()->isCanReturn);
    EXPECT_EQ(shownText("ModelName_Left"), "翊镝星甲人");
    const char* sides[] = {"ModelName_Right", "ModelName_Left", ""};
    const char* names[] = {"霁岚星甲人", "翊镝星甲人", ""};  // "null" keeps who stands there
    // Round i checks line i + 2. In round 1 the model is "null" at position 1, so the left side
    // still bears the name from the first line.
    for (int i = 0; i < 3; i++) {
        next();
        for (const char* side : {"ModelName_Left", "ModelName_Right"})
            EXPECT_EQ(shownText(side), std::string(side) == sides[i] ? names[i] : "") << i;
    }
    // The fourth line is on show now; only going on from it ends the dialogue.
    EXPECT_EQ(ended, 0);
    next();
    EXPECT_EQ(ended, 1);
    EXPECT_FALSE(DialogueSystem::isPlayingDialogue);
    EXPECT_TRUE(ScreenParts::Instance()->isCanReturn);
}

TEST_F(Dialogue, TheBackKeyWorksAgainAlsoWhenWhatFollowsFails) {
    auto player = begin({line(1, "yidi", "出发")});
    // Begins again with a callback that throws. The error must reach the log, and both flags must
    // be set back all the same.
    player->BeginDialogue(1, 0, Action<>([] { throw std::runtime_error("nobody there"); }));
    next();
    EXPECT_TRUE(game.logged("nobody there"));
    EXPECT_FALSE(DialogueSystem::isPlayingDialogue);
    EXPECT_TRUE(ScreenParts::Instance()->isCanReturn);
}

TEST_F(Dialogue, TheKeysOfTheFightReadOnWhenTheyArePressedAnew) {
    begin({line(1, "yidi", "出发"), line(2, "jilan", "等等我"), line(1, "yidi", "好")});
    // Pressed without being let go: a key still held from the fight must not skip a line, however
    // long it lasts.
    postInput({InputEvent::KeyDown, {}, "space"});  // the last blow of the fight
    game.wait(3);
    EXPECT_EQ(shownText("ModelName_Left"), "翊镝星甲人");
    postInput({InputEvent::KeyUp, {}, "space"});
    game.frames(2);
    pressKey("space");
    game.frames(2);
    EXPECT_EQ(shownText("ModelName_Right"), "霁岚星甲人");
    // Two different keys do what two taps do in next(): one completes the line, the other goes on.
    for (const char* key : {"w", "1"}) {
        pressKey(key);
        game.frames(2);
    }
    EXPECT_EQ(shownText("ModelName_Left"), "翊镝星甲人");
}

// With no lines there is nothing to tap, so the callback must come from within begin.
TEST_F(Dialogue, NothingToSayEndsAtOnce) {
    begin({});
    EXPECT_EQ(ended, 1);
    EXPECT_FALSE(DialogueSystem::isPlayingDialogue);
}
