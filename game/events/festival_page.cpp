#include "game/events/festival_page.h"

#include "game/core/page_jumps.h"
#include "game/events/festival_center.h"

DESCRIBE_TYPE(FestivalPage, fields(festivalCNName))

void FestivalPage::onEnabled() {
    LivePage::onEnabled();
    SendPageJumpManager::Instance()->SendPageJump(festivalCNName);
}
void FestivalPage::reportButton(const std::string& button) {
    SendPageJumpManager::Instance()->SendButtonLog(festivalCNName, button);
}

// What is behind a page: its children are named after festivals, and only that of the present one is seen.
class FestivalScenery : public Component {
    void onEnabled() override {
        const std::string festival = enumName(FestivalActivity_CenterManager::CurActivity());
        for (auto& scene : object()->children()) scene->setActive(scene->name() == festival);
    }
    DESCRIBE(FestivalScenery)
};
