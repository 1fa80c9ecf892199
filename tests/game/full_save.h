/*
 * Fills the managers of the running game with everything a late player owns and then writes it to
 * the settings store. Cards come first, then each hero is dressed, and the bags, goods, team and
 * stages follow. Table rows are picked by one rotating counter, so what one table yields depends
 * on how often the others were asked before. The bag lists are filled directly and reach the store
 * through the saves at the end. The tables must be loaded before the call.
 */
#pragma once
// A player who has it all: every hero grown and dressed, full bags, and every stage open. Each feature adds what it
// keeps; the players of tests/players start with it, too.
#include "game/battle/skills/skill_data.h"
#include "game/cards_skins/card_data_manager.h"
#include "game/cards_skins/skin_growth.h"
#include "game/core/player_data_manager.h"
#include "game/core/save_datas.h"
#include "game/gear/equipment_data_manager.h"
#include "game/gear/kyvex_data_manager.h"
#include "game/gear/power_gem_data_manager.h"
#include "game/gear/rune_data_manager.h"
#include "game/heroes/fight_team.h"
#include "game/heroes/role_data_manager.h"
#include "game/items/item_data.h"
#include "game/items/items_manager.h"

inline void giveEverything(int gearInBag = 500) {
    auto heroes = RoleDataManager::Instance();
    auto tables = DataManager::Instance();
    // The counter is shared by all tables and steps seven rows at a time: of ten rows the first
    // three picks are 0, 7 and 4, as 2 * 7 % 10 is 4. A table without rows would mean a division
    // by zero.
    auto any = [turn = 0u](auto& rows) mutable { return rows[turn++ * 7 % rows.size()]->ID; };
    auto gear = [&] {
        auto piece = EquipmentDataManager::CreateEquipment(any(tables->Equipments), 5, false);
        constexpr int kRed = 6;
        if (piece->Quality == kRed) {  // its fifth level draws an attribute
            piece->changeAttributeID = {EquipmentDataManager::SelectAttribute(piece->Part, false)};
            EquipmentDataManager::refresh(*piece);
        }
        return piece;
    };
    auto gems = PowerGemDataManager::Instance();
    std::vector<Shared<PowerGemData>> kinds(tables->PowGems.begin(), tables->PowGems.end());
    auto gemFor = [&](int socket) {
        Shared<SkinPowerGemData> gem;
        // Makes gems and drops them until the first attribute is of the kind that the socket
        // takes. Some kind that the picks reach must fit, or this never ends.
        do gem = PowerGemDataManager::CreateNewPowerGem(any(kinds));
        while (gem->Attribute[0].ID != SkinGrowth::gemKindOf(socket));
        return gem;
    };
    auto rune = [&] { return RuneDataManager::CreateRune(any(tables->Runes), 4); };
    for (auto& card : *DataManager::Cards)
        for (int quality = 1; quality <= 6; quality++)
            CardDataManager::Instance()->CardList.push_back(CardDataManager::CreateCard(card->id, quality, false));
    // Six entries stand for each card, so steps of nine bring a different card to each place. The
    // last index is 36, and at() throws if the list is shorter.
    for (int place = 0; place < 5; place++)
        CardDataManager::Instance()->InlayCard(CardDataManager::Instance()->CardList.at(size_t(place) * 9), place);
    for (auto& hero : Rows<HeroData>(heroes->RoleList)) {
        // The ID spreads the heroes over 20 to 60 and 1 to 6: 5001 gets 60, as 5001 % 41 is 40,
        // and 4, as 5001 % 6 is 3.
        heroes->RoleActivation(hero->heroID(), 20 + hero->heroID() % 41, 1 + hero->heroID() % 6);
        for (int part = 1; part <= 4; part++) {
            do hero->Equipments[part - 1] = gear();
            while (hero->Equipments[part - 1]->Part != part);
            hero->Equipments[part - 1]->belongTo = hero->heroID();
        }
        for (auto& place : hero->Rune) place = rune();
        hero->Kyvex = KyvexDataManager::CreateKyvexSpecified(any(tables->Kyvexs), 1 + hero->heroID() % 6, false);
        for (auto& skill : hero->OwnSkills)
            if (skill) skill->Level = 1 + hero->heroID() % 6;
        hero->tiesLevel = {1, 2, 3};
        hero->SkinEquipmentDic[0][0] = gemFor(0);
        SaveDatas::SaveRole(*hero, true);
    }
    while (gearInBag-- > 0) EquipmentDataManager::Instance()->EquipmentList.push_back(gear());
    for (int i = 0; i < 60; i++) RuneDataManager::Instance()->RuneList.push_back(rune());
    for (int i = 0; i < 60; i++) gems->SkinPowerGemList.push_back(gemFor(i % 3));
    for (int i = 0; i < 60; i++)
        KyvexDataManager::Instance()->KyvexList.push_back(
            KyvexDataManager::CreateKyvexSpecified(any(tables->Kyvexs), 3, false));
    for (auto& item : tables->Items) ItemsManager::Instances()->AddItems(item->ItemID, 5);
    for (int currency : {1, 2, 21}) ItemsManager::Instances()->AddItems(currency, 1000000);
    for (int place = 0; place < 3; place++)
        FightTeam::Instance()->ChangeToPlayList(place, heroes->RoleList.at(size_t(place)), false);
    auto player = PlayerDataManager::Instance();
    player->Player.Level = PlayerData::MaxLevel;
    player->SavePlayerData();
    player->setCurrentMaxLevel(PlayerData::MaxScene, TOLLGATE_MODE::普通);
    // Gives stars to the stages that LevelStars already holds, in the pattern 2, 3, 3, so both
    // results occur.
    for (int won = 0; auto& [stage, stars] : player->LevelStars) stars = won++ % 3 ? 3 : 2;
    player->SaveLevelStars(TOLLGATE_MODE::普通);
    SaveDatas::SaveCardList(), SaveDatas::SaveSkinPowerGemList();
    SaveDatas::SaveEquipmentList(), SaveDatas::SaveRuneList(), SaveDatas::SaveKyvexList();
}
