#include "game/flow/start_loading.h"

#include "engine/base/device.h"
#include "engine/base/text.h"
#include "engine/core/scene.h"
#include "engine/screen/widget.h"
#include "game/chat/socket_manager.h"
#include "game/core/data_manager.h"
#include "game/core/panel_name.h"
#include "game/core/time_data_manager.h"
#include "game/flow/game_manager.h"
#include "game/sdk/q_log.h"
#include "game/ui/ui_manager.h"

DESCRIBE_TYPE(StartLoading, fields(SceneName, SliderImage, LoadProgress, failed, failure), calls(TryAgain))

void StartLoading::onStarted() {
    QLog::SetPrintLogTypes(PrintLogLevel::NONE);
    DataManager::Instance();
    TimeDataManager::Instance();
    GameManager::Instance();
    SocketManager::Instance();
    object()->surviveScenes();  // it covers the next scene until the title is up
    show(0);
    start(waitForTables());
}

Routine StartLoading::waitForTables() {
    do {
        co_await seconds(1);
        if (std::string table = *DataManager::FailedTable; !table.empty()) {
            failure->text =
                fillIn("数据表 {0} 读取失败，游戏无法继续。\n请重新启动游戏；如果仍然失败，请重新安装。", table);
            failed->show();
            co_return;
        }
    } while (!DataManager::LoadOver);
    async = loadSceneLater(SceneName);
}

void StartLoading::onFrame() {
    if (!async) return;
    show(async->progress());
    if (!async->done()) return;
    async.reset();
    UIManagerBase::Instances()->OpenPanel(PanelName::Cover);
    object()->destroy();
}

void StartLoading::show(float progress) {
    SliderImage->amount = progress;
    LoadProgress->text = std::to_string(int(progress * 100)) + "%";
}

void StartLoading::TryAgain() { Device::restart(); }
