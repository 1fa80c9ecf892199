// From the title into the game.
#include "engine/base/settings_store.h"
#include "engine/core/scene.h"
#include "engine/screen/controls.h"
#include "game/battle/bundle_registry.h"
#include "game/core/mdebug.h"
#include "game/core/page_jumps.h"
#include "game/core/panel_name.h"
#include "game/core/player_data_manager.h"
#include "game/core/time_data_manager.h"
#include "game/flow/cover.h"
#include "game/flow/game_manager.h"
#include "game/flow/levels.h"
#include "game/flow/main_panel.h"
#include "game/flow/rename.h"
#include "game/flow/server_parameters.h"
#include "game/sdk/heart_beat_manager.h"
#include "game/sdk/q_base_data.h"
#include "game/sdk/qkalvora.h"
#include "game/sdk/send_data.h"
#include "game/sdk/server_save_manager.h"
#include "game/ui/audio_manager.h"
#include "game/ui/tips_window.h"
#include "game/ui/ui_manager.h"

void CoverManager::BtnOfStartGame() {
    if (!UIManagerBase::IsOnline()) {
        MDebug::Log(QKalvora::IsHaveInternet());
        return sayTip("当前无网络或者网络不畅，请确认网络连接后重试！");
    }
    int isBlack = QBaseData::GetServerParamI("is_black", 0);
    MDebug::Log("is_black:" + std::to_string(isBlack));
    if (isBlack == 1) {
        ServerSaveManager::isBlack = true;
        return ServerSaveManager::TellBlacklisted();
    }
    if (!selectToggle->isOn()) return Info->show();
    if (std::string channel = QKalvora::getChannelID(); channel == "0008144" || channel == "0006413")
        QGameTaskAPI::uploadGameUserData(QKalvora::UID(), "", "", PlayerDataManager::Instance()->Player.PlayerName);
    enterGame();
    settings().set(TOGGLE, 1);
}

void CoverManager::BtnTestOpenAirport() { ShowPanel(PanelName::AirportPanel); }

// How far the player has come: 0 nowhere, 1 through the practice fight, 2 with a first hero.
void CoverManager::enterGame() {
    ReNamePanelManager::tellName();
    ServerParameters::isCheckHeart = true;
    HeartBeatManager::CheckHeartOnStart();
    if (GameManager::Instance()->isAssetbundlePool &&
        !BundleRegistry::Instance()->IsAssetBundleDownloaded(enumName(Bundle::mrole_prefabs)))
        return sayTip("正在加载资源!");
    int come = MainPanelManager::GetTutorial("FirstCG");
    if (come == 0) {
        SendPageJumpManager::Instance()->SendPageJump("初始CG场景");
        Levels::Instance()->EnterLevel("CGtest_G", GameType::UI, true);
        HidePanelSelf();
    } else {
        start(openOverTown(come == 1 ? PanelName::SelectDefaultRole : PanelName::MainPanel));
        if (come > 1) SendData::SendDatas(50);
    }
}

Routine CoverManager::openOverTown(PanelName panel) {
    Levels::Instance()->SetCover_MainMask(true);
    AudioManager::Instance()->StopBGM();
    co_await loadSceneLater("0-0");
    HidePanelSelf();
    UIManagerBase::Instances()->OpenPanel(panel);
    Levels::Instance()->SetCover_MainMask(false);
}
