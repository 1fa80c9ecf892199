#include "game/flow/ui_game_manager.h"
#include "game/items/goods_info.h"
#include "tests/game/game_fixture.h"

TEST(GoodsLookup, EveryFamilyHasItsNamesAndPictures) {
    Game game;
    game.loadTables();
    struct { int id; const char *name, *icon; } cases[] = {
        {1, "钻石", "diamond"}, {21, "荣誉币", "荣誉币"}, {30, "gerenjingyan", "playerExp"}, {200, "万能碎片", "fragmentany"},
        {1001, "宇宙尘埃", "runedust1"}, {2032, "等离子", "plasma"}, {3001, "旅途的起点", "cardBackpack"},
        {4002, "蓝漆工具箱", "boxgear1"}, {5001, "赤岩", "chiyan_1"}, {5101, "赤岩", "chiyanB_1"}, {6001, "铁皮短剑", "tinsword"},
        {6501, "小狮子徽盘", "devicelion"}, {15001, "力量水晶", "gempower1"}, {599, "", ""}, {4999, "", ""},
    };
    for (auto& c : cases) {
        GoodsInfo goods(c.id, 3, 0);
        EXPECT_EQ(goods.TypeName(), c.name) << c.id;
        EXPECT_EQ(goods.IconName(), c.icon) << c.id;
    }
    EXPECT_EQ(UIGameManager::GetSprite(6001).name(), "tinsword");
    EXPECT_EQ(UIGameManager::GetSprite(599).name(), "SkinBox1") << "no icon";
    EXPECT_EQ(UIGameManager::GetSprite("no such picture").name(), "name_xinjuese");
}
