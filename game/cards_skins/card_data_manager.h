#pragma once
// The account's cards: the bag, and the five that are equipped and strengthen all heroes. A card is in one of them or
// gone. Each change here is saved at once.
//     cards()->AddCardToPackage(CardDataManager::CreateCard(3003, 2, true));
//     cards()->InlayCard(cards()->CardList[0], 4);
// Growth asks no price: whoever calls has been paid. Cards are passed by value, since a card that is named by its place
// in the bag may leave that place.
#include "game/cards_skins/card_data.h"
#include "game/core/data_manager.h"
#include "game/core/fight_attribute.h"
#include "game/core/goods_ids.h"

class CardDataManager : public SavedManager<CardDataManager> {
public:
    Rows<CardData> CardList;              // the bag: by quality, then by id
    Rows<CardData> CardEquipList{5};      // none is an empty place
    Rows<CardData> CardSellList;          // chosen to be sold
    Rows<CardData> CardQualityUpList{5};  // chosen as material

    // ---- Cards that nobody owns yet. An unknown id gives a blank one.
    static Shared<CardData> getCardData(GoodsId id);
    static Shared<CardData> CreateCard(GoodsId id, int quality, bool isCount);  // isCount: achievements hear of it
    static Shared<CardAttribute> CreateCardAttribute(int id);                   // none if there is no such attribute
    static void addInitialAttribute(CardData& card);                            // those of its kind
    static void addRandomAttribute(CardData& card);                             // maybe one that it has already

    // ---- The bag and the five places
    void AddCardToPackage(Shared<CardData> card);
    void SortCardList();
    void RemoveFromPackage(Shared<CardData> card, bool save);
    void InlayCard(Shared<CardData> card, int id);  // id: the place; who was there goes into the bag
    void DemountCard(int id);
    void DeleteAllCard();  // of the bag

    // ---- Selling, for gold. Only what is in the bag can be sold.
    static constexpr std::array CardPrice{50, 500, 2000, 10000, 20000};  // by quality
    static int getCardSellPrice(const CardData& card);
    void SellCard(Shared<CardData> card);
    void SellCardList(const std::vector<int>& cardPos);  // places in the bag
    bool RefreshSellList(Shared<CardData> card);         // chooses it, or no longer: whether it is chosen now
    void SellChooseCard();

    // ---- Up to quality 5, with five other cards of the same quality
    static constexpr std::array QualityUpPrice{8000, 13000, 22000, 37000};  // gold, by quality
    static int getQualityUpPrice(const CardData& card);
    Rows<CardData> ScreenCardList(Shared<CardData> card) const;  // what could be its material
    void setQualityUpListEmpty() { CardQualityUpList = Rows<CardData>(5); }
    bool RefreshQualityUpList(Shared<CardData> card);
    bool HasEmpty() const;
    void CardQualityUp(Shared<CardData> card);

    // ---- To quality 6, with four cards of its kind. It then has a skill, and can draw its attributes anew.
    Rows<CardData> GetFiveQualityCard(Shared<CardData> card) const;
    void CardBreak(Shared<CardData> card, Rows<CardData>& consumeList);
    static void CreatFlashCrad(CardData& card);
    void ChangeCardAttribute(CardData& card);

    // ---- What cards give, in percent
    static void setCardAttribute(CardData& card);  // sums up its attributes
    static FightAttribute getCardAttribute(CardData& card);
    static FightAttribute getCardAttributeInCardList(const Rows<CardData>& cards);
    FightAttribute getCardAttribute() const { return getCardAttributeInCardList(CardEquipList); }

    // ---- What heroes can do with the equipped ones: those of quality 6 have a skill
    static Rows<SkillData> GetCardSkill();
    static Rows<SkillData> GetCradSkillData() { return GetCardSkill(); }
    static std::vector<int> GetEquipSkillID();
    static Rows<SkillData> GetEnemySkillData(const std::vector<int>& skillID);

    void Init() override;
    DESCRIBED

private:
    void save();  // both lists; the heroes take over what is equipped
    void sellThese(Rows<CardData> chosen);
};

inline Ref<CardDataManager> cards() { return CardDataManager::Instance(); }
