#include "game/core/save_datas.h"
#include "game/heroes/role_data_manager.h"

void SaveDatas::SaveRole(HeroData& hero, bool setPower, bool) {
    if (setPower) hero.SetLastPower();
}
void SaveDatas::SaveRole(int id, bool send) {
    if (auto hero = RoleDataManager::Instance()->FindRoleInRolelist(id)) SaveRole(*hero, true, send);
}
void SaveDatas::SaveRoleInCache(HeroData& hero, bool setPower) { SaveRole(hero, setPower); }

Rows<HeroData> SaveDatas::ReadRoleList() {
    Rows<HeroData> heroes;
    for (int id = 5001; id < 5100; id++)
        if (auto hero = RoleDataManager::FindRole(id)) heroes.push_back(hero);
    return heroes;
}
