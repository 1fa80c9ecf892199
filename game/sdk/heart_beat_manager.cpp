#include "game/sdk/heart_beat_manager.h"

#include "engine/base/json.h"
#include "engine/base/lists.h"
#include "engine/base/log.h"
#include "game/ads_mail/mail_system.h"
#include "game/core/data_manager.h"
#include "game/core/mdebug.h"
#include "game/core/player_data_manager.h"
#include "game/core/single_mono_once.h"
#include "game/core/time_data_manager.h"
#include "game/flow/server_parameters.h"
#include "game/sdk/qkalvora.h"
#include "game/sdk/send_data.h"
#include "game/sdk/server_save_manager.h"

Global<int> HeartBeatManager::timing = 300;
Global<float> HeartBeatManager::temp;
Global<bool> HeartBeatManager::isGetMailList;
template class SingleMono<HeartBeatManager>;

DESCRIBE_TYPE(HeartBeatManager)

constexpr const char* kTestChannels[]{"123456789", "8120000"};  // developers'

void HeartBeatManager::onFrame() {
    if (temp < float(timing)) temp += Clock::delta();
    else CheckHeartOnStart();
}

void HeartBeatManager::CheckHeart() {
    SendData::SendDatas(5);
    QKalvora::checkHeart(Action<std::string>(&HeartBeatManager::OnCheckHeartCallBack));
}
void HeartBeatManager::CheckHeartOnStart() {
    temp = 0;
    CheckHeart();
}

bool HeartBeatManager::CorrectTime() {
    return !contains(kTestChannels, QKalvora::getChannelID()) || ServerParameters::Instance()->CorrectTime != 1;
}

void HeartBeatManager::OnCheckHeartCallBack(const std::string& text) {
    if (text.empty()) return;
    Action<int> onStatus([](int status) {
        if (status != 1) ServerSaveManager::IsSpecialMessage(status);
    });
    if (ServerSaveManager::CatchServerError("获得心跳信息", text, {}, onStatus) != 1) return;
    const Json reply = Json::parse(text);
    const Json& news = reply["data"].is(Json::Absent) ? reply : reply["data"];
    if (!news.is(Json::Object)) return;

    if (news["has_mail"].text() == "1" || !std::exchange(isGetMailList.get(), true)) MailSystem::FetchServerMail();
    if (int seconds = news["time"].integer(); seconds > 0) timing = seconds;
    if (std::string date = news["date"].text(); !date.empty()) {
        logInfo("日期:" + date);
        auto time = DateTime::parse(date);
        if (time && TimeDataManager::isServerTime && CorrectTime()) TimeDataManager::SetNowTime(*time);
    }
    // The VIP levels stand in a table. And festivals count what is paid while they run: entering the town asks again.
    if (news["pay_sum"].exists() && DataManager::LoadOver && TimeDataManager::isServerTime)
        PlayerDataManager::Instance()->SaveTotalPay(news["pay_sum"].text(), true);
    MDebug::LogError("token==" + textOf(news["token_code"].exists()));
}
