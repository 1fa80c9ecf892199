#include "game/events/event_window.h"

#include "game/core/time_data_manager.h"
#include "game/sdk/qkalvora.h"

EventWindow::EventWindow(const std::string& parameter)
    : text(QBaseData::GetServerParamS(parameter, "")), period(QBaseData::GetServerPeriod(parameter)) {}

bool EventWindow::isOpen() const {
    if (!period || !TimeDataManager::isServerTime || !QKalvora::IsHaveInternet()) return false;
    const DateTime now = TimeDataManager::NowTime();
    return period->begin <= now && now < period->end;
}

const std::string& EventWindow::name() const { return text; }

void EventWindow::openNow(const std::string& parameter, int days) {
    const DateTime today = TimeDataManager::NowTime().midnight();
    QBaseData::serverDynamicData[parameter] = today.text() + "/" + (today + TimeSpan::ofDays(days)).text();
}
