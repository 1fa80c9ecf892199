#include "tests/players/spender.h"

#include <algorithm>

#include "engine/base/lists.h"
#include "game/cards_skins/card_data_manager.h"
#include "game/flow/fight_team.h"
#include "game/flow/goods_grants.h"
#include "game/flow/hero_exceptions.h"
#include "game/gear/equipment_data_manager.h"
#include "game/gear/kyvex_data_manager.h"
#include "game/gear/rune_data_manager.h"
#include "game/heroes/role_data_manager.h"
#include "game/heroes/skill_data_manager.h"
#include "game/items/gift_data.h"
#include "game/items/gift_data_manager.h"
#include "game/items/item_data.h"
#include "game/items/item_data_manager.h"
#include "game/items/items_manager.h"
#include "game/shop_events/pack_data.h"
#include "game/shop_events/shop_data.h"
#include "game/shop_events/value_packs.h"

namespace {
Ref<RoleDataManager> heroes() { return RoleDataManager::Instance(); }
int held(GoodsId goods) { return ItemsManager::Instances()->GetItems(goods); }
int gold() { return held(AllItems::金币); }

// Pays, and tells whether there was enough. Nothing is asked or shown.
bool pay(std::vector<int> goods, std::vector<int> counts, std::function<void()> then) {
    auto owner = ItemsManager::Instances();
    return owner->UseItems(goods, counts, Action<>(owner.operator->(), then), Action<>([] {}), QPayReason::升级物品, 0,
                           1);
}

// What a hero would be worth with the levels that his stars allow. One whose fragments can be found is worth more than
// a star more.
int promise(const Shared<HeroData>& hero) {
    auto grown = cloneOf(hero);
    grown->Level = std::max(hero->Level, hero->MaxLevel());
    return grown->CalculatePower() * (contains(HeroExceptions::canntSwap, hero->heroID()) ? 1 : 2);
}

Rows<HeroData> owned() {
    auto all = filtered(heroes()->RoleList, [](auto& hero) { return hero->isOwn; });
    std::ranges::stable_sort(all, std::greater(), [](auto& hero) { return promise(hero); });
    return all;
}
Rows<HeroData> team() {
    return filtered(FightTeam::Instance()->ToPlayRole, [](auto& hero) { return bool(hero); });
}

void callHeroes() {
    for (auto& hero : Rows<HeroData>(heroes()->RoleList))
        if (heroes()->CanBeCompound(*hero)) heroes()->RoleCompound(*hero);
}

void chooseTeam() {
    auto best = owned();
    best.resize(std::min<size_t>(best.size(), 3));
    for (size_t place = 0; place < 3; place++) {
        auto hero = place < best.size() ? best[place] : nullptr;
        auto& playing = FightTeam::Instance()->ToPlayRole;
        if (playing[place] == hero) continue;
        if (int other = indexOf(playing, hero); hero && other >= 0)
            FightTeam::Instance()->swapPlaces(other, int(place));
        else FightTeam::Instance()->ChangeToPlayList(int(place), hero, false);
    }
}

int lacks(const HeroData& hero) {  // fragments for his next star
    return std::max(0, RoleDataManager::getRoleQualityData(hero.Quality + 1)->Need - held(hero.DebrisID));
}

// What fits any hero goes to who needs the least of it, as soon as it is enough for a star.
void swapForFragments() {
    auto growing = filtered(team(), [](auto& hero) {
        return hero->Quality < HeroData::kTopQuality && !contains(HeroExceptions::canntSwap, hero->heroID());
    });
    if (growing.empty()) return;
    auto hero = *std::ranges::min_element(growing, {}, [](auto& one) { return lacks(*one); });
    int lacking = lacks(*hero);
    if (lacking < 1 || held(AllItems::万能碎片) + held(AllItems::角色选择器) < lacking) return;
    for (auto goods : {AllItems::万能碎片, AllItems::角色选择器})
        if (const int swapped = std::min(lacking, held(goods));
            swapped > 0 &&
            pay({int(goods)}, {swapped}, [&] { ItemsManager::Instances()->AddItems(hero->DebrisID, swapped); }))
            lacking -= swapped;
}

void raiseStars(const Rows<HeroData>& some) {
    for (auto& hero : some)
        while (hero->Quality < HeroData::kTopQuality) {
            const int need = RoleDataManager::getRoleQualityData(hero->Quality + 1)->Need;
            if (!pay({hero->DebrisID, int(AllItems::金币)}, {need, heroes()->getQualityUpGold(*hero)},
                     [&] { heroes()->QualityUp(*hero); }))
                break;
        }
}

// Whoever is behind eats first.
void feed(bool spreads) {
    for (int bites = 0; bites < 3000; bites++) {
        auto eaters = filtered(team(), [](auto& hero) { return heroes()->getNeedExp(*hero) > 0; });
        auto food = ItemDataManager::Instance()->ScreenItemList(int(ItemTypeEnum::星甲核心));
        if (eaters.empty() || food.empty()) return;
        auto hero = spreads ? *std::ranges::min_element(eaters, {}, [](auto& one) { return one->Level; }) : eaters[0];
        if (!pay({food[0]->ItemID}, {1}, [&, value = food[0]->Value] {
                heroes()->AddExp(*hero, value, true);
                heroes()->LevelUp(*hero, true);
            }))
            return;
    }
}

// Gold for a star whose fragments are there already
int goldForStars() {
    int sum = 0;
    for (auto& hero : team())
        if (hero->Quality < HeroData::kTopQuality && !lacks(*hero)) sum += heroes()->getQualityUpGold(*hero);
    return sum;
}

// The one that costs least first.
void trainSkills() {
    for (int lessons = 0; lessons < 200; lessons++) {
        Shared<HeroData> pupil;
        Shared<SkillData> lesson;
        for (auto& hero : team())
            for (auto& skill : hero->OwnSkills)
                if (skill && SkillDataManager::CanSkillLevelUP(*skill) &&
                    (!lesson ||
                     SkillDataManager::getSkillLevelUpCost(*skill) < SkillDataManager::getSkillLevelUpCost(*lesson)))
                    pupil = hero, lesson = skill;
        const int price = lesson ? SkillDataManager::getSkillLevelUpCost(*lesson) : 0;
        if (!lesson || gold() < price + goldForStars() ||
            !pay({int(AllItems::金币)}, {price}, [&] { SkillDataManager::SkillLevelUp(*pupil, lesson); }))
            return;
    }
}

void dress() {
    auto gear = EquipmentDataManager::Instance();
    for (auto& hero : team())
        for (int place = 0; place < 4; place++) {
            auto fitting = gear->ScreenEquipments(AttributeEnum::EquipmentPart, place + 1);
            auto& worn = EquipmentDataManager::getRoleEquipmentList(*hero).at(size_t(place));
            if (!fitting.empty() && EquipmentDataManager::isBetter(*fitting[0], worn))
                gear->PutOnEquipment(*hero, fitting[0], place);
        }
    while (gear->PutInCompoundListOneKey())
        if (!gear->EquipmentCompound()) break;
}

void hardenGear() {
    auto gear = EquipmentDataManager::Instance();
    for (int blows = 0; blows < 500; blows++) {
        Shared<EquipmentData> least;
        for (auto& hero : team())
            for (auto& piece : EquipmentDataManager::getRoleEquipmentList(*hero))
                if (piece && piece->Level < EquipmentData::MaxLevel() && (!least || piece->Level < least->Level))
                    least = piece;
        if (!least) return;
        std::vector<int> goods{int(AllItems::金币)}, counts{EquipmentDataManager::getLevelUpGold(*least)};
        auto materials = EquipmentDataManager::getLevelUpMaterial(least);
        for (size_t i = 0; i < materials.size(); i++) {
            goods.push_back(EquipmentDataManager::materialIDArray.at(i));
            counts.push_back(materials[i]);
        }
        if (!pay(goods, counts, [&] { gear->TryLevelUp(least); })) return;
    }
}

// A fifth of the gold at most goes into the bless.
void wearRunes() {
    auto runes = RuneDataManager::Instance();
    const int keep = std::max(gold() * 4 / 5, goldForStars());
    while (runes->HasPlaceOrNot() && gold() - RuneDataManager::getBlessPrice("Gold") > keep)
        if (!pay({int(AllItems::金币)}, {RuneDataManager::getBlessPrice("Gold")},
                 [&] { runes->AddToPackage(RuneDataManager::BlessProduceRune()); }))
            break;
    for (auto& hero : team())
        for (int place = 0; place < RoleDataManager::getOpenRuneHole(*hero); place++) {
            auto& worn = RuneDataManager::getRoleRuneList(*hero).at(size_t(place));
            auto spare = filtered(runes->RuneList, [](auto& rune) { return rune->Quality > 1; });
            if (spare.empty()) return;
            auto best =
                *std::ranges::max_element(spare, {}, [](auto& rune) { return rune->Quality * 100 + rune->Level; });
            if (!worn || best->Quality > worn->Quality) runes->InlayRune(*hero, best, place);
        }
    runes->SaleRunesOneKey();
}

void wearCardsAndDevices() {
    auto cards = CardDataManager::Instance();
    for (int place = 0; place < 5; place++) {
        auto& worn = cards->CardEquipList[size_t(place)];
        if (cards->CardList.empty()) break;
        auto best = *std::ranges::max_element(cards->CardList, {}, [](auto& card) { return card->Quality; });
        if (!worn || best->Quality > worn->Quality) cards->InlayCard(best, place);
    }
    auto devices = KyvexDataManager::Instance();
    for (auto& hero : team()) {
        auto worn = KyvexDataManager::getRoleKyvex(hero);
        if (!devices->KyvexList.empty() && (!worn || devices->KyvexList[0]->Quality > worn->Quality))
            devices->PutOn(*hero, devices->KyvexList[0]);
    }
}

// For diamonds he gets fragments that fit any hero.
void shop() {
    constexpr int kFragments = 8;
    auto packs = AllValuePromotionManager::Instance();
    while (held(AllItems::钻石) >= int(DataManager::Instance()->giftBoxData->at(kFragments)->Price) &&
           !packs->isSoldOutToday(kFragments) && !packs->Buy(kFragments).empty()) {}
}

// And for honour what the glory mall has, the dearest first.
void shopForHonour() {
    auto goods = filtered(Rows<ShopData>(DataManager::Instance()->ShopSellDatas),
                          [](auto& row) { return row->ShopID == ShopData::Honour; });
    std::ranges::stable_sort(goods, std::greater(), [](auto& row) { return row->Price; });
    for (auto& row : goods)
        while (held(AllItems::荣誉币) >= row->Price &&
               pay({int(AllItems::荣誉币)}, {row->Price}, [&] { GoodsGrants::AddAllData(row->GoodsID, row->Num); })) {}
}

void summon() {
    struct Kind {
        AllItems stone;
        int box;
    };
    auto boxes = GiftDataManager::Instance();
    for (auto [stone, box] : {Kind{AllItems::光之石, 4011}, Kind{AllItems::闪耀光之石, 4013}})
        while (held(stone) > 0)
            if (!pay({int(stone)}, {1}, [&, box = box] {
                    ItemsManager::Instances()->AddItems(boxes->GetRoleOfOnceGalaxyCall(box),
                                                        boxes->getGiftData(box)->GoodLv_1.at(0));
                }))
                break;
}
}

void spendAll(const Habits& habits) {
    if (habits.summons) summon();
    if (habits.shops) shop(), shopForHonour();
    callHeroes();
    chooseTeam();
    swapForFragments();
    raiseStars(team());
    raiseStars(owned());
    chooseTeam();
    feed(habits.spreadsLevels);
    dress();
    if (habits.usesCards) wearCardsAndDevices();
    if (habits.usesRunes) wearRunes();
    if (habits.raisesGear) hardenGear();
    if (habits.trainsSkills) trainSkills();
}
