// The elements that screens share.
#include "engine/core/template.h"
#include "engine/screen/widget.h"
#include "game/heroes/hero_data.h"
#include "game/heroes/hero_stage.h"
#include "game/items/items_manager.h"
#include "game/items/lookups.h"
#include "game/ui/goods_cells.h"
#include "game/ui/growth.h"
#include "game/ui/price_button.h"
#include "game/ui/soft_cells.h"
#include "game/ui/tile.h"
#include "game/ui/ui_manager.h"
#include "tests/game/game_fixture.h"

struct ElementsTest : LoadedGame {
    // The UI manager is asked for before the template is built, and two frames run before the
    // screen is handed out, so what the tests look at has already been updated.
    ObjectRef screen(const std::string& inside) {
        UIManagerBase::Instances();
        ObjectRef made = makeFromText("<Screen>" + inside + "</Screen>");
        game.frames(2);
        return made;
    }
    // The part has to exist below the holder, hidden or not, since the result of the lookup is
    // used at once; what is asked is whether it is active.
    static bool shows(ObjectRef holder, const char* part) { return holder->below(part)->active(); }
};

TEST_F(ElementsTest, TilesTellWhatTheyHold) {
    ObjectRef holder = screen("<Tile name=\"One\"/>")->child("One");
    auto tile = holder->get<Tile>();
    tile->showGoods(2, 30, 5);
    EXPECT_TRUE(shows(holder, "Shine") && shows(holder, "Count"));
    EXPECT_FALSE(shows(holder, "Stars") || shows(holder, "Level"));
    // Without a side given, the tile writes the whole number; the 66 wide ones further down write
    // the same 20000 as 2万.
    tile->showGoods(2, 20000);
    EXPECT_EQ(holder->below("Count")->get<Label>()->text, "20,000");
    // A count of 1 isn't written, and a third argument of 4 brings no shine where the 5 above did.
    tile->showGoods(2, 1, 4);
    EXPECT_FALSE(shows(holder, "Shine") || shows(holder, "Count"));
    for (auto& [goods, isOfAHero] : {std::pair(2001, true), {int(AllItems::等离子), false}}) {
        tile->showGoods(goods);
        tile->markKept(false);
        EXPECT_EQ(shows(holder, "Kind"), isOfAHero) << goods;
    }
    // The row in Roles is shared by whoever reads it, so quality and level are changed on a clone.
    Shared<HeroData> hero = cloneOf(DataManager::Roles[5003]);
    hero->Quality = 3, hero->Level = 12;
    tile->showHero(*hero);
    EXPECT_EQ(holder->below("Level")->get<Label>()->text, "等级:12");
    auto stars = holder->below("Stars")->children();
    // The hidden stars are children too, so the active ones are counted: quality 3 lights three.
    EXPECT_EQ(std::ranges::count_if(stars, [](auto& star) { return star->active(); }), 3);
    tile->lock(true);
    EXPECT_FALSE(shows(holder, "Level")) << "the lock hangs there";
}

// Prizes of a fight have cells of their own, which show the same as all tiles.
TEST_F(ElementsTest, CardsLieInTheirFramesAndCountsFitTheirCells) {
    constexpr int kCard = 3001, kGold = 2;
    ObjectRef made = screen("<Tile name=\"Tile\" side=\"66\"/><PrizeCell name=\"Prize\" side=\"66\"/>");
    auto tile = made->child("Tile")->get<Tile>();
    auto prize = made->child("Prize")->get<PrizeUI>();
    tile->showGoods(kCard), prize->show(kCard, 1);
    for (auto& frame : {made->child("Tile")->below("Frame")->get<Image>(), prize->PrizeGo->get<Image>()})
        EXPECT_EQ(frame->sprite, Lookups::Instance()->_CardQualityIcon.at(0));
    tile->showGoods(kGold, 20000), prize->show(kGold, 20000);
    EXPECT_EQ(made->child("Tile")->below("Count")->get<Label>()->text, "2万");
    EXPECT_EQ(prize->PrizeCount->text, "2万");
}

TEST_F(ElementsTest, PricesAreRedWhileThePlayerHasTooLittle) {
    ObjectRef holder = screen("<PriceButton name=\"Buy\" text=\"购买\"/>")->child("Buy");
    auto button = holder->get<PriceButton>();
    auto price = holder->below("Price")->get<Label>();
    constexpr int kDiamonds = 1;
    int held = ItemsManager::Instances()->GetItems(kDiamonds);
    // The price is 10 more than what is held, and the former price is the same, so there is no
    // Before to show. Once 10 are added, held and price are equal, which is enough: the colour
    // changes within a frame, without a second ask.
    button->ask(kDiamonds, held + 10, held + 10);
    Colour tooDear = price->colour;
    EXPECT_FALSE(shows(holder, "Before")) << "it costs what it did";
    ItemsManager::Instances()->AddItems(kDiamonds, 10);
    game.frames();
    EXPECT_NE(price->colour, tooDear);
    button->ask(kDiamonds, 5, 8);
    EXPECT_TRUE(shows(holder, "Before"));
    button->until(TimeDataManager::NowTime() + TimeSpan::ofSeconds(2));
    EXPECT_TRUE(shows(holder, "Offer"));
    game.wait(3);
    EXPECT_FALSE(shows(holder, "Offer"));
}

TEST_F(ElementsTest, GrownNumbersEndWhereTheyShould) {
    ObjectRef made = screen("<HeroStage name=\"Stage\"/><Label name=\"Attack\" text=\"12%\"/>");
    auto stage = made->child("Stage")->get<HeroStage>();
    stage->present(*DataManager::Roles[5003]);
    auto label = made->child("Attack")->get<Label>();
    // The second call comes while the first still counts, and it has to win: the label ends at 21,
    // not 15, and keeps the gain of 21 - 15 = 6 behind it. No light may be left by then, not even
    // one from the first call.
    celebrateGrowth(stage->object(), {{label, 12, 15, "%"}});
    celebrateGrowth(stage->object(),
                    {{.label = label, .from = 15, .to = 21, .unit = "%", .keepsGain = true}});  // pressed again at once
    game.wait(2.5f);
    EXPECT_EQ(label->text, "21%<color=#1E9E6A>  +6%</color>");
    EXPECT_FALSE(made->below("GrowthLight"));
}

TEST_F(ElementsTest, CellsComeInOneAfterTheOtherEachTimeTheirListIsShown) {
    ObjectRef list = screen("<Row name=\"List\" is=\"SoftCells\"><Tile/><Tile/><Tile/></Row>")->child("List");
    // The second round shows that hiding and showing starts the entrance anew: after two frames
    // the third cell is still partly clear, and a second later it is opaque and at full size.
    for (int round = 0; round < 2; round++) {
        list->hide(), list->show();
        game.frames(2);
        EXPECT_LT(list->child(2)->get<Group>()->alpha, 1);
        game.wait(1);
        EXPECT_EQ(list->child(2)->get<Group>()->alpha, 1);
        EXPECT_EQ(list->child(2)->scale(), (Vec3{1, 1, 1}));
    }
}
