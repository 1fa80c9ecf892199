#include "engine/sound/sound.h"

#include "engine/base/text.h"
#include "engine/sound/mixer.h"
#include "engine/sound/notation.h"
#include "tests/engine/world_fixture.h"

static SoundLibrary read(std::string text) {
    std::vector<XmlDocument> files;
    files.push_back(XmlDocument::parse(
        "<sounds><instrument name='bell'><tone decay='.2'/></instrument>\n" + text + "</sounds>", "test.xml"));
    return SoundLibrary(files);
}

TEST(SoundLibrary, TellsMistakesWithTheirPlaceAndKeepsTheRest) {
    const std::pair<const char*, const char*> cases[] = {
        {"<sound name='a'>\n<tone colour='red'/></sound>", "test.xml:3: unknown attribute 'colour'"},
        {"<sound name='a'><tone wave='round'/></sound>", "unknown wave 'round'"},
        {"<sound name='a'><tone decay='long'/></sound>", "'long'"},
        {"<sound name='a'><tone lowpass='0>900'/></sound>", "filter"},
        {"<sound name='a'><notes instrument='tuba'>c4</notes></sound>", "unknown instrument 'tuba'"},
        {"<sound name='a'><notes instrument='bell'>c4 h4</notes></sound>", "'h4'"},
        {"<sound name='a'/>", "without tones"},
        {"<sound name='GOOD'><tone/></sound>", "a second clip 'GOOD'"},
        {"<music name='a'><chords>C | Xm</chords></music>", "unknown chord 'Xm'"},
        {"<music name='a' form='A B'><chords>C</chords></music>", "no chords for section 'B'"},
        {"<music name='a'><chords>C | F | C</chords><part instrument='bell'>1 | 2</part></music>", "don't fill"},
        {"<music name='a'><chords>C</chords><part instrument='bell' in='Z'>1</part></music>", "section 'Z'"},
        {"<noise/>", "unknown element 'noise'"},
    };
    for (auto& [text, message] : cases) {
        SoundLibrary library = read("<sound name='good'><tone/></sound>" + std::string(text));
        ASSERT_EQ(library.errors.size(), 1u) << text;
        EXPECT_NE(library.errors[0].find(message), std::string::npos) << library.errors[0];
        EXPECT_TRUE(library.find("good"));
    }
}

// Notes of a part as "pitch@eighth", "~" and its length in eighths where it isn't one.
TEST(SoundLibrary, ReadsTheNotationOfMusic) {
    const std::tuple<const char*, const char*, const char*> cases[] = {
        {"C", "c5 - e g | . a,b c#5 bb4", "72@0~4 76@4~2 79@6~2 81@10 83@11 73@12~2 70@14~2"},  // the octave stays
        {"C | F/C", "1 2 3 4", "60@0~2 64@2~2 67@4~2 72@6~2 60@8~2 65@10~2 69@12~2 72@14~2"},   // tones are shared
        {"Am G/B", "r v R -", "69@0~2 76@2~2 83@4~4"},
        {"Dm7", "* - - -", "60@0~8 62@0~8 65@0~8 69@0~8"},
        {"C", "c4+e - - - | - - - .", "60@0~14 64@0~14"},
    };
    for (auto& [chords, part, expected] : cases) {
        std::string bars =
            std::string(part).find('|') != std::string::npos ? std::string(chords) + "|" + chords : chords;
        SoundLibrary library = read("<music name='m' tempo='120'><chords>" + bars +
                                    "</chords><part instrument='bell'>" + part + "</part></music>");
        ASSERT_TRUE(library.errors.empty()) << library.errors[0];
        std::vector<std::string> notes;
        for (const Note& note : library.find("m")->score.parts[0].notes) {
            int length = roundToEven(note.held * 4);
            notes.push_back(textOf(note.pitch) + "@" + textOf(roundToEven(note.at * 4)) +
                            (length == 1 ? "" : "~" + textOf(length)));
        }
        EXPECT_EQ(join(notes, " "), expected) << part;
    }
}

TEST(Synthesiser, GivesTheSameSoundEachTimeAndLoopsWithoutAClick) {
    SoundLibrary library = read(
        "<music name='m' tempo='240'><chords>Am | F</chords>"
        "<part instrument='bell' room='.3' echo='.2'>1 2 3 4 5 4 3 2</part></music>");
    Samples one = render(library.find("m")->score), two = render(library.find("m")->score);
    EXPECT_EQ(one.data, two.data);
    EXPECT_NEAR(one.seconds(), 2, .001);
    int loudest = 0, steepest = 0;
    for (size_t i = 2; i < one.data.size(); i++) {
        loudest = std::max(loudest, std::abs(int(one.data[i])));
        steepest = std::max(steepest, std::abs(one.data[i] - one.data[i - 2]));
    }
    EXPECT_GT(loudest, 3000);
    EXPECT_LE(std::abs(one.data[0] - one.data[one.data.size() - 2]), steepest);
    EXPECT_GT(std::abs(one.data[0]) + std::abs(one.data[1]) + std::abs(one.data[200]), 0);  // the echo of the end
}

struct SoundTest : WorldTest {
    Ref<AudioSource> source(const char* clip) {
        auto s = Object::make("speaker")->add<AudioSource>();
        s->clip = Clip::find(clip);
        return s;
    }
};

TEST_F(SoundTest, ContentIsWithoutMistakes) {
    EXPECT_EQ(join(SoundLibrary::get().errors, "\n"), "");
    EXPECT_GT(SoundLibrary::get().clips().size(), 50u);
}

TEST_F(SoundTest, ClipsAreFoundWhateverTheLetterCaseAndMissingOnesToldOnce) {
    EXPECT_EQ(Clip::find("boxopen").name(), "BOXOPEN");
    int told = 0;
    LogListener count(
        [&](LogLevel, const std::string& text) { told += text.find("no such tune") != std::string::npos; });
    EXPECT_FALSE(Clip::find("no such tune"));
    EXPECT_FALSE(Clip::find("No such tune"));
    EXPECT_EQ(told, 1);
    Clip first = Clip::find("voice:Ada"), second = Clip::find("voice:Bert");
    EXPECT_EQ(first, Clip::find("voice:Ada"));
    EXPECT_NE(first.seconds(), second.seconds());
}

TEST_F(SoundTest, SourcesKeepTimeWithoutADevice) {
    auto s = source("victory");
    float length = s->clip.seconds();
    ASSERT_GT(length, 2);
    s->play();
    EXPECT_TRUE(s->isPlaying());
    Clock::setScale(0);  // sounds don't care
    frames(1, length - 1);
    EXPECT_TRUE(s->isPlaying());
    s->pause();
    EXPECT_FALSE(s->isPlaying());
    frames(1, 10);
    s->play();  // goes on where it was
    EXPECT_TRUE(s->isPlaying());
    frames(1, .9f);
    EXPECT_TRUE(s->isPlaying());
    frames(1, .2f);
    EXPECT_FALSE(s->isPlaying());

    s->loop = true;
    s->play();
    frames(1, 100);
    EXPECT_TRUE(s->isPlaying());
    s->object()->hide();
    EXPECT_FALSE(s->isPlaying());
    s->play();  // a hidden source stays silent
    s->object()->show();
    EXPECT_FALSE(s->isPlaying());
    s->playOnShow = true;
    s->disable();
    s->enable();
    EXPECT_TRUE(s->isPlaying());
    s->clip = {};
    s->play();
    EXPECT_FALSE(s->isPlaying());
}

TEST(Mixer, LoudMomentsKeepTheirShape) {
    std::vector<int16_t> mixed{0, 100, -8000, 14000, 18000, 22000, -22000, 32767};
    Mixer::giveStrength(mixed);
    EXPECT_EQ(std::vector(mixed.begin(), mixed.begin() + 3), (std::vector<int16_t>{0, 200, -16000}));
    EXPECT_TRUE(std::ranges::is_sorted(std::vector{mixed[3], mixed[4], mixed[5], mixed[7]}, std::less_equal()));
    EXPECT_GT(mixed[4], mixed[3]);
    EXPECT_EQ(mixed[6], -mixed[5]);
}

TEST_F(SoundTest, OnlySoManyShortSoundsAreMixedAtOnce) {
    std::vector<Ref<AudioSource>> all;
    for (int i = 0; i < 40; i++) {
        all.push_back(source("victory"));
        all.back()->play();
    }
    auto music = source("UI界面");
    music->loop = true;
    music->play();
    EXPECT_EQ(Mixer::get().busy(), Mixer::kShort + 1);
    for (auto& s : all) EXPECT_TRUE(s->isPlaying());
    all[0]->stop();  // has lost its channel: nobody else's falls silent
    frames(10);
    EXPECT_EQ(Mixer::get().busy(), Mixer::kShort + 1);
    all[39]->stop();
    frames(10);
    EXPECT_EQ(Mixer::get().busy(), Mixer::kShort);
    frames(1, 100);
    EXPECT_EQ(Mixer::get().busy(), 1);
}
