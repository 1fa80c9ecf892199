// The screen of a single building. What it does there is a template of its own, made below View.
#include "engine/base/text.h"
#include "engine/core/template.h"
#include "engine/screen/widget.h"
#include "game/hometown/home_display_manager.h"
#include "game/hometown/hometown_data_manager.h"
#include "game/ui/base_panel.h"

namespace {
// Serves whichever building is current. Showing it turns the camera there, writes name and level
// and makes the matching view; hiding it destroys that view again.
class HomeBuildingPanelManager : public BasePanel<HomeBuildingPanelManager> {
    Ref<Label> topName, buildingName, buildingGrade;
    ObjectRef View;

    static std::string viewOf(HomeBuildingType type) {
        using enum HomeBuildingType;
        // Whatever is not named here gets the airport's view, so a new kind of building needs a
        // case of its own.
        return type == 指挥塔     ? "home/Tower"
               : type == 火花熔炉 ? "home/Furnace"
               : type == 核心舱   ? "home/Cores"
                                  : "home/Airport";
    }
    void _OnPanelShown() override {
        auto home = HometownDataManager::Instance();
        HomeDisplayManager::Enter()->lookAt(home->curHomeBuilding);
        ReadTopName();
        // Keeps name and level right when the building changes while the screen is open.
        listen(HometownDataManager::refreshInterface, &HomeBuildingPanelManager::ReadTopName);
        // Made at each showing, since the current building may be another one by then.
        makeFrom(viewOf(home->curHomeBuilding), {.parent = View, .before = [](Object& view) { view.stretch(); }});
    }
    void _OnPanelHidden() override {
        // Otherwise the next showing would put its view beside the old one.
        for (auto& view : View->children()) view->destroy();
    }
    void ReadTopName() {
        auto& building = HometownDataManager::Instance()->GetCurHomeBuildingData();
        topName->text = buildingName->text = building.curName;
        buildingGrade->text = fillIn("等级 {0}/{1}", building.level, building.maxLv);
    }
    void ReturnUpperPanel() { HomeDisplayManager::Instance()->CameraFarAway(CurrentPanelName); }

    DESCRIBE(HomeBuildingPanelManager, fields(topName, buildingName, buildingGrade, View), calls(ReturnUpperPanel))
};
}
