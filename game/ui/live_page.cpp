#include "game/ui/live_page.h"

#include "game/core/time_data_manager.h"

static Global<int> pageChanges;

DESCRIBE_TYPE(LivePage)

bool PageClock::hasTicked() {
    const int64_t now = TimeDataManager::NowTime().ticks / TimeSpan::ofSeconds(1).ticks;
    const bool isNewSecond = std::exchange(second, now) != now;
    const bool hasChanged = std::exchange(changes, *pageChanges) != *pageChanges;
    return isNewSecond || hasChanged;
}

void LivePage::refreshAll() { ++*pageChanges; }
void LivePage::onFrame() {
    if (clock.hasTicked()) refresh();
}
