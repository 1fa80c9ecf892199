#include "game/cards_skins/card_data_manager.h"

#include "engine/base/log.h"
#include "engine/base/random.h"
#include "engine/base/settings_store.h"
#include "engine/base/text.h"
#include "game/core/save_datas.h"
#include "game/core/single_mono_once.h"
#include "game/gear/owned_gear.h"
#include "game/heroes/skill_data_manager.h"
#include "game/legends/epic_mission_manager.h"
#include "game/tasks/achievement_data_manager.h"
#include "game/tasks/seven_day_data_manager.h"

template class SingleMono<CardDataManager>;
DESCRIBE_TYPE(CardDataManager)

namespace {
// By the attribute's id, from 1
struct Stat {
    float CardData::*ofCard;
    float FightAttribute::*ofHero;
};
constexpr Stat kStats[]{{&CardData::Attack, &FightAttribute::Attack},
                        {&CardData::HP, &FightAttribute::HP},
                        {&CardData::PhysicsDefense, &FightAttribute::PhysicsDefense},
                        {&CardData::MagicDefense, &FightAttribute::MagicDefense},
                        {&CardData::Dodge, &FightAttribute::Dodge},
                        {&CardData::CritChance, &FightAttribute::CritChance},
                        {&CardData::IgnoreDefense, &FightAttribute::IgnoreDefense},
                        {&CardData::ColdDown, &FightAttribute::ColdDown},
                        {&CardData::CritDamage, &FightAttribute::CritDamage},
                        {&CardData::AntiPd, &FightAttribute::AntiPd},
                        {&CardData::AntiMd, &FightAttribute::AntiMd},
                        {&CardData::AntiCri, &FightAttribute::AntiCri},
                        {&CardData::HitRate, &FightAttribute::HitRate},
                        {&CardData::AntiIgoD, &FightAttribute::AntiIgoD},
                        {&CardData::AntiCriDmg, &FightAttribute::AntiCriDmg}};

template <class T>
auto byQuality(const T& prices, int quality) {
    return quality >= 1 && quality <= int(prices.size()) ? prices[quality - 1] : 0;
}
}

// ---- Cards

Shared<CardData> CardDataManager::getCardData(GoodsId id) {
    auto row = rowOf(*DataManager::Cards, id, &CardData::id);
    return row ? cloneOf(row) : Shared{CardData()};
}

Shared<CardData> CardDataManager::CreateCard(GoodsId id, int quality, bool isCount) {
    Shared<CardData> card = getCardData(id);
    addInitialAttribute(*card);
    for (int i = 1; i < quality; i++) addRandomAttribute(*card);
    card->Quality = quality;
    if (quality == 6) card->cardSkill = SkillDataManager::CreateSkill(card->Skill);
    if (isCount) {
        AchievementDataManager::Instance()->CountCardNumber();
        AchievementDataManager::Instance()->CountCardQualityNumber(*card);
    }
    return card;
}

Shared<CardAttribute> CardDataManager::CreateCardAttribute(int id) {
    return cloneOf(rowOf(DataManager::Instance()->CardAttributes, id));
}

void CardDataManager::addInitialAttribute(CardData& card) {
    for (size_t i = 0; i < std::size(kStats); i++) {
        float value = card.*kStats[i].ofCard;
        if (value <= 0) continue;
        card.Attribute.push_back(*DataManager::Instance()->CardAttributes.at(i));
        card.Attribute.back().Value = value;
    }
}

// The first fourteen kinds draw what helps their owner, all others what works against foes.
void CardDataManager::addRandomAttribute(CardData& card) {
    auto& rows = DataManager::Instance()->CardAttributes;
    constexpr int kLastForOwner = 3014;
    auto [place, last] = card.id <= kLastForOwner ? std::pair(0, 8) : std::pair(9, 14);
    int drawn = Random::until(0, 100);
    while (place < last && rows.at(place)->Probability <= drawn) place++;
    card.Attribute.push_back(*rows.at(place));
}

// ---- The bag and the five places

void CardDataManager::Init() {
    CardList = SaveDatas::ReadCardList();
    CardEquipList = SaveDatas::ReadEquipCardList();
    SortCardList();
    logInfo("cardlist:" + textOf(CardList.size()));
    logInfo("CardEquipList:" + textOf(CardEquipList.size()));
}

void CardDataManager::save() {
    SettingsStore::Group together(settings());
    forgetMissing(CardList, CardSellList);
    for (auto& material : CardQualityUpList)
        if (!contains(CardList, material)) material = nullptr;  // its place is empty again
    SaveDatas::SaveCardList();
    SaveDatas::SaveEquipCardList();
    SaveDatas::ClearHeroCardList();
}

static void tellQuality(const CardData& card) {
    SevenDayDataManager::CompleteEquipTask(EquipTaskType::获取卡牌, card.Quality, 1);
    tellMissions(EPIC_MISSION_TYPE::收集卡牌, card.Quality);
}

void CardDataManager::AddCardToPackage(Shared<CardData> card) {
    if (!card || !card->id) return logError("there is no such card");
    CardList.push_back(card);
    SortCardList();
    SaveDatas::SaveCardList();
    AchievementDataManager::UpLoadGameData("Cards", textOf(card->id));
    tellQuality(*card);
}

void CardDataManager::SortCardList() {
    std::ranges::stable_sort(CardList, {}, [](auto& card) { return std::pair(card->Quality, card->id); });
}

void CardDataManager::RemoveFromPackage(Shared<CardData> card, bool save) {
    std::erase(CardList, card);
    if (save) SaveDatas::SaveCardList();
}

void CardDataManager::InlayCard(Shared<CardData> card, int id) {
    Shared<CardData>& place = CardEquipList.at(id);
    if (!std::erase(CardList, card)) return;
    if (place) {
        CardList.push_back(place);
        SortCardList();
    }
    place = card;
    save();
}

void CardDataManager::DemountCard(int id) {
    Shared<CardData> card = std::exchange(CardEquipList.at(id), {});
    if (!card) return;
    CardList.push_back(card);
    SortCardList();
    save();
}

void CardDataManager::DeleteAllCard() {
    CardList.clear();
    SaveDatas::SaveCardList();
}

// ---- Selling

int CardDataManager::getCardSellPrice(const CardData& card) { return byQuality(CardPrice, card.Quality); }

void CardDataManager::sellThese(Rows<CardData> chosen) {
    SettingsStore::Group together(settings());
    sell(CardList, chosen, getCardSellPrice);
    save();
}
void CardDataManager::SellCard(Shared<CardData> card) { sellThese({card}); }
void CardDataManager::SellCardList(const std::vector<int>& cardPos) {
    sellThese(mapped(cardPos, [&](int place) { return CardList.at(place); }));
}

bool CardDataManager::RefreshSellList(Shared<CardData> card) { return toggle(CardSellList, card); }
void CardDataManager::SellChooseCard() { sellThese(std::exchange(CardSellList, {})); }

// ---- Quality

Rows<CardData> CardDataManager::ScreenCardList(Shared<CardData> card) const {
    return filtered(CardList, [&](auto& other) { return other != card && other->Quality == card->Quality; });
}

// Its places stay five, so that fewer cards never do.
bool CardDataManager::RefreshQualityUpList(Shared<CardData> card) {
    auto& places = CardQualityUpList;
    const bool isChosen = contains(places, card);
    auto place = std::find(places.begin(), places.end(), isChosen ? card : Shared<CardData>());
    if (place == places.end()) return false;
    *place = isChosen ? nullptr : card;
    return !isChosen;
}
bool CardDataManager::HasEmpty() const { return contains(CardQualityUpList, nullptr); }
int CardDataManager::getQualityUpPrice(const CardData& card) { return byQuality(QualityUpPrice, card.Quality); }

void CardDataManager::CardQualityUp(Shared<CardData> card) {
    if (card->Quality > 4) return;
    card->Quality++;
    for (auto& material : CardQualityUpList) RemoveFromPackage(material, false);
    setQualityUpListEmpty();
    SortCardList();
    addRandomAttribute(*card);
    save();
    AchievementDataManager::Instance()->CountCardQualityNumber(*card);
    tellQuality(*card);
}

Rows<CardData> CardDataManager::GetFiveQualityCard(Shared<CardData> card) const {
    return filtered(CardList,
                    [&](auto& other) { return other != card && other->Quality == 5 && other->id == card->id; });
}

void CardDataManager::CardBreak(Shared<CardData> card, Rows<CardData>& consumeList) {
    for (auto& material : std::exchange(consumeList, {})) RemoveFromPackage(material, false);
    CreatFlashCrad(*card);
    SortCardList();
    save();
}

// The first two attributes are those of its kind and stay.
void CardDataManager::CreatFlashCrad(CardData& card) {
    card.Quality = 6;
    for (size_t i = 2; i < card.Attribute.size(); i++) {
        CardAttribute& attribute = card.Attribute[i];
        attribute.Value = float(cut(Random::real(attribute.Value, attribute.ValueMax) * 100)) / 100;
    }
    card.cardSkill = SkillDataManager::CreateSkill(card.Skill);
}

void CardDataManager::ChangeCardAttribute(CardData& card) {
    for (size_t i = 2; i < card.Attribute.size(); i++) card.Attribute[i].Value = float(Random::through(175, 250)) / 100;
    save();
}

// ---- What cards give

void CardDataManager::setCardAttribute(CardData& card) {
    for (auto& stat : kStats) card.*stat.ofCard = 0;
    for (auto& attribute : card.Attribute)
        if (attribute.ID >= 1 && attribute.ID <= int(std::size(kStats)))
            card.*kStats[attribute.ID - 1].ofCard += attribute.Value;
}

FightAttribute CardDataManager::getCardAttribute(CardData& card) {
    setCardAttribute(card);
    FightAttribute given;
    for (auto& stat : kStats) given.*stat.ofHero = card.*stat.ofCard;
    return given;
}

FightAttribute CardDataManager::getCardAttributeInCardList(const Rows<CardData>& cards) {
    FightAttribute sum;
    for (auto& card : cards)
        if (card) sum += getCardAttribute(*card);
    return sum;
}

Rows<SkillData> CardDataManager::GetCardSkill() {
    Rows<SkillData> skills;
    for (auto& card : Instance()->CardEquipList)
        if (card && card->cardSkill) skills.push_back(card->cardSkill);
    return skills;
}

std::vector<int> CardDataManager::GetEquipSkillID() {
    return mapped(GetCardSkill(), [](auto& skill) { return skill->ID; });
}

Rows<SkillData> CardDataManager::GetEnemySkillData(const std::vector<int>& skillID) {
    Rows<SkillData> skills;
    for (int id : skillID)
        if (id) skills.push_back(SkillDataManager::CreateSkill(id));
    return skills;
}
