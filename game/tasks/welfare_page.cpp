#include "game/tasks/welfare_page.h"

#include "game/tasks/welfare_record.h"

DESCRIBE_TYPE(WelfarePage)

void WelfarePage::onEnabled() {
    WelfareRecord::onChange->add(this, &WelfarePage::refresh);
    LivePage::onEnabled();
}
void WelfarePage::onDisabled() { WelfareRecord::onChange->remove(this, &WelfarePage::refresh); }
