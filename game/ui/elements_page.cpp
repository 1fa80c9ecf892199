// The developers' page that shows the shared elements of screens with something in them. They are authored in
// content/elements; content/templates/Elements.xml lays them out.
#include "engine/base/random.h"
#include "engine/core/scene.h"
#include "engine/core/template.h"
#include "game/core/data_manager.h"
#include "game/core/developer_page.h"
#include "game/core/panel_name.h"
#include "game/core/time_data_manager.h"
#include "game/heroes/hero_data.h"
#include "game/heroes/hero_stage.h"
#include "game/stages/success_goods_info.h"
#include "game/ui/growth.h"
#include "game/ui/price_button.h"
#include "game/ui/tile.h"
#include "game/ui/ui_manager.h"

namespace {
class ElementsPage : public Component {
public:
    static constexpr int kGold = 2, kDiamonds = 1;
    void onCreated() override {
        auto hero = DataManager::Roles[5016];
        Stage->present(*hero);
        auto tiles = Goods->children();
        for (size_t i = 0; i < tiles.size(); i++) tiles[i]->get<Tile>()->showGoods(kGold, int(i) * 50, int(i) + 1);
        auto heads = Heroes->children();
        for (size_t i = 0; i < heads.size(); i++) {
            Shared<HeroData> shown = cloneOf(DataManager::Roles[5001 + int(i)]);
            shown->Quality = int(i) + 1;
            heads[i]->get<Tile>()->showHero(*shown);
        }
        heads[1]->get<Tile>()->choose(true);
        heads[2]->get<Tile>()->lock(true);
        heads[3]->get<Tile>()->markNew(true);
        heads[4]->get<Tile>()->markDot(true);
        for (ObjectRef cell : Cells->children()) cell->get<Tile>()->showGoods(kDiamonds);
        Cheap->ask(kGold, 1);
        Dear->ask(kDiamonds, 9000000, 12000000);
        Dear->until(TimeDataManager::NowTime() + TimeSpan::ofHours(2));
        Won->showGoods(kDiamonds, 20);
        Roller->roll(kGold, 1500);
    }
    void Grow() {
        celebrateGrowth(Stage->object(), {{Power, 1136, 1210}});
        celebrateGrowth(Goods->child(0));
    }
    void Again() {
        Roller->roll(kDiamonds, Random::until(0, 1'000'000));
        Cells->hide();
        Cells->show();
    }
    void Close() { object()->destroy(); }
    void InterfaceJump(PanelName target) {
        Close();
        UIManagerBase::Instances()->OpenPanel(target);
    }
    DESCRIBE(ElementsPage, fields(Stage, Goods, Heroes, Cells, Cheap, Dear, Power, Roller, Won),
             calls(Grow, Again, Close, InterfaceJump))

private:
    Ref<HeroStage> Stage;
    ObjectRef Goods, Heroes, Cells;
    Ref<PriceButton> Cheap, Dear;
    Ref<Label> Power;
    Ref<SuccessGoodsInfo> Roller;
    Ref<Tile> Won;
};

const DeveloperPage page("Elements",
                         [](const std::string&) { return "The elements that screens share, with something in them\n"; },
                         {{"Show elements", [](const std::string&) {
                               if (!DataManager::LoadOver) return;
                               Object::find("Developer")->hide();
                               makeFrom("Elements")->surviveScenes();
                           }}});
}
