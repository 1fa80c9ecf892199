/*
 * Drives the equipment, rune, device and power gem managers through their own calls and compares
 * what comes out with the loaded data tables. The fixture activates one hero, and the small add
 * helpers create a piece and lay it in its manager's bag, from where a test wears, improves,
 * merges or sells it. Bag, hero slots, selection lists and gold are shared state, so several
 * checks depend on the calls before them. Where chance matters, Random::script queues the draws
 * just before the call that uses them, and their order has to match the order in which the manager
 * draws.
 */
#include "engine/base/text.h"
#include "game/battle/skills/skill_data.h"
#include "game/core/player_data_manager.h"
#include "game/gear/equipment_data_manager.h"
#include "game/gear/fusion_power_gem_manager.h"
#include "game/gear/gem_bag.h"
#include "game/gear/kyvex_data_manager.h"
#include "game/gear/power_gem_data_manager.h"
#include "game/gear/rune_data_manager.h"
#include "game/heroes/fight_team.h"
#include "game/heroes/role_data_manager.h"
#include "game/items/items_manager.h"
#include "tests/game/game_fixture.h"

struct GearTest : LoadedGame {
    The<EquipmentDataManager> gear;
    The<RuneDataManager> runes;
    The<KyvexDataManager> devices;
    Shared<HeroData> hero;
    GearTest() {
        RoleDataManager::Instance()->RoleActivation(5001, 10, 1);
        hero = RoleDataManager::Instance()->FindRoleInRolelist(5001);
    }
    // The first row that fits
    static int idOf(int quality, int part = 1) {
        // The order of the table decides, and the part is 1 unless given, so idOf(3) is the first
        // quality 3 row of part 1 and idOf(2, 4) the first quality 2 row of part 4.
        for (auto& row : DataManager::Instance()->Equipments)
            if (row->Quality == quality && row->Part == part) return row->ID;
        // No caller checks for 0, so the table must hold a row for each quality and part asked for
        // below.
        return 0;
    }
    // The pointer returned is the very object in the bag. Tests rely on that when they compare
    // lists by identity or change a piece in place.
    Shared<EquipmentData> add(int id, int level = 1) {
        auto piece = gear->CreateEquipment(id, level, true);
        gear->AddToPackage(piece);
        return piece;
    }
    Shared<RunesData> addRune(int id, int level = 1) {
        auto rune = runes->CreateRune(id, level);
        runes->AddToPackage(rune);
        return rune;
    }
    Shared<KyvexsData> addDevice(int id, int quality) {
        auto device = devices->CreateKyvexSpecified(id, quality, true);
        devices->Add(device);
        return device;
    }
    // Gives one "ID*Quality" per entry and a dash for an empty slot, such as "6503*2 6501*1". The
    // trailing space is cut off, so the last character is the quality of the last entry.
    static std::string idsOf(const auto& list) {
        std::string ids;
        for (auto& piece : list) ids += piece ? fillIn("{0}*{1} ", piece->ID, piece->Quality) : "- ";
        return trimEnd(ids);
    }
    static int gold() { return ItemsManager::Instances()->GetItems(AllItems::金币); }
    static void setPlayerLevel(int level) { PlayerDataManager::Instance()->Player.Level = level; }
};

// ---- Equipment

TEST_F(GearTest, WhatAPieceGives) {
    auto row = gear->getEquipmentData(idOf(6));
    auto piece = gear->CreateEquipment(row->ID, 10, false);
    // Level 1 is the bare row, so a piece of level 10 has nine increments on top of it.
    EXPECT_EQ(piece->HP, row->HP + 9 * row->HPInc);
    EXPECT_EQ(gear->CreateEquipment(idOf(5), 10, false)->Attack, gear->getAttrbuteOfPart({.ID = idOf(5)}, 10)[0]);

    // Pairs a row of the change attribute table with the single fight value it has to raise.
    struct Extra {
        int id;
        float FightAttribute::*value;
    };
    using F = FightAttribute;
    for (auto [id, value] : {Extra{1, &F::Attack},
                             {8, &F::HP},
                             {12, &F::PhysicsDefense},
                             {21, &F::CritChance},
                             {32, &F::ColdDown},
                             {57, &F::CritChance},
                             {64, &F::IgnoreDefense},
                             {73, &F::HitRate},
                             {77, &F::AntiCri},
                             {90, &F::PhysicsDefense},
                             {96, &F::MagicDefense}}) {
        // Works on a copy, so that piece stays the baseline for the next row.
        EquipmentData changed = *piece;
        changed.changeAttributeID = {id};
        // The copy already carries computed values. refresh has to rebuild them from the row, the
        // level and the attribute IDs; if it added to them, the base would count twice and the
        // comparison below would fail.
        gear->refresh(changed);
        float more = float(DataManager::Instance()->GetEquipmentChangeAttribute(id)->Value);
        // Goes through the whole set of fight values and not just the raised one, so a bonus that
        // also lands in another field is noticed.
        for (auto each : kFightAttributes)
            EXPECT_EQ(changed.*each, piece.get()->*each + (each == value ? more : 0)) << id;
    }
    EXPECT_FALSE(gear->CreateEquipment(6499, 1, true));
    EXPECT_FALSE(gear->CreateEquipment(6001, -1, true));
    // The two refused requests return null and leave two entries in the error list.
    EXPECT_EQ(game.errors.size(), 2u);
}

TEST_F(GearTest, PiecesWanderBetweenBagAndHero) {
    auto weak = add(idOf(3), 5), good = add(idOf(5)), better = add(idOf(3), 9), boots = add(idOf(2, 4));
    // Quality goes before level: good is only level 1 but has quality 5, so it precedes the
    // quality 3 pieces, and of those level 9 precedes level 5.
    EXPECT_EQ(gear->EquipmentList, (Rows<EquipmentData>{good, better, weak, boots}));
    EXPECT_EQ(gear->ScreenEquipments(AttributeEnum::EquipmentPart, 4), Rows<EquipmentData>{boots});
    // With nothing to compare against, a piece of that part in the bag is enough. For part 1 the
    // quality 5 piece beats better, while nothing in the bag beats good itself.
    EXPECT_TRUE(gear->HaveBetterPartEquip(4, {}) && gear->HaveBetterPartEquip(1, better));
    EXPECT_FALSE(gear->HaveBetterPartEquip(2, {}) || gear->HaveBetterPartEquip(1, good));

    // Slots count from 0 and parts from 1, so part 1 belongs in slot 0 and part 4 in slot 3.
    gear->PutOnEquipment(*hero, gear->EquipmentList[0], 0);
    EXPECT_EQ(good->belongTo, 5001);
    // Once good has left the bag, entry 0 is better. Putting it on sends good back to the bag and
    // clears its owner, which the checks below look for.
    gear->PutOnEquipment(*hero, gear->EquipmentList[0], 0);
    gear->PutOnEquipment(*hero, better, 0);  // he wears it already
    gear->PutOnEquipment(*hero, boots, 2);   // not on his hands
    gear->PutOnEquipment(*hero, boots, 3);
    EXPECT_EQ(gear->EquipmentList, (Rows<EquipmentData>{good, weak}));
    EXPECT_EQ(good->belongTo, 0);
    // Only the two worn pieces count; good and weak lie in the bag and add nothing.
    EXPECT_EQ(gear->getAttribute(*hero).Dodge, boots->Dodge + better->Dodge);
    EXPECT_EQ(gear->getAttribute(*hero).CritDamage, 0);
    // The second call finds the slot empty and must not add another entry: good, weak and better
    // make three, while the boots are still worn.
    gear->TakeOffEquipment(*hero, 0), gear->TakeOffEquipment(*hero, 0);
    EXPECT_EQ(gear->EquipmentList.size(), 3u);

    auto stranger = RoleDataManager::Instance()->FindRoleInRolelist(5002);
    // The take-off calls also run against a hero who has no rune or device on, so they have to
    // cope with empty slots.
    gear->PutOnEquipment(*stranger, good, 0), runes->TakeOffRune(*stranger, 0), devices->TakeOff(*stranger);
    EXPECT_FALSE(stranger->Equipments[0]) << "who isn't the player's hero loses what he wears";
}

TEST_F(GearTest, ANewPieceIsShownIfTheFirstHeroCouldUseIt) {
    FightTeam::Instance()->ToPlayRole[0] = hero;
    bool isBetter = false;
    gear->PutOnEquipment(*hero, add(idOf(3)), 0);
    // The result comes back through isBetter. The new piece has the quality of the worn one and
    // level 1 like it, so it is no gain, whereas the hero wears nothing in slot 2 and a part 3
    // piece is.
    gear->CheckNewEqu(gear->CreateEquipment(idOf(3), 1, false), isBetter);
    EXPECT_FALSE(isBetter);
    gear->CheckNewEqu(gear->CreateEquipment(idOf(1, 3), 1, false), isBetter);
    EXPECT_TRUE(isBetter);
}

TEST_F(GearTest, LevelsCostMoreAndCanFail) {
    auto& steps = DataManager::Instance()->EquipmentLevelData;
    auto piece = add(idOf(3), 7), six = add(idOf(6), 7);
    EXPECT_EQ(gear->getLevelUpMaterial(piece), steps[7]->Material1);
    EXPECT_EQ(gear->getLevelUpGold(*piece), steps[7]->GoldCount);
    // Quality 6 has rows of its own further down the same table. At level 7 the chance is taken
    // from row 36 and the gold from row 35, while quality 3 uses row 7 directly.
    EXPECT_EQ(gear->getLevelUpProb(*six), steps[36]->Prob);
    EXPECT_EQ(gear->getLevelUpGold(*six), steps[35]->GoldCount);
    // Level 30 is the top, so there is no material to ask for.
    EXPECT_TRUE(gear->getLevelUpMaterial(gear->CreateEquipment(idOf(3), 30, false)).empty());
    for (int id : {idOf(3), idOf(6)})
        for (int level = 1; level < 29; level++)
            EXPECT_LT(gear->getLevelUpGold(*gear->CreateEquipment(id, level, false)),
                      gear->getLevelUpGold(*gear->CreateEquipment(id, level + 1, false)));

    // The player's level caps what a piece can reach. From level 7 to 10 three steps are paid,
    // those in rows 7, 8 and 9.
    setPlayerLevel(10);
    EXPECT_EQ(gear->getCostDiamond(piece), steps[7]->TotalDiamond + steps[8]->TotalDiamond + steps[9]->TotalDiamond);
    EXPECT_EQ(gear->getCostDiamond(six), 0);
    // The first call goes all the way to level 10. The other two must change nothing, because the
    // cap is reached.
    gear->EquipmentLevelUpOneKey(piece), gear->EquipmentLevelUpOneKey(piece), gear->EquipmentLevleUp(piece);
    EXPECT_EQ(piece->Level, 10);
    EXPECT_EQ(gear->getCostDiamond(piece), 0);
    // A piece that was raised must equal one created at that level, so levelling has to recompute
    // the values.
    EXPECT_EQ(piece->HP, gear->CreateEquipment(piece->ID, 10, false)->HP);

    setPlayerLevel(30);
    auto high = add(idOf(3), 28);
    int chance = gear->getLevelUpProb(*high);
    // The chance itself still succeeds and one more fails. The two draws are used in this order by
    // the two attempts, and the failed one leaves the level at 28.
    Random::script({chance + 1, chance});
    EXPECT_FALSE(gear->TryLevelUp(high));
    EXPECT_EQ(high->Level, 28);
    EXPECT_TRUE(gear->TryLevelUp(high));
    EXPECT_EQ(high->Level, 29);
}

TEST_F(GearTest, QualitySixDrawsAnAttributeEveryFiveLevels) {
    setPlayerLevel(30);
    auto piece = add(idOf(6, 2));
    while (piece->Level < 30) gear->EquipmentLevleUp(piece);
    // One attribute is drawn at each of the levels 5, 10, 15, 20, 25 and 30, which makes six.
    EXPECT_EQ(piece->changeAttributeID.size(), 6u);
    auto best = gear->SelectPart(2, true);
    for (int id : piece->changeAttributeID) {
        EXPECT_NE(std::find(best.begin(), best.end(), id), best.end());
        // Color 4 never comes from levelling, although the ID has to be in the pool for this part.
        EXPECT_NE(DataManager::Instance()->GetEquipmentChangeAttribute(id)->Color, 4);
    }
    FightAttribute before = *piece;
    int old = piece->changeAttributeID[3];
    // A draw of 0 picks the first entry of the pool, which makes the outcome of the remoulding
    // predictable.
    Random::script({0});
    gear->RemouldAttribute(piece, 3);
    EXPECT_EQ(piece->changeAttributeID[3], best[0]);
    // Putting the old ID back and refreshing restores each value, which shows that they follow
    // from the ID list and that remoulding touched no other entry.
    piece->changeAttributeID[3] = old, gear->refresh(*piece);
    for (auto value : kFightAttributes) EXPECT_EQ(piece.get()->*value, before.*value);

    size_t names = gear->GetAttributeShowList(2).size();
    EXPECT_EQ(gear->GetAttributeShowList(2)[0].attributeID, best[0]);
    // The list shown is shorter than the pool, because several pool entries share one line.
    EXPECT_LT(names, best.size());
}

TEST_F(GearTest, BreaksAndCompoundsUseUpWhatTheyTake) {
    auto worn = add(idOf(5, 2), 30);
    gear->PutOnEquipment(*hero, worn, 1);
    Rows<EquipmentData> materials{add(idOf(5, 2)), add(idOf(5, 2)), add(idOf(5, 2)), add(idOf(5, 2))};
    // The worn piece has part 2 as well, but only the four in the bag are offered as material.
    EXPECT_EQ(gear->ScreenBreakEquip(2).size(), 4u);
    // A break returns a new object that takes over the slot and the owner. The old pointer then
    // belongs to neither hero nor bag, which is why using it again fails below.
    auto better = gear->BreakEquip(worn, materials);
    EXPECT_EQ(better->Quality, 6);
    EXPECT_EQ(hero->Equipments[1], better);
    EXPECT_EQ(better->belongTo, 5001);
    EXPECT_TRUE(gear->EquipmentList.empty());
    EXPECT_FALSE(gear->BreakEquip(worn, {})) << "it is another piece now";
    auto other = add(idOf(5, 2), 30);
    EXPECT_FALSE(gear->BreakEquip(other, materials)) << "they are used up";
    EXPECT_FALSE(gear->BreakEquip(better, {})) << "there is nothing better";
    // An empty material list is accepted for a quality 5 piece of level 30. It lies alone in the
    // bag, so the last character of the text is its quality.
    gear->BreakEquip(other, {});
    EXPECT_EQ(idsOf(gear->EquipmentList).back(), '6');

    gear->EquipmentList.clear();
    // A compound needs five pieces of one quality. There are four each of qualities 1, 2 and 5, so
    // nothing can be filled in until a fifth quality 2 piece arrives; that its part is 3 doesn't
    // matter.
    for (int i = 0; i < 4; i++) add(idOf(1)), add(idOf(2), 1 + i), add(idOf(5));
    EXPECT_FALSE(gear->PutInCompoundListOneKey());
    EXPECT_TRUE(gear->isCompoundListEmpty());
    add(idOf(2, 3), 9);
    EXPECT_TRUE(gear->PutInCompoundListOneKey());
    EXPECT_FALSE(gear->hasEmpty());
    auto made = gear->EquipmentCompound();
    EXPECT_EQ(made->Quality, 3);
    // The result takes the highest level among the five, here 9 out of 1, 2, 3, 4 and 9, and a
    // quality one above theirs.
    EXPECT_EQ(made->Level, 9);
    // Thirteen pieces less the five used plus the one made.
    EXPECT_EQ(gear->EquipmentList.size(), 9u);
    // Quality 5 is refused with -1. An accepted piece returns the slot it took, so the loop below
    // also shows that the last compound emptied the slots.
    EXPECT_EQ(gear->PutInCompoundList(add(idOf(5))), -1);
    for (int i = 0; i < 5; i++) EXPECT_EQ(gear->PutInCompoundList(add(idOf(4))), i);
    gear->PutOnEquipment(*hero, gear->EquipmentCompoundList[2], 0);
    EXPECT_FALSE(gear->EquipmentCompound()) << "one of them is worn now";
}

TEST_F(GearTest, OnlyWhatIsInTheBagIsPaidFor) {
    auto sword = add(idOf(1)), worn = add(idOf(2));
    int before = gold();
    // worn is chosen twice and then put on, and the sale is made twice. Only the sword may be paid
    // for, and only once.
    for (auto& piece : {sword, worn, worn}) gear->RefeshSellList(piece, true);
    gear->PutOnEquipment(*hero, worn, 0);
    gear->SellEquipment(), gear->SellEquipment();
    EXPECT_EQ(gold() - before, sword->Price);

    before = gold();
    auto dust = addRune(1001), rune = addRune(1004), locked = addRune(1002);
    runes->LockRune(locked), runes->RefreshSellList(rune), runes->RefreshSellList(dust);
    // The two unlocked runes were chosen before this call and must still be paid for just once,
    // while the locked one stays.
    runes->SaleRunesOneKey();
    EXPECT_EQ(gold() - before, dust->Price + rune->Price);
    EXPECT_EQ(runes->RuneList, Rows<RunesData>{locked});

    before = gold();
    auto device = addDevice(6501, 1);
    devices->RefreshSellList(device, true), devices->PutOn(*hero, device), devices->Sell();
    EXPECT_EQ(gold(), before);
}

// ---- Runes

TEST_F(GearTest, TheLuckOfTheBless) {
    struct Case {
        int step, draw, quality, chance, next;
    };
    // BlessKey is the current step and draw settles the quality: at step 1, 90 gives quality 2 and
    // 91 gives 3. The last draw moves the key up if it is below the limit of the step and down
    // otherwise, so at step 1 a 54 leads to 2 and a 55 to 0. Step 0 can't go lower.
    for (auto [step, draw, quality, chance, next] : {Case{0, 99, 2, 99, 1},
                                                     {0, 0, 2, 100, 0},
                                                     {1, 90, 2, 54, 2},
                                                     {1, 91, 3, 55, 0},
                                                     {2, 99, 3, 44, 3},
                                                     {2, 70, 2, 45, 1},
                                                     {3, 97, 4, 19, 4},
                                                     {3, 96, 3, 20, 2},
                                                     {4, 95, 4, -1, 3},
                                                     {4, 96, 5, -1, 3}}) {
        RuneDataManager::BlessKey = step;
        // The top step falls back to 3 without another draw, so its rows carry -1 and queue two
        // numbers only.
        Random::script(chance > 0 ? std::vector{draw, 0, chance} : std::vector{draw, 0});
        EXPECT_EQ(runes->BlessProduceRune()->Quality, quality) << step << " " << draw;
        EXPECT_EQ(RuneDataManager::BlessKey, next) << step << " " << chance;
    }
    EXPECT_EQ(runes->getBlessPrice("Gold"), 6000);
    EXPECT_EQ(runes->getBlessPrice("Diamond"), 100);
    RuneDataManager::BlessKey = 0;
    runes->BlessByDiamond();
    // Diamonds take the key straight to 3, where an ordinary blessing from step 0 reaches 1 at
    // most.
    EXPECT_EQ(RuneDataManager::BlessKey, 3);
}

TEST_F(GearTest, RunesIntoOthers) {
    auto low = addRune(1004), high = addRune(1007), mid = addRune(1006), locked = addRune(1005), dust = addRune(1001);
    runes->LockRune(locked);
    // A locked rune comes first, whatever its ID; the others follow in falling order.
    EXPECT_EQ(runes->RuneList, (Rows<RunesData>{locked, high, mid, low, dust}));
    EXPECT_TRUE(runes->IsContainSeniorRune());
    runes->InlayRune(*hero, high, 0);
    EXPECT_FALSE(runes->IsContainSeniorRune()) << "only what gets better is that good";
    runes->SelectUpgradeRune(high);
    // Neither the locked rune nor the dust is offered as food for the upgrade.
    EXPECT_EQ(runes->GetCloneRuneList(), (Rows<RunesData>{mid, low}));
    // Choosing a rune a second time takes the choice back, so mid isn't selected afterwards.
    EXPECT_TRUE(runes->SelectConsumeRune(mid) && runes->SelectConsumeRune(mid));
    EXPECT_FALSE(runes->CurrentRuneSelected(mid));
    EXPECT_TRUE(runes->OnKeySelectRune());
    EXPECT_EQ(runes->GetConsumeRune()[0], low);
    // It isn't part of the choice made above, so the upgrade must leave it in the bag.
    auto gift = addRune(1008);  // comes while the player still chooses
    low->Exp = 500, mid->Exp = 2000;
    EXPECT_TRUE(runes->SureUpgrade(hero));
    EXPECT_EQ(high->Level, 2);
    // The two runes bring 500 + 2000 = 2500. The step to level 2 takes 1000 and the rest stays on
    // the rune.
    EXPECT_EQ(high->TotalExp, 1500);
    EXPECT_EQ(high->Attack, runes->CreateRune(1007, 2)->Attack);
    EXPECT_EQ(runes->RuneList, (Rows<RunesData>{locked, gift, dust}));

    runes->TakeOffRune(*hero, 0);
    gift->Exp = 100000;
    runes->CompoundRunesOneKey();
    EXPECT_EQ(runes->RuneList, (Rows<RunesData>{locked, high, dust}));
    EXPECT_EQ(high->Level, 9);
    // The 1500 left over and the 100000 of the gift make 101500, of which the steps from level 2
    // to 9 use 35000.
    EXPECT_EQ(high->TotalExp, 101500 - 35000);
    EXPECT_FALSE(runes->SureUpgrade({}) || runes->OnKeySelectRune()) << "it is at its top";

    RunesData shown;
    shown.CritChance = .5f;
    EXPECT_EQ(runes->getRuneAttribute(shown).Key, "暴击强化");
    // Half a unit is shown as 1 and doesn't vanish to 0.
    EXPECT_EQ(runes->getRuneAttribute(shown).Value, 1);
}

// ---- Devices

TEST_F(GearTest, DevicesGrowByFeeding) {
    Random::script({13, 185});  // the second attribute, and the skill
    auto device = devices->CreateKyvexSpecified(6502, 3, true);
    auto row = devices->getKyvexData(6502);
    // Quality works like a level here: quality 3 has two increments on top of the row.
    EXPECT_EQ(device->Attribute[0].Value, row->HP + 2 * row->Increase);
    EXPECT_EQ(device->HP, device->Attribute[0].Value);
    EXPECT_EQ(device->Attack, device->Attribute[1].Value);
    EXPECT_EQ(device->Attribute[2].Value, 185);
    // An unknown ID falls back to device 6501, whereas a random device of quality 6 is refused
    // with null.
    EXPECT_EQ(devices->CreateKyvexSpecified(6599, 2, true)->ID, 6501);
    EXPECT_FALSE(devices->CreateKyvexRandom(6));

    auto target = addDevice(6501, 1);
    for (int quality : {1, 1, 1, 1, 1, 2}) addDevice(6503, quality);
    devices->ChooseMaterialOneKey(target);
    EXPECT_EQ(idsOf(devices->KyvexExpList), "6503*1 6503*1 6503*1 6503*1 6503*1");
    devices->CancelChooseMaterial(devices->KyvexExpList[1]);
    // Four of the five are left and each is worth 200. That isn't enough for the next quality, so
    // the total stays on the target.
    EXPECT_EQ(devices->getTotalExp(), 800);
    devices->AddExp(target);
    EXPECT_EQ(target->TotalExp, 800);
    EXPECT_EQ(idsOf(devices->KyvexList), "6503*2 6501*1 6503*1");
    devices->ChooseMaterialOneKey(target);
    // Entry 1 is the target itself, as the listing above shows. The two others are eaten, the
    // target reaches quality 2 and its total starts again at 0.
    devices->AddExp(devices->KyvexList[1]);
    EXPECT_EQ(idsOf(devices->KyvexList), "6501*2");
    EXPECT_EQ(target->TotalExp, 0);

    devices->PutOn(*hero, target);
    devices->ChooseMaterial(addDevice(6504, 5));
    // The hero is passed along because he wears the target: at quality 3 it brings a skill, which
    // has to appear in his slot 7.
    devices->AddExp(target, hero);
    EXPECT_EQ(target->Quality, 3) << "one at a time";
    EXPECT_EQ(hero->OwnSkills[7]->ID, int(target->Attribute[2].Value));
    addDevice(6505, 2);
    EXPECT_FALSE(devices->HaveBestKyvox(target));
    // The quality 2 device replaces the worn one, so the skill has to leave slot 7 and the old
    // device returns to the bag.
    devices->PutOn(*hero, devices->KyvexList[0]);
    EXPECT_FALSE(hero->OwnSkills[7]);
    EXPECT_EQ(idsOf(devices->KyvexList), "6501*3");
    EXPECT_TRUE(devices->HaveBestKyvox({}));
}

// ---- Power gems

TEST_F(GearTest, WhatLeavesTheBagIsNoLongerChosen) {
    auto piece = add(idOf(2)), sold = add(idOf(2));
    gear->PutInCompoundList(piece);
    gear->PutInCompoundList(sold);
    gear->PutOnEquipment(*hero, piece, 0);
    // The slot is emptied in place; sold stays where it was until the sale removes it too.
    EXPECT_EQ(gear->EquipmentCompoundList[0], nullptr);
    gear->RefeshSellList(sold, true);
    gear->SellEquipment();
    EXPECT_TRUE(gear->isCompoundListEmpty());

    auto device = addDevice(6503, 2);
    devices->ChooseMaterial(device);
    devices->PutOn(*hero, device);
    EXPECT_EQ(devices->getTotalExp(), 0);

    auto rune = addRune(1007);
    runes->SelectConsumeRune(rune);
    runes->InlayRune(*hero, rune, 0);
    EXPECT_FALSE(runes->CurrentRuneSelected(rune));
}

TEST_F(GearTest, PowerGems) {
    auto gems = PowerGemDataManager::Instance();
    std::map<int, Shared<SkinPowerGemData>> byRarity;
    for (auto& row : DataManager::Instance()->PowGems) {
        auto gem = byRarity[row->Rarity] = gems->CreateNewPowerGem(row->ID);
        // Stops the test here if the count is wrong, since the next line reads the first
        // attribute.
        ASSERT_EQ(int(gem->Attribute.size()), row->Rarity);
        EXPECT_EQ(gem->Attribute[0].ID, row->Attribute);
        EXPECT_GT(gems->GetPowerGemSellPrice(*gem), 0);
        for (auto& id : splitNonEmpty(row->ComposeTarget, ",")) {
            auto made = gems->FindPowerGem(parseInt(id));
            // Pairs compare rarity first and level second, so a gem may drop in level only if it
            // gains in rarity.
            EXPECT_GT(std::pair(made->Rarity, made->Level), std::pair(row->Rarity, row->Level)) << row->ID;
        }
    }
    EXPECT_FALSE(gems->CreateNewPowerGem(15999));
    for (auto [level, rarity, price] :
         std::vector<std::array<int, 3>>{{1, 1, 50}, {2, 1, 100}, {2, 2, 3400}, {3, 3, 16050}, {9, 4, 1503000}})
        EXPECT_EQ(FusionPowerGemManager::getFusionPrice(level, rarity), price);
    // The second list holds the fractional draws; 2.34 is cut to one decimal.
    Random::script({}, {2.34f});
    EXPECT_EQ(gems->getRandomMainAttribute("1,3"), 2.3f);
    EXPECT_EQ(gems->powGemAttributeName(8) + gems->powGemAttributeName(29) + gems->PowerGemRarityName(4), "攻击传说");

    auto gem = [](int level, int rarity, std::vector<AttributeSaveData> attributes) {
        return Shared(SkinPowerGemData{0, level, 0, rarity, attributes});
    };
    auto a = gem(2, 1, {{2, 5}}), b = gem(1, 3, {{1, 3}, {8, 3}}), c = gem(2, 1, {{1, 5.5f}});
    EXPECT_EQ(attributesOf(*gem(1, 2, {{1, .15f}, {8, .2f}})), "战力：攻击+15% ");
    using Type = PowerGemAttributeType;
    // Each real type covers four attribute IDs. 全部 means no filter and so has none.
    for (Type type : enumValues<Type>())
        EXPECT_EQ(gems->FindPowGemAttributeWithType(type).size(), type == Type::全部 ? 0u : 4u) << enumName(type);
    using List = Rows<SkinPowerGemData>;
    // Mode 0 puts level first, so b with level 1 is last. Mode 1 puts rarity first, so b with
    // rarity 3 leads. Between a and c both are equal, and c with 5.5 against 5 goes ahead.
    EXPECT_EQ(gems->JointsortPowerGemList({a, b, c}, Type::全部, 0), (List{c, a, b}));
    EXPECT_EQ(gems->JointsortPowerGemList({a, b, c}, Type::全部, 1), (List{b, c, a}));
    // With a type chosen its value decides: c has 5.5, b has 3 and a has no attack at all,
    // although its level is higher than that of b.
    EXPECT_EQ(gems->JointsortPowerGemList({a, b, c}, Type::攻击力, 0), (List{c, b, a}))
        << "the second 3 is never shown";
}
