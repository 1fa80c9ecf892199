#include "game/flow/setting_window.h"

#include "engine/base/settings_store.h"
#include "game/ads_mail/ads_relive_manager.h"
#include "game/battle/combatants/player_manager.h"
#include "game/core/mdebug.h"
#include "game/core/panel_name.h"
#include "game/flow/game_manager.h"
#include "game/flow/play.h"
#include "game/flow/ui_game_manager.h"
#include "game/sdk/q_base_data.h"
#include "game/sdk/q_common_api.h"
#include "game/sdk/sdk_control.h"
#include "game/stages/fighting_panel_manager.h"
#include "game/stages/victories.h"
#include "game/ui/audio_manager.h"
#include "game/ui/tips_window.h"

Global<int> SettingWindowManager::quality = -1;
Global<Event<>> SettingWindowManager::controlgamesound;

DESCRIBE_TYPE(SettingWindowManager,
              fields(Sound, Music, BtnClickON, BtnJoystickON, imageQuality, BtnChangeControl, BtnSetQuality,
                     BtnExitLevel, BtnExitGame, gameArchive, More),
              calls(SoundControl, MusicControl, BtnOfChangeControl, BtnOfSetQuality, BtnOfContinue, BtnOfExit,
                    BtnOfGameArchive, BtnOfMore, BtnOfProtocol1, BtnOfProtocol2, BtnofKefu))

static const char* const kQuality = "GameQualityInt";

void SettingWindowManager::_OnPanelShown() {
    if (auto sdk = QSDKManager::Instance()) sdk->sdkInstance->OnGamePause();
    bool isInLevel = CurrentPlay::isInGame;
    BtnExitLevel->setActive(isInLevel);
    BtnChangeControl->setActive(isInLevel && !Play::now->isRun());  // where he runs by himself
    for (auto& part : {BtnSetQuality, BtnExitGame}) part->setActive(!isInLevel);
    gameArchive->setActive(!isInLevel && QBaseData::GetServerParamI("openArchive", 0) == 1);
    More->hide();

    auto audio = AudioManager::Instance();
    Sound->set(audio->SoundControl);
    Music->set(audio->MusicControl);
    (PlayerManager::isClickMove ? BtnClickON : BtnJoystickON)->set(true);
    quality = settings().integer(kQuality);
    for (size_t i = 0; i < imageQuality.size(); i++) imageQuality[i]->set(int(i) == quality);
}

// ---- Switches -----------------------------------------------------------------------------------------------------

void SettingWindowManager::SoundControl(bool isOn) {
    AudioManager::Instance()->SetSound(isOn);
    (*controlgamesound)();
}
void SettingWindowManager::MusicControl(bool isOn) { AudioManager::Instance()->SetMusic(isOn); }

void SettingWindowManager::BtnOfChangeControl(bool beClick) {
    PlayerManager::isClickMove = beClick;
    if (auto fight = FightingPanelManager::Instance()) fight->BtnOfChangeControl(beClick);
}

void SettingWindowManager::BtnOfSetQuality(int chosen) {
    if (chosen == quality) return;
    quality = chosen;
    GameOptions::Instance()->isLowDevice = chosen == 0;
    settings().set(kQuality, chosen);
    GameManager::Instance()->QualitySet(GameQuilty(chosen));
}

// ---- Ways out -----------------------------------------------------------------------------------------------------

void SettingWindowManager::BtnOfExit() {
    const char* question = CurrentPlay::isInGame ? VictoryOf::now().leaving : nullptr;
    if (!question) return leave();
    TipsWindow::Instance()->CreatPopWindow(question, "退出", "取消", Action<>(this, &SettingWindowManager::leave), {});
}

void SettingWindowManager::leave() {
    HidePanelSelf();  // time must run for what follows
    auto game = UIGameManager::Instance();
    if (CurrentPlay::isInGame) return leaveLevel();
    MDebug::Log("backcover");
    game->start(game->ToCover());
}

void SettingWindowManager::leaveLevel() {
    Levels::Instance()->ExitLevel(false);
    AdsReliveManager::PlayIfOffered();
    MDebug::Log("exitgame");
}

void SettingWindowManager::BtnOfGameArchive() {
    HidePanelSelf();
    ShowPanel(PanelName::GameArchive_Window);
}

// ---- The account and the rules ------------------------------------------------------------------------------------

void SettingWindowManager::BtnOfMore() {
    MDebug::Log("更多");
    More->setActive(!More->shown());
}
void SettingWindowManager::BtnOfProtocol1() { UserJumpAPI::jumpUserServerPage(); }
void SettingWindowManager::BtnOfProtocol2() { UserJumpAPI::jumpUserprivacyPage(); }

void SettingWindowManager::BtnofKefu() { ShowPanel(PanelName::Kefu_Window); }
