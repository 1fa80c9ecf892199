/*
 * Goods ids, hero skins and cards are looked up in the loaded tables and compared with the names,
 * pictures, prices and models that screens need. Each test makes its own Game and loads the tables
 * before the first lookup. The first walks sample ids through GoodsInfo and Lookups; the second
 * goes on from prices to objects: a copied hero model, and a card that receives one effect after
 * another.
 */
#include "engine/core/animator.h"
#include "engine/core/template.h"
#include "engine/world/figure.h"
#include "engine/world/particles.h"
#include "game/cards_skins/card_data.h"
#include "game/flow/ui_game_manager.h"
#include "game/heroes/hero_data.h"
#include "game/ui/goods_info.h"
#include "tests/game/game_fixture.h"

TEST(GoodsLookup, EveryFamilyHasItsNamesAndPictures) {
    Game game;
    game.loadTables();
    struct {
        int id;
        const char *name, *icon;
    } cases[] = {
        {1, "钻石", "diamond"},
        {21, "荣誉币", "荣誉币"},
        {30, "gerenjingyan", "playerExp"},
        {200, "万能碎片", "fragmentany"},
        {1001, "宇宙尘埃", "runedust1"},
        {2032, "等离子", "plasma"},
        {3001, "旅途的起点", "cardBackpack"},
        {4002, "蓝漆工具箱", "boxgear1"},
        {5001, "赤岩", "chiyan_1"},
        {5101, "赤岩", "chiyanB_1"},
        {6001, "铁皮短剑", "tinsword"},
        {6501, "小狮子徽盘", "devicelion"},
        {15001, "力量宝石", "gempower1"},
        {599, "", ""},
        {4999, "", ""},
    };
    for (auto& c : cases) {
        GoodsInfo goods(c.id, 3, 0);
        EXPECT_EQ(goods.TypeName(), c.name) << c.id;
        EXPECT_EQ(goods.IconName(), c.icon) << c.id;
    }
    EXPECT_EQ(Lookups::GetItmeName(30), "玩家经验") << "players don't read keys";
    EXPECT_EQ(Lookups::GetItmeName(5101), "赤岩·炉火节") << "nor a hero's name for a skin";
    EXPECT_EQ(Lookups::GetSprite(6001).name(), "tinsword");
    // A missing icon and an unknown picture name end in two different default pictures, not in an
    // empty sprite.
    EXPECT_EQ(Lookups::GetSprite(599).name(), "SkinBox1") << "no icon";
    EXPECT_EQ(Lookups::GetSprite("no such picture").name(), "name_xinjuese");
}

TEST(GoodsLookup, HeroesSkinsAndCardsAsScreensShowThem) {
    Game game;
    game.loadTables();
    auto flow = UIGameManager::Instance();
    struct {
        int id, rarity, price;
        std::vector<int> skins;
    } skins[] = {{5001, 3, 0, {5001}},
                 {5101, 2, 500, {5001, 5101}},
                 {5101, 3, 750, {5001, 5101}},
                 {5101, 4, 1000, {5001, 5101}},
                 {5136, 4, -1, {5040, 5136}}};
    for (auto& c : skins) {
        HeroData skin;
        skin.RoleID = c.id, skin.SkinRarity = c.rarity, skin.skins = c.skins;
        // 5101 costs 500, 750 or 1000 as its rarity goes from 2 to 4; 5001, the first of its own
        // list, costs 0. 5136 has rarity 4 too but must give -1, so rarity alone doesn't settle
        // the price.
        EXPECT_EQ(HeroExceptions::GetSkinMoney(skin), c.price) << c.id << " " << c.rarity;
    }
    EXPECT_EQ(HeroExceptions::GetRoleSkinList(5101), HeroExceptions::GetRoleSkinList(5001));
    EXPECT_EQ(Lookups::ShowSkillType(5) + Lookups::ShowSkillType(0), "被动");
    EXPECT_EQ(HeroExceptions::CANNT_USE_DEBRIS_ROLE.size(), 32u);
    EXPECT_EQ(HeroExceptions::CANNT_CREAT_DEBRIS.size(), 21u);

    auto row = DataManager::Roles[5003];
    ObjectRef hero = copyOf(flow->GetRoleModel(row->RoleModel));
    hero->show();
    EXPECT_EQ(hero->get<Figure>()->character, row->RoleModel);
    EXPECT_EQ(hero->get<Animator>()->state(), "Idle");
    EXPECT_FALSE(flow->GetRoleModel("nobody"));

    ObjectRef card = Object::make("card");
    card->giveRect();
    for (auto& row : DataManager::Cards) {
        // The same card is used for each row, so exactly one child proves that a new effect
        // replaces the last one instead of piling up.
        flow->SetCardEffect(card, row->icon);
        ASSERT_EQ(card->children().size(), 1u) << row->icon;
        EXPECT_EQ(card->child(0)->get<Particles>()->effect, row->icon);
    }
}
