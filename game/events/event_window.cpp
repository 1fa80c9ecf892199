/*
 * Turns a server parameter into a time window and tells whether the present moment lies in it.
 * Text and period are read once, in the constructor, so a later change of the parameter is seen
 * only by a new EventWindow.
 */
#include "game/events/event_window.h"

#include "game/core/time_data_manager.h"
#include "game/sdk/qkalvora.h"

EventWindow::EventWindow(const std::string& parameter)
    : text(QBaseData::GetServerParamS(parameter, "")), period(QBaseData::GetServerPeriod(parameter)) {}

bool EventWindow::isNow() const {
    const DateTime now = TimeDataManager::NowTime();
    return period && period->begin <= now && now < period->end;
}
bool EventWindow::isOpen() const { return isNow() && TimeDataManager::isServerTime && QKalvora::IsHaveInternet(); }

const std::string& EventWindow::name() const { return text; }

void EventWindow::openNow(const std::string& parameter, int days) {
    const DateTime today = TimeDataManager::NowTime().midnight();
    // The end is excluded: with days = 2 the window covers today and tomorrow.
    QBaseData::serverDynamicData[parameter] = today.text() + "/" + (today + TimeSpan::ofDays(days)).text();
}
