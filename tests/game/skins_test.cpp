// Skins: owning, wearing and raising them; the forms of hero 5040; and the skills that all of them bring.
#include "engine/app/script.h"
#include "engine/base/text.h"
#include "game/battle/combatants/player_manager.h"
#include "game/battle/skills/skill_data.h"
#include "game/cards_skins/skin_growth.h"
#include "game/core/save_data_manager.h"
#include "game/core/save_datas.h"
#include "game/core/table_file.h"
#include "game/flow/play.h"
#include "game/gear/equipment_data.h"
#include "game/gear/power_gem_data.h"
#include "game/heroes/role_data_manager.h"
#include "game/heroes/skill_data_manager.h"
#include "game/heroes/skin_data_manager.h"
#include "game/items/item_data_manager.h"
#include "game/items/items_manager.h"
#include "game/ui/tips_window.h"
#include "tests/game/game_fixture.h"

// Fixture for the skin tests, which call the managers directly and then read the records or the
// saved text. Records are shared: own() returns the one in the hero list, so what a manager
// changes shows through the pointer a test holds, until restart() loads everything anew.
struct SkinsTest : LoadedGame {
    The<RoleDataManager> heroes;
    Shared<HeroData> own(int id, int level = 1, int quality = 1) {
        heroes->RoleActivation(id, level, quality);
        return heroes->FindRoleInRolelist(id);
    }
    // Gives the saved text of one slot. In these tests slot 20 holds the owned skins, 37 the skin
    // levels and 38 the state of each form of hero 5040.
    std::string slot(const char* key) { return SaveDataManager::GetGameArchiveDic(key); }
    static std::string skillsOf(const HeroData& hero) {  // "1081:3 1082:1"
        std::vector<std::string> skills;
        for (int slot = 0; slot < 6; slot++)
            if (auto& skill = hero.OwnSkills[slot]) skills.push_back(fillIn("{0}:{1}", skill->ID, skill->Level));
        return join(skills, " ");
    }
};

// ---- Saves

TEST_F(SkinsTest, WhatIsOwnedAndRaisedIsKept) {
    EXPECT_EQ(slot("20"), "");
    EXPECT_TRUE(heroes->FindSkin(5003)->isOwn);
    EXPECT_FALSE(heroes->FindSkin(5103)->isOwn);
    heroes->BuySkin(5103);
    heroes->UpgradeSkin(5103);
    // A level can be raised on a skin that isn't owned, and saving it must not make the skin
    // owned.
    heroes->UpgradeSkin(5101, 15);
    restart();
    EXPECT_TRUE(heroes->FindSkin(5103)->isOwn);
    EXPECT_FALSE(heroes->FindSkin(5101)->isOwn);
    EXPECT_EQ(SkinDataManager::getSkinLevel(5103), 1);
    EXPECT_EQ(SkinDataManager::getSkinLevel(5101), 15);
    EXPECT_FALSE(heroes->BuySkin(5103)) << "it is there already";
}

TEST_F(SkinsTest, EntriesThatThisGameCannotReadStay) {
    SaveDataManager::SaveData("20", "5101_5199_oops_5103");
    // 5101 appears twice and the first entry counts, so its level is 3. The last three have an
    // unknown skin, a level that is no number and no level at all.
    SaveDataManager::SaveData("37", "5101_3;5101_5;5199_7;5102_x;5103");
    // The third field is breakExp and the fourth RoleExp. The entry for 5137 stops too early to be
    // read, so that form starts afresh at level 1.
    SaveDataManager::SaveData("38", "5136_12_0_350_2;5137_1_0;5040_30_2_10_4");
    restart();
    EXPECT_TRUE(heroes->FindSkin(5101)->isOwn && heroes->FindSkin(5103)->isOwn);
    EXPECT_EQ(SkinDataManager::getSkinLevel(5101), 3);
    EXPECT_EQ(heroes->FindSkinInfo(5136)->RoleExp, 350);
    EXPECT_EQ(heroes->FindSkinInfo(5137)->Level, 1);
    EXPECT_EQ(heroes->FindSkinInfo(5040)->breakExp, 2);
    // Saving is the moment when unread entries could get lost, so these calls come before the
    // slots are looked at.
    heroes->BuySkin(5102), heroes->UpgradeSkin(5101), SaveDatas::SaveSkinInfo();
    EXPECT_TRUE(slot("20").ends_with("_5101_5102_5103_5199_oops")) << slot("20");
    EXPECT_TRUE(slot("37").ends_with(";5199_7;5102_x;5103")) << slot("37");
    // Entries that were read come first, in their old order, then fresh ones for the forms that
    // had none, and at the end the torn 5137_1_0 as it was.
    EXPECT_EQ(slot("38"),
              "5136_12_0_350_2;5040_30_2_10_4;5137_1_0_0_1;5138_1_0_0_1;5139_1_0_0_1;5140_1_0_0_1;5137_1_0");
}

TEST_F(SkinsTest, TheListsOfOlderGamesAreAdopted) {
    settings().clear();
    // 5104 is listed with false and is still expected to be owned, so being listed is what counts.
    settings().set("SkinSaving", encipherText(R"({"5103":true,"5104":false})"));
    settings().set("b2g4r8j9dfwe4", encipherText(R"({"5103":4})"));
    // The first run takes the old lists over and removes them. The second can't find them any
    // more, which shows that the result was saved.
    for (int run = 0; run < 2; run++) {
        restart();
        EXPECT_TRUE(heroes->FindSkin(5103)->isOwn && heroes->FindSkin(5104)->isOwn);
        EXPECT_EQ(SkinDataManager::getSkinLevel(5103), 4);
        EXPECT_FALSE(settings().has("SkinSaving") || settings().has("b2g4r8j9dfwe4"));
    }
}

// ---- Wearing

TEST_F(SkinsTest, AHeroKeepsWhatHeIsAndHasInAnotherSkin) {
    Shared<HeroData> hero = own(5003, 25, 4);
    hero->OwnSkills[1]->Level = 3, hero->OwnSkills[2] = nullptr;
    hero->Equipments[1] = Shared{EquipmentData{.ID = 6001}};
    hero->tiesLevel = {2, 1, 0};
    hero->SkinEquipmentDic[0][0] = Shared{SkinPowerGemData{.ID = 15001}};
    heroes->BuySkin(*hero, 1);
    heroes->ChangeSkin(*hero, 1);

    Shared<HeroData> worn = heroes->FindRoleInRolelist(5003);
    EXPECT_EQ(worn, hero) << "the team and fights hold this record, and what is raised on it is saved";
    EXPECT_EQ(std::tuple(worn->RoleID, worn->Level, worn->Quality), std::tuple(5103, 25, 4));
    EXPECT_EQ(worn->Equipments[1], hero->Equipments[1]) << "the very same piece";
    EXPECT_EQ(worn->tiesLevel, hero->tiesLevel);
    EXPECT_TRUE(worn->SkinEquipmentDic[0].contains(0));
    auto& box = worn->SkillBox;
    // The IDs come from the new skin while the levels stay with their slots. At quality 4 the
    // fourth slot holds box[5], not box[3], and the emptied third one is left out.
    EXPECT_EQ(skillsOf(*worn), fillIn("{0}:1 {1}:3 {2}:1", box[0], box[1], box[5])) << "what he lacked he still lacks";
    float bonus = 1 + SkinDataManager::getSkinFulllAttributeBonus(5103);
    EXPECT_EQ(worn->HP, bonus * heroes->getRoleAttribute(*hero, 25, 4).HP);

    heroes->AddLevelUp(*worn, 3);
    EXPECT_EQ(heroes->PreviewSkin(*hero, 0)->Level, 28) << "asked with a record that is out of date";
    restart();
    // Looked up again because the restart loads new records. The hero is still found under 5003
    // while he wears 5103.
    worn = heroes->FindRoleInRolelist(5003);
    EXPECT_EQ(std::tuple(worn->RoleID, worn->Level), std::tuple(5103, 28));
}

TEST_F(SkinsTest, AWornSkinGrowsStrongerWithItsLevel) {
    Shared<HeroData> hero = own(5003, 30, 3);
    float before = hero->HP;
    // Works the power out for level 10 without raising anything, so that it can be compared with
    // the real one at the end.
    int soon = heroes->CalculatePowerWithSkinLevel(5003, 10);
    EXPECT_GT(soon, hero->CalculatePower());
    heroes->UpgradeSkin(5103, 10);
    EXPECT_EQ(hero->HP, before) << "he doesn't wear that one";
    heroes->UpgradeSkin(5003, 10);
    EXPECT_GT(hero->HP, before);
    EXPECT_EQ(hero->CalculatePower(), soon);
}

TEST_F(SkinsTest, ANewLookIsNoNewsOfAHerosPower) {
    for (int skin : {0, 1}) {
        heroes->ChangeSkin(*own(5003), skin);
        heroes->AddLevelUp(*own(5003), 5);
        own(5003)->CurrentPower();
        own(5003)->SetLastPower();
    }
    int seen = own(5003)->lastPower();
    // The power was last noted while he wore skin 1. If it were noted per skin, going back to skin
    // 0 would bring up the older number from the first round.
    heroes->ChangeSkin(*own(5003), 0);
    EXPECT_EQ(own(5003)->lastPower(), seen);
}

TEST_F(SkinsTest, TheBonusIsRoundedToATenthOfAPercent) {
    auto row = SkinDataManager::FindSkin(5103, 0);
    // Values count ten-thousandths: 1234 is .1234 and rounds down to .123, while 1235 rounds up to
    // .124.
    for (auto [value, bonus] : {std::pair(1234, .123f), {1235, .124f}, {1500, .15f}, {0, 0.f}}) {
        row->Value = value;
        EXPECT_EQ(SkinDataManager::getSkinValue(5103, 0), bonus) << value;
    }
    for (auto& any : DataManager::Instance()->SkinLevel) any->Value = 1500;
    // With .15 from each row, rarity 1 adds nothing, and 2, 3 and 4 add .08, .10 and .12.
    for (auto [rarity, all] : {std::pair(1, .15f), {2, .23f}, {3, .25f}, {4, .27f}}) {
        heroes->FindRoleNotClone(5103)->SkinRarity = rarity;
        EXPECT_EQ(SkinDataManager::getSkinFulllAttributeBonus(5103), all) << rarity;
    }
    EXPECT_FALSE(SkinDataManager::FindSkin(5103, 26));
}

TEST_F(SkinsTest, SkinsOfEventsAreNotMissed) {
    auto hero = heroes->FindRoleNotClone(5008);
    EXPECT_EQ(hero->skins, (std::vector{5008, 5108, 5132}));
    EXPECT_EQ(heroes->GetNoBuySkinList(*hero), std::vector{5108});
    heroes->BuySkin(5108);
    EXPECT_TRUE(heroes->GetNoBuySkinList(*hero).empty());
}

// ---- Levels and sockets

TEST_F(SkinsTest, ALevelCostsGoodsAndGold) {
    auto items = ItemsManager::Instances();
    auto backpack = ItemDataManager::Instance();
    int raised = 0;
    Action<> done = [&] { raised++; };
    heroes->UpgradeSkin(5103, 4);
    auto cost = SkinGrowth::costOf(5103);
    std::vector<int> goods;
    for (auto& [id, count] : cost) goods.push_back(id);
    auto row = SkinDataManager::FindSkin(5103, 5);
    EXPECT_EQ(goods, (std::vector{heroes->FindRole(5103)->SkinDebris, row->Material, row->CoreRarity, 2}));
    // Gold alone isn't enough. The refused attempt must take nothing, since the same gold pays for
    // the next one, and must not call done.
    items->AddItems(2, cost[2]);
    SkinGrowth::upgrade(5103, done);
    EXPECT_TRUE(findShown("tip"));
    for (auto& [id, count] : cost)
        if (id != 2) items->AddItems(id, count + 1);
    int gold = items->GetItems(2);
    SkinGrowth::upgrade(5103, done);
    EXPECT_EQ(SkinDataManager::getSkinLevel(5103), 5);
    EXPECT_EQ(raised, 1);
    EXPECT_EQ(items->GetItems(2), gold - cost[2]);
    EXPECT_EQ(backpack->getItemAmount(row->Material), 1);

    SkinGrowth::upgradeWith(UpgradeType::五星直升券, 5103, done);
    EXPECT_EQ(raised, 1);
    EXPECT_TRUE(TipsWindow::isHaveWindow) << "there is no ticket";
    items->AddItems(AllItems::五星直升券, 2);
    // The first ticket lifts the skin from 5 to 25. The second finds it at the top and has to stay
    // in the backpack.
    for (int i = 0; i < 2; i++) SkinGrowth::upgradeWith(UpgradeType::五星直升券, 5103, done);
    EXPECT_EQ(SkinDataManager::getSkinLevel(5103), 25);
    EXPECT_EQ(backpack->getItemAmount(AllItems::五星直升券), 1) << "one was enough";
    EXPECT_TRUE(SkinGrowth::costOf(5103).empty());
}

TEST_F(SkinsTest, SocketsHoldGemsOfTheirKind) {
    Shared<HeroData> hero = own(5003, 30, 3);
    auto gems = PowerGemDataManager::Instance();
    // Makes a new gem from the first row of the wanted kind and puts it in the bag, where it is
    // the last one. Two calls with the same kind give two separate gems.
    auto gem = [&](int kind) {
        for (auto& row : DataManager::Instance()->PowGems)
            if (row->Attribute == kind) {
                gems->AddPowerGemToPackage(PowerGemDataManager::CreateNewPowerGem(row->ID));
                return gems->SkinPowerGemList.back();
            }
        return Shared<SkinPowerGemData>();
    };
    auto power = gem(1), guard = gem(2), another = gem(1);
    // Sockets 0 and 3 take kind 1 and socket 1 takes kind 2. The gem fits here, so only the level
    // can be the reason for the refusal.
    EXPECT_FALSE(SkinGrowth::equip(5103, 1, guard)) << "it opens with the first star";
    heroes->UpgradeSkin(5103, 17);
    EXPECT_FALSE(SkinGrowth::equip(5103, 1, power)) << "it has another shape";
    EXPECT_TRUE(SkinGrowth::equip(5103, 0, power));
    EXPECT_FALSE(SkinGrowth::equip(5103, 0, another)) << "it is taken";
    EXPECT_FALSE(SkinGrowth::equip(5103, 3, power)) << "that gem is in use";
    EXPECT_TRUE(SkinGrowth::equip(5103, 3, another) && SkinGrowth::equip(5103, 1, guard));
    EXPECT_TRUE(gems->SkinPowerGemList.empty());
    std::string text = power->ToString();

    heroes->BuySkin(*hero, 1), heroes->ChangeSkin(*hero, 1);
    restart();
    EXPECT_EQ(SkinGrowth::gemIn(5103, 0)->ToString(), text);
    EXPECT_FALSE(SkinGrowth::gemIn(5003, 0)) << "each skin has sockets of its own";
    for (int socket : {0, 1, 3}) EXPECT_TRUE(SkinGrowth::unload(5103, socket));
    EXPECT_FALSE(SkinGrowth::unload(5103, 0));
    restart();
    EXPECT_TRUE(heroes->FindRoleInRolelist(5003)->SkinEquipmentDic.empty());
    // A copy, so it still holds bag[0] after equip has taken that gem out of the manager's list.
    auto bag = PowerGemDataManager::Instance()->SkinPowerGemList;
    EXPECT_EQ(bag.size(), 3u);
    int gold = ItemsManager::Instances()->GetItems(2), price = SkinGrowth::priceOf(bag);
    SkinGrowth::equip(5103, 0, bag[0]);
    int worn = SkinGrowth::priceOf({bag[0]});
    // The worn gem is among those handed over, but sell has to pass it by: only the other two are
    // paid for, and it stays in its socket.
    SkinGrowth::sell(bag);
    EXPECT_EQ(ItemsManager::Instances()->GetItems(2), gold + price - worn);
    EXPECT_TRUE(SkinGrowth::gemIn(5103, 0));
}

// ---- Hero 5040

TEST_F(SkinsTest, TheFormsOfHero5040GrowEachOnItsOwn) {
    Shared<HeroData> hero = own(5040, 20, 2);
    heroes->AddLevelUp(*hero, 1);
    heroes->BuySkin(*hero, 1);
    for (int quality = 2; quality <= 4; quality++) heroes->SkinQualityUp(*hero, 1);
    EXPECT_EQ(hero->Quality, 2) << "he doesn't wear that form";
    EXPECT_EQ(heroes->PreviewSkin(*hero, 1)->Quality, 4);
    EXPECT_EQ(heroes->PreviewSkin(*hero, 0)->Level, 21);

    heroes->ChangeSkin(*hero, 1);
    // Each form of this hero has a level and a quality of its own, so 5136 starts at level 1,
    // where the skin of another hero would take over the 21.
    hero = heroes->FindRoleInRolelist(5040);
    EXPECT_EQ(std::tuple(hero->RoleID, hero->Level, hero->Quality), std::tuple(5136, 1, 4));
    EXPECT_EQ(heroes->getInitiativeSkill(*hero).size(), 3u);
    EXPECT_TRUE(heroes->getPassivitySkill(*hero));
    heroes->AddLevelUp(*hero, 4);
    heroes->BuySkin(*hero, 1);
    EXPECT_EQ(heroes->FindSkinInfo(5136)->Level, 5) << "given again, it keeps what it has reached";

    heroes->ChangeSkin(*hero, 0);
    hero = heroes->FindRoleInRolelist(5040);
    EXPECT_EQ(std::tuple(hero->RoleID, hero->Level, hero->Quality), std::tuple(5040, 21, 2));
    EXPECT_EQ(heroes->getInitiativeSkill(*hero).size(), 2u);
    EXPECT_FALSE(heroes->getPassivitySkill(*hero));
    // This kind of play offers three active skills though quality 2 opens only two. The setting is
    // shared and stays for the rest of the test.
    Play::now->kind = FROMTYPE::试招;
    EXPECT_EQ(heroes->getInitiativeSkill(*hero).size(), 3u);
    // Four raises lead from 2 to 6; the other five have to do nothing.
    for (int i = 0; i < 9; i++) heroes->SkinQualityUp(*hero, 0);
    EXPECT_EQ(hero->Quality, 6);
    restart();
    EXPECT_EQ(heroes->FindSkinInfo(5136)->Quality, 4);
    EXPECT_EQ(heroes->FindSkinInfo(5040)->Quality, 6);
}

// ---- Skills

TEST_F(SkinsTest, QualityBringsSkills) {
    Shared<HeroData> hero = own(5003);
    EXPECT_EQ(heroes->getOpenSkillNum(*hero), 2);
    EXPECT_FALSE(heroes->getPassivitySkill(*hero));
    heroes->RoleActivation(5003, 1, 6);
    std::vector<int> ids;
    for (auto& skill : heroes->getInitiativeSkill(*hero)) ids.push_back(skill->ID);
    // The last place in SkillBox is the passive skill. It isn't among the active ones and has no
    // button, hence the -1 below.
    EXPECT_EQ(ids, std::vector(hero->SkillBox.begin(), hero->SkillBox.end() - 1));
    EXPECT_EQ(heroes->getPassivitySkill(*hero)->ID, hero->SkillBox[5]);
    EXPECT_EQ(heroes->getOpenSkillNum(*hero), 6);
    EXPECT_EQ(heroes->getSkillPosition(*hero, hero->SkillBox[3]), 3);
    EXPECT_EQ(heroes->getSkillPosition(*hero, hero->SkillBox[5]), -1);
    EXPECT_EQ(heroes->getRoleSkills(*hero)[3], DataManager::Instance()->Skills[hero->SkillBox[5]]);
    auto steered = Object::make("hero")->add<Player>();
    steered->roleInfo = steered->object()->add<RoleInfo>();
    steered->roleInfo->haveSerialModel = true, steered->roleInfo->curModel = 2;
    // Once there is a current player, the buttons of his present form decide and no longer
    // SkillBox. OwnSkills[3] is the passive skill, so box[5] is now found at 1.
    steered->HeroSkills[2] = {hero->OwnSkills[4], hero->OwnSkills[3]};
    PlayerManager::curPlayer = steered;
    EXPECT_EQ(heroes->getSkillPosition(*hero, hero->SkillBox[5]), 1) << "each form has buttons of its own";
    auto skin = heroes->FindRole(5103);
    skin->AddSkill = {7};
    EXPECT_EQ(heroes->GetBaseAddSkills(*skin), hero->AddSkill);
    // The pairs sit on both sides of a step, such as 34 and 35 or 49 and 50. Level 80 shows that
    // eight is the end.
    for (auto [level, holes] : {std::pair(9, 1), {10, 2}, {34, 4}, {35, 5}, {49, 7}, {50, 8}, {80, 8}}) {
        hero->Level = level;
        EXPECT_EQ(heroes->getOpenRuneHole(*hero), holes) << level;
    }
}

TEST_F(SkinsTest, SkillsAreRaisedToLevel6) {
    Shared<HeroData> hero = own(5003);
    auto skill = hero->OwnSkills[0];
    int total = 0, steps = 0;
    for (; SkillDataManager::CanSkillLevelUP(*skill); steps++) {
        total += SkillDataManager::getSkillLevelUpCost(*skill);
        SkillDataManager::SkillLevelUp(*hero, skill);
    }
    EXPECT_EQ(steps, 5);
    EXPECT_EQ(total, 203000);
    SkillDataManager::SkillLevelUp(*hero, skill);
    EXPECT_EQ(skill->Level, 6);
    EXPECT_EQ(SkillDataManager::getSkillLevelUpCost(*skill), 0);
    EXPECT_EQ(SkillDataManager::getSkillAfterGradeUp(skill)->Level, 7);
    EXPECT_EQ(SkillDataManager::CreateSkill(skill->ID)->Level, 1);
    restart();
    EXPECT_EQ(heroes->FindRoleInRolelist(5003)->OwnSkills[0]->Level, 6);

    SkillData other{.HurtRateAdd = {25, 50}, .AttackType = 1, .Level = 2};
    // HurtRateAdd is read at Level - 1: level 2 gives the second value, 50, and level 1 gives 25.
    EXPECT_EQ(SkillDataManager::GetAttackDes(other), "附加能量伤害 50");
    other.AttackType = 9, other.Level = 1;
    EXPECT_EQ(SkillDataManager::GetAttackDes(other), "25");
    // Level is 1 here, so a refusal comes from the type and not from the limit.
    for (auto [type, can] : {std::pair(SkillType::HurtSkill, true),
                             {SkillType::AddHpSkill, false},
                             {SkillType::PassiveSkill, true},
                             {SkillType::ConditionSkill, false}}) {
        other.SkillType = int(type);
        EXPECT_EQ(SkillDataManager::CanSkillLevelUP(other), can) << enumName(type);
    }
}
