// What headers without a source of their own declare.
#include "game/sdk/q_base_data.h"
#include "game/sdk/q_game_event.h"
#include "game/sdk/q_log.h"
#include "game/sdk/q_log_page.h"
#include "game/sdk/q_rank.h"
#include "game/sdk/qtm_log.h"
#include "game/sdk/test_helper.h"

Global<std::map<std::string, Event<Ref<Thing>, const QGameEvent&>>> QGameEventDispatcher::events;
Global<int> QRank::highestScore;
Global<int> QRank::highestDistance;
Global<bool> QLog::isShownDebug = true;
Global<bool> QLog::isShownWarning = true;
Global<bool> QLog::isShowError = true;
Global<int> QBaseData::appId = -1;
Global<QGameChannel> QBaseData::gameChannel = QGameChannel::默认;
Global<bool> QBaseData::isOpenChannelIcon;
Global<std::string> QBaseData::serverControlData;
Global<double> QBaseData::arrival;
Global<std::map<std::string, std::string>> QBaseData::serverDynamicData;
Global<int> QLogPageManager::curTopPage = -1;
Global<bool> QtmLog::showLog = true;
Global<std::vector<std::string>> QtmLog::tags = std::vector<std::string>{"net", ""};
Global<TestHelper::Server> TestHelper::server;
Global<std::map<std::string, TestHelper::Operation>> TestHelper::operations;
Global<std::optional<UServerTestConfig>> TestHelper::config;
