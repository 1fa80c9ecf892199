// The account's cards: how they are made, saved, equipped, sold and raised.
#include "engine/base/text.h"
#include "game/battle/skills/skill_data.h"
#include "game/cards_skins/card_data_manager.h"
#include "game/core/save_data_manager.h"
#include "game/heroes/role_data_manager.h"
#include "game/items/items_manager.h"
#include "tests/game/game_fixture.h"

// Makes cards and takes them through the bag, the five equipped places, selling, raising and
// saving. Cards are compared as short texts: bag() shows ids and qualities in the order of the
// list, and attributesOf() shows ids and values. Where chance decides, Random::script fixes the
// numbers to be drawn, so their order must match the order of the draws. After restart() the lists
// are read again from the saved slots, "25" for the bag and "21" for the equipped cards.
struct CardsTest : LoadedGame {
    The<CardDataManager> cards;
    Shared<CardData> add(int id, int quality = 1) {
        auto card = cards->CreateCard(id, quality, false);
        cards->AddCardToPackage(card);
        return card;
    }
    static std::string attributesOf(const CardData& card) {  // "1:3 2:3"
        auto textOfOne = [](auto& attribute) { return fillIn("{0}:{1}", attribute.ID, attribute.Value); };
        return join(mapped(card.Attribute, textOfOne), " ");
    }
    std::string bag() {  // "3002*1 3001*2"
        return join(mapped(cards->CardList, [](auto& card) { return fillIn("{0}*{1}", card->id, card->Quality); }),
                    " ");
    }
    std::string slot(const char* key) { return SaveDataManager::GetGameArchiveDic(key); }
};

TEST_F(CardsTest, ACardHasItsOwnAttributesAndOneMoreForEachQuality) {
    EXPECT_EQ(attributesOf(*cards->CreateCard(3001, 1, false)), "1:3 2:3");
    auto& rows = DataManager::Instance()->CardAttributes;
    // Half of such a sum is the middle of a range. No row may have a better middle than 1.75 to
    // 2.5, the values remoulding gives in a later test.
    for (auto& row : rows) EXPECT_LE(row->Value + row->ValueMax, 1.75f + 2.5f) << "remoulding would make it worse";
    // The first two numbers lie on either side of a row's limit: one less than Probability still
    // picks attribute 1, Probability itself picks 2. Quality 4 uses three numbers and quality 3
    // the other two.
    Random::script({rows[0]->Probability - 1, rows[0]->Probability, 99, 0, 99});
    auto drawn = [&](int id, int quality) {
        std::string ids;
        auto card = cards->CreateCard(id, quality, false);
        for (size_t i = 2; i < card->Attribute.size(); i++) ids += textOf(card->Attribute[i].ID) + " ";
        return ids;
    };
    EXPECT_EQ(drawn(3014, 4), "1 2 9 ");
    EXPECT_EQ(drawn(3015, 3), "10 15 ");
    // An unknown id gives a card of quality 1, not null, and it is the bag that turns it away.
    EXPECT_EQ(cards->getCardData(3999)->Quality, 1);
    cards->AddCardToPackage(cards->CreateCard(3999, 2, false));
    EXPECT_TRUE(cards->CardList.empty()) << "there is no such card";
}

TEST_F(CardsTest, CardsComeBackToTheLastDigit) {
    // Cards are parted by "?", the attributes follow the colon as id_value, and the fourth field
    // is the quality. 3555 and "what" can't be made into cards, yet their text must not be lost.
    SaveDataManager::SaveData("25", "3003_0_0_2_0_0:1_3.5=2_4=5_1.23?3555_0_0_1_0_0:?3001_0_0_6_0_0:1_3=2_3?what");
    SaveDataManager::SaveData("21", "-1_0_0_0_0_0:?3002_0_0_9_0_0:2_5?3777_0_0_1_0_0:");
    restart();
    EXPECT_EQ(bag(), "3003*2 3001*6");
    EXPECT_EQ(attributesOf(*cards->CardList[0]), "1:3.5 2:4 5:1.23");
    EXPECT_EQ(cards->CardList[1]->cardSkill->ID, 201);
    EXPECT_EQ(cards->CardEquipList.size(), 5u);
    EXPECT_EQ(cards->CardEquipList[1]->Quality, 6);
    EXPECT_FALSE(cards->CardEquipList[1]->cardSkill);
    // Putting a card on and taking it off has both slots written anew. Unknown entries of the bag
    // move behind the known ones, while 3777 keeps its place among the equipped; quality 9 has
    // become 6, and empty places are filled up to five.
    cards->InlayCard(cards->CardList[0], 4), cards->DemountCard(4);
    EXPECT_EQ(slot("25"), "3003_0_0_2_0_0:1_3.5=2_4=5_1.23?3001_0_0_6_0_0:1_3=2_3?3555_0_0_1_0_0:?what");
    EXPECT_EQ(slot("21"), "-1_0_0_0_0_0:?3002_0_0_6_0_0:2_5?3777_0_0_1_0_0:?-1_0_0_0_0_0:?-1_0_0_0_0_0:");
}

TEST_F(CardsTest, FiveCardsStrengthenAllHeroes) {
    auto heroes = RoleDataManager::Instance();
    add(3009, 2), add(3001), add(3002, 2);
    // The bag is sorted by quality, then by id, whatever the order of adding.
    EXPECT_EQ(bag(), "3001*1 3002*2 3009*2");
    // Both are taken before the first is equipped, because that removes it from the bag and moves
    // the others up.
    auto first = cards->CardList[0], second = cards->CardList[1];
    cards->InlayCard(first, 0), cards->InlayCard(second, 3);
    EXPECT_EQ(bag(), "3009*2");
    EXPECT_EQ(heroes->RoleList[7]->Cards[3]->id, 3002);
    FightAttribute given = cards->getCardAttribute();
    EXPECT_EQ(given.Attack, cards->getCardAttribute(*first).Attack + cards->getCardAttribute(*second).Attack);
    EXPECT_GE(given.HP, 8);
    EXPECT_EQ(given.Speed, 0);
    cards->InlayCard(first, 2);
    EXPECT_FALSE(cards->CardEquipList[2]) << "it isn't in the bag";
    cards->InlayCard(cards->CardList[0], 0);
    EXPECT_EQ(bag(), "3001*1") << "they change places";
    // The second call finds the place empty and must not put the card into the bag twice.
    cards->DemountCard(3), cards->DemountCard(3);
    EXPECT_EQ(bag(), "3001*1 3002*2");
    EXPECT_FALSE(heroes->RoleList[7]->Cards[3]);
}

TEST_F(CardsTest, OnlyWhatIsInTheBagCanBeSold) {
    auto gold = [] { return ItemsManager::Instances()->GetItems(AllItems::金币); };
    int before = gold();
    auto worn = add(3001, 5), sold = add(3002, 5), six = add(3003, 6);
    // Choosing a card again takes it off the list, so the six is no longer for sale. The worn card
    // is still chosen when it leaves the bag, and only the third one brings its 20000.
    for (auto& card : {worn, sold, six}) EXPECT_TRUE(cards->RefreshSellList(card));
    EXPECT_FALSE(cards->RefreshSellList(six));
    cards->InlayCard(worn, 0);
    cards->SellChooseCard();
    EXPECT_EQ(gold() - before, 20000);
    cards->SellCard(sold);
    EXPECT_EQ(gold() - before, 20000);
    add(3004), add(3005, 2);
    // These are places in the sorted bag 3004*1 3005*2 3003*6. The first brings 50 and the last
    // nothing.
    cards->SellCardList({0, 2});
    EXPECT_EQ(gold() - before, 20050) << "the highest quality is worth nothing to others";
    EXPECT_EQ(bag(), "3005*2");
}

TEST_F(CardsTest, FiveOthersRaiseACardAndFourOfItsKindCrownIt) {
    auto card = add(3001, 4);
    for (int id = 3002; id <= 3006; id++) add(id, 4);
    add(3007, 3);
    EXPECT_TRUE(cards->HasEmpty());
    // Only the five others of quality 4 are taken; 3007 of quality 3 is left out and stays in the
    // bag.
    cards->CardQualityUpList = cards->ScreenCardList(card);
    EXPECT_EQ(cards->CardQualityUpList.size(), 5u);
    EXPECT_EQ(cards->getQualityUpPrice(*card), 37000);
    cards->CardQualityUp(card);
    EXPECT_EQ(bag(), "3007*3 3001*5");
    EXPECT_EQ(card->Attribute.size(), 6u);
    // The materials are spent, and five is as far as this way leads: the price of a further step
    // is 0.
    cards->CardQualityUp(card);
    EXPECT_EQ(card->Quality, 5);
    EXPECT_EQ(cards->getQualityUpPrice(*card), 0);

    for (int i = 0; i < 4; i++) add(3001, 5);
    Rows<CardData> consumed = cards->GetFiveQualityCard(card);
    EXPECT_EQ(consumed.size(), 4u);
    // Gives the four additional attributes a known range from 2 to 3. The two of the card's own
    // come first and stay at 3.
    for (size_t i = 2; i < 6; i++) card->Attribute[i].Value = 2, card->Attribute[i].ValueMax = 3;
    // 2.349 becomes 2.34: further digits are cut off, not rounded.
    Random::script({}, {2.349f, 2, 3, 2.5f});
    cards->CardBreak(card, consumed);
    EXPECT_TRUE(consumed.empty());
    EXPECT_EQ(bag(), "3007*3 3001*6");
    std::vector<float> values;
    for (auto& attribute : card->Attribute) values.push_back(attribute.Value);
    EXPECT_EQ(values, (std::vector<float>{3, 3, 2.34f, 2, 3, 2.5f}));

    cards->InlayCard(card, 0);
    EXPECT_EQ(cards->GetEquipSkillID(), std::vector{201});
    // Remoulding draws whole hundredths, so 201 becomes 2.01, and that digit must survive the
    // restart.
    Random::script({175, 250, 201, 199});
    cards->ChangeCardAttribute(*card);
    EXPECT_EQ(attributesOf(*RoleDataManager::Instance()->RoleList[7]->Cards[0]), attributesOf(*card))
        << "heroes have the new ones at once";
    restart();
    EXPECT_EQ(cards->GetCradSkillData()[0]->ID, 201);
    values.clear();
    for (auto& attribute : cards->CardEquipList[0]->Attribute) values.push_back(attribute.Value);
    EXPECT_EQ(values, (std::vector<float>{3, 3, 1.75f, 2.5f, 2.01f, 1.99f}));

    auto granted = add(3002, 6);
    ASSERT_TRUE(granted->cardSkill);
    restart();
    EXPECT_EQ(attributesOf(*cards->CardList.back()), attributesOf(*granted));
    EXPECT_EQ(cards->CardList.back()->cardSkill->ID, granted->cardSkill->ID);
}

TEST_F(CardsTest, AnEquippedCardIsNoMaterial) {
    auto card = add(3001);
    for (int id = 3002; id <= 3006; id++) add(id);
    cards->CardQualityUpList = cards->ScreenCardList(card);
    // A card chosen as material and then equipped no longer fills its place in the list.
    cards->InlayCard(cards->CardQualityUpList[2], 0);
    EXPECT_TRUE(cards->HasEmpty());
}
