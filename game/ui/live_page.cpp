#include "game/ui/live_page.h"

#include "game/core/time_data_manager.h"

Global<int> LivePage::changes;

DESCRIBE_TYPE(LivePage)

void LivePage::refreshAll() { ++*changes; }

void LivePage::onFrame() {
    const int64_t second = TimeDataManager::NowTime().ticks / TimeSpan::ofSeconds(1).ticks;
    const bool isNewSecond = std::exchange(shownSecond, second) != second;
    const bool hasChanged = std::exchange(shownChanges, *changes) != *changes;
    if (isNewSecond || hasChanged) refresh();
}
