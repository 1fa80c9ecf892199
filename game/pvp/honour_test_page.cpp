// The developers' page on the honour battle.
#include "game/core/developer_page.h"

#include "engine/base/text.h"
#include "game/core/panel_name.h"
#include "game/pvp/multi_pvp_panel.h"
#include "game/ui/ui_manager.h"

// Wraps a test so that it runs on the page only if that exists and is active. Otherwise the press
// just opens the page, and the test has to be pressed again. The text that comes with a press is
// ignored.
static std::function<void(const std::string&)> onPage(std::function<void(MultiPvpPanel&)> test) {
    return [test](const std::string&) {
        Object::find("Developer")->hide();
        if (auto page = MultiPvpPanel::Instance(); page && page->active()) return test(*page);
        UIManagerBase::Instances()->OpenPanel(PanelName::MultiPvp);  // which first asks how he stands
    };
}

static const DeveloperPage honourPage(
    "Honour",
    [](const std::string&) {
        // Before the server has told the player's standing there is no value, and a default MyInfo
        // stands in so that the line can still be written.
        const MyInfo mine = MultiPvpPanel::MyRankData.get().value_or(MyInfo());
        return fillIn("The first press opens the page, the next ones there do what they say. {0} fights, {1} victories",
                      mine.total, mine.wins);
    },
    {{"Opponent", onPage(&MultiPvpPanel::BtnOfEnter)},
     {"Line-up", onPage(&MultiPvpPanel::BtnTsetReady)},
     {"Line-up of this run", onPage([](MultiPvpPanel& page) { page.ShowPanel(PanelName::MultiPVPReadyPanel); })}});
