// The developers' page on the hometown.
#include "engine/base/text.h"
#include "game/core/developer_page.h"
#include "game/hometown/hometown_data_manager.h"
#include "game/items/goods_grants.h"

namespace {

// The text that was typed isn't used here; the page only shows the present state.
std::string showTown(const std::string&) {
    auto town = hometown();
    std::string text = "Type how many minutes earlier all that is made began (60), or how much fuel comes (400).\n\n";
    text += fillIn("Fuel {0}, in the pot {1}\n", town->TotalFuel(), int(town->FuelPool().value));
    for (auto type : enumValues<HomeBuildingType>()) {
        auto& building = town->GetHomeBuildingData(type);
        text += fillIn("{0} {1}: level {2} of {3}{4}{5}\n", enumName(type), building.curName, building.level,
                       building.maxLv, town->isLocked(type) ? ", closed" : "", town->GetIconState(type) ? " *" : "");
        // A building with nothing left to wait for gives 0 and gets no second line.
        if (int left = town->timeLeft(type, HomeSpeedType::建筑加速, 0)) text += fillIn("    {0} s left\n", left);
    }
    return text;
}

void giveSpeedItems(const std::string&) {
    for (auto kind : {HomeSpeedType::建筑加速, HomeSpeedType::远征加速})
        for (int goods : HometownDataManager::GetSpeendList(kind)) GoodsGrants::AddAllData(goods, 10);
    // The goods were added outside the hometown, so it is told to bring itself up to date.
    hometown()->Refresh();
}
// Whichever building comes next
void giveNextSteps(const std::string&) {
    for (auto type : enumValues<HomeBuildingType>()) {
        const auto& building = hometown()->GetHomeBuildingData(type);
        const auto level = HometownDataManager::GetBuildingLevel(type, building.level + 1);
        const auto remake = HometownDataManager::GetBuildingBreak(type, building.changeLv + 1);
        // step only borrows from level and remake, which is why both are kept as variables until
        // the end of the turn.
        const BuildAdvance* step = remake.get();
        // At level 9 of 10 the next step is level 10; at 10 of 10 it is the remake that lifts the
        // limit.
        if (building.level < building.maxLv) step = level.get();
        // Nothing is left to raise or remake for this building.
        if (!step) continue;
        for (size_t i = 0; i < step->ItemId.size(); i++) GoodsGrants::AddAllData(step->ItemId[i], step->ItemNum.at(i));
        // The price is kept apart from the listed goods and has to be given as well.
        GoodsGrants::AddAllData(step->PriceType, step->Price);
    }
    hometown()->Refresh();
}
// With the building as a template argument each button gets a plain function that takes only the
// typed text.
template <HomeBuildingType maker>
void beginEarlier(const std::string& typed) {
    // Typed in minutes, moved in seconds: without a readable number 60 is taken, which is 3600
    // seconds.
    hometown()->moveBack(maker, readInt(typed, 60) * 60);
}

// The defaults here, 60 and 400, are the ones showTown announces, so they must change together.
// Fuel is added to the total, so a negative number takes some away.
const DeveloperPage townPage("Hometown", showTown,
                             {{"Tower earlier", beginEarlier<HomeBuildingType::指挥塔>},
                              {"Furnace earlier", beginEarlier<HomeBuildingType::火花熔炉>},
                              {"Cabin earlier", beginEarlier<HomeBuildingType::核心舱>},
                              {"Fuel", [](const std::string& typed) { hometown()->SetTotalFuel(readInt(typed, 400)); }},
                              {"Speed goods", giveSpeedItems},
                              {"Next steps' goods", giveNextSteps},
                              {"Forget all", [](const std::string&) { hometown()->forgetAll(); }}});
}
