/*
 * Turns everything a player holds into stronger heroes, through the managers' singletons, which
 * hold all the shared state. spendAll runs the round: boxes, summons and shops bring goods in
 * first, then the three most promising heroes become the team, and then stars, levels, gear,
 * skills and the rest are paid for. Helpers ask for team(), bench() and owned() afresh, because
 * many steps change who ranks where. Direct payments go through pay, whose result ends most of the
 * loops. Several growing steps return whether nothing is left to do, and spendAll passes resources
 * on to the next heroes by that answer.
 */
#include "tests/players/spender.h"

#include <algorithm>
#include <map>
#include <set>

#include "engine/base/lists.h"
#include "game/cards_skins/card_data_manager.h"
#include "game/cards_skins/skin_deals.h"
#include "game/cards_skins/skin_draw.h"
#include "game/cards_skins/skin_growth.h"
#include "game/cards_skins/skin_offers.h"
#include "game/core/panel_name.h"
#include "game/gear/equipment_data_manager.h"
#include "game/gear/fusion_power_gem_manager.h"
#include "game/gear/kyvex_data_manager.h"
#include "game/gear/power_gem_data_manager.h"
#include "game/gear/rune_data_manager.h"
#include "game/heroes/complete_advance.h"
#include "game/heroes/fight_team.h"
#include "game/heroes/hero_break.h"
#include "game/heroes/hero_exceptions.h"
#include "game/heroes/hero_ids.h"
#include "game/heroes/role_data_manager.h"
#include "game/heroes/skill_data_manager.h"
#include "game/heroes/skin_data_manager.h"
#include "game/heroes/ties_data_manager.h"
#include "game/items/advance_vouchers.h"
#include "game/items/backpack_entries.h"
#include "game/items/gift_data.h"
#include "game/items/gift_data_manager.h"
#include "game/items/goods_grants.h"
#include "game/items/item_data.h"
#include "game/items/item_data_manager.h"
#include "game/items/items_manager.h"
#include "game/legends/capsule_form.h"
#include "game/legends/legend_data.h"
#include "game/legends/yingche_call_manager.h"
#include "game/shop_events/limited_goods.h"
#include "game/shop_events/pack_data.h"
#include "game/shop_events/shop_data.h"
#include "game/shop_events/star_shop.h"
#include "game/shop_events/summons.h"
#include "game/shop_events/value_packs.h"
#include "game/ui/ui_manager.h"

namespace {
Ref<RoleDataManager> heroes() { return RoleDataManager::Instance(); }
int held(GoodsId goods) { return ItemsManager::Instances()->GetItems(goods); }
int gold() { return held(AllItems::金币); }

// Pays, and tells whether there was enough. Nothing is asked or shown.
bool pay(std::vector<int> goods, std::vector<int> counts, std::function<void()> then) {
    // Callers pass lambdas that hold their locals by reference, and loop on the result. So then
    // has to run before UseItems returns, not at some later time.
    auto owner = ItemsManager::Instances();
    return owner->UseItems(goods, counts, Action<>(owner.operator->(), then), Action<>([] {}), QPayReason::升级物品, 0,
                           1);
}

// What a hero would be worth by himself with the levels that his stars allow: he could wear what others wear now. As
// long as he wants stars, one whose fragments can be found is worth more than a star more.
int promise(const Shared<HeroData>& hero) {
    // The doubling is for heroes at top quality and for those not listed in canntSwap: a power of
    // 1000 counts as 2000. A listed hero below the top counts once. The power is taken at MaxLevel
    // and not at the present level, so a newcomer is not ranked low just because nobody has fed
    // him yet.
    const bool canGrow = hero->Quality == HeroData::kTopQuality || !contains(HeroExceptions::canntSwap, hero->heroID());
    return combatPower(RoleDataManager::getRoleAttribute(*hero, hero->MaxLevel(), hero->Quality)) * (canGrow ? 2 : 1);
}

// Best first, and callers rely on that: chooseTeam takes the first three, bench the next ones and
// useVouchers the first that fits. The sort is stable, so heroes of equal promise keep the order
// of RoleList and do not change places between two calls.
Rows<HeroData> owned() {
    auto all = filtered(heroes()->RoleList, [](auto& hero) { return hero->isOwn; });
    std::ranges::stable_sort(all, std::greater(), [](auto& hero) { return promise(hero); });
    return all;
}
// Empty places are left out, so an index in this list is not a place in ToPlayRole.
Rows<HeroData> team() {
    return filtered(FightTeam::Instance()->ToPlayRole, [](auto& hero) { return bool(hero); });
}

void callHeroes() {
    // Goes over a copy of the list, so the loop stays valid should RoleCompound change RoleList.
    for (auto& hero : Rows<HeroData>(heroes()->RoleList))
        if (heroes()->CanBeCompound(*hero)) heroes()->RoleCompound(*hero);
}

// Who makes room leaves his things to whoever comes.
void undress(const Shared<HeroData>& hero) {
    for (int place = 0; place < 4; place++)
        if (EquipmentDataManager::getRoleEquipmentList(*hero).at(size_t(place)))
            EquipmentDataManager::Instance()->TakeOffEquipment(*hero, place);
    auto& runes = RuneDataManager::getRoleRuneList(*hero);
    for (size_t place = 0; place < runes.size(); place++)
        if (runes[place]) RuneDataManager::Instance()->TakeOffRune(*hero, int(place));
    if (KyvexDataManager::getRoleKyvex(hero)) KyvexDataManager::Instance()->TakeOff(*hero);
}

// Puts the best three into the places in order. With A, B, C playing and B, A, D best: B swaps
// with A, the second place is then right already, and C gives his things up and makes way for D.
void chooseTeam() {
    auto best = owned();
    // With fewer than three heroes the list is shorter, and the remaining places are set to null
    // below.
    best.resize(std::min<size_t>(best.size(), 3));
    for (size_t place = 0; place < 3; place++) {
        auto hero = place < best.size() ? best[place] : nullptr;
        auto& playing = FightTeam::Instance()->ToPlayRole;
        if (playing[place] == hero) continue;
        // A hero who already plays elsewhere is swapped and not put in anew, or he would stand in
        // two places at once.
        if (int other = indexOf(playing, hero); hero && other >= 0)
            FightTeam::Instance()->swapPlaces(other, int(place));
        else {
            // Someone who is still among the best is pushed out only for a moment and keeps his
            // things. With A, B, C playing and D, A, B best, A leaves the first place for D and
            // comes back in the second; only C is undressed. When nobody comes in, nobody is
            // undressed either.
            if (playing[place] && hero && !contains(best, playing[place])) undress(playing[place]);
            FightTeam::Instance()->ChangeToPlayList(int(place), hero, false);
        }
    }
}

// Ask only for a hero below kTopQuality, since the row for the next quality is dereferenced. With
// 50 needed and 70 held the result is 0, not -20.
int lacks(const HeroData& hero) {  // fragments for his next star
    return std::max(0, RoleDataManager::getRoleQualityData(hero.Quality + 1)->Need - held(hero.DebrisID));
}

// What fits any hero goes to who needs the least of it, as soon as it is enough for a star.
void swapForFragments() {
    auto fits = [](auto& hero) {
        return hero->Quality < HeroData::kTopQuality && !contains(HeroExceptions::canntSwap, hero->heroID());
    };
    auto growing = filtered(team(), fits);
    // Heroes outside the team get a turn only when nobody in the team can take such fragments.
    if (growing.empty()) growing = filtered(owned(), fits);
    if (growing.empty()) return;
    auto hero = *std::ranges::min_element(growing, {}, [](auto& one) { return lacks(*one); });
    int lacking = lacks(*hero);
    // Nothing is swapped when his own fragments suffice, or when both kinds together would still
    // not complete the star.
    if (lacking < 1 || held(AllItems::万能碎片) + held(AllItems::角色选择器) < lacking) return;
    // One for one, the first kind before the second. If 10 are lacking and 6 and 5 are held, all 6
    // of the first go, lacking falls to 4, and 4 of the second follow.
    for (auto goods : {AllItems::万能碎片, AllItems::角色选择器})
        if (const int swapped = std::min(lacking, held(goods));
            swapped > 0 &&
            pay({int(goods)}, {swapped}, [&] { ItemsManager::Instances()->AddItems(hero->DebrisID, swapped); }))
            lacking -= swapped;
}

// Those who come in when the team has had its fight for today
Rows<HeroData> bench() {
    constexpr size_t kReserves = 6;
    // owned() is sorted, so what remains without the team begins with the next best.
    const auto playing = team();
    auto others = filtered(owned(), [&](auto& hero) { return !contains(playing, hero); });
    others.resize(std::min(others.size(), kReserves));
    return others;
}

// Each voucher goes to the best of those whom it fits.
void useVouchers() {
    // A copy is walked, because using up a voucher can change PropList while the loop runs.
    for (auto& voucher : Rows<ItemData>(ItemDataManager::Instance()->PropList))
        while (voucher->Item_Type() == ItemTypeEnum::进阶券 && held(voucher->ItemID) > 0) {
            // Asked again for each voucher, since the last one may have raised the best hero
            // beyond what this kind can do for him.
            auto best = filtered(owned(), [&](auto& hero) { return starsAfter(*voucher, *hero) > 0; });
            if (best.empty() || !pay({voucher->ItemID}, {1},
                                     [&] { CompleteAdvanceManager::Raise(best[0], starsAfter(*voucher, *best[0])); }))
                break;
        }
}

void raiseStars(const Rows<HeroData>& some) {
    for (auto& hero : some)
        while (hero->Quality < HeroData::kTopQuality) {
            // Fragments and gold are asked for in one payment, so a star is never half paid. The
            // first step that cannot be paid ends this hero's turn and the next one tries.
            const int need = RoleDataManager::getRoleQualityData(hero->Quality + 1)->Need;
            if (!pay({hero->DebrisID, int(AllItems::金币)}, {need, heroes()->getQualityUpGold(*hero)},
                     [&] { heroes()->QualityUp(*hero); }))
                break;
        }
}

// Two legendary heroes grow by their errands alone: no page feeds them.
bool eats(const HeroData& hero) {
    return hero.heroID() != HeroId::隼濯泓 && hero.heroID() != HeroId::骥晗 && heroes()->getNeedExp(hero) > 0;
}

// Whoever is behind eats first. They all say whether there is nothing left to do: then it is the next ones' turn.
bool feed(const Rows<HeroData>& some, bool spreads) {
    // True comes back only when nobody in the list needs experience any more. Running out of food,
    // a failed payment or reaching the limit of bites gives false, and spendAll then keeps the
    // next group waiting.
    for (int bites = 0; bites < 3000; bites++) {
        // Filtered anew at each bite, because the last one may have filled somebody up.
        auto eaters = filtered(some, [](auto& hero) { return eats(*hero); });
        auto food = ItemDataManager::Instance()->ScreenItemList(int(ItemTypeEnum::星甲核心));
        if (eaters.empty() || food.empty()) return eaters.empty();
        // Without spreading, the first in the list eats until he needs nothing, then the second.
        // With it, levels 10, 12 and 12 begin with the one at 10.
        auto hero = spreads ? *std::ranges::min_element(eaters, {}, [](auto& one) { return one->Level; }) : eaters[0];
        // The value is copied before paying, because the payment may take the last of that food
        // away; the hero is still there and can be held by reference.
        if (!pay({food[0]->ItemID}, {1}, [&, value = food[0]->Value] {
                heroes()->AddExp(*hero, value, true);
                heroes()->LevelUp(*hero, true);
            }))
            return false;
    }
    return false;
}

// Gold for a star whose fragments are there already
int goldForStars() {
    int sum = 0;
    // Quality is tested before lacks, which must not be asked about a hero at the top.
    for (auto& hero : team())
        if (hero->Quality < HeroData::kTopQuality && !lacks(*hero)) sum += heroes()->getQualityUpGold(*hero);
    return sum;
}

// The one that costs least first.
bool trainSkills(const Rows<HeroData>& some) {
    for (int lessons = 0; lessons < 200; lessons++) {
        Shared<HeroData> pupil;
        Shared<SkillData> lesson;
        // The cheapest lesson of the whole group is looked for again each time, as its price and
        // the gold change. Only a strictly lower price replaces the choice, so equal prices favour
        // the hero who comes first.
        for (auto& hero : some)
            for (auto& skill : hero->OwnSkills)
                if (skill && SkillDataManager::CanSkillLevelUP(*skill) &&
                    (!lesson ||
                     SkillDataManager::getSkillLevelUpCost(*skill) < SkillDataManager::getSkillLevelUpCost(*lesson)))
                    pupil = hero, lesson = skill;
        // Gold for the team's ready stars stays untouched: with a lesson at 500 and 2000 reserved,
        // at least 2500 must be there. The result is true only when no skill can rise any more,
        // not when the gold was short.
        const int price = lesson ? SkillDataManager::getSkillLevelUpCost(*lesson) : 0;
        if (!lesson || gold() < price + goldForStars() ||
            !pay({int(AllItems::金币)}, {price}, [&] { SkillDataManager::SkillLevelUp(*pupil, lesson); }))
            return !lesson;
    }
    return false;
}

// Heroes dress in the order of the list, so the first has the first pick. The spare pieces are
// screened again for each place, which keeps a piece just put on from being offered twice.
void dress(const Rows<HeroData>& some) {
    auto gear = EquipmentDataManager::Instance();
    for (auto& hero : some)
        for (int place = 0; place < 4; place++) {
            // Places count from 0, but the part numbers of the equipment count from 1. The first
            // piece of the screened list is taken as the best one.
            auto fitting = gear->ScreenEquipments(AttributeEnum::EquipmentPart, place + 1);
            auto& worn = EquipmentDataManager::getRoleEquipmentList(*hero).at(size_t(place));
            if (!fitting.empty() && EquipmentDataManager::isBetter(*fitting[0], worn))
                gear->PutOnEquipment(*hero, fitting[0], place);
        }
}
void joinSpareGear() {
    auto gear = EquipmentDataManager::Instance();
    // Goes on while a set can be laid out; a failed joining ends it, or the same set would be
    // tried for ever.
    while (gear->PutInCompoundListOneKey())
        if (!gear->EquipmentCompound()) break;
}

// The piece with the lowest level is raised first, so the group's gear grows evenly. True means
// that no worn piece is below MaxLevel, which also holds when nothing is worn.
bool hardenGear(const Rows<HeroData>& some) {
    auto gear = EquipmentDataManager::Instance();
    for (int blows = 0; blows < 500; blows++) {
        Shared<EquipmentData> least;
        for (auto& hero : some)
            for (auto& piece : EquipmentDataManager::getRoleEquipmentList(*hero))
                if (piece && piece->Level < EquipmentData::MaxLevel() && (!least || piece->Level < least->Level))
                    least = piece;
        if (!least) return true;
        std::vector<int> goods{int(AllItems::金币)}, counts{EquipmentDataManager::getLevelUpGold(*least)};
        auto materials = EquipmentDataManager::getLevelUpMaterial(least);
        // materials and materialIDArray belong together by index, and goods and counts must grow
        // in step: entry i of one is paid in the number at entry i of the other.
        for (size_t i = 0; i < materials.size(); i++) {
            goods.push_back(EquipmentDataManager::materialIDArray.at(i));
            counts.push_back(materials[i]);
        }
        if (!pay(goods, counts, [&] { gear->TryLevelUp(least); })) return false;
    }
    return false;
}

// Those that nobody wears make the worn ones better, the lowest level first. When these are at their top, all go into
// one.
void feedRunes() {
    auto runes = RuneDataManager::Instance();
    while (!runes->GetCloneRuneList().empty()) {
        Shared<HeroData> wearer;
        Shared<RunesData> least;
        for (auto& hero : team())
            for (auto& worn : RuneDataManager::getRoleRuneList(*hero))
                if (worn && worn->Level < worn->MaxLevel && (!least || worn->Level < least->Level))
                    wearer = hero, least = worn;
        if (!least) {
            runes->CompoundRunesOneKey();
            return;
        }
        // The order matters: first the worn rune that is to grow, then the choice of what it eats,
        // then the confirmation for its wearer.
        runes->SelectUpgradeRune(least);
        runes->OnKeySelectRune();
        runes->SureUpgrade(wearer);
    }
}

// A fifth of the gold at most goes into the bless.
void wearRunes() {
    auto runes = RuneDataManager::Instance();
    // Fixed before the first bless, so the limit does not sink along with the gold. With 100000
    // gold, 30000 for stars and a price of 5000, keep is 80000; three blesses are paid, and at
    // 85000 the loop stops, since 80000 is not above keep.
    const int keep = std::max(gold() * 4 / 5, goldForStars());
    while (runes->HasPlaceOrNot() && gold() - RuneDataManager::getBlessPrice("Gold") > keep)
        if (!pay({int(AllItems::金币)}, {RuneDataManager::getBlessPrice("Gold")},
                 [&] { runes->AddToPackage(RuneDataManager::BlessProduceRune()); }))
            break;
    for (auto& hero : team())
        for (int place = 0; place < RoleDataManager::getOpenRuneHole(*hero); place++) {
            auto& worn = RuneDataManager::getRoleRuneList(*hero).at(size_t(place));
            auto spare = filtered(runes->RuneList, [](auto& rune) { return rune->Quality > 1; });
            if (spare.empty()) break;
            // Quality counts before level as long as levels stay below 100: quality 4 at level 9
            // makes 409 and beats quality 3 at level 20 with 320. A worn rune gives way only to
            // higher quality, not to a higher level.
            auto best =
                *std::ranges::max_element(spare, {}, [](auto& rune) { return rune->Quality * 100 + rune->Level; });
            if (!worn || best->Quality > worn->Quality) runes->InlayRune(*hero, best, place);
        }
    // Selling waits until the places are filled, so that good runes are worn first. What is left
    // after the sale is food for feedRunes.
    runes->SaleRunesOneKey();
    feedRunes();
}

void wearCardsAndDevices() {
    auto cards = CardDataManager::Instance();
    for (int place = 0; place < 5; place++) {
        auto& worn = cards->CardEquipList[size_t(place)];
        if (cards->CardList.empty()) break;
        // Strictly higher quality is needed for a change, so equal cards are not swapped back and
        // forth on each visit.
        auto best = *std::ranges::max_element(cards->CardList, {}, [](auto& card) { return card->Quality; });
        if (!worn || best->Quality > worn->Quality) cards->InlayCard(best, place);
    }
    auto devices = KyvexDataManager::Instance();
    for (auto& hero : team()) {
        auto worn = KyvexDataManager::getRoleKyvex(hero);
        // Takes the first device of the list as the best one; feedDevices in turn takes the last
        // as the poorest.
        if (!devices->KyvexList.empty() && (!worn || devices->KyvexList[0]->Quality > worn->Quality))
            devices->PutOn(*hero, devices->KyvexList[0]);
    }
}

// Those that nobody wears make the worn ones better.
void feedDevices() {
    auto devices = KyvexDataManager::Instance();
    for (auto& hero : team())
        for (int meals = 0; meals < 50; meals++) {
            auto worn = KyvexDataManager::getRoleKyvex(hero);
            // Stops as soon as even the last spare device is of higher quality than the worn one,
            // so that a better device is not fed to a poorer one.
            if (!worn || !KyvexDataManager::getQualityUpExp(*worn) || devices->KyvexList.empty() ||
                devices->KyvexList.back()->Quality > worn->Quality)
                break;
            // Emptied before each choice, so nothing chosen for another device is eaten here.
            devices->ClearMaterial();
            devices->ChooseMaterialOneKey(worn);
            devices->AddExp(worn, hero);
        }
    devices->ClearMaterial();
}

// Pile by pile, as often as it takes. One kind opens once a day.
void openBoxes() {
    constexpr int kMostPresses = 200;
    const auto& bag = GiftDataManager::Instance()->GiftList;
    // Kinds that did not open or whose pile did not shrink. They are passed over from then on, so
    // one stubborn box does not use up all the presses.
    std::set<int> left;
    for (int presses = 0; presses < kMostPresses; presses++) {
        auto next = std::ranges::find_if(bag, [&](auto& box) { return !left.contains(box->ID); });
        if (next == bag.end()) return;
        // Held by its own pointer, because opening removes boxes from the bag and the iterator may
        // no longer be valid afterwards.
        const Shared<GiftData> box = *next;
        auto pile = [&] { return int(std::ranges::count(bag, box->ID, &GiftData::ID)); };
        const int before = pile();
        if (!GoodsGrants::OpenGiftBox(box, before) || pile() == before) left.insert(box->ID);
        UIManagerBase::Instances()->HidePanel(PanelName::ReceiveReward_Window);
    }
}

// What is no better than what his heroes wear goes when the bag gets full: he taps one, and all that are alike with it.
void sellSpare(BagTab tab, int wornQuality) {
    // The entries are read anew after each sale, since the sold ones are gone. It ends early when
    // nothing of that quality or lower is left but what is kept.
    for (int taps = 0; taps < 40; taps++) {
        auto all = entriesOf(tab);
        auto one =
            std::ranges::find_if(all, [&](auto& entry) { return entry.quality <= wornQuality && !isKept(entry); });
        if (one == all.end()) return;
        chooseToSell(*one, true);
        chooseAlikeToSell(all);
        sellChosen(tab);
    }
}
void clearBag() {
    constexpr int kRather = 350;
    if (DataManager::Instance()->getUsedPackageGrids() < kRather) return;
    // The poorest worn piece of the whole team sets the limit: with 4, 5 and 3 worn, spare gear up
    // to 3 goes. An empty place counts as 0, so that hardly anything is sold while somebody still
    // needs a piece.
    int gear = 6, devices = 5;
    for (auto& hero : team()) {
        for (auto& piece : EquipmentDataManager::getRoleEquipmentList(*hero))
            gear = std::min(gear, piece ? piece->Quality : 0);
        auto device = KyvexDataManager::getRoleKyvex(hero);
        devices = std::min(devices, device ? device->Quality : 0);
    }
    sellSpare(BagTab::Equipment, gear);
    sellSpare(BagTab::Devices, devices);
}

// ---- What a grown team goes on with

// The three that the page would choose: of the lowest level, then of the lowest rarity.
bool canFuseGems() {
    // The map is ordered by level and then rarity, so the first group of three is the one meant.
    // With two gems of (1, 1), three of (1, 2) and four of (2, 1), it is (1, 2), and the gold is
    // compared with the price for that pair.
    std::map<std::pair<int, int>, int> equal;
    for (auto& gem : PowerGemDataManager::Instance()->SkinPowerGemList) equal[{gem->Level, gem->Rarity}]++;
    auto three = std::ranges::find_if(equal, [](auto& some) { return some.second >= 3; });
    return three != equal.end() &&
           gold() >= FusionPowerGemManager::getFusionPrice(three->first.first, three->first.second);
}
void fuseGems() {
    constexpr int kMost = 400;
    auto& bag = PowerGemDataManager::Instance()->SkinPowerGemList;
    UIManagerBase::Instances()->OpenPanel(PanelName::FusionPowerGemPanel_Window);
    for (int i = 0; i < kMost && canFuseGems(); i++) {
        const size_t before = bag.size();
        FusionPowerGemManager::Instance()->OnClickOneKeySelected();
        FusionPowerGemManager::Instance()->OnClickFusionNewPowerGem();
        // A fusion uses up more gems than it gives, so an unchanged bag means that nothing was
        // fused, and further clicks would do no more.
        if (bag.size() == before) break;
    }
    for (auto window : {PanelName::GetPowerGemReward_Window, PanelName::FusionPowerGemPanel_Window})
        UIManagerBase::Instances()->HidePanel(window);
}

// Three equal ones become a better one, and the best go into the skins.
void setGems() {
    if (canFuseGems()) fuseGems();
    auto& bag = PowerGemDataManager::Instance()->SkinPowerGemList;
    // Rarity 3 at level 4 is worth 34 and beats rarity 2 at level 9 with 29.
    auto worth = [](auto& gem) { return gem->Rarity * 10 + gem->Level; };
    for (auto& hero : team())
        for (int socket = 0; SkinGrowth::isOpen(hero->RoleID, socket) && socket < 6; socket++) {
            auto fitting = filtered(bag, [&](auto& gem) {
                return !gem->Attribute.empty() && gem->Attribute[0].ID == SkinGrowth::gemKindOf(socket);
            });
            if (fitting.empty()) continue;
            auto best = *std::ranges::max_element(fitting, {}, worth);
            auto worn = SkinGrowth::gemIn(hero->RoleID, socket);
            if (worn && worth(worn) >= worth(best)) continue;
            // The old gem comes out before the better one goes in, so the socket is free.
            if (worn) SkinGrowth::unload(hero->RoleID, socket);
            SkinGrowth::equip(hero->RoleID, socket, best);
        }
}

void raiseCards() {
    auto cards = CardDataManager::Instance();
    for (auto card : Rows<CardData>(cards->CardEquipList)) {
        // An empty place or a card at quality 5 gets an empty list and is passed over, like a card
        // with too little food to fill every slot of CardQualityUpList.
        auto food = card && card->Quality < 5 ? cards->ScreenCardList(card) : Rows<CardData>();
        if (food.size() < cards->CardQualityUpList.size()) continue;
        std::copy_n(food.begin(), cards->CardQualityUpList.size(), cards->CardQualityUpList.begin());
        pay({int(AllItems::金币)}, {CardDataManager::getQualityUpPrice(*card)}, [&] { cards->CardQualityUp(card); });
        // Emptied whether or not the payment succeeded, so the next card does not start with this
        // one's food.
        cards->setQualityUpListEmpty();
    }
}

void tieFriends(const Rows<HeroData>& some) {
    for (auto& hero : some)
        for (int part = 0; TiesDataManager::GetTiesInfo(hero->heroID()) && part < 3; part++)
            while (part <= TiesDataManager::opened(*hero) && hero->tiesLevel[part] < TiesDataManager::kLastLevel &&
                   TiesDataManager::isFriendReady(*hero, part)) {
                const int level = hero->tiesLevel[part];
                auto step = TiesDataManager::GetTiesConditionByLevel(part, level);
                if (!pay({int(AllItems::等离子), int(AllItems::羁绊之核)}, {step->Price, step->TiesStone}, [&] {
                        level ? TiesDataManager::UpgradeHeroTies(*hero, part)
                              : TiesDataManager::OpenHeroTies(*hero, part);
                    }))
                    break;
            }
}

bool canGrow(int skin) {
    const auto cost = SkinGrowth::costOf(skin);
    // An empty cost has to count as no: all_of is true for an empty list, and the loop in
    // wearSkins would then go on with nothing to pay.
    return !cost.empty() && std::ranges::all_of(cost, [](auto& one) { return held(one.first) >= one.second; });
}

// The best that he has, and that one gets better.
void wearSkins(const Rows<HeroData>& some) {
    auto worth = [](int skin) { return SkinDataManager::getSkinFulllAttributeBonus(skin); };
    for (auto& hero : some) {
        for (int place = 1; place < int(hero->skins.size()); place++) {
            const int skin = hero->skins[size_t(place)];
            // Compares with what is worn at that moment, so a skin put on earlier in the loop has
            // to be beaten by the next. Upgrading comes after the choice, and the materials go to
            // the skin that stays on.
            if (heroes()->FindSkin(skin)->isOwn && worth(skin) > worth(hero->RoleID)) SkinDeals::wear(hero, place);
        }
        while (canGrow(hero->RoleID)) SkinGrowth::upgrade(hero->RoleID, {});
    }
}

// Whoever costs least is first.
void breakThrough(const Rows<HeroData>& some) {
    auto trying = filtered(
        some, [](auto& hero) { return hero->Level >= HeroData::kUsualTopLevel && hero->Level < HeroData::kTopLevel; });
    while (!trying.empty()) {
        auto next = std::ranges::min_element(trying, {}, [](auto& hero) { return hero->Level; });
        // A failed attempt takes the hero off the list, and so does reaching kTopLevel. Whoever
        // succeeds stays in and is compared again at his new level.
        if (!HeroBreakManager::attempt(*next, Action<>([] {})) || (*next)->Level >= HeroData::kTopLevel)
            trying.erase(next);
    }
}

void drawAndFuse() {
    for (auto draw : {&SkinDraw::draw, &YingcheCallManager::draw})
        while (draw->remainNum() > 0 && (draw->isFree() || held(draw->stone) > 0))
            if (draw->CallOne(Action<>([] {})).empty()) break;
    // The form is asked again each round whether it is owned, so one loop can first fuse it and
    // then go on raising it while it can be paid.
    for (auto& row : DataManager::Instance()->capsuleInfo)
        for (CapsuleForm form(row->HeroID); form.canPay() && (form.isOwn() ? form.Raise() : form.Fuse());) {}
}

void changeCrystals() {
    for (auto& offer : *DataManager::Instance()->LegendExchangeDatas)
        while (pay(offer->ItemId, offer->ItemCount,
                   [&] { GoodsGrants::AddAllData(offer->RewardItem, offer->RewardItemCount); })) {}
}

void shopForStars() {
    const auto offers = StarShop::goods();
    // Earlier offers are bought until they are sold out or too dear, so later ones get what is
    // left of the currency.
    for (int place = 0; place < int(offers.size()); place++)
        while (!StarShop::isSoldOut(place) && held(AllItems::星穹之源) >= offers[size_t(place)]->Price)
            if (!StarShop::Exchange(place, Action<>([] {}))) break;
}

// ---- Shops --------------------------------------------------------------------------------------------------------

bool wantsFragments() {
    return std::ranges::any_of(owned(), [](auto& hero) { return hero->Quality < HeroData::kTopQuality; });
}

// For all whom he has with a skin's own fragments, and for his team with diamonds that nobody needs for stars any more
void shopForSkins() {
    const auto fighting = team();
    for (auto& hero : owned())
        for (int place = 1; place < int(hero->skins.size()); place++) {
            auto [goods, price] = SkinDeals::priceOf(*RoleDataManager::FindRoleNotClone(hero->skins[size_t(place)]));
            // Diamonds are kept for heroes who fight; other goods are spent for anybody owned. In
            // spendAll shop() runs earlier and so has first call on the diamonds.
            if (goods == int(AllItems::钻石) && !contains(fighting, hero)) continue;
            if (price > 0 && held(goods) >= price) SkinDeals::buy(hero, place);
        }
}

// For diamonds he gets fragments that fit any hero. Some he keeps, to stand up again in a fight.
void shop() {
    constexpr int kFragments = 8, kKept = 90;
    if (!wantsFragments()) return;
    auto packs = AllValuePromotionManager::Instance();
    // At a price of 60 he needs 150 to buy, and 90 stay. The daily limit or a purchase that brings
    // nothing ends the loop as well.
    while (held(AllItems::钻石) >= int(DataManager::Instance()->giftBoxData->at(kFragments)->Price) + kKept &&
           !packs->isSoldOutToday(kFragments) && !packs->Buy(kFragments).empty()) {}
}

// And with plenty of them boxes of gear, devices and cards
void shopForBoxes() {
    constexpr int kPlenty = 3000;
    auto packs = AllValuePromotionManager::Instance();
    // One of each pack at most per visit, and the plenty is checked again before each: at a price
    // of 300 he must hold 3300.
    for (int pack : {4, 5, 6})
        if (held(AllItems::钻石) >= int(DataManager::Instance()->giftBoxData->at(pack)->Price) + kPlenty)
            packs->Buy(pack);
}

// What the tailors have today for the skins that are worn
void shopForFragments() {
    for (auto& offer : SkinOffers::GetDailyGoodsData())
        for (auto& hero : team()) {
            const auto cost = SkinGrowth::costOf(hero->RoleID);
            // Buys only up to the next upgrade of the worn skin. With 30 needed, 10 held and 8 in
            // an offer, three purchases bring him to 34. An offer that the skin does not need
            // leaves needed at the end, which is tested before it is read.
            auto needed = std::ranges::find_if(cost, [&](auto& one) { return one.first == offer.GoodsID; });
            while (needed != cost.end() && held(offer.GoodsID) < needed->second && !SkinOffers::MaxBuyNum(offer) &&
                   pay({int(offer.currency())}, {offer.Price}, [&] {
                       GoodsGrants::AddAllData(offer.GoodsID, offer.Num);
                       SkinOffers::RecordYeyBuyNum(offer);
                   })) {}
        }
}

// Of the limited goods sweep tickets, and what costs gold when there is plenty
void shopForLimited() {
    constexpr int kPlenty = 20;
    AllCommodityManager::ReadData();
    for (auto& row : Rows<ShopData>(AllCommodityManager::LimitedGoodDataList))
        while (!AllCommodityManager::MaxBuyNum(*row) &&
               (row->GoodsID == int(AllItems::扫荡券) ||
                (row->currency() == GoodsId(AllItems::金币) && gold() > row->Price * kPlenty)) &&
               pay({int(row->currency())}, {row->Price}, [&] {
                   GoodsGrants::AddAllData(row->GoodsID, row->Num);
                   AllCommodityManager::RecordYetBuyNum(row->GoodsID);
               })) {}
}

// And for honour what the glory mall has, the dearest first. Later he needs plasma more than heroes.
void shopForHonour() {
    auto goods = filtered(Rows<ShopData>(DataManager::Instance()->ShopSellDatas),
                          [](auto& row) { return row->ShopID == ShopData::Honour; });
    // Pairs compare by their first part, then by price, greatest first. While somebody wants stars
    // the first part is false for all rows and price alone decides; afterwards plasma leads even
    // if it is cheaper.
    std::ranges::stable_sort(goods, std::greater(), [needsHeroes = wantsFragments()](auto& row) {
        return std::pair(!needsHeroes && row->GoodsID == int(AllItems::等离子), row->Price);
    });
    for (auto& row : goods)
        while (held(AllItems::荣誉币) >= row->Price &&
               pay({int(AllItems::荣誉币)}, {row->Price}, [&] { GoodsGrants::AddAllData(row->GoodsID, row->Num); })) {}
}

void summon() {
    for (int box : {AllChectManager::One, AllChectManager::ShiningOne})
        while (AllChectManager::isFree(box) || held(AllChectManager::stoneOf(box)) > 0)
            if (AllChectManager::Summon(box).empty()) break;
}
}

void spendAll(const Habits& habits) {
    // Selling comes before opening, so the contents of the boxes find room.
    clearBag();
    openBoxes();
    if (habits.summons) summon(), drawAndFuse();
    if (habits.shops)
        shopForLimited(), shop(), shopForFragments(), shopForSkins(), shopForBoxes(), shopForHonour(), shopForStars(),
            changeCrystals();
    // Heroes called now can already be chosen for the team in the next line.
    callHeroes();
    chooseTeam();
    useVouchers();
    swapForFragments();
    raiseStars(team());
    raiseStars(owned());
    // Stars change what a hero promises, so the choice is made again before food and gear are
    // given out.
    chooseTeam();
    // The bench eats only when the team needs nothing more, and everyone else only after the
    // bench.
    if (feed(team(), habits.spreadsLevels) && feed(bench(), true)) feed(owned(), true);
    // The team dresses before the spare pieces are joined, so good ones are worn and not melted
    // down.
    dress(team());
    joinSpareGear();
    if (habits.usesCards) wearCardsAndDevices(), raiseCards(), feedDevices();
    if (habits.usesRunes) wearRunes();
    // False also when the habit is off, so the bench's gear is then left alone below. Gear takes
    // its gold before the skills do.
    const bool isGearDone = habits.raisesGear && hardenGear(team());
    const bool areSkillsDone = habits.trainsSkills && trainSkills(team());
    if (habits.raisesGear) {
        auto all = team();
        std::ranges::copy(bench(), std::back_inserter(all));
        // The three lists are made before the loop starts, and the team tries first, while the
        // means last.
        for (auto& some : {team(), bench(), owned()}) breakThrough(some);
        setGems(), tieFriends(all), wearSkins(all);
    }
    // The bench gets what the team left over, and only once no piece worn by the team can be
    // hardened further.
    if (isGearDone) dress(bench()), hardenGear(bench());
    if (areSkillsDone) trainSkills(bench());
}
