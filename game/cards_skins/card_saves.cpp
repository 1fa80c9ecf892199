// Cards as the save archive holds them.
#include "engine/base/text.h"
#include "game/cards_skins/card_data_manager.h"
#include "game/core/save_data_manager.h"
#include "game/core/save_datas.h"
#include "game/core/save_entries.h"
#include "game/heroes/role_data_manager.h"
#include "game/heroes/skill_data_manager.h"
#include "game/items/goods_save_data.h"

// Entries in the old form are turned into the present one: the ID stands at position 0 of bD and
// the quality at 3, so 3001_0_0_4 gives card 3001 with quality 4. Fewer than four parts make at()
// throw.
static const GoodsSlot bagSlot{SaveKey::CardSaving, {"CardSaving", "fas8f23af1a"}, [](const GoodsSaveSampleData& old) {
                                   auto numbers = split(old.bD, "_");
                                   GoodsSaveData card{.ID = parseInt(numbers.at(0)),
                                                      .Quality = parseInt(numbers.at(3))};
                                   for (auto& attribute : splitNonEmpty(old.aS, ";"))
                                       card.Attribute.push_back(AttributeSaveData::Parse(attribute));
                                   return card;
                               }};

static constexpr size_t kMostAttributes = 7;  // two of its kind, and one for each quality above the first

// An empty place gives a default entry. The skill isn't written, as ReadCard makes it anew from
// the card's data.
GoodsSaveData SaveDatas::entryOf(const Shared<CardData>& card) {
    if (!card) return {};
    GoodsSaveData entry{.ID = card->id, .Quality = card->Quality};
    for (auto& attribute : card->Attribute) entry.Attribute.push_back({attribute.ID, attribute.Value});
    return entry;
}
Shared<CardData> SaveDatas::ReadCard(const GoodsSaveData& saved) {
    // ID -1 marks an empty place, so null is a valid result here, while an entry that fails the
    // checks below throws.
    if (saved.ID == -1) return {};
    Shared<CardData> card = CardDataManager::getCardData(saved.ID);
    if (card->id != saved.ID) throw std::invalid_argument("there is no such card");
    if (saved.Quality < 1) throw std::invalid_argument("cards have no such quality");
    card->Quality = std::min(saved.Quality, 6);
    // Quality 6 gives 2 + 5 = 7; of nine saved attributes the last two are dropped.
    for (size_t i = 0; i < std::min(saved.Attribute.size(), kMostAttributes); i++) {
        Shared<CardAttribute> attribute = CardDataManager::CreateCardAttribute(saved.Attribute[i].ID);
        if (!attribute) throw std::invalid_argument("cards have no such attribute");
        attribute->Value = saved.Attribute[i].Value;
        card->Attribute.push_back(*attribute);
    }
    if (saved.Quality == 6) card->cardSkill = SkillDataManager::CreateSkill(card->Skill);
    return card;
}

void SaveDatas::SaveCardList() {
    bagSlot.save(mapped(CardDataManager::Instance()->CardList, [](auto& card) { return entryOf(card); }));
}
Rows<CardData> SaveDatas::ReadCardList() { return bagSlot.readBag(ReadCard); }

// The equipped ones keep their places.
static const GoodsSlot equippedSlot{SaveKey::EquipCardSaving, {"EquipCardSaving", "23ds5f6a121f"}, {}};

void SaveDatas::SaveEquipCardList() {
    auto entries =
        mapped(CardDataManager::Instance()->CardEquipList, [](auto& card) { return entryOf(card).ToString(); });
    // The default entry is passed along as the text of an empty place, the same that entryOf gives
    // for null.
    SaveDataManager::SaveData(equippedSlot.slot, writePlaces(equippedSlot.slot, entries, SeparatorString::otherSaveData,
                                                             GoodsSaveData().ToString()));
}
Rows<CardData> SaveDatas::ReadEquipCardList() {
    // Must run before the dictionary is read, so that cards saved under an old key are found.
    equippedSlot.adoptOldKeys();
    Rows<CardData> equipped(5);
    // An entry beyond the fifth place makes at() throw; places without an entry stay null.
    readPlaces(
        equippedSlot.slot, SaveDataManager::GetGameArchiveDic(equippedSlot.slot), SeparatorString::otherSaveData,
        [&](size_t place, const std::string& entry) { equipped.at(place) = ReadCard(GoodsSaveData::Parse(entry)); });
    return equipped;
}

// Replaces each hero's cards with the equipped ones as last saved, so a change has to go through
// SaveEquipCardList first to arrive here. The archive is read once, and the heroes share the same
// card objects.
void SaveDatas::ClearHeroCardList() {
    Rows<CardData> equipped = ReadEquipCardList();
    for (auto& hero : RoleDataManager::Instance()->RoleList) hero->Cards = equipped;
}
