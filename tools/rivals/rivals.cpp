// Gives the players whom the publisher's stand-in brings along their teams, as their own games would have uploaded
// them:
//     make_rivals content/publisher/rivals.xml build/tables/rivals.json
// Who they are and how far they have come says the table VirtualData; heroes, gear and power are the game's own.
#include <fstream>
#include <iostream>

#include "engine/base/json.h"
#include "engine/base/log.h"
#include "engine/base/random.h"
#include "engine/base/text.h"
#include "engine/base/xml.h"
#include "engine/core/frame.h"
#include "game/battle/skills/skill_data.h"
#include "game/cards_skins/card_data_manager.h"
#include "game/core/player_data.h"
#include "game/gear/equipment_data_manager.h"
#include "game/gear/kyvex_data_manager.h"
#include "game/gear/rune_data_manager.h"
#include "game/heroes/role_data_manager.h"
#include "game/heroes/role_save_data.h"
#include "game/pvp/pvp_data_manager.h"
#include "game/pvp/virtual_player_data.h"

namespace {
struct Rival {
    int place;  // 0 is the weakest
    const PlayerDataXml& row;
    Rows<CardData> cards = {};
};

// The best quality that is found by that level.
int gearQuality(int level) {
    static constexpr std::array kFoundAt{10, 20, 32, 45, 60};
    return 1 + int(std::ranges::count_if(kFoundAt, [&](int found) { return level >= found; }));
}

// Everybody has a taste of his own among the things of one quality.
template <class Row>
Shared<Row> pick(const Rows<Row>& rows, int taste, auto&& fits) {
    Rows<Row> fitting = filtered(rows, fits);
    return fitting.at(size_t(taste) % fitting.size());
}

void dress(HeroData& hero, const Rival& rival) {
    auto tables = DataManager::Instance();
    const int taste = rival.place + hero.heroID(), quality = gearQuality(hero.Level);
    for (int part = 1; part <= 4; part++) {
        // Not all pieces are the newest ones.
        const int found = std::max(1, quality - (taste + part) % 3 / 2);
        auto row = pick(Rows<EquipmentData>(tables->Equipments), taste,
                        [&](auto& piece) { return piece->Part == part && piece->Quality == found; });
        auto& piece = hero.Equipments[size_t(part - 1)] =
            EquipmentDataManager::CreateEquipment(row->ID, std::max(1, hero.Level / 2), false);
        if (piece->Quality == 6) {
            piece->changeAttributeID = {EquipmentDataManager::SelectAttribute(part, false)};
            EquipmentDataManager::refresh(*piece);
        }
    }
    for (int hole = 0; hole < RoleDataManager::getOpenRuneHole(hero); hole++) {
        auto row = pick(Rows<RunesData>(tables->Runes), taste + hole * 3,
                        [&](auto& rune) { return rune->Quality == std::clamp(quality, 2, 5); });
        hero.Rune.at(size_t(hole)) = RuneDataManager::CreateRune(row->ID, std::clamp(hero.Level / 8, 1, row->MaxLevel));
    }
    if (hero.Level >= 20) {
        auto row = pick(Rows<KyvexsData>(tables->Kyvexs), taste, [](auto&) { return true; });
        hero.Kyvex = KyvexDataManager::CreateKyvexSpecified(row->ID, hero.Level / 12, false);
    }
    for (auto& skill : hero.OwnSkills)
        if (skill) skill->Level = std::clamp(1 + hero.Level / 12, 1, 6);
    hero.Cards = rival.cards;
}

Rows<CardData> cardsOf(int place) {
    Rows<CardData> cards;
    for (int card = 0; card < std::min(5, place / 12); card++)
        cards.push_back(CardDataManager::CreateCard(
            DataManager::Cards->at(size_t(place + card * 7) % DataManager::Cards->size())->id,
            std::clamp(place / 12 - card / 2, 1, 6), false));
    return cards;
}

// A skin of his own, for those who have been there for a while.
int wornBy(const HeroData& hero, const Rival& rival) {
    const bool hasSkin = hero.skins.size() > 1 && rival.place >= 20 && (rival.place + hero.RoleID) % 3 == 0;
    return hasSkin ? hero.skins[1] : hero.RoleID;
}

// A team as its game would upload it. Its power is what other games make of that.
Json teamOf(const Rival& rival) {
    const auto ids = split(rival.row.roleId, ","), levels = split(rival.row.roleLv, ","),
               stars = split(rival.row.roleStar, ",");
    Json lineUp, heroes;
    for (size_t i = 0; i < ids.size(); i++) {
        auto row = RoleDataManager::FindRoleNotClone(parseInt(ids[i]));
        const int worn = wornBy(*row, rival);
        auto hero = RoleDataManager::Instance()->CreateRole(worn, parseInt(stars[i]), parseInt(levels[i]));
        hero->isOwn = true;
        dress(*hero, rival);
        RoleSaveData saved = RoleSaveData::of(*hero);
        saved.SkinLevel = worn == row->heroID() ? 0 : 1 + rival.place / 20;
        heroes[textOf(row->heroID())] = saved.ToString();
        lineUp["ids"].add(row->heroID());
        lineUp["tids"].add(worn);
        lineUp["lvs"].add(hero->Level);
        lineUp["sts"].add(hero->Quality);
    }
    lineUp["gV"] = 1;
    lineUp["skl"] = join(mapped(filtered(rival.cards, [](auto& card) { return bool(card->cardSkill); }),
                                [](auto& card) { return card->cardSkill->ID; }),
                         "_");
    Json data, team;
    data[SaveKey::GetEnumIntValue(SAVE_KEY_ENUM::pvp1)] = lineUp;
    data["role_data"] = heroes;
    const auto seen = PVPDataManager::readRival(data, SAVE_KEY_ENUM::pvp1);
    if (!seen) throw std::runtime_error("no game would fight against " + data.write());

    int total = 0, most = 0;
    for (auto& [hero, values, skills] : *seen) {
        const int power = combatPower(values);
        total += power;
        if (power <= most) continue;
        most = power;
        Json& best = team["best"];  // as the board of the strongest heroes has it
        best["value"] = power;
        best["role1"] = textOf(hero->RoleID);
        best["role2"] = textOf(hero->Level);
        best["role3"] = textOf(hero->Quality);
    }
    lineUp["p"] = total;
    team["line_up"] = lineUp;
    team["heroes"] = heroes;
    return team;
}

Json rivals(const std::vector<std::string>& names) {
    const Rows<PlayerDataXml>& rows = *DataManager::playerDataXml.get();
    if (names.size() != rows.size())
        throw std::runtime_error(fillIn("{0} names for {1} players", names.size(), rows.size()));
    Json all = Json::list();
    for (int place = 0; place < int(rows.size()); place++) {
        const Rival rival{place, *rows[size_t(place)], cardsOf(place)};
        Json one = teamOf(rival);
        PlayerData player;
        player.PlayerName = names[size_t(place)];
        player.icon = RoleDataManager::FindRoleNotClone(one["line_up"]["tids"][0].integer())->RoleIcon;
        player.Level = rival.row.PlayerLv;
        player.vipLevel = rival.row.vip;
        one["uid"] = rival.row.uid;
        one["nickname"] = player.PlayerName;
        one["player"] = player.ToString();
        one["score"] = rival.row.score - 1000;  // the middle of his ups and downs
        all.add(one);
    }
    return all;
}
}

int main(int count, char** words) try {
    if (count != 3) {
        std::cerr << "make_rivals NAMES_FILE TARGET_FILE\n";
        return 2;
    }
    quietLog(true);
    int mistakes = 0;
    LogListener errors([&](LogLevel level, const std::string& text) {
        if (level == LogLevel::Error) std::cerr << text << "\n", mistakes++;
    });
    Random::seed(1);
    DataManager::Instance()->LoadNow();
    const XmlDocument names = XmlDocument::load(words[1]);
    const std::string text = rivals(splitNonEmpty(names.root().attribute("names"), " ")).write();
    appQuits();
    if (mistakes) return 1;
    std::ofstream out(words[2]);
    if (!(out << text).flush()) throw std::runtime_error(std::string("can't write ") + words[2]);
} catch (const std::exception& e) {
    std::cerr << e.what() << "\n";
    return 1;
}
