/*
 * Redraws an enabled page whenever the welfare record is saved.
 */
#include "game/tasks/welfare_page.h"

#include "game/tasks/welfare_record.h"

DESCRIBE_TYPE(WelfarePage)

void WelfarePage::onEnabled() {
    listen(WelfareRecord::onChange, &WelfarePage::refresh);
    LivePage::onEnabled();
}
