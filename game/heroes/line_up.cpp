#include "game/heroes/line_up.h"

#include "engine/base/text.h"
#include "game/cards_skins/card_data_manager.h"
#include "game/core/save_data_manager.h"
#include "game/flow/game_options.h"
#include "game/heroes/fight_team.h"
#include "game/heroes/role_data_manager.h"
#include "game/heroes/role_save_data.h"
#include "game/heroes/skin_data_manager.h"
#include "game/pvp/multi_pvp_manager.h"

// His slot is as old as his last own change; the account's cards and his skin's level may be newer.
static std::string asHeIs(const HeroData& hero) {
    RoleSaveData now = RoleSaveData::of(hero);
    now.SkinLevel = SkinDataManager::getSkinLevel(hero.RoleID);
    return now.ToString(textOf(now.ID));
}

void addLineUp(Json& upload, SAVE_KEY_ENUM slot) {
    bool isTriple = slot == SAVE_KEY_ENUM::pvp3;
    // The 3v3 fights have a team of their own as soon as the player has made it.
    std::vector<int> own = isTriple ? MultiPVPManager::GetPlayRoleList() : std::vector<int>();
    Rows<HeroData> team = own.empty() ? FightTeam::Instance()->ToPlayRole : Rows<HeroData>();
    for (int id : own) team.push_back(RoleDataManager::Instance()->FindRoleInRolelist(id));
    team.resize(3);

    Json lineUp = Json::object();
    static constexpr std::array kStandIns{5012, 5014, 5016};  // fight in empty places
    int power = 0, place = 0;
    for (auto& hero : team) {
        int standIn = kStandIns.at(place++);
        int id = hero ? hero->heroID() : standIn;
        lineUp["ids"].add(id);
        lineUp["tids"].add(hero ? hero->RoleID : id);
        lineUp["lvs"].add(hero ? hero->Level : isTriple ? 40 : 20);
        lineUp["sts"].add(hero ? hero->Quality : 3);
        if (hero) power += hero->CurrentPower();
        upload[textOf(id)] = hero && hero->isOwn ? asHeIs(*hero) : SaveDataManager::GetGameArchiveDic(textOf(id));
    }
    lineUp["p"] = power;
    lineUp["gV"] = GameOptions::Instance()->gameVersion;
    lineUp["skl"] = join(CardDataManager::GetEquipSkillID(), "_");
    upload[SaveKey::GetEnumIntValue(slot)] = lineUp;
}
