#include "game/flow/server_parameters.h"

#include "engine/base/device.h"
#include "game/core/data_manager.h"
#include "game/core/time_data_manager.h"
#include "game/flow/game_options.h"
#include "game/sdk/qkalvora.h"
#include "game/sdk/server_save_manager.h"
#include "game/tasks/medal_data_manager.h"

Global<bool> ServerParameters::isCheckHeart;
Global<bool> ServerParameters::openKefuBtn;

static void setTime() {
    if (GameOptions::Instance()->AllowTestButton) return TimeDataManager::SetNowTime(DateTime::now());
    if (TimeDataManager::isServerTime) return;
    // The answer may have come while the player was still at the login screen.
    if (auto time = DateTime::parse(QBaseData::GetServerParamS("datetimes", "")))
        TimeDataManager::SetNowTime(*time + TimeSpan::ofSeconds(Clock::real() - *QBaseData::arrival));
}

void ServerParameters::ReadServerParameters() {
    openKefuBtn = QBaseData::GetServerParamS("kefubutton", "0") == "1";
    CorrectTime = QBaseData::GetServerParamI("IsCorrectionTime", 0);
    if (QBaseData::GetServerParamI("is_black", 0) == 1 && !GameOptions::Instance()->AllowTestButton) {
        ServerSaveManager::isBlack = true;
        return ServerSaveManager::TellBlacklisted();
    }
    setTime();
    if (DataManager::LoadOver) MedalDataManager::Instance()->GetConfigs();  // another season may have begun
}
