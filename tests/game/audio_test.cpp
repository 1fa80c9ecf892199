/*
 * Drives the shared AudioManager through its music layers, its two switches and its speech player,
 * then reads back which clips play. The fixture folds both music layers into one string, so a
 * single comparison settles which tune is heard and on which layer. The tests cover repeated and
 * unknown tunes, choices made while music is off, sources placed in a scene, and switches that
 * must outlast a restart.
 */
#include "game/flow/setting_window.h"
#include "game/heroes/hero_data.h"
#include "game/stages/sound_pause.h"
#include "game/ui/audio_manager.h"
#include "tests/game/game_fixture.h"

namespace {
using enum AudioName;
struct AudioTest : GameTest {
    Ref<AudioManager> audio = AudioManager::Instance();
    // What is heard of the two layers: "main", "main+second" and so on.
    std::string heard() const {
        std::string text = audio->BGMusicPalyer->isPlaying() ? "main " + audio->BGMusicPalyer->clip.name() : "";
        return audio->secondAudio->isPlaying() ? text + "over " + audio->secondAudio->clip.name() : text;
    }
};
}

TEST_F(AudioTest, TheMusicOfAScreenGoesOnWhereItPlaysAlready) {
    audio->PlayMainBGM();
    const std::string town = heard();
    EXPECT_NE(town, "");
    // Asking again must neither restart the choice nor swap the tune; twenty calls would show a
    // random pick.
    for (int i = 0; i < 20; i++) audio->PlayMainBGM();
    EXPECT_EQ(heard(), town);
    audio->PlaySecondBGM(战斗准备场景);
    audio->PlaySecondBGM(PVP准备界面BGM);
    // An exact match also proves that the main layer is silent while the second one plays.
    EXPECT_EQ(heard(), "over PVP准备界面BGM");
    audio->StopSecondBGM();
    EXPECT_EQ(heard(), town);
    audio->PlaySecondBGM(战斗准备场景);
    // A new main tune ends the second layer as well, so no "over" part is left.
    audio->PlayBGM(瑛澈场景);
    EXPECT_EQ(heard(), "main 瑛澈场景");
    audio->PlayBGM("no such tune");
    EXPECT_EQ(heard(), "main 瑛澈场景");
    audio->StopBGM();
    EXPECT_EQ(heard(), "");
}

TEST_F(AudioTest, MusicThatWasChosenInSilenceIsHeardOnceItIsOn) {
    audio->SetMusic(false);
    audio->PlayBGM(主界面开场);
    EXPECT_EQ(heard(), "");
    audio->SetMusic(true);
    EXPECT_EQ(heard(), "main 主界面开场");
    audio->SetMusic(false);
    audio->PlaySecondBGM(战斗准备场景);
    audio->StopSecondBGM();  // it isn't heard: it stays
    audio->SetMusic(true);
    EXPECT_EQ(heard(), "over 战斗准备场景");
}

TEST_F(AudioTest, WhatSoundsInAPlaceObeysTheSwitch) {
    ObjectRef place = Object::make("Fountain");
    auto source = place->add<AudioSource>();
    source->clip = Clip::find("fountain");
    source->loop = source->playOnShow = true;
    place->add<SoundPause>();
    for (bool on : {false, true}) {
        audio->SetSound(on);
        (*SettingWindowManager::controlgamesound)();
        EXPECT_EQ(source->isPlaying(), on);
    }
    audio->SetSound(false);
    // Showing a playOnShow source would start it again, so the switch has to win here too.
    place->hide();
    place->show();
    EXPECT_FALSE(source->isPlaying());
}

TEST_F(AudioTest, TheSwitchesStayOffWhoeverPlaysNext) {
    EXPECT_TRUE(AudioManager::SoundControl && AudioManager::MusicControl);
    audio->SetMusic(false);
    audio->SetSound(false);
    game.restart();
    EXPECT_TRUE(settings().open(userPath("account-7.xml")));
    audio = AudioManager::Instance();
    EXPECT_FALSE(AudioManager::SoundControl || AudioManager::MusicControl);
    audio->PlayMainBGM();
    audio->PlayButton(按钮点击);
    EXPECT_EQ(heard(), "");
    EXPECT_FALSE(audio->ButtonPalyer->isPlaying());
}

TEST_F(AudioTest, SkinsSpeakWithTheVoiceOfTheirHero) {
    game.loadTables();
    audio->PlaySpeak("赤岩5101");
    EXPECT_EQ(audio->SpeakPlayer->clip.name(), "voice:赤岩5001");
    audio->SetSound(false);
    // Switching sound off lets a running speech finish; the next one gets its clip but doesn't
    // start.
    EXPECT_TRUE(audio->SpeakPlayer->isPlaying());
    audio->StopSpeak();
    audio->PlaySpeak("upgrade");
    EXPECT_EQ(audio->SpeakPlayer->clip.name(), "upgrade");
    EXPECT_FALSE(audio->SpeakPlayer->isPlaying());
}
