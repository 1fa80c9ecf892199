// The developers' page on the hometown: what its buildings look like, whatever the player has built.
#include "engine/core/animator.h"
#include "game/core/developer_page.h"
#include "game/hometown/home_building.h"
#include "game/hometown/home_display_manager.h"

namespace {
// Puts the developers' page out of the way, goes to the hometown if another place is shown, and
// applies the change to every building there.
void eachHouse(auto&& change) {
    Object::find("Developer")->hide();
    for (auto& house : HomeDisplayManager::Enter()->homeModels) change(*house);
}
// Makes the handler for one button. The number is captured by value, because the handler runs long
// after this call has returned. Looks count from 0, so the button for look 1 passes 0.
std::function<void(const std::string&)> look(size_t number) {
    return [=](const std::string&) {
        eachHouse([=](HomeBuilding& house) {
            house.showLook(number);
            house.fallAsleep(false);
        });
    };
}
const DeveloperPage looksPage("Home looks", [](const std::string&) { return ""; },
                              {{"Look 1", look(0)},
                               {"Look 2", look(1)},
                               {"Look 3", look(2)},
                               {"Building site",
                                [](const std::string&) { eachHouse([](HomeBuilding& house) { house.Site->show(); }); }},
                               {"Set sail", [](const std::string&) {
                                    // Not every building has a Harbour, so those without one are
                                    // passed over.
                                    eachHouse([](HomeBuilding& house) {
                                        if (house.Harbour) house.Harbour->play(house.travels);
                                    });
                                }}});
}
